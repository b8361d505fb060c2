#pragma once

#include <functional>
#include <string>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/windows/lang_database.h"

namespace Framework::Inventory {

class ConfirmationDialog;

namespace Dialogs {
// Hears which dialog it was.
using InventoryUIDialogCallback = std::function<void(ConfirmationDialog&)>;
}  // namespace Dialogs

// Asks the player something about an item. It closes with the collection that asks.
class ConfirmationDialog : public Component {
 public:
  using Callback = Dialogs::InventoryUIDialogCallback;

  Ref<Label> title;
  Ref<Label> description;
  Ref<Image> icon;
  Ref<Button> yesButton;
  Ref<Button> noButton;

  void ShowDialog(ItemCollectionBase& caller, const std::string& title, const std::string& description,
                  const InventoryItemBase& item, Callback yes, Callback no = {});
  UIWindow& window() const;

  void onCreate() override;

  FIELDS(title, description, icon, yesButton, noButton)

 private:
  void Yes() { Answer(yes_); }
  void No() { Answer(no_); }
  void Answer(Callback& chosen);

  Callback yes_, no_;
};

// Asks how many.
class IntValDialog : public ConfirmationDialog {
 public:
  Ref<Slider> amountSlider;
  Ref<Label> amountText;
  Ref<Button> minusButton;
  Ref<Button> plusButton;

  using ConfirmationDialog::ShowDialog;
  void ShowDialog(ItemCollectionBase& caller, const std::string& title, const std::string& description, int least,
                  int most, const InventoryItemBase& item, std::function<void(IntValDialog&)> yes);
  int value() const;

  void onCreate() override;

  FIELDS(amountSlider, amountText, minusButton, plusButton)

 private:
  void less() { Change(-1); }
  void More() { Change(1); }
  void Change(int by);
  void showValue(float);
};

// A list of what can be done with an item.
class InventoryContextMenu : public Component {
 public:
  Ref<Rectangle> sheet;  // stands beside the finger
  Ref<Object> options;
  Ref<Button> optionButton;  // to make copies of

  void ClearMenuOptions();
  void AddMenuOption(const std::string& name, InventoryItemBase& item, std::function<void(InventoryItemBase*)> action);
  void Show();

  FIELDS(sheet, options, optionButton)
};

// Notices stay for a while and fade. They stand one below the other, but side by side while a window is open, which has
// its title there.
class NoticeWindow : public NoticeUI {
 public:
  Ref<Object> notices;
  Ref<Object> overWindows;
  Ref<Object> noticeRow;  // to make copies of

  void AddMessage(const InventoryNoticeMessage& message) override;

  void onCreate() override;

  FIELDS(notices, overWindows, noticeRow)

 private:
  Routine showRow(Ref<Object> row, float seconds);
};

}  // namespace Framework::Inventory
