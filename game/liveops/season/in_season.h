#pragma once

#include "engine/core/component.h"
#include "game/core/names/battle_pass_type.h"

// What stands in a place during one season only. Nothing comes or goes while the survivor is there.
class InSeason : public Component {
 public:
  void onCreate() override;

  BattlePassType type = BattlePassType::Default;
  Ref<Object> things;  // switched off in the scene

  FIELDS(type, things)
};
