/*
 * Checks that a module's buffers on the audio tree appear when its VISIBLE flag turns on, by a
 * load or by the user, and go when it turns off. Sizes are read after an exchange, as the flag is
 * set on the user's tree.
 */
#include "pluginstate/ModuleBuffers.h"

#include "TwoSides.h"
#include "dsp/convolution/ConvolutionReverb.h"

TEST (ModuleBuffers, comeAndGoWithTheModule)
{
    TwoSides sides, source;
    const std::atomic<double> sampleRate { 48000 };
    const auto listeners =
        provideModuleBuffers (sides.user, sides.audio.metaData.disposer, sampleRate);
    source.user.reverb.VISIBLE.setValue (true);

    auto& band = sides.audio.reverb.bands[Defs::Band::High];
    const auto getSize = [&] {
        sides.exchange();
        return band.convolver.object == nullptr ? 0 : band.convolver.get()->delayBuffer.size;
    };

    EXPECT_EQ (getSize(), 0);

    // Loaded, and put there by the user
    sides.load (source.save());
    EXPECT_EQ (getSize(), 524288);
    EXPECT_FALSE (sides.user.metaData.pluginStateDirty.value);
    sides.transmitter.removeModrix (ModrixId::Reverb);
    EXPECT_EQ (getSize(), 0);
    sides.user.reverb.VISIBLE.setValue (true);
    EXPECT_EQ (getSize(), 524288);

    // A new convolver would have the same size, so the pointer is what shows that a reload keeps
    // the old one.
    const auto* const kept = band.convolver.object.get();
    sides.load (source.save());
    EXPECT_EQ (band.convolver.object.get(), kept); // the sound goes on

    sides.user.reverb.bands[Defs::Band::High].impulseResponseFile.setValue ("01 HALL/A.wav");
    sides.user.reverb.VISIBLE.setValue (false);
    EXPECT_EQ (getSize(), 0);
    // Hiding the module also clears the file just chosen.
    EXPECT_EQ (band.impulseResponseFile.get(), noImpulseResponse);

    sides.user.time.VISIBLE.setValue (true);
    sides.exchange();
    EXPECT_EQ (sides.audio.time.bands[Defs::Band::Low].ringBufferContainer.get()->size, 2097152);
}
