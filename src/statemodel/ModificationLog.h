#pragma once

#include "statemodel/StateModel.h"

#include <optional>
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

    /** Applies a change, remembers it and drops what could be redone. */
    void perform (const StateUpdateValue& value, StateUpdateContext context);

    /** All changes in between are one step, or none when they leave the model as it was. A change
        that isn't the user's closes the group without a step. */
    void beginGroup();
    void endGroup();
    bool isGroupOpen() const { return groupStart.has_value(); }

    bool canUndo() const { return position > 0; }
    bool canRedo() const { return position < steps.size(); }
    void undo();
    void redo();
    void clear();

private:
    struct Step
    {
        StateUpdateValue before, after;
    };

    void addStep (StateUpdateValue before, StateUpdateValue after);
    void tellListeners();
    void replay (StateUpdateValue value);

    StateModel& root;
    const size_t limit;
    std::vector<Step> steps;
    size_t position = 0; // of the step that redo would make
    std::optional<StateUpdateValue> groupStart;
    bool isReplaying = false;
    StateListener loadListener;
};

/** While it lives, all changes of a model are one step of its log, if it has one. */
struct UndoGroup
{
    explicit UndoGroup (const StateModel& model) : log (ModificationLog::find (model))
    {
        if (log != nullptr)
            log->beginGroup();
    }

    UndoGroup (const UndoGroup&) = delete;

    ~UndoGroup()
    {
        if (log != nullptr)
            log->endGroup();
    }

private:
    ModificationLog* const log;
};
