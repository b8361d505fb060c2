#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/core/names/short_names.h"

class Component;

namespace Corvane::Inventory {

// A window that stands beside the bag: a chest, a bench, a trader. While it is open it says what a tap on an item and
// a drag between two slots mean. Slots know no such window by name; a new one only derives from this.
class WindowBesideBag {
 public:
  // Where several are open, the one with the lowest turn decides alone. Without a turn a window is not asked.
  struct Turns {
    std::optional<int> drag = {};
    std::optional<int> tap = {};
    std::optional<int> useButton = {};
  };
  using Turn = std::optional<int> Turns::*;

  WindowBesideBag(Component& content, Turns turns);
  WindowBesideBag(const WindowBesideBag&) = delete;
  virtual ~WindowBesideBag();

  static std::vector<WindowBesideBag*> AllOpen();
  static WindowBesideBag* Deciding(Turn turn);  // none where no open window has a say

  // Whether a drag may end there. It tells nobody: slots also light up by it.
  virtual bool AllowsDrag(const SlotDrag&) const { return true; }
  // Carries out an allowed drag in the window's own way; false leaves it to the slots.
  virtual bool CarryOutDrag(const SlotDrag&) { return false; }
  virtual void AfterDrag(const SlotDrag&) {}
  // Sends a tapped item from the bag into the window, or back. False where it stays.
  virtual bool SendTapped(InventoryItemBase&) { return false; }
  // What the bag's button does with the chosen item.
  virtual void UseChosen(InventoryItemBase& item);

  // These are asked of every open window.

  // Whether an item outside the bag is the survivor's to use or open.
  virtual bool LetsUse(const InventoryItemBase&) const { return true; }
  // Whether the last piece of that can't be taken out of the window.
  virtual bool KeepsLastOf(const InventoryItemBase&) const { return false; }
  // The kind of item that an empty slot waits for.
  virtual InventoryItemBase* AwaitedIn(const ItemCollectionBase&, uint32_t /*slot*/) const { return nullptr; }
  // How many more pieces of that a slot takes; none where the window does not count.
  virtual std::optional<uint32_t> StillWanted(const ItemCollectionBase&, uint32_t /*slot*/,
                                              const InventoryItemBase&) const {
    return std::nullopt;
  }
  virtual bool HoldsWeaponsUpright() const { return false; }

  static bool AllLetUse(const InventoryItemBase& item);
  static bool AnyKeepsLastOf(const InventoryItemBase& item);
  // How many more pieces any of them wants there; none where nobody counts.
  static std::optional<uint32_t> WantedIn(const ItemCollectionBase& collection, uint32_t slot,
                                          const InventoryItemBase& item);

 private:
  Component& content_;
  const Turns turns_;
};

}  // namespace Corvane::Inventory
