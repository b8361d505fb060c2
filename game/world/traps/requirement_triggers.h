#pragma once

#include "game/core/interaction/hero_area.h"

class InteractionObject;

// He has pressed the button beside something that he can't use: names the tool that he lacks, or his full bag. Answers
// whether there was something to tell.
bool tellWhatIsLacking();
bool tellWhatIsLacking(InteractionObject& thing);

// Areas around a thing that tell the survivor, as he walks up, what he lacks for it.

// A body can be burnt by whoever comes with fuel.
class TriggerNeedGas : public HeroArea {
 protected:
  void heroEntered() override;
};
class TriggerNeedGasCanister : public TriggerNeedGas {};

// Names the plainest of the tools that the thing asks for.
class TriggerNeedInstruments : public HeroArea {
 protected:
  void heroEntered() override;
};

// Any axe or pick will do.
class TriggerNeedVizuDoz : public HeroArea {
 protected:
  void heroEntered() override;
};

// Tells him when what lies here would not fit into his bag.
class TriggerWithFullInventory : public HeroArea {
 protected:
  void heroEntered() override;
};
