#include "filters/FilterWrapper.h"

namespace
{
enum class Model { OnePole, Clean, Warm };

struct FilterType
{
    Model model;
    FilterResponse response;
    int numStages;
};

constexpr FilterType filterTypes[] = {
    { Model::OnePole, FilterResponse::LowPass, 1 }, { Model::Clean, FilterResponse::LowPass, 1 },
    { Model::Warm, FilterResponse::LowPass, 1 },    { Model::Clean, FilterResponse::LowPass, 2 },
    { Model::Warm, FilterResponse::LowPass, 2 },    { Model::OnePole, FilterResponse::HighPass, 1 },
    { Model::Clean, FilterResponse::HighPass, 1 },  { Model::Warm, FilterResponse::HighPass, 1 },
    { Model::Clean, FilterResponse::HighPass, 2 },  { Model::Warm, FilterResponse::HighPass, 2 },
    { Model::Clean, FilterResponse::BandPass, 1 },  { Model::Warm, FilterResponse::BandPass, 1 },
    { Model::Clean, FilterResponse::BandPass, 2 },  { Model::Warm, FilterResponse::BandPass, 2 },
    { Model::Clean, FilterResponse::Notch, 1 },     { Model::Warm, FilterResponse::Notch, 1 },
    { Model::Clean, FilterResponse::Notch, 2 },     { Model::Warm, FilterResponse::Notch, 2 },
    { Model::Clean, FilterResponse::Peak, 1 },      { Model::Clean, FilterResponse::Peak, 2 },
};
static_assert (std::size (filterTypes) == size_t (FilterWrapperType::CleanPeak24));
} // namespace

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
    if (type <= FilterWrapperType::Off || type > FilterWrapperType::NegativeComb)
        return;

    if (type >= FilterWrapperType::PositiveComb)
        return comb.process (audio, controls, type == FilterWrapperType::PositiveComb, count);

    if (type >= FilterWrapperType::MixedPhaser4)
    {
        const auto mode =
            type < FilterWrapperType::WetPhaser4 ? PhaserMode::Mixed : PhaserMode::Wet;
        const auto index = int (type) - int (FilterWrapperType::MixedPhaser4);
        return phaser.process (audio, controls, mode, 4 + 4 * (index % 4), count);
    }

    const auto [model, response, numStages] = filterTypes[size_t (type) - 1];

    switch (model)
    {
        case Model::OnePole:
            return onePole.process (audio, controls, response, count);
        case Model::Clean:
            return clean.process (audio, controls, response, numStages, count);
        case Model::Warm:
            return warm.process (audio, controls, response, numStages, count);
    }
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
        oldModels = models; // both types can run on the same one
        if (type >= FilterWrapperType::PositiveComb)
            models.comb.settle (StereoFloat { audio.samples[0][0], audio.samples[1][0] });
    }

    if (! fade.isRunning())
        return models.process (audio, type, controls, count);

    StereoPort old;
    old.copyFrom (audio, count);
    oldModels.process (old, fade.old, controls, count);
    models.process (audio, type, controls, count);
    fade.mix (audio, old, count);
}
