/*
 * Small answers to quest messages, to the survivor entering an area or to the start of a scene:
 * things are shown or hidden, a door is released, light and weather change. MadScientistHelper is
 * the one that writes to the stored settings itself, so that its event can be set up again at a
 * later visit.
 */
#include "game/locations/scripts/scene_reactions.h"

#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/environment/day_night_controller.h"
#include "game/environment/environment_controller.h"
#include "game/environment/weather_type.h"
#include "game/locations/location_manager.h"
#include "game/quest_scenes/portal_light_controller.h"
#include "game/world/interaction/door_object.h"
#include "game/world/scene_effects.h"

REGISTER(ActivateAndDeactivateObjectOnMessage)
REGISTER(BunkerBubbleComputer)
REGISTER(OpenDoorTrigger)
REGISTER(ActivateParticle)
REGISTER(UndegroundHeroLightControll)
REGISTER(WeatherHelper)
REGISTER(MadScientistHelper)

namespace {

constexpr double kSecondsOfBubble = 1;
constexpr double kSecondsToParticles = 2;
constexpr float kLampUnderground = 0.8f;
constexpr Colour kGreen{0, 1, 0, 1};

}  // namespace

void ActivateAndDeactivateObjectOnMessage::onEnable() {
  listen(this, MessageForActivate);
  listen(this, MessageForDeActivate);
}

void ActivateAndDeactivateObjectOnMessage::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == MessageForActivate) setShown(ObjectsForActivate, true);
  // The two tests are independent: if both messages have the same text, one message shows the
  // first list and hides the second.
  if (message.text == MessageForDeActivate) setShown(ObjectsForDeActivate, false);
}

void BunkerBubbleComputer::heroEntered() {
  tellPlayer(Bubble);
  // Once the area is gone, a second later, the remark cannot come again.
  destroy(&object(), kSecondsOfBubble);
}

void OpenDoorTrigger::onStart() {
  door = object().findAbove<DoorObject>();
  if (door) door->canInteract = false;
}

void OpenDoorTrigger::heroEntered() {
  if (door) door->canInteract = true;
  if (lightLamp) lightLamp->firstColor = lightLamp->secondColor = kGreen;
}

void ActivateParticle::onCreate() {
  callLater([this] { setPlaying(&object(), true); }, kSecondsToParticles);
}

void UndegroundHeroLightControll::onStart() {
  if (!PlayerMainCharacterController::Instance) return;
  PlayerMainCharacterController::Instance->FlashlightState(true, true, kLampUnderground);
  // This removes the whole object that carries the controller, not just the component.
  if (DayNightController::Instance) destroy(&DayNightController::Instance->object());
}

Routine WeatherHelper::changeWeather() {
  const Ref<EnvironmentController> sky = object().find<EnvironmentController>();
  if (!sky) co_return;
  sky->SetWeather(Weather.get(), true);
  // The duration is in minutes of real time, so 5 means a wait of 300 seconds.
  co_await realSeconds(WeatherDuration * 60.0);
  // The sky may have been destroyed during the wait, which is why it is held in a Ref and tested
  // again.
  if (sky) sky->SetWeather(sky->defaultWeather.get(), true);
}

void MadScientistHelper::onStart() {
  listen(this, "Event_MadScientist", enableTerminal);
  listen(this, doorOpen);
  start(restore());
}

Routine MadScientistHelper::restore() {
  co_await LocationManager::initialisation();
  // isNew is read only after the location has initialised. A new location keeps its usual door
  // whatever was stored.
  if (!LocationManager::Instance->isNew && storedSettings().getInt(saveName) == 1) showTerminal();
}

void MadScientistHelper::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == doorOpen) {
    setShown(ExclamatorySigh, false);
    // With 0 stored, the next visit does not bring the terminal back. The event door and the
    // terminal stay as they are for now.
    storedSettings().setInt(saveName, 0);
  } else if (showTerminal()) {
    storedSettings().setInt(saveName, 1);
  }
}

bool MadScientistHelper::showTerminal() {
  // All three must be there before anything changes, so the usual door does not vanish without
  // another in its place.
  if (!StandartDoor || !EventDoor || !Terminal) return false;
  StandartDoor->setActive(false);
  setShown({EventDoor, Terminal}, true);
  return true;
}
