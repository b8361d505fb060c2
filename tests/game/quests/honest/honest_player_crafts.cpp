/*
 * Turns a wish for items or furniture into gathering, crafting and building. `obtainToo` is the
 * engine: it has `addTo` draw up a plan from what `owned` counts, carries out one step of it
 * through `gather` or `carryOut`, and plans afresh until nothing is missing, when `fetch` brings
 * the things into the bag. Steps call back into it, since a tool or a missing bench has to be
 * obtained too. `needed_` and `making_` tell `makeRoom` what to spare meanwhile, and `atHome_`
 * remembers the box at home while he is away.
 */
#include "game/building/building_assistant.h"
#include "game/building/stock.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/saving/game_saver.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_settings.h"
#include "game/locations/location_spawn_settings.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/pick_up_object.h"
#include "tests/game/quests/honest/story_player.h"

using enum ItemName;

namespace {

// The cells of the home on which he sets things up, in this order.
constexpr std::pair<int, int> kSpots[] = {{14, 15}, {9, 14},  {17, 14}, {11, 14}, {9, 11},
                                          {11, 11}, {17, 11}, {9, 8},   {12, 8},  {15, 8}};
// Ends the recursion of `addTo` even if recipes lead back to one another; anything deeper counts
// as lacking.
constexpr int kDeepestRecipe = 8;
constexpr int kPlenty = 20;  // of food or medicine; what goes beyond is only a burden

ItemName nameOf(const InventoryItemBase& item) {
  return static_cast<ItemName>(item.ID());
}

bool yields(const InteractionObject& thing, ItemName resource) {
  const auto is = [&](const auto& item) { return item && item->Is(resource); };
  if (const auto* struck = dynamic_cast<const StruckResource*>(&thing)) return is(struck->LootItem);
  if (const auto* bush = dynamic_cast<const BushObject*>(&thing)) return is(bush->pickupItem);
  const auto* loose = dynamic_cast<const PickUpObject*>(&thing);
  return loose && is(loose->PickUpItems.front().pickupItem);
}

// Where a lesson says, by turns if it names several, or else in the easiest place whose table has it. Empty for what
// grows nowhere.
std::string placeOf(ItemName resource, size_t turn = 0) {
  // `turn` goes round the places of the lesson: with two of them, turn 3 gives the second (3 % 2 =
  // 1). A place that he may not go to is replaced by the first one named.
  if (const auto* told = Lessons::about("found " + textOf(resource))) {
    const std::string& place = told->at(turn % told->size());
    return HonestPlayer::fileOf(StoryPlayer::mayGoTo(place) ? place : told->front());
  }
  const auto isIt = [&](const SpawnSetting& kind) {
    const auto* thing = kind.prefab ? kind.prefab->findBelow<InteractionObject>(Inactive::Include) : nullptr;
    return thing && yields(*thing, resource);
  };
  const SettingLocation* best = nullptr;
  for (const SettingLocation& place : GlobalSettingsLocations::Instance->locationsAfterMoving) {
    if (place.minLVL > GameManager::Instance->LVL() || (best && place.minLVL >= best->minLVL)) continue;
    const LocationSpawnSettings* table = place.GetActualSpawnSettings();
    if (table && std::ranges::any_of(table->settingsResources, isIt)) best = &place;
  }
  return best ? HonestPlayer::fileOf(textOf(best->nameScene)) : "";
}

}  // namespace

int HonestPlayer::carried(ItemName item) {
  return static_cast<int>(Inventory::GetItemCount(item, false));
}

BoxTrigger& HonestPlayer::homeBox() {
  return *findObject("HomeBox")->find<BoxTrigger>();
}

// A ruin doesn't count, so a wrecked bench is taken for one yet to be built. Null if none stands.
const BuildingItem* HonestPlayer::built(ItemName furniture) {
  for (const auto& piece : GameManager::Instance->BuildingDataModel->GetAllBuildingItems()) {
    if (Corvane::Inventory::productOf(*piece->BuildingInventoryItem()).Is(furniture) && !piece->isRuined())
      return piece.get();
  }
  return nullptr;
}

