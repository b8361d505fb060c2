#pragma once

#include "engine/animation/animator.h"
#include "game/core/names/short_names.h"
#include "game/world/mechanisms/mechanism_trigger.h"

// Turns its wheel once it is repaired, and from then on.
class WaterMillController : public Component {
 public:
  void RunAnimation(const std::string& uniqueName);

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  Ref<Animator> anim;
  Ref<MechanismTrigger> mechanismTrigger;

  FIELDS(anim, mechanismTrigger)

 private:
  void turn();
};
