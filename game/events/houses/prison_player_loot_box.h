#pragma once

#include "game/events/houses/raid_objects.h"

// Where the prison keeps what it has taken from the survivor. The guards have helped themselves to the cheapest of it,
// and where he had nothing there is no box. After a death in the prison it holds what he had left in it.
class PrisonPlayerLootBox : public RaidBenchObject {
 public:
  void GenerateLoot(RaidFactions faction) override;
  void Save() override;
  void sendQuestThingsAfterHim();  // he gets away without them, and no quest gives them twice

  void onStart() override;

 private:
  bool isLootBoxNeedDestroy = false;
};
