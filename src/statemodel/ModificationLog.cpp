/*
 * Keeps before and after values of one model in a list with a position: steps below it can be
 * undone, those from it on redone. undo() and redo() only pick a value and set it on the root; the
 * flag that replay() raises makes the next perform() apply without adding a step. While a group is
 * open, perform() adds no steps either, and endGroup() adds one for the whole.
 */
#include "statemodel/ModificationLog.h"

ModificationLog::ModificationLog (StateModel& model, int mostSteps)
    : root (model),
      limit (size_t (mostSteps)),
      loadListener (model, [this] (StateUpdateContext context, StateModel&) {
          if (context.zone == Zone::Load)
              clear();
      })
{
}

ModificationLog* ModificationLog::find (const StateModel& model)
{
    return dynamic_cast<ModificationLog*> (model.log);
}

void ModificationLog::perform (const StateUpdateValue& value, StateUpdateContext context)
{
    // The group closes before the checks below, so this change gets a step of its own.
    if (context.zone != Zone::User)
        groupStart.reset();

    if (std::exchange (isReplaying, false))
    {
        // A replay within an open group becomes its new start, so that endGroup() records only
        // what follows.
        if (isGroupOpen())
            groupStart = value;
    }
    else if (! isGroupOpen())
        addStep (root.getUpdateValue(), value);

    // Must come after addStep(), which takes the old value from the root.
    root.apply (value, context);
    tellListeners();
}

void ModificationLog::beginGroup()
{
    if (! isGroupOpen())
        groupStart = root.getUpdateValue();
}

void ModificationLog::endGroup()
{
    if (auto before = std::exchange (groupStart, {}); before && ! root.holds (*before))
    {
        addStep (std::move (*before), root.getUpdateValue());
        tellListeners();
    }
}

void ModificationLog::addStep (StateUpdateValue before, StateUpdateValue after)
{
    steps.resize (position);
    steps.push_back ({ std::move (before), std::move (after) });

    if (steps.size() > limit)
        steps.erase (steps.begin());

    position = steps.size();
}

void ModificationLog::undo()
{
    // With position 2, undo sets steps[1].before and leaves position 1, from which redo sets
    // steps[1].after.
    if (canUndo())
        replay (steps[--position].before);
}

void ModificationLog::redo()
{
    if (canRedo())
        replay (steps[position++].after);
}

void ModificationLog::replay (StateUpdateValue value)
{
    isReplaying = true;
    root.set (std::move (value));
}

void ModificationLog::clear()
{
    groupStart.reset();
    steps.clear();
    position = 0;
    tellListeners();
}

void ModificationLog::tellListeners()
{
    broadcast ([this] (ModificationLogListener& listener) {
        listener.canRedoUndoChanged (canRedo(), canUndo());
    });
}
