#pragma once

#include "statemodel/ActiveZoneDisposer.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

/** Who asked for a document to be loaded. */
enum class LoadingRequester { Default, Daw, PresetManager, Unknown };

/** What wrote the document, and how the instance stands to it. */
struct PluginStateMetaData : DescribedState<PluginStateMetaData>
{
    SimpleStateModel<juce::String> version, productName, productVersion;

    SimpleStateModel<LoadingRequester> requester;
    SimpleStateModel<bool> pluginStateDirty; // the user has changed something since the last load
    ActiveZoneDisposer disposer;
    SimpleStateModel<juce::String> programName { "Init" };
    SimpleStateModel<juce::String> programTag; // of the preset library
    BlockLoadBoolState editorOpen;

    const StateModelLoggingRoot* getLoggingRoot() const override;
    static void describe (ClassDescriptorBuilder<PluginStateMetaData>& type);
};
