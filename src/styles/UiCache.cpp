/*
 * Parses embedded SVG images and keeps the results under the address of their data object, not
 * under its contents. get() parses on a miss, find() only looks, and getPath() goes through get(),
 * so it may add an entry too.
 */
#include "styles/UiCache.h"

#include "resources/BinaryObject.h"

namespace
{
UiCache::Entry parse (const BinaryObject& svg)
{
    const auto xml = juce::parseXML (juce::String::fromUTF8 (svg.data, svg.size));
    auto drawable = juce::Drawable::createFromSVG (*xml);
    // Casting to a reference throws std::bad_cast if the drawable is no composite.
    const auto& composite = dynamic_cast<const juce::DrawableComposite&> (*drawable);
    const auto bounds = composite.getBoundingBox().getBoundingBox().toNearestInt();

    return { std::move (drawable), bounds, xml->getBoolAttribute ("tvMarkAsOpaque") };
}

void addShapes (const juce::Component& drawable, juce::Path& outline)
{
    if (const auto* shape = dynamic_cast<const juce::DrawablePath*> (&drawable))
        outline.addPath (shape->getPath());

    for (const auto* child : drawable.getChildren())
        addShapes (*child, outline);
}
} // namespace

const UiCache::Entry& UiCache::get (const BinaryObject& svg)
{
    if (const auto* known = find (svg))
        return *known;

    // Inserting into a std::map moves no other entry, so references handed out earlier stay valid.
    return entries.emplace (&svg, parse (svg)).first->second;
}

const UiCache::Entry* UiCache::find (const BinaryObject& svg) const
{
    const auto found = entries.find (&svg);
    return found != entries.end() ? &found->second : nullptr;
}

juce::Path UiCache::getPath (const BinaryObject& svg)
{
    juce::Path outline;
    addShapes (*get (svg).drawable, outline);
    return outline;
}
