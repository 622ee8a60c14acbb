/*
 * Chooses a zoom from a fixed table, limits it to the display under the window, and applies it as
 * a window size plus a transform on the content. Startup, the menu and a change of the host's
 * scale all end in setScale(), which updates scalePercent only once the host has accepted the
 * size. The preference keeps what the user asked for, even where the display allows less.
 */
#include "editor/EditorZoom.h"

#include "definitions/Preferences.h"
#include "ui/menus/CallbackPopupMenu.h"

#include <juce_audio_processors/juce_audio_processors.h>

// Must stay in ascending order: the limit search keeps the last entry that fits and falls back on
// the first.
static constexpr int scalePercents[] = { 75, 100, 125, 150, 175, 200 };

int getMaxScalePercent (juce::Rectangle<int> userArea, float hostScale)
{
    const auto across = float (userArea.getWidth() - 10) / (ProductInfo::editorWidth * hostScale);
    const auto down = float (userArea.getHeight() - 80) / (ProductInfo::editorHeight * hostScale);
    // The comparison below is strict, so a limit of exactly 125 gives 100, and 126 gives 125. If
    // nothing fits, the result is 75.
    const auto limit = std::floor (std::min (across, down) * 100);
    auto largest = scalePercents[0];

    for (const auto percent : scalePercents)
        if (float (percent) < limit)
            largest = percent;

    return largest;
}

int EditorZoom::getLimit() const
{
    const auto* display = juce::Desktop::getInstance().getDisplays().getDisplayForPoint (
        window.getScreenBounds().getCentre());
    return display != nullptr ? getMaxScalePercent (display->userArea, hostScale) : 100;
}

void EditorZoom::restoreScale()
{
    const auto wish = content.ui.preferences.getValue (Preferences::scaling).getIntValue();
    // A missing or unreadable preference becomes 0, which is not in the table, so it ends up as
    // 100 too.
    const auto isOffered = std::count (std::begin (scalePercents), std::end (scalePercents), wish);
    setScale (isOffered ? wish : 100);
}

void EditorZoom::setScale (int wish)
{
    const auto percent = std::min (wish, getLimit());
    const auto before = window.getLocalBounds();
    const juce::Rectangle size (content.getWidth() * percent / 100,
                                content.getHeight() * percent / 100);

    window.setSize (size.getWidth(), size.getHeight());

    // Leaving here keeps the old scalePercent and transform, so the content still matches the
    // window that the host has kept.
    if (size != before && window.getLocalBounds() == before)
        return; // the host has refused

    // Some hosts then size their own window only, and the wrapper would cut the editor off
    if (auto* wrapper = window.getParentComponent();
        wrapper != nullptr &&
        juce::PluginHostType::getPluginLoadedAs() == juce::AudioProcessor::wrapperType_VST3)
    {
        const auto area = window.getBoundsInParent(); // with the host's scale
        wrapper->setSize (area.getWidth(), area.getHeight());
    }

    scalePercent = percent;
    content.setTransform (juce::AffineTransform::scale (float (percent) / 100));
}

void EditorZoom::setHostScale (float scale)
{
    hostScale = scale;
    setScale (scalePercent);
    triggerAsyncUpdate(); // JUCE's wrappers are about to put the previous size back
}

void EditorZoom::addMenuEntries (CallbackPopupMenu& menu)
{
    for (const auto percent : scalePercents)
    {
        const auto choose = [this, percent] {
            content.ui.preferences.setValue (Preferences::scaling, juce::String (percent));
            setScale (percent);
        };

        menu.addItem (juce::String (percent) + "%", choose)
            .setEnabled (percent <= getLimit())
            .setTicked (percent == scalePercent);
    }
}
