/*
 * Runs a bench by itself: the grid gives a recipe, the recipe a timed cycle, and Craft turns each
 * finished cycle into goods. SetBlueprint is the hub, called when the bench is used or left, when
 * the grid changes in the window and after a pause. It reads the recipe, makes up once for the
 * time away, begins a cycle if it can and publishes the result. onFrame counts the running cycle
 * down in between. While the window is bound to this bench, grid() and rewards() lead to the
 * window's collections, so the order of binding and reading matters.
 */
#include "game/crafting/production/crafting_layout.h"

#include <algorithm>
#include <cmath>

#include "engine/core/run.h"
#include "game/building/building_item_controller.h"
#include "game/core/event_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/speed_up.h"
#include "game/crafting/production/crafting_effect.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/home_power.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/products.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/services/ad_manager.h"
#include "quest_runtime/messages.h"

REGISTER(Corvane::Inventory::CraftingLayout)

namespace Corvane::Inventory {

namespace {

// Also keeps catchUp from dividing by zero for a recipe that takes no time.
constexpr float kShortestCycle = 0.1f;  // seconds
constexpr int kAfterItsSaver = 4;

// Benches that belong to the home's shore, and only exist once they are repaired.
struct Fixture {
  std::string_view uniqueName;
  StoredValue<int> repaired;
};
constexpr Fixture kFixtures[] = {{"FishingSpider 1000", Stored::kFishingSpiderRepaired},
                                 {"Watermill 1000", Stored::kWatermillRepaired}};

constexpr StoredValue<int> kAdvertCount{"ReclamaCraftCount"};
constexpr StoredValue<int> kAdvertPauseBegan{"ReclamaCraftTime"};

}  // namespace

int CraftingLayout::startOrder() const {
  return kAfterItsSaver;
}

bool CraftingLayout::hasFixedName() const {
  return std::ranges::count(kFixtures, uniqueName(), &Fixture::uniqueName) > 0;
}

void CraftingLayout::onStart() {
  StartCraftingEffect();
  if (generator) followItsCondition();
  const Fixture* fixture = std::ranges::find(kFixtures, uniqueName(), &Fixture::uniqueName);
  // A fixture that is not repaired yet is switched off here, before CheckIsSimpleCrafting could
  // announce it as busy.
  if (fixture != std::end(kFixtures) && fixture->repaired.get() <= 0) return object().setActive(false);
  CheckIsSimpleCrafting();
}

// It may have come down while he was away.
void CraftingLayout::followItsCondition() {
  if (auto* built = object().findBelow<BuildingItemController>(Inactive::Include))
    built->ConditionChanged.add(this, [] { HomePower::follow(); });
  HomePower::follow();
}

void CraftingLayout::onEnable() {
  EventManager::StartListening(GameEvents::kBenchGridChanged, this, &CraftingLayout::onWindowChanged);
  EventManager::StartListening(GameEvents::kBenchRenamed, this, &CraftingLayout::StartCraftingEffect);
  AdManager::Rewarded.add(this, [this](AdManager::RewardType type) {
    // Each enabled bench hears of the reward. The flag picks out the one that asked, and is
    // cleared so that one request speeds up one cycle; rewards of another type leave it set.
    if (type == AdManager::RewardType::Craft && std::exchange(awaitsAdvert_, false)) SpeedUp();
  });
}

void CraftingLayout::onDisable() {
  EventManager::StopListening(GameEvents::kBenchGridChanged, this, &CraftingLayout::onWindowChanged);
  EventManager::StopListening(GameEvents::kBenchRenamed, this, &CraftingLayout::StartCraftingEffect);
  AdManager::Rewarded.remove(this);
}

ObjectSaverLoader* CraftingLayout::oSL() const {
  return object().find<ObjectSaverLoader>();
}

CraftingWindowLayout* CraftingLayout::boundWindow() const {
  CraftingWindowLayout* shared = CraftingWindowLayout::Instance;
  return shared && shared->bench == this ? shared : nullptr;
}

CraftingLayout::Collection& CraftingLayout::grid() const {
  return boundWindow() ? *boundWindow()->mainItemsCollection : *craftingItemsCollection;
}

CraftingLayout::Collection* CraftingLayout::rewards() const {
  if (generator || !craftingRewardItemsCollection) return nullptr;
  return boundWindow() ? boundWindow()->storeRewardUIItemsInCollection : craftingRewardItemsCollection;
}

void CraftingLayout::OnTriggerUsed(Player* player) {
  CraftingWindowLayout* shared = CraftingWindowLayout::Instance;
  if (!shared || !craftingCategory() || boundWindow()) return;
  // One window serves these benches, so another one that still holds it has to let go first.
  if (shared->bench) shared->window()->Hide();
  craftingItemsCollection->Resize(ingredientSlots());
  // Runs while boundWindow() is still null, so the time away is made up for in the bench's own
  // collections before the window shows them.
  SetBlueprint();
  shared->generator = generator;
  CraftingLayoutTrigger::OnTriggerUsed(player);
  // Not before: while the things are on their way into the window, its grid is no recipe.
  shared->Bind(*this);
  EventManager::TriggerEvent(GameEvents::kBenchCategoryChosen);
}

void CraftingLayout::OnTriggerUnUsed(Player* player) {
  // Letting go first makes grid() and rewards() answer with the bench's own collections again,
  // which SetBlueprint reads below.
  if (CraftingWindowLayout* shared = boundWindow()) shared->bench = nullptr;
  CraftingLayoutTrigger::OnTriggerUnUsed(player);
  if (isLoad) return;
  SetBlueprint();
  SavedGame::askForSave();
}

void CraftingLayout::onWindowChanged() {
  if (boundWindow()) SetBlueprint();
}

void CraftingLayout::SetBlueprint() {
  recipe_ = recipeIn(grid(), *craftingCategory());
  Blueprint* const laid = recipe_ ? recipe_->blueprint : nullptr;
  // The part of a cycle that another recipe has run is lost.
  if (_isCrafting && laid != currentBlueprint) stop();
  // Replaced only after the comparison above, which needs the old one. More of the same
  // ingredients leave the recipe as it is, and the running cycle keeps its counter.
  currentBlueprint = laid;
  // Cleared before the call, so the time away is made up for once. If catchUp ends in stop(), the
  // check further down may still begin a fresh cycle.
  if (std::exchange(isLoad, false)) catchUp();
  if (laid) QuestRuntime::sendComposite(this, "CreateItem:" + std::to_string(productOf(*laid).ID()));
  if (!_isCrafting && CanCraft()) beginCycle(0);
  publish();
}

// Reads currentBlueprint beside recipe_, so the two have to be set together, as in SetBlueprint.
// Without a reward collection the currency decides in place of the room, and a lack of it shows a
// message.
bool CraftingLayout::CanCraft() const {
  if (!recipe_ || !recipe_->cyclesIn(grid())) return false;
  if (rewards()) return hasRoomForCycle(*currentBlueprint, *rewards());
  const auto& cost = currentBlueprint->craftingCost;
  if (InventoryManager::CanRemoveCurrency(cost, craftingCategory()->alsoScanBankForRequiredItems)) return true;
  InventoryManager::langDatabase().userNotEnoughGold.Show(
      {currentBlueprint->nameLocalize(), currentBlueprint->description(), 1, cost.amount});
  return false;
}

void CraftingLayout::beginCycle(float secondsDone) {
  timeDuration = std::max(cycleSeconds(*currentBlueprint, *craftingCategory(), grid()), kShortestCycle);
  counter = timeDuration - secondsDone;
  // Dated back by the part already done, so that a later catchUp counts it too: 15 seconds into a
  // cycle of 60, counter is 45 and began_ lies 15 seconds before now.
  began_ = benchClock() - static_cast<int>(secondsDone);
  _isCrafting = true;
  OnCraftStarted(uniqueName());
  reportWork(craftingCategory()->name, productOf(*currentBlueprint));
}

void CraftingLayout::stop() {
  _isCrafting = false;
  timeDuration = counter = 0;
  // Once published, 0 tells catchUp that no cycle was running.
  began_ = 0;
  OnCraftFinished(uniqueName());
}

// Answers how many of them the things and the room allowed.
uint32_t CraftingLayout::Craft(uint32_t cycles) {
  if (!recipe_) return 0;
  const Production done = produce(*recipe_, *craftingCategory(), grid(), rewards(), cycles);
  for (const auto& [product, amount] : done.made) announceCraft(*this, *product, amount);
  return done.cycles;
}

void CraftingLayout::catchUp() {
  const int began = oSL() ? oSL()->LoadCraftingProgress() : 0;
  if (!began || !CanCraft()) return stop();
  // A clock that stands before the saved beginning counts as no time away.
  const double away = std::max(static_cast<double>(benchClock()) - began, 0.0);
  const double cycle = std::max(cycleSeconds(*currentBlueprint, *craftingCategory(), grid()), kShortestCycle);
  // 200 seconds away at 60 a cycle make 3 due; the next cycle then begins with 20 seconds done.
  // The bound keeps the cast in range after a very long absence.
  const auto due = static_cast<uint32_t>(std::min(away / cycle, double{std::numeric_limits<int>::max()}));
  // Fewer made than due means that the things or the room ran out on the way, so the time left
  // over is not carried into a new cycle.
  if (Craft(due) < due || !CanCraft()) return stop();
  beginCycle(static_cast<float>(away - due * cycle));
}

// In real time, as the clock by which it makes up for an absence.
void CraftingLayout::onFrame() {
  if (!_isCrafting) return;
  counter -= time().realDelta();
  // At most one cycle ends in a frame, and what the counter ran below zero is not carried over:
  // the next one begins at 0.
  if (counter >= 0) return;
  Craft(1);
  CanCraft() ? beginCycle(0) : stop();
  publish();
}

// No frames pass in the background: it is an absence like any other.
void CraftingLayout::onPause(bool paused) {
  if (paused || isLoad) return;
  // Cleared directly, since stop() would announce a finish. catchUp takes the beginning from what
  // publish last gave the saver.
  _isCrafting = false;
  isLoad = true;
  SetBlueprint();
}

// Whatever others know of this bench follows from here.
void CraftingLayout::publish() {
  if (ObjectSaverLoader* saver = oSL()) {
    saver->SaveCraftingProgress(began_);
    saver->Save(true);
  }
  SaveStateForCraftingEffect();
  if (generator) HomePower::follow();
}

uint32_t CraftingLayout::fuel() const {
  // Never below 1, because secondsLeft subtracts 1 from this unsigned number.
  return generator && recipe_ ? std::max(recipe_->cyclesIn(grid()), 1u) : 1;
}

float CraftingLayout::secondsLeft() const {
  // Ingredients are used at the end of a cycle, so the grid still holds those of the running one.
  // With fuel for 3 cycles of 60 seconds and 25 left of the first, this gives 25 + 120 = 145.
  return std::max(counter, 0.0f) + timeDuration * static_cast<float>(fuel() - 1);
}

float CraftingLayout::secondsInAll() const {
  return timeDuration * static_cast<float>(fuel());
}

// Whether it looks busy before it has made up for the time away.
bool CraftingLayout::CheckIsSimpleCrafting() {
  const auto laid = craftingCategory() ? recipeIn(grid(), *craftingCategory()) : std::nullopt;
  const auto burnsOn = [&] {
    // Judged by the saved beginning, as the fuel burnt meanwhile still lies in the grid: begun at
    // 1000 with fuel for 3 cycles of 60 seconds, it looks busy until 1180.
    const float seconds = laid->blueprint->craftingTimeDuration * static_cast<float>(laid->cyclesIn(grid()));
    return oSL() && oSL()->LoadCraftingProgress() + static_cast<int>(seconds) > benchClock();
  };
  const bool works = laid && (generator ? burnsOn() : !rewards() || hasRoomForCycle(*laid->blueprint, *rewards()));
  (works ? OnCraftStarted : OnCraftFinished)(uniqueName());
  return works;
}

int CraftingLayout::CountCostSpeedUp() const {
  return speedUpPrice(timeDuration, counter);
}

void CraftingLayout::SpeedUpButton() {
  if (!_isCrafting || generator || counter <= 0) return;
  const int price = CountCostSpeedUp();
  if (!payForSpeedUp(price)) {
    if (boundWindow()) boundWindow()->window()->Hide();
    return;
  }
  reportSpeedUp(craftingCategory()->name, productOf(*currentBlueprint), price);
  SpeedUp();
}

void CraftingLayout::ReclamaButton() {
  if (!_isCrafting || generator || AdvertPause::isOn() || !AdManager::Instance) return;
  AdvertPause::count();
  // Set before the video is asked for, so that a reward arriving within that call finds it. The
  // advert counts towards the pause from the request on.
  awaitsAdvert_ = true;
  AdManager::Instance->ShowVideo(AdManager::RewardType::Craft);
}

void CraftingLayout::SpeedUp() {
  // Ends only the running cycle. The next onFrame takes the counter below zero and does the
  // crafting, so nothing is made here.
  counter = 0;
}

void CraftingLayout::StartCraftingEffect() {
  if (auto* effect = object().find<CraftingEffect>()) effect->StartShowingEffect(uniqueName());
}

void CraftingLayout::SaveStateForCraftingEffect() {
  auto* effect = object().find<CraftingEffect>();
  if (!effect) return;
  // The name has to be right before SetState, which stores the state under it. With an unchanged
  // name this call does nothing.
  effect->StartShowingEffect(uniqueName());
  // recipe_ may be read while the bench works, because SetBlueprint stops it as soon as no recipe
  // is laid.
  effect->SetState(CraftingEffectState::of(_isCrafting ? &*recipe_ : nullptr, began_, timeDuration, grid(), rewards()));
}

void AdvertPause::follow() {
  const int now = benchClock(), began = kAdvertPauseBegan.get();
  // If the clock was set back, the pause begins anew from now; otherwise it would last longer than
  // its interval.
  if (now < began) kAdvertPauseBegan.set(now);
  if (began <= 0 || now - began <= InventoryMain::RECLAMA_CRAFT_TIME_INTERVAL) return;
  kAdvertPauseBegan.set(0);
  kAdvertCount.set(0);
}

bool AdvertPause::isOn() {
  follow();
  return kAdvertPauseBegan.get() != 0;
}

int AdvertPause::secondsLeft() {
  return isOn() ? kAdvertPauseBegan.get() - benchClock() + InventoryMain::RECLAMA_CRAFT_TIME_INTERVAL : 0;
}

void AdvertPause::count() {
  const int watched = kAdvertCount.get() + 1;
  const bool isLast = watched >= InventoryMain::RECLAMA_CRAFT_COUNT_LIMIT;
  kAdvertCount.set(isLast ? 0 : watched);
  // Any beginning other than 0 means that the pause is on. The count is already back at 0 for the
  // time after it.
  if (isLast) kAdvertPauseBegan.set(benchClock());
}

}  // namespace Corvane::Inventory
