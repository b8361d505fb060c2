/*
 * Runs two kinds of countdown on the icons of the older map. A passing place is counted down to
 * its end and its icon taken off; a lasting one is counted from the survivor's entry, and then its
 * saves are cleared. Both use the name of their object to find their place or stored keys, so
 * renaming an icon cuts it off from its state.
 */
#include "game/global_map/classic/classic_timers.h"

#include "engine/core/log.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/maps/fog_of_war.h"
#include "game/locations/save/location_saver.h"

REGISTER(TimerDestroyLocations)
REGISTER(LocationReloader)

namespace {

constexpr StoredValue<bool> kBunkerWasReset{"OnseReload"};

// Once in the life of a saved game.
void resetBunker() {
  if (kBunkerWasReset.get()) return;
  kBunkerWasReset.set(true);
  for (const char* key : {"SecondsTimerMilitaryBunker", "sysStringS"}) PlayerPrefsExtend::DeleteKey(key);
  for (const SceneName floor : {SceneName::bunker_01, SceneName::bunker_01_floor1}) LocationSaver::ClearSave(floor);
  logInfo("+++Обновление военного бункера 1 раз++++");
}

}  // namespace

void TimerDestroyLocations::onEnable() {
  // Showing the icon is what starts the count.
  start(countDown());
}

Routine TimerDestroyLocations::countDown() {
  const auto& place = Classic::PassingPlace::named(object().name());
  // Asks before each round, so a place that is already due goes without another second. It also
  // stops if the place was ended elsewhere.
  for (; place.isOnTheMap() && !place.endIfDue(); co_await realSeconds(1)) {
    const int left = place.secondsLeft();
    TimerObjBorder->setActive(left > 0);
    timer->setText(left > 0 ? Classic::countdownText(left) : "");
    // For his bag he may come late.
    if (HerosCorpseHelperLocationManager::liesIn(place.scene)) {
      // Trip::whyNot refuses a walk or run that takes longer than this entry allows. Without the
      // entry nobody is too late.
      Classic::kTimeToReach.remove(place.name);
    } else {
      Classic::kTimeToReach.set(place.name, static_cast<float>(left));
    }
  }
  // An icon can't be hidden while it is being shown.
  co_await nextFrame();
  object().setActive(false);
  FogOfWarEffect::UpdateFogMapAction();
}

Classic::Stamp LocationReloader::entry() const {
  return {object().name() + "LocationReloadTime"};
}

void LocationReloader::setCounting(bool counts) {
  isCounting_ = counts;
  PlayerPrefsExtend::SetInt(object().name() + "TimeWhrite", counts ? 1 : 0);
  TimerBorder->setActive(counts);
}

void LocationReloader::onStart() {
  resetBunker();
  // The stamp outlives the map, so its presence alone tells whether a count is to go on.
  setCounting(PlayerPrefsExtend::HasKey(entry().key));
}

void LocationReloader::TimeEnterWthrite() {
  // Entering again does not move the time: the count runs from the first entry since the last
  // renewal.
  if (isCounting_) return;
  entry().set();
  setCounting(true);
}

void LocationReloader::onFrame() {
  if (!isCounting_) return;
  // With 3600 seconds and an entry 600 seconds ago, 3000 are left.
  const int left = ReloadSeconds - entry().secondsSinceOrBegin();
  left > 0 ? TimerOfLocation->setText(Classic::countdownText(left)) : renew();
}

void LocationReloader::renew() {
  logInfo("Reload Lock {}", object().name());
  setCounting(false);
  // Without the stamp the next opening finds nothing to count, and the next entry begins afresh.
  entry().remove();
  object().find<FindWayToLocation>()->place->clearSaves();
  if (object().name() == Classic::kLaboratory) Classic::forgetLaboratoryFloor();
}
