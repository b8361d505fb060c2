#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/dictionary.h"
#include "game/core/records/cap_shop_item.h"

// When the wandering trader comes and what he brings, how far the survivor has got with the scavenger, and what the
// shops have left.
class TradeRecords {
 public:
  int GetTrader(std::string_view name);  // 1: due, 2: here, −1: gone, 0: neither
  void SaveTrader(std::string_view name, int blueprintID);
  void GenerateTrader(std::string_view name);
  int traderDat = 0;
  int traderBlueprintID = 0;
  int traderInterval = 86400;
  int traderDurability = 43200;

  void GenarateScavenger(std::string_view currency);  // none: the lines for caps, any other: those for credits
  void SaveScavenger(bool ind);                       // true: the lines for credits
  int scavengerLine1 = 1, scavengerLine2 = 0, scavengerLine3 = 0;
  int creditScavengerLine1 = 1, creditScavengerLine2 = 0, creditScavengerLine3 = 0;
  int costOpenScavenger = 10;

  void GenarateReputationShop();
  void GenarateScavengerShop();
  void RemoveItemReputationShop(int itemID);
  void RemoveItemScavengerShop(int itemID);
  Dictionary<int, int> reputationShop;  // item by slot
  Dictionary<int, int> scavengerShop;

  using Shop = Dictionary<int, Corvane::Inventory::CapShopItem>;  // by slot
  Shop capShop;
  Shop creditShop;
  Shop bar;
  Shop arenaCreditShop;
  Shop arena2CreditShop;

 protected:
  void readTrade();

 private:
  std::vector<std::pair<const char*, int*>> scavengerLines();  // with their keys
};
