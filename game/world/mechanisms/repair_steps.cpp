/*
 * Finds the row of a table that fits a mechanism's name and level, and answers from the number
 * stored for that row what can be worked on, how it looks, and which message and title go with it.
 * A name that fits no row stays a kit; a kit has no row, so callers deal with it before they look
 * one up. markAsDone writes the number that the other answers read back.
 */
#include "game/world/mechanisms/repair_steps.h"

#include "engine/text/strings.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/shared_values.h"

namespace {

struct Repair {
  std::string_view name;  // "#" stands for the step
  StoredValue<int> state;
  std::string_view message;
  std::string_view title;
};

// In the order of `RepairStep::Of`.
constexpr Repair kRepairs[] = {
    {"Bridge 1", Stored::kBridgeRepaired, "QuestBridge:Repaired", "Inventory/BridgeRepair_Name"},
    {"Pier #", Stored::kPierRepaired, "Repaied:HomeWraf", "Inventory/Pier#Repair_Name"},
    {"Boat #", Stored::kBoatRepaired, "Repaied:Boat", "Inventory/Boat#Repair_Name"},
    {"ATV Repair 1", Stored::kATVRepaired, QuestMessages::kATVCreated, "Inventory/ATVRepair_Name"},
    {"ATV Upgrade #", Stored::kATVUpgrade, "ATV:Upgraded", "Inventory/ATV#Upgrade_Name"},
    {"FishingSpider 1", Stored::kFishingSpiderRepaired, "", "Inventory/FishingSpiderRepair_Name"},
    {"Watermill 1", Stored::kWatermillRepaired, "", "Inventory/WatermillRepair_Name"},
};

// Not for a kit: its value lies one past the last row.
const Repair& repairOf(RepairStep::Of what) {
  return kRepairs[static_cast<size_t>(what)];
}

}  // namespace

RepairStep::RepairStep(std::string_view uniqueName, int level) {
  for (const Repair& repair : kRepairs) {
    // With level 2, "Pier #" becomes "Pier 2". The same name given with level 1 fits no row and
    // stays a kit.
    if (replaced(repair.name, "#", std::to_string(level)) != uniqueName) continue;
    what_ = static_cast<Of>(&repair - kRepairs);
    // Names without "#" keep step 1, whatever level is passed.
    if (contains(repair.name, "#")) step_ = level;
  }
}

int RepairStep::lastDone() const {
  return repairOf(what_).state.get();
}

bool RepairStep::isOffered() const {
  if (is(Of::Kit)) return true;
  if (is(Of::ATVUpgrade) || (is(Of::Boat) && step_ > 1)) return false;
  // With 1 stored only step 2 is offered: neither a finished step nor one that skips ahead.
  return lastDone() == step_ - 1;
}

std::optional<bool> RepairStep::looksRepaired() const {
  if (is(Of::Kit)) return std::nullopt;
  // With 2 stored, step 1 answers none and step 2 true, so an upgrade never answers false.
  if (is(Of::ATVUpgrade) && lastDone() != step_) return std::nullopt;
  if (is(Of::ATV) && lastDone() >= step_ && Stored::kATVUpgrade.get() != 0) return std::nullopt;
  return lastDone() >= step_;
}

bool RepairStep::waitsForPier() const {
  return is(Of::Boat) && Stored::kPierRepaired.get() < step_;
}

void RepairStep::markAsDone() const {
  if (is(Of::Kit)) return;
  repairOf(what_).state.set(step_);
  if (is(Of::ATV)) Stored::kHasATV.set(true);
}

std::string RepairStep::message() const {
  return is(Of::Kit) ? "" : std::string(repairOf(what_).message);
}

std::string RepairStep::titleTerm() const {
  return is(Of::Kit) ? "" : replaced(repairOf(what_).title, "#", std::to_string(step_));
}
