#include "library/TestLibrary.h"
#include "library/sync/HttpTransfer.h"
#include "library/sync/StandInService.h"
#include "texts/Texts.h"

namespace
{
using ServiceReply = StandInService::Reply;

struct WebClients : testing::Test
{
    /** The service gives these replies, and the last one from then on. */
    WebResult ask (std::vector<ServiceReply> replies)
    {
        // Requests and waits of an earlier call go first, so that the counts a test checks belong
        // to this call alone.
        service.takeRequests();
        plugin.waits.clear();
        // The counter lives in the lambda and stops at the last index: with two replies the
        // indices are 0, 1, 1, 1. The list must not be empty, because size() - 1 would then wrap
        // around and index 0 would have no element.
        service.intercept ([replies, next = size_t (0)] (auto&) mutable {
            return replies[std::min (next++, replies.size() - 1)];
        });
        // The line break at the end has to reach the service, so a client that trims its fields
        // would be noticed.
        return web.sendRequest ("ask", { { "text", awkwardText + "\n" } });
    }

    // Members are destroyed in reverse order, so the library goes before the folder it works in
    // and the service it talks to. The reference to the web client must stay below plugin, which
    // it points into.
    StandInService service;
    const TestHome home;
    TestLibrary plugin { home };
    WebClient& web = plugin.library.sync.web;
    const Texts& texts = Texts::getInstance();
    static constexpr auto say = StandInService::say;
};
} // namespace

TEST_F (WebClients, askAgainAfterFailuresAndHolds)
{
    // The status is in the wrong case, so this counts as a failure and not as an answer.
    const auto wrong = say ("ok");
    const auto result =
        ask ({ wrong, wrong, wrong, say ("HOLD\n17"), {}, say ("OK\n" + awkwardText + "\nTwo") });

    EXPECT_EQ (result.code, WebResult::ok);
    EXPECT_EQ (result.text, awkwardText + "\nTwo");
    // One wait follows each of the first five replies. The three failures give 1000 each, the hold
    // gives 10000 and the failure after it 4000; the sixth reply ends the request.
    EXPECT_EQ (plugin.waits, (std::vector { 1000, 1000, 1000, 10000, 4000 }));

    auto requests = service.takeRequests();
    EXPECT_EQ (requests[0]["text"], awkwardText + "\n");
    EXPECT_EQ (requests[0]["product"], "Tremlox3");
    // After the hold, the client asks for the answer by the number it was given, 17, and doesn't
    // send the text a second time.
    EXPECT_EQ (requests[5]["action"] + " " + requests[5]["request_id"], "get_request 17");
    EXPECT_EQ (requests[5].count ("text"), 0u);
}

TEST_F (WebClients, giveUpWithTheRightMessage)
{
    web.maxReplyBytes = 100000;
    const auto broken = texts.errorInternetConnectionBroken.value();

    // The number is the count of waits. As the one reply is repeated, 3 waits mean four attempts,
    // while an error that the service itself reports ends the request at once. The braces in that
    // error have to arrive as they are and not be taken for a placeholder.
    const std::tuple<ServiceReply, juce::String, size_t> cases[] = {
        { { "", 200, ServiceReply::hangsUp }, texts.errorInternetNoConnection.value(), 3 },
        { { "xOne line" }, texts.errorInternetConnectionTimeout.value(), 3 },
        { { say ("OK").body + "AA" }, broken, 3 },
        { say ("OK\n" + std::string (200000, 'x')), broken, 3 }, // small until it is unpacked
        { say ("Fine"), texts.errorInternetProtocolError.value(), 3 },
        { say ("Error\n{x}"),
          texts.errorInternetServerError.format ({ { "serverResponse", "{x}" } }), 0 }
    };

    for (const auto& [reply, message, numWaits] : cases)
    {
        const auto result = ask ({ reply });
        EXPECT_EQ (result.code, WebResult::failed);
        EXPECT_EQ (result.text, message);
        EXPECT_EQ (plugin.waits.size(), numWaits) << message;
    }
}

