/*
 * Joins a user's tree and an audio tree on one thread: each has its queue and update factory, and
 * changes cross when exchange() drains the queues. Tests edit either tree, call exchange() and
 * compare; save(), load() and apply() go through the transmitter, and the last two exchange by
 * themselves.
 */
#pragma once

#include "pluginstate/PluginStateTransmitter.h"
#include "pluginstate/TremloxUserModificationDispatcher.h"
#include "statemodel/AudioModificationDispatcher.h"

#include <gtest/gtest.h>

/** The two trees of an instance, with what saves and loads them. */
struct TwoSides
{
    TwoSides()
    {
        audioUpdates.linked = &userUpdates;
        userUpdates.linked = &audioUpdates;
        audio.metaData.disposer.active = true;
        transmitter.liveState = &user;
        transmitter.updates = &userUpdates;
    }

    ~TwoSides()
    {
        // The disposer is switched off first, so tasks in the last exchange run with it inactive.
        audio.metaData.disposer.active = false;
        exchange();
    }

    void exchange()
    {
        audioQueue.drain();
        userQueue.drain();
        audioQueue.drain(); // acknowledgements, and automation that had to wait
        userQueue.drain();
    }

    juce::MemoryBlock save (const SaveOptions& options = {})
    {
        juce::MemoryBlock document;
        PluginStateTransmitter::save (user, document, options);
        return document;
    }

    /** What the user is told of errors; empty when all went well. */
    juce::String load (const juce::MemoryBlock& document,
                       LoadingRequester requester = LoadingRequester::Daw)
    {
        LoadInput input;
        input.data = document.getData();
        input.size = document.getSize();
        input.requester = requester;
        return apply (transmitter.load (input));
    }

    juce::String apply (LoadResult result)
    {
        const auto errors = result.errors.joinIntoString ("|");
        // True is expected exactly when the load produced a state; the exchange follows in either
        // case.
        EXPECT_EQ (transmitter.applyResult (result), result.state != nullptr);
        exchange();
        return errors;
    }

    const Preferences preferences { "TremloxTests" };
    // The order matters: the factories and dispatchers below are built from the trees and queues,
    // and are destroyed before them.
    PluginState audio { preferences }, user { preferences };
    TaskQueue audioQueue, userQueue;
    StateModelUpdateFactory audioUpdates { audio, audioQueue, 3000 };
    StateModelUpdateFactory userUpdates { user, userQueue, 3000 };
    AudioModificationDispatcher audioSide { audioUpdates, audio.metaData.disposer };
    TremloxUserModificationDispatcher userSide { userUpdates, user };
    PluginStateTransmitter transmitter { preferences };
};
