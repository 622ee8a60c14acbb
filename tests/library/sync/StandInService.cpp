/*
 * Runs a small HTTP server on a thread of its own. Each connection carries one request, which is
 * read, unpacked, checked and recorded, then offered to the interceptor and otherwise answered
 * from the tables and files in memory. The mutex is held from the recording until the answer is
 * ready; as it is recursive, an interceptor may itself call store() or lock it. Replies can also
 * break off, stall or go on without end, to try out the client.
 */
#include "library/sync/StandInService.h"

#include "definitions/ProductInfo.h"

#include <gtest/gtest.h>
#include <juce_cryptography/juce_cryptography.h>

#include <csignal>

namespace
{
/** The first one or two are the keys. Not all are in the plug-in's order, or known to it. */
const std::map<juce::String, juce::StringArray> serviceColumns {
    { "presets", { "hash", "custom", "name", "rating", "author", "liked", "version" } },
    { "packs", { "name", "teaser", "image_hash" } },
    { "pack_positions", { "preset", "pack", "position" } },
    { "adverts", { "text" } }
};

// The form of Base64 that needs no escaping in a web form: the bytes fb ff give "+/8=" and so
// "-_8". readForm() reverses this.
juce::String toServiceBase64 (const juce::MemoryBlock& bytes)
{
    return juce::Base64::toBase64 (bytes.getData(), bytes.getSize())
        .replaceCharacters ("+/", "-_")
        .removeCharacters ("=");
}

StandInService::Fields readForm (const juce::String& form)
{
    EXPECT_TRUE (form.startsWith ("crc1="));
    // The checksum is the MD5 of the unpacked JSON without its closing zero, so it can be compared
    // only after unpacking.
    const auto checksum = form.substring (5).upToFirstOccurrenceOf ("&", false, false);
    auto data = form.fromFirstOccurrenceOf ("&data2=", false, false).replaceCharacters ("-_", "+/");

    juce::MemoryOutputStream packed;
    // Puts back the padding that the sender leaves out: 10 characters are filled up to (10 + 3) /
    // 4 * 4 = 12.
    EXPECT_TRUE (juce::Base64::convertFromBase64 (
        packed, data.paddedRight ('=', (data.length() + 3) / 4 * 4)));

    juce::MemoryInputStream packedStream (packed.getData(), packed.getDataSize(), false);
    juce::MemoryBlock json;
    juce::GZIPDecompressorInputStream (packedStream).readIntoMemoryBlock (json);

    const auto text = json.toString();
    EXPECT_EQ (json.getSize(), size_t (text.length()) + 1) << "ASCII with a zero at its end";
    EXPECT_EQ (toServiceBase64 (juce::MD5 (text.toUTF8()).getRawChecksumData()), checksum);
    // Skips the opening brace: the action has to be the first property.
    EXPECT_TRUE (text.substring (1).trimStart().startsWith ("\"action\""));

    StandInService::Fields fields;

    // A character beyond U+FFFF, such as the last one in awkwardText, comes as two halves, which
    // the way through UTF-16 joins.
    if (const auto parsed = juce::JSON::parse (text); auto* object = parsed.getDynamicObject())
        for (const auto& [name, value] : object->getProperties())
            fields[name.toString()] = value.toString().toUTF16(); // the parser leaves pairs apart

    return fields;
}
} // namespace

StandInService::StandInService()
{
#if ! JUCE_WINDOWS
    // Writing to a connection that the client has closed would otherwise end the whole test
    // process.
    std::signal (SIGPIPE, SIG_IGN);
    // Keeps a proxy set in the environment from getting the requests to this address.
    setenv ("no_proxy", "127.0.0.1", 1);
#endif

    // Port 0 lets the system choose a free one, so test processes can run side by side.
    EXPECT_TRUE (listener.createListener (0, "127.0.0.1"));
    address = "http://127.0.0.1:" + juce::String (listener.getBoundPort());
    formerAddress = std::exchange (ProductInfo::webService, address);

    // Started last, once the listener and the address are ready. The wait of 10 ms lets the loop
    // see the end soon even when nobody connects.
    thread = std::thread ([this] {
        while (! ends)
            if (listener.waitUntilReady (true, 10) == 1)
                talkTo (std::unique_ptr<juce::StreamingSocket> (listener.waitForNextConnection()));
    });
}