TEST_F (WebClients, takeNoEndlessTextToShowOrToKeep)
{
    // The limit for replies stays at its default here. The comparison is inside EXPECT_TRUE
    // because EXPECT_EQ would print the whole text when it fails.
    for (const juce::String status : { "OK", "Error" })
        EXPECT_TRUE (ask ({ say (status + std::string (100000, '\n')) }).text ==
                     texts.errorInternetConnectionBroken.value())
            << status;
}

TEST_F (WebClients, storeOnlyWholeDownloadsFromTheRightKindOfAddress)
{
    web.maxReplyBytes = 100000;
    const auto address = service.address + "/sound?key=a%20b";
    const auto target = home.root / "new/sound.wav";
    const auto& sound = service.sound;

    // Each download passes 10240 just like the one that succeeds at the end, so the reply alone
    // makes the difference. Even a sound with one byte missing has to be refused.
    const std::pair<ServiceReply, const TextEntry*> cases[] = {
        { { sound, 404 }, &texts.errorInternet404 },
        { { sound, 503 }, &texts.errorInternetUnknownError },
        { { sound.substr (1) }, &texts.errorInternetUnknownError },
        { { std::string (200000, 'x') }, &texts.errorInternetUnknownError },
        { { sound, 200, ServiceReply::withoutLength }, &texts.errorInternetNoConnection },
        { { sound, 200, ServiceReply::cutShort }, &texts.errorInternetNoConnection }
    };

    for (const auto& [reply, text] : cases)
    {
        // A structured binding can't be captured by its own name before C++20, so the reply is
        // copied under a new one.
        service.intercept ([answer = reply] (auto&) { return answer; });
        EXPECT_EQ (web.downloadFile (address, target, 10240).text, text->value());
        EXPECT_FALSE (target.exists());
    }

    // From here on the service sends its own sound again, so the refusals below come from the
    // address or the target and not from the reply.
    service.intercept (nullptr);
    EXPECT_EQ (web.downloadFile (juce::URL (home.databaseFile).toString (false), target, 0).text,
               texts.errorInternetProtocolError.value());

    const juce::ScopedValueSetter<juce::String> secure (ProductInfo::webService,
                                                        "https://127.0.0.1");
    EXPECT_EQ (WebClient (web.worker).downloadFile (address, target, 0).text,
               texts.errorInternetProtocolError.value());

    // A file stands where the folder would have to be, so the folder can't be made, and the
    // message names that file.
    EXPECT_EQ (web.downloadFile (address, home.databaseFile.getChildFile ("a"), 0).text,
               texts.errorCouldNotCreateDirectory.format (
                   { { "directory", home.databaseFile.getFullPathName() } }));

    EXPECT_EQ (web.downloadFile (address, target, 10240).code, WebResult::ok);
    EXPECT_EQ (target.loadFileAsString().toStdString(), sound);
}

TEST_F (WebClients, followFiveRedirectsWithTheSameRequest)
{
    std::vector<ServiceReply> replies;

    for (const auto status : { 301, 302, 303, 307, 308 })
        replies.push_back ({ "", status, ServiceReply::whole, "v1.py" });

    replies.push_back (say ("OK\nHere"));
    ASSERT_EQ (ask (replies).text, "Here");

    const auto requests = service.takeRequests();
    // For some of these codes, clients commonly turn a POST into a GET without its fields. Here
    // all six requests, the first and the five redirected ones, must be equal.
    EXPECT_EQ (requests, std::vector (6, requests[0]));
    EXPECT_TRUE (plugin.waits.empty());

    // What comes along with a redirect that isn't followed is no sound
    const auto address = service.address + "/sound?key=a%20b";
    const auto target = home.root / "sound.wav";

    // A redirect that leads to itself gets 6 requests, the first and five followed ones. A target
    // on the disk or an empty one isn't followed, which leaves 1. The requests of the first half
    // were taken above and don't count here.
    for (const auto& [location, numRequests] :
         { std::pair (address, 6u), { "file:///sound", 1u }, { "", 1u } })
    {
        const ServiceReply away { service.sound, 302, ServiceReply::whole, location.toStdString() };
        service.intercept ([away] (auto&) { return away; });

        EXPECT_EQ (web.downloadFile (address, target, 0).code, WebResult::failed) << location;
        EXPECT_EQ (service.takeRequests().size(), numRequests) << location;
        EXPECT_FALSE (target.exists());
    }
}

