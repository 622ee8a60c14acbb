/*
 * Loads the program's texts from memory, a file or the embedded resource and hands each registered
 * TextEntry its own. setSource() leads through reload(), readSource() and parse() to fill(), where
 * resolve() puts in {@id} references and escapes. Placeholders such as {name} stay in the text
 * until format() replaces them. The loading lock covers setSource(), reload() and report(), while
 * each entry guards its text with its own spin lock.
 */
#include "texts/TextManager.h"

namespace
{
constexpr auto idCharacters = "_ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

bool isId (std::string_view text)
{
    return ! text.empty() && text.find_first_not_of (idCharacters) == text.npos &&
           ! juce::CharacterFunctions::isDigit (text[0]);
}

/** Replaces each id in braces, {id} or with the opening "{@" {@id}, by replacementFor (id, as
    written). A brace after a backslash opens nothing, and replacements are not searched again. */
template <typename Replacement>
juce::String replaceIds (const juce::String& text, const char* opening, Replacement replacementFor)
{
    const auto source = text.toStdString();
    std::string result;
    size_t copied = 0;

    // After a rejected brace the search goes on one character later, so in "{{a}" the first brace
    // fails and {a} is still found.
    for (auto start = source.find (opening); start != std::string::npos;
         start = source.find (opening, start + 1))
    {
        const auto idStart = start + std::strlen (opening);
        const auto end = source.find_first_not_of (idCharacters, idStart);

        if (end == std::string::npos || source[end] != '}' ||
            (start > 0 && source[start - 1] == '\\'))
            continue;

        const juce::String id (source.substr (idStart, end - idStart));

        // The test above lets "{}" and "{1a}" through; an empty id or one that starts with a digit
        // is refused here.
        if (! isId (id.toRawUTF8()))
            continue;

        const juce::String asWritten (source.substr (start, end + 1 - start));
        result += source.substr (copied, start - copied);
        result += replacementFor (id, asWritten).toStdString();
        // copied marks the first byte not yet in the result. In "a{x}b", start is 1 and end is 3:
        // "a" and the replacement are added, copied becomes 4, and the "b" follows at the end.
        copied = end + 1;
        start = end;
    }

    return copied == 0 ? text : juce::String (result + source.substr (copied));
}

juce::String replaceEscapes (const juce::String& text)
{
    if (! text.containsChar ('\\'))
        return text;

    auto bytes = text.toStdString();

    // This works on bytes before they are decoded, so several escapes can form one character:
    // "\xc3\xa9" becomes a single é.
    for (auto i = bytes.find ("\\x"); i != std::string::npos; i = bytes.find ("\\x", i + 1))
    {
        const juce::String digits (bytes.substr (i + 2, 2));

        if (digits.length() == 2 && digits.containsOnly (idCharacters + 1))
            bytes.replace (i, 4, 1, char (digits.getHexValue32()));
    }

    // Takes bytes that are no UTF-8 for single characters
    return juce::String::createStringFromData (bytes.data(), int (bytes.size()))
        .replace ("\\{", "{")
        .replace ("\\}", "}")
        .replace ("\\n", "\n")
        .replace ("\\t", "\t")
        .replace ("\\\"", "\"");
}
} // namespace

TextEntry::TextEntry (TextManager& manager, const char* textId, juce::StringArray placeholderNames)
    : id (textId),
      placeholders (std::move (placeholderNames))
{
    // Fills the entry at once, which needs the id initialised above. The manager keeps a pointer,
    // so the entry must stay at its address while the manager may reload or report.
    manager.registerText (*this);
}

juce::String TextEntry::value() const
{
    const juce::SpinLock::ScopedLockType readers (lock);
    return text;
}

juce::String TextEntry::format (const Arguments& arguments) const
{
    // Names without an argument stay in the text as written, braces included.
    return replaceIds (value(), "{", [&] (auto& name, auto& asWritten) {
        const auto argument = arguments.find (name);
        return argument == arguments.end() ? asWritten : argument->second;
    });
}

void TextEntry::setValue (juce::String newText)
{
    const juce::SpinLock::ScopedLockType readers (lock);
    // Only swaps under the lock; the old text is released with the parameter, after the lock is
    // gone.
    text.swapWith (newText);
}

void TextManager::setSource (const TextSource& newSource, bool diagnosticMode)
{
    const juce::ScopedLock otherInstances (loading);
    mode = diagnosticMode;
    source = newSource;
    // Locks again on the same thread, which juce::CriticalSection allows. On the first call,
    // initialised must still be false here, or a source other than a file would not be read.
    reload();
    initialised = true;
}

void TextManager::reload()
{
    const juce::ScopedLock otherInstances (loading);

    if (initialised && source.type != TextSource::file)
        return;

    texts.clear();
    messages.clear();
    parse (juce::StringArray::fromLines (readSource()));

    // Comes after parsing has finished, so a text may refer to one that is defined further down.
    for (auto* entry : registered)
        fill (*entry);
}

