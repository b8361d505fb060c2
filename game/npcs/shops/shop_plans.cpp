// What each shop puts into its eight cells.
#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/share_manager.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/npcs/shops/shop_generator.h"
#include "quest_runtime/journal.h"

namespace _Game::Scripts::Shops {

namespace {

using enum ItemName;
using Corvane::Inventory::TypeShop;
using Framework::Inventory::CreditShelf;
using Kinds = std::vector<const InventoryItemBase*>;

constexpr int kMostPieces = 5;

// How much of its life a used thing has left.
constexpr float kLeastLife = 0.5f, kMostLifeForCaps = 0.71f, kMostLifeForCredits = 0.81f;

// The cap shop and the credit shop both keep this cell for fuel, and no draw may use it.
constexpr int kFuelCell = 6, kLeastCanisters = 2, kMostCanisters = 10;
constexpr int kBeginnersWeaponRarity = 2;
constexpr int kArenaMedicine = 5;

// What the alchemist needs after each of his five quests. His first brew also takes poison.
constexpr ItemName kAlchemistsNeeds[] = {Heal_PainkillerSyringe, Resources_SensorMetalCollar,
                                         Resources_FlaskofDubiousLiquid, Resources_TemperedGlassBottle,
                                         Resources_DevilsBrew};
// Taken from the table, so that another need added there adds a stage as well.
constexpr int kAlchemyStages = std::size(kAlchemistsNeeds);
constexpr int kPoisonCell = 5, kAlchemistsCell = 7;

constexpr const char* kQuestThatBringsGrenades = "Main_GeneralBattleEnlightenment";
constexpr int kPercentWithGrenades = 40, kGrenades = 5;

Kinds kindsWhere(const std::function<bool(const InventoryItemBase&)>& suits) {
  Kinds kinds;
  // Kinds keep the order of the database, which decides what is taken when no draw by weight is
  // possible.
  for (const InventoryItemBase* item : ItemManager::database()->items) {
    if (item && suits(*item)) kinds.push_back(item);
  }
  return kinds;
}

Kinds kindsNumbered(const std::vector<int>& ids) {
  Kinds kinds;
  for (const int id : ids) {
    // Numbers the database doesn't know are dropped, so the list can be shorter than what was
    // asked for. A number given twice stays in twice and could then be offered twice.
    if (const InventoryItemBase* item = ItemManager::database()->item(int64_t{id})) kinds.push_back(item);
  }
  return kinds;
}

// Fills the cells of one shop. Whatever it draws from a list leaves that list, so nothing is offered twice.
class Stocker {
 public:
  // Keeps a reference to the stock and doesn't empty it, so the caller has to clear it first.
  Stocker(ShopGenerator::Stock& shop, TypeShop type) : shop_(shop), type_(type) {}

  // Sets a fixed offer without drawing, and replaces whatever stood in the cell. Wear and
  // modification keep their defaults.
  void put(int cell, ItemName item, int amount) { shop_[cell] = {static_cast<int>(item), amount}; }
  void putFuel() { put(kFuelCell, Resources_GasCanister, dice().whole(kLeastCanisters, kMostCanisters)); }

  // Each is false where the list is empty, and the cell stays so.
  bool drawNew(int cell, Kinds& list) { return AddItemInShop(cell, list, 1, false); }
  bool drawUsed(int cell, Kinds& list, int amount = 1) { return AddItemInShop(cell, list, amount, true); }
  // Passing no amount leaves the number of pieces to drawAmount().
  bool drawSome(int cell, Kinds& list) { return AddItemInShop(cell, list, std::nullopt, false); }

  // Only reports the empty list; the cell stays empty and the filling goes on.
  void need(bool isDrawn, std::string_view list) const {
    if (!isDrawn) logError("=> GenarateTheShop({} {}.Count==0)", textOf(type_), list);
  }

 private:
  bool isArena() const { return type_ == TypeShop::ArenaCreditShop || type_ == TypeShop::Arena2CreditShop; }

  // Draws one kind by its weight, takes it off the list and writes the offer. The caller's list is
  // changed, so cells that share a list can't get the same entry.
  bool AddItemInShop(int cell, Kinds& list, std::optional<int> amount, bool isUsed) {
    if (list.empty()) return false;
    const auto drawn = list.begin() + GetItemIDShop(list);
    // Refers to the kind itself and not to the list's entry, so it stays valid after the entry is
    // erased.
    const InventoryItemBase& item = **drawn;
    list.erase(drawn);

    const int id = static_cast<int>(item.ID()), wear = isUsed ? drawWear(item) : 0;
    shop_[cell] = {.ID = id,
                   .amount = amount ? *amount : drawAmount(item),
                   .durability = wear,
                   .modificator = isArena() ? ArenaShopLootHandler::GetWeaponModificator(id) : 0,
                   .layoutSize = static_cast<int>(item.layoutSize())};
    logInfo("=> Added item {}, category={}, in cell {}, amount = {}, durability = {}, Tier = {}", item.nameLocalize(),
            item.categoryName(), cell, shop_[cell].amount, wear, item.rarity ? item.rarity->ID : 0);
    return true;
  }

