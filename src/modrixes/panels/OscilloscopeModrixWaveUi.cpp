/*
 * Arranges the oscilloscope's display with its decibel scale, grid and row of controls. The
 * controls write to the module's state, and the functions registered in the constructor carry
 * those values back to the display. A new view or gain passes through showViewSettings() to
 * makeScale(), which leaves the grid's lines for paintGrid() to draw. Changes to the band split or
 * the timing end a freeze.
 */
#include "modrixes/panels/OscilloscopeModrixWaveUi.h"

#include "definitions/FixedTexts.h"
#include "modrixes/panels/ModrixUis.h"
#include "panels/controls/ModrixTriggerLfoUi.h"

// The position under the trigger's setup is fixed for the object's lifetime, since sharesPanel is
// constant. The panel makes a new display when the setup is shown or hidden.
OscilloscopeModrixWaveUi::OscilloscopeModrixWaveUi (ModrixUi& panel)
    : ModrixWaveUi (panel, Kind::Scope),
      sharesPanel (state.audioTriggering.setupIsVisible.value)
{
    const auto top = sharesPanel ? ModrixUi::controlsHeight : 0;

    // Leaves 38 pixels at the bottom for the row of controls and 12 at either side. It comes
    // before the steps below, which read the wave area and the oscilloscope's height.
    setWaveArea ({ 12, top, getWidth() - 24, getHeight() - 38 - top });
    yLabels.setBounds (0, top, 20, waveArea.getHeight() - 1);

    addControls();
    setUpLayers();
    thawWhenTheSignalChanges();

    // The painter reads what showViewSettings() and makeScale() stored, and calculates no levels
    // of its own.
    waveControl.grid.setPainter ([this] (auto& grid, auto& g) { paintGrid (grid, g); });

    auto& scope = state.oscilloscope;
    follow ({ scope.viewMode, scope.gain }, [this] { showViewSettings(); });
    follow ({ scope.showSidechain, scope.frozen }, [this, &scope] {
        oscilloscope.showLayer (OscilloscopeLayer::Sidechain, scope.showSidechain.value);
        oscilloscope.isFrozen = scope.frozen.value;
        oscilloscope.repaint();
    });
}

void OscilloscopeModrixWaveUi::addControls()
{
    using Rounded = Corners::Target;

    // In the order of the view mode's values, as a button's position here is the value it sets: 0
    // for Left up to 3 for Right. The rounding gives the joined row its outer corners.
    constexpr std::pair<const char*, Rounded> viewModes[] = { { "Left", Rounded::Left },
                                                              { "Both", Rounded::None },
                                                              { "Split", Rounded::None },
                                                              { "Right", Rounded::Right } };

    const auto& texts = Texts::getInstance();
    const ModrixControlFactory factory { *this, context, { owner.modrixId } };
    auto& scope = state.oscilloscope;

    AttachLayout layout (*this, 104);
    // Sits in the 38 pixels that the constructor kept free of the wave area.
    triggerRow =
        &add<ModrixTriggerLfoUi> (Placement::topLeft (24, getHeight() - 38), context, section,
                                  owner.band, ModrixTriggerLfoUi::LinkToggle::Without);
    factory.magnifierSlider (layout.afterGap().placeRight (90), scope.gain,
                             texts.tremloxOscilloscopeGain);

    // A wider gap from here on sets the groups apart. The view buttons are placed without one, so
    // they touch.
    layout.gap = 20;
    layout.afterGap();
    auto index = 0;

    for (const auto& [text, rounded] : viewModes)
    {
        auto& button = factory.setButton (layout.placeRight (54), scope.viewMode, index++, text,
                                          texts.tremloxOscilloscopeShowViewMode);
        button.back->setStyle (ui.styles.oscilloscopeButtonBackStyle (rounded));
        button.caption->setStyle (ui.styles.oscilloscopeChannelLabelStyle (factory.band));
    }

    factory.boolOption (layout.afterGap().placeRight (88), scope.showSidechain, "Show SC",
                        texts.tremloxVolumeShowSidechain, Look::largeFont);
    factory.boolOption (layout.afterGap().placeRight (74), scope.frozen, "Freeze",
                        texts.tremloxOscilloscopeFreeze, Look::largeFont);
}

void OscilloscopeModrixWaveUi::setUpLayers()
{
    const auto& colours = ui.styles.colours;

    // This display shows the module's output and, on request, the sidechain, so the other two
    // layers are turned off.
    oscilloscope.showLayer (OscilloscopeLayer::Input, false);
    oscilloscope.showLayer (OscilloscopeLayer::EnvelopeInput, false);

    oscilloscope.getLayer (OscilloscopeLayer::Output).style = {
        { Style::colour.normal, colours.accentTranslucent },
        { Style::frozenColour, colours.accentBlueTinted },
        { Style::drawLineWhenClear, true },
        { Style::drawClipping, true },
        { Style::clippingColour, colours.red },
    };
    oscilloscope.getLayer (OscilloscopeLayer::Sidechain).style = {
        { Style::colour.normal, colours.paleGreyTranslucent },
        { Style::frozenColour, colours.paleGreyBlueTinted },
        { Style::drawLineWhenClear, true },
    };
}

/** A frozen picture would not match its axis, or its band, any more. */
void OscilloscopeModrixWaveUi::thawWhenTheSignalChanges()
{
    auto& scope = state.oscilloscope;
    auto& split = scope.split;
    // One flag freezes the whole module, so a change in any band's timing below clears it,
    // whichever band is shown.
    const auto thaw = [&scope] { scope.frozen.setValue (false); };

    follow ({ split.lowFrequencyParameter, split.highFrequencyParameter, split.lowSlope,
              split.highSlope, split.selectedBand, split.soloSelectedBand },
            thaw);

    for (auto& band : scope.bands)
    {
        auto& timing = band.oscilloscope.lfo;
        follow ({ timing.timingMode, timing.triggerMode, timing.triggerSource, timing.length,
                  timing.speed, timing.pitchOffset },
                thaw);
    }
}

