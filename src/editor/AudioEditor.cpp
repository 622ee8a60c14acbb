/*
 * Builds the plug-in's window in two steps and passes the timer on to it. The constructor makes
 * the empty content and asks for an asynchronous call, in which handleAsyncUpdate creates the
 * screens, the trigger panel and the menu entries. Until then the screen pointers are null, and
 * tick returns early. The screens refer to one another, so the order in which they are created
 * matters.
 */
#include "editor/AudioEditor.h"

#include "editor/AudioTriggerPanel.h"
#include "editor/FileCommands.h"
#include "editor/MainScreen.h"
#include "editor/MidiSetupDialogTremlox.h"
#include "editor/ModrixLine.h"
#include "editor/ModrixScreen.h"
#include "editor/PanelHost.h"
#include "editor/QuickPresets.h"
#include "editor/Settings.h"
#include "editor/SystemInformation.h"
#include "editor/WebCommands.h"
#include "panels/ModrixUi.h"
#include "pluginstate/PluginState.h"
#include "statemodel/DawParameter.h"
#include "texts/Texts.h"
#include "ui/dialogs/SystemInformationDialog.h"
#include "ui/menus/MainMenu.h"

AudioEditor::OpenFlag::OpenFlag (PluginState& shown) : state (shown)
{
    state.metaData.editorOpen.setValue (true);
}

AudioEditor::OpenFlag::~OpenFlag() { state.metaData.editorOpen.setValue (false); }

AudioEditor::AudioEditor (juce::AudioProcessor& owner, ServiceProvider& services)
    : AudioProcessorEditor (owner),
      context (services)
{
    setOpaque (true);
    content.addTo (*this, { 0, 0, ProductInfo::editorWidth, ProductInfo::editorHeight });
    zoom.restoreScale();
    // An editor deleted before this call arrives builds no screens, as juce::AsyncUpdater drops a
    // pending call in its destructor.
    triggerAsyncUpdate();
}

// content is declared after domain and so destroyed before it, while the menus and dialogs still
// exist: they have to be taken out of it here.
AudioEditor::~AudioEditor()
{
    // No more ticks: on Windows, timers run while a file dialog is being closed
    mainScreen = nullptr;

    // The domain owns these two
    content.removeChildComponent (&ui.menus);
    content.removeChildComponent (&ui.dialogs);
}

void AudioEditor::handleAsyncUpdate()
{
    // The texts come first, since controls such as those of AudioTriggerPanel take them while they
    // are being built.
    Texts::getInstance().reload();
    openGl.restore();
    createUi();
    zoom.restoreScale(); // only now is the window on its display

    auto greeting = productName() + " " + ProductInfo::version;

    if (ProductInfo::website.isNotEmpty())
        greeting << ". " << ProductInfo::infoText;

    content.showInTipBar (greeting);
    startWebServices (ui, context);
}

void AudioEditor::respond (const Event&) { ui.dialogs.open<MidiSetupDialogTremlox> (context); }

void AudioEditor::createUi()
{
    content.addChildComponent (ui.menus);
    ui.dialogs.initialise (content);

    mainScreen = new MainScreen (ui, context, content);

    audioTriggerPanel = new AudioTriggerPanel (ui, context);
    content.addChildComponent (audioTriggerPanel);
    // Behind overlayLayer, so that what lives there, such as modrixLine, is painted over the
    // panel.
    audioTriggerPanel->toBehind (&mainScreen->overlayLayer);
    ui.events.addResponder (*this, EventId::OpenMidiSettings);

    // This has to come before addModrixScreens, where ModrixLine gets a reference to the library
    // view.
    libraryView = &createLibraryView (context, *mainScreen);
    addModrixScreens();
    addMenuEntries();
}

void AudioEditor::addModrixScreens()
{
    panelHost = &mainScreen->add<PanelHost> ({ 0, 92, 1040, 517 }, context.state);
    panelHost->createPanel = [this] (ModrixId id) { return createModrixUi (id, { ui, context }); };
    // modrixScreen is still null here and is read when the callback runs, so an empty chain may
    // not be reported before the next lines have created the screen.
    panelHost->onEmptyChain = [this] { modrixScreen->setVisible (true); };

    modrixScreen = new ModrixScreen (ui, context);
    mainScreen->addChildComponent (modrixScreen);

    modrixLine = new ModrixLine (ui, context, *modrixScreen, *libraryView);
    mainScreen->overlayLayer.addChildComponent (modrixLine);
}

void AudioEditor::addMenuEntries()
{
    auto& mainMenu = mainScreen->mainMenu;
    // The section builders hold copies of this local, so they don't depend on it after the
    // function has returned.
    const FileCommands files { *mainScreen, context };

    mainMenu.addSectionBuilder (MainMenu::preset, [this, files] (auto& menu) {
        files.addFxpEntries (menu);
        files.addWaveEntries (menu);
        addResetEntries (menu, context);
    });
    mainMenu.addSectionBuilder (MainMenu::soundFiles,
                                [files] (auto& menu) { files.addFolderEntries (menu); });
    mainMenu.addSectionBuilder (MainMenu::scaling,
                                [this] (auto& menu) { zoom.addMenuEntries (menu); });
    mainMenu.addSectionBuilder (MainMenu::settings, [this] (auto& menu) {
        openGl.addMenuEntry (menu);
        addSettingsEntries (menu, context);
    });
    mainMenu.addSectionBuilder (MainMenu::help, [this] (CallbackPopupMenu& menu) {
        menu.addItem ("Show Help", [this] { mainScreen->showHelp(); });
        addWebEntries (menu, context);
        menu.addItem ("System Information",
                      [this] { ui.dialogs.open<SystemInformationDialog> (createInformation()); });
    });
}

juce::ValueTree AudioEditor::createInformation()
{
    auto information = createSystemInformation (processor, context.sharedObjects, ui.preferences);
    information.appendChild (
        createUiInformation (*this, zoom.scalePercent, zoom.hostScale, ui.openGl.isActive()),
        nullptr);
    return information;
}

void AudioEditor::tick()
{
    if (mainScreen == nullptr)
        return;

    // The modifier keys are read before the ticks, so that whatever is ticked finds their present
    // state.
    ui.modifiers.update (ui.platform.readModifierKeys());
    ui.ticks.tick();
}

void AudioEditor::setScaleFactor (float hostScale)
{
    AudioProcessorEditor::setScaleFactor (hostScale);
    zoom.setHostScale (hostScale);
}

// Goes from the control to its host value and from there to the host's parameter. A component that
// is no such control, a control without a host value and a value without a parameter give -1,
// which stands for none.
int AudioEditor::getControlParameterIndex (juce::Component& component)
{
    if (auto* control = dynamic_cast<ReactiveControl*> (&component))
        if (auto* value = control->getHostParameter())
            if (const auto* parameter = context.hostValues.findParameter (value->getModel()))
                return parameter->getParameterIndex();

    return -1;
}
