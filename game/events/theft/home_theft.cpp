#include "game/events/theft/home_theft.h"

#include "engine/core/log.h"
#include "game/building/building_assistant.h"
#include "game/core/game_clock.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/events/theft/loot_collection.h"

namespace {

constexpr const char* kLabelOfHunts = "StolenGoods";

// Answers the furniture that lies open to the thief.
BuildingItems breakIn() {
  SavedGame::askForSave();
  return BuildingAssistant::Instance ? BuildingAssistant::Instance->RunRaiderAttack() : BuildingItems();
}

}  // namespace

bool HomeTheft::isJammed() {
  return currentDate() < Stored::kGeneratorTime.get();
}

HomeStores::Stacks HomeTheft::rob(DropItemsScheme scheme) {
  HomeTheft theft;
  theft.byThiefOfIsland(scheme);
  theft.remember();
  return theft.stolen();
}

void HomeTheft::byThiefOfIsland(DropItemsScheme scheme) {
  add(DropItemsHelper::DropFrom(breakIn(), scheme));
}

void HomeTheft::byThiefOfOlderMap() {
  add(Raider::Looting(breakIn()));
}

void HomeTheft::add(const HomeStores::Stacks& taken) {
  stolen_.insert(stolen_.end(), taken.begin(), taken.end());
}

void HomeTheft::remember(HomeStores::Stacks stolen) {
  if (stolen.empty()) return;
  // The hunt for these thieves takes the place of an earlier one, so it is also for what those had.
  if (!activeQuestsLabelled(kLabelOfHunts).empty())
    std::ranges::move(LootCollection::Load(kLootKey).stolenItems, std::back_inserter(stolen));
  LootCollection{std::move(stolen)}.Save(kLootKey);
  logInfo("Save stolen loot for special event");
}
