#pragma once

#include "styles/AttributeList.h"
#include "ui/TvComponent.h"

/** A component with a style: one or more looks, of which it shows one. */
struct ConfigurableElement : TvComponent
{
    explicit ConfigurableElement (UiContext&, AttributeListSet style = {});

    /** Replaces all looks. The element keeps the index of its look if the new style has it. */
    void setStyle (AttributeListSet);

    /** Gives an attribute this value in all looks. */
    template <typename T>
    void setAttribute (const StyleAttribute<T>& attribute, typename StyleAttribute<T>::Value value)
    {
        setStyle (looks.mergedWith ({ { attribute, std::move (value) } }));
    }

    /** Chooses a look; the index wraps around. The parts of a control follow it. */
    void setLookIndex (int);
    int getLookIndex() const { return lookIndex; }

    /** The attributes to draw with. */
    const AttributeList& look() const { return looks[lookIndex]; }

    /** The local bounds less the look's borders. */
    juce::Rectangle<float> getInnerArea() const;
    /** The same with position and size each rounded to whole pixels. */
    juce::Rectangle<int> getInnerBounds() const;

    /** The look's justification; centred if it has none. */
    juce::Justification getJustification() const;

    /** The local bounds with the look's corners; an empty path if none of them is round. */
    juce::Path createRoundedOutline() const;

protected:
    /** The look is another one, or has other values. A repaint has been asked for already. */
    virtual void configurationChanged() {}
    virtual void lookIndexChanged() {}

    /** Fills the outline, or all of the element if that is empty. */
    static void fillOutline (juce::Graphics&, const juce::Path& outline);

private:
    void showLook (int index);

    AttributeListSet looks;
    int lookIndex = 0;
};
