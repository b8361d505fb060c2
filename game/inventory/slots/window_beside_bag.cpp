/*
 * Keeps a list of the windows that stand beside the bag and puts the slots' questions to those
 * that are open. Windows enter the list when constructed and leave it when destroyed; AllOpen
 * filters it afresh for each question. Some questions go to the one window with the lowest turn,
 * others to all of them together.
 */
#include "game/inventory/slots/window_beside_bag.h"

#include <algorithm>

#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/slot_drag.h"

namespace Corvane::Inventory {

namespace {

// Each leaves the list when it ends, so nothing of one run is left for the next.
std::vector<WindowBesideBag*>& everyWindow() {
  // Allocated and not freed, so a window destroyed while the program ends still finds the list.
  static auto& windows = *new std::vector<WindowBesideBag*>;
  return windows;
}

}  // namespace

WindowBesideBag::WindowBesideBag(Component& content, Turns turns) : content_(content), turns_(turns) {
  everyWindow().push_back(this);
}

WindowBesideBag::~WindowBesideBag() {
  std::erase(everyWindow(), this);
}

std::vector<WindowBesideBag*> WindowBesideBag::AllOpen() {
  std::vector<WindowBesideBag*> open;
  for (WindowBesideBag* one : everyWindow()) {
    const auto* frame = one->content_.isRunning() ? Framework::General::UI::windowOf(one->content_) : nullptr;
    if (frame && frame->isVisible()) open.push_back(one);
  }
  return open;
}

WindowBesideBag* WindowBesideBag::Deciding(Turn turn) {
  WindowBesideBag* first = nullptr;
  for (WindowBesideBag* open : AllOpen()) {
    // Turns of 2, none and 1 pick the third window; on a tie the one constructed first stays.
    if (open->turns_.*turn && (!first || open->turns_.*turn < first->turns_.*turn)) first = open;
  }
  return first;
}

void WindowBesideBag::UseChosen(InventoryItemBase& item) {
  item.Use();
}

bool WindowBesideBag::AllLetUse(const InventoryItemBase& item) {
  // With no window open this is true, and AnyKeepsLastOf is false.
  return LiesInBag(item) || std::ranges::all_of(AllOpen(), [&](const auto* open) { return open->LetsUse(item); });
}

bool WindowBesideBag::AnyKeepsLastOf(const InventoryItemBase& item) {
  return std::ranges::any_of(AllOpen(), [&](const auto* open) { return open->KeepsLastOf(item); });
}

std::optional<uint32_t> WindowBesideBag::WantedIn(const ItemCollectionBase& collection, uint32_t slot,
                                                  const InventoryItemBase& item) {
  for (const WindowBesideBag* open : AllOpen()) {
    // The first window that counts settles it, even with 0, because a 0 is still an answer.
    if (const auto wanted = open->StillWanted(collection, slot, item)) return wanted;
  }
  return std::nullopt;
}

}  // namespace Corvane::Inventory
