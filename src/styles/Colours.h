#pragma once

#include <juce_graphics/juce_graphics.h>

struct Preferences;

enum class ColourMode { Default, HighContrast };

/** The mode that the user has chosen. An editor keeps the one with which it was opened. */
ColourMode getColourMode (const Preferences&);
void setColourMode (const Preferences&, ColourMode);

/** The editor's palette. The values are those of the default mode. */
struct Colours
{
    explicit Colours (ColourMode);

    ColourMode mode; // the first member: the others are made for it

    // The orange of dialogs, and of controls that belong to no module
    juce::Colour brand { 0xffec7811 };

    // Backgrounds
    juce::Colour background = adapt (0xff141418);
    juce::Colour backgroundOver = adapt (0xff202024);
    juce::Colour backgroundDown = adapt (0xff2a2a2e);
    juce::Colour backgroundDisabled = background;
    juce::Colour backgroundSoftOver = adapt (0xff1c1c1f);
    juce::Colour backgroundSoftDown = adapt (0xff232327);

    // Buttons that delete
    juce::Colour dangerOver = adapt (0xffff4040);
    juce::Colour dangerDown = adapt (0xffff8c8c);

    // The heart of a liked preset
    juce::Colour toggleIcon = adapt (0xff3f3f43);
    juce::Colour toggleIconOver = adapt (0xffafafb2);
    juce::Colour toggleIconDown = adapt (0xffd2d2d6);
    juce::Colour toggleIconOn = adapt (0xffff4040);
    juce::Colour toggleIconOnOver = adapt (0xffff6666);
    juce::Colour toggleIconOnDown = adapt (0xffff8c8c);
    juce::Colour toggleIconDisabled = toggleIcon;

    // Accent
    juce::Colour accent = adapt (0xffec7913);
    juce::Colour accentOver = adapt (0xffffa733);
    juce::Colour accentDown = adapt (0xffffc783);

    // Buttons and the preset chooser
    juce::Colour button = adapt (0xff46464a);
    juce::Colour buttonOver = adapt (0xff555559);
    juce::Colour buttonDown = adapt (0xff616165);
    juce::Colour buttonDisabled = button;
    juce::Colour darkButton = adapt (0xff28282c);
    juce::Colour darkButtonOver = adapt (0xff555559);
    juce::Colour darkButtonDown = adapt (0xff616165);
    juce::Colour darkButtonDisabled = darkButton;
    juce::Colour chooser = adapt (0xff28282c);
    juce::Colour chooserOver = adapt (0xff404044);
    juce::Colour chooserDown = adapt (0xff4d4d51);
    juce::Colour chooserDisabled = darkButton;

    // Text
    juce::Colour text = adapt (0xfff2f2f2);

    // Displays and panels
    juce::Colour displayBackground = adapt (0xff141418);
    juce::Colour displayBackgroundOver = adapt (0xff252529);
    juce::Colour displayBackgroundDown = adapt (0xff1a1a1e);
    juce::Colour displayBackgroundDisabled = displayBackground;
    juce::Colour panelBackground = adapt (0xff1e1e22);
    juce::Colour panelBackgroundOver = adapt (0xff252529);
    juce::Colour panelBackgroundDown = adapt (0xff1a1a1e);
    juce::Colour panelBackgroundDisabled = panelBackground;

    // Module buttons
    juce::Colour modrixButtonBack = adapt (0xff141418);
    juce::Colour modrixButtonBackOver = adapt (0xff2e2e32);
    juce::Colour modrixButtonBackDrag = adapt (0xff3f3f43);
    juce::Colour modrixButtonBackOn = adapt (0xff2e2e32);

    // Tints
    juce::Colour hoverTint { 0x0dffffff };
    juce::Colour pressTint { 0x1affffff };

    // Controls
    juce::Colour control = adapt (0xff38383b);
    juce::Colour controlOver = adapt (0xff505054);
    juce::Colour controlDown = adapt (0xff6e6e72);

