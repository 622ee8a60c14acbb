#include "resources/BinaryObject.h"
#include "statemodel/ValueStates.h"
#include "ui/UiFixture.h"
#include "ui/controls/CompositeControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/BarElement.h"
#include "ui/elements/GradientElement.h"
#include "ui/elements/ImagePanel.h"
#include "ui/elements/SvgElement.h"
#include "ui/elements/TextElement.h"
#include "ui/elements/WaveTimeBackground.h"

using Bounds = juce::Rectangle<int>;
using juce::Colour;

constexpr juce::uint32 red = 0xffff0000, green = 0xff00ff00, blue = 0xff0000ff;

struct Elements : UiFixture
{
    juce::uint32 getPixel (int x, int y)
    {
        return takePicture (control).getPixelAt (x, y).getARGB();
    }

    /** The bounds of all that is drawn. */
    Bounds getInk()
    {
        juce::RectangleList<int> ink;
        takePicture (control).createSolidAreaMask (ink, 0.5f);
        return ink.getBounds();
    }

    FloatState value { 0.25f };
    CompositeControl& control = root.add<CompositeControl> ({ 0, 0, 40, 20 }, &value);
};

static constexpr char twoSquares[] = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 4">
    <rect width="4" height="4" fill="#040001"/><rect x="4" width="4" height="4" fill="#000200"/></svg>)";

TEST (SvgColourSpace, isNamedByTheFile)
{
    const IndexedColours palette { { 5, Colour (0x80ff0000) }, { 2, Colour (0x8000ff00) } };
    const std::pair<const char*, juce::uint32> cases[] = {
        { "a.svg", 0x80040001 },   { "a.1.png", 0x80040001 },  { "a.18.svg", 0x80040001 },
        { "a.1.svg", 0x8000ff00 }, { "a.1A.SVG", 0x4000ff00 }, { "a.8.svg", 0x80ff0000 },
        { "a.8a.svg", 0x40ff0000 }
    };

    for (const auto& [name, colour] : cases)
        EXPECT_EQ (SvgColourSpace (name).recolour (Colour (0x80040001), palette).getARGB(), colour)
            << name;
}

TEST_F (Elements, anIconTakesThePaletteOfItsStateAndSharesItsDrawing)
{
    static const BinaryObject svg { "squares.8.svg", twoSquares, sizeof (twoSquares) - 1 };
    const IndexedColours whenOn { { 5, Colour (green) }, { 2, Colour (blue) } };

    auto& icon = control.addPart<SvgElement> (
        svg, AttributeList { { Style::palette.normal, IndexedColours { { 5, Colour (red) } } },
                             { Style::palette.on, whenOn } });
    EXPECT_EQ (getInk(), Bounds (16, 8, 8, 4));
    EXPECT_EQ (getPixel (17, 9), red);
    EXPECT_EQ (getPixel (22, 9), 0xff000200);

    control.setOnCondition ([] { return true; });
    user.press (control);
    EXPECT_EQ (getPixel (17, 9), green);
    EXPECT_EQ (getPixel (22, 9), blue);
    EXPECT_EQ (&ui.svgs.get (svg, whenOn), &ui.svgs.get (svg, whenOn));

    icon.setStyle (AttributeList { { Style::justification, juce::Justification::bottomRight },
                                   { Style::borders, { 1, 2, 3, 4 } } });
    EXPECT_EQ (getInk(), Bounds (28, 13, 8, 4));
    EXPECT_EQ (getPixel (29, 14), 0xff040001);
    EXPECT_EQ (icon.getPreferredBounds(), Bounds (14, 8));
}

TEST_F (Elements, aPanelTakesTheSizeOfItsPicture)
{
    static const BinaryObject svg { "squares.svg", twoSquares, sizeof (twoSquares) - 1 };
    auto& panel = control.add<ImagePanel> ({});
    panel.setBackground (svg, ImagePanel::BitmapScale::Half);
    EXPECT_EQ (getInk(), Bounds (8, 4));

    juce::Image bitmap (juce::Image::ARGB, 40, 20, true);
    bitmap.clear ({ 20, 10, 20, 10 }, Colour (red));
    juce::MemoryOutputStream png;
    juce::PNGImageFormat().writeImageToStream (bitmap, png);

    panel.setBackground (
        { "a.png", static_cast<const char*> (png.getData()), int (png.getDataSize()) },
        ImagePanel::BitmapScale::Half);
    EXPECT_EQ (panel.getBounds(), Bounds (20, 10));
    EXPECT_EQ (getInk(), Bounds (10, 5, 10, 5));

    panel.setBackground ({ "broken.png", "nonsense", 8 });
    EXPECT_EQ (panel.getBounds(), Bounds());
}

