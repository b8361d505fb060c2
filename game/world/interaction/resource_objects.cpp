/*
 * Handles what the survivor gathers, strikes or uses once. Trees and rocks share the stroke logic
 * of StruckResource, which calls giveWay when HitCount runs out; bushes are picked in one go. Both
 * paths hand out loot through yield and close the thing through useUp, which leaves it to the
 * caller what becomes of the object itself.
 */
#include "game/world/interaction/resource_objects.h"

#include "engine/audio/sound.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/building/building_assistant.h"
#include "game/characters/camera/object_dissolve.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/locations/scripts/tree_felling.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

REGISTER(ResourceInteractionObject)
REGISTER(StruckResource)
REGISTER(FellingObject)
REGISTER(MiningObject)
REGISTER(BushObject)
REGISTER(FruitObject)
REGISTER(UseInteractionObject)

namespace {

constexpr float kSecondsUntilBerriesGo = 1;  // the hand has to get there first

// The stat is a percentage: a value of 25 becomes a chance of 0.25. No perk, no survivor or no
// such stat means no luck.
bool isLucky(std::string_view perk) {
  auto* survivor = PlayerManager::inventoryPlayer();
  if (perk.empty() || !survivor) return false;
  const auto* percent = survivor->stats().Get(ItemManager::database()->stat(perk));
  return percent && percent->currentValue() > 0 && dice().happens(percent->currentValue() / 100);
}

}  // namespace

void ResourceInteractionObject::write(Resource_LocationDataSO& record) const {
  record.canInteract = canInteract;
}

void ResourceInteractionObject::read(const Resource_LocationDataSO& record) {
  canInteract = record.canInteract;
  questName = record.questName;
}

void ResourceInteractionObject::SendMessage_GetResources(const Item& item, uint32_t count) {
  tellQuests(this, fmt::format("GetResource:{}:{}", item.name(), count));
  tellQuests(this, fmt::format("GetResourceID:{}:{}", item.ID(), count));
}

// A thing without an item passes, so an empty loot field does not block the interaction.
bool ResourceInteractionObject::hasRoomFor(const Item* item) {
  return !item || keptInventoryCheck([item] { return InventoryManager::CanAddItem(*item); });
}

// Out in the world it grows all around. Where he builds, it is in the way between his furniture.
int ResourceInteractionObject::metresOfHarvest() const {
  return BuildingAssistant::Instance ? 0 : 1;
}

void ResourceInteractionObject::yield(Item* item, uint32_t count, std::string_view perk) {
  if (!item) return;
  // Luck counts as 1: a count of 3 becomes 4. The lower bound makes a count of 0 offer one item.
  const uint32_t offered = std::max(count + isLucky(perk), 1u);
  uint32_t given = 0;
  while (given < offered && InventoryManager::CanAddItem(*item) && InventoryManager::AddItem(item)) ++given;
  // If nothing fits, neither status nor quests hear of it, but the caller goes on and still uses
  // the thing up.
  if (given == 0) return;
  if (Status::Instance) Status::Instance->AddItemInfo(item->nameLocalize(), static_cast<int>(given));
  SendMessage_GetResources(*item, given);
}

void ResourceInteractionObject::useUp() {
  canInteract = false;
  object().setTag(Tags::kUntagged);
  switchMarkersOff(object());
  // A stump is in the way of neither feet nor floors.
  if (auto* obstacle = object().find<NavigationObstacle>()) obstacle->setEnabled(false);
  Remove();
}

void StruckResource::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // Reset before CheckInventory, so that this stroke does not go by an answer kept from before.
  ResetInventoryCheck();
  if (!canInteract || !CheckInventory()) return;

  const InstrumentData stroke = strokeOf(instrument);
  // Set only once the stroke counts; a refused one has returned with a loss of 0.
  instrumentDurabilityLoss = stroke.InstrumentDurabilityLoss;
  addExperience(Exp);
  scatter(ParticleObject, object(), static_cast<float>(ParticleDuration));
  playEffectAt(SoundHit, GetPosition());
  // With 5 left and a damage of 2 it goes 3, 1, -1, so the third stroke brings it down. Experience
  // is given for that last one too.
  HitCount -= stroke.InstrumentDamage;
  if (HitCount > 0) return showDamage(stroke.InstrumentDamage);

  playEffectAt(SoundDestruct, GetPosition());
  giveWay();
}

void StruckResource::showDamage(int damage) {
  playClipOf(&object());
  damageTaken_ += damage;
  // HitCount has already been lowered, so the sum is the value it began with. With 5 hits and 4
  // cracks, the first damage of 1 gives 0.2 times 4, rounded up to 1 crack. The caller comes here
  // only while HitCount is above 0, so the share stays below 1 and the index within Cracks.
  const float lost = static_cast<float>(damageTaken_) / static_cast<float>(damageTaken_ + HitCount);
  const int shown = roundedUp(lost * static_cast<float>(Cracks.size()));
  for (int crack = 0; crack < shown; ++crack) setShown(Cracks[crack], true);
}

void FellingObject::giveWay() {
  yield(LootItem, LootCount, "zaderadePerk_AdvancedFelling");
  // Only the falling part is destroyed below; this object stays as the stump, and useUp closes it.
  useUp();
  tellQuests(this, "Tree_Fell");
  if (!ObjectDestroy) return;
  // Its fall is to be seen, wherever he stands.
  if (auto* clearing = object().find<ObjectDissolveController>()) clearing->setEnabled(false);
  if (auto* fall = ObjectDestroy->find<TreeFelling>()) fall->TreeFelled();
  destroy(ObjectDestroy, TimeObjectDestroy);
}

void MiningObject::giveWay() {
  yield(LootItem, LootCount, "zaderadePerk_AdvancedMining");
  if (ObjectReplace) {
    instantiate(*ObjectReplace, GetPosition(), object().rotation());
  } else {
    logWarning("Missing prefab of replace object");
  }
  // Has to come before useUp, which replaces the tag; afterwards the quests would hear of an
  // untagged object.
  tellQuests(this, "Object:" + object().tag());
  useUp();
  destroy(&object());
}

void BushObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  ResetInventoryCheck();
  if (canInteract && CheckInventory()) PickupItem();
}

void BushObject::PickupItem() {
  addExperience(Exp);
  // A plain bush passes an empty perk and so never gets the extra item; FruitObject names one.
  yield(pickupItem, itemCount, perk());
  useUp();
  playEffectAt(SoundPick, GetPosition());
  playClipOf(&object());
  // Raised after useUp, so listeners find the bush already closed to interaction.
  PickedUp();
  if (BerryObject) destroy(BerryObject, kSecondsUntilBerriesGo);
}

void UseInteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // Cleared before any delay, so a second touch in the meantime does nothing. DoInteraction saves
  // once the actions have run.
  if (!std::exchange(canInteract, false)) return;
  if (timeInteracting <= 0) return DoInteraction();
  callLater(this, &UseInteractionObject::DoInteraction, timeInteracting);
}

void UseInteractionObject::DoInteraction() {
  DoActionsOnApplyInteraction();
  Save();
}
