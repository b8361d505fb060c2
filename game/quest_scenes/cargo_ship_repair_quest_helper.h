#pragma once

#include "game/quest_scenes/scripts/quest_script.h"

// Something broken aboard the cargo ship, which a quest reveals and the survivor mends. Its stage outlives the visit.
class CargoShipRepairQuestHelper : public QuestScript {
 public:
  void SetSaveInfo(int stage);
};
