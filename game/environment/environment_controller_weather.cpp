// Which weather there is, for how long, and how one passes into the next.

#include "engine/audio/sound_source.h"
#include "engine/content/loading.h"
#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "engine/text/numbers.h"
#include "game/core/event_manager.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/saving/shared_values.h"
#include "game/environment/environment_controller.h"
#include "game/environment/environment_events.h"
#include "game/environment/fade.h"
#include "game/environment/sky_effects.h"
#include "game/environment/weather_type.h"

namespace {

constexpr StoredValue<std::string> kCurrWeather{"CurrWeatherType"};
constexpr StoredValue<std::string> kPrevWeather{"PrevWeatherType"};
constexpr StoredDate kLastChange{"LastDateChangeWeather", StoredDate::Form::Text};
constexpr const char* kTornado = "Tornado";
constexpr double kSecondsToFirstTornado = 2 * 3600;

// An absent date is written down on the first reading, so that the moment stays put on later ones.
// For the tornado that is 7200 seconds after somebody first asks.
DateTime dateOrFromNow(const StoredDate& stored, double seconds) {
  if (!stored.get()) stored.set(trustedLocalNow() + TimeSpan::ofSeconds(seconds));
  return stored.get().value_or(trustedLocalNow());
}

double secondsSince(const DateTime& date) {
  return (trustedLocalNow() - date).totalSeconds();
}

// What began in the future is over: somebody has set the clock.
double secondsLeft(const DateTime& begin, float minutes) {
  // With 5 minutes, a begin 120 seconds ago leaves 300 - 120 = 180 seconds, and one 400 seconds
  // ago leaves 0 rather than -100.
  const double since = secondsSince(begin);
  return since < 0 ? 0 : std::max(minutes * kSecondsInMinute - since, 0.0);
}

bool isTornado(const WeatherType& weather) {
  return weather.IsSpecial && weather.name() == kTornado;
}

}  // namespace

DateTime EnvironmentController::LastDateChangeWeather() {
  return dateOrFromNow(kLastChange, 0);
}

DateTime EnvironmentController::tornadoAppearTime() {
  return dateOrFromNow(Stored::kTornadoAppearTime, kSecondsToFirstTornado);
}

void EnvironmentController::SetTornadoAppearTime(const DateTime& date) {
  Stored::kTornadoAppearTime.set(date);
}

// Reads the stored date itself, since tornadoAppearTime() would set one where there is none. Being
// static, it goes by kTornadoMinutes and not by the tornadoLifeTime of a place.
bool EnvironmentController::isTornadoAtHome() {
  const std::optional<DateTime> arrival = Stored::kTornadoAppearTime.get();
  return arrival && secondsLeft(*arrival, kTornadoMinutes) > 0;
}

WeatherType* EnvironmentController::CurrWeatherType() const {
  return currWeatherType;
}

WeatherType* EnvironmentController::PrevWeatherType() const {
  return prevWeatherType;
}

// Null stands for defaultWeather, which has to be set because its name is read at once. The
// weather is saved by name, so that each place can look up its own preset for it.
void EnvironmentController::setCurrWeatherType(WeatherType* weather) {
  currWeatherType = weather ? weather : defaultWeather.get();
  kCurrWeather.set(currWeatherType->name());
}

void EnvironmentController::setPrevWeatherType(WeatherType* weather) {
  prevWeatherType = weather ? weather : defaultWeather.get();
  kPrevWeather.set(prevWeatherType->name());
}

// Empty entries are passed over, and null comes back when the place has no such preset. Of two
// with one name the first counts.
WeatherType* EnvironmentController::presetNamed(std::string_view name) const {
  const auto found = std::ranges::find_if(weatherTypes, [&](const auto& type) { return type && type->name() == name; });
  return found == weatherTypes.end() ? nullptr : found->get();
}

void EnvironmentController::InitWeather() {
  // A saved name that this place has no preset for becomes defaultWeather here, and is saved as
  // such.
  setPrevWeatherType(presetNamed(kPrevWeather.get()));
  setCurrWeatherType(presetNamed(kCurrWeather.get()));
  // A tornado that is raging now goes before the saved weather. A date still ahead leaves 0
  // seconds and changes nothing here; ToggleWeatherRoutine() waits for it.
  if (secondsLeft(tornadoAppearTime(), tornadoLifeTime) > 0) setCurrWeatherType(presetNamed(kTornado));

  // A tornado goes by its own time, other special weather stays until somebody ends it.
  const bool hasPassed = isTornado(*currWeatherType) && secondsLeft(tornadoAppearTime(), tornadoLifeTime) <= 0;
  // A LifeTime of 10 is over after more than 600 seconds. Where no date was saved yet, the call
  // sets it to now, and the weather begins fresh.
  const bool isOver = secondsSince(LastDateChangeWeather()) > currWeatherType->LifeTime * kSecondsInMinute;
  const bool isNext = hasPassed || (isOver && !currWeatherType->IsSpecial);
  // Setting the weather that is current already leaves its dates alone, so it only gets what
  // remains of its time. Both ways change the look at once, without a blend.
  isNext ? SetNewWeather(false) : SetWeather(currWeatherType.get(), false);
}

