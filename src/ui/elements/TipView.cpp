/*
 * Shows a tip on one line and scrolls it back and forth in time if it is wider than the view, with
 * a gradient over each edge where text is cut off. respond() only stores what arrives; tick()
 * chooses between an announcement and the latest tip, and lays out anew when the choice differs
 * from what is shown. resized() measures the text and starts or stops the timer, whose callback
 * turns the elapsed time into a position and moves the parts there.
 */
#include "ui/elements/TipView.h"

#include "styles/ProductStyles.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/GradientElement.h"
#include "ui/elements/TextElement.h"

TipScrolling::Position TipScrolling::getPosition (juce::uint32 milliseconds) const
{
    const auto blend = millisecondsPerPixel * blendWidth, scroll = millisecondsPerPixel * overflow;
    // A cycle is a delay, the left fade, a pause as long as a fade, the scroll, the right fade and
    // a second delay. With a delay of 1000, 20 milliseconds per pixel, a blend of 10 and an
    // overflow of 50 it lasts 3600; at 1600 the offset is -11.
    auto time = int (milliseconds % juce::uint32 (2 * delayMilliseconds + 3 * blend + scroll));

    // Steps over a phase that is over, so that the time counts from the start of the present one
    const auto isWithin = [&time] (int length) { return time < length || (time -= length, false); };
    const auto getPixels = [&] { return time / millisecondsPerPixel; };

    if (isWithin (delayMilliseconds))
        return { 0, 0, blendWidth };
    if (isWithin (blend))
        return { 0, getPixels() + 1, blendWidth };
    if (isWithin (blend))
        return { 0, blendWidth, blendWidth };
    // The extra pixel lets the phase end at the full overflow: its last millisecond gives 49 + 1
    // in that example.
    if (isWithin (scroll))
        return { -getPixels() - 1, blendWidth, blendWidth };

    // Once the right fade is over, its width stays 0 for the second delay.
    return { -overflow, blendWidth, isWithin (blend) ? blendWidth - getPixels() : 0 };
}

TipView::TipView (UiContext& context)
    : ControlElement (context, context.styles.tipViewStyle()),
      TimerSlave (context.ticks),
      back (add<BackgroundElement> ({}, ui.styles.transparentPanelStyle())),
      text (add<TextElement> ({}, ui.styles.textStyle())),
      leftEdge (
          add<GradientElement> ({}, GradientElement::toRight(), ui.styles.fadeGradientStyle())),
      rightEdge (
          add<GradientElement> ({}, GradientElement::toLeft(), ui.styles.fadeGradientStyle()))
{
    text.setKindStyle ("e", ui.styles.textBoldKindsStyle());
    ui.events.addResponder (*this, EventId::Tip);
}

void TipView::respond (const Event& event)
{
    // An announcement is stored here too, so it stays after its ticks run out unless another tip
    // has come since.
    latestTip = event.text;

    if (event.value > 0)
    {
        announcement = event.text;
        announcementTicks = event.value;
    }
}

void TipView::tick()
{
    announcementTicks = std::max (0, announcementTicks - 1);
    const auto& tip = announcementTicks > 0 ? announcement : latestTip;

    // Going on with the same tip would start its scrolling over at each tick.
    if (tip == shownTip)
        return;

    shownTip = tip;
    // Only the displayed copy loses its line breaks; shownTip keeps them for the comparison above.
    text.setText (shownTip.replaceCharacters ("\r\n", "  "));
    setVisible (shownTip.isNotEmpty());
    resized();
}

void TipView::resized()
{
    textBounds =
        getJustification().appliedToRectangle (*text.getPreferredBounds(), getLocalBounds());

    const TipScrolling usual;
    scrolling = { textBounds.getWidth() - getWidth(),
                  look().get (Style::blendWidth, usual.blendWidth),
                  look().get (Style::millisecondsPerPixel, usual.millisecondsPerPixel),
                  look().get (Style::scrollDelay, usual.delayMilliseconds) };

    if (scrolling.overflow > 0)
    {
        // Scrolling counts from the left edge, wherever the justification has put the text.
        textBounds.setX (0);
        placeParts (scrolling.getPosition (0));
        startMilliseconds = juce::Time::getMillisecondCounter();
        startTimer (scrolling.millisecondsPerPixel);
    }
    else
    {
        placeParts ({});
        stopTimer();
    }
}

void TipView::timerCallback()
{
    // The counter is an unsigned 32-bit number, so the difference stays right when it wraps
    // around.
    placeParts (scrolling.getPosition (juce::Time::getMillisecondCounter() - startMilliseconds));
}

void TipView::placeParts (TipScrolling::Position position)
{
    back.setBounds (textBounds.translated (position.offset, 0));
    text.setBounds (back.getBounds());

    // A blend of 0 puts a gradient just outside the view, and the full blend width brings all of
    // it in.
    const auto edge = textBounds.withWidth (scrolling.blendWidth);
    leftEdge.setBounds (edge.withRightX (position.leftBlend));
    rightEdge.setBounds (edge.withX (getWidth() - position.rightBlend));
}
