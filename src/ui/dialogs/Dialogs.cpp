#include "ui/dialogs/Dialogs.h"

#include "texts/Texts.h"
#include "ui/Platform.h"
#include "ui/elements/Regions.h"

namespace
{
/** At empty lines, but not within quotes. */
juce::StringArray splitIntoParagraphs (const juce::String& text)
{
    const juce::String mark ("\x01");
    auto paragraphs = juce::StringArray::fromTokens (text.replace ("\n\n", mark), mark, "'\"");

    for (auto& paragraph : paragraphs)
        paragraph = paragraph.replace (mark, "\n\n");

    return paragraphs;
}
} // namespace

Dialogs::Dialogs (UiContext& context) : TvComponent (context)
{
    setInterceptsMouseClicks (false, true);
    setAlwaysOnTop (true);
}

Dialogs::~Dialogs() { ui.events.startCollecting(); }

void Dialogs::initialise (juce::Component& parent)
{
    addTo (parent, parent.getLocalBounds());
    ui.events.addResponder (*this, EventId::Error);
    ui.events.stopCollecting();
}

// Errors quote paths, exceptions and servers, so nothing in them counts as mark-up
void Dialogs::respond (const Event& error)
{
    const auto title = error.text.upToFirstOccurrenceOf ("\n", false, false);
    const auto body = escapeRegions (error.text.fromFirstOccurrenceOf ("\n", false, false));
    open<MultiMessageDialog> (ConfirmDialog::usualWidth, title, splitIntoParagraphs (body));
}

void Dialogs::confirm (const DialogTexts& texts, int button, std::function<void()> action,
                       int width)
{
    open<ConfirmDialog> (texts, width).onResult = [button, action] (int pressed) {
        if (pressed == button)
            action();
    };
}

void Dialogs::showMessage (const DialogTexts& texts, int width)
{
    open<ConfirmDialog> (texts, width, texts.note.trim().isEmpty() ? 150 : 164);
}

void Dialogs::confirmOpenWebsite (const juce::String& title, const juce::String& address)
{
    auto shown = address.upToFirstOccurrenceOf ("?", false, false)
                     .fromFirstOccurrenceOf ("//", false, false);

    if (shown.startsWith ("www."))
        shown = shown.substring (4);

    const auto question =
        Texts::getInstance().dialogVisitWebsitePrompt.format ({ { "url", escapeRegions (shown) } });

    confirm ({ title, question, {}, { "OK", "Cancel" } }, 0,
             [this, address] { ui.platform.openWebAddress (address); });
}
