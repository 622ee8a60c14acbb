/*
 * Sends requests to the web service and loads files from the addresses it gives. sendRequest packs
 * the action and fields into a URL, and readReply unpacks and checks what transferByHttp brings
 * back; then the loop returns, tries again, or on HOLD goes on with a request for the result by
 * its id. downloadFile makes one try and checks status and length but no checksum. Both look at
 * the worker before judging a transfer, so a stop comes out as cancelled and not as a lost
 * connection.
 */
#include "library/sync/WebClient.h"

#include "core/Base64.h"
#include "core/SafeFile.h"
#include "library/RequestInfo.h"
#include "library/sync/HttpTransfer.h"
#include "resources/DownloadStore.h"
#include "texts/Texts.h"

#include <juce_cryptography/juce_cryptography.h>
#include <optional>

namespace
{
constexpr auto servicePath = "/connect_2022/v1.py";
constexpr int maxRetries = 3;
constexpr int holdMilliseconds = 10000;
constexpr size_t maxTextBytes = 64 << 10; // of a value that is shown, stored or sent back

/** The fields as JSON: packed in "data2", and their checksum in "crc1". */
juce::URL createRequest (const juce::String& service, const juce::String& action,
                         const WebClient::Fields& fields)
{
    const juce::var object (new juce::DynamicObject);
    auto& properties = object.getDynamicObject()->getProperties();
    properties.set ("action", action);

    // set replaces a value, so on the same key requestInfo wins over a field, and either over the
    // action.
    for (const auto* entries : { &fields, &requestInfo() })
        for (const auto& [key, value] : *entries)
            properties.set (key, value);

    const auto json = juce::JSON::toString (object);
    const auto digest = md5Digest (json);

    juce::MemoryOutputStream packed;
    // The unnamed stream is destroyed at the end of this statement, which writes out its rest;
    // packed is incomplete before that. The + 1 sends the closing zero too.
    juce::GZIPCompressorOutputStream (packed, 9).write (json.toRawUTF8(),
                                                        json.getNumBytesAsUTF8() + 1);

    return addQueryParameters (
        service + servicePath,
        { { "crc1", base64Encode (digest.getData(), digest.getSize()) },
          { "data2", base64Encode (packed.getData(), packed.getDataSize()) } });
}

/** None when it is too long, is no text, doesn't fit its checksum, or the thread should exit. */
std::optional<juce::String> unpackReply (std::string_view data, std::string_view checksum,
                                         size_t maxBytes)
{
    const auto packed = base64Decode (data);
    juce::MemoryInputStream packedStream (packed, false);
    juce::GZIPDecompressorInputStream unpacker (packedStream);
    std::string bytes; // a stream of JUCE's would be copied anew for each MB
    char piece[16384];

    // The limit is tested for each piece, so a small reply that unpacks to gigabytes is dropped at
    // most 16,384 bytes beyond it.
    for (int size; (size = unpacker.read (piece, sizeof (piece))) > 0;)
    {
        bytes.append (piece, size_t (size));

        if (bytes.size() > maxBytes || juce::Thread::currentThreadShouldExit())
            return {};
    }

    const auto* utf8 = bytes.c_str();

    if (! juce::CharPointer_UTF8::isValidString (utf8, int (bytes.size())))
        return {};

    // The service sums up as many bytes as the text has characters
    const juce::String text { juce::CharPointer_UTF8 (utf8) };
    // "Café" has 4 characters in 5 bytes, so the sum covers its first 4 bytes. Characters are
    // never more than bytes, so this stays inside the text.
    const auto digest = juce::MD5 (utf8, size_t (text.length())).getRawChecksumData();
    return digest == base64Decode (checksum) ? std::optional (text) : std::nullopt;
}

/** What one exchange has brought: a status word and a value, or a problem that may pass. */
struct Reply
{
    // While this is null, status and value hold a checked answer.
    const TextEntry* problem = nullptr;
    int retryMilliseconds = 1000;
    juce::String status {}, value {};
};

Reply readReply (const HttpReply& http, size_t maxBytes, bool isListWanted)
{
    const auto& texts = Texts::getInstance();

    if (http.status == 0)
        return { &texts.errorInternetNoConnection };
    if (http.isTooLong)
        return { &texts.errorInternetConnectionBroken };

    // One character without meaning, the data, a line feed, the checksum
    const std::string_view body (static_cast<const char*> (http.body.getData()),
                                 http.body.getSize());
    // The skipped character may take several bytes: "€" is E2 82 AC, and the loop moves start from
    // 1 to 3, past the bytes of the form 10xxxxxx.
    size_t start = 1;

    while (start < body.size() && (body[start] & 0xc0) == 0x80)
        ++start;

    const auto end = body.find ('\n', start);

    // An empty body ends here too, as find from beyond the end gives npos.
    if (end == body.npos || end == start || end + 1 == body.size())
        return { &texts.errorInternetConnectionTimeout, 4000 };

    const auto text =
        unpackReply (body.substr (start, end - start), body.substr (end + 1), maxBytes);

    if (! text)
        return { &texts.errorInternetConnectionBroken };

    Reply reply;
    // "HOLD\n17" gives the status "HOLD" and the value "17"; "OK" alone has an empty value.
    reply.status = text->upToFirstOccurrenceOf ("\n", false, false);
    reply.value = text->fromFirstOccurrenceOf ("\n", false, false);

    if (reply.status != "OK" && reply.status != "HOLD" && reply.status != "Error")
        reply.problem = &texts.errorInternetProtocolError;
    else if (! (isListWanted && reply.status == "OK") &&
             reply.value.getNumBytesAsUTF8() > maxTextBytes)
        reply.problem = &texts.errorInternetConnectionBroken;

    return reply;
}

WebResult fail (const TextEntry& text, const TextEntry::Arguments& arguments = {})
{
    return { WebResult::failed, text.format (arguments) };
}
} // namespace

