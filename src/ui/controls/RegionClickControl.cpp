#include "ui/controls/RegionClickControl.h"

RegionClickControl::RegionClickControl (UiContext& context, AttributeListSet textStyle)
    : ClickControl (context),
      text (addPart<TextElement> (std::move (textStyle)))
{
    showLink (std::nullopt);
}

void RegionClickControl::mouseDown (const juce::MouseEvent& e)
{
    mouseMove (e); // a finger comes down without having moved
    ClickControl::mouseDown (e);
}

void RegionClickControl::mouseMove (const juce::MouseEvent& e)
{
    if (getMouseState() != MouseState::None)
        showLink (text.findRegionAt (e.getEventRelativeTo (&text).getPosition(), "link"));
}

void RegionClickControl::stateChanged()
{
    if (getMouseState() == MouseState::None)
        showLink (std::nullopt);

    ClickControl::stateChanged();
}

void RegionClickControl::showLink (std::optional<size_t> region)
{
    text.setActiveRegion (region);
    setMouseCursor (region ? juce::MouseCursor::PointingHandCursor
                           : juce::MouseCursor::ParentCursor);
}

void RegionClickControl::clicked()
{
    if (const auto region = text.getActiveRegion())
        if (const auto& parameters = text.getRegions()[*region].parameters; ! parameters.isEmpty())
            survives (onLink, parameters[0]);
}