int HonestPlayer::owned(ItemName item) {
  if (here() == "Home") {
    atHome_.clear();
    for (const auto& lying : homeBox().items()) {
      if (lying) atHome_[nameOf(*lying)] += static_cast<int>(lying->currentStackSize);
    }
  }
  int all = carried(item) + atHome_[item];
  for (const auto& mail : GameSaver::storeSaver->GetMails())
    all += mail->idItem == static_cast<int>(item) ? mail->count : 0;
  for (const auto& worn : Inventory::GetAllCurrentEquippableItemsInventory())
    all += worn && worn->Is(item) && !worn->IsBroken();
  return all;
}

// At a bench that stands, or by hand, or else at one that he has yet to build.
std::optional<HonestPlayer::Job> HonestPlayer::recipeFor(ItemName item) {
  std::optional<Job> best;
  const auto rank = [](const Job& job) { return job.bench == ItemName{} ? 1 : stands(job.bench) ? 0 : 2; };
  // Relies on the order of `BlueprintCategory`: everything up to `Furniture` is made by hand and
  // must be learned, everything after it up to `Stove` belongs to a bench named `Furniture_` plus
  // the category, and is skipped if there is no such item name.
  for (int kind = 0; kind <= static_cast<int>(BlueprintCategory::Stove); ++kind) {
    const bool isByHand = kind <= static_cast<int>(BlueprintCategory::Furniture);
    const auto bench = parseEnum<ItemName>("Furniture_" + textOf(BlueprintCategory{kind}));
    Blueprint* blueprint = Corvane::Inventory::blueprintMaking(kind, static_cast<int>(item));
    if (!blueprint || (isByHand ? !blueprint->playerLearnedBlueprint : !bench)) continue;
    const Job job{blueprint, isByHand ? ItemName{} : *bench, 1};
    if (!best || rank(job) < rank(*best)) best = job;
  }
  return best;
}

// Plans without carrying anything out: it can be done if each thing still lacking has a place
// where it is found.
bool HonestPlayer::canObtain(ItemName item, int amount) {
  Plan plan;
  addTo(plan, item, amount);
  return std::ranges::none_of(plan.lacking, [](const auto& lack) { return placeOf(lack.first).empty(); });
}

void HonestPlayer::make(ItemName item) {
  const std::optional<Job> job = recipeFor(item);
  if (!job) throw std::runtime_error("he knows no way to make " + textOf(item));
  // Asks for the parts, not for the item, because one that he already owns would satisfy `obtain`
  // at once.
  Things parts;
  for (const auto& [part, amount] : job->blueprint->requiredItems) parts[nameOf(*part)] = static_cast<int>(amount);
  obtain(parts);
  carryOut(*job);
}

void HonestPlayer::carryOut(const Job& job) {
  note("makes " + job.blueprint->name());
  // Lets `makeRoom` spare the parts. An exception skips the reset below, which is why `obtain`
  // clears it again.
  making_ = job.blueprint;
  job.bench == ItemName{} ? craft(job) : work(job);
  making_ = {};
}

void HonestPlayer::addTo(Plan& plan, ItemName item, int amount, int depth) {
  // What is claimed goes into `plan.used`, so no piece serves twice: of 5 owned, a first need of 3
  // leaves 2 for the next, and if that wants 4, the other 2 must be found or made.
  const int atHand = std::min(amount, owned(item) - plan.used[item]);
  plan.used[item] += atHand;
  amount -= atHand;
  if (amount == 0) return;
  const auto recipe = depth < kDeepestRecipe && placeOf(item).empty() ? recipeFor(item) : std::nullopt;
  if (!recipe) return void(plan.lacking[item] += amount);

  Blueprint* blueprint = recipe->blueprint;
  const int each = static_cast<int>(blueprint->resultItems.front().amount);
  // Rounds up: 7 wanted at 3 a run make (7 + 3 - 1) / 3 = 3 runs. The 2 left over aren't credited
  // within this plan.
  const int times = (amount + each - 1) / each;
  for (const auto& [part, needed] : blueprint->requiredItems)
    addTo(plan, nameOf(*part), static_cast<int>(needed) * times, depth + 1);
  // Queued after its parts, so the front job never waits for a later one.
  plan.jobs.push_back({blueprint, recipe->bench, times});
}

