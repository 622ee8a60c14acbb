#pragma once

#include <juce_core/juce_core.h>

struct HttpReply
{
    int status = 0; // none: no connection came about, or the caller had to stop
    juce::MemoryBlock body;
    bool isComplete = false; // as long as the server has announced
    bool isTooLong = false;
};

enum class HttpMethod { Get, Post }; // Post sends the address's parameters as a form

/** Waits for the reply, but returns within a moment once the calling juce::Thread should exit. */
HttpReply transferByHttp (const juce::URL&, HttpMethod, size_t maxBytes);