  // The bar has no weight of its own here, as its menu is made without a Stocker.
  float weightOf(const InventoryItemBase& item) const {
    if (isArena()) return item.ProbabilityArenaCreditShop();
    return type_ == TypeShop::CapShop ? item.ProbabilityCapShop() : item.ProbabilityCreditShop();
  }

  // The place in the list; the first where nothing has any weight.
  int GetItemIDShop(const Kinds& list) const {
    // Running sums: weights of 2, 3 and 5 become 2, 5 and 10. A draw of 4 finds the first sum that
    // is not below it, 5, and so takes the second kind. The list must not be empty, which
    // AddItemInShop() has checked.
    std::vector<float> sums;
    for (const InventoryItemBase* item : list) sums.push_back((sums.empty() ? 0 : sums.back()) + weightOf(*item));
    // The draw starts at 1, so a smaller total would leave it without a proper range.
    if (sums.back() < 1) return 0;
    return static_cast<int>(std::ranges::lower_bound(sums, dice().between(1, sums.back())) - sums.begin());
  }

  // Gives the durability already used up, so 0 stands for a new thing. Arena shops have their own
  // rule, which goes before the kinds that are sold as new.
  int drawWear(const InventoryItemBase& item) const {
    if (isArena()) return ArenaShopLootHandler::GetDurability(static_cast<int>(item.ID()));
    if (item.isSoldAsNew) return 0;
    const float life = dice().between(kLeastLife, type_ == TypeShop::CapShop ? kMostLifeForCaps : kMostLifeForCredits);
    // With 0.75 of its life left and a greatest durability of 200, a thing gets a wear of 50.
    return towardZero((1 - life) * static_cast<float>(item.MaxDurability()));
  }

  static int drawAmount(const InventoryItemBase& item) {
    // A kind with a set number of pieces uses that; 0 means that the number is drawn.
    return item.shopPieces ? static_cast<int>(item.shopPieces) : dice().whole(1, kMostPieces);
  }

