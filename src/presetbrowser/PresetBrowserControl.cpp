/*
 * Builds a window of fixed size once, in its constructor, and from then on lets shared values
 * drive it. The filter controls are handed the values in presets.filter, and the header and the
 * reset button follow those same values, so the parts don't have to call each other to stay in
 * step. addHeader() has to run before the table is made, because the table takes the count label
 * that it returns.
 */
#include "presetbrowser/PresetBrowserControl.h"

#include "library/PresetManager.h"
#include "presetbrowser/ModrixTags.h"
#include "presetbrowser/PresetPackFilterControl.h"
#include "presetbrowser/PresetSearchControl.h"
#include "presetbrowser/PresetTableView.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/ImagePanel.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

namespace
{
constexpr int browserWidth = 1040, browserHeight = 511;
// The right column starts at 1040 - 432 = 608 and is therefore 432 wide. The header, the filters
// and the table are all placed from this edge.
constexpr int columnLeft = browserWidth - 432, headerHeight = 110, filtersTop = 65;
} // namespace

PresetBrowserControl::PresetBrowserControl (UiContext& context, PresetManager& manager)
    : TvComponent (context),
      packFilter (
          add<PresetPackFilterControl> ({ 0, 55, columnLeft - 3, browserHeight - 55 }, manager)),
      closeButton (add<ClickControl> ({})),
      presets (manager)
{
    setSize (browserWidth, browserHeight);

    // Else any click would put the caret into the search field, which keeps keys from the host
    setWantsKeyboardFocus (true);

    add<LabelElement> (Placement::topLeft (18, 17).withHeight (20), "PRESETS",
                       ui.styles.browserTitleStyle());

    auto& countLabel = addHeader();
    addLikedFilter();
    add<PresetSearchControl> ({ columnLeft + 31, filtersTop, 208, 26 }, presets.filter.searchText);
    addModrixFilter();
    add<PresetTableView> (getLocalBounds().withLeft (columnLeft + 3).withTop (headerHeight),
                          presets, countLabel);

    closeButton.addPart<BackgroundElement> (ui.styles.browserButtonBackgroundStyle());
    closeButton.addPart<SvgElement> (icon_close_preset_browser_1a_svg,
                                     ui.styles.browserButtonIconStyle());
    closeButton.place (Placement::topLeft (browserWidth - 45, 11));
}

LabelElement& PresetBrowserControl::addHeader()
{
    const auto area = getLocalBounds().withLeft (columnLeft).withHeight (headerHeight);

    // toBack() is called for the shadow first and for the picture after it, so the picture ends up
    // lowest with the shadow over it. The other way round, the picture would cover the shadow and
    // the labels in it.
    auto& shadow = add<ImagePanel> ({});
    shadow.setBackground (lib_category_shadow_large_svg);
    shadow.setBounds (area);
    shadow.toBack();

    auto& picture = add<ImagePanel> (area);
    picture.setBackground (empty_png, ImagePanel::BitmapScale::Half);
    picture.toBack();

    // Both labels are children of the shadow, so their coordinates count from the column's left
    // edge and not from the browser's.
    auto& title = shadow.add<LabelElement> ({}, "", ui.styles.tableHeaderTitleStyle());
    auto& count = shadow.add<LabelElement> ({}, "", ui.styles.tableHeaderStyle());
    auto& chosen = presets.filter.packFilter;

    // This also runs after the method has returned. The captured references name child components
    // and a member of the filter, which are still there; area is a local and must be copied.
    follow (chosen, [&chosen, &picture, &title, &count, area] {
        constexpr int maxTitleWidth = 300; // leaves room for the count and the close button

        // A pack whose category has no icons gives null here, and the picture is then left as it
        // is.
        if (const auto* image = getPackIcons (chosen.get()).header)
            picture.setBackground (*image, ImagePanel::BitmapScale::Half);

        picture.setBounds (area);

        title.setText (getPackTitle (chosen.get()));
        title.place (Placement::topLeft (33, 30));
        // A title that starts at 33 and is cut to 300 ends at 333. The count takes the rest of the
        // 432, so it keeps 99 pixels even then.
        title.setSize (std::min (title.getWidth(), maxTitleWidth), title.getHeight());
        count.setBounds (title.getBounds().withX (title.getRight()).withRight (area.getWidth()));
    });

    return count;
}

void PresetBrowserControl::addLikedFilter()
{
    auto& button = add<FlipControl> ({}, &presets.filter.likedOnly);
    button.addPart<SvgElement> (icon_favorite_preset_search_8a_svg, ui.styles.redToggleIconStyle());
    button.setTip (Texts::getInstance().libraryLikedFilterButton.value());
    button.place (Placement::topLeft (columnLeft + 3, filtersTop));
}

void PresetBrowserControl::addModrixFilter()
{
    auto& required = presets.filter.requiredModrixes;
    auto& excluded = presets.filter.excludedModrixes;

    auto& tags = add<SelectableModrixTags> (Placement::topLeft (861, 73), required, excluded);
    tags.setTip (Texts::getInstance().tremloxPresetModrixFilter.value());

    // Sits at 73 - 13 = 60 and is 10 high, which leaves 3 pixels above the tags. It stays empty
    // until the tags report a name.
    auto& caption = add<LabelElement> (tags.getBounds().translated (0, -13).withHeight (10), "",
                                       ui.styles.presetFilterLabelStyle());
    tags.onHover = [&caption] (const juce::String& name) { caption.setText (name); };

    auto& reset = add<ClearButton> (Placement::topLeft (tags.getRight() + 3, tags.getY()));
    reset.onClick = [&] {
        required.setValue ({});
        excluded.setValue ({});
    };
    // Follows both values, since either of them alone is enough to make a reset useful. With
    // nothing required and nothing excluded the button is hidden.
    reset.follow ({ required, excluded },
                  [&] { reset.setVisible (required.get().any() || excluded.get().any()); });
}
