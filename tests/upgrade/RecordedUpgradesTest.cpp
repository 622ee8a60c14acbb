// What old documents become, compared whole with the files in recorded/. Each run writes what it
// finds into the folder "upgraded" beside the test program. If a difference is meant, record anew:
//   cp build/linux/tests/upgraded/* tests/upgrade/recorded
// and read the difference before checking it in: users' projects will change in just that way.

#include "Chunk.h"
#include "StoredDocument.h"
#include "definitions/StoredNames.h"
#include "statemodel/WaveStateModel.h"
#include "upgrade/UpgradeToolkit.h"

#include <gtest/gtest.h>

#include <sstream>

namespace
{
// ---- Results as text ----

juce::String toText (const Node& value)
{
    // Switches become words, so that a setting which turns from a number into a switch shows up as
    // a difference.
    if (value.node.hasType (StoredNames::boolType))
        return value.getBoolProperty() ? "yes" : "no";
    if (! value.node.hasType (StoredNames::floatType))
        return value.getStringProperty();

    std::ostringstream text; // six digits: the last bit of a logarithm depends on the system
    text << value.getFloatProperty();
    return text.str();
}

/** A line for each element that has values, and one for a wave's points: x, y and factor. */
void describe (const Node& element, const juce::String& path, juce::StringArray& lines)
{
    // The nested elements add their lines during the loop, before this element's values are
    // complete. Inserting at the remembered place puts the parent's line in front of theirs.
    const auto place = lines.size();
    juce::StringArray values;

    for (int i = 0; i < element.node.getNumChildren(); ++i)
    {
        const auto child = element.childAt (i);
        // Items of a list may have no id. A value then stands without a name, which is why its
        // text is trimmed, and an element gets its index as its part of the path.
        const auto name = child.node[StoredNames::id].toString();

        if (child.node.hasProperty (StoredNames::value))
            values.add ((name + " " + toText (child)).trim());
        else if (child.node.hasType ("Point"))
            values.add (toText (child.getMember ("x")) + " " + toText (child.getMember ("y")) +
                        " " + toText (child.getMember ("factor")));
        else
            describe (child, path + "/" + (name.isEmpty() ? juce::String (i) : name), lines);
    }

    // An empty list of points gets a line too, or a wave that lost its points in an upgrade would
    // just be missing from the text.
    if (! values.isEmpty() || element.node[StoredNames::id] == "points")
        lines.insert (place, (path + ": " + values.joinIntoString (", ")).trim());
}

// The returned Node refers to the same tree as the argument, which the upgrade has changed in
// place. EXPECT is used because ASSERT can't leave a function that returns a value.
Node upgrade (const Node& document)
{
    EXPECT_TRUE (upgradeDocument (document.node));
    return document;
}

// Takes a document that is not upgraded yet and leaves it upgraded. The structure is checked as
// well, since a text that matches its record says nothing about the types of the elements.
juce::StringArray describeUpgraded (const Node& document)
{
    juce::StringArray lines;
    describe (upgrade (document), ".", lines);
    EXPECT_EQ (findFaults (document.node).joinIntoString ("\n"), "");
    return lines;
}

void expectAsRecorded (const juce::String& name, const juce::StringArray& lines)
{
    const auto program = juce::File::getSpecialLocation (juce::File::currentExecutableFile);
    const auto found = program.getSiblingFile ("upgraded").getChildFile (name + ".txt");
    const auto recorded = program.getSiblingFile ("recorded").getChildFile (name + ".txt");
    const auto text = lines.joinIntoString ("\n") + "\n";
    // This also creates the folder "upgraded" if it is missing. The line ends are fixed below, so
    // that a record made on one system equals that of another.
    found.create();
    found.replaceWithText (text, false, false, "\n");

    // The texts themselves would hide the lines that differ
    const auto wanted = juce::StringArray::fromLines (recorded.loadFileAsString().trim());
    juce::String changes;

    // Lines are looked up by their whole text, wherever they stand. A changed line is therefore
    // reported twice, as "-" with the old values and as "+" with the new ones. Without a recorded
    // file, all lines come out as "+".
    for (const auto& line : wanted)
        if (! lines.contains (line))
            changes << "\n- " << line;

    for (const auto& line : lines)
        if (! wanted.contains (line))
            changes << "\n+ " << line;

    EXPECT_TRUE (changes.isEmpty()) << name << ".txt" << changes;
}

/** The record leaves out the lines that are as in that of the blank document. */
void expectAsRecorded (const juce::String& name, const Node& document)
{
    auto lines = describeUpgraded (document);

    // One line holds all direct values of an element, so a single value that differs from the
    // blank document keeps the whole line in the record. A blank document is made anew here, as
    // describing it upgrades it.
    for (const auto& line : describeUpgraded ({ makeFlatDocument() }))
        lines.removeString (line);

    expectAsRecorded (name, lines);
}

// ---- Old documents ----

/** Numbers between 0 and 1, no two alike. Each seed has another order, so that switches and choices
    that are alike in one document differ in another. */
struct Numbers
{
    // The state has to start between 1 and 9972, for 0 would stay 0 for good. From 1234 it goes to
    // 13574 % 9973 = 3601 and the result is 0.3601; after that come 0.9692 and 0.6882.
    float next()
    {
        state = state * 11 % 9973; // comes to every remainder in turn
        return float (state) / 10000;
    }

