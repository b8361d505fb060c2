#include "game/quests/story/step_supplies.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/locations/location_manager.h"
#include "game/quests/belongings.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/story/supplies.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/quest.h"

REGISTER(StepSupplies)

namespace {

constexpr const char* kSign = "Sign";

ItemName thingOf(const ItemAmountRow& row) {
  return static_cast<ItemName>(row.item->ID());
}

}  // namespace

// Of the gate's steps the one that is active, which is one at most.
QuestRuntime::Quest* StepSupplies::quest() const {
  const auto* gate = object().findAbove<StoryGate>(Inactive::Include);
  if (!gate) return nullptr;
  const auto step = std::ranges::find_if(gate->during, isStepActive);
  return step == gate->during.end() ? nullptr : playerQuest(step->substr(0, step->find('/')));
}

void StepSupplies::onCreate() {
  auto& box = *object().find<BoxTrigger>();
  box.OnBoxedItem.add(this, [this](auto...) { countAsTaken(); });
  box.OnEmpty.add(this, [this] {
    if (Object* sign = object().child(kSign)) sign->setActive(false);
  });
  const QuestRuntime::Quest* asking = quest();
  if (!asking) return;

  // What was saved of the case holds for whoever has all of it: earlier versions did not count what he took.
  const bool isPlaceNew = !LocationManager::Instance || LocationManager::Instance->isNew;
  const auto hasAll = [](const ItemAmountRow& row) { return countOnHim(thingOf(row)) >= row.amount; };
  if (!isPlaceNew && std::ranges::all_of(box.contents, hasAll)) return;

  std::vector<ItemAmountRow> left;
  for (const ItemAmountRow& row : box.contents) {
    const int64_t amount = suppliesLeft(*asking, thingOf(row), row.amount);
    if (amount > 0) left.push_back({row.item, static_cast<uint32_t>(amount)});
  }
  if (left.empty()) return isPlaceNew ? destroy(&object()) : void();

  // What was saved of it is not taken up.
  object().find<LocationSavingObject>()->NeedFirstInit = false;
  box.DestroyItems();
  for (const ItemAmountRow& row : left) box.AddItem(row.item->ID(), row.amount, 0);
}

void StepSupplies::countAsTaken() {
  QuestRuntime::Quest* asking = quest();
  if (!asking || std::exchange(isTaken_, true)) return;
  for (const ItemAmountRow& row : object().find<BoxTrigger>()->contents) countAsSupplied(*asking, thingOf(row));
}
