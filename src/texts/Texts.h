/*
 * Keeps the texts that the user sees as data members, so that code names a text by a C++
 * identifier and the wording stays in the text file. Each member hands *this and its id to the
 * TextEntry constructor, which ties it to the TextManager base. That base is built before the
 * members, so the reference is usable by then. The constructor body runs after the members exist
 * and loads the texts, which reach the entries by id. Callers go through getInstance() and ask an
 * entry for value(), or for format() if it lists placeholders.
 */
#pragma once

#include "texts/TextManager.h"

/** Every text that the user sees, by the id that it has in assets/texts.txt. */
struct Texts : TextManager
{
    /** The table of all plug-in instances. Its first user loads the embedded texts. */
    static Texts& getInstance();

    // General
    TextEntry emptyText { *this, "emptyText" };
    // The string is the key in the text file, and the member name matters only to the compiler.
    // Nothing ties the two together, so a rename has to change the member, the string and the id
    // in assets/texts.txt. If the string alone changes, the code still compiles, but the entry
    // asks for an id that the file does not have.
    TextEntry ctrlClickFor0 { *this, "ctrlClickFor0" };
    // A variant is a full entry with its own id, not an override of the one above. Where the
    // wording is shared, the text file can pull it in with {@ctrlClickFor0} instead of a copy.
    TextEntry ctrlClickFor0Cpu { *this, "ctrlClickFor0Cpu" };
    // value() returns a juce::String by value. A component that stored the result keeps the old
    // wording after reload() or setSource(), so code that must follow a new load has to ask again.
    TextEntry bypass { *this, "bypass" };

    // Main menu
    TextEntry mainMenuButton { *this, "mainMenuButton" };
    TextEntry mainMenuShowLegacyPresetsHint { *this, "mainMenuShowLegacyPresetsHint" };
    TextEntry mainMenuMidiTriggerOptions { *this, "mainMenuMidiTriggerOptions" };
    // The 6 in this id is part of a key, not a figure that the code reads. The user sees what the
    // text file says, so a change of the latency needs a change of the wording there, while the id
    // may stay.
    TextEntry mainMenuTriggerSmoothing6msLatency { *this, "mainMenuTriggerSmoothing6msLatency" };
    TextEntry mainMenuTriggerSmoothingUpTo6msLatency { *this,
                                                       "mainMenuTriggerSmoothingUpTo6msLatency" };
    // The hint is looked up on its own and does not follow from the entry above. The braces hold
    // the same constructor arguments as in the one-line entries; only the line break differs.
    TextEntry mainMenuTriggerSmoothingUpTo6msLatencyHint {
        *this, "mainMenuTriggerSmoothingUpTo6msLatencyHint"
    };
    // Tremlox is part of the id here, and there is no entry without it. A lookup does not drop the
    // suffix and try again, so the text file needs the full id.
    TextEntry mainMenuAlways16SamplesTremlox { *this, "mainMenuAlways16SamplesTremlox" };
    TextEntry mainMenuAlways16SamplesHintTremlox { *this, "mainMenuAlways16SamplesHintTremlox" };
    TextEntry mainMenuOpenWebTutorials { *this, "mainMenuOpenWebTutorials" };

    // Help
    TextEntry helpButton { *this, "helpButton" };
    // Title and body are two entries, each with its own lock. Two value() calls are therefore not
    // one atomic step: if the texts are loaded again in between, an old title can meet a new body.
    TextEntry helpDialogTitleTremlox { *this, "helpDialogTitleTremlox" };
    // Long texts span several body lines in the file. "Turn the knob." and "Then listen." on two
    // lines become "Turn the knob. Then listen."; a \n at the end of the first line gives a line
    // break instead, without an extra space.
    TextEntry helpDialogTextTremlox { *this, "helpDialogTextTremlox" };

    // Mix and polyphony
    TextEntry dryWetMix { *this, "dryWetMix" };
    // The three mix texts are chosen by the member that the calling code names. No suffix is added
    // or removed at run time, so code that needs another wording has to name another member.
    TextEntry dryWetMixTremlox { *this, "dryWetMixTremlox" };
    TextEntry dryFullWetMixTremlox { *this, "dryFullWetMixTremlox" };
    // It declares no placeholder, so the caller has no agreed way to insert a number. To show one,
    // add the name here, put it in braces in the text file and change the call from value() to
    // format().
    TextEntry maxPolyphonyReached { *this, "maxPolyphonyReached" };

    // Presets and library
    TextEntry loadPreviousPreset { *this, "loadPreviousPreset" };
    // Other texts can include this one as {@loadNextPreset}. A new wording then reaches them as
    // well, so search the text file for references before changing it.
    TextEntry loadNextPreset { *this, "loadNextPreset" };
    TextEntry loadPresetSuccess { *this, "loadPresetSuccess" };
    TextEntry loadPresetFailedNewerVersion { *this, "loadPresetFailedNewerVersion" };
    TextEntry presetAlreadyKnown { *this, "presetAlreadyKnown" };
    TextEntry presetSaved { *this, "presetSaved" };
    TextEntry presetLike { *this, "presetLike" };
    TextEntry presetMenu { *this, "presetMenu" };
    TextEntry forMorePresets { *this, "forMorePresets" };
    TextEntry sync { *this, "sync" };
    TextEntry syncMessageOtherInstance { *this, "syncMessageOtherInstance" };
    TextEntry deletePresetTitle { *this, "deletePresetTitle" };
    // If the file says "Delete {presetName}?", format() with presetName set to "Warm" gives
    // "Delete Warm?". value() returns the text with {presetName} still in it, so this entry has to
    // be read through format().
    TextEntry deletePresetQuestion { *this, "deletePresetQuestion", { "presetName" } };
    TextEntry deletePresetHint { *this, "deletePresetHint" };
    TextEntry toggleLibrary { *this, "toggleLibrary" };
    // Each of the three packs has a name and a teaser, whose id is that of the pack plus "Teaser".
    // Nothing derives one from the other, so a new pack needs two entries here and two texts in
    // the file.
    TextEntry libraryShowcasePresetsPack { *this, "libraryShowcasePresetsPack" };
    TextEntry libraryShowcasePresetsPackTeaser { *this, "libraryShowcasePresetsPackTeaser" };
    TextEntry libraryAllPresetsPack { *this, "libraryAllPresetsPack" };
    TextEntry libraryAllPresetsPackTeaser { *this, "libraryAllPresetsPackTeaser" };
    TextEntry libraryMyPresetsPack { *this, "libraryMyPresetsPack" };
    TextEntry libraryMyPresetsPackTeaser { *this, "libraryMyPresetsPackTeaser" };
    TextEntry libraryLikedFilterButton { *this, "libraryLikedFilterButton" };
    TextEntry libraryRenamePresetDialogTitle { *this, "libraryRenamePresetDialogTitle" };
    TextEntry libraryRenamePresetDialogText { *this, "libraryRenamePresetDialogText" };

