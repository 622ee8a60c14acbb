#pragma once

#include <juce_core/juce_core.h>

struct HttpReply
{
    int status = 0; // none: no connection came about, a redirect led nowhere, or the caller stopped
    juce::MemoryBlock body;
    bool isComplete = false; // as long as the server has announced
    bool isTooLong = false;
};

enum class HttpMethod { Get, Post }; // Post sends the address's parameters as a form

/** The address that a redirect's "Location" means. Empty unless it is one of https or of the scheme
    that it comes from. */
juce::String findRedirectTarget (const juce::String& from, const juce::String& location);

/** Waits for the reply, but returns within a moment once the calling juce::Thread should exit.
    After a redirect it makes the same request there, five times at most. */
HttpReply transferByHttp (const juce::URL&, HttpMethod, size_t maxBytes);
