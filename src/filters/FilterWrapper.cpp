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

void FilterWrapper::prepare (double sampleRate)
{
    onePole.prepare (sampleRate);
    clean.prepare (sampleRate);
    warm.prepare (sampleRate);
    phaser.prepare (sampleRate);
    comb.prepare (sampleRate);
    stepDecay = float (std::exp (-1 / (0.002 * sampleRate)));
}

void FilterWrapper::reset()
{
    onePole.reset();
    clean.reset();
    warm.reset();
    phaser.reset();
    comb.reset();
    lastType.reset();
    step = StereoFloat {};
}

void FilterWrapper::process (StereoPort& audio, FilterWrapperType type,
                             const FilterControls& controls, int count)
{
    if (count < 1)
        return;

    const auto isNew = lastType.value_or (type) != type;
    if (isNew && type >= FilterWrapperType::PositiveComb &&
        lastType < FilterWrapperType::PositiveComb)
        comb.reset(); // its delay holds what was to be heard when it last ran

    runType (audio, type, controls, count);
    audio.expandConstant (count);

    const auto outputAt = [&] (int i) {
        return StereoFloat { audio.channel (0)[i], audio.channel (1)[i] };
    };
    if (isNew)
        step = lastOutput - outputAt (0);
    lastType = type;

    if (step[0] != 0 || step[1] != 0)
        processStereo (audio, count, [this] (StereoFloat x, int) {
            x += step;
            step *= stepDecay;
            return x;
        });
    lastOutput = outputAt (count - 1);
}

void FilterWrapper::runType (StereoPort& audio, FilterWrapperType type,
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
