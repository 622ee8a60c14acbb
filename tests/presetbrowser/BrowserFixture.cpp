/*
 * Prepares an almost empty library and drives the editor over it as a user would, with mouse, keys
 * and menus. The helpers look up their controls when they are called, and give back what is shown
 * as short strings that a test can compare. Some of them call tick() first, so that pending
 * changes have reached the controls; readList and readHeader do not.
 */
#include "presetbrowser/BrowserFixture.h"

#include "definitions/FixedTexts.h"
#include "presetbrowser/PresetPackFilterControl.h"
#include "resources/DownloadStore.h"
#include "ui/controls/EditorControl.h"

BrowserFixture::BrowserFixture()
{
    // Returns at once, so that nothing that calls pause holds up a test.
    controller.database.pause = [] (int) { return true; };
    controller.database.transaction ([this] {
        controller.database.execute (
            { "DELETE FROM presets WHERE hash != ?", juce::String (defaultPresetHash) });
        controller.database.execute ("DELETE FROM packs");
        controller.database.execute ("DELETE FROM pack_positions");
    });
}

juce::String BrowserFixture::addPreset (const juce::String& name, const juce::String& author,
                                        const juce::String& pack, const juce::String& modules,
                                        float mix)
{
    // A state of its own, so that adding a preset leaves the plug-in's current sound alone.
    PluginState sound (preferences);
    sound.masterMix.setValue (mix);

    SaveOptions options;
    options.programName = name;
    juce::MemoryBlock document;
    PluginStateTransmitter::save (sound, document, options);

    // Storing comes first, because the hash it gives is what the row in the library and the place
    // in the pack refer to.
    const auto hash = storeInDownloadCache (document, presets.folder);
    controller.addPreset ({ hash, name, author, false, 75, modules });

    if (pack.isNotEmpty())
    {
        // Several presets may name the same pack, which is added only for the first of them.
        if (! controller.getPackNames().contains (pack))
            controller.addPack (pack);

        controller.setPresetPackPosition (hash, pack, defaultPackPosition);
    }

    return hash;
}

juce::String BrowserFixture::readChooser()
{
    tick();
    return findAll<LabelElement> (chooser().nameButton).at (0)->getText();
}

juce::String BrowserFixture::readList()
{
    juce::StringArray names;

    for (auto* row : findAll<PresetLine> (*editor))
        names.add (row->nameLabel.getText());

    return names.joinIntoString (",");
}

juce::String BrowserFixture::readHeader()
{
    const auto labels = findAll<LabelElement> (*editor->libraryView);
    return labels.at (0)->getText() + " " + labels.at (1)->getText();
}

PresetLine& BrowserFixture::pointAt (const juce::String& name)
{
    // The name is compared with the preset's own, not with the label. If no row has it, at()
    // throws and the test fails. Rows are reused, so the reference may stand for another preset
    // once the list has moved.
    auto& row = *findAll<PresetLine> (*editor, [&] (auto& line) {
                     return line.getPreset().name == name;
                 }).at (0);
    user.moveTo (row.nameLabel);
    return row;
}

void BrowserFixture::load (const juce::String& name)
{
    user.doubleClick (pointAt (name).nameLabel);
    tick();
}

bool BrowserFixture::chooseFromRowMenu (const juce::String& name, const juce::String& item)
{
    user.click (pointAt (name).menuButton);
    return user.chooseMenuItem (item);
}

void BrowserFixture::choosePack (const juce::String& label)
{
    const auto hasLabel = [&] (ClickControl& button) {
        // Buttons without a label are passed over. The label is compared as shown, so the pack
        // "Color@Lo-Fi" is found as "LO-FI".
        const auto labels = findAll<LabelElement> (button);
        return ! labels.empty() && labels[0]->getText() == label;
    };

    user.click (*findAll<ClickControl> (find<PresetPackFilterControl>(), hasLabel).at (0));
}

void BrowserFixture::answer (const juce::String& text, const juce::String& button)
{
    auto& field = findAll<EditorControl> (ui().dialogs).at (0)->editor;
    user.click (field);
    // Emptied explicitly, because typing an empty text would leave the selected one in place.
    field.selectAll();
    user.pressKey (juce::KeyPress (juce::KeyPress::backspaceKey));
    user.type (text);
    EXPECT_TRUE (pressButton (button));
}

juce::String BrowserFixture::dismissMessages()
{
    juce::StringArray titles;

    // Stops at the first dialog of another kind, so a save dialog beneath the messages stays open
    // for the test to go on with.
    for (tick(); dynamic_cast<MultiMessageDialog*> (findDialog (ui())) != nullptr;
         pressButton ("OK"))
        titles.add (readDialog().upToFirstOccurrenceOf ("|", false, false));

    return titles.joinIntoString (",");
}
