/*
 * Drives saving and loading end to end through TwoSides: a document is written from the user's
 * tree, loaded into a result, applied, and exchanged until the audio tree agrees. Covered are the
 * stored formats, refusal of unreadable data, presets against projects, quick presets that replace
 * one module, older document forms, and heap use while the audio side takes a load. An empty error
 * text means that nothing was reported.
 */
#include "../upgrade/StoredDocument.h"
#include "TwoSides.h"
#include "core/AllocationCounter.h"
#include "pluginstate/OldDocuments.h"
#include "texts/Texts.h"

TEST (PluginStateTransmitter, restoresBothTreesFromEveryForm)
{
    TwoSides sides;
    sides.user.pan.bands[Defs::Band::High].haasMix.setValue (0.75f);
    sides.user.metaData.programName.setValue ("Wide");
    sides.user.metaData.programTag.setValue ("Stereo");

    for (auto format : { StoredTreeFormat::Binary, StoredTreeFormat::ZippedBinary,
                         StoredTreeFormat::Xml, StoredTreeFormat::ZippedXml })
    {
        SaveOptions options;
        options.format = format;
        options.timestamp = 1234567890123;
        const auto document = sides.save (options);

        // A fresh pair for each format, so no value can be left from the previous round.
        TwoSides other;
        EXPECT_EQ (other.load (document), "");
        EXPECT_EQ (other.user.pan.bands[Defs::Band::High].haasMix.value, 0.75f);
        EXPECT_EQ (other.audio.pan.bands[Defs::Band::High].haasMix.value, 0.75f);
        EXPECT_EQ (other.user.metaData.programName.get(), "Wide");
        EXPECT_EQ (other.user.metaData.programTag.get(), "Stereo");
        EXPECT_EQ (other.user.metaData.productVersion.get(), ProductInfo::version);
        EXPECT_FALSE (other.user.metaData.pluginStateDirty.value);
    }
}

TEST (PluginStateTransmitter, refusesWhatItCannotReadAndChangesNothing)
{
    TwoSides sides;
    const auto sound = sides.save();
    SaveOptions asXml;
    asXml.format = StoredTreeFormat::Xml;
    const auto xml = sides.save (asXml).toString();
    const auto bytes = [] (const juce::String& text) {
        return juce::MemoryBlock (text.toRawUTF8(), text.getNumBytesAsUTF8());
    };

    struct Case
    {
        juce::MemoryBlock document;
        juce::String error;
    };
    const auto& texts = Texts::getInstance();
    // The binary cases give their length because they contain zero bytes, at which a plain C
    // string would end. The XML ones start from a good document and spoil it: the end is cut off,
    // the version is emptied, or it is raised from 75 to 76, in which case the error names the
    // product version that wrote it.
    const Case cases[] = {
        { bytes ("no document at all"), "No matching Loader found." },
        { { "\3\0\0\0\1\2\3\4", 8 }, // a legacy program cut short
          texts.errorPresetFailedToLoadBinaryData.value() },
        { { "#zip#\0", 6 }, texts.errorPresetFailedToLoadBinaryData.value() },
        { { "PluginState\0\377", 13 }, "ValueTree invalid." },
        { bytes (xml.dropLastCharacters (200)), "ValueTree invalid." },
        { bytes (xml.replace ("value=\"75\"", "value=\"\"")), "Document version not found." },
        { bytes (xml.replace ("\"75\"", "\"76\"").replace (ProductInfo::version, "3.7.0")),
          "Document was created with Tremlox3 3.7.0." },
    };

    // Set without an exchange: load() exchanges even after a refusal, and that is how the 0.25
    // gets to the audio tree before the first check.
    sides.user.masterMix.setValue (0.25f);

    for (const auto& c : cases)
    {
        EXPECT_EQ (sides.load (c.document), c.error);
        EXPECT_EQ (sides.user.masterMix.value, 0.25f);
        EXPECT_EQ (sides.audio.masterMix.value, 0.25f);
    }
}

TEST (PluginStateTransmitter, loadsWhatItCanOfADamagedDocument)
{
    TwoSides sides;
    SaveOptions asXml;
    asXml.format = StoredTreeFormat::Xml;
    // The document stays readable, but no element is called masterMix any more, which the error
    // names as the missing field.
    const auto xml = sides.save (asXml).toString().replace ("id=\"masterMix\"", "id=\"mix\"");

    EXPECT_EQ (sides.load ({ xml.toRawUTF8(), xml.getNumBytesAsUTF8() }),
               "PluginState expects field masterMix");
}

TEST (PluginStateTransmitter, presetsLeaveTheUsersSetUpAlone)
{
    TwoSides sides;
    // Saved before the edits, so the document holds device 0 and the latency flag on. Loaded as a
    // preset it leaves the edits alone; loaded by the DAW it overwrites them.
    const auto document = sides.save();
    sides.user.midi.inDevice.setValue (3);
    sides.user.useConstantBaseLatency.setValue (false);

    sides.load (document, LoadingRequester::PresetManager);
    EXPECT_EQ (sides.audio.midi.inDevice.value, 3);
    EXPECT_FALSE (sides.user.useConstantBaseLatency.value);

    sides.load (document, LoadingRequester::Daw);
    EXPECT_EQ (sides.audio.midi.inDevice.value, 0);
    EXPECT_TRUE (sides.user.useConstantBaseLatency.value);
}

