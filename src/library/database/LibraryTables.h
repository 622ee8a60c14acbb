#pragma once

#include "library/database/Table.h"

/** The tables of "presets.db". A new file brings them along: see factory/tables.sql. */
struct LibraryTables
{
    // What the web service knows too
    static const Table presets, packs, packPositions;

    static const Table queue;       // changes of those that the service hasn't heard of yet
    static const Table files;       // the factory's sounds
    static const Table formerFiles; // of earlier releases: its noises alone
};

struct Preset
{
    static Preset fromTexts (const juce::StringArray&);

    juce::String hash; // names its document in the store
    juce::String name;
    juce::String author; // empty for the user's own
    bool liked = false;
    int version = 0;     // of its document
    juce::String custom; // the idName of each module that it uses, with commas between them
};

struct PackInfo
{
    static PackInfo fromTexts (const juce::StringArray&);

    juce::String name; // "Category@Name" files it under a category
    juce::String teaser;
    juce::String imageHash; // names its picture in the store
};

/** Presets that nobody has given a place come late in their pack, by name. */
constexpr int defaultPackPosition = 100;

struct PresetPackPosition
{
    static PresetPackPosition fromTexts (const juce::StringArray&);

    juce::String preset; // its hash
    juce::String pack;
    int position = 0;
};
