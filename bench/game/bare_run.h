#pragma once

#include <optional>

#include "engine/content/content.h"
#include "engine/content/content_files.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"

// A run with the game's content and an empty saved game, in which a benchmark sets up only what it measures.
class BareRun {
 public:
  BareRun() {
    openStoredSettings({});
    run_.emplace();
    scenes().setSource(std::make_shared<ContentSceneSource>());
  }

 protected:
  static Object& addManagers() {
    Object& game = createObject("GameManager");
    game.add<EventManager>();
    game.add<GameManager>();
    return game;
  }

  // The location "Clean_scene", with nothing but a floor.
  static void addBareFloor() {
    auto bare = std::make_shared<ContentFiles>();
    bare->write("scenes/Clean_scene.json", R"([{ "template": "kit/BareFloor" }])");
    ContentStore::current().add(bare);
  }

  std::optional<Run> run_;
};