    // Audio triggering
    TextEntry audioTriggeringConfigure { *this, "audioTriggeringConfigure" };
    // More sidechain texts stand under other ids: two among the envelope follower entries, one in
    // the volume module and two among the notifications. A change of the term has to visit them
    // all.
    TextEntry audioTriggeringUseSidechain { *this, "audioTriggeringUseSidechain" };
    TextEntry audioTriggeringAlgorithm { *this, "audioTriggeringAlgorithm" };
    TextEntry audioTriggeringDelay { *this, "audioTriggeringDelay" };
    TextEntry audioTriggeringSolo { *this, "audioTriggeringSolo" };
    TextEntry audioTriggeringFilter { *this, "audioTriggeringFilter" };
    TextEntry audioTriggeringThreshold { *this, "audioTriggeringThreshold" };
    TextEntry audioTriggeringDetail { *this, "audioTriggeringDetail" };
    TextEntry audioTriggeringMidiOut { *this, "audioTriggeringMidiOut" };

    // Preset files
    TextEntry fxpLoadDialogTitle { *this, "fxpLoadDialogTitle" };
    TextEntry fxpSaveDialogTitle { *this, "fxpSaveDialogTitle" };
    // The placeholder is called path here, but file, directory or folder in other entries about
    // places on disk. The argument key has to match the entry in use, including its case: with the
    // key "file", the user would still read {path}.
    TextEntry fxpLoadFileNotAccessible { *this, "fxpLoadFileNotAccessible", { "path" } };
    TextEntry fxpSaveCannotCreateFile { *this, "fxpSaveCannotCreateFile", { "path" } };

    // OpenGL question
    TextEntry openGlTitle { *this, "openGlTitle" };
    TextEntry openGlQuestion { *this, "openGlQuestion" };
    // format() is const and returns a new string, so a running countdown has to call it again for
    // each new number. Arguments are strings: the number 9 goes in as juce::String (9).
    TextEntry openGlCountdown { *this, "openGlCountdown", { "countdown" } };
    TextEntry openGlButtonYes { *this, "openGlButtonYes" };
    TextEntry openGlButtonNo { *this, "openGlButtonNo" };
    // The outcomes take no arguments, so value() is enough for them, unlike the countdown above.
    TextEntry openGlTimeout { *this, "openGlTimeout" };
    TextEntry openGlActivated { *this, "openGlActivated" };

    // Preset name dialog
    TextEntry dialogSetPresetNameTitle { *this, "dialogSetPresetNameTitle" };
    TextEntry dialogSetPresetNamePrompt { *this, "dialogSetPresetNamePrompt" };
    TextEntry dialogSetPresetNameHint { *this, "dialogSetPresetNameHint" };
    TextEntry dialogSetPresetAuthorPrompt { *this, "dialogSetPresetAuthorPrompt" };

    // MIDI setup dialog
    TextEntry dialogMidiSetupTitle { *this, "dialogMidiSetupTitle" };
    // Title and prompt exist in a plain and an Extended form, the info text only as Extended. The
    // labels for device, channel, octave and note have a single form, so a change to them shows
    // wherever either form of the dialog uses them.
    TextEntry dialogMidiSetupExtendedTitle { *this, "dialogMidiSetupExtendedTitle" };
    TextEntry dialogMidiSetupPrompt { *this, "dialogMidiSetupPrompt" };
    TextEntry dialogMidiSetupExtendedPrompt { *this, "dialogMidiSetupExtendedPrompt" };
    TextEntry dialogMidiSetupExtendedInfo { *this, "dialogMidiSetupExtendedInfo" };
    // This one takes no arguments. tremloxDialogMidiSetupLinkBox further down is a different entry
    // that needs modrixNames, so the two cannot be swapped without changing the call.
    TextEntry dialogMidiSetupLinkBox { *this, "dialogMidiSetupLinkBox" };
    TextEntry dialogMidiSetupDevice { *this, "dialogMidiSetupDevice" };
    TextEntry dialogMidiSetupChannel { *this, "dialogMidiSetupChannel" };
    TextEntry dialogMidiSetupOctave { *this, "dialogMidiSetupOctave" };
    TextEntry dialogMidiSetupNote { *this, "dialogMidiSetupNote" };

    // Website dialog
    TextEntry dialogVisitWebsiteTitleTolvane { *this, "dialogVisitWebsiteTitleTolvane" };
    TextEntry dialogVisitWebsiteTitleTremlox { *this, "dialogVisitWebsiteTitleTremlox" };
    // The two titles above share this prompt. The address comes from the caller as {url}, so the
    // text file does not have to hold one address for each title.
    TextEntry dialogVisitWebsitePrompt { *this, "dialogVisitWebsitePrompt", { "url" } };

    // Download dialog
    TextEntry downloadFilesDialogTitle { *this, "downloadFilesDialogTitle" };
    // Question and hint carry the suffix Tremlox, while the dialog's title and buttons do not.
    // Wording that is specific to Tremlox belongs in the suffixed texts, so that the others can
    // stay general.
    TextEntry downloadFilesDialogQuestionTremlox { *this, "downloadFilesDialogQuestionTremlox" };
    TextEntry downloadFilesDialogHintTremlox { *this, "downloadFilesDialogHintTremlox" };
    TextEntry downloadFilesDialogButtonCancel { *this, "downloadFilesDialogButtonCancel" };
    TextEntry downloadFilesDialogButtonDownload { *this, "downloadFilesDialogButtonDownload" };
    // After the question come two sets of title, message, hint and button, one for Cancelled and
    // one for Confirmed. Their ids are not quite parallel: the hint has no suffix here, but it is
    // downloadFilesConfirmedHintTremlox in the other set. Do not derive one id from the other by
    // swapping the word.
    TextEntry downloadFilesCancelledTitle { *this, "downloadFilesCancelledTitle" };
    TextEntry downloadFilesCancelledMessageTremlox { *this,
                                                     "downloadFilesCancelledMessageTremlox" };
    TextEntry downloadFilesCancelledHint { *this, "downloadFilesCancelledHint" };
    TextEntry downloadFilesCancelledButton { *this, "downloadFilesCancelledButton" };
    TextEntry downloadFilesConfirmedTitle { *this, "downloadFilesConfirmedTitle" };
    TextEntry downloadFilesConfirmedMessageTremlox { *this,
                                                     "downloadFilesConfirmedMessageTremlox" };
    TextEntry downloadFilesConfirmedHintTremlox { *this, "downloadFilesConfirmedHintTremlox" };
    TextEntry downloadFilesConfirmedButton { *this, "downloadFilesConfirmedButton" };

