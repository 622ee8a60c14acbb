#pragma once

#include <juce_core/juce_core.h>
#include <stdexcept>

/** Ends the program with this message. */
[[noreturn]] inline void fail (const juce::String& message)
{
    throw std::runtime_error (message.toStdString());
}
