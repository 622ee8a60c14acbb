/*
 * Filters one band's block in place and crossfades when its type changes. When fade reports a new
 * type, FilterWrapper::process copies models to oldModels, which plays the old type on from the
 * same state while models takes up the new one. FilterModels::process picks the model by ranges of
 * FilterWrapperType, so the order of that enum matters.
 */
#include "filters/FilterWrapper.h"

#include "filters/FilterDesign.h"

void FilterModels::prepare (double sampleRate)
{
    onePole.prepare (sampleRate);
    clean.prepare (sampleRate);
    warm.prepare (sampleRate);
    phaser.prepare (sampleRate);
    comb.prepare (sampleRate);
}

void FilterModels::reset()
{
    onePole.reset();
    clean.reset();
    warm.reset();
    phaser.reset();
    comb.reset();
}

void FilterModels::process (StereoPort& audio, FilterWrapperType type,
                            const FilterControls& controls, int count)
{
    // Off leaves the audio as it is, so a fade from or to Off blends with the dry signal.
    if (type <= FilterWrapperType::Off || type > FilterWrapperType::NegativeComb)
        return;

    if (type >= FilterWrapperType::PositiveComb)
        return comb.process (audio, controls, type == FilterWrapperType::PositiveComb, count);

    if (type >= FilterWrapperType::MixedPhaser4)
    {
        const auto mode =
            type < FilterWrapperType::WetPhaser4 ? PhaserMode::Mixed : PhaserMode::Wet;
        // Mixed and wet types both come as 4, 8, 12 and 16 stages: WetPhaser8 has index 5, 5 % 4
        // is 1, and 4 + 4 * 1 makes 8.
        const auto index = int (type) - int (FilterWrapperType::MixedPhaser4);
        return phaser.process (audio, controls, mode, 4 + 4 * (index % 4), count);
    }

    const auto [model, response, numStages] = getFilterDesign (type);

    switch (model)
    {
        case FilterDesign::OnePole:
            return onePole.process (audio, controls, response, count);
        case FilterDesign::Clean:
            return clean.process (audio, controls, response, numStages, count);
        case FilterDesign::Warm:
            return warm.process (audio, controls, response, numStages, count);
    }
}

/** Whether both run on the same model, which then goes on. A comb starts anew. */
static bool shareModel (FilterWrapperType a, FilterWrapperType b)
{
    // minmax returns references to a and b, which live until the function ends. Sorted, the pair
    // needs checking in one order only.
    const auto [low, high] = std::minmax (a, b);

    if (low >= FilterWrapperType::MixedPhaser4)
        return high < FilterWrapperType::PositiveComb;
    return low > FilterWrapperType::Off && high < FilterWrapperType::MixedPhaser4 &&
           getFilterDesign (low).model == getFilterDesign (high).model;
}

void FilterWrapper::prepare (double sampleRate)
{
    models.prepare (sampleRate);
    oldModels.prepare (sampleRate);
    fade.prepare (sampleRate);
}

void FilterWrapper::reset()
{
    models.reset();
    fade.reset();
}

void FilterWrapper::process (StereoPort& audio, FilterWrapperType type,
                             const FilterControls& controls, int count)
{
    if (fade.select (type))
    {
        // Copied before the reset below, or the old sound would break off.
        oldModels = models;
        if (! shareModel (fade.old, type))
            models.reset(); // the new one still holds the sound with which it was left
        if (type >= FilterWrapperType::PositiveComb)
            models.comb.settle (StereoFloat { audio.samples[0][0], audio.samples[1][0] });
    }

    if (! fade.isRunning())
        return models.process (audio, type, controls, count);

    StereoPort old;
    // Copied before models filters audio in place, so both filters get the same input.
    old.copyFrom (audio, count);
    oldModels.process (old, fade.old, controls, count);
    models.process (audio, *fade.current, controls, count);
    fade.mix (audio, old, count);
}
