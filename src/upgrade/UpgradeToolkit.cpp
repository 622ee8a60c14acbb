/*
 * Builds the nodes of a wave and its points as a document stores them, and tells whether a stored
 * wave is flat.
 */
#include "upgrade/UpgradeToolkit.h"

#include "definitions/StoredNames.h"

juce::ValueTree makeWavePoint (int x, float y, int factor)
{
    // A negative x wraps by one cycle, so -1 becomes 8191.
    return ValueTreeAccessor::makeNode (
        "Point", {},
        { ValueTreeAccessor::makeValueNode ("x", x < 0 ? x + 8192 : x),
          ValueTreeAccessor::makeValueNode ("y", y),
          ValueTreeAccessor::makeValueNode ("factor", factor) });
}

juce::ValueTree makeWave (const juce::String& name, const std::vector<juce::ValueTree>& points)
{
    return ValueTreeAccessor::makeNode (
        "WaveStateModel", name,
        { ValueTreeAccessor::makeNode (StoredNames::listType, "points", points) });
}

float getConstantLevel (const ValueTreeAccessor& wave, float levelWithoutPoints)
{
    const auto points = wave.find ("points/*");

    if (points.empty())
        return levelWithoutPoints;

    // A single point holds its y for the whole cycle, wherever its x lies.
    return points.size() == 1 ? points.front().getFloatProperty ("y") : noLevel;
}
