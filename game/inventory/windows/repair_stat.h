#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/stat_decorator.h"

namespace Corvane::Inventory {

// A value of an item, as windows for repairs and crafting show it.
class RepairStat : public Component {
 public:
  Ref<Image> statIcon;
  Ref<Label> statValue;
  StatDecorator currentStat;

  void onStart() override;

  FIELDS(statIcon, statValue, currentStat)
};

}  // namespace Corvane::Inventory
