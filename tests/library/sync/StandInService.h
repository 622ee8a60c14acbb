#pragma once

#include <atomic>
#include <juce_core/juce_core.h>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

/** Stands in for the maker's web service on the loopback address, and is the product's web service
    while it lives. It keeps a library in memory, and shares no code with the plug-in's side. */
struct StandInService
{
    using Fields = std::map<juce::String, juce::String>;

    struct Reply
    {
        std::string body;
        int status = 200;
        enum Manner {
            whole,
            withoutLength,
            cutShort,
            hangsUp,
            stalls,
            stallsInBody,
            neverEnds
        } manner = whole;
        std::string location {};
    };

    StandInService();
    ~StandInService();

    /** In the service's form: the text is a status word, a line feed and a value. */
    static Reply say (const juce::String& text);

    /** What it answers when it works. */
    juce::String serve (const Fields& request);

    /** Sees every request first, on the service's thread, and may answer it. A download comes with
        the action "GET". */
    void intercept (std::function<std::optional<Reply> (Fields& request)>);

    std::vector<Fields> takeRequests();

    /** Puts a file into its store and gives the hash. */
    juce::String store (const juce::String& contents);

    std::recursive_mutex mutex; // held while it answers
    std::map<juce::String, std::vector<Fields>> tables;
    std::map<juce::String, juce::String> files; // as Base64, by hash
    juce::String userName = "Unknown", news;
    std::string sound = std::string (10240, 's'); // whichever is asked for

    juce::String address;
    std::atomic<int> numRequests { 0 };

private:
    void talkTo (std::unique_ptr<juce::StreamingSocket>);
    Reply answer (const juce::String& head, const juce::String& form);
    void applyCommand (Fields);
    juce::String writeLibrary();

    std::function<std::optional<Reply> (Fields&)> interceptor;
    std::vector<Fields> requests;
    std::vector<std::unique_ptr<juce::StreamingSocket>> stalled;
    std::vector<std::thread> endless;

    juce::StreamingSocket listener;
    juce::String formerAddress;
    std::atomic<bool> ends { false };
    std::thread thread;
};