    // Errors
    TextEntry errorMidiOpenDeviceFailed { *this, "errorMidiOpenDeviceFailed" };
    TextEntry errorPresetFailedToLoadHeadline { *this, "errorPresetFailedToLoadHeadline" };
    TextEntry errorPresetFailedToLoadDefault { *this, "errorPresetFailedToLoadDefault" };
    TextEntry errorPresetFailedToLoadBinaryData { *this, "errorPresetFailedToLoadBinaryData" };
    TextEntry errorPresetMissing { *this, "errorPresetMissing" };
    // The caller supplies the name that was looked for. Without that argument the message would
    // show {name} itself, which is the first thing to check when braces turn up on screen.
    TextEntry errorPresetAuthorNotFound { *this, "errorPresetAuthorNotFound", { "name" } };
    // It needs both arguments. A caller that has no similar name to offer should use
    // errorPresetAuthorNotFound, which takes just the name; here the gap would be shown as
    // {similarName}.
    TextEntry errorPresetAuthorNotFoundSuggestion { *this,
                                                    "errorPresetAuthorNotFoundSuggestion",
                                                    { "name", "similarName" } };
    TextEntry errorInternetNoConnection { *this, "errorInternetNoConnection" };
    TextEntry errorInternetConnectionTimeout { *this, "errorInternetConnectionTimeout" };
    TextEntry errorInternetConnectionBroken { *this, "errorInternetConnectionBroken" };
    TextEntry errorInternetProtocolError { *this, "errorInternetProtocolError" };
    // A member cannot start with a digit or be looked up by a number, so the 404 is fixed in the
    // name. Code that handles status codes has to map them to these members itself.
    TextEntry errorInternet404 { *this, "errorInternet404" };
    // Of the texts about the internet, this is the one with a placeholder. The others can be shown
    // through value(), so code that treats them alike has to give this one its own path through
    // format().
    TextEntry errorInternetServerError { *this, "errorInternetServerError", { "serverResponse" } };
    TextEntry errorInternetUnknownError { *this, "errorInternetUnknownError" };
    // The third constructor argument is a juce::StringArray made from the inner braces, here with
    // one name. The name is written bare in the code and in braces in the text file: "directory"
    // becomes {directory}.
    TextEntry errorCouldNotCreateDirectory { *this,
                                             "errorCouldNotCreateDirectory",
                                             { "directory" } };
    TextEntry errorCouldNotCreateFile { *this, "errorCouldNotCreateFile", { "file" } };
    // Placeholder names belong to their entry, so file can be used here and in the entry above
    // without a clash. Each call of format() brings its own arguments.
    TextEntry errorLibraryDamaged { *this, "errorLibraryDamaged", { "file" } };

    // Wave editor
    TextEntry waveZoomEditor { *this, "waveZoomEditor" };
    TextEntry waveToggleNoteGrid { *this, "waveToggleNoteGrid" };
    TextEntry waveMoveLeft { *this, "waveMoveLeft" };
    TextEntry waveMoveRight { *this, "waveMoveRight" };
    TextEntry waveFlat { *this, "waveFlat" };
    TextEntry waveSine { *this, "waveSine" };
    // Despite the similar ids, waveSine and waveSineCurve are independent texts. A wrong member
    // compiles without a warning, because both have the same type, so check the id when a tooltip
    // shows the wrong shape.
    TextEntry waveSineCurve { *this, "waveSineCurve" };
    TextEntry waveSaw { *this, "waveSaw" };
    TextEntry waveSquare { *this, "waveSquare" };
    TextEntry waveTriangle { *this, "waveTriangle" };
    TextEntry waveRandom { *this, "waveRandom" };
    TextEntry waveDoublePattern { *this, "waveDoublePattern" };
    TextEntry waveEgLinear { *this, "waveEgLinear" };
    TextEntry waveEgExponential { *this, "waveEgExponential" };
    TextEntry waveDeletePoints { *this, "waveDeletePoints" };
    TextEntry waveSnap { *this, "waveSnap" };
    TextEntry waveUndo { *this, "waveUndo" };
    TextEntry waveRedo { *this, "waveRedo" };
    TextEntry waveMore { *this, "waveMore" };
    // The three pens have one text each. Another pen needs its own entry here, as no general pen
    // text exists that could stand in for it.
    TextEntry wavePenLine { *this, "wavePenLine" };
    TextEntry wavePenTriangle { *this, "wavePenTriangle" };
    TextEntry wavePenDucking { *this, "wavePenDucking" };
    TextEntry waveSelection { *this, "waveSelection" };
    TextEntry waveClearSelection { *this, "waveClearSelection" };
    TextEntry waveMoveResizeSelection { *this, "waveMoveResizeSelection" };
    TextEntry wavePointButton { *this, "wavePointButton" };
    // waveTip is also the name of a placeholder further down, in tremloxWaveButtonFactory. In the
    // text file, {@waveTip} inserts this text when the file is resolved, while {waveTip} waits for
    // an argument from the code.
    TextEntry waveTip { *this, "waveTip" };
    // The action is inserted as plain text and read by the user like the rest of the sentence. If
    // its wording is to be edited in the text file too, the caller has to take it from an entry
    // instead of writing it in the code.
    TextEntry wavePatternTooManyPoints { *this, "wavePatternTooManyPoints", { "action" } };
    TextEntry waveCopyConfirm { *this, "waveCopyConfirm" };
    TextEntry wavePasteConfirm { *this, "wavePasteConfirm" };
    // The limit is passed in by the caller, so the text does not repeat a number that the code
    // defines. If the limit changes, the message follows without an edit of the text file.
    TextEntry waveTooManyPoints { *this, "waveTooManyPoints", { "maxPoints" } };
    // Arguments are found by name, so the order here, in the call and in the text may differ.
    // "{yLabel}: {yValue} at {xValue}" with yLabel "Volume", xValue "1/4" and yValue "50 %" gives
    // "Volume: 50 % at 1/4".
    TextEntry wavePosition { *this, "wavePosition", { "yLabel", "xValue", "yValue" } };
    TextEntry oneShotEndSlider { *this, "oneShotEndSlider" };

    // LFO controls
    TextEntry lfoLength { *this, "lfoLength" };
    // Several LFO texts have a twin with the suffix Oscilloscope: length, both speeds, pitch
    // offset and the sync, MIDI and audio buttons. The calling code has to choose the twin; the
    // plain entry does not switch by itself.
    TextEntry lfoLengthOscilloscope { *this, "lfoLengthOscilloscope" };
    TextEntry lfoLengthWithoutPitch { *this, "lfoLengthWithoutPitch" };
    // Frequency and period are two texts for speed, each with its Oscilloscope twin. A change to
    // one of the four usually means checking the other three.
    TextEntry lfoSpeedFrequency { *this, "lfoSpeedFrequency" };
    TextEntry lfoSpeedFrequencyOscilloscope { *this, "lfoSpeedFrequencyOscilloscope" };
    TextEntry lfoSpeedPeriod { *this, "lfoSpeedPeriod" };
    TextEntry lfoSpeedPeriodOscilloscope { *this, "lfoSpeedPeriodOscilloscope" };
    TextEntry lfoPitchOffset { *this, "lfoPitchOffset" };
    TextEntry lfoPitchOffsetOscilloscope { *this, "lfoPitchOffsetOscilloscope" };
    TextEntry lfoSyncButton { *this, "lfoSyncButton" };
    TextEntry lfoSyncButtonOscilloscope { *this, "lfoSyncButtonOscilloscope" };
    TextEntry lfoMidiButton { *this, "lfoMidiButton" };
    TextEntry lfoMidiButtonOscilloscope { *this, "lfoMidiButtonOscilloscope" };
    TextEntry lfoAudioButton { *this, "lfoAudioButton" };
    TextEntry lfoAudioButtonOscilloscope { *this, "lfoAudioButtonOscilloscope" };
    TextEntry lfoMidiSetupButtonTremlox { *this, "lfoMidiSetupButtonTremlox" };
    // The loop button has three texts. The Oscilloscope twin belongs to the id with Tremlox, not
    // to the plain one, so there is no lfoLoopButtonOscilloscope to ask for.
    TextEntry lfoLoopButton { *this, "lfoLoopButton" };
    TextEntry lfoLoopButtonTremlox { *this, "lfoLoopButtonTremlox" };
    TextEntry lfoLoopButtonTremloxOscilloscope { *this, "lfoLoopButtonTremloxOscilloscope" };
    TextEntry lfoSmoothing { *this, "lfoSmoothing" };
    // The caller has to pass sectionSpace even when there is nothing to insert, since a missing
    // key leaves {sectionSpace} visible in the text. value() is not enough for this entry for the
    // same reason.
    TextEntry lfoLinkSettingsTremlox { *this, "lfoLinkSettingsTremlox", { "sectionSpace" } };

