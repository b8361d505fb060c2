/*
 * Runs a film once when the hero enters the area, with the joystick hidden meanwhile. onEnable
 * looks the joystick up, onAreaEnter hides it and starts the film, and a delayed call to
 * JoystickOn shows it again.
 */
#include "game/core/scene_scripts/timeline_activator_films.h"

#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/widgets/controls/joystick.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"

REGISTER(TimelineActivatorFilms)

namespace {

constexpr double kSecondsWithoutJoystick = 9.5;

}  // namespace

void TimelineActivatorFilms::onEnable() {
  joystick = findFirst<Joystick>();
}

void TimelineActivatorFilms::onAreaEnter(Collider& other) {
  if (startDirector || !director || !isHero(other)) return;
  startDirector = true;
  // Hiding it also lets go of it, so that he stops.
  setShown(joystick, false);
  director->object().setActive(true);
  director->play();
  CutSceneManager::playingScene = director;
  // The delay is fixed and not taken from the film: the joystick is back after 9.5 seconds,
  // however long that runs.
  callLater(this, &TimelineActivatorFilms::JoystickOn, kSecondsWithoutJoystick);
}

void TimelineActivatorFilms::JoystickOn() {
  setShown(joystick, true);
}
