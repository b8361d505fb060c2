#include "game/world/boxes/hard_won_boxes.h"

#include <algorithm>
#include <memory>

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/chapters.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/boxes/open_boxes.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scripts/passages.h"

namespace {

constexpr float kBesideIt = 6;

// Whatever is no dearer than leather grows, grazes or lies by the road. The first chapters need nothing else: then it
// is what the next one needs.
std::vector<ItemSettings> goodFinds() {
  const float common = ItemManager::database()->item(ItemName::Resources_Leather)->Coins();
  std::vector<ItemSettings> finds;
  const Chapter* chapter = &chapterOfHisGear();
  for (; finds.empty() && chapter != std::to_address(chapters().end()); ++chapter) {
    finds = spoilsOf(*chapter)->LootItems;
    std::erase_if(finds, [&](const ItemSettings& thing) { return thing.DatabaseItem->Coins() <= common; });
  }
  return finds;
}

// What quests have put into a box is all that belongs there.
bool isFilledByChance(const ContainerObject& box) {
  return box.GenerateLoot && box.object().find<InventoryItemPercentageLootGenerator>();
}

// Whoever has just come finds no way to it, on any floor.
bool isShutAway(const ContainerObject& box) {
  const Object* hero = heroObject();
  const Agent* legs = hero ? hero->find<Agent>() : nullptr;
  const Object* entrance = LocationSettings::Instance ? LocationSettings::Instance->PlayerSpawnPosition.get() : nullptr;
  if (!legs || !entrance) return false;
  std::vector<const Object*> landings{entrance};
  for (const auto* stairs : findEvery<ShiftHeroPosition>()) landings.push_back(stairs->appearPosition);
  return std::ranges::none_of(
      landings, [&](const Object* landing) { return landing && placeToUse(box, landing->position(), legs->areas); });
}

// Several who strike stand beside it, or in auto mode he keeps away from it, for the sake of turrets or heat.
bool isGuarded(const ContainerObject& box) {
  const auto guards = std::ranges::count_if(findEvery<EnemyCharacterController>(), [&](const auto* enemy) {
    return enemy->HitDamage > 0 && distance(enemy->object().position(), box.object().position()) < kBesideIt;
  });
  return guards > 1 || box.ignoreAuto;
}

}  // namespace

void makeHardWonBoxesWorthIt() {
  for (ContainerObject* box : boxesOfThePlace()) {
    if (!isFilledByChance(*box) || (!isLocked(box) && !isShutAway(*box) && !isGuarded(*box))) continue;
    makeWorthIt(*box->boxTrigger);
    box->boxTrigger->SaveStateOnLocation();
  }
}

void makeWorthIt(BoxTrigger& box) {
  LootGeneratorSettings table;
  table.LootItems = goodFinds();
  const auto isInIt = [&](const ItemSettings& find) { return box.ExistItem(find.DatabaseItem->ID()); };
  if (table.LootItems.empty() || std::ranges::any_of(table.LootItems, isInIt)) return;
  table.LootGroups = {{.LootGroupID = table.LootItems.front().LootGroupID}};
  ExternalLootGenerator::GenerateLoot(&table, box);
}
