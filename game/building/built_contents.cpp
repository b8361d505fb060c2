/*
 * Gives one view of whatever a built thing holds, be it a container, a crafting layout or a
 * crafting table, and keeps its saved entries in step with it. The parts are looked up once on
 * construction and each may be missing, so every method tests for those it uses. The saver ties
 * names to saved data: contents are named or loaded through it, handed on with inheritance and
 * inherit, and their keys are deleted when the thing is destroyed.
 */
#include "game/building/built_contents.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/text/strings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_record.h"
#include "game/world/boxes/box_trigger.h"

namespace {

constexpr const char* kSticker = "_sticker";

}  // namespace

BuiltContents::BuiltContents(Object& thing)
    : thing_(thing),
      saver_(thing.find<ObjectSaverLoader>()),
      container_(thing.find<IInventoryItemContainer>()),
      layout_(thing.find<CraftingLayoutTrigger>()),
      table_(thing.find<Corvane::Inventory::ICraftingTable>()) {}

std::string BuiltContents::GetUniqueName(const std::string& defaultName) const {
  const auto* holder = thing_.find<NamedHolder>();
  return holder ? holder->uniqueName() : defaultName;
}

std::string BuiltContents::nameAnew(const std::string& otherwise) const {
  if (!saver_) return GetUniqueName(otherwise);
  // The new name has to be given before loading and saving, as both go by it.
  saver_->SetUniqueName();
  // From here on it is saved, also while it is empty: a name that is in the saved game is not given again.
  saver_->LoadBuiltObject(GetUniqueName(otherwise));
  save();
  return GetUniqueName(otherwise);
}

std::string BuiltContents::load(const std::string& uniqueName) const {
  if (!saver_) return uniqueName;
  saver_->LoadBuiltObject(uniqueName);

  // Tables of old games shared the name of their kind.
  if (table_) {
    saver_->SetUniqueName();
    saver_->RemoveInventoryAssemblyProgress(uniqueName);
  }
  // For a table this can differ from the name passed in, so the caller must keep the returned one.
  return GetUniqueName(uniqueName);
}

bool BuiltContents::isEmpty() const {
  // Slots can be null, so a container with many empty slots still counts as empty.
  const auto isThere = [](const auto& item) { return item.get() != nullptr; };
  if (container_ && std::any_of(container_->items().begin(), container_->items().end(), isThere)) return false;
  if (table_ && saver_ && saver_->BusyInventoryAssemblyProgress()) return false;
  if (!layout_) return true;
  // A missing grid counts as empty. Finished rewards that nobody took count as contents, just like
  // the ingredients.
  const auto holdsNothing = [](const auto& grid) { return !grid || grid->isEmpty(); };
  return holdsNothing(layout_->craftingItemsCollection) && holdsNothing(layout_->craftingRewardItemsCollection);
}

std::vector<ItemAmountRow> BuiltContents::things() const {
  std::vector<ItemAmountRow> all;
  const auto add = [&all](const auto& items) {
    for (const auto& item : items) {
      // Stacks are not merged: two stacks of 5 of the same item give two rows of 5.
      if (item) all.push_back({ItemManager::database()->item(int64_t{item->ID()}), item->currentStackSize});
    }
  };
  if (container_) add(container_->items());
  if (layout_) {
    for (const auto& grid : {layout_->craftingItemsCollection, layout_->craftingRewardItemsCollection}) {
      if (grid) add(grid->AllItems());
    }
  }
  if (table_ && saver_) {
    for (const auto& thing : Corvane::Inventory::thingsOnLines(table_->uniqueName()))
      all.push_back({ItemManager::database()->item(int64_t{thing.ID}), thing.amount});
  }
  return all;
}

void BuiltContents::save() const {
  if (saver_) saver_->Save(true);
}

BuiltContents::Inheritance BuiltContents::inheritance() const {
  if (!saver_) return {};
  // Without a container only the table's name is handed on, so that inherit can clear the progress
  // kept under it.
  if (!container_) return {"", "", table_ ? table_->uniqueName() : ""};
  // Saved first, because the items are then read back from the stored text and would otherwise lag
  // behind what is in the container now.
  save();
  const std::string key = saver_->saveName();
  return {PlayerPrefsExtend::GetString(key), PlayerPrefsExtend::GetString(key + kSticker), ""};
}

void BuiltContents::inherit(const Inheritance& from) const {
  if (!saver_) return;
  if (table_ && !from.tableName.empty()) saver_->RemoveInventoryAssemblyProgress(from.tableName);
  if (!container_) return;
  // Written under this thing's own key before the load below, which is what brings the items into
  // the container.
  PlayerPrefsExtend::SetString(saver_->saveName(), from.items);
  // An empty sticker is skipped, so it doesn't overwrite one already stored here.
  if (!from.sticker.empty()) PlayerPrefsExtend::SetString(saver_->saveName() + kSticker, from.sticker);
  saver_->LoadBuiltObject(container_->uniqueName());
}

void BuiltContents::destroyWithThing() const {
  // Gathered before the thing goes, since the saver goes with it. Afterwards this object points at
  // nothing that lives and must not be used again.
  std::vector<std::string> keys;
  if (saver_) keys = saver_->keys();
  if (saver_ && container_) keys.push_back(saver_->saveName() + kSticker);

  // At once, or its saver would write them again.
  destroyNow(&thing_);
  for (const std::string& key : keys) PlayerPrefsExtend::DeleteKey(key);
}
