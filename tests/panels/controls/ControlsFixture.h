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
        return *findAll<LabelElement> (parent, [&] (auto& l) { return l.getText() == text; }).at (0);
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
