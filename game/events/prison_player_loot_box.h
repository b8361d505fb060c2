#pragma once

#include "game/events/raid_objects.h"

// Where the prison keeps what it has taken from the survivor. The guards have helped themselves to the cheapest of it,
// and where he had nothing there is no box.
class PrisonPlayerLootBox : public RaidBenchObject {
 public:
  void GenerateLoot(RaidFactions faction) override;

  void onStart() override;

 private:
  bool isLootBoxNeedDestroy = false;
};
