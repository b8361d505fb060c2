#include "game/inventory/items/torn_note_event_on_use.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/environment/puzzles_gameplay.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Corvane::Inventory::TornNote_EventOnUse)

namespace Corvane::Inventory {

void TornNote_EventOnUse::OnUse() {
  logInfo("Utem USED");
  Object* stored = loadTemplate(ResourcePath);
  const auto* note = object().find<InventoryItemBase>();
  auto* puzzle = stored && note ? instantiate(*stored).findBelow<PuzzlesGameplay>(Inactive::Include) : nullptr;
  if (!puzzle) return logError("Wrong path");
  puzzle->AddItemID = ItemIDNew;
  puzzle->RemoveItemID = static_cast<int>(note->ID());
  puzzle->StartMiniGame(isDone ? "True" : "False");

  // The note is only used up when it has been read.
  InventoryManager::AddItem(ItemManager::database()->item(static_cast<int64_t>(note->ID())));
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(false);
}

}  // namespace Corvane::Inventory
