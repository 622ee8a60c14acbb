#include "filters/FilterWrapper.h"

namespace
{
enum class Model { OnePole, Clean12, Clean24, Warm12, Warm24 };

struct FilterType
{
    Model model;
    FilterResponse response;
};

constexpr FilterType filterTypes[] = {
    { Model::OnePole, FilterResponse::LowPass },  { Model::Clean12, FilterResponse::LowPass },
    { Model::Warm12, FilterResponse::LowPass },   { Model::Clean24, FilterResponse::LowPass },
    { Model::Warm24, FilterResponse::LowPass },   { Model::OnePole, FilterResponse::HighPass },
    { Model::Clean12, FilterResponse::HighPass }, { Model::Warm12, FilterResponse::HighPass },
    { Model::Clean24, FilterResponse::HighPass }, { Model::Warm24, FilterResponse::HighPass },
    { Model::Clean12, FilterResponse::BandPass }, { Model::Warm12, FilterResponse::BandPass },
    { Model::Clean24, FilterResponse::BandPass }, { Model::Warm24, FilterResponse::BandPass },
    { Model::Clean12, FilterResponse::Notch },    { Model::Warm12, FilterResponse::Notch },
    { Model::Clean24, FilterResponse::Notch },    { Model::Warm24, FilterResponse::Notch },
    { Model::Clean12, FilterResponse::Peak },     { Model::Clean24, FilterResponse::Peak },
};
static_assert (std::size (filterTypes) == size_t (FilterWrapperType::CleanPeak24));
} // namespace

void FilterWrapper::prepare (double sampleRate)
{
    forEachModel ([=] (auto& model) { model.prepare (sampleRate); });
    secondResonance.setConstant (0.2f);
}

void FilterWrapper::reset()
{
    forEachModel ([] (auto& model) { model.reset(); });
}

void FilterWrapper::process (StereoPort& audio, FilterWrapperType type,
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

    const auto [model, response] = filterTypes[size_t (type) - 1];

    switch (model)
    {
        case Model::OnePole:
            return onePole.process (audio, controls, response, count);
        case Model::Clean12:
            return clean.process (audio, controls, response, count);
        case Model::Clean24:
            return processClean24 (audio, controls, response, count);
        case Model::Warm12:
            return warm.process (audio, controls, response, count);
        case Model::Warm24:
            // One resonance is enough, but a notch needs the same width twice.
            warmSecond.resonanceScale = response == FilterResponse::Notch ? 1 : 0.278f;
            warm.process (audio, controls, response, count);
            return warmSecond.process (audio, controls, response, count);
    }
}

void FilterWrapper::processClean24 (StereoPort& audio, const FilterControls& controls,
                                    FilterResponse response, int count)
{
    if (response == FilterResponse::Notch)
    {
        clean.process (audio, controls, response, count);
        return cleanSecondNotch.process (audio, controls, response, count);
    }

    const FilterControls second { controls.cutoff, controls.stereoOffset, secondResonance };

    if (response != FilterResponse::Peak)
    {
        clean.process (audio, controls, response, count);
        return cleanSecond.process (audio, second, response, count);
    }

    audio.expandConstant (count);
    StereoPort direct;
    direct.copyFrom (audio, count);

    clean.process (audio, controls, FilterResponse::BandPass, count);
    cleanSecond.process (audio, second, FilterResponse::BandPass, count);

    for (const auto c : { 0, 1 })
        for (int i = 0; i < count; ++i)
            audio.channel (c)[i] = direct.channel (c)[i] + 2 * audio.channel (c)[i];
}
