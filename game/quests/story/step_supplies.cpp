#include "game/quests/story/step_supplies.h"

#include <algorithm>

#include "game/core/place_saving/location_saving_object.h"
#include "game/quests/belongings.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(StepSupplies)

void StepSupplies::onCreate() {
  const auto isLost = [](const ItemAmountRow& row) {
    const auto thing = static_cast<ItemName>(row.item->ID());
    return countOnHim(thing) + countInMail(thing) < row.amount;
  };
  const auto& contents = object().find<BoxTrigger>()->contents;
  // What was saved of it is not taken up.
  if (std::ranges::any_of(contents, isLost)) object().find<LocationSavingObject>()->NeedFirstInit = false;
}
