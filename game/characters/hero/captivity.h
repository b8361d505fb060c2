#pragma once

#include <cstdint>
#include <vector>

#include "game/core/saving/shared_values.h"

// What the game knows of a survivor whom somebody has struck down and is carrying off.
struct Captivity {
  // Of quests with an ambush that may end in the prison.
  static constexpr const char* kLabelOfQuests = "Captive";

  // Where he is taken, from the blow until he stands there. A game that ends meanwhile goes on there.
  static constexpr StoredValue<SceneName> kOnTheWayTo{"CarriedOffTo", Stored::kNowhere};

  // The quest of the ambush that has overcome him. A game saved without one means all of them.
  static constexpr StoredValue<std::string> kCaptors{"CaptorsQuest"};

  // What he had in each pocket when he was overcome; it goes back there with all the rest.
  static std::vector<uint32_t> pockets();

  // He comes to himself on the ground of the place that they have brought him to.
  static void wakeThere();

  // His captors also get whatever has come into his bag since the blow.
  static void takeWhatReachedHim();
};