    /** With levels from 0 to 1. */
    std::vector<WavePoint> nextWave()
    {
        std::vector<WavePoint> points;

        // One point falls into each half of the 8192 steps, so x always ascends. The braces fix
        // the order of the draws as x, level, factor: from state 1234 the first point is x = int
        // (4096 * 0.3601) = 1474, level 0.9692 and factor 1 + int (3 * 0.6882) = 3.
        for (const auto half : { 0.0f, 1.0f })
            points.push_back ({ int (4096 * (half + next())), next(), 1 + int (3 * next()) });

        return points;
    }

    int state;
};

// Old documents store a choice as a fraction. A test that needs one certain option, rather than
// whatever a random number hits, has to go through this.
float toChoice (int index, int numOptions)
{
    return ParameterQuantification::legacy.toNormalised (index, numOptions);
}

// The ten entries are a permutation of 0 to 9, and the first eight one of 0 to 7. Both must stay
// true, because chunks with eight slots use only the first part.
constexpr int firstSlot = 24, moduleOrder[] = { 5, 2, 7, 0, 3, 1, 6, 4, 9, 8 };

/** Types 0 and 1: one band, and waves that lie in columns or, in type 0, are all fractions. */
Chunk makeFirstChunk (int type, Numbers numbers)
{
    Chunk chunk (type, 7764);

    // Parameters take 4 bytes each from byte 28 on, so these 124 end at 28 + 4 * 124 = 524, where
    // the waves begin.
    for (int i = 0; i < 124; ++i)
        chunk.setParameter (i, numbers.next());

    // Five waves of the LFOs come first, then eight user waves. Both kinds draw their points from
    // the same series.
    for (size_t wave = 0; wave < 5 + 8; ++wave)
    {
        const auto isUserWave = wave >= 5;
        // A wave has three columns of 160 bytes, for x, level and factor, which makes 480. A user
        // wave has 4 more for its target. The user waves start at 524 + 5 * 480 = 2924.
        const auto start = isUserWave ? 2924 + 484 * (wave - 5) : 524 + 480 * wave;
        const auto points = numbers.nextWave();

        for (size_t i = 0; i < points.size(); ++i)
        {
            const auto [x, y, factor] = points[i];

            if (type == 0 && ! isUserWave)
            {
                // Here x, level and factor lie side by side. Waves are 240 bytes apart and the
                // points of one wave 1200, which is five waves: point 1 of wave 2 is at 524 + 1200
                // + 480 = 2204.
                chunk.set (524 + 1200 * i + 240 * wave,
                           std::array { toChoice (x, 8192), y, toChoice (factor, 4) });
                continue;
            }

            chunk.set (start + 4 * i, x);
            // Type 0 has levels from 0 to 1, type 1 from -1 to 1.
            chunk.set (start + 4 * i + 160, type == 0 ? y : 2 * y - 1);
            chunk.set (start + 4 * i + 320, factor);
        }

        if (isUserWave)
            chunk.set (start + 480, int (wave) - 6);
    }

    return chunk;
}

/** Types 2 to 13: a block of parameters for what is shared, and one for each module. */
Chunk makeChunk (int type, size_t size, Numbers numbers)
{
    const auto isLast = type == 13;
    const auto blockSize = isLast ? 600 : 256, numSlots = isLast ? 10 : 8;
    // The waves follow the parameters: 28 + 4 * 14 * 256 = 14364, and in the last type 28 + 4 * 13
    // * 600 = 31228. Up to the user waves there is room for 29 or 39 waves of 1600 bytes.
    const size_t waves = isLast ? 31228 : 14364, userWaves = isLast ? 93628 : 60764;
    Chunk chunk (type, size);

    for (const auto block : { 0, 1, 3, 4, 6, 8 })
        for (int i = 0; i < blockSize; ++i)
        {
            // A wave's number: none, or a user wave. The factory's would tie the record to them.
            const auto isWaveNumber = block > 0 && i > 14 && i < 42 && i % 4 == 1 && i != 29;
            // Drawn for wave numbers as well, so that the series advances by one for each
            // parameter. For a wave number, int (16 * number) - 7 lies between -7 and 8: the lower
            // half of the range gives 0, for none, and the rest user waves 1 to 8.
            const auto number = numbers.next();
            chunk.setParameter (block * blockSize + i,
                                isWaveNumber ? toChoice (std::max (0, int (16 * number) - 7), 110)
                                             : number);
        }

    // This has to follow the loop above, which has put random numbers into the slots too. Those
    // could name one module twice and leave out another.
    for (int slot = 0; slot < numSlots; ++slot)
        chunk.setParameter (firstSlot + slot, toChoice (moduleOrder[slot], numSlots));

    // Writes points of x, level and factor, with stride bytes from one to the next. The numbers
    // are captured by reference, so each call goes on in the series.
    const auto setWave = [&] (size_t start, size_t stride) {
        for (auto point : numbers.nextWave())
        {
            chunk.set (start, point.x);
            chunk.set (start + 4, 2 * point.y - 1);
            chunk.set (start + 8, point.factor);
            start += stride;
        }
    };

    for (auto start = waves; start < userWaves; start += 1600)
        setWave (start, 16);

    auto start = userWaves;

    // The size decides how many user waves there are: 70396 bytes hold eight and nothing else,
    // 71600 hold nine, and 71660 nine with 60 bytes of links behind them. Each has 100 points of
    // 12 bytes and then its target.
    for (; start + 1204 <= size; start += 1204)
    {
        setWave (start, 12);
        chunk.set (start + 1200, int (29 * numbers.next()));
    }

    // At odds of 3 to 4 for a single byte, all three are set in about 0.42 of the cases, so linked
    // and unlinked sections both occur.
    for (; start < size; ++start) // the links: a section needs all three
        chunk.set (start, char (numbers.next() < 0.75f));

    return chunk;
}

using Settings = std::vector<std::pair<int, float>>;

// Settings are applied in order, so a later pair wins over an earlier one with the same index. The
// document passed in is itself changed, as the returned Node shares its tree.
Node withSettings (const Node& flatDocument, int version, const Settings& settings)
{
    for (const auto& [index, value] : settings)
        flatDocument.getMember ("parameters").childAt (index).setProperty ({}, value);

    return { juce::ValueTree (flatDocument.node)
                 .setProperty (StoredNames::version, juce::String (version), nullptr) };
}

/** The last flat version, and the first with Crush, Noise and Distortion. */
Node makeVersion23 (Numbers numbers, Settings settings)
{
    const Node document { makeFlatDocument (17) };

    for (const auto* path : { "parameters/*", "linkLfos/*/*", "selectedWaveGroups/*" })
        for (const auto& value : document.find (path))
        {
            // One number is drawn for each value, whatever its type. Switches are on in about four
            // of five cases, and whole numbers run from 0 to 4.
            const auto number = numbers.next();
            value.setProperty ({}, value.node.hasType (StoredNames::floatType) ? juce::var (number)
                                   : value.node.hasType (StoredNames::boolType)
                                       ? juce::var (number < 0.8f)
                                       : juce::var (int (5 * number)));
        }

    for (const auto& points : document.find ("**/points"))
        for (const auto& [x, y, factor] : numbers.nextWave())
            points.insertChild (-1, makeWavePoint (x, 2 * y - 1, factor));

    // There are 3 * 17 = 51 waves in a document of 17 sections, so the targets run from 0 to 50.
    for (const auto& target : document.find ("userWaves/*/targetWave"))
        target.setProperty ({}, int (51 * numbers.next()));

    // Added last, the slots override the random parameters at these places when withSettings
    // applies them.
    for (int slot = 0; slot < 10; ++slot)
        settings.push_back ({ firstSlot + slot, toChoice (moduleOrder[slot], 10) });

    return withSettings (document, 23, settings);
}
} // namespace