// Starts a new errand and forgets what the last one protected. Within an errand use `obtainToo`,
// which adds to `needed_` instead.
void HonestPlayer::obtain(const Things& wanted) {
  needed_.clear();
  making_ = {};  // the last job may have been broken off
  obtainToo(wanted);
}

void HonestPlayer::obtainToo(const Things& wanted) {
  while (true) {
    Plan plan;
    for (const auto& [item, amount] : wanted) addTo(plan, item, amount);
    // `addTo` makes an entry for every item it visits, even with 0 at hand, so parts still to be
    // found are protected as soon as they are in the bag.
    for (const auto& [item, amount] : plan.used) needed_.insert(item);
    if (plan.lacking.empty() && plan.jobs.empty()) break;
    if (plan.lacking.empty()) {
      carryOut(plan.jobs.front());
      continue;
    }
    // What is to be had here comes first.
    const auto isHere = [&](const auto& lack) {
      return std::ranges::any_of(LocationSettings::Instance->Interactables, [&](const auto& thing) {
        return thing && thing->canInteract && yields(*thing, lack.first) && !std::ranges::count(givenUp_, thing);
      });
    };
    const auto next = std::ranges::find_if(plan.lacking, isHere);
    gather((next == plan.lacking.end() ? plan.lacking.begin() : next)->first);
  }
  for (const auto& [item, amount] : wanted) fetch(item, amount);
}

// Does one step and may return without the resource; `obtainToo` plans again and comes back. In
// order he takes the nearest thing that he can work, gets a tool for one that he can't, searches
// boxes if this is the place, and only then travels.
void HonestPlayer::gather(ItemName resource) {
  const std::string source = placeOf(resource, timesInVain_[resource]);
  if (source.empty()) throw std::runtime_error("he knows no place for " + textOf(resource));
  InteractionObject *usable = nullptr, *tooHard = nullptr;
  const auto away = [](const InteractionObject* thing) { return distance(thing->GetPosition(), place()); };
  for (const auto& thing : LocationSettings::Instance->Interactables) {
    if (!thing || !thing->canInteract || !yields(*thing, resource) || std::ranges::count(givenUp_, thing)) continue;
    const auto isNear = [&](Vector3 goal) { return distance(thing->GetPosition(), goal) < 3; };
    if (std::ranges::any_of(beyondExits_[here()], isNear)) continue;
    auto*& best = hero().CanInteract(thing) ? usable : tooHard;
    if (!best || away(thing) < away(best)) best = thing;
  }
  if (usable) {
    const Ref<InteractionObject> thing = usable;
    makeRoom(1);
    return use(*thing);
  }
  if (tooHard) {
    const ItemName tool = toolFor(*tooHard).value_or(Weapons_BoneHammer);
    return obtainToo({{tool, carried(tool) + 1}});  // what he carries of them is worn out
  }
  for (BoxTrigger* box : here() == source ? findEvery<BoxTrigger>() : std::vector<BoxTrigger*>()) {
    const auto isIt = [&](const auto& item) { return item && item->Is(resource); };
    auto* handle = box->object().find<InteractionObject>();
    if (!handle || std::ranges::count(givenUp_, Ref<InteractionObject>(handle)) ||
        std::ranges::none_of(box->items(), isIt))
      continue;
    // Noted before looting, so that a box which he fails to empty isn't tried over and over.
    givenUp_.emplace_back(handle);
    makeRoom(1);
    return loot(box->object());
  }
  // A place that he has stripped is new once he has been elsewhere, or only a day or two later.
  if (here() != source) return travelTo(source);
  travelTo("Home");
  // Each return empty-handed moves `placeOf` on to the next place of a lesson. After the fourth,
  // the eighth and so on, the clock also goes a day ahead, if he has all day.
  if (++timesInVain_[resource] % 4 == 0 && hasAllDay) time().setWall(time().wall() + std::chrono::hours(24));
}

