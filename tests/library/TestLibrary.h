#pragma once

#include "library/Library.h"
#include "product/AudioProcessor.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

/** Quotes, wildcards, placeholders and a foreign script. */
inline const auto awkwardText = juce::String::fromUTF8 (
    "it's \"5%\"; DROP TABLE presets; -- {:} ?1 \\ \xe6\x97\xa5\xe6\x9c\xac \xf0\x9f\x8e\xb9");

/** The data folder and the preferences of one user. */
struct TestHome
{
    TestHome();
    ~TestHome();

    /** Takes a folder away. Windows deletes no sound while another test reads a link to it. */
    void putAside (const juce::File&) const;

    const TestFolder root { ProductInfo::applicationDataFolder };
    const juce::File folder = root / "Tolvane/Tremlox 3";
    const juce::File databaseFile = folder.getChildFile ("presets.db");
    const Preferences preferences { root.path.getFileName() };
};

/** The plug-in, started in a home. Its library waits for nothing but threads. */
struct TestLibrary : private EventResponder
{
    explicit TestLibrary (const TestHome&);

    /** Takes out the factory's content, which tests shouldn't depend on. */
    void clear();

    /** A row with a made-up document in the store; gives its hash. */
    juce::String add (const juce::String& name, const juce::String& author = {},
                      const juce::String& custom = {}, int version = 75);

    /** The rows of a query, with "|" between values and ";" between rows. */
    juce::String read (const Sql&);

    /** Does the message thread's work until the condition holds. */
    void runUntil (const std::function<bool()>& isDone);

    /** A whole run; gives the errors that the user was shown. */
    juce::String sync();

    juce::String takeErrors();

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    std::atomic<juce::int64> now { 1'800'000'000'000 };
    std::vector<int> waits;   // of the web clients
    juce::StringArray errors; // that were shown; the last ones as the plug-in ends
    int numUpdateEvents = 0;

    std::unique_ptr<AudioProcessor> processor;
    Instance& instance = processor->instance;
    PluginState& state = instance.messageState;
    Library& library = *instance.library;
    DatabaseController& controller = library.controller;
    PresetManager& presets = library.presets;

private:
    void respond (const Event&) override;
};

/** Holds the file as another process does while it writes. */
struct BusyDatabase
{
    explicit BusyDatabase (const juce::File& file) : other (file)
    {
        EXPECT_TRUE (other.execute ("BEGIN EXCLUSIVE"));
    }

    Database other;
};

juce::String joinRows (const std::optional<Database::Rows>&);
