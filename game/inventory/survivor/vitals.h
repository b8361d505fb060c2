#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

// What keeps the survivor alive. Items, perks and places change his stats; the game manager saves his numbers. This
// keeps the two the same, lets hunger, thirst and radiation hurt, and lets boosts run out. It needs no window.
//
// How fast he grows hungry and thirsty stands in content/templates/inventory/AreaAffector.json.
class Vitals : public Component {
 public:
  void onStart() override;
  void onFrame() override;

 private:
  void takeOverNumbers();
  void StatHPChanged(IStat* stat);
  void StatEnergyChanged(IStat* stat);
  void StatRadiationChanged(IStat* stat);
  void StatHungerChanged(IStat* stat);
  void StatWaterChanged(IStat* stat);
};
