#pragma once

#include <optional>

#include "engine/core/reflection.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/purse.h"

namespace Corvane::Inventory {

// Who trades things for things, by the name that his trigger bears: the wandering trader, the adventurer and Larson
// for their errands, and the village chief for the season's deliveries.
ENUM(BarterPartner, Trader, Quest, Larson, BattlePassVillage)

// One exchange: what the survivor gives, and what he gets for it.
struct Barter {
  // The wandering trader's offer of the day; none while he is away.
  static std::optional<Barter> ofWanderingTrader();
  // None where no recipe of hers asks for that.
  static std::optional<Barter> ofAdventurer(int itemID);
  static Barter ofLarson(int itemID);
  static Barter ofVillageChief(int itemID, uint32_t amount);

  // What an errand pays goes by the place that it led to.
  static int CalculateCap(int withoutErrand);
  static int CalculateCredit();

  bool CanTrade() const;
  // False where he lacks something, or the room for what he gets; the bag says which.
  bool Trade(Component& sender) const;

  std::optional<TypeShopCurrency> money() const;  // where he gets money, which needs no room

  BarterPartner partner = BarterPartner::Trader;
  std::vector<ItemAmountRow> gives;
  ItemAmountRow gets;  // may be nothing

 private:
  bool changeHands(const std::vector<ItemAmountRow>& given) const;
};

// The offer that the wandering trader has today; a new one is drawn when it is due. After one was used up he either
// has the next at once, or none for a day.
enum class AfterOffer { HasNext, Rests };
CraftingBlueprint* offerOfWanderingTrader(AfterOffer after);

// The first recipe of a category with that number, or none.
CraftingBlueprint* blueprintNumbered(BlueprintCategory category, int id);

void tellThatBagIsFull(const InventoryItemBase& forWhat);

}  // namespace Corvane::Inventory