void EnvironmentController::SetWeather(const std::string& weatherType, bool isToggleSmooth) {
  if (WeatherType* weather = presetNamed(weatherType)) SetWeather(weather, isToggleSmooth);
}

void EnvironmentController::SetWeather(WeatherType* weather, bool isToggleSmooth) {
  // The old timer has to go first, or it would end the new weather at the hour meant for the old
  // one.
  toggleWeatherRoutine.stop();
  if (weather != currWeatherType) {
    setPrevWeatherType(currWeatherType);
    setCurrWeatherType(weather);
    kLastChange.set(trustedLocalNow());
    if (isTornado(*currWeatherType)) SetTornadoAppearTime(trustedLocalNow());
  }
  // The routine works out its wait from the current weather and the dates, so these have to be
  // written before it starts.
  toggleWeatherRoutine = start(ToggleWeatherRoutine());
  // Listeners already get the new weather from CurrWeatherType(), while the light, haze and colour
  // have not yet begun to move towards it.
  EventManager::TriggerEvent(EnvironmentEvents::WEATHER_CHANGED);
  ToggleWeather(isToggleSmooth);
}

// Special weather is not drawn here; it has to be asked for or, like the tornado, come by its
// date. With nothing to draw from, defaultWeather takes the turn.
void EnvironmentController::SetNewWeather(bool isToggleWeatherSmooth) {
  std::vector<WeatherType*> candidates;
  for (WeatherType* weather : weatherTypes) {
    const bool cameTwice = weather == prevWeatherType && weather == currWeatherType;
    if (weather && !weather->IsSpecial && !cameTwice) candidates.push_back(weather);
  }
  // The time begins anew also for the same weather, or it would be drawn again in every frame.
  kLastChange.set(trustedLocalNow());
  SetWeather(candidates.empty() ? defaultWeather.get() : dice().pick(candidates), isToggleWeatherSmooth);
}

// A place without a tornado preset draws ordinary weather instead.
void EnvironmentController::RunTornado(bool isToggleWeatherSmooth) {
  WeatherType* tornado = presetNamed(kTornado);
  tornado ? SetWeather(tornado, isToggleWeatherSmooth) : SetNewWeather(isToggleWeatherSmooth);
}

// Waits for the end of the weather or for the tornado's date, whichever is first. The weather it
// then sets starts this routine anew, and so the chain goes on.
Routine EnvironmentController::ToggleWeatherRoutine() {
  const double delay = isTornado(*currWeatherType) ? secondsLeft(tornadoAppearTime(), tornadoLifeTime)
                                                   : secondsLeft(LastDateChangeWeather(), currWeatherType->LifeTime);
  // A date ahead gives a negative time since, so the sign is turned: a tornado due in 90 seconds
  // gives 90. If the weather has 300 seconds left the tornado cuts it short; if it has 60, the
  // weather changes first and the next routine looks at the date again.
  const double until = -secondsSince(tornadoAppearTime());
  if (!currWeatherType->IsSpecial && until > 0 && until < delay) {
    logInfo("Tornado will started: {}sec.", toText(until));
    co_await seconds(until);
    RunTornado(true);
  } else {
    logInfo("weather will be change in: {}sec.", toText(delay));
    co_await seconds(delay);
    SetNewWeather(true);
  }
}

void EnvironmentController::ToggleWeather(bool isToggleSmooth) {
  logInfo("Start new weather {} isToggleSmooth{}", currWeatherType->name(), toText(isToggleSmooth));
  // A blend that is cut short does not reach DestroyPrevEffect(). Its old effects stay in
  // prevEffects, and the next blend goes on fading them and clears them away.
  toggleWeatherSmoothRoutine.stop();
  toggleWeatherSmoothRoutine = start(ToggleWeatherSmoothRoutine(isToggleSmooth ? toggleSmoothWeatherTime : 0));
}

// Without time it is done within the call.
Routine EnvironmentController::ToggleWeatherSmoothRoutine(float time) {
  // Taken from the values of the moment and not from the previous preset, so that a blend that
  // begins in the middle of another does not jump.
  Before before{lightIntensityMultiplier, haze, intensityCloudToggleMultiplier, ambienceColorMultiplier,
                seagullFlock ? seagullFlock->amount : 0};
  // The flock is shown before the blend, so that its growing is seen, and hidden only after it,
  // when its amount has come down.
  if (seagullFlock && currWeatherType->IsShowSeagull) seagullFlock->object().setActive(true);
  // StopEffect() has to come first: it moves currEffect over to prevEffects, before StartEffect()
  // puts the new one in its place.
  StopEffect();
  StartEffect();

  co_await fade(time, [&](float step) { blendWeather(before, step); });

  // Only now have the clouds faded to nothing, so switching them off is not seen as a jump.
  if (cloudShadow && !currWeatherType->IsShowClouds) {
    cloudShadow->object().setActive(false);
    intensityCloudToggleMultiplier = 0;
  }
  setShown(seagullFlock, currWeatherType->IsShowSeagull);
  DestroyPrevEffect();
}

