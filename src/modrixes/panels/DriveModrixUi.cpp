/*
 * Lays out the controls of one band of the drive around a display of its transfer curve. The
 * display follows the settings that decide whether the curves do anything, and showDriveActivity()
 * then updates both the display and the text of the drive slider.
 */
#include "drive/DriveStage.h"
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"
#include "panels/displays/DriveTransferCurveDisplay.h"

namespace
{
/** A drive of 0 is "Off" only if nothing else keeps the curves at work. */
void showDriveActivity (const DriveModrixBandState& band, SectionSlider& slider,
                        DriveTransferCurveDisplay& display)
{
    // Each setting read in this function also has to be in the list that the display follows in
    // createControls(), or the text and the display would go stale.
    const auto& wave = band.drive.lfo.wave;
    const auto& points = wave.getPoints();

    // An input gain of 0.5 is the neutral one, and push counts only in styles that use it. With a
    // grip of 0.2, for instance, a drive of 0 reads as a percentage and the display stays active.
    const auto isAlwaysOn = band.inputGain.value != 0.5f || band.grip.value > 0 ||
                            (usesPush (band.style.value) && band.push.value > 0) ||
                            wave.isNotFlat() || band.drive.envelopeFollower.active.value;

    // If this gets as far as the points, the wave is flat and its first point gives the level of
    // the whole wave, with -1 as the bottom. A flat wave at 0 thus keeps the display active, while
    // one at -1 turns it off. The test for an empty list has to come before front().
    display.isActive = isAlwaysOn || points.empty() || points.front()->y > -1;
    slider.valueLabel->setText (
        LabelText::ofNormalised (isAlwaysOn ? percentToText : percentOrOffToText));
}

struct DriveModrixUi : ModrixUi
{
    explicit DriveModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Drive, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& drive = state.drive.bands[band];

        // The slider is kept by reference because the display's callback changes its label later.
        auto& slider = addBandControl (layout.placeRight (sectionWidth), drive.drive, percentToText,
                                       texts.tremloxDriveSectionDrive, Look::roundedLeft);
        add.verticalSlider (layout.placeRight (50), drive.grip, "Grip", texts.tremloxDriveGrip,
                            Look::light | Look::square);
        add.verticalSlider (layout.placeRight (50), drive.push, "Push", texts.tremloxDrivePush,
                            Look::light | Look::roundedRight)
            .activeWhile ({ drive.style }, [&drive] { return usesPush (drive.style.value); });

        // The counts follow the order of the styles: three clip, two square, two rectify and five
        // fold the wave, which makes twelve.
        groupValues (add.menu (layout.afterGap().placeRight (138, controlRowHeight), drive.style,
                               "Style", texts.tremloxDriveStyle),
                     { { 3, "CLIP" }, { 2, "SQUARE" }, { 2, "RECTIFY" }, { 5, "WAVEFOLDING" } });
        add.horizontalSlider (layout.afterGap().placeBelow().withWidth (64), drive.accent, "Accent",
                              texts.tremloxDriveAccent);
        add.horizontalSlider (layout.afterGap().placeRight (64), drive.tone, "Tone",
                              texts.tremloxDriveTone, Look::barFromCentre);

        add.verticalSlider (layout.afterGap().placeRightAtTop (50), drive.inputGain, "Input",
                            texts.tremloxDriveInputGain, Look::light | Look::roundedLeft);
        auto& display = add.parent.add<DriveTransferCurveDisplay> (
            layout.placeRight (102), drive, context.sharedObjects,
            ui.styles.driveTransferCurveStyle (add.band));
        display.setTip (texts.tremloxDriveTransferCurve.value());
        // The output gain isn't among the followed settings, since it has no say in whether the
        // drive is at work.
        add.verticalSlider (layout.placeRight (50), drive.outputGain, "Output",
                            texts.tremloxDriveOutputGain, Look::light | Look::roundedRight);

        // The display was added after the slider, and so is deleted before it
        display.follow (
            { drive.style, drive.inputGain, drive.grip, drive.push,
              drive.drive.envelopeFollower.active, drive.drive.lfo.wave },
            [&drive, &slider, &display] { showDriveActivity (drive, slider, display); });
    }
};
} // namespace

std::unique_ptr<ModrixUi> createDriveUi (const ModrixUiContext& context)
{
    return std::make_unique<DriveModrixUi> (context);
}
