#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

enum class Pack : int;

// One line of a pack.
struct StoreItem {
  int item = 7;
  int number = 1;
};

// A pack as the player is shown it.
struct PackOnSale {
  std::string namePack;  // terms
  std::string description;
  std::string price;
  std::vector<StoreItem> pack;
};

// Sells packs for money.
class Purchaser : public Component {
 public:
  static inline PerRun<Ref<Purchaser>> Instance;

  virtual const PackOnSale* onSale(Pack pack) const = 0;  // none for one that can't be had
  virtual void BuyPack(Pack pack) = 0;
};