TEST_F (Elements, aBackgroundRoundsItsCornersAnewAtEverySize)
{
    auto& back = control.addPart<BackgroundElement> (AttributeList {
        { Style::colour.normal, red }, { Style::corners, Corners::top (Corners::fullyRound) } });
    control.setSize (60, 20);
    EXPECT_EQ (getPixel (58, 1), 0u);
    EXPECT_EQ (getPixel (38, 1), red);
    EXPECT_EQ (getPixel (58, 19), red);

    juce::Path shape;
    shape.addRectangle (1, 2, 3, 4);
    back.setShape (shape);
    EXPECT_EQ (getInk(), Bounds (1, 2, 3, 4));
}

TEST_F (Elements, aBarFollowsItsValue)
{
    using Direction = BarElement::Direction;
    using Origin = BarElement::Origin;

    const std::tuple<Direction, Origin, float, Bounds> cases[] = {
        { Direction::Up, Origin::Start, 0.25f, { 0, 15, 40, 5 } },
        { Direction::Up, Origin::Centre, 0.25f, { 0, 10, 40, 5 } },
        { Direction::Up, Origin::Centre, 1, { 0, 0, 40, 10 } },
        { Direction::Right, Origin::Start, 0.25f, { 0, 0, 10, 20 } },
        { Direction::Right, Origin::Centre, 0.25f, { 10, 0, 10, 20 } },
        { Direction::Right, Origin::Start, NAN, {} },
    };

    for (const auto& [direction, origin, x, bounds] : cases)
    {
        control.deleteAllChildren();
        control.addPart<BarElement> (direction, origin,
                                     AttributeList { { Style::colour.normal, red } });
        value.setValue (x);
        EXPECT_EQ (getInk().toString(), bounds.toString());
    }
}

TEST_F (Elements, aBarFromTheCentreIsRoundAtItsOuterEnd)
{
    control.addPart<BarElement> (BarElement::Direction::Right, BarElement::Origin::Centre,
                                 AttributeList { { Style::colour.normal, red },
                                                 { Style::corners, Corners { 5 } },
                                                 { Style::inBorders, { 0, 4, 0, 4 } } });
    EXPECT_EQ (getInk(), Bounds (12, 0, 8, 20));
    EXPECT_EQ (getPixel (12, 0), 0u);
    EXPECT_EQ (getPixel (19, 0), red);
}

TEST_F (Elements, aGradientTakesTheColoursOfItsState)
{
    control.addPart<GradientElement> (GradientElement::toLeft(),
                                      AttributeList { { Style::a.normal, red },
                                                      { Style::a.over, green },
                                                      { Style::b.normal, blue },
                                                      { Style::borders, { 0, 10, 0, 0 } } });
    EXPECT_EQ (getInk(), Bounds (10, 0, 30, 20));
    EXPECT_GT (Colour (getPixel (10, 5)).getBlue(), 235);
    user.moveTo (control);
    EXPECT_GT (Colour (getPixel (39, 5)).getGreen(), 235);
}

TEST_F (Elements, theTimeBackgroundHatchesBelowItsLine)
{
    auto& back = control.addPart<WaveTimeBackground> (AttributeList { { Style::pattern, red } });
    EXPECT_EQ (getInk(), Bounds());
    back.setRatio (2);
    EXPECT_LE (getInk().getRight(), 20);
    back.setRatio (0.5f);
    EXPECT_EQ (getInk().getRight(), 40);
    EXPECT_EQ (getPixel (30, 1), 0u);
}

TEST_F (Elements, aTextKeepsItsLowestPixels)
{
    auto& text = control.add<TextElement> ({}, ui.styles.largeTextStyle());
    text.setText ("x_g");
    text.place ({});
    const auto picture = takePicture (control);

    text.setSize (text.getWidth(), control.getHeight());
    const auto withRoom = takePicture (control);

    for (int y = 0; y < control.getHeight(); ++y)
        for (int x = 0; x < control.getWidth(); ++x)
            ASSERT_EQ (picture.getPixelAt (x, y), withRoom.getPixelAt (x, y)) << x << ", " << y;
}

TEST_F (Elements, aTextFitsIntoTheSizeThatItPrefers)
{
    auto& text = root.add<TextElement> ({}, AttributeList { { Style::borders, { 1, 2, 3, 4 } } });
    EXPECT_EQ (text.getPreferredBounds(), Bounds (8, 4));

    text.setText ("one two three four five six seven");
    text.place ({});
    EXPECT_GT (text.getLineHeight (0), 0);
    EXPECT_EQ (text.getLineHeight (1), -1);

    const auto oneLine = text.getLocalBounds();
    text.setAttribute (Style::maxTextWidth, oneLine.getWidth() / 2);
    text.place ({});
    EXPECT_GT (text.getHeight(), oneLine.getHeight());
    EXPECT_GT (text.getLineHeight (1), 0);
}
