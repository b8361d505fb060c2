#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class TutorialInventoryHints;

// A tutorial that shows what to do with a chest and the bag. It follows the player from tap to tap, and moves the one
// arrow that lies over both windows.
class BagTutorial : public Component {
 public:
  // The slot of his bag in which that lies; none when he has no such thing.
  static std::optional<int> cellOf(ItemName item);
  static bool isChestOpen();
  static bool isChestFull();  // open, and with something in it
  static bool isWanted();     // he has not declined to be shown around

  void onStart() override;
  void onDisable() override;

 protected:
  virtual void bagShown() = 0;
  virtual void bagHidden() {}

  void clearHints();
  void remember(const InventoryItemBase* item);
  bool hasChosen(ItemName item) const { return chosen_ == item; }
  std::optional<ItemName> takeChosen();  // and forgets it

  Ref<TutorialInventoryHints> tutorialInventoryHints;
  bool isInitialized = false;

 private:
  std::optional<ItemName> chosen_;
};