TEST (RecordedUpgrades, ofABlankDocument)
{
    // The lines are passed rather than the document, because the other overload would take away
    // all of them as equal to the blank ones. This record shows what the others leave out.
    expectAsRecorded ("blank", describeUpgraded ({ makeFlatDocument() }));
}

TEST (RecordedUpgrades, ofChunks)
{
    // Time, Filter, Pan and Volume are hidden, off or on: no two alike in both
    const auto withSwitches = [] (Chunk chunk, std::array<float, 4> switches) {
        // Four floats in a row replace the random parameters 40 to 43.
        chunk.set (28 + 4 * 40, switches);
        return chunk;
    };

    expectAsRecorded ("chunk0",
                      withSwitches (makeFirstChunk (0, { 1234 }), { 1, 1, 0.5f, 0 }).read());
    expectAsRecorded ("chunk1",
                      withSwitches (makeFirstChunk (1, { 2345 }), { 0.5f, 1, 0, 1 }).read());
    expectAsRecorded ("chunk2", makeChunk (2, 70396, { 3579 }).read());
    expectAsRecorded ("chunk4-in-record", makeChunk (4, 71600, { 4567 }).inRecord (4).read());
    expectAsRecorded ("chunk12", makeChunk (12, 71660, { 5678 }).read());
    expectAsRecorded ("chunk13", makeChunk (13, 104536, { 6789 }).read());
}

