#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "game/inventory/items/item_enums.h"

class Item;
class Label;
class Translation;
struct DataMailItem;

// One line of the mail: what waits, how many and for how long, and the button that takes it.
class MailItem : public Component {
 public:
  void show(std::shared_ptr<DataMailItem> mail);
  void takeItem();

  void onDisable() override;

  std::shared_ptr<DataMailItem> dataMailItem;
  Ref<Item> cell;
  Ref<Translation> descrition;  // "value" stands in its text
  Ref<Label> timer;             // on an object that is only shown for mail that expires
  Ref<Label> number;
  Ref<Object> message;  // why it stays

  FIELDS(cell, descrition, timer, number, message)
  OPERATIONS(takeItem)

 private:
  Routine UpdateTimer();
  Routine ShowMessage_InventoryFull(float _waitTime);
  void flyToBag() const;

  RoutineHandle refusing_;
};

// The parts on the weapon that a mail brings.
std::vector<WeaponModification> partsOf(const DataMailItem& mail);
