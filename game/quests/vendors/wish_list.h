#pragma once

#include <string>
#include <vector>

#include "game/inventory/items/inventory_item_base.h"
#include "game/quests/quest_utilities.h"

class Image;

// What a vendor asks for, held against what the survivor carries now.
class WishList {
 public:
  using Rows = std::vector<ItemAmountRow>;

  explicit WishList(Rows wishes);

  static float valueOf(const ItemAmountRow& row);  // in gold
  static float valueOf(const Rows& rows);
  // Each row by the pattern, in which {0} is the thing's name and {1} its amount.
  static std::string inWords(const Rows& rows, std::string_view pattern);

  std::vector<QuestUtilities::JournalItem> forJournal() const;
  // Takes what he has of it and the gold, and gives the reward; or does none of that where the bag has no room.
  bool settle(const ItemAmountRow& reward, int gold) const;

  Rows wanted;
  Rows present;
  Rows missing;
};

// Only for the eye: what it shows is in the bag already.
void flyIntoBag(const Image& icon);

// Puts a fresh copy in place of the one that the journal may hold. It is not started yet.
QuestRuntime::Quest* renewQuest(const QuestRuntime::Quest* asset);
void dropQuest(const QuestRuntime::Quest* asset);
