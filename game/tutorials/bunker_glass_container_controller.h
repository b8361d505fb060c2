#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/names/tags.h"

// A glass container of a bunker, with a herb in it. So far it only has what its record keeps.
class BunkerGlassContainerController : public Component {
 public:
  std::string herbNameChosenPrefab;
  bool isBroken = false;
  bool isEmptyContainer = false;
  std::string herbTag = Tags::kUntagged;
};
