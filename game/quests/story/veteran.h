#pragma once

#include "engine/core/component.h"

// Lets an enemy of the second or third rank keep up with the survivor. He is as strong as the chapter of the
// survivor's gear says, and now and then carries what that chapter is made of.
class Veteran : public Component {
 public:
  void onCreate() override;

  bool hasOwnLoot = false;  // which he keeps

  FIELDS(hasOwnLoot)
};
