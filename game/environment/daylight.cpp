/*
 * Blends the colours of the hour, greys and veils them with the weather, and fades the sounds of
 * the stages into each other. Both components take the weather from EnvironmentController's
 * multipliers, and without one they act as if the sky were clear.
 */
#include "game/environment/daylight.h"

#include "engine/audio/sound_source.h"
#include "engine/core/clock.h"
#include "engine/scenery/air.h"
#include "engine/scenery/light.h"
#include "game/core/game_manager.h"
#include "game/environment/day_stage.h"
#include "game/environment/environment_controller.h"

REGISTER(Daylight)
REGISTER(DaySounds)

namespace {

// Where the air begins to veil things, and where nothing is left of them: in metres from the camera.
constexpr Vector2 kClearSight{28, 95};
constexpr Vector2 kThickSight{11, 34};
constexpr float kSecondsOfSoundChange = 6;

// Needs at least one entry. After the last, the day wraps round to the first, counted as hour 24:
// with entries at 0, 6 and 18, hour 21 lies halfway between those of 18 and 0.
DaylightHour coloursAt(const std::vector<DaylightHour>& hours, float hour) {
  const auto next = std::ranges::upper_bound(hours, hour, {}, &DaylightHour::hour);
  const DaylightHour& from = next == hours.begin() ? hours.front() : *(next - 1);
  const DaylightHour& to = next == hours.end() ? hours.front() : *next;
  const float part = partOfWay(from.hour, next == hours.end() ? 24 : to.hour, hour);
  return {hour, lerp(from.sun, to.sun, part), lerp(from.air, to.air, part), mix(from.haze, to.haze, part)};
}

// The weights add up to 1, so a colour that is already grey keeps its brightness.
Colour greyOf(Colour colour) {
  const float grey = 0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b;
  return {grey, grey, grey, 1};
}

}  // namespace

void Daylight::onLateFrame() {
  if (!GameManager::Instance || hours.empty()) return;
  const auto* weather = object().find<EnvironmentController>();
  const DaylightHour now = coloursAt(hours, GameManager::Instance->CurrentTimeOfDay() * 24);

  // Clouds take the colour out of the day before they take the light.
  const float overcast = weather ? 1 - weather->lightIntensityMultiplier : 0;
  const Colour tint = weather ? weather->ambienceColorMultiplier : Colour();
  sun->colour = lerp(now.sun, greyOf(now.sun), overcast) * tone;

  // The thickest haze counts, not the sum. At 0.5 the fog starts at 19.5 metres and hides
  // everything at 64.5.
  const float thickness = std::max({haze, now.haze, weather ? weather->haze : 0});
  Air& around = air();
  around.fog = true;
  around.fogColour = (lerp(now.air, greyOf(now.air), overcast) * tint * tone).withAlpha(1);
  around.fogStart = mix(kClearSight.x, kThickSight.x, thickness);
  around.fogEnd = mix(kClearSight.y, kThickSight.y, thickness);
}

void DaySounds::onFrame() {
  const EnvironmentController* weather = EnvironmentController::Instance;
  const float loudness = volume * (weather ? weather->lightIntensityMultiplier : 1);
  const DayStages now = currentDayStage();
  for (const auto& [stage, source] :
       {std::pair(DayStages::Dawn, dawn.get()), std::pair(DayStages::Day, day.get()),
        std::pair(DayStages::Dusk, dusk.get()), std::pair(DayStages::Night, night.get())}) {
    if (source)
      source->volume = moveTowards(source->volume, stage == now ? loudness : 0, time().delta() / kSecondsOfSoundChange);
  }
}
