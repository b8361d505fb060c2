#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/records/dr_stack_item.h"

class Button;
class Image;
class Item;
class Label;
struct StoreItem;

DailyRewardSystem::DR_StackItem stackOf(const StoreItem& line);

// Where the player stands with one reward of a calendar or a season.
enum class RewardState { Ahead, Waiting, Taken, NotOwned };

// One reward of a calendar or a season: lit while it waits, ticked off once taken, grey on a line that isn't his.
class RewardCard : public Component {
 public:
  void show(const StoreItem& reward, RewardState state);

  Ref<Item> item;
  Ref<Image> plate;
  Ref<Object> tick, lock;
  Ref<Button> takeButton;  // seen while it waits

  FIELDS(item, plate, tick, lock, takeButton)
};

// Buys a pack for money, and shows its price.
class BuyPackButton : public Component {
 public:
  void onEnable() override;
  void Buy();

  std::string pack;  // its long id

  FIELDS(pack)
  OPERATIONS(Buy)
};

// What a window says of its premium line: how to get it, that it isn't sold here, or that it is his.
class PremiumOffer : public Component {
 public:
  void show(bool isOwned);

  Ref<Object> forSale, notSold, owned;

  FIELDS(forSale, notSold, owned)
};

// The badge on a button behind which rewards wait.
class WaitingRewardsBadge : public Component {
 public:
  MEMBER_ENUM(Source, Calendar, Season)

  void onEnable() override;

  Source source = Source::Season;
  Ref<Object> badge;
  Ref<Label> count;

  FIELDS(source, badge, count)

 private:
  int waiting() const;
  void refresh();
};
