/*
 * Keeps a name, a like button and two step buttons in line with the plugin's state and the
 * library. The name is rebuilt when the program name or the dirty flag changes, and also on
 * resizing, because it is cut to the room that the label has. The like state is a cached flag:
 * showLike() reads it from the library when the selected hash or the filter changes, and the
 * button's condition and click go by that flag.
 */
#include "presetbrowser/PresetChooser.h"

#include "library/DatabaseController.h"
#include "library/PresetManager.h"
#include "presetbrowser/PresetNames.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

PresetChooser::PresetChooser (UiContext& context, PresetManager& manager,
                              PluginStateMetaData& stateMetaData)
    : Box (context, context.styles.presetChooserBoxStyle()),
      strip (add<Box> ({}, ui.styles.presetChooserPanelStyle())),
      nameButton (add<ClickControl> ({})),
      likeButton (add<ClickControl> ({})),
      previousButton (addStepButton (-1, preset_chooser_back_1a_svg,
                                     Texts::getInstance().loadPreviousPreset.value())),
      nextButton (addStepButton (1, preset_chooser_next_1a_svg,
                                 Texts::getInstance().loadNextPreset.value())),
      presets (manager),
      metaData (stateMetaData)
{
    const auto& texts = Texts::getInstance();
    strip.setAttribute (Style::corners, Corners::right (3));

    nameButton.addPart<BackgroundElement> (ui.styles.presetChooserBackgroundStyle());
    nameButton.setTip (texts.toggleLibrary.value());
    nameLabel = &nameButton.addPart<LabelElement> ("", ui.styles.presetChooserLabelStyle());
    follow ({ metaData.programName, metaData.pluginStateDirty }, [this] { showName(); });

    likeButton.addPart<BackgroundElement> (ui.styles.presetChooserBackgroundStyle())
        .setAttribute (Style::corners, Corners::left (3));
    likeButton.addPart<SvgElement> (icon_favorite_1a_svg, ui.styles.presetChooserIconStyle());
    likeButton.setTip (texts.presetLike.value());
    likeButton.setOnCondition ([this] { return isLiked; });
    // Doesn't touch isLiked itself. The flag changes when showLike() next reads the library, so
    // the button shows what is stored and not what was asked for.
    likeButton.onClick = [this] { presets.setLiked (presets.selectedHash.get(), ! isLiked); };

    follow (presets.selectedHash, [this] { showLike(); });
    // Brings filterChanged() into play, which calls showLike(). The selected hash stays the same
    // when a preset is merely liked or unliked, so following the hash alone would miss that.
    presets.filter.addListener (*this);
}

// Called from the constructor's initializer list, before the member presets is bound. The click
// action therefore captures this and reads presets when it runs; using presets directly in this
// method would be too early.
ClickControl& PresetChooser::addStepButton (int offset, const BinaryObject& icon,
                                            const juce::String& tip)
{
    auto& button = add<ClickControl> ({});
    button.addPart<BackgroundElement> (ui.styles.presetChooserBackgroundStyle());
    button.addPart<SvgElement> (icon, ui.styles.presetChooserButtonIconStyle());
    button.setTip (tip);
    button.onClick = [this, offset] { presets.step (offset); };
    return button;
}

void PresetChooser::showName()
{
    const auto font = nameLabel->look().get (Style::font);
    // The room depends on the label's current bounds, so the result holds for one size only.
    const auto room = nameLabel->getInnerBounds().getWidth();
    const auto withMark = [this] (const juce::String& name) {
        return metaData.pluginStateDirty.get() ? name + " *" : name;
    };

    // Left to the label, a long name would lose the mark first
    auto text = withMark (shortenName (metaData.programName.get()));

    // Cuts the name one character at a time and puts the mark back after each cut. With "Evening
    // Rain" changed, the lengths 14 to 12 still give "Evening Rain *", 11 gives "Evening Rai... *"
    // and 8 gives "Evening... *". It stops once the text is narrower than the room. If nothing
    // fits, the attempt with length 1 remains, here "E... *".
    for (auto length = text.length(); length > 0 && font.getStringWidth (text) >= room; --length)
        text = withMark (shortenName (metaData.programName.get(), length));

    nameLabel->setText (text);
}

void PresetChooser::showLike()
{
    const auto& hash = presets.selectedHash.get();
    // The test for an empty hash comes first, so the library isn't asked when no preset is
    // selected.
    isLiked = hash.isNotEmpty() && presets.controller.getPreset (hash).liked;
    likeButton.setEnabled (hash.isNotEmpty());
    // Comes after isLiked is set, because the button's condition reads that flag.
    likeButton.updateState();
}

// Works from right to left: the previous button needs the next button's left edge, and the name
// button fills what remains between the like and previous buttons. The like button is centred by
// the previous button's height, so that one must have been placed before.
void PresetChooser::resized()
{
    Box::resized();
    nextButton.place (Placement::topRight (getWidth() - 4, 0));
    previousButton.place (Placement::topRight (nextButton.getX(), 0));
    likeButton.place (Placement::topLeft (0, (getHeight() - previousButton.getHeight()) / 2));
    nameButton.setBounds (
        getLocalBounds().withRight (previousButton.getX()).withLeft (likeButton.getRight()));
    strip.setBounds (getLocalBounds().removeFromRight (5));
    // Last, since the label must have its new width before the name is cut to it.
    showName();
}
