#include "resources/WaveFile.h"
#include <gtest/gtest.h>

namespace
{
std::unique_ptr<WaveStateModel> read (const juce::String& points,
                                      const juce::String& head = "'version': 1, 'waveSize': 8192")
{
    return waveFromJson (
        parseJsonFile (("{" + head + ", 'points': [" + points + "]}").replace ("'", "\"")));
}
} // namespace

TEST (WaveFile, readsWhatItWrote)
{
    std::vector<WavePoint> points;

    for (int i = 0; i < WaveStateModel::maxPoints; ++i)
        points.push_back ({ i * 16, std::sin (float (i)), 1 + i % 3 });

    WaveStateModel wave;
    wave.setPoints (points);
    const juce::TemporaryFile file (".json");
    ASSERT_TRUE (writeJsonFile (file.getFile(), waveToJson (wave)));

    const auto copy = waveFromJson (parseJsonFile (file.getFile().loadFileAsString()));
    ASSERT_EQ (copy->getPoints().size(), points.size());
    for (size_t i = 0; i < points.size(); ++i)
        EXPECT_EQ (*copy->getPoints()[i], points[i]);

    EXPECT_FALSE (
        writeJsonFile (file.getFile().getChildFile ("below a file.json"), waveToJson (wave)));
}

TEST (WaveFile, leavesOutPointsThatMakeNoSense)
{
    const auto wave =
        read ("{'x': 5, 'y': 1, 'f': 3}, {'x': 1, 'y': 1.5, 'f': 1}, {'x': 1, 'y': 0, 'f': 4}, 7,"
              "{'x': -1, 'y': 0, 'f': 1}, {'x': 1.0, 'y': 0, 'f': 1}, {'x': 1, 'y': '0', 'f': 1},"
              "{'x': 5, 'y': -1, 'f': 1}, {'x': 4, 'y': 0.5, 'f': 2}");
    const WavePoint kept[] = { { 4, 0.5f, 2 }, { 5, 1, 3 }, { 5, -1, 1 } };

    ASSERT_EQ (wave->getPoints().size(), std::size (kept));
    for (size_t i = 0; i < std::size (kept); ++i)
        EXPECT_EQ (*wave->getPoints()[i], kept[i]);

    EXPECT_EQ (read ("{'x': 1, 'y': 0, 'f': 1}", "'version': 1, 'waveSize': 3")->getPoints()[0]->x,
               2730);
    EXPECT_EQ (
        read ("{'x': 65536, 'y': 0, 'f': 1}", "'version': 1, 'waveSize': 65536")->getPoints()[0]->x,
        8192);
}

TEST (WaveFile, refusesWhatIsNoWave)
{
    for (auto* head : { "'version': 2, 'waveSize': 8192", "'version': 1.0, 'waveSize': 8192",
                        "'version': 1", "'version': 1, 'waveSize': 0" })
        EXPECT_EQ (read ("", head), nullptr) << head;

    EXPECT_EQ (waveFromJson (parseJsonFile ("7")), nullptr);
    EXPECT_EQ (waveFromJson (parseJsonFile (juce::String::repeatedString ("[", 1000000))), nullptr);

    EXPECT_TRUE (
        parseJsonFile ("[" + juce::String::repeatedString ("0,", 1000000) + "0]").isVoid());

    const auto closing = juce::String::repeatedString ("]", 100000);
    for (const auto& text : { "\"" + closing + "\"", "'\\'" + closing + "'" })
        EXPECT_TRUE (
            parseJsonFile ("[" + text + "," + closing.replaceCharacter (']', '[')).isVoid());
}

TEST (WaveFile, ignoresAHundredUnknownNamesButNotAThousand)
{
    juce::String head ("'version': 1, 'waveSize': 8192");

    for (const auto& [numNames, isWave] : { std::pair (100, true), { 1000, false } })
    {
        for (int i = 0; i < numNames; ++i)
            head << ", 'name " << i << "': 0";

        EXPECT_EQ (read ("", head) != nullptr, isWave) << numNames;
    }
}

TEST (WaveFile, refusesAMillionColonsAfterALongNameAtOnce)
{
    const auto json = "{\"" + juce::String::repeatedString ("a", 1500000) + "\"" +
                      juce::String::repeatedString (":", 1500000) + "}";

    // Some 20 ms; with a look-up of the name for each colon most of a minute
    const auto start = juce::Time::getMillisecondCounter();
    EXPECT_TRUE (parseJsonFile (json).isVoid());
    EXPECT_LT (juce::Time::getMillisecondCounter() - start, 10000u);
}