TEST (PluginStateTransmitter, quickPresetsReplaceOneModule)
{
    TwoSides sides, source;
    source.user.crush.VISIBLE.setValue (true);
    source.user.crush.bands[Defs::Band::Mid].treble.setValue (0.9f);
    source.user.masterMix.setValue (0.1f);
    const auto preset = source.save();

    sides.user.pan.VISIBLE.setValue (true);
    sides.exchange();
    sides.audio.masterMix.setValue (0.6f, { Zone::Host }); // still on its way when the preset loads

    LoadInput input;
    input.data = preset.getData();
    input.size = preset.getSize();
    input.quickPreset = { ModrixId::Crush, "7", "Crush Dirt", true };
    EXPECT_EQ (sides.apply (sides.transmitter.load (input)), "");

    EXPECT_EQ (sides.audio.crush.bands[Defs::Band::Mid].treble.value, 0.9f);
    EXPECT_EQ (sides.user.crush.perModrixPresetName.get(), "Crush Dirt");
    EXPECT_EQ (sides.user.selectedSection.value.modrixId, ModrixId::Crush);
    // Neither the preset's 0.1 nor the older value of the user's tree may win: the host's 0.6 was
    // set on the audio tree alone and still has to arrive.
    EXPECT_EQ (sides.user.masterMix.value, 0.6f);

    const auto chain = sides.audio.getVisibleModules();
    EXPECT_EQ (std::vector (chain.begin(), chain.end()),
               (std::vector { ModrixId::Pan, ModrixId::Crush }));

    // Removal resets the module, treble going from 0.9 to 0.5, and a user wave that pointed into
    // it is marked as having lost its target.
    sides.user.userWaves[0].targetedWaveStatus.setValue ({ ModrixId::Crush, 1, Defs::Band::Low });
    sides.transmitter.removeModrix (ModrixId::Crush);
    sides.exchange();

    EXPECT_FALSE (sides.audio.crush.VISIBLE.value);
    EXPECT_EQ (sides.user.crush.bands[Defs::Band::Mid].treble.value, 0.5f);
    EXPECT_EQ (sides.user.userWaves[0].targetedWaveStatus.value.localSectionIndex,
               TargetedWaveStatus::hasLostTarget);
}

TEST (PluginStateTransmitter, opensOldProjects)
{
    TwoSides sides;
    auto project = makeFlatDocument();
    project.setProperty ("ProgramName", "From 2016", nullptr);
    juce::MemoryBlock document;
    writeStoredTree (project, StoredTreeFormat::ZippedBinary, document);

    EXPECT_EQ (sides.load (document), "");
    EXPECT_EQ (sides.user.metaData.programName.get(), "From 2016");
}

TEST (PluginStateTransmitter, opensLegacyPrograms)
{
    TwoSides sides;
    juce::MemoryBlock program (7764, true); // of the first type
    // The block is zero-filled, so the name ends after its six letters. The mix goes to byte 28 +
    // 4 * 36 = 172 and turns up as the mix of the high time band.
    program.copyFrom ("Wobble", 4, 6);
    const float mix = 0.7f;
    program.copyFrom (&mix, 28 + 4 * 36, sizeof (mix));

    EXPECT_EQ (sides.load (program), "");
    EXPECT_EQ (sides.user.metaData.programName.get(), "Wobble");
    EXPECT_FLOAT_EQ (sides.audio.time.bands[Defs::Band::High].mix.value, mix);
}

TEST (PluginStateTransmitter, loadsWithoutAllocatingOnTheAudioSide)
{
    TwoSides sides;
    sides.user.crush.bands[Defs::Band::Low].bits.lfo.wave.addPoint ({ 100, 0.5f, 1 });
    const auto document = sides.save();

    for (int i = 0; i < 4; ++i)
    {
        LoadInput project, preset;
        project.data = document.getData();
        project.size = document.getSize();
        project.programName = juce::String (i);
        preset = project;
        preset.quickPreset = { ModrixId::Crush, juce::String (i), "Crush Dirt", true };

        // Applied by hand rather than with sides.load(), which would drain the queues itself. So
        // both loads wait in the audio queue until the drain that is counted.
        for (const auto& input : { project, preset })
            sides.transmitter.applyResult (sides.transmitter.load (input));

        const auto heapCalls = countHeapCalls ([&sides] { sides.audioQueue.drain(); });
        EXPECT_EQ (heapCalls, 0u) << i;
        sides.userQueue.drain();
        EXPECT_EQ (sides.audio.metaData.programName.get(), juce::String (i));
    }
}
