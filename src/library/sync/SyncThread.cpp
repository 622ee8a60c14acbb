/*
 * Runs a sync of the library on a worker thread and shows its course on the message side.
 * startSync launches run, whose steps follow one another until one returns false. The worker
 * leaves statuses and the user's name in news under newsLock, and queueDrained passes them on to
 * status and userName on the message side. A time in the preferences, renewed while the run lasts,
 * lets other instances see that a sync is under way.
 */
#include "library/sync/SyncThread.h"

#include "core/Base64.h"
#include "core/Events.h"
#include "core/SafeFile.h"
#include "core/ServiceProvider.h"
#include "definitions/Preferences.h"
#include "library/DownloadHandler.h"
#include "library/RequestInfo.h"
#include "library/sync/LibraryCommandQueue.h"
#include "library/sync/TextLines.h"
#include "pluginstate/OldDocuments.h"
#include "resources/DownloadStore.h"
#include "texts/Texts.h"

namespace
{
// While an instance syncs it keeps writing the time into the preferences
constexpr int beatMilliseconds = 500;
constexpr int beatLifeMilliseconds = 2000;

constexpr int filesPerRequest = 50;
constexpr juce::int64 maxUploadBytes = 2 << 20;

/** "Rain Drops" for "2 NATURE/12 Rain Drops v2.wav". */
juce::String getSoundName (const juce::String& path)
{
    // "12 Rain.wav" has one space and gives "Rain.wav"; a file name without a space gives an empty
    // text.
    return path.fromLastOccurrenceOf ("/", false, false)
        .fromFirstOccurrenceOf (" ", false, false)
        .upToLastOccurrenceOf (" ", false, false);
}
} // namespace

SyncThread::SyncThread (ServiceProvider& services, TaskQueue& messageQueue, Database& library,
                        const juce::File& dataFolder, DownloadHandler& downloadHandler,
                        SimpleStateModel<juce::String>& userNameModel)
    : preferences (*services.getService<Preferences> (ServiceDomain::Base)),
      events (*services.getService<EventFactory> (ServiceDomain::Base)),
      database (library),
      folder (dataFolder),
      downloads (downloadHandler),
      userName (userNameModel),
      worker (services, "SyncThread")
{
    messageQueue.listeners.addListener (*this);
}

bool SyncThread::startSync()
{
    if (! web.hasService())
        return false;

    const auto anyBeat = preferences.getValue (Preferences::sync).getLargeIntValue();

    // A time far ahead is from before the clock was put back
    if (std::abs (web.getMilliseconds() - anyBeat) < beatLifeMilliseconds)
    {
        events.send ({ EventId::Error, Texts::getInstance().syncMessageOtherInstance.value() });
        return false;
    }

    // A call during this object's own run normally ends at the check above. It gets here when no
    // beat was written for two seconds; then no second job starts, and the beat is renewed.
    if (! isRunning())
    {
        // Without this, the finished and idle states still waiting in news would reach status
        // after the new accepted.
        queueDrained(); // the end of the run before

        if (! worker.start ([this] { run(); }))
            return false;

        // What the new run publishes waits in news for this same thread, so accepted comes before
        // starting.
        status.setValue ({ {}, 0, SyncStatus::accepted });
    }

    beat();
    return true;
}

void SyncThread::beat()
{
    lastBeat = web.getMilliseconds();
    preferences.setValue (Preferences::sync, juce::String (lastBeat));
}

void SyncThread::queueDrained()
{
    // Takes the news out in one go, so that the lock is free again before observers run; they
    // can't hold up publish.
    const auto [statuses, newName] = [this] {
        const std::lock_guard lock (newsLock);
        return std::exchange (news, {});
    }();

    if (newName)
        userName.setValue (*newName);

    for (const auto& next : statuses)
        status.setValue (next);

    // std::abs also renews the beat when the clock was put back, instead of waiting for it to
    // catch up.
    if (isRunning() && std::abs (web.getMilliseconds() - lastBeat) >= beatMilliseconds)
        beat();
}

