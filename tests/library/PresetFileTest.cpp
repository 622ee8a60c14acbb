/*
 * Checks writing and reading of preset files in the FXP format. A state is written from one
 * TwoSides and imported into another, or into the same one when the file must be refused, and the
 * values on the user and audio side are compared.
 */
#include "../pluginstate/TwoSides.h"

#include "library/PresetFile.h"

// The exchange runs even after a failed read, so that a change made by mistake would reach both
// sides and be noticed.
static bool import (TwoSides& sides, const juce::MemoryBlock& file)
{
    juce::MemoryInputStream stream (file, false);
    const auto isRead = readFxpProgram (sides.transmitter, stream, {});
    sides.exchange();
    return isRead;
}

TEST (PresetFile, carriesTheStateFromOneInstanceToAnother)
{
    TwoSides sides, other;
    sides.user.masterMix.setValue (0.25f);
    juce::MemoryOutputStream stream;
    writeFxpProgram (sides.user, stream, {});

    const auto file = stream.getMemoryBlock();
    const std::string header (file.begin(), 28);
    // Joins the four-character marks at bytes 0, 8 and 16; the length at byte 4 depends on the
    // state and is left out.
    EXPECT_EQ (header.substr (0, 4) + header.substr (8, 4) + header.substr (16, 4), "CcnKFBChTMX3");
    // The length is given because the text contains zero bytes, at which it would otherwise end.
    EXPECT_EQ (header.substr (20), std::string ("\0\3\6\3\0\0\0\1", 8));

    EXPECT_TRUE (import (other, file));
    EXPECT_EQ (other.audio.masterMix.value, 0.25f);
    EXPECT_EQ (other.user.metaData.requester.value, LoadingRequester::PresetManager);
}

TEST (PresetFile, readsTheHeaderOfASingleProgram)
{
    TwoSides sides, other;
    sides.user.masterMix.setValue (0.25f);
    const auto document = sides.save();

    juce::MemoryOutputStream stream;
    stream.write ("CcnK", 4);
    // The size counts what follows it: 4 bytes of mark, 44 of zeros and 4 for the document size
    // make 52, plus the document.
    stream.writeIntBigEndian (int (document.getSize()) + 52);
    stream.write ("FPCh", 4);
    stream.writeRepeatedByte (0, 44);
    stream.writeIntBigEndian (int (document.getSize()));
    stream.write (document.getData(), document.getSize());

    EXPECT_TRUE (import (other, stream.getMemoryBlock()));
    EXPECT_EQ (other.user.masterMix.value, 0.25f);
}

TEST (PresetFile, refusesOtherFiles)
{
    TwoSides sides;
    juce::MemoryOutputStream stream;
    writeFxpProgram (sides.user, stream, {});
    // Changed after writing, so that a refused file that was applied anyway would show.
    sides.user.masterMix.setValue (0.25f);

    auto wrongSize = stream.getMemoryBlock();
    // Byte 7 is the lowest of the big-endian size, so the header no longer agrees with the length
    // of the file.
    ++wrongSize[7];
    auto cutShort = stream.getMemoryBlock();
    cutShort.setSize (500);

    for (const auto& file :
         { wrongSize, cutShort, juce::MemoryBlock (169, true), juce::MemoryBlock() })
    {
        EXPECT_FALSE (import (sides, file));
        EXPECT_EQ (sides.user.masterMix.value, 0.25f);
    }
}
