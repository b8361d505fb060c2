#pragma once

#include "engine/core/component.h"
#include "game/core/records/dr_stack_item.h"
#include "game/liveops/subscriptions/subscription_config.h"

class Image;
class Item;
class Label;

// What the cards and the calendar of subscriptions are made of.
namespace SubscriptionSystem {

// One stack of a parcel, on the store's cell for an item.
class SubscriptionOnceItemSlotUI : public Component {
 public:
  void SetItem(const DailyRewardSystem::DR_StackItem& stack);  // item 0 leaves it empty
  void SetClaimed(bool claimed);
  // Sends its icon to where the store counts such things.
  void fly() const;

  Ref<Object> checkMark;
  Ref<Image> tierImg;
  Ref<Label> tierText;

  FIELDS(checkMark, tierImg, tierText)

 private:
  Item& cell() const;
};

// The sign of one kind of stack.
class CategoryView : public Component {
 public:
  // Fills a row with one copy of this for each category.
  void fill(Object& row, const std::vector<SubscriptionItemCategory>& categories);

  Ref<Image> image;
  std::vector<std::string> categorySprites;

  FIELDS(image, categorySprites)
};

}  // namespace SubscriptionSystem
