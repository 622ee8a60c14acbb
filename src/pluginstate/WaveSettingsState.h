/*
 * Keeps the choices that the wave editor draws by. A preference sets the snapping at the start,
 * and the describe method lists the members under text names for code that walks through the
 * state.
 */
#pragma once

#include "definitions/Preferences.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

/** How the oscilloscope behind the wave is drawn. */
enum class OscilloscopeViewMode { First, Second, Third, ByModule };
// Has to match the number of enumerators above: a fifth mode needs a 5 here.
template <>
inline constexpr int numOptions<OscilloscopeViewMode> = 4;

/** How the user draws waves. */
struct WaveSettingsState : DescribedState<WaveSettingsState>
{
    explicit WaveSettingsState (const Preferences& preferences)
    {
        // Any other text than Yes, an empty one too, starts with snapping off.
        isSnapped.value = preferences.getValue (Preferences::snapToGridByDefault) == "Yes";
    }

    IntState<2147483647> editMode; // 0 moves points, others draw with a pen
    BoolState isSnapped, showTripletGrid;
    EnumState<OscilloscopeViewMode> oscilloscopeViewMode { OscilloscopeViewMode::ByModule };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("WaveSettingsState")
            .member ("editMode", &WaveSettingsState::editMode)
            .member ("isSnapped", &WaveSettingsState::isSnapped)
            .member ("showTripletGrid", &WaveSettingsState::showTripletGrid)
            .member ("oscilloscopeViewMode", &WaveSettingsState::oscilloscopeViewMode);
    }
};
