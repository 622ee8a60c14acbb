/*
 * Sleeps until something changes in one of several folders and returns a bit for each, in the
 * order in which the constructor got them. Windows' change notifications and Linux's inotify each
 * have an implementation. Both also wait for a wake event that is never reset, so after wake the
 * caller must stop by itself or it would spin.
 */
#include "resources/FolderChangeSource.h"

#if JUCE_WINDOWS

#include <windows.h>

FolderChangeSource::FolderChangeSource (const std::vector<juce::File>& folders)
    : wakeEvent (CreateEventW (nullptr, TRUE, FALSE, nullptr))
{
    constexpr auto changes = FILE_NOTIFY_CHANGE_FILE_NAME | FILE_NOTIFY_CHANGE_DIR_NAME |
                             FILE_NOTIFY_CHANGE_SIZE | FILE_NOTIFY_CHANGE_LAST_WRITE;

    // A folder that can't be watched leaves an invalid handle in the list, so that positions still
    // match the folders.
    for (const auto& folder : folders)
        watches.push_back (FindFirstChangeNotificationW (
            folder.getFullPathName().toWideCharPointer(), FALSE, changes));
}

FolderChangeSource::~FolderChangeSource()
{
    for (auto* watch : watches)
        if (watch != INVALID_HANDLE_VALUE)
            FindCloseChangeNotification (watch);

    CloseHandle (wakeEvent);
}

FolderChangeSource::Folders FolderChangeSource::wait()
{
    // Invalid handles are left out, since one would make the whole wait fail. Windows takes 64
    // handles at most: 62 folders and the wake event make 63.
    std::vector<HANDLE> handles { wakeEvent };
    std::remove_copy (watches.begin(), watches.end(), std::back_inserter (handles),
                      INVALID_HANDLE_VALUE);

    if (WaitForMultipleObjects (DWORD (handles.size()), handles.data(), FALSE, INFINITE) ==
        WAIT_FAILED)
        Sleep (100); // the caller tries again

    Folders changed;

    for (size_t i = 0; i < watches.size(); ++i)
    {
        // The wait tells of one handle though several may be signalled, so each is asked here
        // without waiting. FindNextChangeNotification arms it for the next change.
        auto& watch = watches[i];
        changed[i] =
            watch != INVALID_HANDLE_VALUE && WaitForSingleObject (watch, 0) == WAIT_OBJECT_0;

        // The handle of a deleted folder would end every wait at once
        if (changed[i] && ! FindNextChangeNotification (watch))
            FindCloseChangeNotification (std::exchange (watch, INVALID_HANDLE_VALUE));
    }

    return changed;
}

void FolderChangeSource::wake() { SetEvent (wakeEvent); }

#else

#include <poll.h>
#include <sys/eventfd.h>
#include <sys/inotify.h>
#include <unistd.h>

// The reports must not block: when only the wake event has ended the poll, there is nothing to
// read.
FolderChangeSource::FolderChangeSource (const std::vector<juce::File>& folders)
    : wakeEvent (eventfd (0, EFD_CLOEXEC)),
      reports (inotify_init1 (IN_CLOEXEC | IN_NONBLOCK))
{
    constexpr auto changes =
        IN_CREATE | IN_DELETE | IN_MOVE | IN_MODIFY | IN_CLOSE_WRITE | IN_ONLYDIR;

    for (const auto& folder : folders)
        watches.push_back (
            inotify_add_watch (reports, folder.getFullPathName().toRawUTF8(), changes));
}

FolderChangeSource::~FolderChangeSource()
{
    close (reports);
    close (wakeEvent);
}

FolderChangeSource::Folders FolderChangeSource::wait()
{
    // Without a wake event the poll ends every 100 ms, so that the caller can still look whether
    // to stop.
    pollfd sources[] = { { wakeEvent, POLLIN, 0 }, { reports, POLLIN, 0 } };
    poll (sources, std::size (sources), wakeEvent < 0 ? 100 : -1);

    char bytes[4096];
    const auto size = read (reports, bytes, sizeof (bytes));
    Folders changed;

    // A failed read gives -1 and the loop is skipped. Each report is a header of 16 bytes and a
    // name of `len` bytes: after a name of 16, the next report starts at 32.
    for (ssize_t position = 0; position < size;)
    {
        const auto report = juce::readUnaligned<inotify_event> (bytes + position);
        position += ssize_t (sizeof (report) + report.len);

        // An overflow means that reports were lost, and it names no folder, so all count as
        // changed.
        for (size_t i = 0; i < watches.size(); ++i)
            if (watches[i] == report.wd || (report.mask & IN_Q_OVERFLOW) != 0)
                changed.set (i);
    }

    return changed;
}

void FolderChangeSource::wake() { eventfd_write (wakeEvent, 1); }

#endif
