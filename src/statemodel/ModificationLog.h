#pragma once

#include "statemodel/StateModel.h"

#include <vector>

struct ModificationLogListener
{
    virtual void canRedoUndoChanged (bool canRedo, bool canUndo) = 0;

protected:
    ~ModificationLogListener() = default;
};

/** The latest changes of one model, to undo and redo them. A load forgets them. */
struct ModificationLog : StateModelLog, AbstractBroadcaster<ModificationLogListener>
{
    ModificationLog (StateModel& model, int mostSteps);

    /** The log that the changes of a model go to, or null. */
    static ModificationLog* find (const StateModel& model);

    /** Remembers a change that was made and drops what could be redone. */
    void addStep (StateUpdateValue before, StateUpdateValue after);

    bool canUndo() const { return position > 0; }
    bool canRedo() const { return position < steps.size(); }
    void undo();
    void redo();
    void clear();

    /** While false, changes make no steps: a gesture adds one for all that it did. */
    bool recording = true;

private:
    struct Step
    {
        StateUpdateValue before, after;
    };

    void tellListeners();
    void replay (StateUpdateValue value);

    StateModel& root;
    const size_t limit;
    std::vector<Step> steps;
    size_t position = 0; // of the step that redo would make
    StateListener loadListener;
};