StandInService::~StandInService()
{
    ends = true;
    // This thread goes first, since it is the one that adds to the endless senders joined below.
    thread.join();

    for (auto& sender : endless)
        sender.join();

    ProductInfo::webService = formerAddress;
}

StandInService::Reply StandInService::say (const juce::String& text)
{
    juce::MemoryOutputStream packed;
    juce::GZIPCompressorOutputStream (packed, 1).write (text.toRawUTF8(), text.getNumBytesAsUTF8());
    // Counts characters, not bytes, so for text beyond ASCII the checksum covers just the first
    // part of the bytes.
    const juce::MD5 checksum (text.toRawUTF8(), size_t (text.length()));

    // The body is an "x", the packed text, a line feed and the checksum of the unpacked text.
    return { ("x" + toServiceBase64 (packed.getMemoryBlock()) + "\n" +
              toServiceBase64 (checksum.getRawChecksumData()))
                 .toStdString() };
}

void StandInService::intercept (std::function<std::optional<Reply> (Fields&)> function)
{
    // Waits until a request in progress has its answer. An empty function hands the answers back
    // to serve().
    const std::lock_guard lock (mutex);
    interceptor = std::move (function);
}

std::vector<StandInService::Fields> StandInService::takeRequests()
{
    const std::lock_guard lock (mutex);
    // Empties the list, so a call gives just the requests since the one before.
    return std::exchange (requests, {});
}

juce::String StandInService::store (const juce::String& contents)
{
    const std::lock_guard lock (mutex);
    const auto text = toServiceBase64 ({ contents.toRawUTF8(), contents.getNumBytesAsUTF8() });
    // The hash is that of the Base64 text, not of the contents, and applyCommand() forms it in the
    // same way for uploads.
    const auto hash = juce::MD5 (text.toUTF8()).toHexString();
    files[hash] = text;
    return hash;
}

void StandInService::talkTo (std::unique_ptr<juce::StreamingSocket> client)
{
    const auto send = [&] (const std::string& text) {
        client->write (text.data(), int (text.size()));
    };
    juce::String head;

    // Reads byte by byte, so nothing of the form after the empty line is taken. A client that
    // leaves early ends the talk without an answer.
    for (char c; ! head.endsWith ("\r\n\r\n"); head += c)
        if (client == nullptr || client->read (&c, 1, true) != 1)
            return;

    // Such a client holds its form back until it is told to go on.
    if (head.containsIgnoreCase ("100-continue"))
        send ("HTTP/1.1 100 Continue\r\n\r\n");

    const auto length = head.fromFirstOccurrenceOf ("Content-Length:", false, true).getIntValue();
    std::string form (size_t (length), ' ');

    if (length > 0 && client->read (form.data(), length, true) != length)
        return;

    const auto reply = answer (head, form);
    // These replies announce one byte more than they send, for example 11 for a body of 10. The
    // client then meets a closed connection or waits for the last byte.
    const auto isPartial = reply.manner == Reply::cutShort || reply.manner == Reply::stallsInBody;

    if (reply.manner != Reply::hangsUp && reply.manner != Reply::stalls)
    {
        auto text =
            "HTTP/1.1 " + std::to_string (reply.status) + " Status\r\nConnection: close\r\n";

        // Without a length, the end of the connection marks the end of the body.
        if (reply.manner == Reply::neverEnds)
            text += "Transfer-Encoding: chunked\r\n";
        else if (reply.manner != Reply::withoutLength)
            text += "Content-Length: " + std::to_string (reply.body.size() + isPartial) + "\r\n";

        if (! reply.location.empty())
            text += "Location: " + reply.location + "\r\n";

        send (text + "\r\n" + reply.body);
    }

    // Keeping the socket open makes the client wait; it closes when the service is destroyed.
    if (reply.manner == Reply::stalls || reply.manner == Reply::stallsInBody)
        stalled.push_back (std::move (client));

    // Sends from a thread of its own, so that other connections are still served. It stops when
    // the client leaves or the service ends.
    if (reply.manner == Reply::neverEnds)
        endless.emplace_back ([this, to = std::move (client)] {
            // The chunk's size is written in hexadecimal: 4000 is 0x4000, or 16384 bytes. The
            // empty chunk that would close the body never comes.
            const auto chunk = "4000\r\n" + std::string (0x4000, 'x') + "\r\n";

            while (! ends && to->write (chunk.data(), int (chunk.size())) > 0)
                continue;
        });

    // Counts after the answer, so requests that broke off while being read are left out.
    ++numRequests;
}

