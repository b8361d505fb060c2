#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "game/core/saving/stored_value.h"

class Button;
enum class SceneName : int;

// The way on for a survivor whom no drone brings back: he loses all that no quest needs, and wakes somewhere else.
class Resurrection {
 public:
  // It is paid for, and is his again if the game ends before it has arrived.
  static constexpr StoredValue<bool> kDroneIsOnItsWay{"ReanimatorOnItsWay"};

  // Where the story wants him; none when he may go home.
  static std::optional<SceneName> prescribedScene();
  static void wakeIn(SceneName scene);
  static void wakeAtHome();
  static void makeReady(const std::string& scene);  // in which he is about to wake, also after a restart
  // He no longer stands below the place where he fell, unless he wakes there.
  static void forgetWayDown(const std::string& scene);
};

// The popup after his death. It comes slowly, and the music is silent while it is there.
class DeathPopupHelper : public Component {
 public:
  // Without a drone to be had, the other way out is the bright one, and has its key.
  void offerDrone(bool hasOne, bool canBuyOne);

  void onEnable() override;
  void onDisable() override;

  float speed = 1;
  Ref<Button> reanimateButton;
  Ref<Button> resurrectButton;
  Ref<Object> supply;   // how many he has
  Ref<Object> noDrone;  // or that he has none

  FIELDS(speed, reanimateButton, resurrectButton, supply, noDrone)

 private:
  Routine fadeIn();
};
