#pragma once

#include <vector>

#include "engine/content/asset.h"
#include "game/core/interaction/interaction_object.h"

// What one blow of a tool does to a raided building, and to the tool. Parts of a point of wear are gathered.
struct InstrumentDataFloat {
  RequiredInstrument Instrument = RequiredInstrument::None;
  float InstrumentDamage = 0;
  float InstrumentDurabilityLoss = 0;

  FIELDS(Instrument, InstrumentDamage, InstrumentDurabilityLoss)
};

// The tools with which a raided building can be broken.
class RaidDestroyInstruments : public Asset {
 public:
  std::vector<InstrumentDataFloat> Instruments;

  FIELDS(Instruments)
};
