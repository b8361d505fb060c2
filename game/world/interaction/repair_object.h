#pragma once

#include "game/world/interaction/saved_interaction_object.h"

struct Repair_DataSO;
namespace Corvane::Inventory {
enum class RepairOptions : int;
}

// Opens the repair window with the recipe of the thing's trigger. The thing hears of it when that is paid.
void askForRepairOf(InteractionObject& thing);

// Something broken whose repair sets off the actions beside it. What it needs is drawn at the first look, and is the
// same at every visit.
class RepairObject : public Saved<Repair_DataSO, SavedInteractionObject> {
 public:
  using RepairOptions = Corvane::Inventory::RepairOptions;

  RepairObject();

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void Repaired() override;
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
  void write(Repair_DataSO& record) const override;
  void read(const Repair_DataSO& record) override;

 private:
  void showState();
};
