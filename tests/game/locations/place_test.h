/*
 * Puts the survivor into a real location and collects the errors logged meanwhile, so a test can
 * demand that there were none. Things are found by the template they came from, through the
 * LocationSavingObject they carry, which means that objects without one stay unseen.
 */
#pragma once

#include <algorithm>

#include "engine/core/log.h"
#include "engine/navigation/agent.h"
#include "game/core/names/short_names.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/game_saver.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/location_saver.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/characters/hero/hero_test.h"

// The survivor in a real location, with an eye on the log.
class PlaceTest : public HeroTest {
 protected:
  using Box = BoxTrigger;
  static constexpr const char* kForest = "LevelJungleEasy";

  PlaceTest() {
    setLogListener([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) errors.emplace_back(line);
    });
  }
  // The listener holds this object, so it is taken away before errors is destroyed.
  ~PlaceTest() override { setLogListener({}); }

  static LocationManager& location() { return *LocationManager::Instance; }

  // All that has come from that template.
  static std::vector<Object*> every(std::string_view namePrefab) {
    std::vector<Object*> found;
    for (LocationSavingObject* saving : findEvery<LocationSavingObject>()) {
      if (saving->namePrefab == namePrefab) found.push_back(&saving->object());
    }
    return found;
  }

  // Empty slots are null in the list, so 10 slots with 8 nulls give 2. The box must have a
  // BoxTrigger.
  static int stacksIn(const Object& box) {
    const auto& items = box.find<Box>()->items();
    return static_cast<int>(items.size() - std::ranges::count(items, nullptr));
  }

  void putHero(Vector3 where) {
    // Moves him through his navigation agent; the short wait after it lets areas notice that he
    // has come or gone.
    hero().navAgent->warp(where);
    advance(0.1);
  }

  std::vector<std::string> errors;
};
