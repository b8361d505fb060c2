#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Tells the analytics what the player does. Absent where analytics may not run; every caller tests for that.
class GameAnaliticsManager : public Component {
 public:
  static inline PerRun<Ref<GameAnaliticsManager>> Instance;

  virtual void AppLaunch(const std::string& way) = 0;
  virtual void StartPlayerLevelProgressionEvent(int level) = 0;
  virtual void LevelUp(int level) = 0;
  virtual void LicenseAgreement(const std::string& decision) = 0;
  virtual void OpenNewsWindow() = 0;
  virtual void CreateGame() = 0;
  virtual void AuthInCloud() = 0;
  virtual void Cutscene(int sceneNumber, const std::string& action) = 0;
  virtual void OpenDealBox(const std::string& items) = 0;
  virtual void StartIntermediateScene() = 0;  // the loading screen has opened
  // Something could not be made, and why.
  virtual void CraftButtonTap(const std::string& categoryName, const std::string& itemName,
                              const std::string& reason) = 0;

  // Points for blueprints that the player has spent and earned so far.
  static int points_spent();
  static void SetPointsSpent(int points);
  static int points_earned();
  static void SetPointsEarned(int points);
};
