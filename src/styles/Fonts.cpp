#include "styles/Fonts.h"

juce::Font makeFont (float height, int styleFlags)
{
#if JUCE_LINUX
    constexpr auto typeface = "DejaVu Sans"; // has nearly the widths of Verdana, which Linux lacks
#else
    constexpr auto typeface = "Verdana";
#endif

    return { typeface, height, styleFlags };
}
