#include "resources/WaveFile.h"

#include "core/SafeFile.h"
#include "resources/BinaryObject.h"

namespace
{
std::optional<int> getInt (const juce::var& value, int low, int high)
{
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

    if (! x || ! factor || ! (y.isInt() || y.isDouble()) || ! (std::abs (level) <= 1))
        return {};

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

    for (int i = 0; i < std::min (jsonPoints->size(), WaveStateModel::maxPoints); ++i)
        if (const auto point = pointFromJson (jsonPoints->getReference (i), *waveSize))
            points.push_back (*point);

    auto wave = std::make_unique<WaveStateModel>();
    wave->setPoints (points);
    return wave;
}

juce::var parseJsonFile (const juce::String& text)
{
    int depth = 0;
    juce::juce_wchar quote = 0; // that has opened the string which is being read
    auto isEscaped = false;

    // JUCE's parser calls itself for every bracket: some thousands would overflow the stack
    for (const auto c : text)
    {
        if (std::exchange (isEscaped, false))
            continue;

        if (quote != 0)
        {
            isEscaped = c == '\\';
            quote = c == quote ? 0 : quote;
        }
        else if (c == '"' || c == '\'')
            quote = c;
        else if ((depth += (c == '[' || c == '{') - (c == ']' || c == '}')) > 100)
            return {};
    }

    return juce::JSON::parse (text);
}

bool writeJsonFile (const juce::File& file, const juce::var& json)
{
    return writeFileSafely (file, juce::JSON::toString (json));
}
