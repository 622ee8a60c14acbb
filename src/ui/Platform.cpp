#include "ui/Platform.h"

#if JUCE_WINDOWS
#include <windows.h>
#endif

namespace
{
Platform::Keys readKeyboard()
{
#if JUCE_WINDOWS
    const auto isDown = [] (int key) { return GetAsyncKeyState (key) < 0; };
    return { isDown (VK_SHIFT), isDown (VK_CONTROL), isDown (VK_MENU), isDown (VK_LWIN) };
#else
    // What the events have told. Asking the X server would draw waiting events out of its socket,
    // and JUCE would not handle them before the next one comes.
    constexpr int leftSuperKeysym = 0xffeb;
    const auto keys = juce::ModifierKeys::currentModifiers;

    // JUCE can look for a key only where there is a display, as there is if Ctrl is down
    return { keys.isShiftDown(), keys.isCtrlDown(), keys.isAltDown(),
             keys.isCtrlDown() && juce::KeyPress::isKeyCurrentlyDown (leftSuperKeysym) };
#endif
}

/** On Linux the address becomes part of a command line. */
bool isWebAddress (const juce::String& address)
{
    const auto hasScheme = address.startsWithIgnoreCase ("https://") ||
                           address.startsWithIgnoreCase ("http://") ||
                           address.startsWithIgnoreCase ("mailto:");

    return hasScheme && address.toLowerCase().containsOnly (
                            "abcdefghijklmnopqrstuvwxyz0123456789-._~:/?#[]@&()+,;=%");
}
} // namespace

Platform::Platform()
    : readModifierKeys (readKeyboard),
      launchBrowser ([] (auto& address) { juce::Process::openDocument (address, {}); }),
      revealFile (&juce::File::revealToUser)
{
    showFileDialog = [this] (const FileRequest& request, FileReceiver receiver) {
        using Flags = juce::FileBrowserComponent;
        const auto mode = request.mode == FileRequest::save
                              ? Flags::saveMode | Flags::warnAboutOverwriting
                              : int (Flags::openMode);

        chooser =
            std::make_unique<juce::FileChooser> (request.title, request.start, request.pattern);
        chooser->launchAsync (mode | Flags::canSelectFiles,
                              [receiver] (auto& done) { receiver (done.getResult()); });
    };
}

int Platform::countCores()
{
#if JUCE_WINDOWS // built with MinGW, JUCE always answers 1
    DWORD size = 0;
    GetLogicalProcessorInformation (nullptr, &size);
    std::vector<SYSTEM_LOGICAL_PROCESSOR_INFORMATION> parts (
        size / sizeof (SYSTEM_LOGICAL_PROCESSOR_INFORMATION));

    if (GetLogicalProcessorInformation (parts.data(), &size))
        return int (std::count_if (parts.begin(), parts.end(), [] (const auto& part) {
            return part.Relationship == RelationProcessorCore;
        }));
#endif
    return juce::SystemStats::getNumPhysicalCpus();
}

void Platform::openWebAddress (const juce::String& address) const
{
    if (isWebAddress (address))
        launchBrowser (address);
}

void Platform::chooseFile (juce::Component& owner, const FileRequest& request,
                           FileReceiver receiver) const
{
    showFileDialog (request, [alive = juce::Component::SafePointer (&owner),
                              receiver = std::move (receiver)] (const juce::File& file) {
        if (alive != nullptr && file != juce::File())
            receiver (file);
    });
}
