/*
 * Draws the lines behind the wave and hands out the snapper made from the same divisions, so that
 * edits land on the lines of the editor's grid. The time divisions are worked out from the length
 * and the triplet setting at each call of getSnapper. paint passes on to the current painter,
 * which is paintEditorGrid until setPainter replaces it; painters set a colour first and then call
 * the line functions.
 */
#include "waveeditor/WaveGrid.h"

#include "pluginstate/WaveSettingsState.h"
#include "styles/ProductStyles.h"

WaveGrid::WaveGrid (UiContext& context, WaveSettingsState& waveSettings)
    : ConfigurableElement (context, context.styles.waveGridStyle()),
      settings (waveSettings),
      painter (&WaveGrid::paintEditorGrid)
{
    setInterceptsMouseClicks (false, false);
    follow (waveSettings.showTripletGrid, [this] { repaint(); });
}

void WaveGrid::setLength (std::optional<BeatFraction> newLength)
{
    // Different lengths can give the same divisions, so the results are compared and an unchanged
    // grid isn't painted again.
    const auto before = getSnapper().time;
    length = newLength;

    if (! (getSnapper().time == before))
        repaint();
}

void WaveGrid::setValueDivisions (GridDivisions divisions)
{
    valueDivisions = divisions;
    repaint();
}

WaveSnapper WaveGrid::getSnapper() const
{
    return { getTimeDivisions (length, settings.showTripletGrid.value),
             valueDivisions.getNumNarrow() };
}

void WaveGrid::setPainter (Painter newPainter)
{
    painter = std::move (newPainter);
    repaint();
}

void WaveGrid::paintTenLines (const WaveGrid& grid, juce::Graphics& g)
{
    g.setColour (grid.look().get (Style::medium));
    grid.drawHorizontalLines (g, 10);
}

void WaveGrid::drawVerticalLines (juce::Graphics& g, int numCells, float top, float bottom) const
{
    const auto width = getWidth() - WaveInsets::left - WaveInsets::right;

    // Multiplying before dividing keeps rounding from adding up: a width of 100 in 3 cells gives
    // 0, 33, 66 and 100. numCells must not be 0.
    for (int i = 0; i <= numCells; ++i)
        g.drawVerticalLine (WaveInsets::left + i * width / numCells, top, bottom);
}

void WaveGrid::drawHorizontalLines (juce::Graphics& g, int numCells) const
{
    // The last line takes the last row of pixels: a height of 101 in 10 cells puts lines at 0, 10
    // and so on to 100.
    for (int i = 0; i <= numCells; ++i)
        drawHorizontalLine (g, i * (getHeight() - 1) / numCells);
}

void WaveGrid::drawHorizontalLineAt (juce::Graphics& g, float fractionFromTop) const
{
    drawHorizontalLine (g, int (fractionFromTop * float (getHeight() - 1)));
}

void WaveGrid::drawHorizontalLine (juce::Graphics& g, int y) const
{
    // The 1 lets the line cover the column of the last vertical line too.
    g.drawHorizontalLine (y, WaveInsets::left, float (getWidth() - WaveInsets::right + 1));
}

void WaveGrid::paint (juce::Graphics& g) { painter (*this, g); }

void WaveGrid::paintEditorGrid (juce::Graphics& g) const
{
    const auto [time, numRows] = getSnapper();

    const auto drawLines = [&] (juce::Colour vertical, int columns, juce::Colour horizontal,
                                int rows) {
        g.setColour (vertical);
        drawVerticalLines (g, columns, 0, float (getHeight()));
        g.setColour (horizontal);
        drawHorizontalLines (g, rows);
    };

    const auto narrow = look().get (Style::narrow), medium = look().get (Style::medium);
    // From fine to coarse, so that where lines coincide the coarser one covers the finer.
    drawLines (narrow, time.getNumNarrow(), narrow, valueDivisions.getNumNarrow());
    drawLines (medium, time.getNumMedium(), medium, valueDivisions.getNumMedium());
    drawLines (look().get (Style::wideVertical), time.wide, look().get (Style::wideHorizontal), 4);

    if (const auto* fifths = look().find (Style::perfectFifth))
    {
        g.setColour (*fifths);

        // Rows count from the top, so row 5 of each twelve lies 7 above the bottom of its twelve,
        // a fifth in semitones. With 24 rows the lines are at 5 and 17.
        for (int row = 5; row <= numRows; row += 12)
            drawHorizontalLine (g, row * (getHeight() - 1) / numRows);
    }
}
