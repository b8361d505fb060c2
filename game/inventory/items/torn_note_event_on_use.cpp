/*
 * Brings a torn note into the bag and, on use, opens the puzzle for it, which is told the item to
 * add and the item to remove.
 */
#include "game/inventory/items/torn_note_event_on_use.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/environment/minigames/puzzles_gameplay.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::TornNote_EventOnUse)

namespace Corvane::Inventory {

// True at once for a whole note, an object without an item or a note already in the bag; otherwise
// adding it has to succeed first.
bool TornNote_EventOnUse::comeToHand() {
  const Ref<InventoryItemBase> note = object().find<InventoryItemBase>();
  // Scraps that join others there are used with those, at the next tap.
  return isDone || !note || LiesInBag(*note) || (InventoryManager::AddItemAndRemove(note) && note);
}

void TornNote_EventOnUse::OnUse() {
  Object* stored = loadTemplate(ResourcePath);
  const auto* note = object().find<InventoryItemBase>();
  // Inactive objects are searched too, so the puzzle is found even if its window starts switched
  // off.
  auto* puzzle = stored && note ? instantiate(*stored).findBelow<PuzzlesGameplay>(Inactive::Include) : nullptr;
  if (!puzzle) return logError("Wrong path");
  puzzle->object().setName(stored->name());  // by which the quests know the note
  puzzle->AddItemID = ItemIDNew;
  puzzle->RemoveItemID = static_cast<int>(note->ID());
  puzzle->StartMiniGame(isDone ? "True" : "False");
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(false);
}

}  // namespace Corvane::Inventory