// The plainest, which the game names to whoever lacks it.
std::optional<ItemName> HonestPlayer::toolFor(const InteractionObject& thing) {
  if (thing.interactionType == InteractionType::Felling) return Weapons_BoneAx;
  if (thing.interactionType == InteractionType::Mining) return Weapons_BoneHammer;
  return {};
}

// Takes from the mail first, which needs no journey, then from the box at home. If neither has
// enough, it ends without an exception.
void HonestPlayer::fetch(ItemName item, int amount) {
  needed_.insert(item);
  for (const auto& mail : GameSaver::storeSaver->GetMails()) {
    if (carried(item) >= amount || mail->idItem != static_cast<int>(item)) continue;
    makeRoom(1);
    StoreMailBox::take(*mail);
  }
  // `owned` must come before `atHome_` here, as calling it at home refreshes the count.
  for (int tries = 0; carried(item) < amount && owned(item) && atHome_[item] > 0; ++tries) {
    if (tries > 20) throw std::runtime_error("he can't get " + textOf(item) + " out of his box");
    travelTo("Home");
    makeRoom(1);
    use("HomeBox");
    if (Item* stack = homeBox().isOpen() ? BoxUI::Instance->Find(static_cast<uint32_t>(item)) : nullptr)
      Inventory::AddItemAndRemove(stack);
    closeWindows();
  }
}

bool HonestPlayer::isKept(const Item& item) const {
  if (needed_.contains(nameOf(item))) return true;
  if (const auto* gear = dynamic_cast<const EquippableInventoryItem*>(&item))
    return !gear->IsBroken() && gear->extendBySlots == 0;
  // Judged by the total carried: at 20 all stacks stay, at 21 each of them is spare.
  return dynamic_cast<const ConsumableInventoryItem*>(&item) && carried(nameOf(item)) <= kPlenty;
}

// At home the rest goes into the box; elsewhere the cheapest is left behind, but no part of what he is making.
void HonestPlayer::makeRoom(uint32_t slots) {
  const auto isSpare = [this](const auto& item) { return item && !isKept(*item); };
  if (Inventory::GetCountEmptySlotsInventory() >= slots) return;
  if (here() == "Home" && std::ranges::any_of(Inventory::GetItemInventory(), isSpare)) {
    use("HomeBox");
    for (const auto& item : Inventory::GetItemInventory()) {
      if (isSpare(item) && homeBox().isOpen()) BoxUI::Instance->SendTapped(*item);
    }
    closeWindows();
    // Called for its side effect: it counts the box again after the stacks have gone in.
    owned({});
  }
  // Beyond this point he drops a single stack, and only if one slot is asked for and none is free;
  // more are cleared only at home.
  if (slots > 1 || Inventory::GetCountEmptySlotsInventory() > 0) return;
  const auto isPart = [this](const Item& item) {
    return making_ &&
           std::ranges::count(making_->requiredItems, item.ID(), [](const auto& row) { return row.item->ID(); });
  };
  // Compared from left to right, false before true, so value decides only among equals: 10 pieces
  // at 3 coins (30) go before one at 50.
  const auto worth = [&](const auto& item) {
    return std::tuple(isPart(*item), needed_.contains(nameOf(*item)), isKept(*item),
                      item->Coins() * static_cast<float>(item->currentStackSize));
  };
  const Ref<Item> least = std::ranges::min(Inventory::GetItemInventory(), {}, worth);
  note("drops " + textOf(nameOf(*least)));
  least->itemCollection->RemoveItem(least);
}

