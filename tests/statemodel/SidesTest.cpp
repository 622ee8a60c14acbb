/*
 * Joins two copies of a small state tree, one for the audio side and one for the user's side, and
 * checks that edits, loads, undo steps and disposals leave them in the expected state. An edit
 * changes its own tree at once and reaches the other through a task queue. By draining one queue
 * alone, a test decides which messages have crossed and which are still under way. Most tests end
 * with exchange(), which settles both sides before the trees are compared. Only the last test uses
 * a second thread; the others play both sides in turn.
 */
#include "ToyState.h"
#include "core/AllocationCounter.h"
#include "statemodel/AudioModificationDispatcher.h"
#include "statemodel/ModificationLog.h"
#include "statemodel/UserModificationDispatcher.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace
{
/** The two trees of an instance, joined as the instance joins them. */
struct Sides
{
    Sides()
    {
        // Each factory needs the address of the other, so they can be linked only here, when both
        // members exist.
        audioUpdates.linked = &userUpdates;
        userUpdates.linked = &audioUpdates;
        // Only the audio tree gets an active disposer: what is disposed of there lives on until
        // the user queue is drained.
        audio.disposer.active = true;
    }

    ~Sides()
    {
        // The disposer is switched off before the last exchange. That exchange must run here,
        // while trees, queues and dispatchers still exist, because the members are destroyed after
        // this body.
        audio.disposer.active = false;
        exchange();
    }

    void exchange()
    {
        // One round is not enough: handling a message on one side can queue an answer for the
        // other, which the second round delivers. Nobody else may be draining the queues
        // meanwhile.
        audioQueue.drain();
        userQueue.drain();
        audioQueue.drain(); // acknowledgements, and automation that had to wait
        userQueue.drain();
    }

    // The order of declaration matters: the factories take references to trees and queues, and the
    // dispatchers to factories and disposers, so each is built after what it uses and destroyed
    // before it.
    ToyState audio, user;
    TaskQueue audioQueue, userQueue;
    StateModelUpdateFactory audioUpdates { audio, audioQueue, 100 };
    StateModelUpdateFactory userUpdates { user, userQueue, 100 };
    AudioModificationDispatcher audioSide { audioUpdates, audio.disposer };
    UserModificationDispatcher userSide { userUpdates, user.disposer, &user.dirty };
};

/** Counts how many of it are alive. */
struct Counted : ToyObject
{
    // The counter is held by reference and written to on destruction, so it must outlive every
    // instance that counts in it.
    explicit Counted (int& c) : count (c) { ++count; }
    ~Counted() override { --count; }
    int& count;
};
} // namespace

TEST (Sides, numberTheirTreesAlike)
{
    Sides sides;
    EXPECT_EQ (sides.user.getIdRange().first, 0);
    EXPECT_EQ (sides.user.bands[1].gain.modelId, sides.audio.bands[1].gain.modelId);
    // The range is half open and starts with the band itself. Its gain is the member described
    // last, so the end is the gain's number plus one.
    EXPECT_EQ (sides.user.bands[1].getIdRange(),
               std::pair (sides.user.bands[1].modelId, sides.user.bands[1].gain.modelId + 1));
    EXPECT_EQ (sides.userUpdates.findModel (sides.user.place.modelId), &sides.user.place);
    EXPECT_EQ (sides.userUpdates.findModel (9999), nullptr);
}

TEST (Sides, passOnEveryKindOfEdit)
{
    Sides sides;
    const auto object = std::make_shared<const ToyObject>();

    sides.user.bands[0].gain.setValue (0.3f);
    sides.user.name.setValue ("Gate");
    sides.user.place.setValue ({ 2, 5 });
    sides.user.object.setValue (object);
    sides.user.wave.addPoint ({ 100, 0.5f, 3 });
    // The first band already has a gain of 0.3 here, so the copy must bring 0.3 to the third band
    // of the audio tree too.
    sides.user.bands[2].setFrom (sides.user.bands[0]);
    // The one edit that travels the other way, from the audio side to the user's.
    sides.audio.bands[1].shape.setValue (ToyShape::Square);
    sides.exchange();

    EXPECT_EQ (sides.audio.bands[0].gain.value, 0.3f);
    EXPECT_EQ (sides.audio.name.get(), "Gate");
    EXPECT_EQ (sides.audio.place.value, (ToyPlace { 2, 5 }));
    EXPECT_EQ (sides.audio.object.object, object);
    // Compares the pointers: both trees share one set of points instead of holding equal copies.
    EXPECT_EQ (sides.audio.wave.data, sides.user.wave.data);
    EXPECT_EQ (sides.audio.bands[2].gain.value, 0.3f);
    EXPECT_EQ (sides.user.bands[1].shape.value, ToyShape::Square);
}

