/*
 * Draws which containers of a group get loot when the location is new, and locks or hides the
 * others. Filled and locked containers save themselves at once, while the names of the hidden ones
 * go under saveKey as one string. A later visit makes no new draw: it reads that string, if models
 * are hidden at all, and switches the same objects off again.
 */
#include "game/locations/scripts/hospitale_loot.h"

#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/locations/location_manager.h"
#include "game/locations/map_marker.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"

REGISTER(HospitaleLootHelper)
REGISTER(HospitaleLootController)

namespace {

void fill(ContainerObject& container, LootGeneratorSettings* table) {
  auto* generator = container.object().find<InventoryItemPercentageLootGenerator>();
  // The table has to be in place before generateLoot() runs. Without a table the generator keeps
  // the settings it already has.
  if (generator && table) generator->GeneratorSettings = table;
  container.generateLoot();
  container.canInteract = true;
  if (auto* marker = container.object().find<MapMarker>()) marker->show();
  container.Save();
}

void lock(ContainerObject& container) {
  container.canInteract = false;
  container.ToggleCheckedVFX(false);
  if (auto* marker = container.object().find<MapMarker>()) marker->hide();
  container.Save();
}

}  // namespace

LootGeneratorSettings* HospitaleLootHelper::GetTierBaseLoot() const {
  // A group without tables by tier uses its single table. If there is no game manager, the table
  // is looked up for Tier::None.
  if (!LootSettings) return Loot;
  return LootSettings->tableFor(GameManager::Instance ? GameManager::Instance->Tier() : Tier::None);
}

Routine HospitaleLootController::decide() {
  // An empty container that starts drops out of the save: all have to start first, and the draw has the last word.
  co_await endOfFrame();
  co_await LocationManager::initialisation();
  if (LocationManager::Instance->isNew) {
    ApplayLootSettings();
  } else if (HideLootModels) {
    LoadSaveData();
  }
}

void HospitaleLootController::ApplayLootSettings() {
  std::string gone;
  for (const HospitaleLootHelper* group : object().findAllBelow<HospitaleLootHelper>()) {
    // The groups draw separately, and their results can simply be joined because a slash ends each
    // name.
    gone +=
        ApplayLootSetting(group->object().findAllBelow<ContainerObject>(), group->GetTierBaseLoot(), group->NeedCount);
  }
  PlayerPrefsExtend::SetString(saveKey, gone);
}

std::string HospitaleLootController::ApplayLootSetting(std::vector<ContainerObject*> containers,
                                                       LootGeneratorSettings* setting, int needCount) {
  // Containers that fill themselves leave the list first, so they neither count towards needCount
  // nor get locked.
  std::erase_if(containers, [](const ContainerObject* container) { return container->GenerateLoot; });
  for (int filled = 0; filled < needCount && !containers.empty(); ++filled) {
    const auto drawn = containers.begin() + dice().index(containers.size());
    fill(**drawn, setting);
    // Erasing the drawn one keeps it from being drawn again, and leaves only the losers in the
    // list for the loop below. Of five containers with needCount 2, three get locked; with
    // needCount 5 or more, none.
    containers.erase(drawn);
  }
  std::string gone;
  for (ContainerObject* container : containers) {
    lock(*container);
    if (!HideLootModels) continue;
    if (const auto* saving = container->savingObject()) gone += saving->uniqueName + "/";
    container->object().setActive(false);
  }
  return gone;
}

void HospitaleLootController::LoadSaveData() {
  // A name may hold slashes itself.
  const std::string gone = "/" + PlayerPrefsExtend::GetString(saveKey);
  for (LocationSavingObject* saving : object().findAllBelow<LocationSavingObject>()) {
    // The slashes on both sides make only whole names match: "/box1/" is not found in "/box12/".
    if (gone.find("/" + saving->uniqueName + "/") != std::string::npos) saving->object().setActive(false);
  }
}
