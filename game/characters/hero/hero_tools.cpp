/*
 * Finds the tool for a thing, shows it in his hand and wears it down. findTool is the centre: it
 * pairs an entry of Instruments with a whole item he carries, and the checks, the strokes and the
 * effects all ask it anew instead of keeping its answer, so a tool that breaks or is put away
 * counts from the next question on. ActivateInstument and HideInteractionItems handle the object
 * seen in his hand, which is kept apart from the item that wears.
 */
#include <algorithm>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/looks/model.h"
#include "engine/looks/on_joint.h"
#include "game/characters/hero/instrument_controller.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hit_feel.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/inventory/inventory_manager.h"
#include "game/ui/hud/status.h"

// Axes, picks and saws: which one he takes for a piece of work, and what a stroke costs it.

using Item = InventoryItemBase;

namespace {

// Takes null as well, so callers can pass an empty slot straight in.
Item* ifWhole(Item* item, uint32_t id) {
  return item && item->ID() == id && !item->IsBroken() ? item : nullptr;
}

Item* inHand(uint32_t id) {
  return ifWhole(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon, 0), id);
}

Item* inPockets(uint32_t id) {
  for (Item* item : InventoryManager::GetAllSkillbarItems()) {
    if (ifWhole(item, id)) return item;
  }
  return nullptr;
}

Item* inBag(uint32_t id) {
  return InventoryManager::FindItemNotBrokenInventory(id);
}

// The order of the places is the order of preference, and the search stops at the first hit.
// findTool begins with his hand, LooseInteractionDurability with the bag.
Item* firstOf(uint32_t id, std::initializer_list<Item* (*)(uint32_t)> places) {
  for (const auto place : places) {
    if (Item* item = place(id)) return item;
  }
  return nullptr;
}

}  // namespace

PlayerMainCharacterController::Tool PlayerMainCharacterController::findTool(
    const std::vector<RequiredInstrument>& wanted) {
  // The thing's order of kinds outweighs where a tool lies: if it wants two kinds, the first one
  // in his bag beats the second one in his hand.
  for (RequiredInstrument kind : wanted) {
    for (Instrument& entry : Instruments) {
      if (entry.RInstrument != kind) continue;
      if (Item* item = firstOf(static_cast<uint32_t>(entry.InstrumentBase), {inHand, inPockets, inBag}))
        return {&entry, item};
    }
  }
  return {};
}

// Both outputs are written even on failure; durability is then 0.
bool PlayerMainCharacterController::CheckInteractionWithInstruments(const std::vector<RequiredInstrument>& intruments,
                                                                    RequiredInstrument& usingInstrument,
                                                                    float& durability) {
  const Tool tool = findTool(intruments);
  usingInstrument = tool.kind();
  durability = tool.item ? tool.item->DurabilityPercentage() : 0;
  return tool.item;
}

bool PlayerMainCharacterController::CanInteract(InteractionObject* interactable) {
  RequiredInstrument unused{};
  return CanInteract(interactable, unused);
}

bool PlayerMainCharacterController::CanInteract(InteractionObject* interactable, RequiredInstrument& usingInstrument) {
  float unused = 0;
  return CanInteract(interactable, usingInstrument, unused);
}

bool PlayerMainCharacterController::CanInteract(InteractionObject* interactable, RequiredInstrument& usingInstrument,
                                                float& durability) {
  durability = 0;
  // Where no tool is needed, usingInstrument is left as it was, so the caller has to give it a
  // value beforehand.
  if (!interactable->needsInstrument()) return true;
  return CheckInteractionWithInstruments(interactable->GetRequiredInstruments(), usingInstrument, durability);
}

// Of two alike the spare one in the bag wears first, and the one in his hand stays fit for a fight.
bool PlayerMainCharacterController::LooseInteractionDurability(InteractionObject* interactable, int durabilityLoss) {
  if (!interactable->needsInstrument()) return false;
  const Tool tool = findTool(interactable->GetRequiredInstruments());
  // findTool settles which item it is to be, and the same ID is then looked up again in the order
  // of wear.
  Item* item = tool.item ? firstOf(tool.item->ID(), {inBag, inHand, inPockets}) : nullptr;
  // True means that nothing is left to work with, which strokeWithTool takes as the end of the
  // work.
  if (!item) return true;
  // Things that stack are spent one piece a stroke, whatever durabilityLoss says.
  if (item->maxStackSize > 1) return item->itemCollection->RemoveItem(item->ID(), 1) == 0;
  const bool isUsedUp = item->ChangeDurability(-durabilityLoss);
  UpdateWeaponUI();
  return isUsedUp;
}

// One stroke: the thing takes its effect first, then the tool pays for it. Without a tool entry
// there is neither wear nor message.
void PlayerMainCharacterController::strokeWithTool() {
  InteractionObject* thing = interactionObject;
  if (!thing || !thing->canInteract || forcedOut || !CanInteract(thing)) return;
  const Tool tool = findTool(thing->GetRequiredInstruments());
  int loss = 1;
  thing->ApplyInteraction(tool.kind(), loss);
  HitFeel::of(object()).holdContact();

  if (tool.entry) {
    const Object* held = tool.entry->InstrumentObject;
    if (auto* effects = held ? held->find<InstrumentController>() : nullptr) {
      effects->EmmitParticles();
      effects->PlayOnHitAudio();
    }
    if (LooseInteractionDurability(thing, loss)) {
      if (Status::Instance)
        Status::Instance->AddMessage(localisation().textOrTerm("EventShowMessage/Message_ToolWasBroken"));
      // With the flag down, AttackCompleted ends the work even if the button is still held.
      InteractionFlag = false;
    }
  }
}

void PlayerMainCharacterController::PlayInstrumentEffect() {
  const Tool tool = interactionObject ? findTool(interactionObject->GetRequiredInstruments()) : Tool();
  if (tool.entry && tool.entry->InstrumentObject) tool.entry->InstrumentObject->call("EmmitParticles");
}

void PlayerMainCharacterController::ActivateInstument(Instrument& instrument) {
  showWeapon(false);
  Object* hand = currentBodyController ? currentBodyController->WeaponMountSlotPosition.get() : nullptr;
  // Built once, and just when there is a pattern and a hand to put it in. Later uses show the same
  // object again.
  if (!instrument.InstrumentObject && instrument.pattern && hand) {
    instrument.InstrumentObject = &instantiate(*instrument.pattern, hand);
    instrument.InstrumentObject->add<Model>().look = ItemManager::database()->item(instrument.InstrumentBase)->icon();
    putInHand(*instrument.InstrumentObject, *hand);
  }
  setShown(instrument.InstrumentObject, true);
}

void PlayerMainCharacterController::HideInteractionItems() {
  for (const Instrument& instrument : Instruments) {
    Object* tool = instrument.InstrumentObject;
    if (!tool || !tool->active()) continue;
    // Called while the tool is still active, to end what workWithTool may have started on it.
    tool->call("StopAnimation");
    tool->setActive(false);
  }
}
