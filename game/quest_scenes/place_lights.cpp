/*
 * Three components, independent of each other, that fit lamps and lanterns to the place, the
 * survivor and the date. The first two gather their lamps at the start, and the second then looks
 * at the distances again by a repeated call. The third decides once, at creation, whether its
 * object stays at all.
 */
#include "game/quest_scenes/place_lights.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/scenery/light.h"
#include "game/core/player/the_hero.h"

REGISTER(GGLightsOn)
REGISTER(NearestLights)
REGISTER(PumpkinsOFF)

namespace {

constexpr std::string_view kDarkScenes[] = {
    "Small_Cave_1_T1",  "Small_Cave_2_T2", "Small_Cave_4_T1",     "Small_Cave_4_T1_CopyToQuest",
    "Small_Cave_5_T2",  "Far_Caves",       "Singing_Caves",       "Cargo_Ship_Inside",
    "Hospital",         "Cave1",           "Old_Ross_Cave",       "Smugglers_Cove_cave",
    "Abandoned_mine",   "Nameless_cave",   "Military_bunker",     "Station_Сontrol_Сentre",
    "Alchimist",        "Arena2",          "BattlepassChristmas", "Military_bunker_start",
    "Shipwreck_Island", "RadioRock",       "FloodedFishingSpit"};
constexpr float kIntensityInTheDark = 3;
constexpr double kSecondsBetweenLooks = 1;
constexpr std::pair kFirstDayOfPumpkins{10, 22}, kLastDayOfPumpkins{11, 14};  // month and day

}  // namespace

void GGLightsOn::onStart() {
  const Object* lamp = findObject("GGSpotlight");
  Light* SpotLight = lamp ? lamp->find<Light>() : nullptr;
  if (!SpotLight || !std::ranges::count(kDarkScenes, scenes().active().name())) return;
  SpotLight->setEnabled(true);
  SpotLight->intensity = kIntensityInTheDark;
  SpotLight->shadowStrength = 1;
}

void NearestLights::onStart() {
  for (Object* lamp : findAllByTag("CaveLights")) lights.emplace_back(lamp);
  // The first look comes without delay, the next ones a second apart.
  callRepeatedly(this, &NearestLights::follow, 0, kSecondsBetweenLooks);
}

void NearestLights::follow() {
  const Object* hero = heroObject();
  for (const auto& lamp : lights) {
    // The whole object is switched, and it stays in the list while inactive, so it can come back.
    // Without a hero the lamps stay as they are.
    if (hero && lamp) lamp->setActive(distance(hero->position(), lamp->position()) < static_cast<float>(NeedDistance));
  }
}

void PumpkinsOFF::onCreate() {
  const std::pair today{localNow().month(), localNow().day()};
  // Pairs compare by month first and then by day, and both ends belong to the season: 10/22 and
  // 11/14 stay, 10/21 and 11/15 go. This holds only while the season doesn't run across the new
  // year.
  if (today < kFirstDayOfPumpkins || today > kLastDayOfPumpkins) destroy(&object());
}
