#pragma once

#include "game/world/interaction/saved_interaction_object.h"

namespace Corvane::Inventory {
enum class RepairOptions : int;
}

// Opens the repair window with the recipe of the thing's trigger. The thing hears of it when that is paid.
void askForRepairOf(InteractionObject& thing);

// Something broken whose repair sets off the actions beside it. What it needs is drawn at the first look, and is the
// same at every visit.
class RepairObject : public SavedInteractionObject {
 public:
  using RepairOptions = Corvane::Inventory::RepairOptions;

  RepairObject();

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void Repaired() override;
  std::optional<std::string> CreateSaveState() const override;
  RepairOptions RandomOptionSelect() const;

  void onStart() override;

  std::vector<RepairOptions> SpecificRepairOptions;  // to draw from; all, where it is empty
  bool IsOptionSelected = false;
  RepairOptions repairOptionsID{};
  bool isRepaired = false;
  // How it looks before and after, also at a later visit.
  Ref<Object> BrokenLook;
  Ref<Object> RepairedLook;

  FIELDS(SpecificRepairOptions, BrokenLook, RepairedLook)

 protected:
  void restore(const std::string& dataJson) override;

 private:
  void showState();
};
