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

void ModificationLog::addStep (StateUpdateValue before, StateUpdateValue after)
{
    steps.resize (position);
    steps.push_back ({ std::move (before), std::move (after) });

    if (steps.size() > limit)
        steps.erase (steps.begin());

    position = steps.size();
    tellListeners();
}

void ModificationLog::undo()
{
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
    const auto wasRecording = std::exchange (recording, false);
    root.set (std::move (value));
    recording = wasRecording;
    tellListeners();
}

void ModificationLog::clear()
{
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
