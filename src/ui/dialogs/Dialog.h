#pragma once

#include "ui/elements/Box.h"

struct ClickControl;
struct RegionClickControl;

/** A panel with a title and buttons, on an overlay that darkens the editor and keeps clicks and
    keys from it. Dialogs::open makes one. It deletes itself when it closes; when the editor closes
    first, nobody is called. */
struct Dialog : Box, private juce::FocusChangeListener
{
    Dialog (UiContext&, int width, int height, const juce::String& title,
            const juce::StringArray& buttonTexts = {});
    ~Dialog() override;

    /** Marked-up texts, at the origin of the text area or of another parent, and wrapped to it. */
    RegionClickControl& addText (const juce::String&, juce::Component* parent = nullptr);
    RegionClickControl& addNote (const juce::String&, juce::Component* parent = nullptr);

    static void setTextWidth (RegionClickControl&, int maxWidth);

    /** What the text needs beyond its first line. */
    static int getExtraHeight (RegionClickControl&);

    /** A row in the parent, to be placed. The buttons of all rows are numbered as they are made. */
    TvComponent& createButtonRow (TvComponent& parent, int buttonWidth, const juce::StringArray&);

    /** Puts a box with a note beside the panel. */
    void attachInfo (const juce::String& text);

    /** The text area grows; the panel stays centred. */
    void growBy (int extraHeight);

    /** What a button does: calls onResult, then closes. */
    virtual void finish (int button);
    void close() { delete this; }

    std::function<void (int button)> onResult;
    bool keepOpen = false; // onResult sets it to refuse a result

    Box& panel;
    TvComponent& textArea;
    std::vector<ClickControl*> buttons;

private:
    void globalFocusChanged (juce::Component* focused) override;
    RegionClickControl& addParagraph (const juce::String&, juce::Component* parent,
                                      const AttributeList& plain, const AttributeListSet& emphasis,
                                      const AttributeListSet& link);

    TvComponent* buttonRow = nullptr;
    Box* infoBox = nullptr;
    RegionClickControl* infoText = nullptr;
};

/** A dialog whose texts scroll when they are too many. */
struct ScrollingDialog : Dialog
{
    ScrollingDialog (UiContext&, int width, int maxHeight, const juce::String& title,
                     const juce::StringArray& buttonTexts);

    /** The dialog shrinks to a content that needs no scrolling. */
    void setContentHeight (int);

    juce::Viewport viewport;
    TvComponent content { ui };
};
