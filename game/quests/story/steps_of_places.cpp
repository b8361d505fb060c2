#include "game/quests/story/steps_of_places.h"

#include "engine/core/clock.h"
#include "engine/core/per_run.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/global_settings_locations.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"

namespace {

// In a quest's file this stands for the place that chance draws. Whoever draws it keeps the scene in a tag: without
// braces where texts show its name by those with them. For a bag in a cave the place above is kept, too.
constexpr const char* kDrawnPlace = "{location}";
constexpr const char* kTagsOfDrawnPlace[] = {"above", "location", kDrawnPlace};

PerRun<std::pair<int64_t, std::set<SceneName>>> ofFrame;  // the whole map asks at once

std::optional<SceneName> sceneOf(const std::string& place, const QuestRuntime::Quest& quest) {
  if (place != kDrawnPlace) return parseEnum<SceneName>(place);
  for (const char* tag : kTagsOfDrawnPlace) {
    if (const auto drawn = parseEnum<SceneName>(quest.tag(tag))) return drawn;
  }
  return std::nullopt;
}

}  // namespace

std::optional<SceneName> placeOf(const QuestRuntime::Quest& quest) {
  std::optional<SceneName> place;
  // An errand that an older game has saved whole doesn't know where it goes on, but its file does.
  const QuestRuntime::Quest* file = QuestRuntime::findQuest(quest.id);
  for (const QuestRuntime::Node& node : quest.nodes) {
    if (node.state() != QuestRuntime::NodeState::Active || quest.isBarred(node)) continue;
    const QuestRuntime::Node* step = file ? file->node(node.id) : &node;
    if (const auto scene = step ? sceneOf(step->at, quest) : std::nullopt) place = scene;
  }
  return place;
}

const std::set<SceneName>& placesOfTasks() {
  auto& places = ofFrame.second;
  if (std::exchange(ofFrame.first, time().frame()) == time().frame() || !playerJournal()) return places;
  places.clear();
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    if (const auto place = placeOf(*quest)) places.insert(*place);
  }
  return places;
}

std::optional<bool> goesOnHere(const std::string& quest) {
  const auto* own = playerQuest(quest);
  const auto goal = own ? placeOf(*own) : std::nullopt;
  if (!goal) return std::nullopt;
  const auto* here = GlobalSettingsLocations::settingOf(GameManager::GetActiveSceneName());
  const auto* place = here ? here->mapLocationConfiguration.get() : nullptr;
  return place && place->leadsTo(*goal);
}
