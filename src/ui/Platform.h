#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

/** What the editor asks of the operating system. */
struct Platform
{
    struct Keys
    {
        bool shift = false, control = false, alt = false, windows = false;
    };

    struct FileRequest
    {
        enum Mode { open, save } mode;
        juce::String title, pattern;
        juce::File start = {};
    };

    using FileReceiver = std::function<void (const juce::File&)>;

    Platform();

    /** The processor's physical ones. */
    static int countCores();

    /** Only addresses of the web and of mail: others could start a program. */
    void openWebAddress (const juce::String& address) const;

    /** Calls back later, unless the user cancels or the owner is gone by then. */
    void chooseFile (juce::Component& owner, const FileRequest&, FileReceiver) const;

    // The system's own functions. Tests put others in their place.
    std::function<Keys()> readModifierKeys; // on Windows also while the host has the keyboard
    std::function<void (const juce::String& address)> launchBrowser;
    std::function<void (const FileRequest&, FileReceiver)> showFileDialog;
    std::function<void (const juce::File&)> revealFile;

private:
    std::unique_ptr<juce::FileChooser> chooser;

    JUCE_DECLARE_NON_COPYABLE (Platform)
};
