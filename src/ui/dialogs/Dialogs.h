#pragma once

#include "core/Events.h"
#include "ui/dialogs/StandardDialogs.h"

/** The layer of the editor on which dialogs open, the latest on top. It shows the instance's errors
    too. */
struct Dialogs : TvComponent, private EventResponder
{
    explicit Dialogs (UiContext&);

    /** From now on errors wait for the next editor. */
    ~Dialogs() override;

    /** Covers the parent, and shows the errors that have waited. */
    void initialise (juce::Component& parent);

    template <typename T, typename... Arguments>
    T& open (Arguments&&... arguments)
    {
        return *new T (ui, std::forward<Arguments> (arguments)...);
    }

    /** Calls the action if the user presses the button with this number. */
    void confirm (const DialogTexts&, int button, std::function<void()> action,
                  int width = ConfirmDialog::usualWidth);

    void showMessage (const DialogTexts&, int width = ConfirmDialog::usualWidth);

    void confirmOpenWebsite (const juce::String& title, const juce::String& address);

private:
    void respond (const Event&) override;
    void childrenChanged() override { toFront (false); }
};
