#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/ui/hud/state_hero.h"

class Label;

// Food and water run from 100 to 0; near the end the survivor complains of them.
bool isUrgent(float need);
const char* termOfNeed(StateHeroEnum need);
// In whole percent. While it is urgent, the object "Alarm" beside the text is shown; without one the text is red.
void showNeedIn(Label& percent, float need);

// Food and water where there is no HUD, as on the map.
class UIMapFoodWater : public Component {
 public:
  void SetHungerIndicators(IStat* stat);
  void SetWaterIndicators(IStat* stat);

  void onStart() override;

  Ref<Label> hungerText;
  Ref<Label> waterText;

  FIELDS(hungerText, waterText)
};
