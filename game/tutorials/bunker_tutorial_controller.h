#pragma once

#include "game/quest_scenes/scripts/quest_script.h"

// The first minutes of a new game. Its table tells them; here is what the survivor's body has to do with it.
class BunkerTutorialController : public QuestScript {
 public:
  void TakeWhatHeHas();      // but for a bottle in his pocket
  void EnterTutorialMode();  // until he has left, nothing takes his last health
  void Bleed();              // from the fall that has woken him

  void onDisable() override;

  OPERATIONS(TakeWhatHeHas, EnterTutorialMode, Bleed)

 private:
  bool isInTutorialMode_ = false;
};

// What ends with the bunker, and the way home.
class BunkerTimelineController : public QuestScript {
 public:
  void TakeWhatIsInTheChest();
  void CloseTutorial();
  void DriveHome();

  OPERATIONS(TakeWhatIsInTheChest, CloseTutorial, DriveHome)
};
