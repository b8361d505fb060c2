#pragma once

#include "game/core/names/short_names.h"
#include "game/core/names/transport.h"
#include "game/crafting/benches/crafting_layout_trigger.h"

namespace Corvane::Inventory {

// The boat or the ATV where it stands, once it is built. It keeps its baggage, and what lies ready for its tank.
class TransportTrigger : public CraftingLayoutTrigger {
 public:
  static constexpr const char* kBoat = "Boat 1000";
  static constexpr const char* kATV = "ATV 1";

  int stage() const;  // 0 as it was built, 1 and 2 after its upgrades

  bool hasFixedName() const override { return true; }
  uint32_t ingredientSlots() const override;  // of its baggage
  void SetWindow() override;
  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;

  void onStart() override;

  Transport transport = Transport::None;
  int baggageSize = 6;  // of a vehicle that has no stages
  std::string icon1, icon2, icon3;
  Ref<Object> upgradeTrigger1, upgradeTrigger2;  // the mechanisms that lead to the next stage

  FIELDS(transport, baggageSize, icon1, icon2, icon3, upgradeTrigger1, upgradeTrigger2)
};

}  // namespace Corvane::Inventory
