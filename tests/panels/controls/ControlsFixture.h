#pragma once

#include "editor/EditorFixture.h"
#include "panels/controls/ModrixControlFactory.h"
#include "ui/elements/Box.h"

/** The real editor, with an empty sheet over its screens for the controls that a test makes. */
struct ControlsFixture : EditorFixture
{
    void SetUp() override
    {
        EditorFixture::SetUp();
        sheet = &editor->content.add<Box> ({ 0, 220, 1040, 390 }, ui().styles.boxStyle());
        sheet->setInterceptsMouseClicks (true, true);
    }

    ModrixControlFactory factoryFor (ModrixId id) { return { *sheet, editor->context, { id } }; }

    /** A slider that can be dragged both ways needs a first movement to tell which is meant. */
    void dragAlong (Spot spot, int x, int y)
    {
        user.press (spot);

        for (int i = 0; i < 2; ++i)
            user.moveBy (juce::jlimit (-1, 1, x), juce::jlimit (-1, 1, y));

        user.moveBy (x, y);
        user.release();
    }

    static juce::String readLabels (juce::Component& parent)
    {
        juce::StringArray texts;

        for (auto* label : findAll<LabelElement> (parent))
            texts.add (label->getText());

        texts.removeEmptyStrings();
        return texts.joinIntoString ("|");
    }

    static LabelElement& findLabel (juce::Component& parent, const juce::String& text)
    {
        return *findAll<LabelElement> (parent, [&] (auto& l) {
                    return l.getText() == text;
                }).at (0);
    }

    /** The control that is showing, and edits this setting. */
    template <typename T>
    static T& findControl (juce::Component& parent, StateModel& setting)
    {
        return *findAll<T> (parent, [&] (T& control) {
                    auto* value = control.getValueProvider();
                    return value != nullptr && &value->getModel() == &setting;
                }).at (0);
    }

    Box* sheet = nullptr;
};
