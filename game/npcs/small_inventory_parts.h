#pragma once

#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/collections/player_prefs_collection_saver_loader.h"
#include "game/inventory/survivor/area_stat_affector.h"
#include "game/npcs/window_trigger.h"

class Label;

namespace Corvane::Inventory {

// One kind of item, in a list of content.
struct ItemRow {
  Ref<InventoryItemBase> item;

  FIELDS(item)
};

// An area whose radiation spares whoever wears one of certain things on his head.
class AreaStatAffectorExtention : public AreaStatAffector {
 public:
  void ChangeStat(IStat& statToChange, const Vector3& place, float amount) override;

  std::vector<ItemRow> excludEquippableItems;

  FIELDS(excludEquippableItems)
};

// Opens the bank, where a scene has a window for it.
class BankObject : public WindowTrigger {
 public:
  void ShowWindow() override;
};

// A window of things under a title, for what an attack has taken.
class AttackDialog : public ItemCollectionBase {
 public:
  Ref<Label> title;

  FIELDS(title)
};

// The saver of a collection, under the name by which bags carry it.
class BagsSaverLoader : public Framework::Inventory::PlayerPrefsCollectionSaverLoader {};

}  // namespace Corvane::Inventory
