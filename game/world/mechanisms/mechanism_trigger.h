#pragma once

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/world/mechanisms/repair_steps.h"

namespace Corvane::Inventory {

// A broken mechanism of the world that the survivor can repair: a bridge, a boat, a mill. It keeps the parts that he
// has built in so far, and its object is only there as long as it is the next thing to do.
class MechanismTrigger : public CraftingLayoutTrigger {
 public:
  static constexpr uint32_t kMostParts = 10;
  // With the name of the one that works again.
  static inline PerRun<Event<const std::string&>> OnMechanismFinished;

  RepairStep step() const { return {uniqueName(), level}; }
  void MechanismFinished();
  void ObjectStatus(bool visible);  // shows it repaired, or broken

  bool hasFixedName() const override { return !step().is(RepairStep::Of::Kit); }
  uint32_t ingredientSlots() const override { return kMostParts; }
  void SetWindow() override;
  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;
  void CopyItemsFromUIToDataCollection() override;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  Ref<CraftingBlueprint> mechanismBlueprint;
  int level = 1;
  std::string icon;
  Ref<Object> transportTrigger;  // takes its place when the window of a vehicle's step closes
  Ref<Object> objectHide, object2Hide;
  Ref<Object> objectShow, object2Show, object3Show;
  Ref<Object> showInteractables;  // what the repair makes usable
  Ref<Object> finishEffect;

  FIELDS(mechanismBlueprint, level, icon, transportTrigger, objectHide, object2Hide, objectShow, object2Show,
         object3Show, showInteractables, finishEffect)

 private:
  void rememberWhetherUsable();
  void tellWhatIsBuiltIn();
  void assembleKit();
  void assembleVehicle();
};

// The bag stands before the sea while a window at the water is open.
void showSeaBehindBag(bool shown);

}  // namespace Corvane::Inventory
