#include <juce_core/juce_core.h>

// With the wrong flags, the one build that is to run them would pass without a word
#if defined(__SANITIZE_ADDRESS__) && ! JUCE_DEBUG
#error "The asan preset has to switch JUCE's assertions on"
#endif