TEST (RecordedUpgrades, ofFlatDocuments)
{
    constexpr int crush = 1200, filter = 1800, volume = 3600, distortion = 6000; // each is shown
    // The types of the three bands lie 4 apart: 1928, 1932 and 1936.
    const auto filterType = [] (int band, int type) {
        return std::pair (filter + 128 + 4 * band, toChoice (type, 28));
    };

    // Every effect stays in its module; the three types treat their resonance in three ways
    expectAsRecorded ("version23", makeVersion23 ({ 7890 }, { { crush, 1 },
                                                              { filter, 1 },
                                                              { volume, 0 },
                                                              { distortion, 1 },
                                                              filterType (0, 1),
                                                              filterType (1, 12),
                                                              filterType (2, 19) }));

    // Modulo, Volume's followers and a phaser move to other modules
    expectAsRecorded ("version23-moves", makeVersion23 ({ 8901 }, { { crush, 1 },
                                                                    { filter, 1 },
                                                                    { volume, 1 },
                                                                    { volume + 256, 1 },
                                                                    { distortion, 0 },
                                                                    filterType (0, 15),
                                                                    filterType (1, 22),
                                                                    filterType (2, 17) }));
}

// A document has only three of a choice's options, and steps that reset a setting hide its curve
TEST (RecordedUpgrades, ofEveryOption)
{
    juce::StringArray lines;

    // Adds one line for a whole choice. Each option gets a document of its own, as the upgrade
    // changes it; the options are separated by commas, and the values found under the paths by
    // spaces. The structure isn't checked here, since documents from makeDocument have just one
    // setting and would lack nearly all members.
    const auto add = [&] (const juce::String& title, int count, const juce::String& paths,
                          auto make) {
        auto line = title + " > " + paths + ":";

        for (int option = 0; option < count; ++option)
        {
            const auto document = upgrade (make (option));
            juce::StringArray values;

            for (const auto& path : juce::StringArray::fromTokens (paths, false))
                for (const auto& value : document.find (path))
                    values.add (toText (value));

            line << (option == 0 ? " " : ", ") << values.joinIntoString (" ");
        }

        lines.add (line);
    };

    const auto inChunk = [&] (int index, int count, const char* paths) {
        add ("chunk 12, parameter " + juce::String (index), count, paths, [=] (int option) {
            Chunk chunk (12, 71660);
            chunk.setParameter (index, toChoice (option, count));
            return chunk.read();
        });
    };
    inChunk (20, 11, "selectedSection/*");
    inChunk (256 + 5, 2, "time/split/lowSlope");
    inChunk (256 + 14, 7, "time/bands/0/time/lfo/timingMode time/bands/0/time/lfo/triggerMode");
    inChunk (256 + 15, 18, "time/bands/0/time/lfo/length");
    inChunk (256 + 128, 5, "time/bands/0/delayTimeMax");

    add ("chunk 13, all bands of one group of waves linked", 4,
         "time/linkLfosInSections/* filter/linkLfosInSections/*", [] (int group) {
             Chunk chunk (13, 104536);
             // The links begin at 93628 + 9 * 1204 = 104464, with three bytes for each group, one
             // for each band.
             chunk.set (104464 + 3 * size_t (group), std::array<char, 3> { 1, 1, 1 });
             return chunk.read();
         });

    const auto inFlat = [&] (int version, int index, int count, const char* paths) {
        add ("version " + juce::String (version) + ", parameter " + juce::String (index), count,
             paths, [=] (int option) {
                 // The flat documents have 13 sections before version 23 and 17 from then on.
                 // Parameter 1879 is 1800 + 79, the mix of the mid band.
                 return withSettings ({ makeFlatDocument (version < 23 ? 13 : 17) }, version,
                                      { { 1800, 1 },
                                        { 1879, 1 },
                                        { index, toChoice (option, count) } }); // Filter is heard
             });
    };
    constexpr auto types = "filter/bands/1/typeWithoutBypass liquid/bands/1/typeWithBypass "
                           "liquid/bands/1/mode liquid/bands/1/phaserStages";
    inFlat (14, 728, 8, "time/bands/0/delayTimeMax");
    // 1932 is 1800 + 132, the type of the mid band. The paths name both modules, because some
    // types leave Filter for the other one, and the record should show where each goes.
    inFlat (15, 1932, 21, types);
    inFlat (23, 1932, 28, types);
    inFlat (23, 6128, 11, "drive/bands/0/style");

    // The document has nothing but the value at this path. Other paths are given where the upgrade
    // turns that value into several, or into settings beside it.
    const auto alone = [&] (int version, const juce::String& path,
                            const juce::Array<juce::var>& values, const char* paths = nullptr) {
        add ("version " + juce::String (version) + ", " + path, values.size(),
             paths != nullptr ? paths : path,
             [&] (int option) { return makeDocument (version, path, values[option]); });
    };
    const auto upTo = [] (int count) {
        juce::Array<juce::var> numbers;

        while (numbers.size() < count)
            numbers.add (numbers.size());

        return numbers;
    };
    alone (20, "userWaves/0/targetWave", upTo (39), "userWaves/0/targetedWaveStatus/*");
    alone (37, "userWaves/0/targetWave", upTo (48), "userWaves/0/targetedWaveStatus/*");
    alone (37, "selectedSection", upTo (16), "selectedSection/*");
    alone (38, "pan/lfo/selectedWaveButton", upTo (12), "pan/lfo/selectedWaveButton/*");
    alone (40, "pan/lfo/selectedWaveButton", upTo (20), "pan/lfo/selectedWaveButton/*");
    alone (44, "liquid/bands/0/typeWithBypass", upTo (11), "liquid/bands/0/*");
    alone (61, "audioTriggering/algorithm", upTo (4));
    alone (35, "noise/bands/0/gain", { 0.0, 0.5, 1.0 });
    alone (35, "noise/bands/0/hpCutoff", { 0.2, 0.25, 0.3 });
    alone (70, "shift/bands/0/feedback/lfo/wave/points/0/y", { 0.0, 0.3, 1.0 });

    for (const auto* file :
         { "1 REVERB/1 Basic/0 Off 0.generated",
           "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205.wav",
           "02 EPIC/05 Smooth/10 Diffuse Epic Diffuse-Tried_and_True.wav",
           "02 EPIC/07 Textured/20 Tomb Of Boom Heavy-Mirvek.wav",
           "04 MECHANICAL/12 Metallic/10 Iron Gnome Direct-Metal_030-yes.wav",
           "06 NON-LINEAR/45 Slap/00 Zzzlap W-Slap-Small_004-1.wav",
           "02 EPIC/10 Modern/00 Wall Of Sound r11.wav",
           "02 EPIC/10 Modern/05 Fade From Black r11.wav",
           "02 EPIC/10 Modern/10 Stereo Slider r11.wav", "02 EPIC/10 Modern/10 The Vortex r11.wav",
           "02 EPIC/10 Modern/15 Decelerator r11.wav", "02 EPIC/10 Modern/25 Pure Pink r11.wav" })
    {
        constexpr auto path = "reverb/bands/0/impulseResponseFile";
        // Each file makes a line of its own, and its name in the title tells these lines apart.
        add ("version 64, " + juce::String (file), 1, path,
             [&] (int) { return makeDocument (64, path, file); });
    }

    expectAsRecorded ("options", lines);
}
