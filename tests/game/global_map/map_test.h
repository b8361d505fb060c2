/*
 * Gives map tests one fixture that opens the map scene, moves the clock and reaches places and
 * widgets by name. The static helpers look up the current instances at each call, because a
 * restart or a change of scene replaces them. Names must exist, as the lookups are dereferenced
 * unchecked.
 */
#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_clock.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/travel/trip.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/messages.h"
#include "tests/heard_messages.h"
#include "tests/location_test.h"

// A test on the game's own map. It is a Monday, and running costs energy.
class MapTest : public LocationTest {
 protected:
  using Trip = GlobalMap::Trip;
  using Way = Trip::Way;

  void openMap() {
    PlayerPrefsExtend::SetInt("FreeEnergyForOldPlayers", 0);
    begin("MapScene");
  }

  // The game is closed for that long.
  void reopenAfter(int seconds) {
    // The clock has to move between closing and opening, so that no frame of the running game sees
    // it pass.
    restart();
    later(seconds);
    openMap();
  }

  // Moves only the wall clock and runs no frame, so the game notices at its next frame, on
  // resuming or on opening.
  void later(int seconds) { time().setWall(time().wall() + std::chrono::seconds(seconds)); }

  static GlobalMap::GlobalMap& map() { return *GlobalMap::GlobalMap::Instance; }
  static GameManager& game() { return *GameManager::Instance; }
  static GlobalMap::BaseLocation& spot(const std::string& name) {
    return *map().object().child("Places/" + name)->find<GlobalMap::BaseLocation>();
  }
  static QuestRuntime::Journal& journal() {
    // Created at first use and kept across scenes, so quests added before a change of scene are
    // still there afterwards.
    if (!QuestRuntime::Journal::find(QuestRuntime::kPlayer))
      keepAcrossScenes(createObject("Journal").add<QuestRuntime::Journal>().object());
    return *QuestRuntime::Journal::find(QuestRuntime::kPlayer);
  }
  // The name of the object on which the survivor stands.
  static std::string here() { return map().GetCurrentLocation() ? map().GetCurrentLocation()->object().name() : ""; }

  static Object& widget(const std::string& name) { return *MapStatus::Instance->object().descendant(name); }
  static bool isShown(const std::string& name) { return widget(name).activeInScene(); }
  static void tap(const std::string& name) { widget(name).find<Button>()->tap(); }
  static void preview(const std::string& name) { MapStatus::Instance->choose(&spot(name)); }

  void walkTo(const std::string& name) {
    Trip trip(spot(name));
    // A failed assertion leaves only this helper; the calling test goes on.
    ASSERT_TRUE(trip.setOff(Way::Walk));
    // Two seconds more than the walk takes, then one frame in which the arrival is noticed and its
    // panel opens, to be closed below.
    later(trip.figures().WalkTime + 2);
    frame();
    tap("CloseButton");
  }
};