void HonestPlayer::lootAllOf(Object& container) {
  const Ref<BoxTrigger> box = container.find<BoxTrigger>();
  // Marked as needed, so that `makeRoom` drops other things before what he has just taken out.
  for (const auto& item : box->items()) {
    if (item) needed_.insert(nameOf(*item));
  }
  // A full bag takes one thing at a time.
  for (auto left = box->items().size(); left > 0 && box && !box->isEmpty(); --left) {
    // The number of rounds is fixed by the size of the box at the start, so a thing that won't
    // come out can't hold him for ever.
    makeRoom(1);
    loot(container);
  }
}

void HonestPlayer::craft(const Job& job) {
  for (const auto& [part, amount] : job.blueprint->requiredItems) {
    if (Stock::forCrafting().count(part->ID()) < amount) fetch(nameOf(*part), static_cast<int>(amount));
  }
  makeRoom(1);
  UIWindow::find("CraftingStandard")->Show();
  auto& blueprints = *CraftingWindowStandard::Instance;
  blueprints.UpdateItemDetailsBlueprint(job.blueprint);
  if (Corvane::Inventory::learn(*job.blueprint)) blueprints.UpdateItemDetailsBlueprint(job.blueprint);
  if (!blueprints.CanCraft()) throw std::runtime_error("he may not make " + job.blueprint->name());
  blueprints.OnCraftButtonClicked();
  live(job.blueprint->craftingTimeDuration + 0.5);
  closeWindows();
}

// One load of a bench, at which he then stands.
void HonestPlayer::work(const Job& job) {
  // Building the bench takes up this whole step; the job itself comes round again in the next plan
  // of `obtainToo`.
  if (!stands(job.bench)) return setUp(recipeFor(job.bench)->blueprint->name());
  travelTo("Home");
  int times = job.times;
  // No part may need more than one stack: with stacks of 20 and 6 a run, 5 runs become 3. The rest
  // is left to the next plan.
  for (const auto& [part, amount] : job.blueprint->requiredItems)
    times = std::min(times, static_cast<int>(part->maxStackSize / amount));
  for (const auto& [part, amount] : job.blueprint->requiredItems)
    fetch(nameOf(*part), static_cast<int>(amount) * times);
  makeRoom(1);
  use(*BuildingAssistant::Instance->recordOf(*built(job.bench))->buildingItemGO->find<InteractionObject>());
  live(1);
  auto& window = *CraftingWindowLayout::Instance;
  if (!window.bench) return note("is called away from his " + textOf(job.bench));

  const auto empty = [&](ItemCollectionBase& from) {
    for (const auto& item : from.AllItems()) window.SendTapped(*item);
  };
  // Old products go out first, or `made` would count them towards this load.
  empty(*window.storeRewardUIItemsInCollection);
  window.ShowHints(*job.blueprint);
  for (const auto& [part, amount] : job.blueprint->requiredItems) {
    for (const auto& stack : Inventory::FindAll(part->ID(), false)) window.SendTapped(*stack);
  }
  pass(0.1);
  const auto& result = job.blueprint->resultItems.front();
  const auto made = [&] { return window.storeRewardUIItemsInCollection->GetItemCount(result.item->ID()); };
  const double began = costs.seconds;
  while (window.bench && window.bench->isCrafting() && made() < result.amount * static_cast<uint32_t>(times)) live(2);
  costs.atBenches += costs.seconds - began;
  if (!window.bench) return;
  empty(*window.storeRewardUIItemsInCollection);
  empty(*window.mainItemsCollection);
  closeWindows();
}