void EnvironmentController::blendWeather(Before& before, float step) {
  const WeatherType& weather = *currWeatherType;
  lightIntensityMultiplier = smoothStep(before.light, weather.LightIntensityMultiplier, step);
  ambienceColorMultiplier = lerp(before.ambience, weather.AmbienceColor, step);
  haze = smoothStep(before.haze, weather.Haze, step);
  lightShadowStrenghtMultiplier =
      smoothStep(lightShadowStrenghtMultiplier, weather.LightShadowStrengthMultiplier, step);
  light->shadowStrength = lightShadowStrenghtMultiplier;
  ChangeShadowClouds(before, step);
  if (seagullFlock) {
    // Halfway from 0 to 5 the value is 2.5 and the amount 2. The full amount comes with the last
    // step, which is exactly 1.
    seagullFlock->amount =
        roundedDown(smoothStep(static_cast<float>(before.seagulls), static_cast<float>(weather.SeagullAmount), step));
  }
  for (const auto& [audio, volume] : prevEffectAudio) {
    if (audio) audio->volume = smoothStep(volume, 0, step);
  }
  for (const auto& [audio, volume] : currEffectAudio) {
    if (audio) audio->volume = smoothStep(0, volume, step);
  }
}

// Clouds that follow clouds fade away in the first half, and come back changed in the second.
void EnvironmentController::ChangeShadowClouds(Before& before, float step) {
  if (!cloudShadow) return;
  const WeatherType& weather = *currWeatherType;
  // Where clouds follow clouds, the inner smoothStep(0, 2, step) reaches 1 at step 0.5, so the old
  // ones are gone by the middle. From there smoothStep(-1, 1, step) runs from 0 to 1 and brings in
  // the new ones. Otherwise the one fade takes the whole time.
  const bool followsClouds = weather.IsShowClouds && prevWeatherType->IsShowClouds;
  if (!weather.IsShowClouds || (followsClouds && step <= 0.5f)) {
    intensityCloudToggleMultiplier = smoothStep(before.clouds, 0, followsClouds ? smoothStep(0, 2, step) : step);
    return;
  }
  // The mark in `before` lets this happen once in a blend, at the first step that shows the new
  // clouds. Without it the speed would be drawn again in every frame.
  if (!std::exchange(before.isCloudChanged, true)) {
    cloudShadow->object().setActive(true);
    cloudShadow->speedMultiplier = dice().between(weather.MinCloudsSpeedMultiplier, weather.MaxCloudsSpeedMultiplier);
    cloudShadow->SetCloudShadowTex(weather.CloudTexture);
  }
  intensityCloudToggleMultiplier =
      followsClouds ? smoothStep(0, 1, smoothStep(-1, 1, step)) : smoothStep(before.clouds, 1, step);
}

void EnvironmentController::StopEffect() {
  if (currEffect) {
    for (Particles* particles : currEffect->findAllBelow<Particles>()) particles->emits = false;
    for (FogEffect* fog : currEffect->findAllBelow<FogEffect>()) fog->lift();
    prevEffects.push_back(std::exchange(currEffect, nullptr));
  }
  // Gathered anew from all effects on their way out, also those of a blend cut short, with the
  // volume they have now. A half-faded sound so goes on from where it is.
  prevEffectAudio.clear();
  for (const Object* effect : prevEffects) {
    if (!effect) continue;
    for (SoundSource* audio : effect->findAllBelow<SoundSource>()) prevEffectAudio.push_back({audio, audio->volume});
  }
}

void EnvironmentController::StartEffect() {
  // Cleared also when the new weather has no effect, or blendWeather() would turn up the old
  // sounds that it is turning down.
  currEffectAudio.clear();
  Object* effect = currWeatherType->effect();
  if (!effect) return;
  currEffect = &instantiate(*effect, &object());
  // The volumes of the fresh copy are the goal of the blend, so they are noted before its first
  // step sets them to 0.
  for (SoundSource* audio : currEffect->findAllBelow<SoundSource>()) currEffectAudio.push_back({audio, audio->volume});
}

void EnvironmentController::DestroyPrevEffect() {
  if (prevEffects.empty()) return;
  for (Object* effect : std::exchange(prevEffects, {})) destroy(effect);
  releaseUnused();
}

// Works on the volume of the moment, so calls add up: 0.5 twice leaves a quarter, and 2 undoes one
// 0.5. While a blend runs, its next step writes over this.
void EnvironmentController::MultiplySoundEffectVolume(float multVal) {
  if (!currEffect) return;
  for (SoundSource* audio : currEffect->findAllBelow<SoundSource>()) audio->volume *= multVal;
}
