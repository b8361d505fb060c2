/*
 * Gathers helpers that the rest of the game asks of the manager: the shape of the screen, shared
 * parent objects, version, timestamps, hints, terrain content, icons and the items lying in
 * furniture. Most keep no state of their own and pass through to the stored settings, the web or
 * the localisation. loadInteractionIcons and LoadTerrainAssetBundle are different: they fill
 * members that are read later, so they have to run before those are needed.
 */
#include "engine/content/content_files.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/window.h"
#include "engine/storage/stored_settings.h"
#include "engine/web/web.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_type_icons.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/utility_date_time.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/ui/helpers/aspect_ratio.h"

namespace {

// Lies between 16 by 9, which is about 1.78, and 2 by 1, which is 2.
constexpr float kVeryWide = 1.97f;  // width by height
constexpr int kGold = 270;
constexpr int kExperience = 271;
constexpr int kReanimator = 28;

}  // namespace

::Ratio GameManager::GetRatio() {
  const Vector2 screen = windowSize();
  // Height goes in first, so x of the shape belongs to the height and y to the width. A window of
  // 1024 by 768 gives {3, 4}; one of 2400 by 1080 has 2.22 and counts as _2n. Everything else up
  // to the limit is taken for _16x9.
  const Vector2 shape = AspectRatio::GetAspectRatio(static_cast<int>(screen.y), static_cast<int>(screen.x));
  if (shape == Vector2{3, 4}) return ::Ratio::_4x3;
  return shape.y / shape.x > kVeryWide ? ::Ratio::_2n : ::Ratio::_16x9;
}

Object* GameManager::GetParentOfTag(const std::string& nameTag) {
  static PerRun<Dictionary<std::string, Ref<Object>>> parentObjectsOfTags;
  if (nameTag.empty()) return nullptr;
  // A reference into the table, so the assignments below also fill the table. When the object has
  // been destroyed its entry is empty, and it is found or created again. Only an empty name gives
  // null.
  Ref<Object>& parent = parentObjectsOfTags[nameTag];
  if (!parent) parent = findObject(nameTag);
  if (!parent) parent = &createObject(nameTag);
  return parent;
}

bool GameManager::IsInternetAvailable() {
  return web().reachable();
}

std::string GameManager::VersionApp() {
  return storedSettings().getText(PlayerPrefsExtend::kVersionKey);
}

void GameManager::SetVersionApp(const std::string& version) {
  storedSettings().setText(PlayerPrefsExtend::kVersionKey, version);
}

std::string GameManager::EnglishName(std::string_view key) const {
  // A key without an English text is returned as it is, so the caller always has something to
  // show.
  return localisation().find(key, "English").value_or(std::string(key));
}

bool GameManager::IsCurrency(int itemID) const {
  return itemID == kGold || itemID == kExperience || itemID == kReanimator;
}

DateTime GameManager::ReadTimestamp(std::string_view key, const DateTime& defaultValue) {
  const DateTime date = UtilityDateTime::GetDateTimeFromPrefs(key);
  // A default DateTime means that nothing is stored, so writing one has the same effect on reading
  // as having no timestamp.
  return date == DateTime() ? defaultValue : date;
}

void GameManager::WriteTimestamp(std::string_view key, const DateTime& time) {
  UtilityDateTime::SetDateTimeToPrefs(key, time);
}

void GameManager::DisableHints() {
  // A hint is turned off by marking it as already seen. A new hint has to be added to this list,
  // or it will not be marked with the others.
  constexpr StoredValue<bool> kHints[] = {Stored::kJoystickHintSeen,
                                          Stored::kBuildingHintSeen,
                                          Stored::kCraftHintSeen,
                                          Stored::kAutoHintSeen,
                                          Stored::kMailHintSeen,
                                          Stored::kAttackHintSeen,
                                          {"Inventory_HintCraft_20"},
                                          {"Inventory_HintCraft_3"},
                                          Stored::kTakeAllHintSeen,
                                          {"HintTwo"},
                                          {"HintYucca"},
                                          {"HintThree"},
                                          {"HintFindBus"}};
  for (const auto& seen : kHints) seen.set(true);
}

// The path is taken by value, because the routine goes on a frame later, when a text of the caller
// might be gone. A failure is only logged, so users of AssetBundleTerrain must check it.
Routine GameManager::LoadTerrainAssetBundle(std::string path) {
  logInfo("#path {}", path);
  co_await nextFrame();
  AssetBundleTerrain = ContentFiles::open(path);
  if (!AssetBundleTerrain) logError("Failed to load AssetBundle!");
}

void GameManager::loadInteractionIcons() {
  // Replaces the whole table, from which InteractionObject::iconOf takes its icons. Some names
  // have a hyphen and others an underscore; they are to be kept exactly so.
  InteractionIcons = {{InteractionTypeIcons::Hand_PickUp, "icon_hand"},
                      {InteractionTypeIcons::Dialoge_Talk, "icon_posts"},
                      {InteractionTypeIcons::Wrench_Craft, "icon_craft"},
                      {InteractionTypeIcons::Fire_SetFire, "icon-fire"},
                      {InteractionTypeIcons::Search, "icon-search"}};
}

std::vector<Corvane::Inventory::ItemsLooting> GameManager::ItemsBuilding() const {
  std::vector<Corvane::Inventory::ItemsLooting> stored;
  // Without a building model there is no furniture, and the list is empty.
  if (!BuildingDataModel) return stored;
  for (const auto& furniture : BuildingDataModel->GetBuiltFurniture()) {
    const bool isBox = furniture->BuildingInventoryItem()->isBox;
    // The unique name of the furniture finds its saved contents, and each item is then marked with
    // that name so the caller knows where it lies. This must happen before the move, after which
    // the item is spent.
    for (auto& item : ObjectSaverLoader::GetSaved(furniture->uniqueName, isBox)) {
      item.nameCointainer = furniture->uniqueName;
      stored.push_back(std::move(item));
    }
  }
  return stored;
}
