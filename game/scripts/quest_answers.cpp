/*
 * Carries quest messages into the scene: objects are shown or hidden, the weather changes, doors
 * are swapped and a container opens. Each component listens for its own texts and acts in
 * OnMessage(). The mad scientist's door and the container also store their state, and bring it
 * back when the scene starts again.
 */
#include "game/scripts/quest_answers.h"

#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/environment/environment_controller.h"
#include "game/environment/weather_type.h"
#include "game/locations/location_manager.h"
#include "game/world/scene_effects.h"

REGISTER(ActivateAndDeactivateObjectOnMessage)
REGISTER(WeatherHelper)
REGISTER(MadScientistHelper)
REGISTER(SeaGifts_OpenContainer)

namespace {

constexpr StoredValues<bool> kIsSeen{"PlaceIsSeen_"};

}  // namespace

void ActivateAndDeactivateObjectOnMessage::onEnable() {
  listen(this, MessageForActivate);
  listen(this, MessageForDeActivate);
}

void ActivateAndDeactivateObjectOnMessage::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == MessageForActivate) setShown(ObjectsForActivate, true);
  // Not an alternative to the line above: if both texts are the same, one message does both, and
  // an object in both lists ends up hidden.
  if (message.text == MessageForDeActivate) setShown(ObjectsForDeActivate, false);
}

void WeatherHelper::onStart() {
  listen(this, "ChangeWeather");
  const std::string place = scenes().active().name();
  if (!LocationManager::Instance || kIsSeen.get(place)) return;
  // Marked before the weather is touched, so the place counts as seen even if clearUp() finds a
  // tornado and gives up.
  kIsSeen.set(place, true);
  clearUp("Clear");
}

void WeatherHelper::OnMessage(const QuestRuntime::Message& message) {
  message.parameter.empty() ? changeWeather() : clearUp(message.parameter);
}

// No scene stops a tornado.
void WeatherHelper::clearUp(const std::string& weather) {
  auto* sky = object().find<EnvironmentController>();
  if (!sky || !sky->CurrWeatherType() || sky->CurrWeatherType()->IsSpecial) return;
  if (sky->CurrWeatherType()->name() != weather) sky->SetWeather(weather, false);
  // The time starts again even if this weather was already there.
  lastAWhile();
}

void WeatherHelper::changeWeather() {
  auto* sky = object().find<EnvironmentController>();
  if (!sky) return;
  sky->SetWeather(Weather.get(), true);
  lastAWhile();
}

// Each lasts its whole time, also when another one was about to end.
void WeatherHelper::lastAWhile() {
  // Without this the earlier routine would still end the new weather. With a duration of 5 minutes
  // and a second call at minute 4, the weather lasts until minute 9.
  end_.stop();
  end_ = start(goOnAfterwards());
}

Routine WeatherHelper::goOnAfterwards() {
  const Ref<EnvironmentController> sky = object().find<EnvironmentController>();
  co_await realSeconds(WeatherDuration * 60.0);
  // The sky may have gone during the wait, so it is looked at again.
  if (sky) sky->SetWeather(sky->defaultWeather.get(), true);
}

void MadScientistHelper::onStart() {
  listen(this, "Event_MadScientist", enableTerminal);
  listen(this, doorOpen);
  start(restore());
}

Routine MadScientistHelper::restore() {
  // Whether the location is new is known only after this. In a new one a stored 1 is passed over.
  co_await LocationManager::initialisation();
  if (!LocationManager::Instance->isNew && storedSettings().getInt(saveName) == 1) showTerminal();
}

void MadScientistHelper::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == doorOpen) {
    setShown(ExclamatorySigh, false);
    // The usual door is back at the next visit; in this one the doors stay as they are.
    storedSettings().setInt(saveName, 0);
  } else if (showTerminal()) {
    storedSettings().setInt(saveName, 1);
  }
}

bool MadScientistHelper::showTerminal() {
  if (!StandartDoor || !EventDoor || !Terminal) return false;
  StandartDoor->setActive(false);
  setShown({EventDoor, Terminal}, true);
  return true;
}

void SeaGifts_OpenContainer::onStart() {
  listen(this, stringKey);
  // Must come before the value is read, or a new beach would find its container already open.
  if (LocationManager::Instance && LocationManager::Instance->isNew) PlayerPrefsExtend::SetInt(stringKey, 0);
  // The clip is played again on each return, as the scene itself begins with the container shut.
  if (PlayerPrefsExtend::GetInt(stringKey) == 1) playClipOf(&object());
}

void SeaGifts_OpenContainer::OnMessage(const QuestRuntime::Message&) {
  playClipOf(&object());
  PlayerPrefsExtend::SetInt(stringKey, 1);
}
