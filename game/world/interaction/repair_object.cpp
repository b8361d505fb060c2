/*
 * Lets the survivor repair a broken thing through the repair window. The first touch draws a
 * recipe and saves it, later touches reuse it, and askForRepairOf shows the window and tells it
 * which thing is meant. Repaired then switches the look, runs the actions and saves.
 */
#include "game/world/interaction/repair_object.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/crafting/improving/repair_ui.h"

REGISTER(RepairObject)

using Corvane::Inventory::RepairTrigger;
using Corvane::Inventory::RepairUI;

// Needs both a RepairTrigger on the thing and an existing RepairUI; without either it logs an
// error and leaves the other windows alone.
void askForRepairOf(InteractionObject& thing) {
  auto* trigger = thing.object().find<RepairTrigger>();
  if (!trigger || !RepairUI::Instance) return logError("{} can't be repaired here", thing.object().name());
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  trigger->Show();
  RepairUI::Instance->interactable = &thing;
}

RepairObject::RepairObject() {
  interactionType = InteractionType::Chest;
  InteractionTypeIcon = InteractionTypeIcons::Wrench_Craft;
}

void RepairObject::onStart() {
  SavedInteractionObject::onStart();
  showState();
}

// Being repaired overrules canInteract, whatever the record said. The two looks get opposite
// values, so they swap together.
void RepairObject::showState() {
  if (isRepaired) canInteract = false;
  setShown(BrokenLook, !isRepaired);
  setShown(RepairedLook, isRepaired);
}

RepairObject::RepairOptions RepairObject::RandomOptionSelect() const {
  return dice().pick(SpecificRepairOptions.empty() ? membersOf<RepairOptions>() : SpecificRepairOptions);
}

void RepairObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // The exchange tests and sets the flag in one step. Saving right after the draw keeps the recipe
  // even if he leaves without paying.
  if (!std::exchange(IsOptionSelected, true)) {
    repairOptionsID = RandomOptionSelect();
    Save();
  }
  if (auto* trigger = object().find<RepairTrigger>()) trigger->repairOptions = repairOptionsID;
  askForRepairOf(*this);
}

void RepairObject::Repaired() {
  // First, since the actions may use what only the repaired thing has.
  isRepaired = true;
  showState();
  DoActionsOnApplyInteraction();
  // Saved last, so the record holds isRepaired as true and canInteract as false.
  Save();
}

void RepairObject::write(Repair_DataSO& record) const {
  record.canInteract = canInteract;
  record.isRepaired = isRepaired;
  record.repairOptionsID = static_cast<int>(repairOptionsID);
  record.isOptionSelected = IsOptionSelected;
}

void RepairObject::read(const Repair_DataSO& record) {
  questName = record.questName;
  canInteract = record.canInteract;
  isRepaired = record.isRepaired;
  repairOptionsID = static_cast<RepairOptions>(record.repairOptionsID);
  // A recipe that the game does not know is drawn anew.
  const auto known = membersOf<RepairOptions>();
  // Clearing the flag is enough: the next ApplyInteraction then draws a recipe and saves it.
  IsOptionSelected = record.isOptionSelected && std::count(known.begin(), known.end(), repairOptionsID);
}
