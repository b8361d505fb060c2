// Blows and raids, rubble, and repairs.

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/built_contents.h"
#include "game/building/model/raider_attack.h"
#include "game/building/stock.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store_mail_box.h"
#include "quest_runtime/messages.h"

namespace {

// Durability is what this code works on: blows, raids and DamageBuildings lower it, and repairs
// raise it. A single blow acts on one thing at once and leaves the saving for later, while paid
// repairs and the bulk methods save the whole collection themselves. ReDrawBuiltItems then brings
// the scene in line with the model, so it has to come after the durability is changed.
// RemoveDestroyedObject ends the life of a ruin by turning it into salvage for the bag or the
// mailbox.
constexpr int kLeastSalvage = 20, kMostSalvage = 79;  // percent
constexpr float kSmashedBelow = 0.2f;

constexpr StoredValue<bool> kIsRaiderAttackPassed{"isRaiderAttackPassed"};

// What it was made of, and what lay in it.
Dictionary<int, int> remainsOf(const BuildingItemGameObject& built) {
  const auto& blueprint = *built.buildingItem->BuildingInventoryItem();
  const bool isWall = blueprint.constructionType == BuildingAssistant::Blueprint::ConstructionTypes::Construction;
  Dictionary<int, int> remains;
  for (const auto& row : blueprint.requiredItems) {
    // A wall gives back even single parts, other things only parts they needed two or more of: one
    // gear and five planks leave just the planks. The sum matters, since the same item may come
    // again in a later row or among the contents.
    if (isWall || row.amount >= 2) remains[static_cast<int>(row.item->ID())] += static_cast<int>(row.amount);
  }
  for (const auto& [item, amount] : BuiltContents(*built.buildingItemGO).things())
    remains[static_cast<int>(item->ID())] += static_cast<int>(amount);
  return remains;
}

// Works on its own copy of the list, so the base itself loses nothing.
BuildingItems ruinable(const BuildingModel& base) {
  BuildingItems items = base.GetAllBuildingItems();
  std::erase_if(items, [](const auto& item) { return !item->canBeRuined(); });
  return items;
}

// The chances are passed in order of level, from the first to the fifth.
RaiderAttack attackOn(const BuildingAssistant& base) {
  return {*base.BuildingDataModel,
          {base.raDamageL1Chances, base.raDamageL2Chances, base.raDamageL3Chances, base.raDamageL4Chances,
           base.raDamageL5Chances}};
}

void payInGold(const RepairOffer& offer, int points) {
  GameManager& game = *GameManager::Instance;
  // No more is taken than the player has, so gold cannot fall below zero: an offer of 120 with
  // 90.5 in hand costs 90.5, and the statistics get 90.
  const float price = std::min(static_cast<float>(offer.requiredGold), game.gold());
  game.SaveGold(game.gold() - price);
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::Instance->RepairBuildingWithGold(
      offer.items.front()->blueprintName, static_cast<int>(offer.items.size()), points, towardZero(price));
  GameAnaliticsManager::count(GameAnaliticsManager::gold_spent, towardZero(price));
}

void payInResources(const RepairOffer& offer, int points) {
  for (const auto& [item, amount] : offer.requiredResources) {
    // Fractions are paid as whole pieces, so 2.1 planks cost 3.
    Stock::inBag().take(item->ID(), static_cast<uint32_t>(roundedUp(amount)));
  }
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::Instance->RepairBuildingWithResources(offer.items.front()->blueprintName,
                                                              static_cast<int>(offer.items.size()), points);
}

}  // namespace

void BuildingAssistant::BringDamageBuilding(BuildingItem& buildingItem, float damage) {
  // Noted before the blow, so that only the blow that ruins the thing plays the collapse. Later
  // blows on the ruin lower the durability and stop at the check below.
  const bool wasWhole = !buildingItem.isRuined();
  buildingItem.SetDurability(buildingItem.Durability() - damage);
  // A horde strikes many times a second, so blows wait for the next save.
  needExternalSave = true;

  const Built record = wasWhole && buildingItem.isRuined() ? recordOf(buildingItem) : nullptr;
  if (!record) return;
  setUsable(record, false);
  record->buildingItemGO->findBelow<BuildingItemController>()->PlayDesoroyingAnim();
  raiseDust(record->buildingItemGO->position(), removeSound);
  UpdateNavMesh();
}

