/*
 * Gives components their ownership of children, their placement, their listening to models and
 * their tips. A tip client, made at the first setTip(), hears the mouse for the component and all
 * that is nested in it, and sends texts to the tip bar as events. At the end the model listeners
 * go first, then the children, then the tip client.
 */
#include "ui/TvComponent.h"

#include "core/Events.h"

struct TvComponent::TipClient : juce::MouseListener
{
    explicit TipClient (TvComponent& component) : owner (component)
    {
        owner.addMouseListener (this, true);
    }

    ~TipClient() override
    {
        // A component that goes away under the mouse is never told that the mouse has left it
        if (isShown)
            show (false);

        owner.removeMouseListener (this);
    }

    void mouseEnter (const juce::MouseEvent& e) override { followMouse (e, true); }
    void mouseExit (const juce::MouseEvent& e) override { followMouse (e, false); }

    void followMouse (const juce::MouseEvent& e, bool isOver)
    {
        if (! isHeld && text.isNotEmpty() && ! hasInnerTip (e.eventComponent))
            show (isOver);
    }

    bool hasInnerTip (Component* inner) const
    {
        // Goes up from the component under the mouse and stops before the owner. A nested
        // component counts once setTip() has been called on it, even with an empty text.
        for (; inner != nullptr && inner != &owner; inner = inner->getParentComponent())
            if (auto* holder = dynamic_cast<TvComponent*> (inner); holder && holder->tipClient)
                return true;

        return false;
    }

    void show (bool shouldShow)
    {
        isShown = shouldShow;
        owner.showInTipBar (isShown ? text : juce::String());
    }

    TvComponent& owner;
    juce::String text;
    bool isShown = false, isHeld = false;
};

TvComponent::TvComponent (UiContext& context) : ui (context) {}

TvComponent::~TvComponent()
{
    // Before the children, so that no callback can reach one that is already deleted.
    stateListeners.clear();

    // Members of a derived class have been destroyed by now and have left the list by themselves.
    // The count is read anew each time, as one deletion may take other children along.
    while (getNumChildComponents() > 0)
        delete removeChildComponent (getNumChildComponents() - 1);
}

void TvComponent::addTo (juce::Component& parent, const Placement& placement)
{
    place (placement);
    parent.addAndMakeVisible (*this);
}

void TvComponent::place (const Placement& placement)
{
    // Without a preferred size the present one is kept, and the placement starts from the present
    // position.
    const auto size = getPreferredBounds().value_or (getLocalBounds());
    setBounds (placement.appliedTo (size.withPosition (getPosition())));
}

void TvComponent::fitToChildren()
{
    // Both start at 0, so no children give an empty size. Children at x 10 with width 30 and at x
    // 25 with width 5 give a width of 40.
    int right = 0, bottom = 0;

    for (const auto* child : getChildren())
    {
        right = std::max (right, child->getRight());
        bottom = std::max (bottom, child->getBottom());
    }

    setSize (right, bottom);
}

void TvComponent::follow (StateModel& model, std::function<void()> function)
{
    follow ({ std::ref (model) }, std::move (function));
}

void TvComponent::follow (std::initializer_list<std::reference_wrapper<StateModel>> models,
                          std::function<void()> function)
{
    for (const auto model : models)
        listenTo (model, [function] (StateUpdateContext) { function(); });

    // Comes last, since the function may delete the component: nothing here may touch a member
    // after it.
    function();
}

void TvComponent::listenTo (StateModel& model, std::function<void (StateUpdateContext)> function)
{
    stateListeners.push_back (listenToChanges (model, std::move (function)));
}

void TvComponent::setTip (const juce::String& text)
{
    if (tipClient == nullptr)
        tipClient = std::make_unique<TipClient> (*this);

    // Nothing is sent from here: a tip that is already showing keeps its old text until it is
    // shown again.
    tipClient->text = text;
}

juce::String TvComponent::getTip() const { return tipClient ? tipClient->text : juce::String(); }

void TvComponent::holdTip (bool shouldHold)
{
    if (tipClient != nullptr)
    {
        tipClient->isHeld = shouldHold;
        // Letting go hides the tip even if the mouse is still over the component; it returns when
        // the mouse next enters.
        tipClient->show (shouldHold);
    }
}

void TvComponent::showInTipBar (const juce::String& text)
{
    ui.events.send ({ EventId::Tip, text });
}

void TvComponent::announceInTipBar (const juce::String& text)
{
    Event tip (EventId::Tip, text);
    tip.value = 40; // ticks: two seconds
    ui.events.send (tip);
}
