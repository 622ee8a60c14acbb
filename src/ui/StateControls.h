#pragma once

#include "ui/ComponentSet.h"

#include <map>

struct StateModel;

/** For a setting, the controls that show it, in whichever panel. */
struct StateControls
{
    ComponentSet& controlsFor (const StateModel& model) { return controls[&model]; }

private:
    std::map<const StateModel*, ComponentSet> controls;
};
