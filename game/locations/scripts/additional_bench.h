#pragma once

#include "game/core/interaction/interaction_object.h"

// A bench that stands in a location. With a repair trigger on its object it has to be repaired first, at every visit.
class AdditionalBench : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void Repaired() override;
  std::string GetInteractionIcon() const override { return InteractionIcon; }
  bool IsBroken() const { return isBroken; }

  std::string uniqueName;

  void onCreate() override;

  FIELDS(uniqueName)

 private:
  static constexpr const char* InteractionIcon = "icon_opendoor";

  bool isBroken = false;
};