    // Envelope follower
    TextEntry envelopeFollowerThreshold { *this, "envelopeFollowerThreshold" };
    // From here to PitchFormant there is one threshold text for each of 18 targets, and the Amount
    // entries below repeat the same 18 endings in the same order. A new target therefore needs two
    // entries, and keeping the order makes a missing one easy to spot.
    TextEntry envelopeFollowerThresholdTremloxCrushBits {
        *this, "envelopeFollowerThresholdTremloxCrushBits"
    };
    TextEntry envelopeFollowerThresholdTremloxCrushDecimate {
        *this, "envelopeFollowerThresholdTremloxCrushDecimate"
    };
    TextEntry envelopeFollowerThresholdTremloxDrive { *this,
                                                      "envelopeFollowerThresholdTremloxDrive" };
    TextEntry envelopeFollowerThresholdTremloxCompressor {
        *this, "envelopeFollowerThresholdTremloxCompressor"
    };
    TextEntry envelopeFollowerThresholdTremloxFilterCutoff {
        *this, "envelopeFollowerThresholdTremloxFilterCutoff"
    };
    TextEntry envelopeFollowerThresholdTremloxFilterResonance {
        *this, "envelopeFollowerThresholdTremloxFilterResonance"
    };
    TextEntry envelopeFollowerThresholdTremloxLiquidCenter {
        *this, "envelopeFollowerThresholdTremloxLiquidCenter"
    };
    TextEntry envelopeFollowerThresholdTremloxLiquidFeedback {
        *this, "envelopeFollowerThresholdTremloxLiquidFeedback"
    };
    TextEntry envelopeFollowerThresholdTremloxNoiseVolume {
        *this, "envelopeFollowerThresholdTremloxNoiseVolume"
    };
    TextEntry envelopeFollowerThresholdTremloxNoisePitch {
        *this, "envelopeFollowerThresholdTremloxNoisePitch"
    };
    TextEntry envelopeFollowerThresholdTremloxPan { *this, "envelopeFollowerThresholdTremloxPan" };
    TextEntry envelopeFollowerThresholdTremloxWidth { *this,
                                                      "envelopeFollowerThresholdTremloxWidth" };
    // The reverb targets end in ReverbSend and ReverbVolume, but the section labels of that module
    // are called tremloxReverbSectionIn and tremloxReverbSectionOut. Search for both spellings
    // when working on them.
    TextEntry envelopeFollowerThresholdTremloxReverbSend {
        *this, "envelopeFollowerThresholdTremloxReverbSend"
    };
    TextEntry envelopeFollowerThresholdTremloxReverbVolume {
        *this, "envelopeFollowerThresholdTremloxReverbVolume"
    };
    // The doubled word is intended as module plus target: ShiftShift stands beside ShiftFeedback,
    // as PitchPitch stands beside PitchFormant. Shortening it would break the match with the id in
    // the text file.
    TextEntry envelopeFollowerThresholdTremloxShiftShift {
        *this, "envelopeFollowerThresholdTremloxShiftShift"
    };
    TextEntry envelopeFollowerThresholdTremloxShiftFeedback {
        *this, "envelopeFollowerThresholdTremloxShiftFeedback"
    };
    TextEntry envelopeFollowerThresholdTremloxPitchPitch {
        *this, "envelopeFollowerThresholdTremloxPitchPitch"
    };
    TextEntry envelopeFollowerThresholdTremloxPitchFormant {
        *this, "envelopeFollowerThresholdTremloxPitchFormant"
    };
    // The Amount texts start here. Unlike the thresholds, they have no general entry without a
    // target, so code for an unlisted target finds nothing to fall back on in this group.
    TextEntry envelopeFollowerAmountTremloxCrushBits { *this,
                                                       "envelopeFollowerAmountTremloxCrushBits" };
    TextEntry envelopeFollowerAmountTremloxCrushDecimate {
        *this, "envelopeFollowerAmountTremloxCrushDecimate"
    };
    TextEntry envelopeFollowerAmountTremloxDrive { *this, "envelopeFollowerAmountTremloxDrive" };
    TextEntry envelopeFollowerAmountTremloxCompressor { *this,
                                                        "envelopeFollowerAmountTremloxCompressor" };
    TextEntry envelopeFollowerAmountTremloxFilterCutoff {
        *this, "envelopeFollowerAmountTremloxFilterCutoff"
    };
    TextEntry envelopeFollowerAmountTremloxFilterResonance {
        *this, "envelopeFollowerAmountTremloxFilterResonance"
    };
    TextEntry envelopeFollowerAmountTremloxLiquidCenter {
        *this, "envelopeFollowerAmountTremloxLiquidCenter"
    };
    TextEntry envelopeFollowerAmountTremloxLiquidFeedback {
        *this, "envelopeFollowerAmountTremloxLiquidFeedback"
    };
    TextEntry envelopeFollowerAmountTremloxNoiseVolume {
        *this, "envelopeFollowerAmountTremloxNoiseVolume"
    };
    TextEntry envelopeFollowerAmountTremloxNoisePitch { *this,
                                                        "envelopeFollowerAmountTremloxNoisePitch" };
    TextEntry envelopeFollowerAmountTremloxPan { *this, "envelopeFollowerAmountTremloxPan" };
    TextEntry envelopeFollowerAmountTremloxWidth { *this, "envelopeFollowerAmountTremloxWidth" };
    TextEntry envelopeFollowerAmountTremloxReverbSend { *this,
                                                        "envelopeFollowerAmountTremloxReverbSend" };
    TextEntry envelopeFollowerAmountTremloxReverbVolume {
        *this, "envelopeFollowerAmountTremloxReverbVolume"
    };
    TextEntry envelopeFollowerAmountTremloxShiftShift { *this,
                                                        "envelopeFollowerAmountTremloxShiftShift" };
    TextEntry envelopeFollowerAmountTremloxShiftFeedback {
        *this, "envelopeFollowerAmountTremloxShiftFeedback"
    };
    TextEntry envelopeFollowerAmountTremloxPitchPitch { *this,
                                                        "envelopeFollowerAmountTremloxPitchPitch" };
    TextEntry envelopeFollowerAmountTremloxPitchFormant {
        *this, "envelopeFollowerAmountTremloxPitchFormant"
    };
    TextEntry envelopeFollowerModeTremlox { *this, "envelopeFollowerModeTremlox" };
    TextEntry envelopeFollowerAttack { *this, "envelopeFollowerAttack" };
    // Attack, hold and release have a second text for the compressor, as do monitor input, free
    // filter and band slider further down. The general text stays in use elsewhere, so put
    // compressor wording in the suffixed one.
    TextEntry envelopeFollowerAttackCompressor { *this, "envelopeFollowerAttackCompressor" };
    TextEntry envelopeFollowerHold { *this, "envelopeFollowerHold" };
    TextEntry envelopeFollowerHoldCompressor { *this, "envelopeFollowerHoldCompressor" };
    TextEntry envelopeFollowerRelease { *this, "envelopeFollowerRelease" };
    TextEntry envelopeFollowerReleaseCompressor { *this, "envelopeFollowerReleaseCompressor" };
    // Auto release, offset, makeup, auto makeup and depth have one text each. If the compressor
    // needs a different wording for one of them, it takes a new entry and a change in the code
    // that picks the text.
    TextEntry envelopeFollowerAutoRelease { *this, "envelopeFollowerAutoRelease" };
    TextEntry envelopeFollowerOffset { *this, "envelopeFollowerOffset" };
    TextEntry envelopeFollowerMakeup { *this, "envelopeFollowerMakeup" };
    TextEntry envelopeFollowerAutoMakeup { *this, "envelopeFollowerAutoMakeup" };
    TextEntry envelopeFollowerDepth { *this, "envelopeFollowerDepth" };
    // This pair differs from its neighbours: both forms have a suffix, Tremlox or Compressor, and
    // there is no plain envelopeFollowerUseSidechain.
    TextEntry envelopeFollowerUseSidechainTremlox { *this, "envelopeFollowerUseSidechainTremlox" };
    TextEntry envelopeFollowerUseSidechainCompressor { *this,
                                                       "envelopeFollowerUseSidechainCompressor" };
    TextEntry envelopeFollowerMonitorInput { *this, "envelopeFollowerMonitorInput" };
    TextEntry envelopeFollowerMonitorInputCompressor { *this,
                                                       "envelopeFollowerMonitorInputCompressor" };
    TextEntry envelopeFollowerFilterFree { *this, "envelopeFollowerFilterFree" };
    // The general filter text and this one are edited separately. If they differ in one sentence
    // only, the compressor text can include the other with {@envelopeFollowerFilterFree} and add
    // to it.
    TextEntry envelopeFollowerFilterFreeCompressor { *this,
                                                     "envelopeFollowerFilterFreeCompressor" };
    TextEntry envelopeFollowerBandSlider { *this, "envelopeFollowerBandSlider" };
    TextEntry envelopeFollowerBandSliderCompressor { *this,
                                                     "envelopeFollowerBandSliderCompressor" };