void HonestPlayer::setUp(const std::string& furniture) {
  const Blueprint& blueprint = *Inventory::GetBuildingBlueprint(furniture);
  // In a game that he has taken up from a file some spots are taken.
  const auto isTaken = [&](std::size_t spot) {
    const auto [i, j] = kSpots[spot];
    return std::ranges::any_of(GameManager::Instance->BuildingDataModel->GetBuiltFurniture(), [&](const auto& piece) {
      return piece->footprint().overlaps(footprintOf(blueprint, {i, j}));
    });
  };
  // The index in `furnished_` is the index in `kSpots`; empty names hold the places of spots
  // already taken. If the first two are occupied, the first new piece gets index 2, {17, 14}, and
  // keeps it from then on.
  if (!std::ranges::count(furnished_, furniture)) {
    while (furnished_.size() < std::size(kSpots) && isTaken(furnished_.size())) furnished_.emplace_back();
    furnished_.push_back(furniture);
  }
  const auto spot = std::ranges::find(furnished_, furniture) - furnished_.begin();
  if (spot >= std::ssize(kSpots)) throw std::runtime_error("he has no room for " + furniture);
  const auto [i, j] = kSpots[spot];
  obtainToo({{nameOf(Corvane::Inventory::productOf(blueprint)), 1}});
  clearRubble();
  const Footprint cells = footprintOf(blueprint, {i, j});
  const bool needsFloor = blueprint.needConstructionType == Blueprint::ConstructionTypes::Floor;
  for (int floorI = cells.firstI; needsFloor && floorI <= cells.lastI; ++floorI) {
    for (int floorJ = cells.firstJ; floorJ <= cells.lastJ; ++floorJ) layFloor(floorI, floorJ);
  }
  build(furniture, i, j);
}

void HonestPlayer::setUpAsGift(const std::string& furniture) {
  const Blueprint& blueprint = *Inventory::GetBuildingBlueprint(furniture);
  const ItemName piece = nameOf(Corvane::Inventory::productOf(blueprint));
  if (stands(piece) || Corvane::Inventory::isAboveLevel(blueprint)) return;
  receive({{piece, 1}});
  // Materials for a floor under every cell: if a floor takes 5 of a part, a piece of 2 by 3 brings
  // 5 * 2 * 3 = 30, whether or not floors lie there.
  for (const auto& [part, amount] : Inventory::GetBuildingBlueprint("Floor")->requiredItems)
    receive({{nameOf(*part), static_cast<int>(amount) * blueprint.row * blueprint.col}});
  setUp(furniture);
}

void HonestPlayer::layFloor(int i, int j) {
  if (!hasFloor(i, j)) build("Floor", i, j);
}

bool HonestPlayer::hasFloor(int i, int j) {
  // The model takes the cell the other way round, j before i.
  return GameManager::Instance->BuildingDataModel->IsFloorExistInCell(j, i);
}

void HonestPlayer::clearRubble() {
  // Works through a list of its own, because removing changes the model's.
  for (const auto& piece : BuildingItems(GameManager::Instance->BuildingDataModel->GetAllBuildingItems())) {
    if (!piece->isRuined()) continue;
    travelTo("Home");
    BuildingAssistant::Instance->RemoveDestroyedObject(*piece);
  }
}

void HonestPlayer::build(const std::string& name, int i, int j) {
  Blueprint& blueprint = *Inventory::GetBuildingBlueprint(name);
  // A `Building` is paid for in materials; anything else costs the finished piece itself, which is
  // listed under `resultItems`.
  Things price;
  for (const auto& [item, amount] :
       buildingTypeOf(blueprint) == BuildingType::Building ? blueprint.requiredItems : blueprint.resultItems)
    price[nameOf(*item)] = static_cast<int>(amount);
  obtain(price);
  travelTo("Home");

  BuildingAssistant& base = *BuildingAssistant::Instance;
  // Blueprint and mode are set before the cell, and the piece is placed only after a moment; a
  // refusal becomes an exception with the reason.
  base.AutoBuildFurniture(&blueprint);
  base.currentBlueprint = &blueprint;
  base.currentBuildingMode = BuildingAssistant::BuildingModes::Create;
  base.InitCell(Cell(i, j), false, false);
  pass(0.3);
  if (!base.PlaceBuildingItem()) throw std::runtime_error(name + ": " + base.whyNotPlace().value_or("no place"));
  base.ResetCurrentBuildingItem();
  BuildingUIController::HideBuildingMode();
  live(4);
}
