/*
 * Lays out buttons that set presets.filter.packFilter, and gives other code the icons and titles
 * that belong to such a filter. A pack's name may hold its category in front of an "@", and
 * grouping, icons and titles all rest on that split. updatePacks() throws the children away and
 * builds them anew from the library: the marker first, then three fixed buttons, then a block for
 * each category. The buttons share no list; each follows the chosen filter by itself, and the one
 * that matches moves the marker.
 */
#include "presetbrowser/PresetPackFilterControl.h"

#include "definitions/FixedTexts.h"
#include "library/DatabaseController.h"
#include "library/PresetManager.h"
#include "presetbrowser/PackElements.h"
#include "presetbrowser/PresetNames.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/SvgCache.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/Regions.h"
#include "ui/elements/SvgElement.h"

namespace
{
using PackKind = PackFilter::Kind;

// Shared by the row of fixed buttons and the category pictures, so that their left edges line up.
constexpr int packsLeft = 19;

// Looked up by the part of a pack's name before the "@". The showcase pack can stand among the
// categories because a name without "@" counts as its own category.
constexpr std::pair<const char*, PackIcons> iconsByCategory[] = {
    { showcasePackName, { &lib_showcase_png, &lib_showcase_large_png } },
    { "Rhythmic", { &lib_category_rhythmic_png, &lib_category_rhythmic_large_png } },
    { "Motion", { &lib_category_motion_png, &lib_category_motion_large_png } },
    { "Sidechain", { &lib_category_sidechain_png, &lib_category_sidechain_large_png } },
    { "Color", { &lib_category_color_png, &lib_category_color_large_png } },
    { "Pitch & Time", { &lib_category_pitch_n_time_png, &lib_category_pitch_n_time_large_png } },
    { "Mixing", { &lib_category_mixing_png, &lib_category_mixing_large_png } },
    { "Sound Design", { &lib_category_sound_design_png, &lib_category_sound_design_large_png } },
};

// "Motion@Slow Waves" gives "Motion". Without an "@" the whole name comes back, so a bare category
// name passes through unchanged.
juce::String getCategory (const juce::String& pack)
{
    return pack.upToFirstOccurrenceOf ("@", false, false);
}

juce::Image getButtonImage (const PackFilter& filter)
{
    const auto* png = getPackIcons (filter).button;
    return png != nullptr ? juce::ImageCache::getFromMemory (png->data, png->size) : juce::Image();
}

/** Darkened, so that a title can be read on it. */
juce::Image createShadedImage (UiContext& ui, const PackFilter& filter)
{
    // The image from the cache shares its pixels with its other users, so the shadow must be drawn
    // on a copy. Drawn on the original, it would show up wherever that picture is used and grow
    // darker with each rebuild.
    auto image = getButtonImage (filter).createCopy();

    if (image.isValid())
    {
        juce::Graphics g (image);
        ui.svgs.get (lib_category_shadow_svg).draw (g, 1, juce::AffineTransform::scale (2));
    }

    return image;
}
} // namespace

// Packs and whole categories both end up in the table, by way of their name. A category that isn't
// listed gives an empty pair, so callers must check for null.
PackIcons getPackIcons (const PackFilter& filter)
{
    if (filter.kind == PackKind::All)
        return { &lib_all_png, &lib_all_large_png };

    if (filter.kind == PackKind::User)
        return { &lib_user_png, &lib_user_large_png };

    for (const auto& [category, icons] : iconsByCategory)
        if (getCategory (filter.name) == category)
            return icons;

    return {};
}

juce::String getPackTitle (const PackFilter& filter)
{
    const auto& texts = Texts::getInstance();
    const auto title = filter.kind == PackKind::All    ? texts.libraryAllPresetsPack.value()
                       : filter.kind == PackKind::User ? texts.libraryMyPresetsPack.value()
                                                       : filter.name;

    // In "Motion@Slow Waves" the "@" is at 6, so the title starts at 7: "SLOW WAVES". Without an
    // "@" the index is -1, and adding 1 gives 0, the start of the name.
    return shortenName (title.substring (title.indexOfChar ('@') + 1)).toUpperCase();
}

PresetPackFilterControl::PresetPackFilterControl (UiContext& context, PresetManager& manager)
    : TvComponent (context),
      presets (manager)
{
    listenTo (presets.filter.packFilter, [this] (StateUpdateContext change) {
        // The only place that builds the buttons. Other changes of the filter leave them standing,
        // and they update themselves through follow().
        if (change.zone == Zone::Load)
            updatePacks();
    });
}

