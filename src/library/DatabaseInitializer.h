#pragma once

#include "library/database/Database.h"

#include <set>

struct EventFactory;
struct Preferences;

/** Sees to it that the data folder has a usable "presets.db": it unpacks the factory's archive at
    the first start, and again in place of a damaged file, which it keeps under another name and
    from which it rescues the user's presets. It also tells the user of the database's errors, of
    each one once. */
struct DatabaseInitializer
{
    DatabaseInitializer (const juce::File& dataFolder, const Preferences&, EventFactory&);

    const juce::File folder;
    Database database { folder.getChildFile ("presets.db") };

private:
    bool unpackFactoryLibrary (const juce::File& databaseFolder) const;
    bool replaceDamagedFile();
    bool rescueLibrary();
    void tell (const juce::String& error);

    const Preferences& preferences;
    EventFactory& events;

    // The database's lock guards these
    std::set<juce::String> toldErrors;
    bool hasGivenUp = false; // a rescue takes seconds: the next instance will try again
};