    // What takes a module's colour while it is on
    juce::Colour modrixNeutral = adapt (0xffafafb2);
    juce::Colour modrixNeutralOver = adapt (0xffd2d2d2);
    juce::Colour modrixNeutralDown = adapt (0xffffffff);
    juce::Colour modrixNeutralDisabled = modrixNeutral;

    // Hints and inverse icons
    juce::Colour warningText = adapt (0xffeb6762);
    juce::Colour iconInverse = adapt (0xff0f0f12);
    juce::Colour iconInverseOver = adapt (0xff000000);
    juce::Colour iconInverseDown = adapt (0xff000000);

    // Icons and labels
    juce::Colour icon = adapt (0xff38383b);
    juce::Colour iconOver = adapt (0xff505054);
    juce::Colour iconDown = adapt (0xff6e6e72);
    juce::Colour iconOn = adapt (0xff5a5a5e);
    juce::Colour iconDisabled = icon;
    juce::Colour label = adapt (0xff636366);
    juce::Colour labelOver = adapt (0xff737377);
    juce::Colour labelDown = adapt (0xff828286);

    // Boxes, module line, add buttons
    juce::Colour box = adapt (0xff2e2e32);
    juce::Colour inactiveOverlay = box.withAlpha (0.7f);
    juce::Colour lineBackground = adapt (0xff141418);
    juce::Colour lineRaised = adapt (0xff1e1e22);
    juce::Colour addButton = lineRaised;
    juce::Colour addButtonOver = adapt (0xff37373b);
    juce::Colour addButtonDown = adapt (0xff3f3f43);
    juce::Colour addButtonOn = lineBackground;

    // White and dialogs
    juce::Colour white { 0xffffffff };
    juce::Colour addButtonTint = addButton.brighter (0.6f).withAlpha (0.2f);
    juce::Colour whiteText { 0xffffffff };
    juce::Colour dialogBackground = adapt (0xff19191c);
    juce::Colour dialogText = adapt (0xffbababe);

    // Overlays and muted text
    juce::Colour overlayGrey = adapt (0xff38383b);
    juce::Colour bypassOverlay = overlayGrey.withAlpha (0.7f);
    juce::Colour black = adapt (0xff000000);
    juce::Colour backdrop = background;
    juce::Colour mutedText = adapt (0xff7e7e82);
    juce::Colour mutedTextOver = adapt (0xffafafb2);

    // Tabs and wave axis labels
    juce::Colour tabTextActive = adapt (0xffafafb2);
    juce::Colour tabTextDown = adapt (0xff919194);
    juce::Colour tabTextOver = adapt (0xffafafb2);
    juce::Colour tabTextDisabled = mutedText;
    juce::Colour waveLabelText = adapt (0xff3d3d41);

    // Wave control overlays
    juce::Colour sliderOverlay { 0x80000000 };

    // Two-colour icons
    juce::Colour svgBack = iconInverse;
    juce::Colour transparent { 0x00ffffff };

    // Band split and reactive fills
    juce::Colour bandHover { 0x0dffffff };
    juce::Colour reactiveFillOver { 0x12ffffff };

    // Further colours
    juce::Colour svgShade { 0xff000000 };
    juce::Colour modrixButtonIcon = adapt (0xff5f5f63);
    juce::Colour paleGreyTranslucent = dialogText.withAlpha (0.8f);
    juce::Colour paleGreyBlueTinted = tintBlue (paleGreyTranslucent, 76, 128);
    juce::Colour accentTranslucent { 0xccec7811 };
    juce::Colour accentBlueTinted = tintBlue (accentTranslucent, 13, 38);
    juce::Colour mutedTextAlt = mutedText;
    juce::Colour red = adapt (0xffff4040);

private:
    /** High contrast makes dark greys darker and middle ones much lighter. */
    juce::Colour adapt (juce::uint32 argb) const;

    juce::Colour tintBlue (juce::Colour, juce::uint8 alpha, juce::uint8 highContrastAlpha) const;
};
