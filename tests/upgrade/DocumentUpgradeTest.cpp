#include "pluginstate/OldDocuments.h"

#include "StoredDocument.h"
#include "upgrade/UpgradeToolkit.h"

#include <gtest/gtest.h>

using Node = ValueTreeAccessor;

static juce::String getOrder (const Node& document)
{
    juce::StringArray order;

    for (const auto& slot : document.find ("moduleSlots/*"))
        order.add (slot.getStringProperty());

    return order.joinIntoString (" ");
}

TEST (DocumentUpgrade, givesEveryMemberOfTheCurrentVersion)
{
    const auto document = makeFlatDocument();
    ASSERT_TRUE (upgradeDocument (document));
    EXPECT_EQ (document["version"], "75");
    EXPECT_EQ (findFaults (document).joinIntoString ("\n"), "");
}

TEST (DocumentUpgrade, leavesUnknownVersionsAlone)
{
    for (const auto* version : { "13", "76", "", "Legacy", "014", "20.5" })
    {
        auto document = makeDocument (14, "bypassed", true);
        document.node.setProperty ("version", version, nullptr);
        const auto before = document.node.createCopy();
        EXPECT_FALSE (upgradeDocument (document.node)) << version;
        EXPECT_TRUE (document.node.isEquivalentTo (before)) << version;
    }
}

TEST (DocumentUpgrade, carriesOverEverySetting)
{
    // Flat documents number their settings; the values are those that the choices had in "14"
    const struct
    {
        int index;
        float before;
        const char* path;
        double after;
    } cases[] = {
        { 5, 3 / 17.0f, "midi/inChannel", 3 },
        { 12, 0.5f, "fireWavesViaMidi", 1 },
        { 14, 0.3f, "masterMix", 0.3 },
        { 34, 1, "triggerSmoothing", 1 },
        { 600, 1 / 3.0f, "time/VISIBLE", 1 }, // shown, but off
        { 2400, 1, "pan/on", 1 },
        { 604, 0.2f, "time/split/lowFrequencyParameter", 0.2 },
        { 605, 1 / 3.0f, "time/split/lowSlope", 1 },
        { 679, 0.7f, "time/bands/1/mix", 0.7 },
        { 729, 1 / 8.0f, "time/bands/1/delayTimeMax", 5 },
        { 622, 3 / 7.0f, "time/bands/2/time/lfo/timingMode", 1 }, // the mode told both
        { 622, 3 / 7.0f, "time/bands/2/time/lfo/triggerMode", 1 },
        { 624, 0.6f, "time/bands/2/time/lfo/speed", 0.6 },
        { 625, 5 / 110.0f, "time/bands/2/time/lfo/selectedWaveButton/localIndex", 4 },
        { 1932, 10 / 18.0f, "filter/bands/1/typeWithoutBypass", 2 },
        { 2530, 0.4f, "pan/bands/0/haasTime", 0.4 },
        { 3729, 0.6f, "volume/bands/1/gain", 0.6 },
        { 4929, 0.25f, "width/bands/0/gain", 0.25 },
        { 5064, 0.9f, "width/bands/0/width/envelopeFollower/amount", 0.9 },
    };

    const Node document { makeFlatDocument() };

    for (const auto& c : cases)
        document.getMember ("parameters").childAt (c.index).setProperty ({}, c.before);

    ASSERT_TRUE (upgradeDocument (document.node));

    for (const auto& c : cases)
        EXPECT_NEAR (document.getFloatProperty (c.path), c.after, 1e-6) << c.path;
}

