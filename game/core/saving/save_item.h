#pragma once

#include <cstdint>
#include <string>

#include "engine/core/reflection.h"

// One stack of items as containers, enemies and characters save what they carry.
struct SaveItem {
  uint32_t id = 0;
  uint32_t amount = 0;
  int durability = 0;       // the wear
  int repair = 0;           // how often it was repaired
  int index = 0;            // its slot
  std::string instaledMod;  // numbers of the weapon modifications on it: "4,17"

  FIELDS(id, amount, durability, repair, index, instaledMod)
  REQUIRED(id, amount)
};

struct ItemData {
  uint32_t ID = 0;
  int count = 0;

  FIELDS(ID, count)
};
