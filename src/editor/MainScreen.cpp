/*
 * Builds the fixed frame of the editor: a background at the very back and a layer above the
 * screens with the header, the main menu and the tips. The constructor creates the layer first,
 * then puts itself behind it and fills the header piece by piece. After that the controls run by
 * themselves: they follow the plugin state and the sync status, and an event about updates
 * switches the menu's marker. The order in which the children are added decides what covers what.
 */
#include "editor/MainScreen.h"

#include "editor/EditorContext.h"
#include "editor/NotificationDisplay.h"
#include "editor/WebCommands.h"
#include "library/sync/SyncThread.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/Regions.h"
#include "ui/elements/SvgElement.h"
#include "ui/elements/TipView.h"
#include "ui/menus/MainMenu.h"

namespace
{
/** A button of the header has the size of its pictures, so it is placed when it has them. */
void placeInHeader (TvComponent& button, int x) { button.place (Placement::topLeft (x, 7)); }

void linkToWebsite (ClickControl& logo, const TextEntry& title, const juce::String& page)
{
    // Without a page there is nothing to open, so the logo lets clicks pass through to what is
    // behind it.
    if (page.isEmpty())
        return logo.setInterceptsMouseClicks (false, false);

    logo.setTip (title.value() + ".");
    logo.onClick = [&logo, &title, page] {
        logo.ui.dialogs.confirmOpenWebsite (title.value(), createLink (page));
    };
}
} // namespace

// The menu is added to the layer by the initialisers, so overlayLayer has to be declared before
// mainMenu.
MainScreen::MainScreen (UiContext& uiContext, EditorContext& editorContext, TvComponent& parent)
    : ImagePanel (uiContext),
      overlayLayer (parent.add<TvComponent> (parent.getLocalBounds())),
      mainMenu (overlayLayer.add<MainMenu> (Placement::topLeft (317, 7))),
      context (editorContext)
{
    setBackground (background_svg);
    setOpaque (true);
    addTo (parent, parent.getLocalBounds());
    toBack();

    // The layer covers the whole parent. It takes no clicks itself, only its children do;
    // otherwise the screens below could not be used.
    overlayLayer.setInterceptsMouseClicks (false, true);
    overlayLayer.add<TipView> ({ 20, 614, 1000, 18 });

    auto& header = overlayLayer.add<Box> ({ 0, 0, getWidth(), 44 }, ui.styles.topBarStyle());
    header.setOpaque (true);
    // The main menu is in the layer already, and the opaque bar would cover it. The controls added
    // later go in front anyway.
    header.toBack();

    addBypassSwitch();
    addLogos();
    addMasterMix();
    addHelpButton();
    addNotifications();
    reportTextErrors();

    // Set here for news that is known before this window opens; respond() handles what arrives
    // later.
    mainMenu.updateMarker->setVisible (getUpdateMessage (context).isNotEmpty());
    ui.events.addResponder (*this, EventId::UpdateAvailable);
}

void MainScreen::addBypassSwitch()
{
    auto& power = overlayLayer.add<FlipControl> ({}, &context.state.bypassed);
    power.addPart<SvgElement> (icon_main_power_shape_1a_svg, ui.styles.powerShapeIconStyle());
    power.addPart<SvgElement> (icon_main_power_1a_svg, ui.styles.powerIconStyle());
    power.setTip (Texts::getInstance().bypass.value());
    // Comes after the parts, since the button has no size before its pictures are in it.
    placeInHeader (power, 8);
}

void MainScreen::addMasterMix()
{
    auto& state = context.state;

    // The slider goes into the layer, and it is active only while the plugin isn't bypassed.
    ModrixControlFactory { overlayLayer, context }
        .masterSlider ({ 653, 7, 70, 30 }, state.masterMix, "Master Mix",
                       Texts::getInstance().tremloxMasterMix)
        .activeWhile ({ state.bypassed }, [&state] { return ! state.bypassed.value; });
}

void MainScreen::addLogos()
{
    const auto& texts = Texts::getInstance();
    auto& bypassed = context.state.bypassed;

    auto& product = overlayLayer.add<ClickControl> ({});
    auto& name = product.addPart<SvgElement> (logo_tremlox_1_svg, ui.styles.editorFrontIconStyle());
    // The callback runs long after this method. That works because both captured names are
    // references to objects that live on, the part and the state.
    name.follow (bypassed, [&] { name.setLookIndex (bypassed.get() ? 1 : 0); });
    linkToWebsite (product, texts.dialogVisitWebsiteTitleTremlox, ProductInfo::getProductUrl());
    placeInHeader (product, 45);

    auto& maker = overlayLayer.add<ClickControl> ({});
    maker.addPart<SvgElement> (logo_tolvane_1_svg, ui.styles.whiteIconStyle());
    linkToWebsite (maker, texts.dialogVisitWebsiteTitleTolvane, ProductInfo::website);
    placeInHeader (maker, 980);
}

void MainScreen::addHelpButton()
{
    auto& help = overlayLayer.add<ClickControl> ({});
    help.addPart<BackgroundElement> (ui.styles.iconButtonBackgroundStyle());
    help.addPart<SvgElement> (help_svg, ui.styles.svgIconStyle());
    help.setTip (Texts::getInstance().helpButton.value());
    // Reacts to the press and doesn't wait for the release.
    help.clickOnMouseDown = true;
    help.onClick = [this] { showHelp(); };
    placeInHeader (help, 354);
}

void MainScreen::showHelp()
{
    const auto& texts = Texts::getInstance();
    ui.dialogs.open<MultiMessageDialog> (616, texts.helpDialogTitleTremlox.value(),
                                         texts.helpDialogTextTremlox.value());
}

void MainScreen::addNotifications()
{
    auto& display = overlayLayer.add<NotificationDisplay> ({ 730, 7, 244, 30 }, context);
    auto& status = context.sync.status;

    // A sync shows its progress in the same place
    display.follow (status, [&] { display.setVisible (status.get().state == SyncStatus::idle); });

    // These two answer a click in an earlier window
    for (const auto kind :
         { NotificationKind::GlobalSidechainActive, NotificationKind::GlobalSidechainInactive })
        ui.events.send ({ EventId::RemoveNotification, int (kind) });
}

void MainScreen::reportTextErrors()
{
    auto& texts = Texts::getInstance();

    // report() is called only if a mode is set. The dialog is then left out only if report()
    // returns true and there are no messages.
    if (! texts.mode || (texts.report() && texts.messages.isEmpty()))
        return;

    auto lines = texts.messages;
    lines.insert (0, "Text source: " + (texts.source.type == TextSource::file ? texts.source.value
                                                                              : "BinaryData"));

    // The dialog gets an escaped copy, so that brackets or the like in a message aren't read as
    // regions. The clipboard gets the unescaped lines, which the callback keeps by value.
    auto shown = lines;
    std::transform (shown.begin(), shown.end(), shown.begin(), escapeRegions);

    const juce::StringArray buttons { "OK", "Copy errors" };
    ui.dialogs.open<MultiMessageDialog> (800, "Text Errors", shown, buttons).onResult =
        [lines] (int button) {
            if (button == 1)
                juce::SystemClipboard::copyTextToClipboard (lines.joinIntoString ("\n\n"));
        };
}

void MainScreen::respond (const Event&)
{
    // The message is read afresh and not taken from the event, so if there is none, the marker
    // disappears and no dialog opens.
    const auto hasNews = getUpdateMessage (context).isNotEmpty();
    mainMenu.updateMarker->setVisible (hasNews);

    if (hasNews)
        showNewUpdateDialog (ui, context);
}