juce::String TextManager::readSource()
{
    if (source.type == TextSource::memory)
        return source.value;

    if (source.type == TextSource::file && source.value.isNotEmpty())
    {
        // A relative path counts from the working directory; an absolute one is taken as it is.
        juce::FileInputStream stream (
            juce::File::getCurrentWorkingDirectory().getChildFile (source.value));

        if (stream.openedOk())
            return stream.readEntireStreamAsString();

        messages.add ("TextsFilePath preferences key exists, but the file is not readable. "
                      "Using internal texts as fallback.");
    }

    return readEmbeddedTexts();
}

void TextManager::parse (const juce::StringArray& lines)
{
    juce::String* body = nullptr; // of the last id, while it can go on
    juce::String dropped;
    int number = 0;

    for (auto& line : lines)
    {
        ++number;
        const auto content = line.trim();

        // Blank lines and comments do not end a text, which can go on after them.
        if (content.isEmpty() || content.startsWithChar ('#'))
            continue;

        if (body != nullptr && (line.startsWithChar ('\t') || line.startsWith ("    ")))
        {
            // Lines are joined by a space, unless the text so far ends in a written \n or \t.
            // Escapes are still undecoded here, so the test looks for the backslash and the
            // letter.
            if (body->isNotEmpty() && ! body->endsWith ("\\n") && ! body->endsWith ("\\t"))
                *body += ' ';

            *body += content;
        }
        else if (isId (line.trimEnd().toRawUTF8()))
        {
            const auto [text, isNew] = texts.try_emplace (content);
            // The first definition wins. The lines of a repeated id go to dropped, so they cause
            // no further errors.
            body = isNew ? &text->second.text : &dropped;

            if (! isNew)
                messages.add ("[line:" + juce::String (number) +
                              "] PARSE ERROR: ID defined twice: " + content);
        }
        else
        {
            // Without a body, indented lines that follow are reported too, since an id must start
            // at the beginning of its line.
            body = nullptr;
            messages.add ("[line:" + juce::String (number) + "] PARSE ERROR: Expecting text ID");
        }
    }
}

const juce::String& TextManager::resolve (LoadedText& loaded)
{
    if (loaded.state == LoadedText::asWritten)
    {
        // Marks the text before its references are followed. If a refers to b and b back to a, b
        // finds a in progress, leaves {@a} as written and adds a message.
        loaded.state = LoadedText::inProgress;
        // Escapes are replaced last, because replaceIds must still see the backslash in "\{@id}"
        // to leave it alone.
        loaded.text =
            replaceEscapes (replaceIds (loaded.text, "{@", [&] (auto& id, auto& asWritten) {
                const auto other = texts.find (id);

                // Texts that refer to each other in a circle would never end
                if (other != texts.end() && other->second.state != LoadedText::inProgress)
                    return resolve (other->second);

                messages.add ("Unresolved text reference: " + id + ".");
                return asWritten;
            }));
        loaded.state = LoadedText::resolved;
    }

    return loaded.text;
}

void TextManager::registerText (TextEntry& entry)
{
    registered.push_back (&entry);
    fill (entry);
}

void TextManager::fill (TextEntry& entry)
{
    const auto loaded = texts.find (entry.id);
    const auto text = loaded == texts.end() ? juce::String() : resolve (loaded->second);
    // In diagnostic mode a missing or empty text shows as "#" and its id; otherwise it is just
    // empty.
    entry.setValue (mode && text.isEmpty() ? "#" + entry.id : text);
}

bool TextManager::report()
{
    const juce::ScopedLock otherInstances (loading);

    if (! initialised)
        return false;

    juce::String unused, missing;
    juce::StringArray mismatches;
    std::unordered_set<juce::String> used;

    for (auto* entry : registered)
    {
        used.insert (entry->id);

        if (texts.count (entry->id) == 0)
        {
            missing << "\n    " << entry->id;

            if (! entry->placeholders.isEmpty())
                missing << '(' << entry->placeholders.joinIntoString (", ") << ')';

            // A missing text has no placeholders to compare.
            continue;
        }

        juce::StringArray found;
        // Serves only to collect the names; the returned string is not used.
        replaceIds (entry->value(), "{", [&] (auto& name, auto& asWritten) {
            found.addIfNotAlreadyThere (name);
            return asWritten;
        });

        juce::String mismatch;

        for (auto& name : entry->placeholders)
            if (! found.contains (name))
                mismatch << "\n    - missing: " << name;

        for (auto& name : found)
            if (! entry->placeholders.contains (name))
                mismatch << "\n    - undeclared: " << name;

        if (mismatch.isNotEmpty())
            mismatches.add ("Replacement mismatch: " + entry->id + mismatch);
    }

    // Only the ids of registered entries count as used, so a text reached just through {@id} is
    // listed as well.
    for (auto& [id, text] : texts)
        if (used.count (id) == 0)
            unused << "\n    " << id;

    if (unused.isNotEmpty())
        messages.add ("Unused Texts:" + unused);

    if (missing.isNotEmpty())
        messages.add ("Missing Texts:" + missing);

    messages.addArray (mismatches);
    // Parse errors and unresolved references are in messages but do not affect this result.
    return unused.isEmpty() && missing.isEmpty() && mismatches.isEmpty();
}