TEST (DocumentUpgrade, convertsSingleSettings)
{
    const struct
    {
        int version;
        const char* path;
        double before;
        const char* newPath;
        double after;
    } cases[] = {
        { 24, "distortion/bands/0/lpCutoff", 0.3, "drive/bands/0/tone", 0.3 },
        { 24, "distortion/bands/0/algorithm", 9, "drive/bands/0/style", 11 },
        { 37, "drive/bands/0/style", 0, "drive/bands/0/style", 0 },
        { 32, "selectedSection", 3, "selectedSection/localSectionIndex", 1 },
        { 39, "triggerSmoothing", 1, "triggerSmoothing", 1 },
        { 40, "triggerSmoothing", 1, "triggerSmoothing", 1 },
        { 40, "selectedSection", 11, "selectedSection/modrixId", 6 },
        { 40, "selectedSection", 3, "selectedSection/localSectionIndex", 0 }, // Crush lost it
        { 40, "userWaves/0/targetWave", 47, "userWaves/0/targetedWaveStatus/band", 2 },
        { 40, "userWaves/0/targetWave", 47, "userWaves/0/targetedWaveStatus/modrixId", 10 },
        { 44, "liquid/bands/0/typeWithBypass", 3, "liquid/bands/0/typeWithBypass", 2 },
        { 44, "liquid/bands/0/typeWithBypass", 3, "liquid/bands/0/phaserStages", 2 },
        { 44, "liquid/bands/0/typeWithBypass", 12, "liquid/bands/0/mode", 1 },
        { 53, "width/bands/0/gain", 1, "width/bands/0/gain", 0.75 },
        { 53, "width/bands/0/gain", 0, "width/bands/0/gain", 0 },
        { 59, "noise/bands/0/pitch", 0.75, "noise/bands/0/pitch/lfo/wave/points/0/y", 0.5 },
        { 61, "audioTriggering/algorithm", 3, "audioTriggering/algorithm", 2 },
        // Numbers that no program wrote
        { 40, "selectedSection", 1e30, "selectedSection/modrixId", 0 },
        { 40, "selectedSection", -7, "selectedSection/localSectionIndex", 0 },
        { 40, "userWaves/0/targetWave", 48, "userWaves/0/targetedWaveStatus/localSectionIndex",
          -1 },
        { 40, "userWaves/0/targetWave", -1e30, "userWaves/0/targetedWaveStatus/band", 1 },
    };

    for (const auto& c : cases)
    {
        const auto document = makeDocument (c.version, c.path, c.before);
        ASSERT_TRUE (upgradeDocument (document.node));
        EXPECT_NEAR (document.getFloatProperty (c.newPath), c.after, 1e-6)
            << c.version << ": " << c.path << " = " << c.before;
    }
}

TEST (DocumentUpgrade, findsSoundFilesUnderTheirNewNames)
{
    const struct
    {
        int version;
        const char *path, *before, *after;
    } cases[] = {
        { 35, "noise/bands/0/file", "A - B Hum x", "A/B Hum 0.wav" },
        { 35, "noise/bands/0/file", "", "1 NOISE/1 Basic/0 Off 0.generated" },
        { 35, "noise/bands/0/file", "X - White Noise",
          "1 NOISE/1 Basic/1 White Noise 110.generated" },
        { 63, "reverb/bands/0/impulseResponseFile", "", "01 HALL/00 Standard/00 Off 0.generated" },
        { 65, "reverb/bands/0/impulseResponseFile",
          "02 EPIC/05 Smooth/10 Character Epic Middy-Raptors.wav",
          "02 EPIC/05 Smooth/10 The Cavern r12.wav" },
        { 67, "reverb/bands/0/impulseResponseFile", "02 EPIC/10 Modern/20 Pure White r12.wav",
          "02 EPIC/10 Sustained/20 Pure White r13.wav" },
        { 64, "reverb/bands/0/impulseResponseFile", "My Hall.WAV", "My Hall.WAV" },
    };

    for (const auto& c : cases)
    {
        const auto document = makeDocument (c.version, c.path, c.before);
        ASSERT_TRUE (upgradeDocument (document.node));
        EXPECT_EQ (document.getStringProperty (c.path), c.after);
    }
}

// ---- Effects that moved to another module ----

struct ModuleMoves : testing::Test
{
    ModuleMoves()
    {
        document.node.setProperty ("version", "23", nullptr);

        for (int slot = 0; slot < 10; ++slot)
            set (24 + slot, float (slot) / 10);
    }

    void set (int index, float value) const
    {
        document.getMember ("parameters").childAt (index).setProperty ({}, value);
    }

    void setWave (int section, int band, float level) const
    {
        document.getMember ("waves").setChildAt (3 * section + band,
                                                 makeWave ({}, { makeWavePoint (0, level, 3) }));
    }

    Node document { makeFlatDocument (17) };
};

TEST_F (ModuleMoves, crushModuloBecomesADriveStyle)
{
    set (1200, 1); // Crush is shown
    set (1201, 1); // and on
    set (1204, 0.4f);
    set (1361, 0.2f); // the middle band pushes its modulo

    for (const auto band : { 0, 1, 2 })
    {
        setWave (1, band, -1);    // which is unused by itself
        setWave (15, band, 0.5f); // left behind in the hidden Drive module
    }

    ASSERT_TRUE (upgradeDocument (document.node));
    EXPECT_TRUE (document.getBoolProperty ("drive/on"));
    EXPECT_FLOAT_EQ (document.getFloatProperty ("drive/split/lowFrequencyParameter"), 0.4f);
    EXPECT_EQ (document.getIntProperty ("drive/bands/1/style"), 10);
    EXPECT_FLOAT_EQ (document.getFloatProperty ("drive/bands/1/push"), 0.2f);
    EXPECT_EQ (getOrder (document), "9 1 0 2 3 4 5 6 7 8 10 11 12 13");

    // Drive must not be heard in the other bands
    EXPECT_EQ (document.getIntProperty ("drive/bands/0/style"), 0);
    EXPECT_EQ (getConstantLevel (document.getMember ("drive/bands/0/drive/lfo/wave"), 0), -1);
}