// Turns the view mode and gain into the oscilloscope's settings, and the same geometry into
// fractions for the grid. The two must agree, or the scale would be beside the picture.
void OscilloscopeModrixWaveUi::showViewSettings()
{
    using ViewMode = OscilloscopeModrixViewMode;
    using Mode = OscilloscopeView::Mode;

    const auto mode = state.oscilloscope.viewMode.value;
    // From -12 dB at 0 to +36 dB at 1; a value of 0.25 gives 0 dB.
    const auto gainDecibels = 48 * state.oscilloscope.gain.getLimitedValue() - 12;
    // Half the height of one channel in the split view, with a small margin. At a height of 200 it
    // is 48, so the centres are at 48 and 151 and the channels end at 96 and begin again at 103.
    const auto height = float (oscilloscope.getHeight()), quarter = height / 4 - 2;

    oscilloscope.drawsLeft = mode != ViewMode::Right;
    oscilloscope.drawsRight = mode != ViewMode::Left;
    oscilloscope.mode = mode == ViewMode::Both ? Mode::Overlaid : Mode::Split;
    // Counts 6 dB as a doubling, like the scale: -12 dB gives 0.25 and +36 dB gives 64.
    oscilloscope.gain = std::exp2 (gainDecibels / 6);
    oscilloscope.split = { quarter, height - quarter - 1, quarter };

    if (mode == ViewMode::Split)
        channelCentres = { oscilloscope.split.upperCentre / height,
                           oscilloscope.split.lowerCentre / height };
    else
        channelCentres = { 0.5f };

    // At a height of 200 this is 0.24 for a split channel and 0.495 for one that has the display
    // to itself.
    channelHalfHeight = (mode == ViewMode::Split ? quarter : height / 2 - 1) / height;

    // Needs the centres and the half height from above, and has to run before the grid is
    // repainted.
    makeScale (gainDecibels);
    oscilloscope.repaint();
    waveControl.grid.repaint();
}

/** The marks stay at multiples of 6 dB: they move with the gain, until the next ones take over. */
void OscilloscopeModrixWaveUi::makeScale (float gainDecibels)
{
    // Steps of 6 dB on either side of silence, from the top down, which is also the order of the
    // labels.
    constexpr float amplitudes[] = { -1, -0.5f, -0.25f, -0.125f, 0, 0.125f, 0.25f, 0.5f, 1 };

    // The gain is divided into whole steps, which change the labels' numbers, and a rest, which
    // moves the marks. At +9 dB the steps are 2 and the stretch is 0.71, so the outermost mark
    // lies at 0.71 and reads -12.
    const auto octaves = std::round (gainDecibels / 6);
    const auto stretch = std::exp2 (gainDecibels / 6 - octaves);
    // The innermost marks come as near as 0.088, which is 0.125 times the smallest stretch. They
    // pass the limit of 0.08, but are dropped at 0.1, where the display is lower and the labels
    // have less room.
    const auto nearest = sharesPanel ? 0.1f : 0.08f; // to the centre's label

    juce::StringArray labels;
    std::vector<float> labelPlaces;
    gridLines.clear();

    for (const auto centre : channelCentres)
    {
        for (const auto amplitude : amplitudes)
        {
            auto place = amplitude * stretch;

            if (amplitude != 0 && (std::abs (place) < nearest || std::abs (place) > 1))
                continue;

            // ilogb() gives the power of two and ignores the sign, so 0.5 and -0.5 are both -1, or
            // -6 dB before the gain's steps are taken off. Zero has no such number and gets the
            // infinity sign.
            labels.add (amplitude == 0
                            ? juce::String::fromUTF8 (minusInfinitySymbol)
                            : juce::String (6 * (std::ilogb (amplitude) - int (octaves))));
            // Stored before the place is adjusted for its label, so the line stays at the exact
            // level even where the label moves.
            gridLines.push_back (centre + channelHalfHeight * place);

            // Where two channels meet, their labels keep clear of each other
            if (std::abs (place) > 0.98f && (centre - 0.5f) * place < 0)
                place = place > 0 ? 0.99f : -0.98f;

            labelPlaces.push_back (centre + channelHalfHeight * place);
        }

        // The channel's own edges are lines too, but have no label.
        gridLines.insert (gridLines.end(),
                          { centre - channelHalfHeight, centre + channelHalfHeight });
    }

    // There is a first label whatever the gain, since the mark for silence is never skipped.
    labels.getReference (0) << "\n[dB]";
    yLabels.setLabels (labels, std::move (labelPlaces));
}

void OscilloscopeModrixWaveUi::paintGrid (const WaveGrid& grid, juce::Graphics& g) const
{
    const auto height = float (oscilloscope.getHeight());

    // Drawn for each channel by itself, which leaves the space between two split channels free of
    // columns. The fractions become pixels here, while the horizontal lines are passed on as
    // fractions.
    const auto drawColumns = [&] (juce::Colour colour, int numCells) {
        g.setColour (colour);

        for (const auto centre : channelCentres)
            grid.drawVerticalLines (g, numCells, (centre - channelHalfHeight) * height,
                                    (centre + channelHalfHeight) * height);
    };

    drawColumns (grid.look().get (Style::wideVertical), 4);
    drawColumns (grid.look().get (Style::medium), 16);

    for (const auto line : gridLines)
        grid.drawHorizontalLineAt (g, line);
}