void PresetPackFilterControl::updatePacks()
{
    // Also deletes the old marker and leaves the pointer to it dangling. The new one must be in
    // place before setUpButton() is called, whose actions use it.
    deleteAllChildren();

    marker = &add<SvgElement> (Placement::topRight (getWidth(), 0), lib_arrow_1a_svg,
                               ui.styles.packFilterIconStyle());
    marker->setVisible (false); // a project may name a pack that has no button

    juce::StringArray categories;

    // Names without an "@" get no block here. The categories keep the order in which they first
    // appear: "Motion@A", "Color@B" and "Motion@C" give Motion, then Color.
    for (const auto& name : presets.controller.getPackNames())
        if (name.containsChar ('@'))
            categories.addIfNotAlreadyThere (getCategory (name));

    // y is the top of the next block. If the fixed buttons end at 70, the first category starts at
    // 97, its picture of 45 ends at 142, and the next starts at 150.
    auto y = addFixedButtons() + 27;

    for (const auto& category : categories)
        y = addCategory (category, y) + 8;
}

int PresetPackFilterControl::addFixedButtons()
{
    const auto& texts = Texts::getInstance();
    // The showcase is an ordinary pack, found by its name. For the other two the kind decides the
    // icon and the title, and the name plays no part in either.
    const std::pair<PackFilter, const TextEntry&> entries[] = {
        { { PackKind::Normal, texts.libraryShowcasePresetsPack.value() },
          texts.libraryShowcasePresetsPackTeaser },
        { { PackKind::All, texts.libraryAllPresetsPack.value() },
          texts.libraryAllPresetsPackTeaser },
        { { PackKind::User, texts.libraryMyPresetsPack.value() },
          texts.libraryMyPresetsPackTeaser },
    };

    int x = packsLeft, bottom = 0;

    for (const auto& [filter, teaser] : entries)
    {
        auto& button = add<ClickControl> ({});
        button.addPart<PngBackgroundElement> (createShadedImage (ui, filter),
                                              ui.styles.packImageStyle());
        button.addPart<LabelElement> (getPackTitle (filter), ui.styles.packTitleStyle());
        button.setTip (teaser.value());
        setUpButton (button, filter, Placement::topLeft (x, 0));

        // Can be read only after setUpButton() has placed the button. The next one starts 8 pixels
        // further on, whatever the width of this one.
        x = button.getRight() + 8;
        bottom = button.getBottom();
    }

    return bottom;
}

int PresetPackFilterControl::addCategory (const juce::String& category, int y)
{
    // The picture chooses the whole category, the buttons beside it single packs. A distinct kind
    // keeps the two apart.
    const PackFilter whole { PackKind::Category, category };

    auto& picture = add<ClickControl> ({});
    picture.addPart<PngBackgroundElement> (getButtonImage (whole), ui.styles.packImageStyle());
    setUpButton (picture, whole, { packsLeft, y, 45, 45 });

    auto x = picture.getRight() + 12;
    add<LabelElement> ({ x, y, 150, 14 }, getPackTitle (whole), ui.styles.packFilterLabelStyle());

    for (const auto& pack : presets.controller.getPacksOfCategory (category))
    {
        const PackFilter filter { PackKind::Normal, pack.name };

        auto& button = add<ClickControl> ({});
        button.addPart<BackgroundElement> (ui.styles.packButtonBackgroundStyle());
        button.addPart<LabelElement> (getPackTitle (filter), ui.styles.packLabelStyle());
        button.setTip (escapeRegions (pack.teaser));
        // Label and buttons stay within the picture's height: the label takes y to y + 14 and the
        // buttons y + 17 to y + 42, while the picture ends at y + 45. That is why its bottom can
        // serve as the bottom of the block.
        setUpButton (button, filter, Placement::topLeft (x, y + 17).withHeight (25));

        x = button.getRight() + 5;
    }

    return picture.getBottom();
}

// Expects the button's content to have been added already. The filter is copied into the actions,
// because the callers pass locals that are gone when a click comes.
void PresetPackFilterControl::setUpButton (ClickControl& button, const PackFilter& filter,
                                           const Placement& placement)
{
    auto& chosen = presets.filter.packFilter;

    button.addPart<FrameElement> (ui.styles.packFrameStyle());
    button.place (placement);
    button.onClick = [&chosen, filter] { chosen.setValue (filter); };
    button.setOnCondition ([&chosen, filter] { return chosen.get() == filter; });

    // Set up after place(), because the action reads the button's bounds to find the marker's
    // height.
    button.follow (chosen, [this, &button, &chosen, filter] {
        button.updateState();

        if (chosen.get() == filter)
        {
            // Moves the marker up or down only; its horizontal centre stays as updatePacks()
            // placed it, at the right edge. Buttons that don't match leave it alone, so the order
            // in which they are told makes no difference.
            marker->setCentrePosition (marker->getBounds().getCentreX(),
                                       button.getBounds().getCentreY());
            marker->setVisible (true);
        }
    });
}
