#pragma once

#include "statemodel/ParameterQuantification.h"

#include <juce_data_structures/juce_data_structures.h>

#include <vector>

struct ParameterAccessor;

/** Edits the stored form of a document. It refers to one element or to none: then reading gives
    zeros and editing does nothing, so that nobody asks first what an old document holds.

    A path leads to members by their names: "drive/bands/1/mix". A number takes the child at that
    place, "*" takes every child and "**" the element itself with everything below. */
struct ValueTreeAccessor
{
    /** All elements that the path leads to. */
    std::vector<ValueTreeAccessor> find (const juce::String& path) const;
    /** The first of them. */
    ValueTreeAccessor getMember (const juce::String& path) const;
    ValueTreeAccessor childAt (int index) const { return { node.getChild (index) }; }
    /** The flat list in which the oldest documents keep their settings. */
    ParameterAccessor getParameterAccessor (const ParameterQuantification&) const;

    // The value of the member at the path, or of the element itself. Whole numbers are limited to a
    // billion, so that one can calculate with what an outsider wrote.
    float getFloatProperty (const juce::String& path = {}) const;
    int getIntProperty (const juce::String& path = {}) const;
    bool getBoolProperty (const juce::String& path = {}) const;
    juce::String getStringProperty (const juce::String& path = {}) const;
    /** Changes the value of an element that is there. */
    void setProperty (const juce::String& path, const juce::var& value) const;

    void setId (const juce::String& name) const;
    void setType (const juce::Identifier&);
    void removeMember (const juce::String& name) const;
    /** Gives the element that name and puts it in the place of the member that has it, or last. */
    void setMember (const juce::String& name, juce::ValueTree element) const;
    void setChildAt (int index, const juce::ValueTree& element) const;
    /** Takes the element from where it is; an index of -1 puts it last. */
    void insertChild (int index, juce::ValueTree element) const;

    static juce::ValueTree makeNode (const juce::Identifier& type, const juce::String& name,
                                     const std::vector<juce::ValueTree>& children = {});
    /** The element for a number, switch or text. An element of a list has no name. */
    static juce::ValueTree makeValueNode (const juce::String& name, const juce::var& value);

    juce::ValueTree node;
};

/** The flat list of settings, one number from 0 to 1 for each. What is not there reads as 0. */
struct ParameterAccessor
{
    float getValue (int index) const { return list.childAt (index).getFloatProperty(); }
    void setValue (int index, float value) const { list.childAt (index).setProperty ({}, value); }
    int getChoice (int index, int options) const
    {
        return quantification.toIndex (getValue (index), options);
    }
    void setChoice (int index, int choice, int options) const
    {
        setValue (index, quantification.toNormalised (choice, options));
    }

    ValueTreeAccessor list;
    const ParameterQuantification& quantification;
};
