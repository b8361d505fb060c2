#pragma once

#include "engine/core/component.h"

// Lets a common enemy keep up with the survivor. He is as strong as the chapter of the survivor's gear says for his
// rank, and from the second rank on now and then carries what that chapter is made of, a big one nearly always.
class Veteran : public Component {
 public:
  void onCreate() override;

  bool hasOwnLoot = false;  // which he keeps

  FIELDS(hasOwnLoot)
};
