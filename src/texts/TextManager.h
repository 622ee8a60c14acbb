#pragma once

#include <juce_core/juce_core.h>
#include <unordered_map>
#include <unordered_set>

struct TextManager;

/** One text that the user sees. Its manager fills it from the text file. */
struct TextEntry
{
    using Arguments = std::unordered_map<juce::String, juce::String>;

    /** The placeholder names are those that the code passes to format(). */
    TextEntry (TextManager& manager, const char* textId, juce::StringArray placeholderNames = {});

    /** The current text. Any thread may ask, also while the texts are loaded again. */
    juce::String value() const;

    /** The text with its {placeholders} filled. One without an argument stays as it is written. */
    juce::String format (const Arguments& arguments) const;

    void setValue (juce::String newText);

    const juce::String id;
    const juce::StringArray placeholders;

private:
    juce::String text;
    juce::SpinLock lock;

    JUCE_DECLARE_NON_COPYABLE (TextEntry)
};

/** The text file that the plug-in carries. Defined with the embedded files. */
juce::String readEmbeddedTexts();

struct TextSource
{
    enum Type {
        memory,  // value holds the whole text file
        file,    // value is its path
        embedded // the text file that the plug-in carries
    };

    Type type = embedded;
    juce::String value;
};

/** Loads a text file and hands each entry its text. The format is made for editing by hand:

        # a comment
        loadNextPreset
            Load the next preset.\n
            Body lines are joined by a space, except after \n and \t.

    In a text, {@loadNextPreset} stands for that other text, {name} is a placeholder that the code
    fills, \{ \} and \" are plain characters, and \x with two hexadecimal digits is a byte of UTF-8.
 */
struct TextManager
{
    /** The diagnostic mode makes gaps visible: "#id" stands in for each empty text. */
    void setSource (const TextSource& newSource, bool diagnosticMode);

    /** Reads a file again. The other sources are read only once. */
    void reload();

    /** Adds messages about texts that nobody uses, texts that are missing and placeholders that are
        not those of the code. Returns true when there is nothing to report. */
    bool report();

    void registerText (TextEntry& entry);

    TextSource source;
    bool mode = false; // diagnostic
    bool initialised = false;
    juce::StringArray messages; // of the last load and of the reports since then

private:
    struct LoadedText
    {
        juce::String text;
        enum { asWritten, inProgress, resolved } state = asWritten;
    };

    juce::String readSource();
    void parse (const juce::StringArray& lines);
    const juce::String& resolve (LoadedText& loaded);
    void fill (TextEntry& entry);

    std::vector<TextEntry*> registered;
    std::unordered_map<juce::String, LoadedText> texts;
    juce::CriticalSection loading;
};
