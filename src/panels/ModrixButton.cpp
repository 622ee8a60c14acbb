/*
 * Draws and runs the button of one module, which can be clicked, dragged sideways, and hovered to
 * reveal a power switch and a remove button. Hovering is tracked as a start time, which decides
 * what showState() makes visible and whether a click on the remove button counts. A press notes
 * where the button stood, moves are measured from there, and the release reports either the end of
 * a drag or a click. Each callback goes through survives() as the last step of its path, so
 * nothing here touches the button after it.
 */
#include "panels/ModrixButton.h"

#include "pluginstate/ModrixState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/Pointer.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

/** The tips of the power switch and of the remove button. */
static std::pair<TextId, TextId> getButtonTips (ModrixId id)
{
    // These are members of Texts and not the texts themselves; the constructor looks them up in
    // the instance.
    if (id == ModrixId::Dynamics)
        return { &Texts::tremloxModrixButtonOnOffCompressor,
                 &Texts::tremloxModrixButtonRemoveCompressor };

    if (id == ModrixId::Oscilloscope)
        return { &Texts::tremloxModrixButtonOnOffOscilloscope,
                 &Texts::tremloxModrixButtonRemoveOscilloscope };

    return { &Texts::tremloxModrixButtonOnOffModrix, &Texts::tremloxModrixButtonRemoveModrix };
}

ModrixButton::ModrixButton (UiContext& context, ModrixStateBase& modrixState)
    : CompositeControl (context),
      powerButton (add<FlipControl> ({}, &modrixState.on)),
      removeButton (add<ClickControl> ({})),
      modrix (modrixState)
{
    const auto id = modrix.modrixId;
    const auto& config = getModrixConfig (id);

    setStyle (ui.styles.modrixButtonStyle());
    icon = &addPart<SvgElement> (config.icon, ui.styles.modrixButtonIconStyle (id));
    moveIcon = &addPart<SvgElement> (icon_modrix_move_1a_svg, ui.styles.modrixButtonIconStyle (id));
    label = &addPart<LabelElement> (config.shortName, ui.styles.modrixButtonLabelStyle (id));

    const auto tips = getButtonTips (id);
    dress (powerButton, icon_modrix_power_1a_svg, Texts::getInstance().*tips.first);
    dress (removeButton, icon_modrix_close_1a_svg, Texts::getInstance().*tips.second);

    // It appears under the pointer, and so does the next module's after a removal: a click that
    // comes so soon wasn't meant for it
    removeButton.onClick = [this] {
        // The wait must be longer than 400 ms: at 400 the click is ignored, at 401 it removes.
        // Without a hover there is no start time, and the click is ignored as well.
        if (hoveredSince && (ui.pointer.getTime() - *hoveredSince).inMilliseconds() > 400)
            survives (onRemove);
    };

    // The flag includes the nested children, so entering one of the small buttons counts as well.
    addMouseListener (&tracker, true);
    setOnCondition ([this] { return selected; });
    follow (modrix.on, [this] { showState(); });
}

void ModrixButton::dress (ClickControl& button, const BinaryObject& svg, const TextEntry& tip)
{
    button.addPart<BackgroundElement> (ui.styles.modrixButtonPartBackStyle());
    button.addPart<SvgElement> (svg, ui.styles.modrixButtonPartIconStyle (modrix.modrixId));
    button.setTip (tip.value());
}

void ModrixButton::setSelected (bool isSelected)
{
    // The condition set in the constructor reads this field, so it has to change before
    // updateState().
    selected = isSelected;
    updateState();
}

void ModrixButton::layoutParts()
{
    // Both icons share the centre, as showState() shows just one of them at a time.
    icon->place (Placement::topCentre (getWidth() / 2, 7));
    moveIcon->place (Placement::topCentre (getWidth() / 2, 11));
    label->setBounds (0, 29, getWidth(), 13);
    powerButton.place (Placement::topLeft (3, 6));
    removeButton.place (Placement::topRight (getWidth() - 3, 6));
}

void ModrixButton::paint (juce::Graphics& g)
{
    // A selected button that is being dragged is drawn as a loose one, with its own colour, until
    // it is dropped.
    const auto& back = Style::back;
    const auto isTab = selected && ! dragging; // joins the panel below

    g.setColour (look().get (isTab      ? back.on
                             : dragging ? (selected ? back.onDown : back.down)
                             : getMouseState() == MouseState::Over ? back.over
                                                                   : back.normal));

    // A tab keeps its full height at the bottom to touch the panel; otherwise 3 pixels stay free
    // there.
    const auto area = getLocalBounds().withTrimmedTop (3).withTrimmedBottom (isTab ? 0 : 3);
    g.fillPath ((isTab ? Corners::top (3) : Corners { 3 }).createPath (area.toFloat()));
}

void ModrixButton::MouseTracker::mouseExit (const juce::MouseEvent& e)
{
    // Going from the button to one of its small ones also sends an exit. The event may come from a
    // child, so its position is converted first, and a point inside a child still counts as
    // inside.
    if (! button.reallyContains (e.getEventRelativeTo (&button).position, true))
        button.setHovered (false);
}

void ModrixButton::setHovered (bool isHovered)
{
    // Entering a child while already hovered must not restart the time, or the remove button would
    // wait anew.
    if (isHovered == hoveredSince.has_value())
        return;

    hoveredSince = isHovered ? std::optional (ui.pointer.getTime()) : std::nullopt;
    showState();
}

void ModrixButton::showState()
{
    const auto isHovered = hoveredSince.has_value();

    icon->setVisible (! isHovered);
    moveIcon->setVisible (isHovered);
    powerButton.setVisible (isHovered);
    removeButton.setVisible (isHovered);
    // The looks are 0 for off, 1 for on, 2 for off and hovered, 3 for on and hovered.
    setLookIndex ((isHovered ? 2 : 0) + (modrix.on.get() ? 1 : 0));
}

void ModrixButton::visibilityChanged()
{
    // Hiding may come without a mouse exit, and the button would return with an old hover time.
    if (! isVisible())
        setHovered (false);
}

void ModrixButton::mouseDown (const juce::MouseEvent& e)
{
    dragStartX = getX();
    // Lies above its neighbours while it is dragged over them; false leaves the keyboard focus
    // alone.
    toFront (false);
    CompositeControl::mouseDown (e);
}

void ModrixButton::mouseDrag (const juce::MouseEvent& e)
{
    CompositeControl::mouseDrag (e);

    // A load may take the module away in mid-drag
    if (! isVisible())
        return;

    if (! std::exchange (dragging, true))
        repaint();

    // Measured from the start and not step by step, so overshooting an end loses nothing. From 100
    // with maxX at 300, a distance of 250 stops at 300, and going back to 150 gives 250.
    const auto x = dragStartX + e.getDistanceFromDragStartX();
    setTopLeftPosition (std::max (0, std::min (maxX, x)), getY());
    survives (onDrag);
}

void ModrixButton::mouseUp (const juce::MouseEvent& e)
{
    CompositeControl::mouseUp (e);
    repaint();

    // The flag is cleared before the callback, so isDragging() is already false in onDragEnd.
    if (std::exchange (dragging, false))
        survives (onDragEnd);
    else if (isVisible())
        survives (onClick);
}
