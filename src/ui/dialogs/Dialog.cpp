#include "ui/dialogs/Dialog.h"

#include "styles/ProductStyles.h"
#include "ui/Platform.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"

namespace
{
constexpr int margin = 25, buttonHeight = 26, infoMargin = 14;
constexpr float cornerRadius = 3;
} // namespace

Dialog::Dialog (UiContext& context, int width, int height, const juce::String& title,
                const juce::StringArray& buttonTexts)
    : Box (context, context.styles.overlayStyle()),
      panel (add<Box> ({ 0, 0, width, height }, ui.styles.dialogBoxStyle())),
      textArea (panel.add<TvComponent> ({}))
{
    addTo (ui.dialogs, ui.dialogs.getLocalBounds());
    setInterceptsMouseClicks (true, true);
    panel.setAttribute (Style::corners, { cornerRadius });
    panel.setTopLeftPosition (getWidth() / 2 - width / 2, getHeight() / 2 - height / 2);

    auto area = panel.getLocalBounds().reduced (margin);
    panel.add<LabelElement> (area.removeFromTop (33).withHeight (16), title.toUpperCase(),
                             ui.styles.dialogTitleStyle());

    if (! buttonTexts.isEmpty())
    {
        buttonRow = &createButtonRow (panel, 100, buttonTexts);
        buttonRow->setCentrePosition (area.removeFromBottom (buttonHeight).getCentre());
        area.removeFromBottom (14);
    }

    textArea.setBounds (area);

    setWantsKeyboardFocus (true);
    setMouseClickGrabsKeyboardFocus (false);
    juce::Desktop::getInstance().addFocusChangeListener (this);
    Dialog::globalFocusChanged (getCurrentlyFocusedComponent());
}

Dialog::~Dialog() { juce::Desktop::getInstance().removeFocusChangeListener (this); }

/** The dialog on top takes the keyboard from what it covers, but never from the host. Once is not
    enough: Tab leads out of it, and when a menu has just closed, X11 tells the window late that it
    has the keyboard again, and JUCE hands that to whoever had it before the menu. */
void Dialog::globalFocusChanged (juce::Component* focused)
{
    if (ui.dialogs.getChildren().getLast() == this && isShowing() &&
        getTopLevelComponent()->isParentOf (focused) && ! hasKeyboardFocus (true))
        grabKeyboardFocus();
}

RegionClickControl& Dialog::addText (const juce::String& text, juce::Component* parent)
{
    return addParagraph (text, parent, ui.styles.largeTextStyle(),
                         ui.styles.largeTextBoldKindsStyle(),
                         ui.styles.largeTextAccentKindsStyle());
}

RegionClickControl& Dialog::addNote (const juce::String& text, juce::Component* parent)
{
    return addParagraph (text, parent, ui.styles.greyTextStyle(),
                         ui.styles.greyTextBoldKindsStyle(), ui.styles.greyTextAccentKindsStyle());
}

RegionClickControl& Dialog::addParagraph (const juce::String& text, juce::Component* parent,
                                          const AttributeList& plain,
                                          const AttributeListSet& emphasis,
                                          const AttributeListSet& link)
{
    auto& paragraph = *new RegionClickControl (ui, plain);
    paragraph.addTo (parent != nullptr ? *parent : textArea);
    paragraph.text.setKindStyle ("e", emphasis);
    paragraph.text.setKindStyle ("link", link);
    paragraph.text.setText (text);
    paragraph.onLink = [this] (const juce::String& target) { ui.platform.openWebAddress (target); };
    setTextWidth (paragraph, paragraph.getParentWidth());
    return paragraph;
}

void Dialog::setTextWidth (RegionClickControl& paragraph, int maxWidth)
{
    paragraph.text.setAttribute (Style::maxTextWidth, maxWidth);
    paragraph.place ({});
}

int Dialog::getExtraHeight (RegionClickControl& paragraph)
{
    const auto firstLine = paragraph.text.getLineHeight (0);
    return firstLine > 0 ? paragraph.getHeight() - firstLine : 0;
}

TvComponent& Dialog::createButtonRow (TvComponent& parent, int buttonWidth,
                                      const juce::StringArray& texts)
{
    const auto step = buttonWidth + 6;
    auto& row = parent.add<TvComponent> ({ 0, 0, texts.size() * step, buttonHeight });

    for (int i = 0; i < texts.size(); ++i)
    {
        auto& button = row.add<ClickControl> ({ i * step, 0, buttonWidth, buttonHeight });
        button.addPart<BackgroundElement> (ui.styles.dialogButtonBackgroundStyle());
        button.addPart<LabelElement> (texts[i], ui.styles.dialogButtonLabelStyle());
        button.onClick = [this, number = int (buttons.size())] { finish (number); };
        buttons.push_back (&button);
    }

    return row;
}

void Dialog::attachInfo (const juce::String& text)
{
    constexpr int gap = 3, boxWidth = 292;

    panel.setAttribute (Style::corners, { cornerRadius, true, false, true, false });
    panel.setTopLeftPosition (getWidth() / 2 - (panel.getWidth() + gap + boxWidth) / 2,
                              panel.getY());

    infoBox = &add<Box> (panel.getBounds().withX (panel.getRight() + gap).withWidth (boxWidth),
                         ui.styles.dialogBoxStyle());
    infoBox->setAttribute (Style::corners, { cornerRadius, false, true, false, true });

    infoText = &addNote (text, infoBox);
    infoText->setBounds (infoBox->getLocalBounds().reduced (infoMargin));
}

void Dialog::growBy (int extraHeight)
{
    const auto grow = [extraHeight] (juce::Component* part, int moveBy) {
        if (part != nullptr)
            part->setBounds (part->getX(), part->getY() + moveBy, part->getWidth(),
                             std::max (0, part->getHeight() + extraHeight));
    };

    grow (&panel, -extraHeight / 2);
    grow (&textArea, 0);
    grow (infoBox, -extraHeight / 2);
    grow (infoText, 0);

    if (buttonRow != nullptr)
        buttonRow->setTopLeftPosition (buttonRow->getPosition().translated (0, extraHeight));
}

void Dialog::finish (int button)
{
    keepOpen = false;

    if (survives (onResult, button) && ! keepOpen)
        close();
}

ScrollingDialog::ScrollingDialog (UiContext& context, int width, int maxHeight,
                                  const juce::String& title, const juce::StringArray& buttonTexts)
    : Dialog (context, width, maxHeight, title, buttonTexts)
{
    content.setSize (textArea.getWidth(), textArea.getHeight());

    // The scroll bar lies in the panel's margin
    textArea.setSize (textArea.getWidth() + viewport.getScrollBarThickness(), textArea.getHeight());
    textArea.addAndMakeVisible (viewport);
    viewport.setViewedComponent (&content, false);
    viewport.setScrollBarsShown (true, false);
}

void ScrollingDialog::setContentHeight (int height)
{
    growBy (std::min (0, height - textArea.getHeight()));
    content.setSize (content.getWidth(), height);
    viewport.setBounds (textArea.getLocalBounds());
}
