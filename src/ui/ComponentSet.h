#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

/** Components that belong to others. Those that are deleted drop out by themselves. */
struct ComponentSet
{
    void add (juce::Component& component)
    {
        members.removeIf ([&] (auto& member) { return member == nullptr || member == &component; });
        members.add (&component);
    }

    template <typename Function>
    void forEach (Function function) const
    {
        for (auto member : juce::Array (members)) // a copy: the function may add some
            if (member != nullptr)
                function (*member);
    }

    void setVisible (bool isVisible) const
    {
        forEach ([=] (auto& component) { component.setVisible (isVisible); });
    }

private:
    juce::Array<juce::Component::SafePointer<juce::Component>> members;
};
