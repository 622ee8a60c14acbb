#pragma once

#include "definitions/StyleAttributes.h"
#include "styles/Corners.h"

#include <memory>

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

/** The state whose look a control takes when its style says nothing about this one. */
constexpr ControlState getFallback (ControlState state)
{
    using S = ControlState;
    return state == S::OnDown   ? S::OnOver
           : state == S::OnOver ? S::On
           : state == S::Down   ? S::Over
                                : S::Normal;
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
    const T* find (const StateAttributes<T>& attributes, ControlState state) const
    {
        while (state != ControlState::Normal && find (attributes[state]) == nullptr)
            state = getFallback (state);

        return find (attributes[state]);
    }

    template <typename T>
    T get (const StyleAttribute<T>& attribute, typename StyleAttribute<T>::Value absent = {}) const
    {
        const auto* value = find (attribute);
        return value != nullptr ? *value : absent;
    }

    /** A colour that no state has is transparent. */
    template <typename T>
    T get (const StateAttributes<T>& attributes, ControlState state) const
    {
        const auto* value = find (attributes, state);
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

    /** Each look merged with the same list. */
    [[nodiscard]] AttributeListSet mergedWith (const AttributeList& other) const;

    int size() const { return int (lists.size()); }
    AttributeList& operator[] (int index) { return lists[size_t (index)]; }
    const AttributeList& operator[] (int index) const { return lists[size_t (index)]; }

    std::vector<AttributeList> lists; // never empty
};
