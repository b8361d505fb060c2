/*
 * Hands the player what he would otherwise have to work or wait for: items, stats, buildings,
 * mail, time and the answers of the billing service. The steps reach into the game's managers
 * directly instead of tapping through its widgets, though build() does open the building window.
 * Most of them then let a frame or more pass, so that the game can take up the change; store() and
 * billing() let none pass, and leave that to a later step.
 */
#include <stdexcept>

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "player/tour/billing_stand_in.h"
#include "player/tour/lookup.h"
#include "player/tour/tour.h"

namespace {

constexpr double kLeavingBuildingMode = 0.5;

}  // namespace

void Tour::give(const Words& words) {
  const auto name = parseEnum<ItemName>(word(words, 1, "an item"));
  // An item is given by its name or else by its number. Where they are left out, the amount is 1
  // and the wear 0.
  const int id = name ? static_cast<int>(*name) : static_cast<int>(number(words, 1, "an item"));
  const auto amount = static_cast<uint32_t>(words.size() > 2 ? number(words, 2, "an amount") : 1);
  const int wear = words.size() > 3 ? static_cast<int>(number(words, 3, "its wear")) : 0;
  auto* item = ItemRecord{.ID = id, .amount = amount, .durability = wear}.create();
  InventoryManager::Items stored;
  if (!item || !InventoryManager::AddItem(item, &stored)) throw std::runtime_error("it was not taken");
  // For "wear", the first of the items that AddItem() reported in stored is used at once.
  if (words[0] == "wear") stored.at(0)->Use();
  pass(kFrame);
}

void Tour::put(const Words& words) {
  Object& moved = objectNamed(word(words, 1, "who is moved"));
  const bool isAt = word(words, 2, "\"at\" or \"near\"") == "at";
  // "at" puts the object at height 0; "near" takes the thing's own height and goes back along z:
  // with the thing at z 10 and a distance of 2 metres, z becomes 8.
  const Vector3 place =
      isAt
          ? Vector3(static_cast<float>(number(words, 3, "x and z")), 0, static_cast<float>(number(words, 4, "x and z")))
          : objectNamed(word(words, 3, "a thing")).position() +
                Vector3(0, 0, -static_cast<float>(words.size() > 4 ? number(words, 4, "metres") : 1));
  moved.setPosition(place);
  if (auto* agent = moved.find<Agent>(); agent && agent->isRunning()) agent->warp(place);
  pass(kFrame);
}

void Tour::stat(const Words& words) {
  // The tour leaves out the prefix: "Health" asks for "statHealth".
  const std::string entry = "stat" + word(words, 1, "a stat");
  const KnownStat known{entry};
  if (!known.live()) throw std::runtime_error("the survivor has no such stat");
  known.set(static_cast<float>(number(words, 2, "a value")), true);
  pass(kFrame);
}

void Tour::earn(const Words& words) {
  GameManager::Instance->AddExperience(static_cast<int>(number(words, 1, "experience")));
  pass(kFrame);
}

void Tour::spawn(const Words& words) {
  Object* stored = loadTemplate(word(words, 1, "a template"));
  if (!stored) throw std::runtime_error("there is no such template");
  const Vector3 away(static_cast<float>(number(words, 2, "x and z")), 0,
                     static_cast<float>(number(words, 3, "x and z")));
  // x and z are counted from the hero, whose height is kept. The copy gets the name of its
  // template, by which later steps can find it.
  instantiate(*stored, objectNamed("Hero").position() + away, Rotation()).setName(stored->name());
  pass(kFrame);
}

void Tour::build(const Words& words) {
  BuildingAssistant* base = BuildingAssistant::Instance;
  auto* plan = InventoryManager::GetBuildingBlueprint(word(words, 1, "a blueprint"));
  if (!base || !plan) throw std::runtime_error("there is no base, or no such blueprint");
  const Cell anchor(static_cast<int>(number(words, 2, "a cell")), static_cast<int>(number(words, 3, "a cell")));
  // Takes the steps of building in their order: the tab, the item, the cell, and then the placing.
  // whyNotPlace() is asked once the cell is set and before anything is placed, and its reason
  // fails the step.
  const auto place = [&](BuildingAssistant::Blueprint& blueprint, const Cell& cell) {
    const BuildingType type = buildingTypeOf(blueprint);
    InventoryManager::RemoveItemsThenAdd(
        type == BuildingType::Building ? blueprint.requiredItems : blueprint.resultItems, {});
    base->openTab(type);
    base->SetCurrentBuildingItem(blueprint, false, BuildingAssistant::BuildingModes::Create);
    base->InitCell(cell, false, false);
    if (const auto reason = base->whyNotPlace()) throw std::runtime_error("it was refused: " + *reason);
    base->PlaceBuildingItem();
    base->ResetCurrentBuildingItem();
  };

  BuildingUIController::OpenBuildingWnd(true, buildingTypeOf(*plan));
  const Footprint cells = footprintOf(*plan, anchor);
  const bool needsFloor = plan->needConstructionType == BuildingAssistant::Blueprint::ConstructionTypes::Floor;
  // Floor is laid first in each cell of the footprint that lacks it, since the plan needs it
  // there. With i from 4 to 5 and j at 7, the cells 4, 7 and 5, 7 are looked at. IsFloorInCell()
  // is given j before i, while Cell takes i before j.
  for (int i = cells.firstI; needsFloor && i <= cells.lastI; ++i) {
    for (int j = cells.firstJ; j <= cells.lastJ; ++j) {
      if (!base->BuildingDataModel->IsFloorInCell(j, i))
        place(*InventoryManager::GetBuildingBlueprint("Floor"), {i, j});
    }
  }
  place(*plan, anchor);
  BuildingUIController::HideBuildingMode();
  pass(kLeavingBuildingMode);
}

void Tour::mail(const Words& words) {
  const auto item = parseEnum<ItemName>(word(words, 1, "an item"));
  if (!item) throw std::runtime_error("there is no such item");
  Store::Instance->mailBoxData->NewMailItem(static_cast<int>(*item), static_cast<int>(number(words, 2, "an amount")));
  pass(kFrame);
}

void Tour::store(const Words& words) {
  const std::string &key = word(words, 1, "a key"), &value = word(words, 2, "a value");
  // The whole number is tried first, because "5" would read as a float as well; what is neither is
  // kept as text.
  if (const auto whole = fromText<int>(value)) return PlayerPrefsExtend::SetInt(key, *whole);
  if (const auto broken = fromText<float>(value)) return PlayerPrefsExtend::SetFloat(key, *broken);
  PlayerPrefsExtend::SetString(key, value);
}

void Tour::billing(const Words& words) {
  const auto answer = parseEnum<BillingStandIn::Answer>(word(words, 1, "an answer"));
  if (!answer) throw std::runtime_error("a store confirms, refuses or is late");
  if (!dynamic_cast<BillingStandIn*>(services().billing.get())) services().billing = std::make_shared<BillingStandIn>();
  static_cast<BillingStandIn&>(*services().billing).answer = *answer;
}

void Tour::later(const Words& words) {
  time().setWall(time().wall() + std::chrono::seconds(static_cast<int64_t>(number(words, 1, "seconds"))));
  pass(kFrame);
}

void Tour::hour(const Words& words) {
  // The day is handed over as a part from 0 to 1, so that hour 18 becomes 0.75.
  GameManager::Instance->SetCurrentTimeOfDay(static_cast<float>(number(words, 1, "an hour") / 24));
  pass(2 * kFrame);
}
