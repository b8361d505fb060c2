#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/interaction/interaction_object.h"

// What comes down in a base, and what is left of it.

// Something that is coming down; its clip says when it has.
class BuildingDestroyingController : public Component {
 public:
  void ShowDestroyedModel();

  Ref<Object> destroyedModel;

  FIELDS(destroyedModel)
  OPERATIONS(ShowDestroyedModel)
};

// The rubble of something that was built. The survivor clears it away with his hands, and keeps what is still of use.
class BuildingDestroyedController : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool IgnoreAuto() const override { return true; }
  void PickupItem();

  void onEnable() override;

 private:
  Routine RemoveDestroyedObject();
};

// One of several heaps of debris, with the rubble that belongs to it.
class ModelRandomizer : public Component {
 public:
  void onEnable() override;

  std::vector<std::string> ModelNames;  // of templates below "RandomHomeDebris/"

  FIELDS(ModelNames)
};
