/*
 * Looks up the fixed description of a shop by its enum value and draws one of its greetings by
 * number.
 */
#include "game/npcs/shops/shop_profile.h"

#include "engine/core/run.h"

namespace Corvane::Inventory {

const ShopProfile& ShopProfile::of(TypeShop shop) {
  using enum TypeShopCurrency;
  // The rows stand in the order of TypeShop's values, which serve as the index, so a new shop
  // needs its row at the matching place. The first two keys come from the constants that the alert
  // areas use, so both work on the same stored flag.
  static constexpr ShopProfile kProfiles[] = {
      {Caps, "Trader/Suffix_cap", "Inventory/YouHaveCaps_Text", "Face_Jill", "Trader/Adventurer_Name",
       "Trader/Adventurer/MsgShop_", 4, "CapHint", kHasMetAdventurer.key},
      {Credits, "Trader/Suffix_cr", "Inventory/YouHaveCredits_Text", "Face_Larson", "Trader/CreditShopTraderName",
       "Trader/CreditShop/MsgShop_", 4, "CreditHint", kHasMetLarson.key},
      {Gold, "Trader/Suffix_c", "Inventory/YouHaveCoins_Text", "Face_Barman", "Trader/BarmanName",
       "Trader/Bar/Message_", 3, "BarHint", "BarmanFlagFirstMessage"},
      {ArenaCredits, "Trader/Suffix_acr", "Inventory/YouHaveArenaCredits_Text", "Face_Marina",
       "Trader/ArenaCreditShopTraderName", "Trader/ArenaCreditShop/MsgShop_", 4, "ArenaCreditHint",
       "MarinaFlagFirstMessage"},
      {Arena2Credits, "Trader/Suffix_acr", "Inventory/YouHaveArenaCredits_Text", "Face_Kelly",
       "Trader/Arena2CreditShopTraderName", "Trader/Arena2CreditShop/MsgShop_", 4, "DefaultHint",
       "DefaultFlagFirstMessage"}};
  return kProfiles[static_cast<int>(shop)];
}

// Numbers are drawn from 1, as the terms are: "Trader/Bar/Message_" may become
// "Trader/Bar/Message_2".
std::string ShopProfile::drawGreeting() const {
  return greetings + std::to_string(dice().whole(1, greetingCount));
}

}  // namespace Corvane::Inventory