TEST (Sides, loadsOvertakeOlderEdits)
{
    Sides sides;
    const auto loaded = std::make_shared<ToyState>();
    loaded->bands[0].gain.setValue (0.9f);

    sides.user.bands[0].gain.setValue (0.1f);                  // on its way to the audio side
    sides.audio.bands[0].gain.setValue (0.2f, { Zone::Host }); // on its way to the message side
    sides.userUpdates.load (loaded);
    EXPECT_EQ (sides.user.bands[0].gain.value, 0.9f);

    // Both older numbers arrive after the user tree has been loaded. The 0.1 is followed by the
    // load on the audio side, and the 0.2 must be dropped on the user's side, or the trees would
    // end up with different gains.
    sides.exchange();
    EXPECT_EQ (sides.user.bands[0].gain.value, 0.9f);
    EXPECT_EQ (sides.audio.bands[0].gain.value, 0.9f);

    // The load holds back only what is older than itself. Once both sides have it, automation
    // passes again.
    sides.audio.bands[0].gain.setValue (0.4f, { Zone::Host });
    sides.exchange();
    EXPECT_EQ (sides.user.bands[0].gain.value, 0.4f);
}

TEST (Sides, loadsCanLetOlderNumbersPass)
{
    Sides sides;
    sides.audio.bands[0].gain.setValue (0.2f, { Zone::Host });
    sides.audio.bands[2].gain.setValue (0.2f, { Zone::Host });
    sides.audioQueue.drain();

    // Loads twice, so that the second load starts while the first has not yet been taken in by the
    // audio side.
    for (int i = 0; i < 2; ++i)
        sides.userUpdates.load (
            std::make_shared<ToyState>(),
            [] (StateUpdateContext context, StateModel& source, StateModel& root) {
                // This function does the copying for the load, here of the first band alone. The
                // casts hold because the source and the root are both a ToyState.
                static_cast<ToyState&> (root).bands[0].applyFrom (
                    static_cast<ToyState&> (source).bands[0], context);
            },
            &sides.user.bands[0]);
    sides.exchange();

    // The first band was loaded, so its default of 0.5 beats the older 0.2. The third lies outside
    // the loaded part, so its 0.2 must still arrive.
    EXPECT_EQ (sides.user.bands[0].gain.value, 0.5f);
    EXPECT_EQ (sides.user.bands[2].gain.value, 0.2f);
}

TEST (Sides, changesOfTheUserMarkTheDocument)
{
    Sides sides;
    sides.user.playing.setValue (true);   // lives at run time only
    sides.user.place.setValue ({ 1, 1 }); // stored, but no change of the document
    // A load replaces the whole document but does not count as a change by the user.
    sides.userUpdates.load (std::make_shared<ToyState>());
    EXPECT_FALSE (sides.user.dirty.value);

    sides.user.bands[0].gain.setValue (0.1f);
    sides.exchange();
    EXPECT_TRUE (sides.user.dirty.value);
    EXPECT_TRUE (sides.audio.dirty.value);
}

TEST (Sides, undoTakesBackWaveEdits)
{
    Sides sides;
    auto& wave = sides.user.wave;
    auto* const log = ModificationLog::find (wave);
    ASSERT_NE (log, nullptr);
    EXPECT_EQ (ModificationLog::find (sides.user.name), nullptr);

    // Each call is a step of its own, as no group is open.
    for (int x = 0; x < 120; ++x)
        wave.addPoint ({ x, 0, 1 });

    log->undo();
    sides.exchange();
    EXPECT_EQ (sides.audio.wave.getPoints().size(), 119u);

    // Of the 120 steps the log keeps the last hundred. One is already undone, so the loop undoes
    // 99 more and leaves 120 - 100 = 20 points.
    while (log->canUndo())
        log->undo();
    EXPECT_EQ (wave.getPoints().size(), 20u); // a hundred steps back

    log->redo();
    EXPECT_EQ (wave.getPoints().size(), 21u);
    // A new edit discards the 99 steps that could still have been redone.
    wave.addPoint ({ 500, 0, 1 });
    EXPECT_FALSE (log->canRedo());

    sides.userUpdates.load (std::make_shared<ToyState>());
    EXPECT_FALSE (log->canUndo());
}

