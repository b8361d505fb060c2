#pragma once

#include "game/core/saving/shared_values.h"

// What the game knows of a survivor whom somebody has struck down and is carrying off.
struct Captivity {
  // From the blow until he stands there. A game that ends meanwhile begins there.
  static constexpr StoredValue<SceneName> kOnTheWayTo{"CarriedOffTo", Stored::kNowhere};

  // Since the blow: his captors have that, too.
  static void takeWhatReachedHim();
};
