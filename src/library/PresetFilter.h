#pragma once

#include "library/PackFilter.h"
#include "pluginstate/PluginState.h"
#include "statemodel/Observable.h"

struct Preset;

/** What a table of presets does when its rows have changed. */
enum class ListScrolling { ToSelection, Stay };

struct PresetFilterListener
{
    virtual ~PresetFilterListener() = default;
    virtual void filterChanged (ListScrolling) = 0;
};

/** Which presets the user wants to see. Its listeners hear of every change of that. */
struct PresetFilter : AbstractBroadcaster<PresetFilterListener>
{
    explicit PresetFilter (const Preferences&);

    /** For whoever has changed the library's rows. */
    void notify (ListScrolling = ListScrolling::ToSelection);

    /** Tests a preset for all that is asked for now, but for the choice of the pack. */
    std::function<bool (const Preset&)> createTest() const;

    bool isOwn (const Preset&) const;

    Observable<PackFilter> packFilter; // changes in Zone::Load when a project brings its own
    SimpleStateModel<juce::String> searchText; // a part of the name
    BoolState likedOnly;
    BoolState showLegacyPresets; // others' presets that are in no pack
    Observable<ModrixSet> requiredModrixes, excludedModrixes;
    SimpleStateModel<juce::String> userName; // of the account: its presets are the user's own too

private:
    StateListener follower { packFilter, [this] (auto, auto&) { notify(); } };
};