    // Master mix and band split
    TextEntry tremloxMasterMix { *this, "tremloxMasterMix" };
    // Two split points separate three bands. That is why frequency and slope have a Low and a High
    // text, while the bands themselves have Low, Mid and High.
    TextEntry tremloxBandsplitLowFreq { *this, "tremloxBandsplitLowFreq" };
    TextEntry tremloxBandsplitHighFreq { *this, "tremloxBandsplitHighFreq" };
    TextEntry tremloxBandsplitLowSlope { *this, "tremloxBandsplitLowSlope" };
    TextEntry tremloxBandsplitHighSlope { *this, "tremloxBandsplitHighSlope" };
    TextEntry tremloxBandLow { *this, "tremloxBandLow" };
    TextEntry tremloxBandMid { *this, "tremloxBandMid" };
    TextEntry tremloxBandHigh { *this, "tremloxBandHigh" };
    TextEntry tremloxBandsplitSoloSelected { *this, "tremloxBandsplitSoloSelected" };

    // Module line buttons
    TextEntry tremloxModrixButtonOnOffModrix { *this, "tremloxModrixButtonOnOffModrix" };
    // On/off and remove exist in three forms each: Modrix, Compressor and Oscilloscope. The Modrix
    // form is the general one and takes no name as an argument, so it cannot say which module the
    // button belongs to.
    TextEntry tremloxModrixButtonOnOffCompressor { *this, "tremloxModrixButtonOnOffCompressor" };
    TextEntry tremloxModrixButtonOnOffOscilloscope { *this,
                                                     "tremloxModrixButtonOnOffOscilloscope" };
    TextEntry tremloxModrixButtonRemoveModrix { *this, "tremloxModrixButtonRemoveModrix" };
    TextEntry tremloxModrixButtonRemoveCompressor { *this, "tremloxModrixButtonRemoveCompressor" };
    TextEntry tremloxModrixButtonRemoveOscilloscope { *this,
                                                      "tremloxModrixButtonRemoveOscilloscope" };

    // Module screen
    TextEntry tremloxModrixScreenAdd { *this, "tremloxModrixScreenAdd", { "modrixName" } };
    // The teasers are members, and C++ cannot find a member by its name at run time. Code that
    // picks a teaser by kind has to name each of them, so a new kind needs a line here, a text in
    // the file and a case in that code.
    TextEntry tremloxModrixScreenTeaserTime { *this, "tremloxModrixScreenTeaserTime" };
    TextEntry tremloxModrixScreenTeaserCrush { *this, "tremloxModrixScreenTeaserCrush" };
    TextEntry tremloxModrixScreenTeaserFilter { *this, "tremloxModrixScreenTeaserFilter" };
    TextEntry tremloxModrixScreenTeaserLiquid { *this, "tremloxModrixScreenTeaserLiquid" };
    TextEntry tremloxModrixScreenTeaserPan { *this, "tremloxModrixScreenTeaserPan" };
    TextEntry tremloxModrixScreenTeaserReverb { *this, "tremloxModrixScreenTeaserReverb" };
    TextEntry tremloxModrixScreenTeaserVolume { *this, "tremloxModrixScreenTeaserVolume" };
    TextEntry tremloxModrixScreenTeaserNoise { *this, "tremloxModrixScreenTeaserNoise" };
    TextEntry tremloxModrixScreenTeaserWidth { *this, "tremloxModrixScreenTeaserWidth" };
    TextEntry tremloxModrixScreenTeaserDrive { *this, "tremloxModrixScreenTeaserDrive" };
    TextEntry tremloxModrixScreenTeaserCompressor { *this, "tremloxModrixScreenTeaserCompressor" };
    TextEntry tremloxModrixScreenTeaserOscilloscope { *this,
                                                      "tremloxModrixScreenTeaserOscilloscope" };
    TextEntry tremloxModrixScreenTeaserShift { *this, "tremloxModrixScreenTeaserShift" };
    TextEntry tremloxModrixScreenTeaserPitch { *this, "tremloxModrixScreenTeaserPitch" };

    // Quick presets
    TextEntry tremloxQuickPresetTimeHalftime { *this, "tremloxQuickPresetTimeHalftime" };
    TextEntry tremloxQuickPresetReverbSend { *this, "tremloxQuickPresetReverbSend" };
    TextEntry tremloxQuickPresetVolumeSidechain { *this, "tremloxQuickPresetVolumeSidechain" };
    TextEntry tremloxQuickPresetVolumeTrim { *this, "tremloxQuickPresetVolumeTrim" };

    // Start-up preset and module presets
    TextEntry tremloxStartupPresetSetMainMenuEntry { *this,
                                                     "tremloxStartupPresetSetMainMenuEntry" };
    // Setting and removing are two entries rather than one with a placeholder, so each menu line
    // can be worded as a full sentence.
    TextEntry tremloxStartupPresetRemoveMainMenuEntry { *this,
                                                        "tremloxStartupPresetRemoveMainMenuEntry" };
    TextEntry tremloxPresetModrixFilter { *this, "tremloxPresetModrixFilter" };
    TextEntry tremloxPerModrixMenuEntryInit { *this, "tremloxPerModrixMenuEntryInit" };
    // The preset name is an argument, so the menu line has to be formatted again after another
    // preset is loaded. A string that was built earlier keeps the old name.
    TextEntry tremloxPerModrixMenuEntryRevertToPreset { *this,
                                                        "tremloxPerModrixMenuEntryRevertToPreset",
                                                        { "presetName" } };
    // modrix, modrixName and modrixNames are three different keys. This entry takes modrix,
    // tremloxModrixScreenAdd takes modrixName, and tremloxDialogMidiSetupLinkBox takes
    // modrixNames; a call with the wrong one leaves the braces on screen.
    TextEntry tremloxSaveModrixPresetDialogTitle { *this,
                                                   "tremloxSaveModrixPresetDialogTitle",
                                                   { "modrix" } };

