#include "game/quests/story/steps_of_places.h"

#include <map>

#include "engine/content/content_store.h"
#include "engine/core/per_run.h"
#include "game/core/game_manager.h"

namespace {

PerRun<std::map<SceneName, std::set<std::string>>> known;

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
  void read(const ContentValue& value) {
    if (value.name == "during") {
      for (const ContentValue& step : value.entries) steps.insert(step.text);
    } else if (value.name == "copiesOf") {
      for (const std::string& file : ContentStore::current().files("templates/" + value.text)) readFile(file);
    } else if (value.name == "template" && value.text.starts_with("story/")) {
      readFile("templates/" + value.text);
    }
    for (const ContentValue& entry : value.entries) read(entry);
  }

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
