/*
 * Paints the points' handles, the crosshairs, the candidate on the curve and the pen's shape.
 * paintHandle draws a handle's circles; plain points get them through stampHandle, which keeps
 * them as images, while the highlighted point and the pen's ends are drawn directly. paintPoints
 * must set imageScale before it stamps, because the images are made for that scale and placed by
 * it.
 */
#include "waveeditor/WaveOverlay.h"

#include "waveeditor/WavePointsController.h"
#include "waveeditor/edits/WavePen.h"

/** Without a thickness, a disc. */
static void drawCircle (juce::Graphics& g, juce::Colour colour, juce::Point<float> centre,
                        float radius, float thickness = 0)
{
    const auto bounds = juce::Rectangle (2 * radius, 2 * radius).withCentre (centre);
    g.setColour (colour);

    if (thickness > 0)
        g.drawEllipse (bounds, thickness);
    else
        g.fillEllipse (bounds);
}

void WaveOverlay::paintHandle (juce::Graphics& g, juce::Point<float> centre, int factor) const
{
    const auto& look = control.look();
    const auto contour = look.get (Style::curveHandlePointContour);

    if (factor == WavePoint::soft)
    {
        // Three rings that touch: the strokes cover the radii 3 to 4, 1 to 2 and 2 to 3. The
        // middle stays open, so the curve shows through.
        drawCircle (g, contour, centre, 3.5f, 1);
        drawCircle (g, contour, centre, 1.5f, 1);
        drawCircle (g, look.get (Style::curveHandlePoint1), centre, 2.5f, 1);
        return;
    }

    const auto isHard = factor == WavePoint::hard;
    const auto colour = look.get (isHard ? Style::curveHandlePoint3 : Style::curveHandlePoint2);
    const auto radius = isHard ? 3.5f : 2.5f;

    // For a hard point the strokes reach 4 and, for the contour, from 4.25 to 5.75, and the disc
    // fills the middle. This outermost radius has to stay within the 6 that stampHandle allows
    // for.
    drawCircle (g, colour, centre, radius, 1);
    drawCircle (g, contour, centre, radius + 1.5f, 1.5f);
    drawCircle (g, colour, centre, radius);
}

void WaveOverlay::paintRing (juce::Graphics& g, juce::Point<float> centre, int factor,
                             bool isHeld) const
{
    const auto& normal = isHeld ? Style::curveHandleSelectionClicked : Style::curveHandleSelection;
    const auto& bypassed =
        isHeld ? Style::curveHandleSelectionClickedBypass : Style::curveHandleSelectionBypass;
    const auto colour = control.look().get (control.curve.isBypassed() ? bypassed : normal);

    // A soft handle is open in the middle, so it gets a ring around it; the others get a disc,
    // whose middle paintHandle covers afterwards. While held, both are slightly smaller.
    if (factor == WavePoint::soft)
        drawCircle (g, colour, centre, isHeld ? 5.5f : 6, isHeld ? 3.5f : 4);
    else
        drawCircle (g, colour, centre,
                    (factor == WavePoint::hard ? 9.5f : 8.5f) - (isHeld ? 1 : 0));
}

void WaveOverlay::stampHandle (juce::Graphics& g, juce::Point<float> centre, int factor)
{
    // In pixels of the screen: at a scale of 1.5 the reach is 9 and the image 19 pixels wide, with
    // one pixel in the middle.
    const auto reach = int (std::ceil (6 * imageScale));
    // Splits the centre into a whole pixel and a remainder in quarters. At a scale of 1, x = 10.3
    // becomes 41 quarters, which is pixel 10 and phase 1.
    const auto quarters = (centre * imageScale * numPhases).roundToInt();
    const auto pixel = quarters / numPhases, phase = quarters - pixel * numPhases;
    // A key that is new gets a null image here, which is then drawn once and found again by later
    // points.
    auto& image = handleImages[{ factor, phase.x, phase.y }];

    if (image.isNull())
    {
        image = { juce::Image::ARGB, 2 * reach + 1, 2 * reach + 1, true };

        juce::Graphics inImage (image);
        // Scales first and then shifts, so that a handle drawn at the origin lies in the middle of
        // the image, moved on by its phase.
        inImage.addTransform (
            juce::AffineTransform::scale (imageScale)
                .translated (phase.toFloat() / numPhases + juce::Point (reach, reach).toFloat()));
        paintHandle (inImage, {}, factor);
    }

    // The context enlarges by imageScale again, so dividing by it here lets the image's pixels
    // meet the screen's one to one.
    g.drawImageTransformed (image,
                            juce::AffineTransform::translation (pixel.translated (-reach, -reach))
                                .scaled (1 / imageScale));
}

