#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "game/global_map/classic/classic_values.h"

namespace Classic {

constexpr StoredValue<int> kPlaceAskedFor{"RandomeTimeLock"};  // its number; it comes when the map next opens
constexpr StoredValue<int> kPlacePutOff{"PlacePutOff"};        // and the one after it
constexpr StoredValue<std::string> kNewestPlace{"LastLocalName"};

// Of each passing place, by its name.
constexpr StoredValues<float> kWholeLife{"OnceSaveTime"};    // as it was drawn for the newest one
constexpr StoredValues<float> kTimeToReach{"LiveTimeLock"};  // none while it waits for him anyway

// That place comes next. One that the radio has announced already comes after it.
void askForPlace(int kind);

// One of the six places that are on the older map for a while. Its life goes by the clock, wherever the survivor is.
struct PassingPlace {
  // Aid, plane, car, trader, the raiders' camp, the house that they tell of.
  static const std::array<PassingPlace, 6> kAll;
  static const PassingPlace& named(std::string_view name);
  // All lives are stored as what was left of them at one moment. This moves that moment to now.
  static void noteTime();

  void appearAt(Vector3 point) const;
  void moveTo(Vector3 point) const;
  std::optional<Vector3> position() const;
  bool isOnTheMap() const;

  int secondsLeft() const;  // below 0 once it is overdue
  void setSecondsLeft(int seconds) const;

  // He is there, is on his way there or away from there, or his bag lies there.
  bool isHeld() const;
  // When its time is up and nothing holds it, it goes with all that happened there. Answers whether it has.
  bool endIfDue() const;
  void forget() const;

  std::string name;  // of its icon, and part of stored keys
  SceneName scene;
  int life;          // in seconds; 0: drawn each time
  const char* news;  // the term that announces it

 private:
  int drawLife() const;
};

}  // namespace Classic