TEST (Sides, aGestureIsOneStepAtMost)
{
    Sides sides;
    auto& wave = sides.user.wave;
    auto& log = *ModificationLog::find (wave);
    const auto* point = wave.addPoint ({ 10, 0, 1 });

    // Begins a group but leaves ending it to the caller, so that a load can come in between. Every
    // change replaces the point, so the pointer has to be renewed from the result before the next
    // one.
    const auto dragTo = [&] (std::initializer_list<int> places) {
        log.beginGroup();
        for (const auto x : places)
            point = wave.changePoints ({ point }, { { x, 0, 1 } }).front();
    };

    dragTo ({ 20, 30 });
    log.endGroup();
    // This gesture ends at 30, where it began, and must leave no step. The single undo below then
    // takes back the first gesture and arrives at 10; with a step in between it would stop at 30.
    dragTo ({ 40, 30 }); // and back
    log.endGroup();
    log.undo();
    EXPECT_EQ (wave.getPoints()[0]->x, 10);

    // The undo has put other points in place, so the pointer from the last drag must not be used
    // any more.
    point = wave.getPoints()[0].get();
    dragTo ({ 50 });
    sides.userUpdates.load (std::make_shared<ToyState>());
    EXPECT_FALSE (log.isGroupOpen());
    // The load has already closed the group. The end of the gesture still comes, and must not
    // record anything.
    log.endGroup();
    EXPECT_FALSE (log.canUndo()); // or the old document's wave would come back

    wave.addPoint ({ 10, 0, 1 });
    EXPECT_TRUE (log.canUndo());
}

TEST (Sides, anEditThatCrossesAutomationHoldsOnBothSides)
{
    Sides sides;
    sides.audio.bands[0].gain.setValue (0.2f, { Zone::Host });
    sides.audioQueue.drain();
    sides.user.bands[0].gain.setValue (0.9f);
    sides.exchange();
    EXPECT_EQ (sides.user.bands[0].gain.value, 0.9f);
    EXPECT_EQ (sides.audio.bands[0].gain.value, 0.9f);
}

TEST (Sides, whatListenersSetDuringALoadFollowsIt)
{
    Sides sides;
    // It is called although the load brings the same 0.5 that the gain already has. At that moment
    // the first band has been loaded and the third has not.
    const StateListener listener (sides.user.bands[1].gain, [&] (StateUpdateContext, StateModel&) {
        sides.user.bands[0].gain.setValue (0.1f);
        sides.user.bands[2].gain.setValue (0.1f); // which the load has yet to reach
    });
    sides.userUpdates.load (std::make_shared<ToyState>());
    sides.exchange();

    for (auto* tree : { &sides.user, &sides.audio })
    {
        // The first band keeps the listener's 0.1, set after its own load, while the third is
        // overwritten with the loaded 0.5. Neither edit marks the document as changed.
        EXPECT_EQ (tree->bands[0].gain.value, 0.1f);
        EXPECT_EQ (tree->bands[2].gain.value, 0.5f);
        EXPECT_FALSE (tree->dirty.value);
    }
}

TEST (Sides, theAudioSideWinsUntilItsWaveWasSeen)
{
    Sides sides;
    // Has no points, just like the wave it replaces, so only its address tells whether it arrived.
    const auto played = std::make_shared<WaveStateModel::Data>();

    sides.audio.wave.setData (played);
    sides.user.wave.addPoint ({ 10, 1, 1 });
    sides.audioQueue.drain(); // the user's change comes too late
    EXPECT_EQ (sides.audio.wave.data, played);

    // The user's side now takes over the played wave and loses its own point. Having seen it, its
    // next edit is accepted again.
    sides.exchange();
    EXPECT_EQ (sides.user.wave.data, played);

    sides.user.wave.addPoint ({ 10, 1, 1 });
    sides.exchange();
    EXPECT_EQ (sides.audio.wave.getPoints().size(), 1u);
}

TEST (Sides, partialLoadsLeaveNoWaveWaiting)
{
    Sides sides;
    sides.audio.wave.addPoint ({ 10, 1, 1 });

    // The function copies nothing and the loads cover only the bands, while a wave from the audio
    // side is on its way. If that wave stayed unacknowledged, the user's later point would be
    // refused.
    for (int i = 0; i < 2; ++i)
        sides.userUpdates.load (
            std::make_shared<ToyState>(), [] (StateUpdateContext, StateModel&, StateModel&) {},
            &sides.user.bands);
    sides.exchange();

    sides.user.wave.addPoint ({ 20, 1, 1 });
    sides.exchange();
    EXPECT_EQ (sides.audio.wave.data, sides.user.wave.data);
}

TEST (Sides, loadedStatesAreFreedWhenBothSidesHaveThem)
{
    Sides sides;
    auto loaded = std::make_shared<ToyState>();
    const std::weak_ptr<ToyState> watched = loaded;
    // Moved in, so that the test itself keeps no owning pointer and the weak one shows when the
    // last owner lets go.
    sides.userUpdates.load (std::move (loaded));

    sides.audioQueue.drain();
    EXPECT_FALSE (watched.expired()); // not on the audio thread
    sides.userQueue.drain();
    EXPECT_TRUE (watched.expired());
}

