/*
 * Checks from the content files and the item database that the player can come by what the game
 * asks for. Names are gathered from the raw content and turned into a set of things that can be
 * had, and recipes are then applied to that set over and over until nothing new comes out.
 * Whatever is still undone, out of reach or without a use makes a test fail, unless a list of
 * exceptions gives a reason. Only kinds are followed, never amounts, so a thing that can be had
 * once counts as had for good.
 */
#include "game/crafting/table/item_sources.h"

#include <functional>
#include <map>
#include <set>

#include "engine/content/content_value.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/core/names/tier.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/item_shape.h"
#include "game/ui/popups/tips_parts.h"
#include "tests/game_test.h"

namespace {

using Corvane::Inventory::Blueprint;
using Corvane::Inventory::ItemSource;

using ItemSourcesTest = GameTest;

std::string textsBelow(std::initializer_list<const char*> folders) {
  std::string all;
  for (const char* folder : folders) {
    for (const std::string& file : ContentStore::current().files(folder)) all += loadText(file).value();
  }
  return all;
}

TEST_F(ItemSourcesTest, NoHintSendsThePlayerToWhatIsNowhere) {
  const std::string places = textsBelow({"scenes", "templates/Spawns", "templates/Places"});
  const std::string holders = textsBelow({"templates/World", "templates/Enemies", "scenes"});
  for (const ItemSource& source : readTable<std::vector<ItemSource>>("inventory/sources")) {
    EXPECT_TRUE(localisation().find("Inventory/WhereToFind/" + source.name)) << source.name;
    // Only the opening quote is sought with a template, so "Rock" is also found in "Rock_2". A
    // loot table needs both quotes and has to match in full.
    for (const std::string& thing : source.templates) EXPECT_NE(places.find('"' + thing), std::string::npos) << thing;
    for (const std::string& table : source.loot) EXPECT_NE(holders.find('"' + table + '"'), std::string::npos) << table;
  }
}

using Had = std::set<const InventoryItemBase*>;
using Names = std::set<std::string>;

std::string nameOf(const InventoryItemBase& item) {
  return textOf(static_cast<ItemName>(item.ID()));
}

// Every name that stands below one of those members, in any file of the folder.
Names namesBelow(const std::string& folder, const Names& members, const Names& leftOut = {}) {
  // Once below a member, everything deeper counts too. Both the name and the text up to its first
  // space are kept, so "Resources_Wood 5" gives Resources_Wood. The set also holds words that are
  // no items, so it is good for looking up known names and not for counting. leftOut skips a
  // member with all that is below it, or a whole file.
  Names found;
  const std::function<void(const ContentValue&, bool)> visit = [&](const ContentValue& value, bool isBelow) {
    if (leftOut.contains(value.name)) return;
    if (isBelow) found.insert({value.name, value.text.substr(0, value.text.find(' '))});
    for (const ContentValue& entry : value.entries) visit(entry, isBelow || members.contains(entry.name));
  };
  for (const std::string& file : ContentStore::current().files(folder)) {
    if (!leftOut.contains(file)) visit(parseContent(loadText(file).value()).value, false);
  }
  return found;
}

// What a new survivor can come by without paying money.
class Island {
 public:
  Island() {
    Names notGiven{"loot/vendors/AlchemistWants.json", "loot/vendors/MedicWants.json"};  // these are asked for
    for (const std::string& forMoney : ContentStore::current().files("loot/subscriptions")) notGiven.insert(forMoney);
    gather("loot", {"DatabaseItem"}, notGiven);
    gather("LootGeneratorSettings", {"DatabaseItem"});
    gather("templates", {"pickupItem", "LootItem", "contents", "Items", "ItemSetting", "itemNameArray", "idCloths"});
    gather("scenes", {"contents"});
    gather("scripts", {"stash"});
    gather("quests", {"actions"}, {"conditions"});
    gather("story", {"items", "parcel", "plans"});
    gather("daily", {"free", "reward"});
    gather("seasons", {"free"});
    gather("store", {"item"}, {"pack"});
    // Comes after all the gathering, since it picks the items by the names in given_.
    for (const InventoryItemBase* item : ItemManager::database()->items) {
      if (item && (given_.contains(nameOf(*item)) || isInShops(*item))) had.insert(item);
    }
  }

  // Some recipes have to be found, or are taught by a quest.
  bool teaches(const Blueprint& recipe) const {
    // A recipe that need not be found is known to everybody. Otherwise content must give it by
    // name, or something in had must teach it. As had grows while makeAllOf works on it, a sheet
    // that was crafted teaches as well.
    if (!recipe.isFinding || given_.contains(recipe.Asset::name())) return true;
    return std::ranges::any_of(had, [&](const InventoryItemBase* item) {
      const auto* lesson = item->object().find<Framework::Inventory::LearnBlueprintByUsingItem>();
      return lesson && lesson->blueprint.get() == &recipe;
    });
  }

