/*
 * Handles use of things that open a window, and of a seat that takes away radiation.
 * StationObject::ApplyInteraction() costs the instrument nothing, turns away a worn-out bench and
 * otherwise calls use(), where each kind opens its own trigger's window. The kind given to the
 * constructor decides the icon, the range, the tag and whether wear matters. SitObject stands
 * apart from this: each use switches its recovery on or off.
 */
#include "game/world/interaction/station_objects.h"

#include "engine/core/log.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_item.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/improving/modification_table_trigger.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/crafting/improving/upgrade_trigger.h"
#include "game/crafting/table/crafting_table_trigger.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/npcs/slot_machine/slot_machine_ui.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/world/scene_effects.h"

REGISTER(StationObject)
REGISTER(CraftObject)
REGISTER(CraftTableObject)
REGISTER(ModificationTableInteractionObject)
REGISTER(UpgradeObject)
REGISTER(TraderObject)
REGISTER(SlotMachineInteractionObject)
REGISTER(QuestObjectAssistantRecklessExperiments3)
REGISTER(SitObject)

namespace {

constexpr int kLeastWorkingPercent = 11;
constexpr float kUpgradeRangeMargin = 1.25f;

void refuse(const char* reason) {
  TapSounds::refuse();
  tellPlayer(reason);
}

// The trigger is looked up anew at each use. A station without one is logged by name and opens
// nothing.
template <class Trigger>
void showWindowOf(const Object& station) {
  if (auto* trigger = station.findBelow<Trigger>()) return trigger->ShowWindow();
  logError("{} has no window to open", station.name());
}

}  // namespace

StationObject::StationObject(Kind kind) : kind_(kind) {
  interactionType = InteractionType::Chest;
  InteractionTypeIcon = kind == Kind::Person ? InteractionTypeIcons::Dialoge_Talk : InteractionTypeIcons::Wrench_Craft;
}

void StationObject::onCreate() {
  if (kind_ != Kind::Machine) object().setTag("Bench");
  // For a person the range is the maximum distance times a factor; for the other kinds a fixed
  // margin is added to it.
  setUseRange(kind_ == Kind::Person ? MaximumInteractionDistance * kTalkingRange
                                    : MaximumInteractionDistance + kUseRangeMargin);
}

bool StationObject::CheckDurability() const {
  const auto* built = object().findBelow<BuildingItemController>();
  // What nobody has built has no durability to lose, so it passes.
  if (!built || !built->buildingItem) return true;
  const auto* blueprint = built->buildingItem->BuildingInventoryItem();
  // This also keeps a maximum of zero out of the division below.
  if (!blueprint || blueprint->maxDurability <= 0) return false;
  // The percentage is rounded down before it is compared: 10.9 becomes 10 and is refused, 11.5
  // becomes 11 and still works.
  return roundedDown(built->buildingItem->durability / blueprint->maxDurability * 100) >= kLeastWorkingPercent;
}

void StationObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (kind_ == Kind::Bench && !CheckDurability()) return refuse("EventShowMessage/NeedRepair");
  use();
}

void CraftObject::onCreate() {
  StationObject::onCreate();
  if (!CanUseAfterRepair) interactionType = InteractionType::None;
}

void CraftObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  // Quests are told before the durability check, so they hear even of a use that is then refused.
  tellQuests(this, object().name());
  StationObject::ApplyInteraction(instrument, instrumentDurabilityLoss);
}

void CraftObject::use() {
  CanUseAfterRepair ? useTrigger() : refuse("Transport_Popup/Transport_not_available");
}

void CraftTableObject::use() {
  showWindowOf<Corvane::Inventory::CraftingTableTrigger>(object());
}

void ModificationTableInteractionObject::use() {
  showWindowOf<Corvane::Inventory::ModificationTableTrigger>(object());
}

void UpgradeObject::onCreate() {
  StationObject::onCreate();
  // Replaces the range that the base class has just set for a person, so it must come after that
  // call.
  setUseRange(MaximumInteractionDistance + kUpgradeRangeMargin);
}

void UpgradeObject::use() {
  showWindowOf<Corvane::Inventory::UpgradeTrigger>(object());
}

void TraderObject::use() {
  showWindowOf<Corvane::Inventory::TraderTrigger>(object());
}

void SlotMachineInteractionObject::use() {
  showWindowOf<Corvane::Inventory::SlotMachineTrigger>(object());
}

void QuestObjectAssistantRecklessExperiments3::onCreate() {
  StationObject::onCreate();
  // Lets others reach this bench without a search; one created later takes the place of the
  // earlier.
  Instance = this;
}

void QuestObjectAssistantRecklessExperiments3::use() {
  // Opens the repair trigger rather than a window, and without one it does nothing and logs
  // nothing.
  if (auto* repair = object().findBelow<Corvane::Inventory::RepairTrigger>()) repair->Show();
}

void SitObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // Sitting down and getting up arrive as the same call, so the flag alone tells them apart.
  setRecovering(!radiationRecoveryStarted);
  DoActionsOnApplyInteraction();
}

// He may leave the place while he sits. What the seat does for him ends here.
void SitObject::onDisable() {
  // Without this check, leaving a seat that is not in use would stop a recovery it never started.
  if (radiationRecoveryStarted) setRecovering(false);
  InteractionObject::onDisable();
}

void SitObject::setRecovering(bool recovering) {
  radiationRecoveryStarted = recovering;
  auto* effects = HPManager::Instance.get();
  if (!effects) return;
  // Start and stop must pass the same id, as it is all that the stop call hands over to name the
  // recovery.
  const auto armchair = static_cast<uint32_t>(ItemName::Furniture_ShabbyArmchair);
  recovering ? effects->StartRadiationRegenerator(armchair, RadiationRecoveryPerSecond)
             : effects->StopRadiationRegenerator(armchair);
}
