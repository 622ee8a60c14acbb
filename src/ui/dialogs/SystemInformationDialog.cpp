#include "ui/dialogs/SystemInformationDialog.h"

#include "ui/controls/RegionClickControl.h"

namespace
{
constexpr auto titleKey = "SectionTitle";

std::vector<std::pair<juce::String, juce::String>> getRows (const juce::ValueTree& section)
{
    std::vector<std::pair<juce::String, juce::String>> rows;

    for (int i = 0; i < section.getNumProperties(); ++i)
        if (const auto key = section.getPropertyName (i); key.toString() != titleKey)
            rows.emplace_back (key.toString(), section[key].toString());

    return rows;
}
} // namespace

SystemInformationDialog::SystemInformationDialog (UiContext& context,
                                                  const juce::ValueTree& information)
    : ScrollingDialog (context, 800, 400, "System Information", { "OK", "Copy" }),
      sections (information)
{
    int y = 0;

    for (const auto& section : sections)
        y = addSection (section, y) + 14;

    setContentHeight (y);
}

/** Returns its bottom. */
int SystemInformationDialog::addSection (const juce::ValueTree& section, int y)
{
    constexpr int indent = 30, keyGap = 10;

    auto& title = addText ("[" + escapeRegions (section[titleKey]) + "|e]", &content);
    title.setTopLeftPosition (0, y);
    y = title.getBottom();

    std::vector<std::pair<RegionClickControl*, RegionClickControl*>> rows;
    int valueX = 0;

    for (const auto& [key, value] : getRows (section))
    {
        auto& keyText = addText (escapeRegions (key) + ":", &content);
        rows.emplace_back (&keyText, &addText (escapeRegions (value), &content));
        valueX = std::max (valueX, indent + keyText.getWidth() + keyGap);
    }

    for (const auto& [key, value] : rows)
    {
        key->setTopLeftPosition (indent, y);
        value->setTopLeftPosition (valueX, y);
        setTextWidth (*value, content.getWidth() - valueX);
        y += std::max (key->getHeight(), value->getHeight()); // a value may be empty
    }

    return y;
}

juce::String SystemInformationDialog::getText() const
{
    juce::StringArray lines;

    for (const auto& section : sections)
    {
        const auto rows = getRows (section);
        const auto getTabStop = [] (const juce::String& key) { return (key.length() + 5) / 8; };
        int valueStop = 0;

        for (const auto& row : rows)
            valueStop = std::max (valueStop, getTabStop (row.first) + 1);

        lines.add (section[titleKey]);

        for (const auto& [key, value] : rows)
            lines.add ("    " + key + ":" +
                       juce::String::repeatedString ("\t", valueStop - getTabStop (key)) + value);

        lines.add ({});
    }

    return lines.joinIntoString ("\n");
}

void SystemInformationDialog::finish (int button)
{
    if (button == 1)
        juce::SystemClipboard::copyTextToClipboard (getText());
    else
        close();
}
