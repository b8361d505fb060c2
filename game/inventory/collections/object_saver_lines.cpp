/*
 * Keeps the work of benches and the stickers of boxes in PlayerPrefsExtend, each under the
 * holder's name with an ending. Crafting progress is a plain number; the rest are texts of
 * name=value pairs joined by &. The methods of an object work with the bench or box that
 * findHolders has found, so that has to run first. Loading a line goes through the static methods,
 * which take a name, so a bench that stands elsewhere is read in the same way. Nothing is
 * remembered here: every question reads the storage again.
 */
#include <fmt/format.h>

#include "engine/scenery/world_sprite.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/building/windows/box_sticker_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_fields.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_record.h"
#include "game/world/boxes/box_trigger.h"

// What benches are busy with, and the stickers on boxes.

namespace Corvane::Inventory {

namespace {

// These endings are part of the keys in saved games. If one changes, what was saved under the old
// ending is no longer found.
constexpr const char* kProgress = "_Dat";
constexpr const char* kAssembly = "_AssemblyLine_";
constexpr const char* kRepair = "_RepairLine";
constexpr const char* kSticker = "_sticker";

// A text that can't be read is kept aside and gives nothing.
template <class Record, class Read>
std::optional<Record> readLine(const std::string& key, Read read) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  if (text.empty()) return std::nullopt;
  try {
    // Both the splitting of the text and the reading of its fields happen inside the try, so a
    // TextError from either ends in the same way.
    return read(StoredFields(text));
  } catch (const TextError& error) {
    storedSettings().keepAside(key, error.what());
    return std::nullopt;
  }
}

// The caller says what a missing field means: -1 for an ID or a line number, 0 for a time or for
// wear.
int field(const StoredFields& fields, std::string_view name, int missing) {
  const auto text = fields.find(name);
  return text ? valueOf<int>(*text) : missing;
}

}  // namespace

// The name goes in as it is, with its spaces, unlike the keys of item collections, where they
// become underscores. Callers make sure first that there is a bench.
std::string ObjectSaverLoader::keyOfLine(std::string_view kind) const {
  return craftingTable ? craftingTable->uniqueName() + std::string(kind) : "";
}

// This hangs on craftingLayout, while the lines below hang on craftingTable. An object without a
// layout stores nothing here and loads 0.
void ObjectSaverLoader::SaveCraftingProgress(int dat) {
  if (craftingLayout) PlayerPrefsExtend::SetInt(craftingLayout->uniqueName() + kProgress, dat);
}

int ObjectSaverLoader::LoadCraftingProgress() const {
  return craftingLayout ? CraftingProgressOf(craftingLayout->uniqueName()) : 0;
}

int ObjectSaverLoader::CraftingProgressOf(const std::string& uniqueName) {
  return PlayerPrefsExtend::GetInt(uniqueName + kProgress);
}

void ObjectSaverLoader::SaveInventoryAssemblyProgress(const AssemblyLine& data) {
  if (!craftingTable || data.num < 0) return;
  PlayerPrefsExtend::SetString(
      keyOfLine(kAssembly) + toText(data.num),
      fmt::format("num={}&catID={}&ID={}&dat={}", data.num, data.catID, data.itemID, data.dat));
}

std::optional<AssemblyLine> ObjectSaverLoader::LoadInventoryAssemblyProgress(int line) const {
  return craftingTable && line >= 0 ? AssemblyOf(craftingTable->uniqueName(), line) : std::nullopt;
}

std::optional<AssemblyLine> ObjectSaverLoader::AssemblyOf(const std::string& uniqueName, int line) {
  const auto saved = readLine<AssemblyLine>(uniqueName + kAssembly + toText(line), [](const StoredFields& fields) {
    return AssemblyLine{field(fields, "num", -1), field(fields, "catID", -1), field(fields, "ID", -1),
                        field(fields, "dat", 0)};
  });
  // A text without a number gives -1, and one that was written for another line gives that line's
  // number: neither is taken for this line.
  return saved && saved->num == line ? saved : std::nullopt;
}

void ObjectSaverLoader::SaveInventoryRepairProgress(const RepairLine& data) {
  if (!craftingTable) return;
  std::string text = fmt::format("catID={}&ID={}&durability={}&repair={}&dat={}", data.catID, data.itemID,
                                 data.durability, data.repair, data.dat);
  // Modifications are only written when there are some; RepairOf turns the missing field back into
  // an empty list.
  if (!data.modification.empty()) text += "&weaponMods=" + modificationsText(data.modification);
  PlayerPrefsExtend::SetString(keyOfLine(kRepair), text);
}

