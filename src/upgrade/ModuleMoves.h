#pragma once

#include "statemodel/ValueTreeAccessor.h"

// Effects that changed to another module, with the settings and the place that users gave them

/** Version "37": Crush's modulo became a style of Drive. */
void moveCrushModuloToDrive (const ValueTreeAccessor& document);

/** Version "37": Volume's envelope followers became the Dynamics module. */
void moveVolumeEnvelopesToDynamics (const ValueTreeAccessor& document);

/** Version "43": the flangers and phasers among the filter types became the Liquid module. */
void moveFilterBandsToLiquid (const ValueTreeAccessor& document);