void BuildingAssistant::RemoveDestroyedObject(const BuildingItem& buildingItem) {
  // The record is still whole here. Its contents have to be counted before the removal at the end
  // destroys them.
  const Built record = recordOf(buildingItem);
  if (!record) return;
  for (const auto& [id, amount] : remainsOf(*record)) {
    // What a quest needs is always left whole, or the story would end here.
    const bool isWhole = ItemManager::database()->item(int64_t{id})->isUniqueQuestItem;
    // The share is drawn anew for each item, and halves go to the even number: 45 percent of 10 is
    // 4.5 and leaves 4, while 55 percent is 5.5 and leaves 6. Of a single piece nothing may be
    // left.
    int left = isWhole ? amount : halfToEven(dice().whole(kLeastSalvage, kMostSalvage) * amount / 100.0);
    while (left > 0 && InventoryManager::AddItem(static_cast<ItemName>(id))) --left;
    // What the bag did not take goes to the mailbox, which is found even while it is inactive.
    auto* mail = left > 0 ? findFirst<StoreMailBox>(Inactive::Include) : nullptr;
    if (mail) mail->NewMailItem(id, left, true, {});
  }
  RemoveBuildingItemGameObject(record, true);
}

bool BuildingAssistant::RepairBuiltItems(const RepairOffer& offer, RepairOffer::PriceType priceType) {
  // The points are worked out once, before anything is paid, and used for raising, paying and
  // counting alike. No points or no items means no repair, and the code below needs at least one
  // item, since it names the repair after the first.
  const int points = offer.points(priceType);
  if (points <= 0 || offer.items.empty()) return false;
  offer.raiseBy(points);
  BuildingDataModel->SaveCollection();
  priceType == RepairOffer::PriceType::Gold ? payInGold(offer, points) : payInResources(offer, points);
  SavedGame::askForSave();

  QuestRuntime::sendComposite(this, QuestMessages::kRepaired + offer.items.front()->blueprintName);
  ReDrawBuiltItems(offer.items);
  return true;
}

BuildingItems BuildingAssistant::RunRaiderAttack() {
  logInfo("Run raider attack");
  RaiderAttack attack = attackOn(*this);
  // The walls are drawn first, then broken, and only what breakDown returns is drawn anew.
  // exposedFurniture is asked of the same attack afterwards, when the walls are down.
  ReDrawBuiltItems(attack.breakDown(attack.drawFallenWalls()));
  SetIsRaiderAttackPassed(false);
  return attack.exposedFurniture();
}

// Makes the draw without breakDown, so no wall falls and the result is dropped.
void BuildingAssistant::TestRaiderAttack() const {
  attackOn(*this).drawFallenWalls();
}

bool BuildingAssistant::IsRaiderAttackPassed() {
  return kIsRaiderAttackPassed.get();
}

void BuildingAssistant::SetIsRaiderAttackPassed(bool passed) {
  kIsRaiderAttackPassed.set(passed);
}

void BuildingAssistant::SetMaxDurabilityForAllBuiltItems() {
  for (const auto& item : BuildingDataModel->GetAllBuildingItems()) {
    // An item whose blueprint cannot be found has no maximum to go by and keeps its durability.
    if (const Blueprint* blueprint = item->BuildingInventoryItem()) item->SetDurability(blueprint->maxDurability);
  }
  BuildingDataModel->SaveCollection();
}

void BuildingAssistant::RepairBuildings() {
  SetMaxDurabilityForAllBuiltItems();
  // Everything was raised above, but only things that can be ruined are drawn anew.
  ReDrawBuiltItems(ruinable(*BuildingDataModel));
}

void BuildingAssistant::DamageBuildings() {
  const BuildingItems items = ruinable(*BuildingDataModel);
  for (const auto& item : items) {
    const float share = dice().part();
    // A draw of 0.15 is below the limit and sets the durability to 0; a draw of 0.5 leaves 100 of
    // 200.
    item->SetDurability(share < kSmashedBelow ? 0 : share * item->BuildingInventoryItem()->maxDurability);
  }
  BuildingDataModel->SaveCollection();
  ReDrawBuiltItems(items);
}

void BuildingAssistant::ResetBuildingData() {
  logInfo("Forced cleaning of buildings");
  // The selection and the thing in hand go first, since they refer to things that vanish with the
  // collection.
  HideSelectedIndicator();
  ResetCurrentBuildingItem();
  BuildingDataModel->ClearCollection();
  DrawBuiltItems();
  UpdateNavMesh();
}