TEST_F (ModuleMoves, volumeFollowersBecomeDynamics)
{
    set (3600, 1); // Volume is shown
    set (3601, 1); // and on
    set (3880, 1); // the middle band's envelope follower is active
    set (3887, 0.3f);

    for (const auto band : { 0, 1, 2 })
    {
        set (3728 + band, 0.5f);
        setWave (10, band, 1);
    }

    ASSERT_TRUE (upgradeDocument (document.node));
    EXPECT_TRUE (document.getBoolProperty ("dynamics/on"));
    EXPECT_FLOAT_EQ (
        document.getFloatProperty ("dynamics/bands/1/dynamics/envelopeFollower/threshold"), 0.3f);
    EXPECT_EQ (document.getFloatProperty ("dynamics/bands/1/mix"), 1);
    EXPECT_EQ (document.getFloatProperty ("dynamics/bands/0/mix"), 0) << "It did nothing there";
    EXPECT_FALSE (document.getBoolProperty ("volume/VISIBLE")) << "It does nothing else";
    EXPECT_EQ (getOrder (document), "10 0 1 2 3 4 5 6 7 8 9 11 12 13");
}

TEST_F (ModuleMoves, flangersAndPhasersBecomeLiquid)
{
    set (1800, 1);    // Filter is shown
    set (1801, 1);    // and on
    set (1804, 0.3f); // in three bands
    set (1806, 0.6f);
    set (20, 5 / 17.0f); // and selected

    for (const auto band : { 0, 1, 2 })
    {
        set (1878 + band, 0.8f);
        set (1928 + 4 * band, float (20 + band) / 28);
    }

    ASSERT_TRUE (upgradeDocument (document.node));
    EXPECT_TRUE (document.getBoolProperty ("liquid/on"));
    EXPECT_FLOAT_EQ (document.getFloatProperty ("liquid/split/lowFrequencyParameter"), 0.3f);
    EXPECT_FLOAT_EQ (document.getFloatProperty ("liquid/bands/2/mix"), 0.8f);
    EXPECT_EQ (document.getIntProperty ("liquid/bands/2/typeWithBypass"), 2);
    EXPECT_EQ (document.getIntProperty ("selectedSection/modrixId"), 11);
    EXPECT_FALSE (document.getBoolProperty ("filter/VISIBLE"));
    EXPECT_EQ (getOrder (document), "11 0 1 3 4 5 6 7 8 9 10 2 12 13");
}

TEST_F (ModuleMoves, triggeredDriveWavesLeaveTheBottom)
{
    set (6000, 1);         // Drive is shown
    set (6015, 1);         // and triggered in the low band
    set (618, 1 / 110.0f); // Time plays the first user wave

    for (const auto band : { 0, 1 })
        setWave (15, band, -1);

    document.getMember ("userWaves/0")
        .setMember ("waveStateModel", makeWave ({}, { makeWavePoint (0, -1, 3) }));

    ASSERT_TRUE (upgradeDocument (document.node));

    const auto getLevel = [&] (const char* wave) {
        return getConstantLevel (document.getMember (wave), 0);
    };
    EXPECT_GT (getLevel ("drive/bands/0/drive/lfo/wave"), -1);
    EXPECT_EQ (getLevel ("drive/bands/1/drive/lfo/wave"), -1);
    EXPECT_GT (getLevel ("userWaves/0/waveStateModel"), -1);
    EXPECT_EQ (document.getIntProperty ("time/bands/0/time/lfo/selectedWaveButton/group"), -1);
}

TEST (DocumentUpgrade, bendsResonanceWavesToSoundAsTheyDid)
{
    const struct
    {
        int type;
        float before, after;
    } cases[] = { { 15, -1, -1 },          { 15, 0, 0.875f },    { 15, 1, 1 },
                  { 4, 0.5f, 0.7675765f }, { 4, 1, 0.6585191f }, { 3, 0.5f, 0.5f } };

    for (const auto& c : cases)
    {
        const auto document = makeDocument (69, "filter/bands/0/typeWithoutBypass", c.type);
        const auto band = document.getMember ("filter/bands/0");
        const auto wave = makeWave ("wave", { makeWavePoint (0, c.before, 3) });
        band.insertChild (-1, Node::makeNode ("SectionEnvState", "resonance",
                                              { Node::makeNode ("LfoState", "lfo", { wave }) }));
        ASSERT_TRUE (upgradeDocument (document.node));
        EXPECT_NEAR (getConstantLevel ({ wave }, 0), c.after, 1e-6) << c.type;
    }
}
