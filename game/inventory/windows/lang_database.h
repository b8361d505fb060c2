#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/component.h"
#include "engine/text/date_time.h"
#include "engine/text/format.h"

namespace Framework::Inventory {

// What a dialog of the inventory says, with places for the names of things. The texts are terms, or stand as they are.
class InventoryMessage {
 public:
  std::string _title;
  std::string _message;

  std::string title() const;
  std::string message() const;
  void Show(const std::vector<FormatValue>& param);

  FIELDS(_title, _message)

 private:
  std::vector<FormatValue> parameters;
};

// The same for a notice that appears for a while.
class InventoryNoticeMessage {
 public:
  MEMBER_ENUM(NoticeDuration, Short, Medium, Long, ExtraLong)

  std::string _title;
  std::string _message;
  Colour color = Colour(1, 1, 1);
  NoticeDuration duration = NoticeDuration::Medium;
  DateTime time;  // when it was shown

  std::string title() const;
  std::string message() const;
  void Show(const std::vector<FormatValue>& param);

  FIELDS(_title, _message, color, duration)

 private:
  std::vector<FormatValue> parameters;
};

// The notices and questions of the inventory; content/inventory/messages.json has them.
class LangDatabase : public Asset {
 public:
  InventoryNoticeMessage collectionFull;
  InventoryNoticeMessage collectionExceedingMaxWeight;
  InventoryNoticeMessage itemCannotBeUsed;
  InventoryNoticeMessage itemCannotBeUsedToLowStat;
  InventoryNoticeMessage itemCannotBeUsedStatNotValid;
  InventoryNoticeMessage itemCannotBeDropped;
  InventoryNoticeMessage itemPutOn;
  InventoryNoticeMessage craftedItem;
  InventoryNoticeMessage craftingFailed;
  InventoryNoticeMessage craftingCanceled;
  InventoryNoticeMessage craftingDontHaveRequiredItems;
  InventoryNoticeMessage craftingCannotStatNotValid;
  InventoryNoticeMessage craftingDontLearnBlueprint;
  InventoryNoticeMessage repairDontHaveRequiredItems;
  InventoryNoticeMessage userNotEnoughGold;
  InventoryMessage unstackDialog;
  InventoryMessage confirmationDialogDrop;

  FIELDS(collectionFull, collectionExceedingMaxWeight, itemCannotBeUsed, itemCannotBeUsedToLowStat,
         itemCannotBeUsedStatNotValid, itemCannotBeDropped, itemPutOn, craftedItem, craftingFailed, craftingCanceled,
         craftingDontHaveRequiredItems, craftingCannotStatNotValid, craftingDontLearnBlueprint,
         repairDontHaveRequiredItems, userNotEnoughGold, unstackDialog, confirmationDialogDrop)
};

// Shows notices one after the other.
class NoticeUI : public Component {
 public:
  virtual void AddMessage(const InventoryNoticeMessage& message) = 0;
};

}  // namespace Framework::Inventory
