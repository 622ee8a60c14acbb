/*
 * Splits the header into what a document keeps, which is the version and the product's name and
 * version, and what only lives with the instance.
 */
#include "pluginstate/PluginStateMetaData.h"

const StateModelLoggingRoot* PluginStateMetaData::getLoggingRoot() const
{
    // One static object serves all instances, so the pointer stays valid after any of them is
    // gone.
    static constexpr StateModelLoggingRoot root;
    return &root;
}

void PluginStateMetaData::describe (ClassDescriptorBuilder<PluginStateMetaData>& type)
{
    // Each transient() refers to the member just before it, so a new member must not be put
    // between the two.
    type.named (StoredNames::pluginStateMetaData)
        .member (StoredNames::versionKey, &PluginStateMetaData::version)
        .member (StoredNames::productNameKey, &PluginStateMetaData::productName)
        .member (StoredNames::productVersionKey, &PluginStateMetaData::productVersion)
        .member ("requester", &PluginStateMetaData::requester)
        .transient()
        .member ("pluginStateDirty", &PluginStateMetaData::pluginStateDirty)
        .transient()
        .member ("disposer", &PluginStateMetaData::disposer)
        .transient()
        .member ("programName", &PluginStateMetaData::programName)
        .transient()
        .member ("programTag", &PluginStateMetaData::programTag)
        .transient()
        .member ("editorOpen", &PluginStateMetaData::editorOpen)
        .transient();
}