  ShopGenerator::Stock& shop_;
  const TypeShop type_;
};

// What the running share brings into the cap shop, whatever the survivor's tier.
Kinds waresOfShare() {
  const ShareManager* shares = ShareManager::Instance;
  // Without a share manager the share is 0, which matches none of the cases below, so the pointer
  // isn't used then.
  const int share = shares ? shares->CurrentShare() : 0;
  if (share == 6) {
    const std::vector<int> subtypes = shares->CurrentShareIweapons();
    return kindsWhere([&subtypes](const InventoryItemBase& item) {
      return std::ranges::count(subtypes, static_cast<int>(item.WeaponSubtype)) && item.ProbabilityCapShop() > 0;
    });
  }
  // Shares 2 and 3 bring their things once CurrentShareTask() is true, 4 and 5 straight away, and
  // any other share brings nothing here.
  const bool isEarned = (share == 2 || share == 3) && shares->CurrentShareTask();
  if (!isEarned && share != 4 && share != 5) return {};
  std::vector<int> ids;
  for (const Corvane::Inventory::ShareItem& item : shares->CurrentShareItems())
    ids.push_back(static_cast<int>(item.ID));
  return kindsNumbered(ids);
}

// Builds the lists first and then fills the cells in order, each draw shortening its list. Weapons
// and clothes that run out are replaced by resources, so these must last for several cells.
void fillCapShop(Stocker& shelf, int tier) {
  const auto forCaps = [](ItemNameCategory category, int mostRarity, std::optional<WeaponType> type = std::nullopt) {
    // The captures are references, which is enough because kindsWhere() asks about all kinds
    // before it returns. A kind without a rarity counts as 0.
    return kindsWhere([&](const InventoryItemBase& item) {
      return item.IsOf(category) && (!type || item.weaponType == type) &&
             std::cmp_less_equal(item.rarity ? item.rarity->ID : 0, mostRarity) && item.CapCoins() > 0;
    });
  };
  constexpr int kAnyRarity = std::numeric_limits<int>::max();
  // At tier 1 weapons go up to rarity 2 while clothes stop at 1; from tier 2 on both follow the
  // tier.
  const int weaponRarity = std::max(tier, kBeginnersWeaponRarity);
  Kinds melee = forCaps(ItemNameCategory::Weapons, weaponRarity, WeaponType::Melee);
  Kinds ranged = forCaps(ItemNameCategory::Weapons, weaponRarity, WeaponType::Range);
  Kinds clothes = forCaps(ItemNameCategory::Clothes, tier);
  Kinds medicine = forCaps(ItemNameCategory::Heal, kAnyRarity);
  Kinds resources = forCaps(ItemNameCategory::Resources, kAnyRarity);
  // Whatever the share brings joins the ranged weapons, so it competes for the weapon cells by its
  // weight and is sold singly. Kinds that are already listed are skipped, or they could be offered
  // twice.
  for (const InventoryItemBase* item : waresOfShare()) {
    if (!std::ranges::count(ranged, item)) ranged.push_back(item);
  }

  const auto drawResource = [&](int cell) {
    if (!shelf.drawSome(cell, resources)) logError("=> GenarateTheShop(CapShop, i={},  itemsResources.Count==0)", cell);
  };
  const auto drawWeapon = [&](int cell, Kinds& wanted, Kinds& other) {
    // Stops at the first list that yields something, so the cell is filled once. Resources are the
    // last resort.
    if (!shelf.drawUsed(cell, wanted) && !shelf.drawUsed(cell, other)) drawResource(cell);
  };
  shelf.need(shelf.drawNew(0, medicine), "itemsHeal");
  drawWeapon(1, melee, ranged);
  drawWeapon(2, ranged, melee);
  drawResource(3);
  drawWeapon(4, ranged, melee);
  drawWeapon(5, melee, ranged);
  shelf.putFuel();
  if (!shelf.drawUsed(7, clothes)) drawResource(7);
}

// Gives each cell its own kind of ware. Cells 0 and 4 share the weapons, so they differ, and with
// a single weapon in the list cell 4 stays empty.
void fillCreditShop(Stocker& shelf) {
  const auto waresOn = [](CreditShelf creditShelf) {
    return kindsWhere([creditShelf](const InventoryItemBase& item) {
      return item.creditShelf == creditShelf && item.CreditCoins() > 0;
    });
  };
  Kinds weapons = waresOn(CreditShelf::Weapons), furniture = waresOn(CreditShelf::Furniture);
  Kinds kits = waresOn(CreditShelf::RepairKits), axes = waresOn(CreditShelf::Axes);
  Kinds parts = waresOn(CreditShelf::Parts), resources = waresOn(CreditShelf::Resources);

  shelf.need(shelf.drawUsed(0, weapons), "itemsWeapons");
  shelf.need(shelf.drawNew(1, furniture), "itemsFurniture");
  shelf.need(shelf.drawNew(2, kits), "itemRepare");
  shelf.need(shelf.drawUsed(3, axes), "itemsAxes");
  shelf.need(shelf.drawUsed(4, weapons), "itemsWeapons");
  // Poison takes the place of a part while the alchemist is at his first stage, and the parts
  // aren't drawn at all then.
  if (ShopGenerator::GetQuestStateForAlchemy(1)) {
    shelf.put(kPoisonCell, Trash_RatPoison, 1);
  } else {
    shelf.need(shelf.drawNew(kPoisonCell, parts), "itemsCraftResources");
  }
  shelf.putFuel();
  // What the alchemist needs goes before grenades, and grenades before an ordinary resource. The
  // chance of grenades is drawn only after their quest has succeeded.
  if (const auto needed = ShopGenerator::itemForAlchemist()) {
    shelf.put(kAlchemistsCell, static_cast<ItemName>(*needed), 1);
  } else if (isQuestSuccessful(kQuestThatBringsGrenades) && dice().below(0, 100) < kPercentWithGrenades) {
    shelf.put(kAlchemistsCell, Resources_EMGrenade, kGrenades);
  } else {
    shelf.need(shelf.drawSome(kAlchemistsCell, resources), "itemsResources");
  }
}

// Takes its lists from the current arena wares. An empty list leaves its cells empty without a
// report, and the gaps close when the offers are sorted afterwards.
void fillArenaShop(Stocker& shelf) {
  const ArenaWares wares = ArenaShopLootHandler::CurrentWares();
  Kinds weapons = kindsNumbered(wares.Weapon), armour = kindsNumbered(wares.Armor), kits = kindsNumbered(wares.Repare);
  Kinds medicine = kindsNumbered(wares.Medecine), resources = kindsNumbered(wares.Resources);
  for (int cell = 0; cell < 4; ++cell) shelf.drawUsed(cell, weapons);
  shelf.drawUsed(4, armour);
  shelf.drawUsed(5, medicine, kArenaMedicine);
  shelf.drawNew(6, kits);
  shelf.drawUsed(7, resources);
}

// Orders the offers by size and numbers the cells anew from 0. Sizes 1, 3, 1 and 2 become 3, 2, 1
// and 1, and offers of the same size keep their order among themselves.
void putBigThingsFirst(ShopGenerator::Stock& shop) {
  std::vector<Corvane::Inventory::CapShopItem> offers;
  for (const auto& [cell, offer] : shop) offers.push_back(offer);
  std::ranges::stable_sort(offers, std::greater(), &Corvane::Inventory::CapShopItem::layoutSize);
  shop.clear();
  // The size is read before the new entry is made, so the cells run 0, 1, 2 and so on.
  for (const auto& offer : offers) shop[static_cast<int>(shop.size())] = offer;
}

const QuestRuntime::Quest* alchemyQuest(int stage) {
  const QuestRuntime::Journal* journal = playerJournal();
  if (!journal) return nullptr;
  for (const QuestRuntime::Quest* quest : journal->quests()) {
    // The name need only be a part of the id, and the first match in the journal counts.
    if (quest->id.find("Alchemy_" + std::to_string(stage)) != std::string::npos) return quest;
  }
  return nullptr;
}

}  // namespace

// Empties the stock, fills it by the shop's type, stores it and then tells the listeners. The
// stock must be the game manager's own, because storing finds the shop by its address. For the bar
// nothing is filled in here; GenerateBarMenu() does that.
void ShopGenerator::GenarateTheShop(Stock& shop, TypeShop typeShop, GameManager& game) {
  CurrentShop = ShopData{typeShop, &shop};
  shop.clear();
  Stocker shelf(shop, typeShop);
  if (typeShop == TypeShop::CapShop) {
    fillCapShop(shelf, static_cast<int>(game.Tier()));
  } else if (typeShop == TypeShop::CreditShop) {
    fillCreditShop(shelf);
  } else if (typeShop != TypeShop::Bar) {
    fillArenaShop(shelf);
    // Only for the arena shops: in the others some cells have a fixed meaning, such as fuel, and
    // must not move. It has to happen before the stock is stored.
    putBigThingsFirst(shop);
    ArenaShopLootHandler::SaveArenaShopUpdateData();
  }
  SaveShopDataInPP(shop);
  // Sent last, so that listeners find the finished stock.
  Restocked(typeShop);
}

void ShopGenerator::GenerateBarMenu(Stock& bar, int size) {
  const Kinds menu = kindsWhere([](const InventoryItemBase& item) { return item.isOnBarMenu; });
  // With 20 dishes of which 16 were shown, 4 are left, too few for eight cells. The memory is then
  // cleared and all 20 can be drawn again.
  if (std::ssize(menu) - std::ssize(showedBarItems) < kCells) showedBarItems.clear();
  std::vector<int> unseen;
  for (const InventoryItemBase* dish : menu) {
    const int id = static_cast<int>(dish->ID());
    if (!std::ranges::count(showedBarItems, id)) unseen.push_back(id);
  }
  dice().shuffle(unseen);

  bar.clear();
  // Cut after the shuffle, so chance decides which dishes stay. A short menu leaves the last cells
  // empty.
  unseen.resize(std::min<std::size_t>(unseen.size(), kCells));
  for (const int dish : unseen) {
    bar[static_cast<int>(bar.size())] = {dish, size};
    showedBarItems.push_back(dish);
  }
  // Unlike GenarateTheShop(), this stores nothing itself.
  Restocked(TypeShop::Bar);
}

bool ShopGenerator::GetQuestStateForAlchemy(int id) {
  const auto isDone = [](int stage) {
    const QuestRuntime::Quest* quest = alchemyQuest(stage);
    return quest && quest->state() == QuestRuntime::QuestState::Successful;
  };
  // With quests 1 and 2 successful, stage 1 is false and stage 2 is true. The last stage has no
  // follower to ask about, and a quest that isn't in the journal counts as not done.
  return isDone(id) && (id >= kAlchemyStages || !isDone(id + 1));
}

std::optional<int> ShopGenerator::itemForAlchemist() {
  for (int stage = 1; stage <= kAlchemyStages; ++stage) {
    // Stages count from 1 and the table from 0, so stage 3 takes the third entry.
    if (GetQuestStateForAlchemy(stage)) return static_cast<int>(kAlchemistsNeeds[stage - 1]);
  }
  return std::nullopt;
}

void ShopGenerator::restockForAlchemist() {
  Stock& shop = stockOf(TypeShop::CreditShop);
  const auto putBack = [&shop](int cell, int id) {
    // Looks through the whole shelf, as the thing may lie in another cell. If it is missing, it
    // replaces whatever its own cell offers.
    if (std::ranges::any_of(shop, [id](const auto& entry) { return entry.second.ID == id; })) return;
    shop[cell] = {id, 1};
    SaveShopDataInPP(shop);
  };
  if (const auto needed = itemForAlchemist()) putBack(kAlchemistsCell, *needed);
  // At the first stage both may be put back, each into its own cell.
  if (GetQuestStateForAlchemy(1)) putBack(kPoisonCell, static_cast<int>(Trash_RatPoison));
}

}  // namespace _Game::Scripts::Shops
