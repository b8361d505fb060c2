#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/environment/day_stage_model.h"

class CloudShadow;
class Light;
class SeagullFlock;
class SoundSource;
class WeatherType;

// The sky over a place: it moves and dims the sun with the hour, and lets one kind of weather follow the other. The
// weather's dates are saved, so all places share one weather, and it goes on while the player is away.
class EnvironmentController : public Component {
 public:
  static inline PerRun<Ref<EnvironmentController>> Instance;

  // The hour.

  bool IsOnDayStageMode() const { return isOnDayStageMode; }
  void SetIsOnDayStageMode(bool isOn);
  void DayStageChanged(DayStages dayStage, bool isOn);
  void ResetEnvironment();

  DayStages currDayStage = DayStages::None;
  Colour ambientLightColor;  // of this frame, with the weather in it

  // The weather.

  WeatherType* CurrWeatherType() const;
  WeatherType* PrevWeatherType() const;
  void SetWeather(WeatherType* weather, bool isToggleSmooth);
  void SetWeather(const std::string& weatherType, bool isToggleSmooth);  // one that this place lacks is ignored
  void SetNewWeather(bool isToggleWeatherSmooth);
  void RunTornado(bool isToggleWeatherSmooth);
  void MultiplySoundEffectVolume(float multVal);
  void showWeather(const std::string& weatherType) { SetWeather(weatherType, true); }

  // Whoever reads one of these first sets it.
  static DateTime LastDateChangeWeather();
  static DateTime tornadoAppearTime();
  static void SetTornadoAppearTime(const DateTime& date);

  // It rages on for that long while he is elsewhere.
  static constexpr float kTornadoMinutes = 5;
  static bool isTornadoAtHome();

  // How far the weather has got with its own look, for those who colour the air.
  float lightIntensityMultiplier = 1;
  Colour ambienceColorMultiplier{0, 0, 0, 0};
  float haze = 0;

  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onFrame() override;

  float tornadoLifeTime = kTornadoMinutes;
  float toggleSmoothWeatherTime = 5;
  std::vector<Ref<WeatherType>> weatherTypes;
  Ref<WeatherType> defaultWeather;
  bool isOnDayStageMode = false;
  Colour DuskAmbience, DayAmbience, DawnAmbience, NightAmbience;

  // The sun circles the origin from east to west, and faces `center`. The angles are those of midnight and the next.
  Ref<Light> light;
  Vector3 center;
  float lightRotationRadius = 20;
  float duskLightAngle = 20, dawnLightAngle = 160;
  float minNightLightAngle = 70, maxNightLightAngle = 110;
  float minLightIntensity = 0.1f, maxLightIntensity = 1.26f;

  Ref<CloudShadow> cloudShadow;
  float rateChangingCloudIntensity = 0.01f;
  float nightCloudIntensityMultiplier = 0.5f;
  float normalCloudIntensityMultiplier = 1;
  Ref<SeagullFlock> seagullFlock;

  FIELDS(tornadoLifeTime, toggleSmoothWeatherTime, weatherTypes, defaultWeather, isOnDayStageMode, DuskAmbience,
         DayAmbience, DawnAmbience, NightAmbience, light, center, lightRotationRadius, duskLightAngle, dawnLightAngle,
         minNightLightAngle, maxNightLightAngle, minLightIntensity, maxLightIntensity, cloudShadow,
         rateChangingCloudIntensity, nightCloudIntensityMultiplier, normalCloudIntensityMultiplier, seagullFlock)
  OPERATIONS(showWeather, SetIsOnDayStageMode, MultiplySoundEffectVolume)

 private:
  struct AudioEffect {
    Ref<SoundSource> audio;
    float volume;
  };
  // Where a change of the weather sets out from.
  struct Before {
    float light, haze, clouds;
    Colour ambience;
    int seagulls;
    bool isCloudChanged = false;
  };

  void InitDayStageModel();
  void moveSun();
  void FlashlightToggle(bool isOn);
  void UpdateCloudShadowParams();

  void InitWeather();
  WeatherType* presetNamed(std::string_view name) const;
  void setCurrWeatherType(WeatherType* weather);
  void setPrevWeatherType(WeatherType* weather);
  Routine ToggleWeatherRoutine();

  void ToggleWeather(bool isToggleSmooth);
  Routine ToggleWeatherSmoothRoutine(float time);
  void blendWeather(Before& before, float step);
  void ChangeShadowClouds(Before& before, float step);
  void StopEffect();
  void StartEffect();
  void DestroyPrevEffect();

  std::optional<DayStageModel> dayStageModel;
  Vector3 initLightPos;
  Ref<WeatherType> prevWeatherType, currWeatherType;
  float intensityCloudDayStageMultiplier = 1;
  float intensityCloudToggleMultiplier = 1;
  float lightShadowStrenghtMultiplier = 1;
  RoutineHandle toggleWeatherRoutine, toggleWeatherSmoothRoutine, changeDayStageCloudIntensityMultiplierRoutine;
  Ref<Object> currEffect;
  std::vector<Ref<Object>> prevEffects;
  std::vector<AudioEffect> prevEffectAudio, currEffectAudio;
};
