#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/hero_area.h"

// A spot in a long place from which he need not begin again: whoever first walks through it opens its doors for good,
// and gets up here after his next death.
class Checkpoint : public HeroArea {
 public:
  void ActivateCheckpoint();  // without a word about it

  int CheckpointID = 0;  // from 1, in the order of its controller's list
  std::vector<Ref<Object>> Doors;
  Ref<Object> SpawnPoint;
  bool ActiveCheckpoint = false;

  FIELDS(CheckpointID, Doors, SpawnPoint)

 protected:
  void heroEntered() override;
};

// Stands above the checkpoints of its place, and remembers how far he has come until that is generated anew.
class CheckpointController : public Component {
 public:
  void Init();              // forgets how far he has come
  void EnableCheckpoint();  // remembers it
  void SetCurrentCheckpoint(int number);

  void onStart() override;
  void onDisable() override { initRoutine.stop(); }

  std::string LocationName = "Default";
  std::vector<Ref<Checkpoint>> Checkpoints;

  FIELDS(LocationName, Checkpoints)
  OPERATIONS(Init, EnableCheckpoint)

 private:
  Routine load();
  void moveRevivalPoint() const;
  std::string key() const { return LocationName + ":Checkpoint"; }

  int currentCheckpoint = 0;  // 0 before the first
  RoutineHandle initRoutine;
};
