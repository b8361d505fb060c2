#include "game/characters/hero/heros_corpse.h"

#include <algorithm>
#include <iterator>

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/item_record.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/backpack_marks.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/belongings.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/traps/hazards.h"
#include "game/world/traps/lazers.h"
#include "game/world/traps/trap_damage.h"

namespace {

constexpr int kLargestNameEnding = 999;
constexpr float kBagAside = 2;
constexpr float kUnevenness = 0.5f;
constexpr float kEnoughRoom = 1.4f;
constexpr float kOutOfTrap = 0.35f;  // a trap also strikes whoever only touches it

InventoryManager::Items allThatHeCarries() {
  InventoryManager::Items items = InventoryManager::GetItemInventory();
  for (const EquipmentName slot : {EquipmentName::Weapon, EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs,
                                   EquipmentName::Boots, EquipmentName::Bag}) {
    items.emplace_back(InventoryManager::GetCurrentEquippableItem(slot, 0));
  }
  for (const auto& item : InventoryManager::GetAllSkillbarItems()) items.push_back(item);
  std::erase(items, nullptr);
  return items;
}

// The camp lends him old gear after a death, which nobody can mend. After the next one it sends more, and this would
// only fill his bag.
bool isLent(const InventoryItemBase* item) {
  return dynamic_cast<const EquippableInventoryItem*>(item) && item->maxRepair > 0 && item->repair >= item->maxRepair;
}

// What a quest has given only once is not dropped; its place stays empty.
std::vector<SaveItem> whatIsDropped(const InventoryManager::Items& items) {
  std::vector<SaveItem> dropped;
  for (int place = 0; place < std::ssize(items); ++place) {
    if (!items[place]->isUniqueQuestItem) dropped.push_back(Corvane::Inventory::savedItem(*items[place], place));
  }
  return dropped;
}

// Where there is something to use, now or once the story has come so far. Beside another bag of his own there is room.
std::vector<Vector3> placesOfThings() {
  std::vector<Vector3> places;
  for (const auto* thing : findEvery<InteractionObject>(Inactive::Include)) {
    if (!thing->object().find<DroppedBag>()) places.push_back(thing->GetPosition());
  }
  return places;
}

// Those that rest just now, too.
std::vector<const Collider*> areasOfTraps() {
  std::vector<const Collider*> areas;
  const auto addAll = [&](const auto& traps) {
    for (const HeroArea* trap : traps) std::ranges::copy(trap->object().findAll<Collider>(), std::back_inserter(areas));
  };
  std::vector<TrapZone*> zones = findEvery<TrapZone>(Inactive::Include);
  std::erase_if(zones, [](const TrapZone* zone) { return !zone->DamagePlayer; });
  addAll(zones);
  addAll(findEvery<LazerBarrier>(Inactive::Include));
  addAll(findEvery<Hazard>(Inactive::Include));
  return areas;
}

// Where he lies, or two steps beside it: the bag must not cover what somebody sends him for, nor lie in a trap or, for
// whoever comes back from the entrance, behind one.
Vector3 placeForBag() {
  const std::vector<Vector3> things = placesOfThings();
  const std::vector<const Collider*> traps = areasOfTraps();
  const Object* entrance = LocationSettings::Instance ? LocationSettings::Instance->PlayerSpawnPosition.get() : nullptr;
  const auto roomAt = [&](Vector3 place) {
    float room = kEnoughRoom;
    for (const Vector3 thing : things) room = std::min(room, distance(thing, place));
    return room;
  };
  const auto gapToTraps = [&](Vector3 place) {
    float gap = kOutOfTrap;
    for (const Collider* trap : traps) gap = std::min(gap, distance(trap->nearestPoint(place), place));
    return gap;
  };
  const auto worthOf = [&](Vector3 place) { return std::pair(gapToTraps(place), roomAt(place)); };
  const auto wayTo = [&](Vector3 place) { return entrance ? wayLength(entrance->position(), place, kAllAreas) : 0; };

  const Vector3 here = heroObject()->position();
  if (worthOf(here) == std::pair(kOutOfTrap, kEnoughRoom)) return here;
  std::vector<Vector3> places{here};
  for (int heading = 0; heading < 360; heading += 45) {
    const Vector3 aside = here + Rotation::about(kUp, static_cast<float>(heading)).forward() * kBagAside;
    const auto ground = navigation().nearest(aside, kUnevenness);
    if (ground && !navigation().trace(here, aside).interrupted) places.push_back(*ground);
  }
  return std::ranges::max(places, {}, [&](Vector3 place) { return std::pair(worthOf(place), -wayTo(place)); });
}

}  // namespace

void HerosCorpseHelperLocationManager::Create() {
  heroLoot = nullptr;
  InventoryManager::Items carried = allThatHeCarries();
  std::erase_if(carried, [](const auto& item) { return isLent(item.get()); });
  const std::vector<SaveItem> dropped = whatIsDropped(carried);
  Object* stored = loadTemplate("HeroLootWithoutMesh");
  if (dropped.empty()) return HeroLootManager::noteDeathWithNothing();
  if (!stored || !heroObject()) return;

  Object& bag = instantiate(*stored, placeForBag(), heroObject()->rotation());
  heroLoot = bag.find<LocationSavingObject>();
  heroLoot->isNonRemove = true;
  heroLoot->timeExpired = currentDate() + HeroLootManager::TimeExpiredLoot;
  heroLoot->AssingID();

  BoxTrigger& box = *bag.find<BoxTrigger>();
  box.SetUniqueName("Corpse" + toText(currentDate()) + toText(dice().whole(0, kLargestNameEnding)));
  ExtendsBoxTrigger::FillItems(box, dropped);
  box.pockets = kindsInPockets();
  bag.find<ISaveable>()->Save();

  // No way leads back into the bunker of the first minutes, so he is not sent there.
  if (Stored::kFlagTutorial.get()) return;
  const SceneName here = GameManager::GetActiveSceneName();
  BackpackMarks::set(GameManager::GetNextOrParentSceneName(), here);
  HeroLootManager::noteBag(here, DateTime::ofUnixSeconds(heroLoot->timeExpired), box.uniqueName());
  HeroLootManager::kHasBackpackInLastBag.set(std::ranges::any_of(carried, [](const auto& item) {
    return !item->isUniqueQuestItem && dynamic_cast<const Framework::Inventory::BagInventoryItem*>(item.get());
  }));
}

bool HerosCorpseHelperLocationManager::liesIn(SceneName scene, const std::string& neighbour) {
  return LocationManager::CheckNamePrefabInSave("HeroLoot", scene, neighbour);
}

void HerosCorpseHelperLocationManager::Delete() {
  if (!heroLoot) return;
  heroLoot->RemoveSavedState();
  destroyNow(&heroLoot->object());
}