TEST (HttpTransfer, redirectsNeverLeaveHttps)
{
    // An empty target means that the redirect is refused. Neither upper case nor a leading space
    // hides a scheme, and a relative address takes over the scheme it came from. A scheme inside a
    // query doesn't make an address absolute, and a slash inside the old query doesn't count as
    // part of the path.
    const char* const cases[][3] = { { "https://a/b", "http://a/b", "" },
                                     { "HTTPS://a/b", " HTTP://a/b", "" },
                                     { "https://a/b", "http:b", "" },
                                     { "https://a/b", "ftp://a/b", "" },
                                     { "http://a/b", "file:///b", "" },
                                     { "https://a/b", "HTTPS://c/d#e", "HTTPS://c/d" },
                                     { "http://a/b", "https://c/d", "https://c/d" },
                                     { "http://a/b", "http://c/d", "http://c/d" },
                                     { "https://a/b", "//c/d", "https://c/d" },
                                     { "https://a:1/b/c?d", "/e?http://f",
                                       "https://a:1/e?http://f" },
                                     { "https://a/b/c?d/e", "f%20g", "https://a/b/f%20g" },
                                     { "https://a/b?c", "?d", "https://a/b?d" },
                                     { "https://a", "b", "https://a/b" } };

    for (const auto& [from, location, target] : cases)
        EXPECT_EQ (findRedirectTarget (from, location), target) << from << " " << location;
}

TEST (WebClientThreads, anInstanceClosesWithinASecondWhateverTheServiceDoes)
{
    // The first three replies hold the client up while it reads, the last one while it waits: a
    // hold means 10000 ms, ten times the limit checked below.
    for (const auto& reply :
         { ServiceReply { "", 200, ServiceReply::stalls },
           ServiceReply { "x", 200, ServiceReply::stallsInBody },
           ServiceReply { "", 200, ServiceReply::neverEnds }, StandInService::say ("HOLD\n1") })
    {
        StandInService service;
        service.intercept ([&] (auto&) { return reply; });

        const TestHome home;
        TestLibrary plugin (home);

        for (auto* web : { &plugin.library.sync.web, &plugin.library.updateCheck.web })
        {
            // This wait takes real time on the worker, and closing the instance has to cut it
            // short.
            web->wait = [web] (int milliseconds) { web->worker.wait (milliseconds); };
            web->maxReplyBytes = 100000;
        }

        plugin.library.sync.startSync();
        plugin.library.updateCheck.start();
        // Both clients must have sent their request before the clock starts, or closing would be
        // tested on idle threads.
        plugin.runUntil ([&] { return service.numRequests == 2; });

        // The counter is unsigned and wraps around at its end, which the difference below
        // survives.
        const auto start = juce::Time::getMillisecondCounter();
        plugin.processor.reset();
        EXPECT_LT (juce::Time::getMillisecondCounter() - start, 1000u);
        // A check that was cut off must not be noted as one that worked.
        EXPECT_EQ (home.preferences.getValue (Preferences::lastUpdateCheckWorked), "");
    }
}

TEST (WebClientThreads, nothingStartsWithoutAService)
{
    // The address is taken away before the library is built, so that its clients start without
    // one.
    const juce::ScopedValueSetter<juce::String> none (ProductInfo::webService, {});
    const TestHome home;
    TestLibrary plugin (home);

    plugin.library.updateCheck.start();
    EXPECT_FALSE (plugin.library.updateCheck.isRunning());
    EXPECT_FALSE (plugin.library.sync.startSync());
    EXPECT_EQ (plugin.takeErrors(), "");
    EXPECT_EQ (home.preferences.getValue (Preferences::lastUpdateCheck), "");
}