WebResult WebClient::sendRequest (const juce::String& action, const Fields& fields)
{
    // Kept from the first request, since after a HOLD the list comes as the answer to
    // "get_request".
    const auto isListWanted = action == "get_db" || action == "get_files";
    auto request = createRequest (service, action, fields);
    auto retriesLeft = maxRetries;

    while (! worker.threadShouldExit())
    {
        const auto reply = readReply (transferByHttp (request, HttpMethod::Post, maxReplyBytes),
                                      maxReplyBytes, isListWanted);

        if (worker.threadShouldExit())
            break;

        if (reply.problem != nullptr)
        {
            // With 3 retries, the fourth failure in a row is the one returned.
            if (retriesLeft-- == 0)
                return fail (*reply.problem);

            wait (reply.retryMilliseconds);
        }
        else if (reply.status == "HOLD")
        {
            // From here on the loop asks for the held request by its id and doesn't send the first
            // one again, with all retries back.
            request = createRequest (service, "get_request", { { "request_id", reply.value } });
            retriesLeft = maxRetries;
            wait (holdMilliseconds);
        }
        else if (reply.status == "Error")
            return fail (Texts::getInstance().errorInternetServerError,
                         { { "serverResponse", reply.value } });
        else
            return { WebResult::ok, reply.value };
    }

    return { WebResult::cancelled };
}

WebResult WebClient::downloadFile (const juce::String& address, const juce::File& target,
                                   int minimumSize)
{
    const auto& texts = Texts::getInstance();
    const auto isPlainHttp = [] (auto& url) { return url.startsWithIgnoreCase ("http://"); };

    // Neither a local file, nor a peer that is less trusted than the service
    if (! address.startsWithIgnoreCase ("https://") &&
        ! (isPlainHttp (address) && isPlainHttp (service)))
        return fail (texts.errorInternetProtocolError);

    // The whole file is held in memory, so maxReplyBytes also limits its size: 64 << 20 is
    // 67,108,864 bytes.
    const auto reply =
        transferByHttp (juce::URL::createWithoutParsing (address), HttpMethod::Get, maxReplyBytes);
    const auto folder = target.getParentDirectory();

    if (worker.threadShouldExit())
        return { WebResult::cancelled };
    if (reply.status == 404)
        return fail (texts.errorInternet404);
    if (reply.status >= 400 || reply.isTooLong)
        return fail (texts.errorInternetUnknownError);
    // A body that was cut short must not end up as a whole file.
    if (reply.status == 0 || ! reply.isComplete)
        return fail (texts.errorInternetNoConnection);
    if (reply.body.getSize() < size_t (minimumSize))
        return fail (texts.errorInternetUnknownError);
    if (target != juce::File() && folder.createDirectory().failed())
        return fail (texts.errorCouldNotCreateDirectory,
                     { { "directory", folder.getFullPathName() } });
    if (! writeFileSafely (target, reply.body.getData(), reply.body.getSize()))
        return fail (texts.errorCouldNotCreateFile, { { "file", target.getFullPathName() } });

    return {};
}
