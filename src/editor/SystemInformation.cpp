/*
 * Gathers facts about the build, plug-in, host, system and processor into a tree of sections, and
 * those about the editor's window into a separate section. Title and rows are properties of a
 * ValueTree, which createInformationSection fills in the order given; rows that depend on a
 * condition or a loop are added afterwards. The values are a snapshot: nothing here updates a tree
 * once it is returned.
 */
#include "editor/SystemInformation.h"

#include "audio/SharedObjects.h"
#include "definitions/Preferences.h"
#include "ui/Platform.h"

namespace
{
juce::String describeChannels (const juce::AudioProcessor& processor)
{
    // Input bus 1 is the one after the main bus. getBus returns null if the processor has none,
    // hence the test before isEnabled.
    const auto* sidechain = processor.getBus (true, 1);

    return juce::String (processor.getMainBusNumInputChannels() > 1 ? "Stereo In" : "Mono In") +
           (processor.getMainBusNumOutputChannels() > 1 ? ", Stereo Out" : ", Mono Out") +
           (sidechain != nullptr && sidechain->isEnabled() ? ", Sidechain" : "");
}

juce::String pathOf (juce::File::SpecialLocationType location)
{
    return juce::File::getSpecialLocation (location).getFullPathName();
}

juce::String withThreeDecimals (double value) { return { value, 3 }; }

juce::ValueTree
createInformationSection (const juce::String& title,
                          std::initializer_list<std::pair<juce::String, juce::var>> rows)
{
    juce::ValueTree section ("Section", { { "SectionTitle", title } });

    // The key serves as the property's name, so a repeated key would replace the earlier row
    // instead of adding one.
    for (const auto& [key, value] : rows)
        section.setProperty (key, value, nullptr);

    return section;
}
} // namespace

juce::ValueTree createSystemInformation (const juce::AudioProcessor& processor,
                                         const SharedObjects& engine,
                                         const Preferences& preferences)
{
    using Stats = juce::SystemStats;

    const auto build =
        createInformationSection ("Build", { { "Hash", ProductInfo::commit },
                                             { "Architecture", ProductInfo::architecture },
                                             { "Timestamp", ProductInfo::buildTime } });

    auto plugin = createInformationSection (
        "Plugin", { { "Name", productName() }, { "Version ", ProductInfo::version } });
    // Set here rather than in the list above, so that the row is left out without a user name and
    // follows the version with one.
    if (const auto user = preferences.getValue (Preferences::username); user.isNotEmpty())
        plugin.setProperty ("User", user, nullptr);
    plugin.setProperty ("Channels", describeChannels (processor), nullptr);
    plugin.setProperty (
        "Type", juce::AudioProcessor::getWrapperTypeDescription (processor.wrapperType), nullptr);
    plugin.setProperty ("Path", pathOf (juce::File::currentExecutableFile), nullptr);

    // Zeros and the point go in two steps: 120 becomes "120.00000000", then "120." and then "120".
    // Trimming both characters at once would leave "12".
    const auto tempo = juce::String (engine.tempo.load(), 8).trimCharactersAtEnd ("0");
    const auto host = createInformationSection (
        "Host", { { "Name", juce::PluginHostType().getHostDescription() },
                  { "BPM", tempo.trimCharactersAtEnd (".") },
                  { "Sample rate", juce::String (juce::roundToInt (engine.sampleRate.load())) },
                  { "Path", pathOf (juce::File::hostApplicationPath) } });

    const auto region = Stats::getUserRegion();
    // The divisor is the number of milliseconds in a day, as a double, so 129600000 ms give 1.5
    // and show as "1.500 days".
    const auto upTime = juce::Time::getMillisecondCounter() / (24 * 60 * 60 * 1000.0);
    const auto system = createInformationSection (
        "System", { { "OS name", Stats::getOperatingSystemName() },
                    { "Region", region.isEmpty() ? "US" : region },
                    { "Memory", withThreeDecimals (Stats::getMemorySizeInMegabytes() / 1024.0) +
                                    " GB (total)" },
                    { "Up Time", withThreeDecimals (upTime) + " days" },
                    { "Time", juce::Time::getCurrentTime().toISO8601 (true) } });

    const auto vendor = Stats::getCpuVendor().trim();
    // A speed of 0 or less counts as unknown; 3600 MHz show as "3.600 GHz (current)".
    const auto megahertz = Stats::getCpuSpeedInMegahertz();
    const auto cpu = createInformationSection (
        "CPU",
        { { "Model", Stats::getCpuModel().trim() },
          { "Vendor", vendor.isEmpty() ? "Unknown" : vendor },
          { "Cores", Platform::countCores() },
          { "Threads", Stats::getNumCpus() },
          { "Speed", megahertz > 0 ? withThreeDecimals (megahertz / 1000.0) + " GHz (current)"
                                   : "Unknown" } });

    return { "Section",
             { { "SectionTitle", "System Information" } },
             { build, plugin, host, system, cpu } };
}

juce::ValueTree createUiInformation (const juce::Component& editor, int scalePercent,
                                     float hostScale, bool usesOpenGl)
{
    auto section = createInformationSection (
        "UI", { { "Scale", juce::String (scalePercent) + "%" },
                { "Host scale", juce::String (int (hostScale * 100)) + "%" },
                { "OpenGL", usesOpenGl ? "Enabled" : "Disabled" } });

    const auto bounds = editor.getScreenBounds();
    juce::Point<int> origin;
    int number = 0;

    for (const auto& display : juce::Desktop::getInstance().getDisplays().displays)
    {
        const auto name = "Screen " + juce::String (++number);
        const auto& area = display.totalArea;
        auto size = juce::String (area.getWidth()) + "*" + juce::String (area.getHeight());

        // The screen that holds the editor's centre counts as the current one, even if the window
        // spans two. The loop goes on, since the other screens need their rows as well.
        if (area.contains (bounds.getCentre()))
        {
            size += " (current)";
            origin = area.getPosition();
        }

        section.setProperty (name, size, nullptr);
        section.setProperty (name + " user area", display.userArea.toString(), nullptr);
    }

    // The position is relative to the current screen: an editor at 2000, 100 on a screen that
    // begins at 1920, 0 is shown at 80, 100. If no screen holds the centre, origin stays 0, 0 and
    // the desktop's position is shown.
    return section.setProperty ("Editor area", (bounds - origin).toString(), nullptr);
}