void SyncThread::publish (const SyncStatus& next)
{
    if (worker.threadShouldExit())
        return;

    const std::lock_guard lock (newsLock);
    // published is what was pushed last, so it equals the back of a waiting list that isn't empty.
    // Progress 0.1 and then 0.2 of one step leaves 0.2; a new text or state is added, so a slow
    // message thread still gets every step.
    auto& waiting = news.statuses;

    // Nobody would see more than the latest progress of a step
    if (! waiting.empty() && next.state == published.state && next.text == published.text)
        waiting.pop_back();

    waiting.push_back (next);
    published = next;
}

void SyncThread::showStep (const juce::String& text, float progress)
{
    publish ({ text, progress, SyncStatus::running });
}

void SyncThread::run()
{
    const juce::ScopeGuard atAnyEnd { [this] {
        publish ({ {}, 0, SyncStatus::finished });
        publish ({});
    } };

    publish ({ {}, 0, SyncStatus::starting });
    showStep ({});

    if (accountMail.isEmpty())
        accountMail = accountName (preferences.getValue (Preferences::mail));

    // The first step to return false ends the run, so finalize is reached after all the others
    // have succeeded and not before.
    if (! downloadSoundFiles())
        preferences.setValue (Preferences::downloadFileDialog, {}); // the editor asks again
    else if (getUserNameFromServer() && uploadQueue() && downloadPresetLibrary() &&
             downloadPresetFiles())
        finalize();
}

// A cancelled result ends the run without a message. Steps also pass in failures of their own, to
// report them and get the false to return.
bool SyncThread::succeeds (const WebResult& result)
{
    if (result.code == WebResult::failed && ! worker.threadShouldExit())
        events.send ({ EventId::Error, result.text });

    return result.code == WebResult::ok;
}

// None means failed or cancelled, with any error already sent. An empty answer is still a success,
// so callers test the optional and not the text.
std::optional<juce::String> SyncThread::request (const juce::String& action,
                                                 WebClient::Fields fields)
{
    fields.emplace ("email", accountMail);
    const auto result = web.sendRequest (action, fields);
    return succeeds (result) ? std::optional (result.text) : std::nullopt;
}

bool SyncThread::downloadSoundFiles()
{
    showStep ("Download sound files");
    downloads.verifyDownloadedFiles();
    // At least 1, so that it can divide. Of four files the progress shown is 0, 0.25, 0.5 and
    // 0.75.
    const auto total = float (std::max (1, downloads.countPendingDownloads()));

    for (auto done = 0.0f; const auto file = downloads.getNextPendingDownload(); ++done)
    {
        showStep ("Download sound file: " + getSoundName (file->path),
                  std::min (1.0f, done / total));
        const auto address =
            request ("get_file", { { "kind", file->kind }, { "path", file->path } });

        // The loop passes on no position, so setDownloaded has to change what comes next; its
        // failure must end the step.
        if (! address ||
            ! succeeds (web.downloadFile (*address, downloads.getLocalFile (*file),
                                          DownloadHandler::minimumSize)) ||
            ! downloads.setDownloaded (*file, true))
            return false;
    }

    return true;
}

bool SyncThread::getUserNameFromServer()
{
    showStep ("Contact server");
    const auto answer = request ("get_username");

    if (! answer)
        return false;

    const auto name = *answer == "Unknown" ? juce::String() : *answer;
    preferences.setValue (Preferences::username, name);

    // The model belongs to the message side, so the name goes there through news.
    const std::lock_guard lock (newsLock);
    news.userName = name;
    return true;
}

WebClient::Fields SyncThread::getUploadFields (const std::vector<LibraryCommand>& group) const
{
    const auto& first = group.front();
    const auto word = first.command.upToFirstOccurrenceOf ("__", false, false);

    WebClient::Fields fields { { "command", word },
                               { "table", first.tableName },
                               { "row_key", first.rowKey },
                               { "row_subkey", first.rowSubkey } };

    for (const auto& command : group)
        if (command.column.isNotEmpty())
            fields.emplace ("column_" + command.column, command.value);

    if (word == LibraryCommand::deleteRow)
        return fields;

    // A file goes along with the command that first names it
    const auto& [table, fileColumn] = SyncedTable::find (first.tableName);

    if (fileColumn == nullptr)
        return fields;

    // The first column is the row's key, which goes as "row_key" and not as a "column_" field.
    const auto isKey = table.findColumn (fileColumn) == table.columns.data();
    const auto naming = fields.find (isKey ? "row_key" : "column_" + juce::String (fileColumn));

    // Every command has a "row_key", so if that names the file, just "new" takes it along;
    // otherwise each later change of the row would send it again.
    if (naming == fields.end() || (isKey && word != "new"))
        return fields;

    const auto file = fetchFromDownloadCache (folder, naming->second);

    // A file that is too large, empty or unreadable is left out, and the command goes without it.
    if (juce::MemoryBlock bytes;
        file.getSize() <= maxUploadBytes && file.loadFileAsData (bytes) && ! bytes.isEmpty())
        fields["file_data"] = base64Encode (bytes.getData(), bytes.getSize());

    return fields;
}

