#pragma once

// Copies the saved game to the cloud at its save points.
class CloudSaveController {
 public:
  // Not during the tutorial. What is still in memory can be saved first.
  static void SaveGame(bool preSaveToLocal);
};
