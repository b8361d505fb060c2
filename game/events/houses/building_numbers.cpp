/*
 * Draws a house number from a fixed table, passing over those drawn before, and stores the list of
 * drawn numbers in the settings. A number drawn for one kind of house counts as seen for the other
 * too.
 */
#include "game/events/houses/building_numbers.h"

#include <algorithm>
#include <span>

#include "engine/core/run.h"
#include "game/core/saving/settings_extension.h"
#include "game/events/houses/step_file.h"

namespace {

constexpr const char* kShownKey = "LocationsShown";
constexpr int kNeighbourNumbers[] = {0,  1,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 26, 27, 28,
                                     29, 32, 33, 34, 36, 37, 39, 40, 48, 50, 51, 52, 53, 54, 57};
constexpr int kPrisonNumbers[] = {0, 1, 2};

// Once he has seen as many as there are, all are new again, and the list keeps only its last few.
int drawUnseen(std::span<const int> table, const char* plans, std::ptrdiff_t keptOfAFullList) {
  std::vector<int> candidates(table.begin(), table.end());
  std::erase_if(candidates,
                [&](int number) { return !Neighbor::NeighborLocationFileHelper::GetLocationFile(plans, number); });
  if (candidates.empty()) return table.front();

  std::vector<int> shown = SettingsExtension::GetIntArray(kShownKey);
  // A list shorter than the candidates can't rule out all of them, so one is left to pick. With
  // prisons 0, 1 and 2 and the list 0, 2 only 1 remains; the next draw finds three entries, keeps
  // just the 1, and may pick any prison.
  if (shown.size() < candidates.size()) {
    for (const int number : shown) std::erase(candidates, number);
  } else {
    shown.erase(shown.begin(), shown.end() - keptOfAFullList);
  }
  shown.push_back(dice().pick(candidates));
  SettingsExtension::SetIntArray(kShownKey, shown);
  return shown.back();
}

}  // namespace

int LocationNumberHandler::GetRandomStaticNeighborNumber() {
  return drawUnseen(kNeighbourNumbers, Neighbor::kNeighbourPlans, 0);
}

int PrisonLocationNumberHandler::GetRandomLocationNumber() {
  return drawUnseen(kPrisonNumbers, Neighbor::kPrisonPlans, 1);
}
