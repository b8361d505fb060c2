#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Gives the survivor his energy back: 1 for every 72 seconds of the shared clock, also for the time in which the game
// was closed. Setting the device's clock gains nothing.
class EnergyGeneratorBehaviour : public Component {
 public:
  static inline PerRun<Ref<EnergyGeneratorBehaviour>> Instance;

  int TimeNextEnergy = 0;  // when the next one is due, by the shared clock

  // What has grown since the last credit, which counts as credited from now on.
  float CalculateEnergy();
  Routine GenerateEnergy();
  void OnEnergyChanged(float energy);
  void CheckEnergy();

  // By how many percent it grows faster, for a bed or a sofa at home while he is there.
  static int restBonus();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void credit();
  void startTicking();
  void stamp(int now);

  RoutineHandle moveRoutine;
};
