/*
 * Shows one preset at a time from its own copy, which setPreset() replaces when the row is given
 * another. The row's state, the like button and the tip are all derived from that copy, so a
 * change in the library shows up only after reloadPreset() or a new setPreset(). The two buttons
 * appear and vanish with the row's mouse state. To keep that steady, mouse events over the buttons
 * are passed on to the row, and the state is forced while a menu is open.
 */
#include "presetbrowser/PresetLine.h"

#include "library/DatabaseController.h"
#include "library/PresetManager.h"
#include "presetbrowser/ModrixTags.h"
#include "presetbrowser/PresetCommands.h"
#include "presetbrowser/PresetNames.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/Regions.h"
#include "ui/elements/SvgElement.h"
#include "ui/menus/CallbackPopupMenu.h"

PresetLine::PresetLine (UiContext& context, PresetManager& manager)
    : CompositeControl (context),
      back (addPart<BackgroundElement> (ui.styles.presetLineBackgroundStyle())),
      tags (addPart<ModrixTags>()),
      likeButton (addPart<ClickControl>()),
      menuButton (addPart<ClickControl>()),
      nameLabel (addPart<LabelElement> ("", ui.styles.presetLineNameStyle())),
      presets (manager)
{
    const auto& texts = Texts::getInstance();

    likeButton.addPart<SvgElement> (icon_favorite_preset_1a_svg,
                                    ui.styles.presetLineToggleIconStyle());
    likeButton.setTip (texts.presetLike.value());
    likeButton.setOnCondition ([this] { return preset.liked; });
    likeButton.onClick = [this] {
        // Stores the like and then reads the preset back. Without the second step the copy would
        // keep its old flag, and the next click would ask for the same state again.
        presets.setLiked (preset.hash, ! preset.liked);
        reloadPreset();
    };

    menuButton.addPart<SvgElement> (button_three_dots_1a_svg, ui.styles.presetLineIconStyle());
    menuButton.setTip (texts.presetMenu.value());
    menuButton.clickOnMouseDown = true;
    menuButton.onClick = [this] {
        CallbackPopupMenu menu (ui);
        PresetCommands { ui, presets }.addRowEntries (menu, preset);
        showMenu (menu, juce::PopupMenu::Options().withTargetComponent (menuButton));
    };

    // The buttons would otherwise swallow the mouse's coming and going, and the row would not
    // learn of it. False limits this to the button itself, without its children.
    for (auto* button : { &likeButton, &menuButton })
        button->addMouseListener (&hoverDelegate, false);

    onMouseStateChange = [this] { updateButtons(); };
    setOnCondition ([this] { return preset.hash == presets.selectedHash.get(); });
}

void PresetLine::setPreset (const Preset& shown)
{
    // Must come first: the tip, the two conditions and the visibility of the buttons below are all
    // worked out from this member.
    preset = shown;
    nameLabel.setText (shortenName (preset.name));
    tags.setModrixes (preset.custom);

    if (const auto tip = createTip(); tip != getTip())
    {
        setTip (tip);

        if (getMouseState() != MouseState::None) // the list has moved under the mouse
            showInTipBar (tip);
    }

    likeButton.updateState();
    updateState();
    updateButtons();
}

void PresetLine::reloadPreset()
{
    // If the preset has been deleted, the library gives one with an empty hash, and the row keeps
    // what it shows.
    if (const auto stored = presets.controller.getPreset (preset.hash); stored.hash.isNotEmpty())
        setPreset (stored);
}

juce::String PresetLine::createTip() const
{
    const auto tip = "By " + escapeRegions (preset.author.isEmpty() ? "you" : preset.author);

    // From here on only an administrator is served, who also sees the packs. Others are spared the
    // query.
    if (! presets.isAdministrator)
        return tip;

    juce::StringArray packs;

    // The position is added only where it differs from the default. Position 3 in pack A and the
    // default in pack B give "A (position 3), B".
    for (const auto& place : presets.controller.getPackPositions (preset.hash))
        packs.add (place.position == defaultPackPosition
                       ? place.pack
                       : place.pack + " (position " + juce::String (place.position) + ")");

    // The names are escaped but "[Packs:|e]" is not, so that this part alone works as markup.
    return packs.isEmpty() ? tip + ".  In no pack."
                           : tip + ".  [Packs:|e] " + escapeRegions (packs.joinIntoString (", "));
}

// A liked preset shows its like button even without the mouse, as a sign of the like. The menu
// needs both the mouse and a preset of the user's own, since its entries are disabled for others.
void PresetLine::updateButtons()
{
    const auto isUnderMouse = getMouseState() != MouseState::None;
    likeButton.setVisible (preset.liked || isUnderMouse);
    menuButton.setVisible (preset.author.isEmpty() && isUnderMouse);
}

// The parts follow each other from left to right, with square buttons as high as the row. At a
// height of 30 the like button takes 0 to 30, the name 35 to 220 and the menu button 224 to 254;
// the tags start at 258, 9 pixels from the top.
void PresetLine::layoutParts()
{
    const auto height = getHeight();

    back.setBounds (getLocalBounds());
    likeButton.setBounds (0, 0, height, height);
    nameLabel.setBounds (height + 5, 6, 185, 13);
    menuButton.setBounds (nameLabel.getRight() + 4, 0, height, height);
    tags.place (Placement::topLeft (menuButton.getRight() + 4, (height - 12) / 2));
}

// Also gets the exits from the buttons, by way of the delegate. Their positions count from the
// button, hence the conversion to the row's coordinates. True makes a point over a child count as
// inside the row.
void PresetLine::mouseExit (const juce::MouseEvent& e)
{
    // On its way to a button the mouse must not hide it
    if (! reallyContains (e.getEventRelativeTo (this).position, true))
        CompositeControl::mouseExit (e);
}

void PresetLine::mouseUp (const juce::MouseEvent& e)
{
    CompositeControl::mouseUp (e);

    if (presets.isAdministrator && (e.mods.isRightButtonDown() || e.mods.isCtrlDown()))
    {
        // The menu's target area is given in screen coordinates, while the event's position is
        // relative to the row.
        const auto position = localPointToGlobal (e.getPosition());

        CallbackPopupMenu menu (ui);
        PresetCommands { ui, presets }.addMaintenanceEntries (menu, preset);
        showMenu (menu, juce::PopupMenu::Options().withTargetComponent (this).withTargetScreenArea (
                            { position.x, position.y, 80, 1 }));
    }
}

void PresetLine::mouseDoubleClick (const juce::MouseEvent&)
{
    // Passes on the pack chosen in the filter at this moment, along with the hash.
    presets.loadPreset (preset.hash, presets.filter.packFilter.get());
}

void PresetLine::showMenu (CallbackPopupMenu& menu, const juce::PopupMenu::Options& options)
{
    // The mouse leaves the row for the menu, which would hide the button that the menu belongs to.
    // The forced state holds until the menu closes; the callback then looks again where the mouse
    // is and lifts the force.
    forceMouseState (MouseState::Over);

    menu.showMenuAsync (options, [this] {
        refreshOver();
        forceMouseState (std::nullopt);
    });
}
