#include "game/quests/story/steps_of_places.h"

#include <algorithm>
#include <map>

#include "engine/content/content_store.h"
#include "engine/core/clock.h"
#include "engine/core/per_run.h"
#include "engine/localisation/localisation.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/global_settings_locations.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest.h"

namespace {

PerRun<std::map<SceneName, std::set<std::string>>> known;
PerRun<std::pair<int64_t, std::set<SceneName>>> ofFrame;  // the whole map asks at once

// What a place takes in is written in files of their own.
class StepsInFiles {
 public:
  void readFile(const std::string& path) {
    std::string file;
    if (!read_.insert(path).second) return;
    if (const auto tree = ContentStore::current().parse(path, file)) read(*tree);
  }

  std::set<std::string> steps;

 private:
  // What stands in a gate is there only while that is open: the supper of one quest is no place for the errand of
  // another.
  void read(const ContentValue& value, const ContentValue* around = nullptr) {
    const ContentValue* gate = value.member("StoryGate");
    const ContentValue* during = gate ? gate->member("during") : nullptr;
    for (const ContentValue& step : during ? during->entries : std::vector<ContentValue>()) {
      const auto isOfSameQuest = [&](const ContentValue& outer) { return questOf(outer.text) == questOf(step.text); };
      if (!around || std::ranges::any_of(around->entries, isOfSameQuest)) steps.insert(step.text);
    }
    if (value.name == "copiesOf") {
      for (const std::string& file : ContentStore::current().files("templates/" + value.text)) readFile(file);
    } else if (value.name == "template" &&
               (value.text.starts_with("story/") || value.text.starts_with("World/places/"))) {
      readFile("templates/" + value.text);
    }
    for (const ContentValue& entry : value.entries) read(entry, during ? during : around);
  }

  static std::string questOf(const std::string& step) { return step.substr(0, step.find('/')); }

  std::set<std::string> read_;
};

}  // namespace

const std::set<std::string>& stepsIn(SceneName place) {
  const auto [entry, isNew] = known.try_emplace(place);
  const auto& scenes = GameManager::Scenes();
  if (isNew && scenes.contains(place)) {
    StepsInFiles files;
    files.readFile("scenes/" + scenes.at(place));
    entry->second = std::move(files.steps);
  }
  return entry->second;
}

std::set<SceneName> placesNamedIn(const QuestRuntime::Quest& quest) {
  std::vector<std::string> goals;
  for (const auto& content : quest.contents(QuestRuntime::Category::Hud)) {
    if (const auto* body = content.as<QuestRuntime::BodyContent>()) goals.push_back(body->text.filled(quest));
  }
  std::set<SceneName> places;
  for (const SettingLocation* setting : GlobalSettingsLocations::all()) {
    const auto* place = setting->mapLocationConfiguration.get();
    const std::string name = place ? localisation().textOrTerm(place->nameTerm()) : "";
    const auto isNamed = [&](const std::string& goal) {
      return goal.starts_with(name + ":") || goal.starts_with(name + ",");
    };
    if (!name.empty() && std::ranges::any_of(goals, isNamed)) places.insert(setting->nameScene);
  }
  return places;
}

const std::set<SceneName>& placesOfTasks() {
  auto& places = ofFrame.second;
  if (std::exchange(ofFrame.first, time().frame()) == time().frame() || !playerJournal()) return places;
  places.clear();
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    if (quest->state() == QuestRuntime::QuestState::Active) places.merge(placesNamedIn(*quest));
  }
  return places;
}

std::optional<bool> isGoalHere(const std::string& quest) {
  const auto* own = playerQuest(quest);
  const std::set<SceneName> named = own ? placesNamedIn(*own) : std::set<SceneName>();
  if (named.empty()) return std::nullopt;
  const auto* here = GlobalSettingsLocations::settingOf(GameManager::GetActiveSceneName());
  const auto* place = here ? here->mapLocationConfiguration.get() : nullptr;
  return place && std::ranges::any_of(named, [&](SceneName scene) { return place->leadsTo(scene); });
}
