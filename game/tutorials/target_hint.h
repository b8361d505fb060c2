#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class Particles;

namespace Framework::General {
class TriggerRangeHandler;
}

// Lets the chest that it hangs on glow until the survivor stands before it, and tells the tutorial at home that he has
// come, and when nothing is left in it.
class TargetHint : public Component {
 public:
  void HintOnTheLoot(bool state, bool canInteract);
  bool isLootEmpty() const;

  void onStart() override;
  void onDisable() override;

  Ref<BoxTrigger> boxTrigger;  // these three are found on the chest and here, where they are left out
  Ref<Framework::General::TriggerRangeHandler> triggerRangeHandler;
  Ref<Particles> hintTargetparticleSystem;
  std::string medecineLootName = "Item_middle_box_35(Clone)";  // glows from the start

  FIELDS(boxTrigger, triggerRangeHandler, hintTargetparticleSystem, medecineLootName)

 private:
  void PlayerIsInRange();
  void OnEmptyLoot();
};
