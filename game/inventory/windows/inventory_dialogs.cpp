/*
 * Runs the small windows that go with handling items: a yes-or-no question, a question for an
 * amount, a menu of actions and passing notices. A dialog keeps its callbacks until Answer hides
 * it and calls the chosen one; IntValDialog wraps its own callback to take the same path. Notices
 * stand in one of two lists, and each new row gets a routine that fades and destroys it.
 */
#include "game/inventory/windows/inventory_dialogs.h"

#include "engine/core/scene.h"
#include "engine/text/format.h"
#include "engine/widgets/widget_group.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"
#include "game/inventory/windows/info_box_ui.h"
#include "game/ui/popups/exit_game.h"

REGISTER(Framework::Inventory::ConfirmationDialog)
REGISTER(Framework::Inventory::IntValDialog)
REGISTER(Framework::Inventory::InventoryContextMenu)
REGISTER(Framework::Inventory::NoticeWindow)

namespace Framework::Inventory {

namespace {

constexpr float kNoticeSeconds[] = {1.5f, 3, 5, 8};  // by NoticeDuration
constexpr float kFadeSeconds = 0.4f;
constexpr size_t kMostNotices = 4, kMostSideBySide = 2;

}  // namespace

void ConfirmationDialog::onCreate() {
  if (yesButton) yesButton->tapped.add(this, &ConfirmationDialog::Yes);
  if (noButton) noButton->tapped.add(this, &ConfirmationDialog::No);
}

UIWindow& ConfirmationDialog::window() const {
  return *object().find<UIWindow>();
}

void ConfirmationDialog::ShowDialog(ItemCollectionBase& caller, const std::string& titleText, const std::string& text,
                                    const InventoryItemBase& item, Callback yes, Callback no) {
  yes_ = std::move(yes);
  no_ = std::move(no);
  // The values that both texts can use, in this order: name, description and stack size.
  const std::vector<FormatValue> about{item.nameLocalize(), item.description(), std::to_string(item.currentStackSize)};
  showText(title, formatText(titleText, about));
  showText(description, formatText(text, about));
  if (icon) icon->setSprite(item.icon());
  if (UIWindow* callers = Framework::General::UI::windowOf(caller)) {
    // Removed before it is added, so that asking again from the same window does not hook No
    // twice.
    callers->OnHide.remove(this, &ConfirmationDialog::No);
    callers->OnHide.add(this, &ConfirmationDialog::No);
  }
  window().Show();
}

void ConfirmationDialog::Answer(Callback& chosen) {
  // chosen refers to yes_ or no_, so it is moved out before both are cleared. The clearing comes
  // before the call, because the answer may open this dialog again and its new callbacks must
  // survive. A further No, as when the caller's window hides later, finds nothing to call.
  const Callback answer = std::exchange(chosen, {});
  yes_ = no_ = {};
  window().Hide();
  if (answer) answer(*this);
}

void IntValDialog::onCreate() {
  // The base hooks up the yes and no buttons, which would be dead without this call.
  ConfirmationDialog::onCreate();
  if (minusButton) minusButton->tapped.add(this, &IntValDialog::less);
  if (plusButton) plusButton->tapped.add(this, &IntValDialog::More);
  if (amountSlider) amountSlider->changed.add(this, &IntValDialog::showValue);
}

void IntValDialog::ShowDialog(ItemCollectionBase& caller, const std::string& title, const std::string& description,
                              int least, int most, const InventoryItemBase& item,
                              std::function<void(IntValDialog&)> yes) {
  if (amountSlider) {
    amountSlider->setWholeNumbers(true);
    amountSlider->setRange(static_cast<float>(least), static_cast<float>(most));
    // Starts in the middle, rounded by whole-number division: from 1 to 10 it begins at 5.
    amountSlider->setValue(static_cast<float>((least + most) / 2));
    // Written here directly, so the label is right even if the slider reports no change.
    showValue(amountSlider->value());
  }
  // yes must be callable: the lambda around it is never empty, so the test in Answer does not
  // catch an empty one.
  ShowDialog(caller, title, description, item, [this, yes](ConfirmationDialog&) { yes(*this); });
}

int IntValDialog::value() const {
  return amountSlider ? static_cast<int>(amountSlider->value()) : 0;
}

void IntValDialog::Change(int by) {
  // The label follows through showValue, which onCreate hooks to the slider.
  if (amountSlider) amountSlider->setValue(amountSlider->value() + static_cast<float>(by));
}

void IntValDialog::showValue(float value) {
  showText(amountText, std::to_string(static_cast<int>(value)));
}

void InventoryContextMenu::ClearMenuOptions() {
  // AddMenuOption only appends, so a menu for another item has to be cleared first.
  if (options) clearChildren(*options);
}

void InventoryContextMenu::AddMenuOption(const std::string& name, InventoryItemBase& item,
                                         std::function<void(InventoryItemBase*)> action) {
  if (!options || !optionButton) return;
  Button& button = instantiate(*optionButton, options);
  button.object().setActive(true);
  showText(button.object().findBelow<Label>(), name);
  // Held as a Ref and tested at the tap, since the item may be gone by the time the player
  // chooses.
  const Ref<InventoryItemBase> meant = &item;
  button.tapped.add(this, [this, meant, action] {
    object().find<UIWindow>()->Hide();
    if (meant) action(meant);
  });
}

void InventoryContextMenu::Show() {
  object().find<UIWindow>()->Show();
  if (!sheet) return;
  // The sheet's size depends on the options just added, and placeBesidePointer reads that size.
  layoutNow(sheet->object());
  placeBesidePointer(*sheet, UI::InventoryUIUtility::mouseOrTouchPosition());
}

void NoticeWindow::onCreate() {
  if (InventoryManager::instance) InventoryManager::instance->notice = this;
}

void NoticeWindow::AddMessage(const InventoryNoticeMessage& message) {
  if (!notices || !overWindows || !noticeRow) return;
  const bool isOverWindow = MenuExit::isAnyOpen();
  // Rows still standing in the other list move over, so the limit below counts them too.
  Object *list = isOverWindow ? overWindows : notices, *other = isOverWindow ? notices : overWindows;
  // Both begin at the same place.
  for (Object* shown : std::vector<Object*>(other->children())) shown->setParent(list);
  // The same notice again only stays longer.
  for (Object* shown : std::vector<Object*>(list->children())) {
    Label* text = shown->findBelow<Label>();
    if (text && text->text() == message.message()) destroyNow(shown);
  }
  // Drops the oldest until the new row fits. Three rows met by an open window shrink to one, and
  // the new one makes two. It has to be destroyNow, since the loop waits for the count to fall.
  while (list->children().size() >= (isOverWindow ? kMostSideBySide : kMostNotices))
    destroyNow(list->children().front());

  Object& row = instantiate(*noticeRow, list);
  row.setActive(true);
  if (Label* text = row.findBelow<Label>()) {
    text->setText(message.message());
    text->setColour(message.color);
  }
  // The duration serves as an index, so every NoticeDuration needs its entry in kNoticeSeconds.
  start(showRow(&row, kNoticeSeconds[static_cast<int>(message.duration)]));
}

Routine NoticeWindow::showRow(Ref<Object> row, float seconds) {
  co_await realSeconds(seconds);
  // AddMessage may destroy the row at any time during the wait or the fade, hence the tests of
  // row. Opacity falls in step with the time left: at 0.2 of 0.4 seconds it is 0.5.
  for (float left = kFadeSeconds; left > 0 && row; left -= time().realDelta()) {
    if (auto* group = row->find<WidgetGroup>()) group->setOpacity(left / kFadeSeconds);
    co_await nextFrame();
  }
  if (row) destroy(row);
}

}  // namespace Framework::Inventory
