/*
 * The first controller that exists answers, in a fixed order, so EnvironmentController wins over
 * the other two wherever it is present.
 */
#include "game/environment/day_stage.h"

#include "game/environment/day_night_controller.h"
#include "game/environment/environment_controller.h"

DayStages currentDayStage() {
  if (EnvironmentController::Instance) return EnvironmentController::Instance->currDayStage;
  if (DayNightController::Instance) return DayNightController::Instance->_currentStage;
  return DayNightControllerBackup::Instance ? DayNightControllerBackup::Instance->_currentStage : DayStages::None;
}