void WaveOverlay::paintPoints (juce::Graphics& g, bool isPointHeld)
{
    const auto& points = *control.points;
    const auto area = control.getArea();

    if (isPointHeld && points.hovered != nullptr)
    {
        const auto pixel = area.toPixel (*points.hovered);
        const auto reach = area.bounds.expanded (8);

        g.setColour (control.look().get (Style::crosshairs));
        g.fillRect (reach.withX (pixel.x).withWidth (1));
        g.fillRect (reach.withY (pixel.y).withHeight (1));
    }

    const auto scale = g.getInternalContext().getPhysicalPixelScaleFactor();

    // Moving to a screen of another scale makes the stored images useless.
    if (std::exchange (imageScale, scale) != scale)
        handleImages.clear();

    g.setOpacity (1);
    g.setImageResamplingQuality (juce::Graphics::lowResamplingQuality); // pixel on pixel

    // An open menu keeps its point highlighted, whatever the mouse hovers over meanwhile.
    const auto& highlighted = points.withMenu != nullptr ? points.withMenu : points.hovered;

    // The highlighted point is left out here and drawn last, so that its ring and handle lie over
    // its neighbours.
    for (const auto& point : control.wave.getPoints())
        if (point != highlighted)
            stampHandle (g, area.toPosition (*point), points.getShownFactor (point));

    if (points.candidate)
        drawCircle (g, control.look().get (Style::wave), area.toPosition (*points.candidate), 4);

    if (highlighted != nullptr)
    {
        const auto centre = area.toPosition (*highlighted);
        const auto factor = points.getShownFactor (highlighted);

        paintRing (g, centre, factor, isPointHeld || points.withMenu != nullptr);
        paintHandle (g, centre, factor);
    }
}

void WaveOverlay::paintPen (juce::Graphics& g) const
{
    const auto& shape = control.pen->getShape();
    const auto area = control.getArea().bounds;

    // Takes a position in the shape, from 0 to 1 across, through the pen's rectangle into pixels
    // of the area.
    const auto locate = [&] (double x, double y) {
        const auto share = control.pen->rectangle.at (x, y);
        return area.toDouble().getRelativePoint (share.x, share.y).toFloat();
    };

    const auto start = locate (0, 0), end = locate (shape.points.back().x, shape.points.back().y);
    // The rectangle may be stretched to the left, which puts the end before the start, so the
    // sides are sorted.
    const auto band =
        area.withX (int (std::min (start.x, end.x))).withRight (int (std::max (start.x, end.x)));

    g.setColour (control.look().get (Style::penBackground));
    g.fillRect (band.withTrimmedTop (1));
    g.setColour (control.look().get (Style::penBackgroundLine));
    g.fillRect (band.withWidth (1));
    g.fillRect (band.withX (band.getRight()).withWidth (1));

    juce::Path line;
    line.startNewSubPath (start);

    // Skips what lies less than 3 pixels from the last point drawn (9 is the square), which keeps
    // the path short when the shape is small.
    for (size_t i = 1; i < shape.preview.size(); ++i)
        if (const auto next = locate (double (i) / double (shape.preview.size()), shape.preview[i]);
            next.getDistanceSquaredFrom (line.getCurrentPosition()) >= 9)
            line.lineTo (next);

    // The preview stops one step short of the end, and its last points may have been skipped, so
    // the line is closed up to the end here.
    if (end != line.getCurrentPosition())
        line.lineTo (end);

    g.setColour (control.look().get (Style::penPath));
    g.strokePath (line, juce::PathStrokeType (2.5f));

    // Fills the open middle of the soft handle, which would otherwise show the line.
    drawCircle (g, juce::Colours::black, start, 2.5f);
    paintHandle (g, start, WavePoint::soft);
    paintHandle (g, end, WavePoint::hard);
}
