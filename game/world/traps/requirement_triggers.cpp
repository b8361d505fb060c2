/*
 * Tells the player why he can't use something: a missing tool, no fuel or a full bag. Triggers do
 * so as the hero steps in, and the two forms of tellWhatIsLacking do so on request, for a given
 * thing or for the nearest one. Both answer whether a warning was given, so the caller knows if
 * there is anything left to say.
 */
#include "game/world/traps/requirement_triggers.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_settings.h"
#include "game/quests/belongings.h"
#include "game/world/countdown.h"
#include "game/world/interaction/explosives.h"
#include "game/world/interaction/pick_up_object.h"
#include "game/world/scene_effects.h"

REGISTER(TriggerNeedGas)
REGISTER(TriggerNeedGasCanister)
REGISTER(TriggerNeedInstruments)
REGISTER(TriggerNeedVizuDoz)
REGISTER(TriggerWithFullInventory)

namespace {

// Added to a thing's own reach: one that can be used from 1.5 away is still spoken of at 2.2.
constexpr float kArmsLength = 0.7f;
constexpr const char* kNeedInstruments = "EventShowMessage/Message_NeedInstruments";

bool hasAxeOrPick() {
  const auto* hero = PlayerMainCharacterController::Instance.get();
  return hero && std::ranges::any_of(hero->Instruments, [&](const auto& tool) {
           const std::string kind = textOf(tool.RInstrument);
           // An entry in Instruments does not mean that he has the tool, so the items on him are
           // counted too. The kind is told by the end of its name, which lets every grade of axe
           // or pick pass.
           return (kind.ends_with("Axe") || kind.ends_with("Vizudoz")) && countOnHim(tool.InstrumentBase) > 0;
         });
}

// Answers whether one is missing.
bool warnOfMissingTool(InteractionObject& thing) {
  auto* hero = PlayerMainCharacterController::Instance.get();
  // A thing that is switched off brings no warning, nor does one that he can already use.
  if (!hero || !thing.canInteract || hero->CanInteract(&thing)) return false;
  // The plainest tool is the one that takes least from the thing.
  const auto plainest =
      std::ranges::min_element(thing.Instruments, {}, &InteractionObject::InstrumentData::InstrumentDamage);
  // The thing knows only the kind of tool. The hero's list leads from there to the item whose name
  // can be shown, and without an entry the warning stays general.
  const auto tool = std::ranges::find(hero->Instruments, plainest->Instrument,
                                      &PlayerMainCharacterController::Instrument::RInstrument);
  std::string warning = localisation().textOrTerm(kNeedInstruments);
  if (tool != hero->Instruments.end()) {
    warning += ": " + ItemManager::database()->item(tool->InstrumentBase)->nameLocalize();
  }
  warnPlayer(warning);
  return true;
}

}  // namespace

bool tellWhatIsLacking() {
  if (!LocationSettings::Instance) return false;
  InteractionObject* nearest = nullptr;
  for (InteractionObject* thing : LocationSettings::Instance->Interactables) {
    if (!thing || !thing->canInteract || thing->DistanceToPlayer > thing->MaximumInteractionDistance + kArmsLength)
      continue;
    // With equal distances the first one found stays.
    if (!nearest || thing->DistanceToPlayer < nearest->DistanceToPlayer) nearest = thing;
  }
  // Only the nearest is asked. If it lacks nothing the answer is false, even when one farther off
  // would have a warning to give.
  return nearest && tellWhatIsLacking(*nearest);
}

bool tellWhatIsLacking(InteractionObject& thing) {
  // The tool comes before the bag, so at most one warning appears for each call.
  if (warnOfMissingTool(thing)) return true;
  // A thing that has to rest before its next use refuses him as well, but not for his bag.
  if (dynamic_cast<ICountdown*>(&thing) || thing.CheckInventory()) return false;
  warnThatBagIsFull();
  return true;
}

void TriggerNeedGas::heroEntered() {
  auto* body = object().findAbove<FusedObject>();
  // A fuse that is already lit needs no fuel, and canInteract is left as it is.
  if (body && body->isLit()) return;
  const bool hasFuel = countOnHim(ItemName::Resources_GasCanister) > 0;
  // Set both ways on every entry, so coming back with a canister unlocks what an earlier visit
  // without one had locked.
  if (body) body->canInteract = hasFuel;
  if (hasFuel) return;
  logInfo("No ITEM");
  warnPlayer(localisation().textOrTerm("EventShowMessage/Message_NeedGasCanister"));
}

void TriggerNeedInstruments::heroEntered() {
  if (auto* thing = object().findAbove<InteractionObject>()) warnOfMissingTool(*thing);
}

void TriggerNeedVizuDoz::heroEntered() {
  if (hasAxeOrPick()) return logInfo("We Have VizuDoz");
  warnPlayer(localisation().textOrTerm(kNeedInstruments));
}

void TriggerWithFullInventory::heroEntered() {
  const auto fits = [](const PickUpObject::PickUpItemData& entry) {
    // An entry without an item takes no room and counts as fitting.
    return !entry.pickupItem || InventoryManager::CanAddItem(*entry.pickupItem);
  };
  const auto* pickUp = object().findAbove<PickUpObject>();
  // With a pick-up above, every entry has to fit, and an empty list passes. Without one, a single
  // free slot is enough.
  const bool hasRoom =
      pickUp ? std::ranges::all_of(pickUp->PickUpItems, fits) : InventoryManager::GetCountEmptySlotsInventory() > 0;
  if (!hasRoom) warnThatBagIsFull();
}
