#pragma once

#include "game/world/hero_area.h"

class InteractionObject;

// Areas around a thing that tell the survivor, as he walks up, what he lacks for it.

// A body can be burnt by whoever comes with fuel.
class TriggerNeedGas : public HeroArea {
 protected:
  void heroEntered() override;
};
class TriggerNeedGasCanister : public TriggerNeedGas {};

// Names the plainest of the tools that the thing asks for.
class TriggerNeedInstruments : public HeroArea {
 public:
  // Answers whether one is missing.
  static bool warnOfMissingTool(InteractionObject& thing);

 protected:
  void heroEntered() override;
};

// Any axe or pick will do.
class TriggerNeedVizuDoz : public HeroArea {
 protected:
  void heroEntered() override;
};

class TriggerWithFullInventory : public HeroArea {
 protected:
  void heroEntered() override;
};
