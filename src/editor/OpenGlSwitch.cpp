/*
 * Attaches an OpenGL context to the editor window or removes it, and stores the choice as a
 * preference. enable() changes only the drawing, while keep() writes the preference as well.
 * tryOut() switches on first and leaves the rest to a dialog that answers by itself after ten
 * seconds.
 */
#include "editor/OpenGlSwitch.h"

#include "definitions/Preferences.h"
#include "texts/Texts.h"
#include "ui/OpenGlHandler.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/menus/CallbackPopupMenu.h"

#include <juce_opengl/juce_opengl.h>

namespace
{
struct CountDownDialog : ConfirmDialog, juce::Timer
{
    enum Result { yes, no, timeOut };
    static constexpr int seconds = 10;

    CountDownDialog (UiContext& context, const Texts& texts)
        : ConfirmDialog (context,
                         { texts.openGlTitle.value(),
                           texts.openGlQuestion.value(),
                           describe (seconds),
                           { texts.openGlButtonYes.value(), texts.openGlButtonNo.value() } })
    {
        startTimer (1000);
    }

    static juce::String describe (int left)
    {
        return Texts::getInstance().openGlCountdown.format (
            { { "countdown", juce::String (left) } });
    }

    void timerCallback() override
    {
        // The note goes from 10 down to 1, and the tenth tick ends the dialog.
        if (--secondsLeft > 0)
            note.text.setText (describe (secondsLeft));
        else
            finish (timeOut);
    }

    int secondsLeft = seconds;
};
} // namespace

OpenGlSwitch::OpenGlSwitch (juce::Component& editor, UiContext& context)
    : window (editor),
      ui (context)
{
}

// Defined here, where OpenGLContext is a complete type, as the unique_ptr needs that to delete the
// renderer.
OpenGlSwitch::~OpenGlSwitch() = default;

bool OpenGlSwitch::isPreferred() const
{
    return ui.preferences.getValue (Preferences::useOpenGl) == "yes";
}

void OpenGlSwitch::restore() { enable (isPreferred()); }

void OpenGlSwitch::enable (bool shouldUse)
{
    if (! shouldUse)
    {
        // Destroying the context also detaches it from the window.
        renderer.reset();
    }
    else if (renderer == nullptr)
    {
        renderer = std::make_unique<juce::OpenGLContext>();
        // The version has to be set before the context is attached.
        renderer->setOpenGLVersionRequired (juce::OpenGLContext::openGL3_2);
        renderer->attachTo (window);
    }

    ui.openGl.setOpenGlActive (shouldUse);
}

void OpenGlSwitch::keep (bool shouldUse)
{
    ui.preferences.setValue (Preferences::useOpenGl, shouldUse ? "yes" : "no");
    enable (shouldUse);
}

void OpenGlSwitch::tryOut()
{
    const auto& texts = Texts::getInstance();
    // Comes before the dialog opens, so that the question itself is drawn with OpenGL. The
    // preference stays the old one until keep() runs.
    enable (true);

    ui.dialogs.open<CountDownDialog> (texts).onResult = [this, &texts] (int result) {
        // Every result but yes, the timeout included, switches back and stores "no".
        keep (result == CountDownDialog::yes);

        if (result == CountDownDialog::yes)
            ui.events.send ({ EventId::Error, texts.openGlActivated.value() });
        else if (result == CountDownDialog::timeOut)
            ui.events.send ({ EventId::Error, texts.openGlTimeout.value() });
    };
}

// Ticked by what this window does: another instance may have changed the preference since
void OpenGlSwitch::addMenuEntry (CallbackPopupMenu& menu)
{
    const auto isOn = ui.openGl.isActive();
    menu.addItem ("Use OpenGL Graphics", [this, isOn] { isOn ? keep (false) : tryOut(); })
        .setTicked (isOn);
}
