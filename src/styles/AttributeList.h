#pragma once

#include "definitions/StyleAttributes.h"
#include "styles/Corners.h"

#include <memory>
#include <optional>

/** The colour for one of the numbered groups of shapes in an SVG image. */
struct IndexedColour
{
    int colourIndex;
    juce::Colour colour;
};

using IndexedColours = std::vector<IndexedColour>;

constexpr ControlState allControlStates[] = { ControlState::Normal,  ControlState::Over,
                                              ControlState::Down,    ControlState::On,
                                              ControlState::OnOver,  ControlState::OnDown,
                                              ControlState::Disabled };

/** For each control state, the one whose look it takes when a style says nothing about it. A state
    that names itself ends the search. */
using StateFallbacks = std::array<ControlState, std::size (allControlStates)>;

constexpr StateFallbacks defaultStateFallbacks {
    ControlState::Normal, // Normal
    ControlState::Normal, // Over
    ControlState::Over,   // Down
    ControlState::Normal, // On
    ControlState::On,     // OnOver
    ControlState::OnOver, // OnDown
    ControlState::Normal  // Disabled
};

/** The first state that isStyled accepts, beginning with this one and following the fallbacks. */
template <typename Predicate>
std::optional<ControlState> resolveState (ControlState state, Predicate isStyled,
                                          const StateFallbacks& fallbacks = defaultStateFallbacks)
{
    for (; ! isStyled (state); state = fallbacks[size_t (state)])
        if (fallbacks[size_t (state)] == state)
            return std::nullopt;

    return state;
}

/** An attribute with a value of its type. The value never changes, so copies share it. */
struct AttributeEntry
{
    template <typename T>
    AttributeEntry (const StyleAttribute<T>& key, typename StyleAttribute<T>::Value given)
        : attribute (&key),
          value (std::make_shared<const T> (std::move (given)))
    {
    }

    AttributeEntry (const StyleAttribute<juce::Colour>&, juce::uint32 argb);

    /** A palette with one colour, that of index 0. */
    AttributeEntry (const StyleAttribute<IndexedColours>&, juce::Colour);
    AttributeEntry (const StyleAttribute<IndexedColours>&, juce::uint32 argb);

    const void* attribute;
    std::shared_ptr<const void> value;
};

/** One look of an element, as in { { Style::corners, Corners { 3 } }, { Style::text, white } }. */
struct AttributeList
{
    AttributeList() = default;
    AttributeList (std::initializer_list<AttributeEntry>);

    /** Null when the list says nothing about it. The value lives until it is replaced. */
    template <typename T>
    const T* find (const StyleAttribute<T>& attribute) const
    {
        return static_cast<const T*> (findValue (&attribute));
    }

    /** The value for a control state, or for the state that it falls back to. */
    template <typename T>
    const T* find (const StateAttributes<T>& attributes, ControlState state,
                   const StateFallbacks& fallbacks = defaultStateFallbacks) const
    {
        const auto isStyled = [&] (ControlState s) { return find (attributes[s]) != nullptr; };
        const auto styled = resolveState (state, isStyled, fallbacks);
        return styled ? find (attributes[*styled]) : nullptr;
    }

    template <typename T>
    T get (const StyleAttribute<T>& attribute, typename StyleAttribute<T>::Value absent = {}) const
    {
        const auto* value = find (attribute);
        return value != nullptr ? *value : absent;
    }

    /** A colour that no state has is transparent. */
    template <typename T>
    T get (const StateAttributes<T>& attributes, ControlState state,
           const StateFallbacks& fallbacks = defaultStateFallbacks) const
    {
        const auto* value = find (attributes, state, fallbacks);
        return value != nullptr ? *value : T {};
    }

    /** Adds the entry, or replaces the value that its attribute has. */
    void set (const AttributeEntry&);

    /** The other list's values win. */
    [[nodiscard]] AttributeList mergedWith (const AttributeList& other) const;

    template <typename... T>
    [[nodiscard]] AttributeList without (const StyleAttribute<T>&... attributes) const
    {
        auto rest = *this;
        (rest.erase (&attributes), ...);
        return rest;
    }

    std::vector<AttributeEntry> entries; // a dozen or so: a search beats a hash table

private:
    const void* findValue (const void* attribute) const;
    void erase (const void* attribute);
};

/** The looks among which an element switches by their index. Most styles have just one. */
struct AttributeListSet
{
    AttributeListSet (AttributeList onlyLook = {}) : lists { std::move (onlyLook) } {}
    AttributeListSet (std::initializer_list<AttributeList> looks) : lists (looks) {}

    /** Each look merged with the other set's look of the same index, where that has one. */
    [[nodiscard]] AttributeListSet mergedByIndexWith (const AttributeListSet& other) const;

    /** Each look merged with the same list. */
    [[nodiscard]] AttributeListSet mergedWith (const AttributeList& other) const;

    int size() const { return int (lists.size()); }
    AttributeList& operator[] (int index) { return lists[size_t (index)]; }
    const AttributeList& operator[] (int index) const { return lists[size_t (index)]; }

    std::vector<AttributeList> lists; // never empty
};
