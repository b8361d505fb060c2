/*
 * Keeps two records: points spent on blueprints by ID, and the IDs of those found in the world.
 * Each change goes into memory and is then handed to the settings as a whole list.
 * `readBlueprints` therefore has to run before anything is added, or the short new list would
 * replace the stored one. The crafting bench supplies the blueprints to count and is told when a
 * find changes them.
 */
#include "game/core/records/learned_blueprints.h"

#include "game/core/saving/number_pairs.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/stored_record.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/crafting_blueprint.h"

using Corvane::Inventory::CraftingWindowStandard;

namespace {

constexpr const char* kBlueprintPointsKey = "BlueprintPoints";
constexpr const char* kFoundBlueprintsKey = "FoundingBlueprints";

}  // namespace

void LearnedBlueprints::readBlueprints() {
  foundingBlueprints = SettingsExtension::GetIntArray(kFoundBlueprintsKey);
  blueprintPoints = readRecord(kBlueprintPointsKey, blueprintPoints, readPairs<std::string>);
}

void LearnedBlueprints::AddBlueprintPoints(int id, int points) {
  // `add` refuses an ID that is already there, and then nothing is written.
  if (!blueprintPoints.add(toText(id), points)) return;
  PlayerPrefsExtend::SetString(kBlueprintPointsKey, pairsText(blueprintPoints));
}

void LearnedBlueprints::ClearBlueprintPoints() {
  blueprintPoints.clear();
  PlayerPrefsExtend::SetString(kBlueprintPointsKey, "");
}

bool LearnedBlueprints::WasLearnedFoundingBlueprint(int id) const {
  return std::ranges::find(foundingBlueprints, id) != foundingBlueprints.end();
}

void LearnedBlueprints::AddSpecialBlueprint(int id) {
  if (WasLearnedFoundingBlueprint(id)) return;
  foundingBlueprints.push_back(id);
  SettingsExtension::SetIntArray(kFoundBlueprintsKey, foundingBlueprints);
  const auto& bench = CraftingWindowStandard::Instance;
  // Without a bench there is nothing to refresh; the find is stored all the same.
  if (bench) bench->regenerateBlueprints = true;
}

int LearnedBlueprints::countLearnable(int category, int level) const {
  const auto& bench = CraftingWindowStandard::Instance;
  if (!bench) return 0;
  // Learnable means: open to the player, within `level`, costing at least 1 point, not learned yet
  // and, if it must be found first, found. One that costs 0 points is never counted.
  const auto canBeLearned = [&](const CraftingBlueprint* blueprint) {
    return blueprint->playerLearnedBlueprint && blueprint->accessLevel <= level && blueprint->accessPoints >= 1 &&
           !blueprintPoints.contains(std::to_string(blueprint->_ID)) &&
           (!blueprint->isFinding || WasLearnedFoundingBlueprint(blueprint->_ID));
  };
  std::ptrdiff_t count = 0;
  for (const auto& listed : bench->craftingCategories) {
    // Counts listings: with −1, a blueprint listed in two categories counts twice.
    if (category == -1 || listed->ID == category) count += std::ranges::count_if(listed->blueprints, canBeLearned);
  }
  return static_cast<int>(count);
}