  Had had;

 private:
  static bool isInShops(const InventoryItemBase& item) {
    using enum ItemNameCategory;
    // The shop for caps counts only for these four kinds, and only up to the tier that the last
    // level reaches. For reputation and credits any kind will do.
    const bool isWare = item.IsOf(Weapons) || item.IsOf(Clothes) || item.IsOf(Heal) || item.IsOf(Resources);
    return item.ReputationCoins() > 0 || item.ProbabilityCreditShop() > 0 ||
           (isWare && item.ProbabilityCapShop() > 0 && item.CapCoins() > 0 &&
            Corvane::Inventory::tierOf(item) <= static_cast<int>(tierOfLevel(kLastLevel)));
  }

  void gather(const std::string& folder, const Names& members, const Names& leftOut = {}) {
    given_.merge(namesBelow(folder, members, leftOut));
  }

  static constexpr int kLastLevel = 50;
  Names given_;
};

TEST_F(ItemSourcesTest, NoQuestTeachesWhatStandsInTheListFromTheStart) {
  Names taught = namesBelow("story", {"plans"});
  // Without this check a renamed member would leave the set empty, and the test would pass without
  // looking at anything.
  ASSERT_FALSE(taught.empty());
  taught.merge(namesBelow("quests", {"craftingBlueprint"}));
  for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
    for (const Blueprint* recipe : category->blueprints)
      EXPECT_TRUE(recipe->isFinding || !taught.contains(recipe->Asset::name())) << recipe->Asset::name();
  }
}

// What stays undone, and for want of what.
using Undone = std::map<std::string, Names>;
using Categories = std::set<BlueprintCategory>;

const Categories kByHand{BlueprintCategory::Weapons,   BlueprintCategory::Clothes,      BlueprintCategory::Food,
                         BlueprintCategory::Resources, BlueprintCategory::Heal,         BlueprintCategory::Furniture,
                         BlueprintCategory::Building,  BlueprintCategory::HomeFurniture};

// Makes whatever can be made of it, on the benches that can be had by then.
Undone makeAllOf(Had& had, Categories usable, const std::function<bool(const Blueprint&)>& isKnown) {
  Undone undone;
  for (size_t before = 0; std::exchange(before, had.size()) != had.size();) {
    undone.clear();
    for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
      for (const Blueprint* recipe : category->blueprints) {
        Names lacking;
        if (!usable.contains(static_cast<BlueprintCategory>(category->ID))) lacking.insert("a bench");
        if (!isKnown(*recipe)) lacking.insert("a teacher");
        for (const auto& row : recipe->requiredItems) {
          if (!had.contains(row.item)) lacking.insert(nameOf(*row.item));
        }
        if (!lacking.empty()) {
          undone[recipe->Asset::name()] = lacking;
        } else if (!recipe->resultItems.empty()) {
          // A recipe without a result counts as done and adds nothing, and productOf is not asked
          // about it.
          const InventoryItemBase& product = Corvane::Inventory::productOf(*recipe);
          had.insert(&product);
          // Whoever can make a bench can use it from then on, so its category opens for the
          // recipes that follow.
          const auto* bench = ItemShape::isGiven(product) ? ItemShape::of(product).find<CraftingLayout>() : nullptr;
          if (bench) usable.insert(static_cast<BlueprintCategory>(bench->craftingCategory()->ID));
        }
      }
    }
  }
  return undone;
}

TEST_F(ItemSourcesTest, AllThatRecipesNeedCanBeFoundOrMade) {
  const auto& database = *ItemManager::database();
  Had had;
  for (const InventoryItemBase* item : database.items) {
    if (item && !Corvane::Inventory::sourcesOf(*item).empty()) had.insert(item);
  }
  Undone undone = makeAllOf(had, kByHand, [](const Blueprint&) { return true; });
  // Recipes whose bench cannot be made are not judged here, even if they lack other things too.
  // The words must stay the same as those that makeAllOf inserts.
  std::erase_if(undone, [](const auto& entry) { return entry.second.contains("a bench"); });
  EXPECT_EQ(undone, Undone());

  // The rare parts of the big repairs lie in certain places, which their tips name.
  const auto* tips = loadAsset<TipsPartsConfig>("tips/parts");
  // The category is picked by its number, so the list in the database has to be in the order of
  // BlueprintCategory.
  for (const Blueprint* repair :
       database.craftingCategories[static_cast<size_t>(BlueprintCategory::Repair)]->blueprints) {
    for (const auto& [part, amount] : repair->requiredItems) {
      const bool isPlaced =
          std::ranges::count(tips->LocationOfItemsList, "Item_" + toText(part->ID()), &TipsFindParts::ItemID);
      EXPECT_TRUE(had.contains(part) || isPlaced) << part->name();
    }
  }
}