StandInService::Reply StandInService::answer (const juce::String& head, const juce::String& form)
{
    const auto isDownload = head.startsWith ("GET /sound?key=a%20b ");
    EXPECT_TRUE (isDownload || head.startsWith ("POST /connect_2022/v1.py ")) << head;
    auto request = isDownload ? Fields { { "action", "GET" } } : readForm (form);

    const std::lock_guard lock (mutex);
    // Recorded as it came: the interceptor may change the fields afterwards, and serve() then
    // works with the changed ones.
    requests.push_back (request);

    if (interceptor != nullptr)
        if (const auto reply = interceptor (request))
            return *reply;

    return isDownload ? Reply { sound } : say (serve (request));
}

// Takes no lock itself; answer() holds the mutex around it. The first line of the result is the
// status word, and the value follows.
juce::String StandInService::serve (const Fields& request)
{
    const auto& action = request.at ("action");

    if (action == "check_for_update")
        return "OK\n" + news;
    if (action == "get_username")
        return "OK\n" + userName;
    if (action == "get_file")
        return "OK\n" + address + "/sound?key=a%20b";
    if (action == "get_db")
        return "OK\n" + writeLibrary();

    if (action == "queue")
    {
        applyCommand (request);
        return "OK";
    }

    if (action != "get_files")
        return "Error\nUnknown action";

    juce::String text ("OK");

    // The files come in the order asked for, one on a line. An unknown hash gives an empty line,
    // so the places still match.
    for (const auto& hash : juce::StringArray::fromTokens (request.at ("file_hashes"), ",", {}))
        text << "\n" << files[hash];

    return text;
}

void StandInService::applyCommand (Fields command)
{
    const auto& columns = serviceColumns.at (command["table"]);
    auto& rows = tables[command["table"]];

    // A pack position is found by preset and pack together, the other tables by their first column
    // alone.
    Fields key { { columns[0], command["row_key"] } };

    if (command["table"] == "pack_positions")
        key[columns[1]] = command["row_subkey"];

    // Both maps are sorted, so std::includes can test whether the row holds all pairs of the key.
    auto row = std::find_if (rows.begin(), rows.end(), [&] (const Fields& fields) {
        return std::includes (fields.begin(), fields.end(), key.begin(), key.end());
    });

    // Only "new" makes a row, and one that exists is overwritten instead of doubled. Other
    // commands for a missing row do nothing.
    if (row == rows.end() && command["command"] == "new")
        row = rows.insert (row, key);

    if (row == rows.end())
        return;

    // Columns that weren't sent keep their values.
    for (const auto& column : columns)
        if (command.count ("column_" + column) != 0)
            (*row)[column] = command["column_" + column];

    if (command.count ("file_data") != 0)
        files[juce::MD5 (command["file_data"].toUTF8()).toHexString()] = command["file_data"];

    if (command["command"] == "delete")
        rows.erase (row);
}

juce::String StandInService::writeLibrary()
{
    juce::StringArray lines;

    // Each table starts with a line that names its columns, and its rows follow in that order. A
    // table without rows still gets its line.
    for (const auto& [table, columns] : serviceColumns)
    {
        lines.add ("#table:" + table + "#" + columns.joinIntoString ("#"));

        for (auto row : tables[table])
        {
            juce::StringArray values;

            // The replaced characters separate values and lines. A column that the row lacks
            // becomes an empty value.
            for (const auto& column : columns)
                values.add (row[column].replaceCharacters ("#\r\n", "   "));

            lines.add (values.joinIntoString ("#"));
        }
    }

    return lines.joinIntoString ("\n");
}
