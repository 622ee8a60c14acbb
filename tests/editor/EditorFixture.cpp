/*
 * Hosts the plug-in without a real host, timer, browser or file dialog, so that tests decide when
 * things happen. Time passes only through tick(), and queued messages only run when they are
 * delivered. Each opened editor gets its platform functions replaced, which record addresses and
 * files or answer with values that the test has set.
 */
#include "editor/EditorFixture.h"

#include "product/AudioProcessor.h"
#include "ui/elements/TipView.h"
#include "ui/menus/MainMenu.h"

namespace
{
AudioProcessor& asOurs (juce::AudioProcessor& plugin)
{
    return static_cast<AudioProcessor&> (plugin);
}
} // namespace

EditorFixture::EditorFixture()
    : plugin (createPluginFilter()),
      services (asOurs (*plugin).instance.services),
      state (asOurs (*plugin).instance.messageState),
      preferences (asOurs (*plugin).instance.preferences),
      events (asOurs (*plugin).instance.events)
{
    asOurs (*plugin).stopTimer(); // tests count their ticks
    // A folder of its own keeps each test apart from the settings of other tests and of the user.
    preferences.folder = "Test " + juce::Uuid().toString();
    services.addService<Pointer> (ServiceDomain::Ui, user.pointer);
}

EditorFixture::~EditorFixture()
{
    // The editor has to go before its plug-in, and messages still queued must run while the
    // members they refer to exist.
    closeEditor();
    user.deliverMessages();
}

void EditorFixture::openEditor()
{
    closeEditor();
    editor = createHostedEditor (*plugin);

    auto& platform = ui().platform;
    platform.readModifierKeys = [this] { return heldKeys; };
    platform.launchBrowser = [this] (auto& address) { launched.add (address); };
    platform.revealFile = [this] (auto& file) { launched.add (file.getFullPathName()); };
    platform.showFileDialog = [this] (auto& request, auto receiver) {
        fileRequest = request;
        // The answer comes through the message queue, after this function has returned. The file
        // is copied at the time of the request, so fileToChoose has to be set before that.
        juce::MessageManager::callAsync ([receiver, file = fileToChoose] { receiver (file); });
    };

    user.show (*editor);
    // A tick alone isn't enough after creation: the editor gets its screens only when messages are
    // delivered.
    user.deliverMessages();
    tick();
}

void EditorFixture::tick() { asOurs (*plugin).timerCallback(); }

juce::String EditorFixture::getTip()
{
    tick();
    const auto views = findAll<TipView> (*editor);
    return views.empty() ? juce::String() : views.front()->text.getText();
}

juce::String EditorFixture::readDialog()
{
    tick();
    return ::readDialog (ui());
}

bool EditorFixture::chooseFromMainMenu (const juce::String& item)
{
    user.click (editor->mainScreen->mainMenu);
    const auto isChosen = user.chooseMenuItem (item);

    // A menu left open would get in the way of the next click.
    if (! isChosen)
        juce::PopupMenu::dismissAllActiveMenus();

    user.deliverMessages();
    tick();
    return isChosen;
}

juce::StringArray EditorFixture::getMainMenuItems()
{
    user.click (editor->mainScreen->mainMenu);
    const auto items = user.getMenuItems();
    juce::PopupMenu::dismissAllActiveMenus();
    user.deliverMessages();
    return items;
}
