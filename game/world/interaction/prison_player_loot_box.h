#pragma once

#include "game/world/interaction/container_object.h"

// Where the prison keeps what it has taken from the survivor. The guards have helped themselves to the cheapest of it,
// and where he had nothing there is no box.
class PrisonPlayerLootBox : public ContainerObject {
 public:
  void generateLoot() override;
};
