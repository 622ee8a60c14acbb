#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

/** Calls a function whenever one of some components is shown or hidden. They may go before it. */
struct Visibilities : private juce::ComponentListener
{
    Visibilities (std::initializer_list<juce::Component*> components, std::function<void()> changed)
        : watched (components.begin(), components.end()),
          onChange (std::move (changed))
    {
        for (auto& component : watched)
            component->addComponentListener (this);
    }

    ~Visibilities() override
    {
        for (auto& component : watched)
            if (component != nullptr)
                component->removeComponentListener (this);
    }

private:
    void componentVisibilityChanged (juce::Component&) override { onChange(); }

    std::vector<juce::Component::SafePointer<juce::Component>> watched;
    std::function<void()> onChange;

    JUCE_DECLARE_NON_COPYABLE (Visibilities)
};
