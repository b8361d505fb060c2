#pragma once

#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/passing_place.h"
#include "tests/game/global_map/map_test.h"

// A test on the older map, with a survivor who has just opened it at home.
class ClassicMapTest : public MapTest {
 protected:
  ClassicMapTest() {
    PlayerPrefsExtend::SetFloat("LVL", 16);
    PlayerPrefsExtend::SetInt("FreeEnergyForOldPlayers", 0);
    begin("ClassicMap");
  }

  // The game is closed for that long. Only a place that the test asks for comes.
  void openAfter(int seconds, std::optional<int> askedFor = std::nullopt) {
    restart();
    later(seconds);
    askedFor ? Classic::kPlaceAskedFor.set(*askedFor) : Classic::kPlaceAskedFor.remove();
    begin("ClassicMap");
  }

  void waitFor(int seconds) {
    later(seconds);
    advance(1.2);
  }

  void walkOver(const std::string& name) {
    press(name);
    press("WalkBtn");
    waitFor(1500);
    ASSERT_EQ(standsAt(), name);
  }

  void enter() {
    CurrentLocation::Instance->LevelEnter();
    arrive();
  }

  static Object& part(const std::string& name) { return *CurrentLocation::Instance->object().descendant(name); }
  static FindWayToLocation& icon(const std::string& name) { return *part(name).find<FindWayToLocation>(); }
  static Button& button(const std::string& name) { return *part(name).find<Button>(); }
  static void press(const std::string& name) { button(name).tap(); }
  static std::string standsAt() {
    const FindWayToLocation* place = CurrentLocation::Instance->CurLocation;
    return place ? place->id() : "";
  }
};
