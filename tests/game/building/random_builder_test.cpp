/*
 * Drives the base through random deeds and compares it after each one with books kept apart from
 * the game. A step draws one deed, and the deed changes the books only once the base has shown
 * that it was carried out. The audit then holds the books against the stock, the data model and
 * the objects in the scene. A refused deed is thus tested too: it must leave everything as it was.
 */
#include <map>
#include <set>

#include "tests/game/building/base_test.h"
#include "tests/long_run.h"

namespace {

using Blueprint = BuildingAssistant::Blueprint;

// Builds, moves, improves and takes back at random, and keeps his own books: what he should own, and what should stand.
class RandomBuilder : public BaseTest {
 protected:
  // One draw picks the deed by bands: 20 builds, 41 leaves building mode, 50 moves, 60 turns, 70
  // improves, 80 takes away, and from 93 on a box may be filled. Deeds from 43 upwards need a
  // standing piece, so they end early on an empty lot.
  void step() {
    const int deed = chance.below(0, 100);
    if (deed < 40) return buildSomething();
    if (deed < 42) return BuildingUIController::HideBuildingMode();
    if (deed < 43) return playAgain();
    if (base->buildedItemsGO.empty()) return;

    // Held by value, because the deeds below may change the list while this piece is still being
    // read.
    const auto built = chance.pick(base->buildedItemsGO);
    Blueprint& plan = *built->buildingItem->BuildingInventoryItem();
    select(built);
    if (deed < 58) return move();
    if (deed < 63) return base->RotateCurrentBuildingItemGameObject();
    if (deed < 75) return improve(built, plan);
    if (deed < 93) return takeAway(built, plan);
    // The wood is added to the books although it lies in a box, so the stock used for building has
    // to count what boxes hold.
    if (plan.isBox && boxOf(built).items().size() < 8 && chance.happens(0.3f)) {
      put(boxOf(built), Resources_Wood, 7);
      books[static_cast<uint32_t>(Resources_Wood)] += 7;
    }
  }

  Cell somewhere() { return {chance.whole(1, 7), chance.whole(1, 7), chance.pick(membersOf<Cell::Positions>())}; }

  void book(const BuildingModel::Rows& rows, int sign) {
    for (const auto& row : rows) books[row.item->ID()] += sign * static_cast<int>(row.amount);
  }

  // Mostly he gets what he lacks, as far as his bag takes it.
  void supply(const BuildingModel::Rows& rows) {
    // One time in ten he goes without, so that refusals for want of material come up as well.
    if (Stock::forBuilding().has(rows) || chance.happens(0.1f)) return;
    // When the bag is too full it is emptied. The stacks have to be booked out before the removal,
    // while they can still be read.
    if (!Inventory::CanAddItems(rows)) {
      for (const auto& item : Inventory::GetItemInventory())
        books[item->ID()] -= static_cast<int>(item->currentStackSize);
      Inventory::RemoveAllItemsInventory(false);
    }
    if (Inventory::RemoveItemsThenAdd(rows, {})) book(rows, 1);
  }

  void buildSomething() {
    static const std::vector<const char*> kNames{"Floor", "Floor",   "Floor",  "Wall",   "Wall",
                                                 "Door",  "Window",  "Ladder", "Fence",  "Box",
                                                 "Box",   "Bonfire", "Garden", "Smithy", "Small Star Carpet",
                                                 "Stakes"};
    const char* name = chance.pick(kNames);
    const Blueprint& plan = blueprint(name);
    // A building is paid for with its materials, any other piece with the ready item that its
    // blueprint yields.
    const auto& price = buildingTypeOf(plan) == BuildingType::Building ? plan.requiredItems : plan.resultItems;
    supply(price);
    takeInHand(name, somewhere());
    // Mostly the piece in hand is shifted to a second random cell before it is placed, and placing
    // may be refused at either.
    if (chance.happens(0.7f)) base->InitCell(somewhere(), true, chance.happens(0.5f));
    if (chance.happens(0.2f)) base->RotateInventoryItem();
    if (!base->PlaceBuildingItem()) return;
    book(price, -1);
    ++standing[name];
  }

  // Some moves are never ended.
  void move() {
    // Moving costs nothing and changes no count, so nothing is booked here, whether the move is
    // ended or left hanging.
    base->MoveCurrentBuildingItemGameObject();
    if (!base->currentBlueprint) return;
    base->InitCell(somewhere(), false, false);
    if (chance.happens(0.8f)) base->PlaceBuildingItem();
  }

  void improve(const BuildingAssistant::Built& built, const Blueprint& plan) {
    const Blueprint* next = BuildingModel::GetNextLevelBuildingBleprint(plan);
    if (!next) return;
    const auto price = BuildingModel::priceOfImproving(plan, *next);
    supply(price);
    if (!base->ImproveBuildingItemGameObject(built)) return;
    book(price, -1);
    // The piece stays but goes by another name from now on, so one is taken from the old name and
    // added to the new.
    --standing[plan.name()];
    ++standing[next->name()];
  }

  void takeAway(const BuildingAssistant::Built& built, const Blueprint& plan) {
    const bool isFurniture = buildingTypeOf(plan) == BuildingType::Furniture;
    isFurniture ? base->PutBackInInventoryCurrentBuildingItemGameObject() : base->RemoveCurrentBuildingItemGameObject();
    // An object that is still there means the base refused, and the books stay untouched.
    // Furniture comes back as an item; a building that is taken down gives nothing back.
    if (built->buildingItemGO) return;
    --standing[plan.name()];
    if (isFurniture) book(plan.resultItems, 1);
  }

  // Compares the amounts first, then the pieces. Only items that have been booked at some time are
  // looked up in the stock.
  void audit() {
    const Stock stock = Stock::forBuilding();
    for (const auto& [id, amount] : books) ASSERT_EQ(static_cast<int>(stock.count(id)), amount) << textOf(ItemName(id));

    // Counts down from what should stand, so each name must end at exactly 0. With 3 floors in the
    // books and 4 in the model, Floor ends at -1 and fails, as a missing one would with 1.
    std::map<std::string, int> missing = standing;
    std::set<std::string> places, boxNames;
    for (const auto& item : model().GetAllBuildingItems()) {
      --missing[item->blueprintName];
      ASSERT_TRUE(places.insert(item->Key()).second) << item->Key();
      ASSERT_TRUE(!item->BuildingInventoryItem()->isBox || boxNames.insert(item->uniqueName).second)
          << item->uniqueName;
    }
    for (const auto& [name, count] : missing) ASSERT_EQ(count, 0) << name;
    ASSERT_EQ(base->buildedItemsGO.size(), places.size());
    // A piece being placed has an object of its own in the container but is not yet in the model,
    // hence the one extra.
    ASSERT_EQ(base->buildingsCont->children().size(), places.size() + (base->preparedBuildingItemGO ? 1 : 0));
  }

  Random chance{seedOr(17)};
  std::map<uint32_t, int> books;
  std::map<std::string, int> standing;
};

TEST_F(RandomBuilder, EveryItemIsAccountedFor) {
  for (int done = 0; done < shortOrLong(700, 10'000); ++done) {
    step();
    // Half the time no frame passes, so deeds also follow each other directly.
    if (chance.happens(0.5f)) frame();
    ASSERT_NO_FATAL_FAILURE(audit()) << "after step " << done;
  }
  // A run in which nearly everything was refused would balance too, so a fair number of pieces
  // must stand at the end.
  EXPECT_GT(base->GetAllBuldingsCount(), 20);
}

}  // namespace
