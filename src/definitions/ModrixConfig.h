#pragma once

#include "core/ShortList.h"
#include "definitions/Defs.h"

#include <cstdint>
#include <memory>

namespace juce
{
class String;
}

struct BinaryObject;
struct ModrixContext;
struct ModrixProcessor;
struct ModrixUi;
struct ModrixUiContext;
struct TextEntry;
struct Texts;

/** An entry of the text table: Texts::getInstance().*id. */
using TextId = TextEntry Texts::*;

/** What the envelope follower of a section can do. */
struct EnvelopeConfig
{
    bool hasEnvelopeFollower = true;
    bool envelopeModeSelectable = true;
    bool envelopeFilter = true;
    bool envelopeShift = true;
    bool envelopeDucks = false;   // in mode 0, in place of adding
    bool envelopeCentred = false; // mode 1 multiplies around 0.5
    bool analogEnvelope = false;  // a compressor, with make-up gain
    std::array<int, 3> envelopeDepthFactors { 2, 4, 8 };
};

enum class WaveLevel { Top, Centre, Bottom };

using WaveLabels = ShortList<const char*, 11>; // from the top down

/** A control that waves drive. Every band of the module has one. */
struct ModrixSection : EnvelopeConfig
{
    ModrixId modrixId {};
    int localSectionIndex = 0;
    const char* parameterPrefix = ""; // stands before the band's name in host parameters
    const char* name = "";
    const char* valueName = "";                    // beside a value of the wave
    juce::String (*valueToText) (float) = nullptr; // null where the wave has no values to show
    WaveLabels waveLabels {};
    WaveLevel resetLevel {}; // of the flat wave that a reset gives
    TextId envelopeThresholdText = nullptr, envelopeAmountText = nullptr;
    bool lfoSmoothing = true;
    bool splitsLfoMarks = false; // something happens where the wave reaches zero
};

/** A host parameter of each band. */
struct ModrixParameter
{
    const char* label;
    const char* member; // its key in the band's state
};

struct LfoTexts
{
    TextId length, speedFrequency, speedPeriod, pitchOffset;
};

/** What hides the jump of a wave that a trigger restarts: smoothing of the wave, or of the sound.
 */
enum class TriggerSmoothing { None, Plain, Cubic, Audio };

enum class HostParameters { None, WithoutLfos, All };

/** All that differs between the modules and isn't code. */
struct ModrixConfig
{
    static constexpr int maxSections = 3;

    ModrixId modrixId;
    const char* name; // also begins the names of its host parameters
    const BinaryObject &icon, &bigIcon;
    LfoTexts lfoTexts;

    const char* fullName = "";
    const char* shortName = name;
    const char* idName = "";    // in the preset library
    const char* className = ""; // names the host parameter that switches it on
    TextId teaser = nullptr;
    uint32_t colour = 0; // all are ARGB
    std::array<uint32_t, 3> bandColours {}, meterColours {};

    bool available = true;  // others only exist in documents
    bool isTool = false;    // not an effect: it has neither factory waves nor favourites
    bool dryWetMix = false; // the mix keeps both signals at full level in its middle
    TriggerSmoothing triggerSmoothing = TriggerSmoothing::Audio;
    HostParameters hostParameters = HostParameters::All;
    int defaultSection = 0;
    ShortList<ModrixSection, maxSections> sections {};

    ShortList<ModrixParameter, 12> parameters {};
    int placeholdersPerBand = 0; // host parameters that may come later
    int placeholders = 0;        // and those that no band has
};

/** By module id. */
const std::array<ModrixConfig, numOptions<ModrixId>>& getModrixConfigs();

inline const ModrixConfig& getModrixConfig (ModrixId id) { return getModrixConfigs()[size_t (id)]; }

/** The available modules in the order in which they are offered and visited. Only the host's
    parameters have another. */
constexpr ModrixId modrixOrder[] = { ModrixId::Time,        ModrixId::Pitch,  ModrixId::Drive,
                                     ModrixId::Noise,       ModrixId::Filter, ModrixId::Liquid,
                                     ModrixId::Crush,       ModrixId::Volume, ModrixId::Pan,
                                     ModrixId::Reverb,      ModrixId::Width,  ModrixId::Dynamics,
                                     ModrixId::Oscilloscope };

// Defined with the modules' classes, so that nobody else needs to know these
std::unique_ptr<ModrixProcessor> createModrixProcessor (ModrixId, const ModrixContext&);
std::unique_ptr<ModrixUi> createModrixUi (ModrixId, const ModrixUiContext&);
