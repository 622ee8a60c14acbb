#pragma once

#include <juce_core/juce_core.h>

struct sqlite3;

/** Gives a database file new content, whatever is in it now. The file itself stays, so those who
    have it open go on in the new content. As long as this lives, others can read but not write. */
struct DatabaseOverwriter
{
    explicit DatabaseOverwriter (const juce::File& databaseFile);

    /** False when somebody else has been writing to it for too long, or it can't be opened. */
    bool isLocked() const { return handle != nullptr; }

    /** Another way to read the file could lose the lock: a system may drop it when anybody in the
        process closes the file. */
    bool copyTo (const juce::File&) const;

    /** Takes over all of the other database or nothing, even when the host is killed meanwhile. */
    bool overwriteWith (const juce::File& otherDatabase) const;

private:
    using Connection = std::unique_ptr<sqlite3, int (*) (sqlite3*)>;

    static Connection connect (const juce::File&);

    Connection handle; // null without the lock
};
