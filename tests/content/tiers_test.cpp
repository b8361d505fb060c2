/*
 * Holds content against two rules about completeness. The first test walks through the JSON files
 * of three folders and wants lists that tell tiers apart to have every tier from their lowest to
 * the last. The second goes through the locations of the global settings and wants an additional
 * spawn template for those that have enemies, apart from the exceptions it names.
 */
#include <functional>
#include <set>

#include "game/core/names/tier.h"
#include "game/core/scene_name.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_spawn_settings.h"
#include "tests/game_test.h"

namespace {

// Handed to tierOfLevel() to get the tier at which the check ends.
constexpr int kBeyondAnyLevel = 999;

// By these names a list's entries say for which tier they are. Elsewhere the nearest one below is taken.
const std::set<std::string> kTierMembers{"QuestTier", "PlayerTier", "Tier", "tier"};
const std::set<std::string> kTakesNearest{"tierLocationSpawnSettings"};

// The step from T0 is spelled out. From T1 on the numbers are taken to follow each other without a
// gap.
Tier next(Tier tier) {
  return tier == Tier::T0 ? Tier::T1 : static_cast<Tier>(static_cast<int>(tier) + 1);
}

// Only the direct members of each entry are looked at, since visit() comes to nested lists by
// itself.
std::set<Tier> tiersOf(const ContentValue& list) {
  std::set<Tier> tiers;
  for (const ContentValue& entry : list.entries) {
    for (const ContentValue& member : entry.entries) {
      if (kTierMembers.contains(member.name) && member.is(ContentValue::Kind::Text))
        tiers.insert(parseEnum<Tier>(member.text).value());
    }
  }
  return tiers;
}

// A list with a single tier is for everybody.
TEST_F(GameTest, ATableThatGoesByTierLeavesNoneOutUpToTheLast) {
  std::size_t checked = 0;
  const std::function<void(const ContentValue&, const std::string&)> visit = [&](const auto& value, const auto& file) {
    // What lies inside is visited before the list itself is judged, so a list that is let off
    // below still has its inner lists checked.
    for (const ContentValue& entry : value.entries) visit(entry, file);
    if (!value.is(ContentValue::Kind::List) || kTakesNearest.contains(value.name)) return;
    const std::set<Tier> tiers = tiersOf(value);
    if (tiers.size() < 2) return;
    ++checked;
    // The count starts at the lowest tier present: a list with only the second and fourth fails
    // for the third and for any after the fourth, but not for the first.
    for (Tier tier = *tiers.begin(); tier <= tierOfLevel(kBeyondAnyLevel); tier = next(tier))
      EXPECT_TRUE(tiers.contains(tier)) << file << ":" << value.line << " has nothing for " << textOf(tier);
  };
  for (const char* folder : {"templates", "LevelDependingSettings", "quests"}) {
    for (const std::string& file : ContentStore::current().files(folder)) {
      if (file.ends_with(".json")) visit(parseContent(loadText(file).value()).value, file);
    }
  }
  EXPECT_GT(checked, 20u);
}

// What an event or a raid has set up there is over once it is won.
TEST_F(GameTest, WhereverEnemiesStandForHoursOthersComeOnceTheyAreDead) {
  // Has to run before Instance is used below.
  GlobalSettingsLocations::Init();
  const std::set<SceneName> over{SceneName::Prison, SceneName::Adventurer, SceneName::LarsonShop,
                                 SceneName::TipOffFromRaiders};
  for (const SettingLocation& place : GlobalSettingsLocations::Instance->locationsAfterPastTime) {
    const std::string name = textOf(place.nameScene);
    const LocationSpawnSettings* table = place.GetActualSpawnSettings();
    if (!table || table->settingsEnemy.empty() || over.contains(place.nameScene) || name.starts_with("Event_"))
      continue;
    EXPECT_TRUE(ContentStore::current().has("templates/AdditionalSpawn/" + name + "_AddSpawn.json")) << name;
  }
}

}  // namespace
