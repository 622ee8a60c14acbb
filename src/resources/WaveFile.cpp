/*
 * Turns waves into JSON and back, and reads and writes such files. On the way in, text must pass
 * the limits of parseJsonFile before JUCE parses it. waveFromJson then checks what it takes from
 * the result: a wrong header rejects the wave, a wrong point is merely dropped. readEmbeddedWave
 * stands apart, as it decodes binary data.
 */
#include "resources/WaveFile.h"

#include "core/SafeFile.h"
#include "resources/BinaryObject.h"

#include <set>
#include <string_view>

namespace
{
std::optional<int> getInt (const juce::var& value, int low, int high)
{
    // A var converts silently, the text "3" to 3 for instance, so the type is checked as well as
    // the range.
    const int number = value;

    if (! value.isInt() || number < low || number > high)
        return {};

    return number;
}

std::optional<WavePoint> pointFromJson (const juce::var& json, int waveSize)
{
    const auto x = getInt (json["x"], 0, waveSize);
    const auto factor = getInt (json["f"], 1, WavePoint::maxFactor);
    const auto& y = json["y"];
    const float level = y;

    // The comparison is negated so that a NaN, which is never <= 1, is rejected too.
    if (! x || ! factor || ! (y.isInt() || y.isDouble()) || ! (std::abs (level) <= 1))
        return {};

    // Scales x from the file's wave size to maxX: 512 of 1024 lands at half of maxX.
    return WavePoint { *x * WavePoint::maxX / waveSize, level, *factor };
}
} // namespace

juce::var waveToJson (const WaveStateModel& wave)
{
    juce::Array<juce::var> points;

    for (auto& point : wave.getPoints())
    {
        juce::DynamicObject::Ptr json (new juce::DynamicObject);
        json->setProperty ("x", point->x);
        json->setProperty ("y", point->y);
        json->setProperty ("f", point->factor);
        points.add (json.get());
    }

    juce::DynamicObject::Ptr json (new juce::DynamicObject);
    json->setProperty ("version", 1);
    json->setProperty ("waveSize", WavePoint::maxX);
    json->setProperty ("points", points);
    return json.get();
}

std::unique_ptr<WaveStateModel> readEmbeddedWave (const BinaryObject& file)
{
    auto wave = std::make_unique<WaveStateModel>();
    juce::MemoryInputStream stream (file.data, size_t (file.size), false);
    const auto isWave = loadWaveStateModelFromStream (*wave, stream);
    jassertquiet (isWave);
    return wave;
}

std::unique_ptr<WaveStateModel> waveFromJson (const juce::var& json)
{
    const auto waveSize = getInt (json["waveSize"], 1, 65536);
    const auto* jsonPoints = json["points"].getArray();

    if (! getInt (json["version"], 1, 1) || ! waveSize || jsonPoints == nullptr)
        return nullptr;

    std::vector<WavePoint> points;

    // Entries beyond maxPoints aren't looked at, and dropped ones use up the limit too.
    for (int i = 0; i < std::min (jsonPoints->size(), WaveStateModel::maxPoints); ++i)
        if (const auto point = pointFromJson (jsonPoints->getReference (i), *waveSize))
            points.push_back (*point);

    auto wave = std::make_unique<WaveStateModel>();
    wave->setPoints (points);
    return wave;
}

juce::var parseJsonFile (const juce::String& text)
{
    // JUCE's parser calls itself for every bracket, and some thousands would overflow the stack. It
    // also compares each new name with all others. A full export has some 20 and 200,000 values.
    constexpr int maxDepth = 100, maxValues = 500000;
    constexpr size_t maxNames = 200;

    const std::string_view json (text.toRawUTF8(), text.getNumBytesAsUTF8());
    std::string_view lastString;
    // Different names only: the x, y and f of a thousand points are three entries. The views point
    // into text.
    std::set<std::string_view> names;
    int depth = 0, numValues = 0;

    // A single pass over the bytes, without recursion. Opening brackets and commas count as
    // values, so [1,2,3] makes three.
    for (size_t i = 0; i < json.size(); ++i)
    {
        const auto c = json[i];
        const auto opens = c == '[' || c == '{';

        if (c == '"' || c == '\'')
        {
            const auto start = i;

            // An escaped quote doesn't end the string, as a backslash skips the character after
            // it. Brackets, commas and colons inside are passed over too.
            while (++i < json.size() && json[i] != c)
                i += json[i] == '\\';

            lastString = json.substr (start, i - start);
        }
        else if (c == ':')
            names.insert (std::exchange (lastString, {})); // once: it may be long, and colons many

        depth += opens - (c == ']' || c == '}');
        numValues += opens || c == ',';

        if (depth > maxDepth || numValues > maxValues || names.size() > maxNames)
            return {};
    }

    return juce::JSON::parse (text);
}

juce::var readJsonFile (const juce::File& file)
{
    const auto size = file.getSize();
    // The size is checked before loading, so that a huge file isn't read into memory. A missing
    // file has size 0 and gives void as well.
    return size == 0 || size > 10000000 ? juce::var() : parseJsonFile (file.loadFileAsString());
}

bool writeJsonFile (const juce::File& file, const juce::var& json)
{
    return writeFileSafely (file, juce::JSON::toString (json));
}
