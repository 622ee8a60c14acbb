/*
 * Shows a long preset list through a few row components that are used again as it scrolls. Changes
 * of filter, selection or size end in scrollTo(), which limits the offset, updates scroll bar and
 * count, then fills and places the rows. Moves of the scroll bar come in through scrollBarMoved(),
 * which skips the filling while the first row stays the same.
 */
#include "presetbrowser/PresetTableView.h"

#include "library/PresetManager.h"
#include "presetbrowser/PresetLine.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/LabelElement.h"

static constexpr int rowPitch = 27, scrollBarWidth = 10;

PresetTableView::PresetTableView (UiContext& context, PresetManager& manager, LabelElement& count)
    : TvComponent (context),
      presets (manager),
      countLabel (count),
      endLabel (add<LabelElement> ({}, Texts::getInstance().forMorePresets.value(),
                                   ui.styles.tableCaptionStyle()))
{
    scrollBar.setSingleStepSize (rowPitch);
    scrollBar.setColour (juce::ScrollBar::thumbColourId,
                         ui.styles.tableScrollThumbStyle().get (Style::thumb));
    scrollBar.addListener (this);
    addAndMakeVisible (scrollBar);

    presets.filter.addListener (*this);
    listenTo (presets.selectedHash, [this] (auto) { showSelection(); });
}

// Defined here because the header only declares PresetLine, and deleting the rows needs the whole
// type.
PresetTableView::~PresetTableView() = default;

void PresetTableView::resized()
{
    // Rounded up, plus one for when the top row is partly scrolled out: a height of 270 gives 11
    // rows.
    rows.resize (size_t ((getHeight() + rowPitch - 1) / rowPitch + 1));

    for (auto& row : rows)
    {
        row = std::make_unique<PresetLine> (ui, presets);
        row->addTo (*this, { 0, 0, getWidth() - scrollBarWidth - 5, rowPitch - 1 });
    }

    endLabel.setSize (getWidth() - scrollBarWidth, 14);
    scrollBar.setBounds (getLocalBounds().removeFromRight (scrollBarWidth));
    filterChanged (ListScrolling::ToSelection);
}

void PresetTableView::mouseWheelMove (const juce::MouseEvent& e,
                                      const juce::MouseWheelDetails& wheel)
{
    scrollBar.mouseWheelMove (e, wheel);
}

int PresetTableView::getFirstRow() const { return scrollOffset / rowPitch; }

void PresetTableView::scrollToRow (int firstRow)
{
    // Stops at a whole row: with 100 presets and a height of 280 it is row 90, offset 2430, where
    // scrollTo() alone would allow 2447.
    const auto lastFirstRow = presets.list.count() - int (rows.size()) + 2;
    scrollTo (std::min (firstRow, lastFirstRow) * rowPitch);
}

void PresetTableView::scrollTo (int offset)
{
    const auto count = presets.list.count();
    const auto fullHeight = (count + 1) * rowPitch; // with room for the label at the end

    // The 0 is applied last, as a short list makes the other limit negative: 3 presets in 270
    // pixels give 108 - 270.
    scrollOffset = std::max (0, std::min (offset, fullHeight - getHeight()));
    // Limits go first, since the bar fits its range into them. A notification would lead back here
    // through scrollBarMoved().
    scrollBar.setRangeLimits (0, fullHeight, juce::dontSendNotification);
    scrollBar.setCurrentRange (scrollOffset, getHeight(), juce::dontSendNotification);
    countLabel.setText (juce::String (count));

    fillRows();
    layoutRows();
}

void PresetTableView::fillRows()
{
    const auto page = presets.list.getPage (getFirstRow(), int (rows.size()));

    for (size_t i = 0; i < rows.size(); ++i)
    {
        if (i < page.size())
            rows[i]->setPreset (page[i]);

        rows[i]->setVisible (i < page.size());
    }
}

void PresetTableView::layoutRows()
{
    // Offset 40 starts with row 1 at -13. The first hidden row marks the end of the list, so
    // fillRows() must have run before.
    auto y = -(scrollOffset % rowPitch);
    std::optional<int> endY;

    for (const auto& row : rows)
    {
        if (! row->isVisible() && ! endY)
            endY = y + 1;

        row->setTopLeftPosition (0, y);
        y += rowPitch;
    }

    endLabel.setTopLeftPosition (0, endY.value_or (0));
    endLabel.setVisible (endY.has_value());
}

/** Keeps a row before and behind the current preset in view. */
void PresetTableView::showSelection()
{
    const auto& hash = presets.selectedHash.get();
    const auto index = presets.list.indexOf (hash);
    // With 11 rows this is 8: from first row 0, preset 20 scrolls to row 12, and 21 stays in view
    // behind it.
    const auto lastInnerRow = int (rows.size()) - 3;

    if (index >= 0 && index <= getFirstRow())
        scrollToRow (index - 1);
    else if (index > getFirstRow() + lastInnerRow)
        scrollToRow (index - lastInnerRow);

    for (const auto& row : rows)
    {
        if (row->getPreset().hash == hash)
            row->reloadPreset();

        row->updateState();
    }
}

void PresetTableView::filterChanged (ListScrolling scrolling)
{
    // The same offset still has to pass through scrollTo(), because the list may have become
    // shorter and its rows differ.
    if (scrolling == ListScrolling::Stay)
        scrollTo (scrollOffset);
    else
        scrollToRow (presets.list.indexOf (presets.selectedHash.get()) - 1);
}

void PresetTableView::scrollBarMoved (juce::ScrollBar*, double newRangeStart)
{
    // Keeps a value such as 53.9999 from being cut to 53, which is still in the row before.
    const auto offset = int (newRangeStart + 0.001);

    if (offset / rowPitch != getFirstRow())
        return scrollTo (offset);

    scrollOffset = offset;
    layoutRows();
}