bool isGoodForSomething(const InventoryItemBase& item) {
  using enum ItemNameCategory;
  // typeid looks at the real type behind the reference, so an item of a derived class counts as
  // useful by its class alone. The search through the recipes comes last, for what has no other
  // use.
  if (typeid(item) != typeid(InventoryItemBase) || item.isRepairKit() || item.Coins() > 0) return true;
  if (item.IsOf(Furniture) || item.IsOf(Building) || item.IsOf(FurnitureCompleted)) return true;
  for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
    for (const Blueprint* recipe : category->blueprints) {
      if (std::ranges::count(recipe->requiredItems, &item, [](const auto& row) { return row.item.get(); })) return true;
    }
  }
  return false;
}

// By a part of their names, and why.
using Exceptions = std::map<std::string, const char*>;

const Exceptions kNeverHeld{{"Blueprint", "what a quest teaches, or everybody knows, needs no sheet"},
                            {"Mechanism_", "mechanisms take timber, rope and iron as they are"},
                            {"Completed_", "built where it stands"},
                            {"Roof", "walls bring their roof"},
                            {"Resources_ATV", "the wreck has kept its frame and its seat"},
                            {"MinedResources_", "twins of sandstone, wood and water"},
                            {"Resources_Grenade", "only the brew and the EMP grenade are thrown"},
                            {"Resources_SmokeGrenade", "the same"},
                            {"Resources_MolotovCocktail", "the same"},
                            {"Modifiers_ToolKit", "the table for modifications has its own"},
                            {"Trash_BPS1StickersPremium", "for money"},
                            {"Trash_BPS2Stickers", "there is one set of stickers"},
                            {"Trash_MaraudersCoordinatesPurchase", "for money"},
                            {"Resources_Subscription", "for money"},
                            {"Trash_MaraudersNote", "made of its two halves"},
                            {"Resources_BattlePassToken", "seasons count points"},
                            {"Resources_ArenaCredit", "counted, and never carried"},
                            {"Resources_ArenaTicket", "the arena's gate goes by a quest"},
                            {"Resources_EventKey", "no such door"},
                            {"Resources_IslandKey", "no such door"}};
const Exceptions kTakenByTheGame{{"Resources_XpBoosters", "added to the days of double experience"},
                                 {"Resources_SubscriptionWeekly", "begins when it is given"},
                                 {"Trash_BPS1StickersFree", "opens stickers when it is given"},
                                 {"Resources_DevilsBrew", "thrown at the drowned king"},
                                 {"Resources_FlaskofDubiousLiquid", "for the alchemist"},
                                 {"Resources_TemperedGlassBottle", "for the alchemist"},
                                 {"Resources_KeyCard", "for the freighter's door"}};

// Those that no exception is for. One that is for none is out of date.
Names unexplained(Names names, const Exceptions& exceptions) {
  // Exceptions are taken in the order of the map and erase what they match, anywhere in the name.
  // A name that fits two of them counts only for the first, and the second fails if it finds no
  // other.
  for (const auto& [part, reason] : exceptions) {
    const auto isMeant = [&](const std::string& name) { return name.find(part) != name.npos; };
    EXPECT_GT(std::erase_if(names, isMeant), 0u) << part << ": " << reason;
  }
  return names;
}

TEST_F(ItemSourcesTest, EverythingCanBeHadAndIsGoodForSomething) {
  using enum BlueprintCategory;
  Island island;
  Categories usable = kByHand;
  // These categories are taken as usable from the start, without a bench that has to be made. For
  // all others makeAllOf must come upon the bench itself, or their recipes stay undone.
  usable.insert({SpecialBlueprint, WeaponUnique, Trader, Quest, Repair, Mechanism, FishingSpider});
  EXPECT_EQ(makeAllOf(island.had, usable, [&](const Blueprint& recipe) { return island.teaches(recipe); }), Undone());

  Names outOfReach, idle;
  for (const InventoryItemBase* item : ItemManager::database()->items) {
    if (!item) continue;
    if (!island.had.contains(item)) {
      outOfReach.insert(nameOf(*item));
    } else if (!isGoodForSomething(*item)) {
      idle.insert(nameOf(*item));
    }
  }
  const Names keys = namesBelow("", {"accessKey"});
  // An item that some content names below an accessKey serves as a key and so is not idle.
  std::erase_if(idle, [&](const std::string& name) { return keys.contains(name); });
  EXPECT_EQ(unexplained(outOfReach, kNeverHeld), Names());
  EXPECT_EQ(unexplained(idle, kTakenByTheGame), Names());
}

}  // namespace