    // Wave buttons and MIDI switching
    TextEntry tremloxWaveButtonsMidiSwitch { *this, "tremloxWaveButtonsMidiSwitch" };
    // The headline names just the module. The two entries below need an index as well, so one set
    // of arguments with modrix alone does not serve all three.
    TextEntry tremloxWaveButtonFavoriteHeadline { *this,
                                                  "tremloxWaveButtonFavoriteHeadline",
                                                  { "modrix" } };
    // The caller decides whether the index counts from 0 or from 1, because the text shows the
    // argument as it comes. For the first button to read "1", an index of 0 has to be raised by
    // one before the call.
    TextEntry tremloxWaveButtonFavorite { *this,
                                          "tremloxWaveButtonFavorite",
                                          { "modrix", "index" } };
    // An empty slot has its own text with the same two arguments, so the caller can build the
    // arguments once and choose between the two entries.
    TextEntry tremloxWaveButtonFavoriteEmpty { *this,
                                               "tremloxWaveButtonFavoriteEmpty",
                                               { "modrix", "index" } };
    // waveTip is an argument here, filled by the code. Writing {@waveTip} in this text instead
    // would insert the wave editor entry of that name, and report() would then find the declared
    // placeholder missing.
    TextEntry tremloxWaveButtonFactory { *this, "tremloxWaveButtonFactory", { "waveTip" } };
    // The user buttons have one set of texts for MIDI switching off and one for on. The Off texts
    // take no arguments, as there is no note to name.
    TextEntry tremloxWaveButtonUserEmptyMidiSwitchOff { *this,
                                                        "tremloxWaveButtonUserEmptyMidiSwitchOff" };
    TextEntry tremloxWaveButtonUserMidiSwitchOff { *this, "tremloxWaveButtonUserMidiSwitchOff" };
    // With MIDI switching on, the three texts (empty, user and assigned) need note and section.
    // Since they share both names, the same arguments fit whichever of them the caller picks.
    TextEntry tremloxWaveButtonUserEmptyMidiSwitchOn { *this,
                                                       "tremloxWaveButtonUserEmptyMidiSwitchOn",
                                                       { "note", "section" } };
    TextEntry tremloxWaveButtonUserMidiSwitchOn { *this,
                                                  "tremloxWaveButtonUserMidiSwitchOn",
                                                  { "note", "section" } };
    TextEntry tremloxWaveButtonUserAssignedMidiSwitchOn {
        *this, "tremloxWaveButtonUserAssignedMidiSwitchOn", { "note", "section" }
    };
    // The names arrive as one string, so the caller has to join several of them, with its own
    // separators, before the call. format() takes one value for each key, not a list.
    TextEntry tremloxDialogMidiSetupLinkBox { *this,
                                              "tremloxDialogMidiSetupLinkBox",
                                              { "modrixNames" } };
    TextEntry tremloxDialogMidiSetupInfoText { *this, "tremloxDialogMidiSetupInfoText" };

    // Time module
    TextEntry tremloxTimeMaxDelayTime { *this, "tremloxTimeMaxDelayTime" };
    TextEntry tremloxTimeStepMode { *this, "tremloxTimeStepMode" };
    // The condition is checked by the code that shows the text; the entry holds wording and no
    // state.
    TextEntry tremloxTimeBypassedWhilePlaybackStopped { *this,
                                                        "tremloxTimeBypassedWhilePlaybackStopped" };
    TextEntry tremloxTimeOffsetView { *this, "tremloxTimeOffsetView" };

    // Crush module
    TextEntry tremloxCrushBitsDcOffset { *this, "tremloxCrushBitsDcOffset" };
    // The two sections match the endings CrushBits and CrushDecimate of the envelope follower
    // texts. If a section gets a new name for the user, those threshold and amount texts may have
    // to follow.
    TextEntry tremloxCrushSectionBits { *this, "tremloxCrushSectionBits" };
    TextEntry tremloxCrushSectionDecimate { *this, "tremloxCrushSectionDecimate" };
    TextEntry tremloxCrushDither { *this, "tremloxCrushDither" };
    TextEntry tremloxCrushDamp { *this, "tremloxCrushDamp" };
    TextEntry tremloxCrushJitter { *this, "tremloxCrushJitter" };
    TextEntry tremloxCrushTreble { *this, "tremloxCrushTreble" };

    // Filter module
    TextEntry tremloxFilterType { *this, "tremloxFilterType" };
    // Cutoff and Resonance appear again as FilterCutoff and FilterResonance in the envelope
    // follower texts. To keep the terms equal, those texts can include these with
    // {@tremloxFilterSectionCutoff}.
    TextEntry tremloxFilterSectionCutoff { *this, "tremloxFilterSectionCutoff" };
    TextEntry tremloxFilterSectionResonance { *this, "tremloxFilterSectionResonance" };
    TextEntry tremloxFilterStereoOffset { *this, "tremloxFilterStereoOffset" };
    TextEntry tremloxFilterResDrive { *this, "tremloxFilterResDrive" };
    TextEntry tremloxFilterClippingCurve { *this, "tremloxFilterClippingCurve" };
    TextEntry tremloxFilterSafeResonance { *this, "tremloxFilterSafeResonance" };

    // Liquid module
    TextEntry tremloxLiquidType { *this, "tremloxLiquidType" };
    TextEntry tremloxLiquidPolarity { *this, "tremloxLiquidPolarity" };
    TextEntry tremloxLiquidStages { *this, "tremloxLiquidStages" };
    TextEntry tremloxLiquidSectionCenter { *this, "tremloxLiquidSectionCenter" };
    TextEntry tremloxLiquidSectionFeedback { *this, "tremloxLiquidSectionFeedback" };
    // The filter module has a stereo offset text of its own. The two are not linked, so a
    // correction in one leaves the other as it was.
    TextEntry tremloxLiquidStereoOffset { *this, "tremloxLiquidStereoOffset" };

