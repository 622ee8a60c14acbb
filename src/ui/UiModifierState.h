#pragma once

#include "statemodel/SimpleStateModel.h"
#include "ui/ComponentSet.h"
#include "ui/Platform.h"

/** The modifier keys as states to listen to. Hosts keep key events for themselves, so the editor
    looks at the keyboard in every tick. */
struct UiModifierState
{
    void update (Platform::Keys keys)
    {
        shift.setValue (keys.shift);
        control.setValue (keys.control);
        alt.setValue (keys.alt);

        const auto shouldShow = keys.control && keys.alt && keys.windows;

        if (std::exchange (showsHidden, shouldShow) != shouldShow)
            hidden.setVisible (showsHidden);
    }

    /** It is shown only while Ctrl, Alt and the left Windows key are held. */
    void addHidden (juce::Component& component)
    {
        hidden.add (component);
        component.setVisible (showsHidden);
    }

    SimpleStateModel<bool> shift, control, alt;

private:
    ComponentSet hidden;
    bool showsHidden = false;
};
