#pragma once

#include "game/environment/day_stage_model.h"

// The stage of the day in this place, from whichever of the light controllers it has. None where no sun rules.
DayStages currentDayStage();
