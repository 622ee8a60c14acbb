#pragma once

#include "ui/Callbacks.h"
#include "ui/Placement.h"
#include "ui/UiContext.h"

#include <juce_gui_basics/juce_gui_basics.h>

/** The root of the editor's components. It owns its children, but for those that are members of a
    derived class, and what it listens to ends with it. */
struct TvComponent : juce::Component
{
    explicit TvComponent (UiContext&);

    /** Deletes the children, the last added first. */
    ~TvComponent() override;

    /** Makes a child from the context and the arguments, and shows it on top of the others. */
    template <typename T, typename... Arguments>
    T& add (const Placement& placement, Arguments&&... arguments)
    {
        auto& child = *new T (ui, std::forward<Arguments> (arguments)...);
        child.addTo (*this, placement);
        return child;
    }

    /** Places the component and shows it on top of the children of a parent, which owns it now. */
    void addTo (juce::Component& parent, const Placement& = {});

    /** Takes the preferred size, if there is one, and applies the placement to that. */
    virtual void place (const Placement&);

    /** The size that suits the content, at the origin. */
    virtual std::optional<juce::Rectangle<int>> getPreferredBounds() { return std::nullopt; }

    /** Reaches just as far as the children do, the hidden ones included. */
    void fitToChildren();

    /** Calls the function now and after every change. It may delete the component. */
    void follow (StateModel&, std::function<void()>);
    void follow (std::initializer_list<std::reference_wrapper<StateModel>>, std::function<void()>);

    /** Like follow(), but not now, and for those who care where a change comes from. */
    void listenTo (StateModel&, std::function<void (StateUpdateContext)>);

    /** What the tip bar shows while the mouse is over this component, or over a child that has no
        tip of its own. It is marked-up text: see escapeRegions(). */
    virtual void setTip (const juce::String&);
    juce::String getTip() const;

    /** While it is held, the tip is shown wherever the mouse goes. */
    void holdTip (bool shouldHold);

    /** Puts any text into the tip bar; an empty one hides it. */
    void showInTipBar (const juce::String&);

    /** The same, but other tips wait until the user has had time to read it. */
    void announceInTipBar (const juce::String&);

    UiContext& ui;

protected:
    /** Calls what may be empty or may delete the component; false if it has done that. */
    template <typename Function, typename... Arguments>
    bool survives (Function callback, Arguments... arguments)
    {
        return callAndCheck (SafePointer<Component> (this), std::move (callback), arguments...);
    }

private:
    struct TipClient;

    StateListeners stateListeners;
    std::unique_ptr<TipClient> tipClient;
};