TEST (Sides, objectsAreFreedOnTheMessageSideAndOnce)
{
    int alive = 0;
    {
        Sides sides;
        sides.user.object.setValue (std::make_shared<const Counted> (alive));
        sides.exchange();
        sides.user.object.setValue (nullptr);
        // The audio side gives up the object here, but its destructor must wait for the user
        // queue.
        sides.audioQueue.drain();
        EXPECT_EQ (alive, 1);
        sides.userQueue.drain();
        EXPECT_EQ (alive, 0);

        sides.audio.disposer.disposeShared (std::make_shared<Counted> (alive));
        EXPECT_EQ (alive, 1);
        sides.userQueue.drain();
        EXPECT_EQ (alive, 0);

        // Still under way when the instance ends
        sides.audio.disposer.disposeShared (std::make_shared<Counted> (alive));
    }
    EXPECT_EQ (alive, 0);
}

TEST (Sides, theAudioSideAllocatesNothing)
{
    Sides sides;

    // The user's side may allocate, so its edits are made outside the counted part. They give the
    // audio side one message of several kinds to take in each round.
    const auto edit = [&sides] (int n) {
        sides.user.bands[0].gain.setValue (float (n));
        sides.user.name.setValue (juce::String (n));
        sides.user.wave.addPoint ({ n, 0, 1 });
        sides.user.bands[1].setFrom (sides.user.bands[0]);
        sides.userUpdates.load (std::make_shared<ToyState>());
    };

    for (int n = 1; n < 20; ++n)
    {
        edit (n);
        const auto heapCalls = countHeapCalls ([&sides, n] {
            sides.audioQueue.drain();
            sides.audio.place.setValue ({ n, n });
            sides.audio.bands[2].gain.setValue (float (n), { Zone::Host });
        });
        EXPECT_EQ (heapCalls, 0u);
        // Not counted, because this is where the user's side releases what the audio side has
        // handed back.
        sides.userQueue.drain();
    }
}

TEST (Sides, automationDoesNotPileUpWhileTheMessageThreadIsBusy)
{
    Sides sides;
    const std::shared_ptr<const WaveStateModel::Data> waves[] = {
        std::make_shared<WaveStateModel::Data>(), std::make_shared<WaveStateModel::Data>()
    };

    const auto heapCalls = countHeapCalls ([&] {
        // The user queue is never drained in this loop, so changes must replace each other instead
        // of filling it up.
        for (int block = 1; block <= 5000; ++block)
        {
            sides.audio.wave.setData (waves[block % 2]);
            sides.audio.place.setValue ({ block, 0 });
            sides.audio.bands[0].gain.setValue (float (block), { Zone::Host });
            sides.audioQueue.drain();
        }
    });
    EXPECT_EQ (heapCalls, 0u);

    // Only the newest values count: block 5000 is even, so the last wave is the first of the two.
    sides.exchange();
    EXPECT_EQ (sides.user.bands[0].gain.value, 5000);
    EXPECT_EQ (sides.user.place.value.row, 5000);
    EXPECT_EQ (sides.user.wave.data, waves[0]);
}

TEST (SidesThreads, agreeInTheEnd)
{
    Sides sides;
    std::atomic<bool> finished { false };
    const auto played = std::make_shared<const WaveStateModel::Data>();

    std::thread audioThread ([&] {
        for (int n = 0; ! finished; ++n)
        {
            sides.audioQueue.drain();
            if (n % 5 == 0)
                sides.audio.wave.setData (played);
            sides.audio.bands[0].gain.setValue (float (n % 100), { Zone::Host });
            // As between two blocks: without a pause the other side might never be done
            std::this_thread::sleep_for (std::chrono::microseconds (20));
        }
    });

    // The last load happens at 1900, so the name set at 1999 is not replaced by one.
    for (int n = 0; n < 2000; ++n)
    {
        sides.user.bands[1].gain.setValue (float (n));
        sides.user.name.setValue (juce::String (n));
        sides.user.wave.addPoint ({ n, 0, 1 });
        if (n % 100 == 0)
            sides.userUpdates.load (std::make_shared<ToyState>());
        sides.userQueue.drain();
    }

    finished = true;
    // The thread must have ended before the exchange, which drains the audio queue from here.
    audioThread.join();
    sides.exchange();

    EXPECT_EQ (sides.audio.name.get(), "1999");
    // Which side's wave or gain wins depends on timing, so only agreement is tested.
    EXPECT_EQ (sides.audio.wave.data, sides.user.wave.data);
    for (int band = 0; band < 3; ++band)
        EXPECT_EQ (sides.audio.bands[band].gain.value, sides.user.bands[band].gain.value);
}
