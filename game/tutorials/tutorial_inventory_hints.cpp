/*
 * Shows the arrows over the buttons and cells of the bag and the chest, and can lock the remaining
 * buttons meanwhile. Requests end in SetHintON(), which refuses while another arrow is seen and
 * starts a routine that makes the new one last. SetAllHintsState() removes arrows and locks
 * together, so a tutorial clears before it asks for the next arrow. Requests have no effect until
 * onStart() has filled hintsArray.
 */
#include "game/tutorials/tutorial_inventory_hints.h"

#include <algorithm>
#include <utility>

#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget_group.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/dynamic_layout_group.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/tutorials/tutorial_manager.h"

REGISTER(TutorialInventoryHints)

using Framework::General::UI::UIWindow;
using Framework::General::UI::windowOf;

namespace {

constexpr const char* kControls[] = {"takeAllButton", "giveAllButton", "chooseButton", "separateButton",
                                     "sortButton",    "dropButton",    "buildButton"};
constexpr float kDimmed = 0.2f;

void lock(Object& control, bool isLocked) {
  // The group is added on first need. Unlocking sets full opacity, whatever it was before.
  WidgetGroup* group = control.find<WidgetGroup>();
  if (!group) group = &control.add<WidgetGroup>();
  group->setInteractive(!isLocked);
  group->setOpacity(isLocked ? kDimmed : 1);
}

}  // namespace

void TutorialInventoryHints::onStart() {
  findHints();
  if (UIWindow* bag = InventoryWindow::Instance ? windowOf(*InventoryWindow::Instance) : nullptr) {
    bag->OnShow.add(this, &TutorialInventoryHints::bagShown);
    bag->OnHide.add(this, &TutorialInventoryHints::bagHidden);
  }
  // Filled after findHints(), because the array holds copies: a hint assigned to its field later
  // would not be cleared with the others.
  hintsArray = {takeAllHint, giveAllHint, selectItemHint, useItemHint, closeWindowHint, closePlayerWindowHint};
  SetAllHintsState(false);
  if (selectItemHint) parentSelectItemHint = selectItemHint->parent();
}

// They stand on the buttons of windows that other rooms lay out.
void TutorialInventoryHints::findHints() {
  // The pairs hold references, so the loop writes into the fields themselves. A hint that is
  // already set is kept.
  const std::pair<Ref<Object>&, const char*> names[] = {
      {takeAllHint, "takeAllHint"},         {giveAllHint, "giveAllHint"},
      {selectItemHint, "selectItemHint"},   {useItemHint, "useItemHint"},
      {closeWindowHint, "closeWindowHint"}, {closePlayerWindowHint, "closePlayerWindowHint"}};
  for (const auto& [hint, name] : names) {
    if (!hint) hint = object().root().descendant(name);
  }
}

void TutorialInventoryHints::onDisable() {
  UIWindow* bag = InventoryWindow::Instance ? windowOf(*InventoryWindow::Instance) : nullptr;
  if (!bag) return;
  bag->OnShow.remove(this);
  bag->OnHide.remove(this);
}

// The tutorial at home clears them itself, and shows its own in the same moment.
void TutorialInventoryHints::bagShown() {
  if (!TutorialManager::Instance) SetAllHintsState(false);
}

void TutorialInventoryHints::SetAllHintsState(bool state) {
  for (const auto& hint : hintsArray) setShown(hint.get(), state);
  unlockAll();
}

// Switching it on locks nothing yet; that happens when the next arrow has settled in
// ReSetHintState(). Switching it off frees the controls at once.
void TutorialInventoryHints::lockOthers(bool locks) {
  locksOthers_ = locks;
  if (!locks) unlockAll();
}

void TutorialInventoryHints::lockAllBut(const Object* control) {
  unlockAll();
  for (const char* name : kControls) {
    Object* other = object().root().descendant(name);
    // The control passed in is the arrow's parent. If that is none of the named buttons, as with
    // an arrow over a cell, all those found are locked.
    if (!other || other == control) continue;
    lock(*other, true);
    locked_.emplace_back(other);
  }
}

void TutorialInventoryHints::unlockAll() {
  // The list is emptied before the loop, and controls that no longer exist are skipped.
  for (Object* control : std::exchange(locked_, {})) {
    if (control) lock(*control, false);
  }
}

bool TutorialInventoryHints::IsAnyActiveHint() const {
  return std::ranges::any_of(hintsArray, [](const auto& hint) { return hint && hint->activeInScene(); });
}

void TutorialInventoryHints::SetHintON(Object* hint) {
  // An empty first entry means that onStart() has not run or that takeAllHint was not found.
  if (!hint || !hintsArray.front() || IsAnyActiveHint()) return;
  hint->setActive(true);
  start(ReSetHintState(hint, true));
}

Routine TutorialInventoryHints::ReSetHintState(Ref<Object> hint, bool state) {
  co_await endOfFrame();
  // If someone hid the arrow during the frame, it is shown again and checked at the end of the
  // next one, until it has stayed.
  while (hint && hint->active() != state) {
    hint->setActive(state);
    co_await endOfFrame();
  }
  const bool leadsOut = hint == closeWindowHint || hint == closePlayerWindowHint;
  if (hint && locksOthers_ && !leadsOut) lockAllBut(hint->parent());
}

// The cell places it, and is left again so that nothing of the bag lies over it.
Routine TutorialInventoryHints::SetArrowIntoGridItem(int cellID) {
  const auto* slots =
      InventoryWindow::Instance
          ? InventoryWindow::Instance->object().findBelow<Framework::Inventory::UI::DynamicLayoutGroup>()
          : nullptr;
  // Valid cells run from 0 to one less than the number of children: with 20 cells, 19 is the last.
  if (!slots || !selectItemHint || cellID < 0 || cellID >= std::ssize(slots->object().children())) co_return;
  selectItemHint->setParent(slots->object().children()[static_cast<std::size_t>(cellID)]);
  co_await endOfFrame();
  // The hint may be destroyed during each wait, so it is tested again before use.
  if (!selectItemHint) co_return;
  if (auto* place = selectItemHint->find<Rectangle>()) place->setOffset({});
  selectItemHint->setLocalPosition({});
  co_await endOfFrame();
  if (!selectItemHint) co_return;
  selectItemHint->setParent(parentSelectItemHint);
  co_await endOfFrame();
  // Three frame ends have passed by now; if another arrow has appeared meanwhile, this one is not
  // shown.
  SetHintON(selectItemHint);
}
