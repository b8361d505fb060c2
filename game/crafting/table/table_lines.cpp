/*
 * Runs the timed jobs of a desk: assembling on several lines and repairing on one. A job is saved
 * as category, item and starting moment, and the time left is worked out again from the clock
 * whenever a line is initialised or the game comes back from a pause. In between, each frame
 * counts down and announces the end. The base class owns this course, while the derived lines
 * supply storage and display. What lies on a desk can also be read straight from the saved jobs,
 * with no line present.
 */
#include "game/crafting/table/table_lines.h"

#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/benches/speed_up.h"
#include "game/inventory/items/item_record.h"

REGISTER(Corvane::Inventory::InventoryAssemblyLine)
REGISTER(Corvane::Inventory::InventoryRepairLine)
REGISTER(Corvane::Inventory::InventoryTierLine)

namespace Corvane::Inventory {

namespace {

// For clothes whose blueprint is gone the player gets the first that the desk can make.
Blueprint* substituteIn(int categoryID) {
  const auto& categories = ItemManager::database()->craftingCategories;
  if (categoryID < 0 || categoryID >= std::ssize(categories)) return nullptr;
  for (Blueprint* other : categories[static_cast<size_t>(categoryID)]->blueprints) {
    // The first learned blueprint with a product above tier 1 settles it: if that is not clothing,
    // there is no substitute and the search ends.
    if (!other->playerLearnedBlueprint || other->resultItems.empty() || tierOf(productOf(*other)) <= 1) continue;
    return productOf(*other).IsOf(ItemNameCategory::Clothes) ? other : nullptr;
  }
  return nullptr;
}

}  // namespace

float TableLine::progress() const {
  // With 60 seconds in all and 15 left this is 0.75. A job without duration counts as complete, an
  // idle line as 0.
  return timeDuration > 0 ? clamp01(1 - counter / timeDuration) : Busy() ? 1 : 0;
}

int TableLine::CountCostSpeedUp() const {
  return speedUpPrice(timeDuration, counter);
}

// Sets the blueprint, category and both times together, so that they never disagree. Nothing is
// saved here; a null blueprint makes the line idle.
void TableLine::take(Blueprint* made, int categoryID) {
  blueprint = made;
  catID = made ? categoryID : -1;
  // The lower limit comes from the derived line: a repair of 2 seconds takes 5.
  counter = timeDuration = made ? std::max(made->craftingTimeDuration, leastSeconds()) : 0;
}

// A start of 0 stands for no job. Without a saver only the display changes.
void TableLine::saveAs(int began) {
  if (oSL) save({catID, blueprint ? static_cast<int>(productOf(*blueprint).ID()) : -1, began});
  showState();
}

void TableLine::Init(ObjectSaverLoader* saver) {
  if (saver) oSL = saver;
  // The line is made idle first, so that the early return below leaves nothing of the previous
  // job.
  take(nullptr, -1);
  const auto job = oSL ? load() : std::nullopt;
  if (!job || job->began == 0) return showState();

  Blueprint* made = blueprintMaking(job->catID, job->itemID);
  // The saved details belonged to another product, so the derived line is told to drop them before
  // the substitute is taken.
  if (!made && (made = substituteIn(job->catID))) replacedProduct();
  take(made, job->catID);
  // Worked out in 64 bits, so that the difference of two clock values can't overflow.
  const int64_t elapsed = int64_t{benchClock()} - job->began;
  // A clock that went back starts the job anew.
  if (made && elapsed < 0) return saveAs(benchClock());
  // A job of 60 seconds begun 50 ago has 10 left, one begun 500 ago is done. The inner `max`
  // matters when no blueprint was found and the clock went back: it keeps an idle line from
  // getting time to count down.
  counter = std::max(timeDuration - static_cast<float>(std::max<int64_t>(elapsed, 0)), 0.0f);
  showState();
}

void TableLine::Clear() {
  oSL = nullptr;
  take(nullptr, -1);
  showState();
}

void TableLine::begin(Blueprint& made, int categoryID) {
  take(&made, categoryID);
  saveAs(benchClock());
}

void TableLine::FinishNow() {
  counter = 0;
  // The start is moved back by the whole duration, rounded up: 12.5 seconds become 13. A later
  // Init then finds the job done as well.
  saveAs(benchClock() - roundedUp(timeDuration));
}

void TableLine::Empty() {
  take(nullptr, -1);
  saveAs(0);
}

void TableLine::onFrame() {
  // This also makes the event below fire once, as a finished line gets no further.
  if (counter <= 0) return;
  counter = std::max(counter - time().realDelta(), 0.0f);
  showState();
  if (counter <= 0) EventManager::TriggerEvent(kFinished);
}

void TableLine::onPause(bool paused) {
  if (paused || !oSL) return;
  // No frames were counted during the pause, so the time left is read anew from the saved start.
  // The event follows even if the job still runs, so that listeners look again.
  Init(nullptr);
  EventManager::TriggerEvent(kFinished);
}

std::optional<TableLine::Job> InventoryAssemblyLine::load() {
  const auto saved = oSL->LoadInventoryAssemblyProgress(num);
  return saved ? std::optional(Job{saved->catID, saved->itemID, saved->dat}) : std::nullopt;
}

void InventoryAssemblyLine::save(const Job& job) {
  oSL->SaveInventoryAssemblyProgress({num, job.catID, job.itemID, job.began});
}

void InventoryAssemblyLine::SetDisabled(bool disabled) {
  _disabled = disabled;
  if (auto* button = object().find<Button>()) button->setInteractive(!disabled);
  showState();
}

void InventoryAssemblyLine::Repaint(int currentLine) {
  setShown(selectedImage, !_disabled && currentLine == num);
}

void InventoryAssemblyLine::showState() {
  const bool works = Busy() && !isDone();
  // A line that is disabled while it has a job still shows the job.
  setShown(disabledImage, _disabled && !Busy());
  setShown(icon, !_disabled && !Busy());
  setShown(iconItem, Busy());
  setShown(flag, isDone());
  setShown(timer, works);
  setShown(slider, works);
  // From here on the blueprint is needed, and an idle line has none.
  if (!Busy()) return;
  showText(timer, timeAsClock(static_cast<int>(counter)));
  if (slider) slider->setPart(progress());
  if (!iconItem) return;
  iconItem->setSprite(productOf(*blueprint).icon());
  iconItem->setAlpha(works ? kUnfinishedAlpha : 1);
}

void InventoryRepairLine::Start(Blueprint& made, int categoryID, const InventoryItemBase& mended) {
  // The record has to be filled before begin, because begin saves it at once.
  record_.durability = mended.durability();
  record_.repair = mended.repair;
  record_.modification = mended.InstalledWeaponModifications();
  begin(made, categoryID);
}

// Needs a job on the line. The blueprint gives only the kind; condition, repairs and modifications
// come from the record.
InventoryItemBase& InventoryRepairLine::CreateItem() const {
  InventoryItemBase& item = productOf(*blueprint).CreateCopy();
  item.currentStackSize = 1;
  item.SetInstalledWeaponModifications(record_.modification);
  item.SetDurability(record_.durability);
  item.repair = record_.repair;
  return item;
}

std::optional<TableLine::Job> InventoryRepairLine::load() {
  const auto saved = oSL->LoadInventoryRepairProgress();
  // With nothing saved the record is emptied, so that no values from another desk remain.
  record_ = saved.value_or(RepairLine());
  return saved ? std::optional(Job{saved->catID, saved->itemID, saved->dat}) : std::nullopt;
}

void InventoryRepairLine::save(const Job& job) {
  // After Empty the line is idle by now, so the old thing's condition is not written back.
  if (!Busy()) record_ = {};
  record_.catID = job.catID;
  record_.itemID = job.itemID;
  record_.dat = job.began;
  oSL->SaveInventoryRepairProgress(record_);
}

std::vector<ItemRecord> thingsOnLines(const std::string& desk) {
  std::vector<ItemRecord> things;
  for (int line = 0; line < ObjectSaverLoader::kMostLines; ++line) {
    const auto job = ObjectSaverLoader::AssemblyOf(desk, line);
    if (!job || job->dat <= 0) continue;
    const Blueprint* made = blueprintMaking(job->catID, job->itemID);
    if (!made && !(made = substituteIn(job->catID))) continue;
    // The same reckoning as in Init, done without a line: finished jobs count as their products,
    // running ones as the ingredients put in.
    const bool isDone = static_cast<float>(benchClock() - job->dat) >= made->craftingTimeDuration;
    for (const auto& [item, amount] : isDone ? made->resultItems : made->requiredItems)
      if (item) things.push_back({static_cast<int>(item->ID()), 0, amount, 0, 0, {}});
  }
  const auto repair = ObjectSaverLoader::RepairOf(desk);
  // A thing under repair is listed as itself, whether done or not, as long as the database knows
  // it.
  if (repair && repair->dat > 0 && ItemManager::database()->item(int64_t{repair->itemID}))
    things.push_back({repair->itemID, 0, 1, repair->durability, repair->repair, repair->modification});
  return things;
}

void InventoryTierLine::Repaint(int currentLine) {
  setShown(selectedImage, currentLine == num);
}

}  // namespace Corvane::Inventory
