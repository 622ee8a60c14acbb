/*
 * Provides the looks of the editor's frame: the top bar, general labels and icons, value fields,
 * the tip view and the audio trigger panel. Backgrounds and labels are separate styles that belong
 * together on one control, such as those for values. Icons reuse the state sets of labels and
 * buttons by way of toIcon, so a change to a shared set reaches both. Most colours come from the
 * palette and follow the colour mode, but a few literals don't.
 */
#include "styles/StateColours.h"

AttributeList ProductStyles::topBarStyle() const
{
    return { { Style::back.normal, colours.overlayGrey } };
}

AttributeList ProductStyles::boxStyle() const { return { { Style::back.normal, colours.box } }; }

AttributeList ProductStyles::labelStyle (Justification justification) const
{
    return {
        { Style::font, makeFont (FontSize::caption) },
        { Style::justification, justification },
        { Style::colour.normal, colours.mutedText },
    };
}

AttributeList ProductStyles::svgIconStyle() const { return toIcon (toggleStates (Active::Yes)); }

AttributeList ProductStyles::iconButtonBackgroundStyle() const
{
    return sameWhenOn ({
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, colours.button },
        { Style::colour.over, colours.buttonOver },
        { Style::colour.down, colours.backgroundDown },
    });
}

AttributeList ProductStyles::mainMenuIconStyle() const
{
    return { { Style::justification, Justification::topLeft } };
}

AttributeList ProductStyles::menuStyle() const
{
    return {
        { Style::justification, Justification::topLeft },
        { Style::borders, { 2, 3, 0, 0 } },
    };
}

AttributeList ProductStyles::whiteIconStyle() const { return toIcon (neutralStates()); }

// The accent look comes first and the neutral one second; the position selects between them.
AttributeListSet ProductStyles::editorFrontIconStyle() const
{
    return { toIcon (accentStates()), toIcon (neutralStates()) };
}

// The shape behind the power icon is itself drawn as an icon, so the button backgrounds are
// converted to a palette first.
AttributeList ProductStyles::powerShapeIconStyle() const
{
    return toIcon (panelButtonBackgrounds());
}

AttributeList ProductStyles::powerIconStyle() const
{
    // The toggle states are the base, and accentStates is merged over them before the conversion
    // to an icon.
    return toIcon (toggleStates (Active::Yes).mergedWith (accentStates()));
}

// At 18 milliseconds per pixel, a distance of 100 pixels takes 1.8 seconds. A larger number
// therefore means slower movement.
AttributeList ProductStyles::tipViewStyle() const
{
    return {
        { Style::millisecondsPerPixel, 18 },
        { Style::scrollDelay, 1500 },
        { Style::blendWidth, 15 },
        { Style::justification, Justification::centredLeft },
    };
}

// Both ends have the same red, green and blue and differ only in alpha, so the gradient fades out
// without passing through another tint. The colour is fixed and must be changed along with the
// pictures.
AttributeList ProductStyles::fadeGradientStyle() const
{
    const juce::Colour tipBar (0xff0f0f12); // as the background pictures paint it

    return {
        { Style::a.normal, tipBar },
        { Style::b.normal, tipBar.withAlpha (0.0f) },
    };
}

AttributeList ProductStyles::transparentPanelStyle() const
{
    return { { Style::colour.normal, clearBlack } };
}

AttributeList ProductStyles::valueBackgroundStyle() const
{
    return panelButtonBackgrounds().mergedWith ({ { Style::corners, Corners { 3 } } });
}

AttributeList ProductStyles::valueLabelStyle() const
{
    return accentStates().mergedWith ({
        { Style::font, makeFont (FontSize::normal) },
        { Style::borders, { 1, 5, 1, 5 } },
        { Style::justification, Justification::centredLeft },
    });
}

AttributeList ProductStyles::valueIconStyle() const { return toIcon (accentStates()); }

AttributeList ProductStyles::audioTriggerPanelStyle() const
{
    return {
        { Style::back.normal, colours.box },
        { Style::bypassOverlay, colours.bypassOverlay },
    };
}

AttributeList ProductStyles::audioTriggerTitleStyle() const
{
    return {
        { Style::font, makeFont (FontSize::large, juce::Font::bold) },
        { Style::justification, Justification::topLeft },
        { Style::colour.normal, 0xffbababe },
    };
}

AttributeList ProductStyles::audioTriggerBoxStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::back.normal, colours.iconInverse },
    };
}

AttributeList ProductStyles::audioTriggerFloatingGraphStyle() const
{
    return {
        { Style::threshold, colours.modrixNeutral },    { Style::pulse, colours.toggleIcon },
        { Style::belowTrigger, colours.modrixNeutral }, { Style::aboveTrigger, colours.brand },
        { Style::triggerMark, colours.brand },
    };
}

// Builds on the floating graph, so changes there show up in the snapshot as well.
AttributeList ProductStyles::audioTriggerSnapshotGraphStyle() const
{
    return audioTriggerFloatingGraphStyle().mergedWith ({ { Style::flashFrame, colours.brand } });
}