    // Noise module
    TextEntry tremloxNoiseAvailable { *this, "tremloxNoiseAvailable" };
    // Volume and pitch are called Tile here, where other modules use Section in the id. The
    // envelope follower entries refer to the same words as NoiseVolume and NoisePitch.
    TextEntry tremloxNoiseVolumeTile { *this, "tremloxNoiseVolumeTile" };
    TextEntry tremloxNoiseMonoButton { *this, "tremloxNoiseMonoButton" };
    TextEntry tremloxNoiseGainSlider { *this, "tremloxNoiseGainSlider" };
    TextEntry tremloxNoisePitchTile { *this, "tremloxNoisePitchTile" };
    TextEntry tremloxNoiseNoiseOnlyButton { *this, "tremloxNoiseNoiseOnlyButton" };
    TextEntry tremloxNoiseFilterHP { *this, "tremloxNoiseFilterHP" };
    TextEntry tremloxNoiseFilterLP { *this, "tremloxNoiseFilterLP" };
    TextEntry tremloxNoiseFilterSlider { *this, "tremloxNoiseFilterSlider" };
    TextEntry tremloxNoiseUnavailable { *this, "tremloxNoiseUnavailable" };
    // The Custom texts name the file, while tremloxNoiseAvailable and tremloxNoiseUnavailable take
    // no arguments. Code that picks one of the four by state must use format() for the custom
    // pair, or {file} stays in the text.
    TextEntry tremloxNoiseCustomAvailable { *this, "tremloxNoiseCustomAvailable", { "file" } };
    TextEntry tremloxNoiseCustomUnavailable { *this, "tremloxNoiseCustomUnavailable", { "file" } };
    TextEntry tremloxNoiseMissingMenuInfo { *this, "tremloxNoiseMissingMenuInfo" };

    // Pan module
    TextEntry tremloxPanMode { *this, "tremloxPanMode" };
    TextEntry tremloxPanHaasTime { *this, "tremloxPanHaasTime" };
    TextEntry tremloxPanHaasMix { *this, "tremloxPanHaasMix" };
    TextEntry tremloxPanSectionPan { *this, "tremloxPanSectionPan" };

    // Volume module
    TextEntry tremloxVolumeGain { *this, "tremloxVolumeGain" };
    // The id repeats Volume because it is built from module and section, as in
    // tremloxPanSectionPan, tremloxWidthSectionWidth and tremloxDriveSectionDrive.
    TextEntry tremloxVolumeSectionVolume { *this, "tremloxVolumeSectionVolume" };
    TextEntry tremloxVolumeShowSidechain { *this, "tremloxVolumeShowSidechain" };

    // Width module
    TextEntry tremloxWidthLevel { *this, "tremloxWidthLevel" };
    TextEntry tremloxWidthSectionWidth { *this, "tremloxWidthSectionWidth" };

    // Drive module
    TextEntry tremloxDriveSectionDrive { *this, "tremloxDriveSectionDrive" };
    TextEntry tremloxDrivePush { *this, "tremloxDrivePush" };
    TextEntry tremloxDriveGrip { *this, "tremloxDriveGrip" };
    TextEntry tremloxDriveAccent { *this, "tremloxDriveAccent" };
    TextEntry tremloxDriveInputGain { *this, "tremloxDriveInputGain" };
    TextEntry tremloxDriveOutputGain { *this, "tremloxDriveOutputGain" };
    TextEntry tremloxDriveStyle { *this, "tremloxDriveStyle" };
    TextEntry tremloxDriveTone { *this, "tremloxDriveTone" };
    // Drive has a single section label, so the entries after it describe controls of the module as
    // a whole and carry no section in their ids.
    TextEntry tremloxDriveTransferCurve { *this, "tremloxDriveTransferCurve" };

    // Oscilloscope module
    TextEntry tremloxOscilloscopeGain { *this, "tremloxOscilloscopeGain" };
    TextEntry tremloxOscilloscopeFreeze { *this, "tremloxOscilloscopeFreeze" };
    TextEntry tremloxOscilloscopeShowViewMode { *this, "tremloxOscilloscopeShowViewMode" };

    // Wave import and export
    TextEntry tremloxMenuEntryExportWaves { *this, "tremloxMenuEntryExportWaves" };
    TextEntry tremloxExportWavesFileDialogTitle { *this, "tremloxExportWavesFileDialogTitle" };
    TextEntry tremloxMenuEntryImportWaves { *this, "tremloxMenuEntryImportWaves" };
    // This title and tremloxImportWavesFileDialogTitle differ by the word Confirm. Both are
    // TextEntry members, so the compiler accepts a mix-up and the wrong dialog title shows.
    TextEntry tremloxImportWavesFileConfirmDialogTitle {
        *this, "tremloxImportWavesFileConfirmDialogTitle"
    };
    TextEntry tremloxImportWavesFileConfirmDialogQuestion {
        *this, "tremloxImportWavesFileConfirmDialogQuestion"
    };
    TextEntry tremloxImportWavesFileDialogTitle { *this, "tremloxImportWavesFileDialogTitle" };
    // There is no placeholder for the file or the cause. The same sentence appears for each
    // failure that uses this entry, so it has to be worded generally.
    TextEntry tremloxImportWavesFileError { *this, "tremloxImportWavesFileError" };

    // Custom noise and reverb folders
    TextEntry tremloxCustomNoiseMainMenuEntry { *this, "tremloxCustomNoiseMainMenuEntry" };
    // The noise folder has six texts: menu entry, dialog title, confirm button, dialog text, and
    // an error title and text. The reverb folder below repeats the same six, so a change to one
    // set should be checked against the other.
    TextEntry tremloxCustomNoiseDialogTitle { *this, "tremloxCustomNoiseDialogTitle" };
    TextEntry tremloxCustomNoiseDialogConfirmButtonText {
        *this, "tremloxCustomNoiseDialogConfirmButtonText"
    };
    TextEntry tremloxCustomNoiseDialogText { *this, "tremloxCustomNoiseDialogText" };
    TextEntry tremloxCannotCreateCustomNoiseFolderErrorTitle {
        *this, "tremloxCannotCreateCustomNoiseFolderErrorTitle"
    };
    // The error text alone takes an argument; its title can be read with value(). The key is
    // folder, not directory as in errorCouldNotCreateDirectory.
    TextEntry tremloxCannotCreateCustomNoiseFolderErrorText {
        *this, "tremloxCannotCreateCustomNoiseFolderErrorText", { "folder" }
    };
    TextEntry tremloxCustomReverbMainMenuEntry { *this, "tremloxCustomReverbMainMenuEntry" };
    TextEntry tremloxCustomReverbDialogTitle { *this, "tremloxCustomReverbDialogTitle" };
    TextEntry tremloxCustomReverbDialogConfirmButtonText {
        *this, "tremloxCustomReverbDialogConfirmButtonText"
    };
    TextEntry tremloxCustomReverbDialogText { *this, "tremloxCustomReverbDialogText" };
    TextEntry tremloxCannotCreateCustomReverbFolderErrorTitle {
        *this, "tremloxCannotCreateCustomReverbFolderErrorTitle"
    };
    // It mirrors the noise error and uses the same key, so code that handles both folders can
    // share the arguments and switch just the entry.
    TextEntry tremloxCannotCreateCustomReverbFolderErrorText {
        *this, "tremloxCannotCreateCustomReverbFolderErrorText", { "folder" }
    };