bool SyncThread::uploadQueue()
{
    showStep ("Upload queue");
    LibraryCommandQueue queue { database };
    const auto commands = queue.markAndRead();

    if (! commands)
        return false;

    const auto groups = groupCommands (*commands);

    for (size_t i = 0; i < groups.size(); ++i)
    {
        showProgress (float (i) / float (groups.size()));

        // A group leaves the queue once the service has taken it, so a run that breaks off after 3
        // of 10 keeps the other 7.
        if (! request ("queue", getUploadFields (groups[i])) || ! queue.removeSent (groups[i]))
            return false;
    }

    return true;
}

bool SyncThread::downloadPresetLibrary()
{
    showStep ("Download preset library");
    const auto text =
        request ("get_db", { { "preset_version", juce::String (currentDocumentVersion) } });

    if (! text)
        return false;

    // The import reports through showProgress, which repeats the text published last, so this one
    // has to be shown before fillCopies.
    showStep ("Parse data");
    const auto result = libraryImport.fillCopies (*text);

    if (result == LibraryImport::Result::NoLibrary)
        return succeeds (
            { WebResult::failed, Texts::getInstance().errorInternetProtocolError.value() });

    return result == LibraryImport::Result::Done;
}

bool SyncThread::downloadPresetFiles()
{
    showStep ("Download preset files");
    const auto hashes = libraryImport.getFileHashes();

    if (! hashes)
        return false;

    juce::StringArray missing;

    for (const auto& hash : *hashes)
    {
        if (worker.threadShouldExit())
            return false;

        if (const auto file = getDownloadCacheFile (folder, hash);
            file != juce::File() && ! file.existsAsFile())
            missing.add (hash);
    }

    // 120 missing files go as 50, 50 and 20, shown as 1/120, 51/120 and 101/120.
    for (int first = 0; first < missing.size(); first += filesPerRequest)
    {
        showStep ("Get file " + juce::String (first + 1) + "/" + juce::String (missing.size()),
                  float (first) / float (missing.size()));

        if (! downloadBatch (
                { missing.begin() + first, std::min (filesPerRequest, missing.size() - first) }))
            return false;
    }

    return true;
}

/** A file that can't be written stays missing, and the next run asks for it again. */
bool SyncThread::downloadBatch (const juce::StringArray& hashes)
{
    const auto text = request ("get_files", { { "file_hashes", hashes.joinIntoString (",") } });

    if (! text)
        return false;

    const auto lines = findLines (*text, size_t (hashes.size()) + 1); // one more fits no hash

    for (int i = 0; i < int (lines.size()); ++i)
    {
        if (worker.threadShouldExit())
            return false;

        const auto bytes = base64Decode (lines[size_t (i)]);

        // hashes[i] past the end is an empty string in JUCE, which no MD5 equals. Fewer lines than
        // hashes pass, and the rest stays missing.
        if (md5Hex (bytes) != hashes[i])
            return succeeds (
                { WebResult::failed, Texts::getInstance().errorInternetConnectionBroken.value() });

        writeFileSafely (getDownloadCacheFile (folder, hashes[i]), bytes.getData(),
                         bytes.getSize());
    }

    return true;
}

void SyncThread::finalize()
{
    showStep ("Finalize");
    libraryImport.moveIntoPlace();

    // VACUUM rewrites the whole database file to drop its unused pages, which can take long; no
    // later step depends on it, so a stop skips it.
    if (! worker.threadShouldExit())
        database.execute ("VACUUM");
}