std::optional<RepairLine> ObjectSaverLoader::LoadInventoryRepairProgress() const {
  return craftingTable ? RepairOf(craftingTable->uniqueName()) : std::nullopt;
}

std::optional<RepairLine> ObjectSaverLoader::RepairOf(const std::string& uniqueName) {
  const auto saved = readLine<RepairLine>(uniqueName + kRepair, [](const StoredFields& fields) {
    const auto mods = fields.find("weaponMods");
    return RepairLine{field(fields, "catID", -1),
                      field(fields, "ID", -1),
                      field(fields, "durability", 0),
                      field(fields, "repair", 0),
                      mods ? readModifications(*mods) : std::vector<WeaponModification>(),
                      field(fields, "dat", 0)};
  });
  // Without an item there is no repair, whatever the other fields say.
  return saved && saved->itemID >= 0 ? saved : std::nullopt;
}

void ObjectSaverLoader::ForgetWorkOf(const std::string& uniqueName) {
  for (int line = 0; line < kMostLines; ++line) PlayerPrefsExtend::DeleteKey(uniqueName + kAssembly + toText(line));
  PlayerPrefsExtend::DeleteKey(uniqueName + kRepair);
}

bool ObjectSaverLoader::BusyInventoryAssemblyProgress() const {
  for (int line = 0; line < kMostLines; ++line) {
    const auto saved = LoadInventoryAssemblyProgress(line);
    // A saved line alone doesn't make a bench busy: with dat at 0 it is idle.
    if (saved && saved->dat >= 1) return true;
  }
  const auto repair = LoadInventoryRepairProgress();
  return repair && repair->dat >= 1;
}

void ObjectSaverLoader::RemoveInventoryAssemblyProgress(std::string_view nameOld) {
  if (!craftingTable) return;
  // The old name may come in the form of a key, but lines are stored under names with spaces:
  // "Desk_5" is looked up as "Desk 5".
  const std::string before = replaced(nameOld, "_", " ");
  const auto move = [&](const std::string& kind) {
    const std::string text = PlayerPrefsExtend::GetString(before + kind);
    // An unchanged name has to stop here, or the line would be written onto itself and then
    // deleted. An empty old line leaves the one under the new name alone.
    if (text.empty() || before == craftingTable->uniqueName()) return;
    PlayerPrefsExtend::SetString(keyOfLine(kind), text);
    PlayerPrefsExtend::DeleteKey(before + kind);
  };
  for (int line = 0; line < kMostLines; ++line) move(kAssembly + toText(line));
  move(kRepair);
}

void ObjectSaverLoader::SaveSticker(int styleID, int stickerID) {
  // Without a save name, all such boxes would share one sticker key.
  if (!container || saveName_.empty()) return;
  PlayerPrefsExtend::SetString(saveName() + kSticker, fmt::format("styleID={}&stickerID={}", styleID, stickerID));
  ShowSticker();
}

void ObjectSaverLoader::ShowSticker() {
  const auto* box = object().find<BoxTrigger>();
  const BoxStickerManager* pictures = BoxStickerManager::Instance;
  if (!box || !box->sticker || !pictures) return;
  const auto chosen = GetSticker();
  // A style with a stickerID of -1 is a valid record that shows no picture. Thus a sticker can be
  // taken off while its style stays saved.
  const bool isThere = chosen && chosen->stickerID >= 0;
  box->sticker->sprite = isThere ? pictures->GetSticker(chosen->styleID, chosen->stickerID) : "";
  box->sticker->setEnabled(!box->sticker->sprite.empty());
}

std::optional<BoxStickerData> ObjectSaverLoader::GetSticker() const {
  const auto saved = readLine<BoxStickerData>(saveName() + kSticker, [](const StoredFields& fields) {
    return BoxStickerData{field(fields, "styleID", -1), field(fields, "stickerID", -1)};
  });
  // Only the style is checked here; whoever needs a picture has to check stickerID too, as
  // ShowSticker does.
  return saved && saved->styleID >= 0 ? saved : std::nullopt;
}

}  // namespace Corvane::Inventory
