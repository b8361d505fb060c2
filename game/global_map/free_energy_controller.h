#pragma once

// Running on the map costs no energy in the first hours of a game, and on Sundays.
class FreeEnergyController {
 public:
  static constexpr int FreeEnergyTime_GameStart = 28800;

  // Asking also begins a period that is due.
  static bool IsEnergyFree();
  static int secondsLeft();  // for whoever runs free now
  static void EnableFreeEnergyForNewPlayers();
  static void endPeriod();
};
