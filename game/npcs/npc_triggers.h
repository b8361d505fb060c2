#pragma once

#include "engine/core/component.h"

// What opens the window of somebody with whom the survivor deals.
namespace Corvane::Inventory {

// Opens a trader's wares.
class TraderTrigger : public Component {
 public:
  virtual void ShowWindow() = 0;
};

// Stands on a trader who sells for caps. A sparkle below it points him out.
class CapTrigger : public Component {};

// The same for the scavenger, who exchanges.
class ScavengerTrigger : public Component {};

// Opens the slot machine's window.
class SlotMachineTrigger : public Component {
 public:
  virtual void ShowWindow() = 0;
};

// Opens the window of the raiders' man.
class RaiderTrigger : public Component {
 public:
  virtual void ShowWindow() = 0;
};

// For handing over what a trader has sent him for.
class QuestTrigger : public Component {
 public:
  virtual void ShowWindow(int itemID, int amount) = 0;
};

}  // namespace Corvane::Inventory