    // Notifications
    TextEntry tremloxNotificationNoMidiTriggersMessage {
        *this, "tremloxNotificationNoMidiTriggersMessage"
    };
    // A missing audio trigger has a short message plus a title and a message for a dialog. The
    // MIDI counterpart above has the short message alone.
    TextEntry tremloxNotificationNoAudioTriggersMessage {
        *this, "tremloxNotificationNoAudioTriggersMessage"
    };
    TextEntry tremloxNotificationNoAudioTriggersDialogTitle {
        *this, "tremloxNotificationNoAudioTriggersDialogTitle"
    };
    // modrixNames is one joined string, as in tremloxDialogMidiSetupLinkBox. The short message and
    // the title for the same event take no arguments.
    TextEntry tremloxNotificationNoAudioTriggersDialogMessage {
        *this, "tremloxNotificationNoAudioTriggersDialogMessage", { "modrixNames" }
    };
    // Active and inactive are two full texts, so the caller chooses by state. A single text with
    // an on/off word as its argument would move part of the wording into the code.
    TextEntry tremloxNotificationGlobalSidechainActive {
        *this, "tremloxNotificationGlobalSidechainActive"
    };
    TextEntry tremloxNotificationGlobalSidechainInactive {
        *this, "tremloxNotificationGlobalSidechainInactive"
    };
    TextEntry tremloxNotificationLatencyChanged { *this, "tremloxNotificationLatencyChanged" };
    TextEntry tremloxNotificationMissingNoiseMessage { *this,
                                                       "tremloxNotificationMissingNoiseMessage" };
    // Title and long message belong to the dialog, the entry above to the notification itself. All
    // three describe the same event and should be kept in agreement.
    TextEntry tremloxNotificationMissingNoiseDialogTitle {
        *this, "tremloxNotificationMissingNoiseDialogTitle"
    };
    TextEntry tremloxNotificationMissingNoiseDialogMessage {
        *this, "tremloxNotificationMissingNoiseDialogMessage"
    };

    // Colour mode dialog
    TextEntry tremloxColourModeDialogTitle { *this, "tremloxColourModeDialogTitle" };
    TextEntry tremloxColourModeDialogMessage { *this, "tremloxColourModeDialogMessage" };

    // Shift module
    TextEntry tremloxShiftSectionShift { *this, "tremloxShiftSectionShift" };
    // Liquid has a Feedback section too, with its own id. The module name in the id keeps the two
    // apart, which matters because ids share one map in the manager and have to be unique.
    TextEntry tremloxShiftSectionFeedback { *this, "tremloxShiftSectionFeedback" };
    TextEntry tremloxShiftStages { *this, "tremloxShiftStages" };
    TextEntry tremloxShiftSpread { *this, "tremloxShiftSpread" };
    TextEntry tremloxShiftAntiAlias { *this, "tremloxShiftAntiAlias" };
    TextEntry tremloxShiftDelay { *this, "tremloxShiftDelay" };
    // The delay has a spread text separate from tremloxShiftSpread. Mind the extra word when
    // choosing between them, as their ids are otherwise alike.
    TextEntry tremloxShiftDelaySpread { *this, "tremloxShiftDelaySpread" };

    // Reverb module
    TextEntry tremloxReverbDelayTime { *this, "tremloxReverbDelayTime" };
    TextEntry tremloxReverbDecayTime { *this, "tremloxReverbDecayTime" };
    TextEntry tremloxReverbClearAtZeroOutput { *this, "tremloxReverbClearAtZeroOutput" };
    // In and Out label the sections that the envelope follower texts call ReverbSend and
    // ReverbVolume.
    TextEntry tremloxReverbSectionIn { *this, "tremloxReverbSectionIn" };
    TextEntry tremloxReverbSectionOut { *this, "tremloxReverbSectionOut" };
    TextEntry tremloxReverbWidth { *this, "tremloxReverbWidth" };
    TextEntry tremloxReverbSize { *this, "tremloxReverbSize" };
    TextEntry tremloxReverbGatedMode { *this, "tremloxReverbGatedMode" };
    TextEntry tremloxReverbAvailable { *this, "tremloxReverbAvailable" };
    TextEntry tremloxReverbUnavailable { *this, "tremloxReverbUnavailable" };
    // The pattern is that of the noise module: the custom pair takes file, the plain pair above
    // takes nothing. The ids differ just in Reverb or Noise, so both modules can be handled by
    // parallel code.
    TextEntry tremloxReverbCustomAvailable { *this, "tremloxReverbCustomAvailable", { "file" } };
    TextEntry tremloxReverbCustomUnavailable { *this,
                                               "tremloxReverbCustomUnavailable",
                                               { "file" } };
    TextEntry tremloxReverbMissingMenuInfo { *this, "tremloxReverbMissingMenuInfo" };

    // Delay module
    TextEntry tremloxDelayFilterSlider { *this, "tremloxDelayFilterSlider" };
    // The delay has its own slider, HP and LP texts, although the noise module has the same three.
    // Where the wording should stay equal, one can refer to the other, as in
    // {@tremloxNoiseFilterHP}.
    TextEntry tremloxDelayFilterHP { *this, "tremloxDelayFilterHP" };
    TextEntry tremloxDelayFilterLP { *this, "tremloxDelayFilterLP" };

    // Pitch module
    TextEntry tremloxPitchSectionPitch { *this, "tremloxPitchSectionPitch" };
    TextEntry tremloxPitchSectionFormant { *this, "tremloxPitchSectionFormant" };
    TextEntry tremloxPitchMode { *this, "tremloxPitchMode" };
    // Each of the four modes has a menu entry and a hint whose id adds "Hint".
    // tremloxPitchModeMenuEntryHint below fits that pattern by its ending but belongs to no single
    // mode.
    TextEntry tremloxPitchModeMenuEntryWsola { *this, "tremloxPitchModeMenuEntryWsola" };
    TextEntry tremloxPitchModeMenuEntryWsolaHint { *this, "tremloxPitchModeMenuEntryWsolaHint" };
    TextEntry tremloxPitchModeMenuEntryPsolaVocals { *this,
                                                     "tremloxPitchModeMenuEntryPsolaVocals" };
    // Psola has two modes, Vocals and Drums, and each hint goes with the entry just before it.
    // Keeping the pairs together makes it visible when a mode lacks its hint.
    TextEntry tremloxPitchModeMenuEntryPsolaVocalsHint {
        *this, "tremloxPitchModeMenuEntryPsolaVocalsHint"
    };
    TextEntry tremloxPitchModeMenuEntryPsolaDrums { *this, "tremloxPitchModeMenuEntryPsolaDrums" };
    TextEntry tremloxPitchModeMenuEntryPsolaDrumsHint { *this,
                                                        "tremloxPitchModeMenuEntryPsolaDrumsHint" };
    TextEntry tremloxPitchModeMenuEntryCyclic { *this, "tremloxPitchModeMenuEntryCyclic" };
    TextEntry tremloxPitchModeMenuEntryCyclicHint { *this, "tremloxPitchModeMenuEntryCyclicHint" };
    TextEntry tremloxPitchModeMenuEntryHint { *this, "tremloxPitchModeMenuEntryHint" };
    TextEntry tremloxPitchLinkFormant { *this, "tremloxPitchLinkFormant" };
    TextEntry tremloxPitchFillGaps { *this, "tremloxPitchFillGaps" };
    // Grain size has a text for Wsola and one for Cyclic, but none for the two Psola modes. Code
    // that picks the text by mode has to handle those two separately.
    TextEntry tremloxPitchGrainSizeWsola { *this, "tremloxPitchGrainSizeWsola" };
    TextEntry tremloxPitchGrainSizeCyclic { *this, "tremloxPitchGrainSizeCyclic" };

private:
    // Private, so that outside code cannot create a second table and getInstance() remains the way
    // in. The body must load after the members are built: a load from the base constructor would
    // come before the entries exist. The empty TextSource it passes has the default type embedded,
    // and diagnostic mode is off.
    Texts();
};
