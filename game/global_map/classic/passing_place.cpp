/*
 * Keeps the lives of the passing places in the saved game. Each stored life counts from one shared
 * moment, so reading one subtracts the time since then, and writing one first calls noteTime to
 * bring all of them and the moment up to now. appearAt puts a place on the map, and endIfDue takes
 * it away through forget once its time is up and nothing holds it.
 */
#include "game/global_map/classic/passing_place.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/global_map/classic/threats.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/radio/quest_old.h"

namespace Classic {
namespace {

constexpr int kShortestLife = 1000;
constexpr int kLongestLife = 2999;
// Must stay above the longest life in kAll, the camp's 604800 seconds, or noteTime would take a
// fresh camp's life for a broken one.
constexpr float kLongestStoredLife = 624800;

constexpr StoredValues<bool> kIsOnTheMap{"ActiveLockSave"};
constexpr StoredValues<std::string> kPosition{"Position"};
constexpr StoredValues<float> kLifeLeft{"SecondsTimer"};

Stamp momentOfLives() {
  return {std::string(Stored::kLeftMapAt.key)};
}

void clearTimerOfGame() {
  if (GameManager::Instance) GameManager::Instance->timerlock = 0;
}

}  // namespace

const std::array<PassingPlace, 6> PassingPlace::kAll{
    {{"Humanitarian aid", SceneName::Humanitarian_aid, 0, "Event_Popup/TextOfEvent_Airdrop"},
     {"Plane crash", SceneName::Plane_crash, 0, "Event_Popup/TextOfEvent_AirCrash"},
     {"Car accident", SceneName::Car_accident, 0, "Event_Popup/TextOfEvent_AutoCrash"},
     {kTrader, SceneName::Vendor, 0, "Event_Popup/TextOfEvent_Vendor"},
     {kRaiderCamp, SceneName::RaiderCamp, 7 * kSecondsInDay, "Event_Popup/TextOfEvent_Raider"},
     {kRobberyTarget, SceneName::Robbery_target, 8 * kSecondsInHour, "Raiders/InfoMessage_NewCoords"}}};

const PassingPlace& PassingPlace::named(std::string_view name) {
  // An unknown name gives an index past the end, for which `at` throws.
  return kAll.at(static_cast<std::size_t>(std::ranges::find(kAll, name, &PassingPlace::name) - kAll.begin()));
}

void askForPlace(int kind) {
  // With 2 asked for, a call with 4 puts off 2 and asks for 4. Asking for the same number again
  // changes nothing, and a number put off earlier is overwritten.
  if (kPlaceAskedFor.exists() && kPlaceAskedFor.get() != kind) kPlacePutOff.set(kPlaceAskedFor.get());
  kPlaceAskedFor.set(kind);
}

void PassingPlace::noteTime() {
  const int passed = momentOfLives().secondsSinceOrBegin();
  // What is left of the last second is not lost: the moment moves by whole ones. There is none in a game that was wiped
  // or put back, which takes nothing more until the next start.
  const StoredDate& moment = Stored::kLeftMapAt;
  if (const auto last = moment.get()) moment.set(*last + TimeSpan::ofSeconds(passed));
  for (const PassingPlace& place : kAll) {
    if (!place.isOnTheMap()) continue;
    const float stored = kLifeLeft.get(place.name);
    // A life that is missing, out of range or not a number is drawn anew.
    const bool isSound = kLifeLeft.exists(place.name) && std::abs(stored) <= kLongestStoredLife;
    const float left = isSound ? stored - static_cast<float>(passed) : static_cast<float>(place.drawLife());
    // The lower limit keeps a long overdue life within the range that counts as sound. Without it
    // the next call would give that place a new life.
    kLifeLeft.set(place.name, std::max(left, -kLongestStoredLife));
  }
}

void PassingPlace::appearAt(Vector3 point) const {
  for (const PassingPlace& other : kAll) kWholeLife.remove(other.name);
  // This has to precede drawLife, which stores the whole life under the newest place's name.
  kNewestPlace.set(name);
  clearTimerOfGame();
  moveTo(point);
  setSecondsLeft(drawLife());
  // The flag comes last. Were it set earlier, noteTime inside setSecondsLeft could find the place
  // without a life and draw a second one, and kWholeLife would no longer match the life that is
  // set.
  kIsOnTheMap.set(name, true);
}

int PassingPlace::drawLife() const {
  if (life > 0) return life;
  const int drawn = dice().whole(kShortestLife, kLongestLife);
  kWholeLife.set(kNewestPlace.get(), static_cast<float>(drawn));
  return drawn;
}

void PassingPlace::moveTo(Vector3 point) const {
  SettingsExtension::SetVector3(kPosition.keyOf(name), point);
}

std::optional<Vector3> PassingPlace::position() const {
  return storedPoint(kPosition.keyOf(name));
}

bool PassingPlace::isOnTheMap() const {
  return kIsOnTheMap.get(name);
}

int PassingPlace::secondsLeft() const {
  // A stored 900 with the shared moment 100 seconds ago leaves 800.
  return towardZero(kLifeLeft.get(name)) - momentOfLives().secondsSinceOrBegin();
}

void PassingPlace::setSecondsLeft(int seconds) const {
  // Without this, the seconds since the old moment would be taken from the new life as well.
  noteTime();
  kLifeLeft.set(name, static_cast<float>(seconds));
}

// A journey names its destination as his place from its start.
bool PassingPlace::isHeld() const {
  return Stored::kLocName.get() == name || kPlaceHeLeaves.get() == name ||
         HerosCorpseHelperLocationManager::liesIn(scene);
}

bool PassingPlace::endIfDue() const {
  // A held place stays on the map although overdue, and goes at the first call after nothing holds
  // it.
  if (!isOnTheMap() || secondsLeft() > 0 || isHeld()) return false;
  if (name == kRaiderCamp) {
    logInfo("Удаляем рейдера");
    // Hands over by how many seconds the camp is overdue. It must happen before forget, which
    // removes the life that secondsLeft reads.
    Raiders::breakCamp(-secondsLeft());
    if (QuestOld::Instance) QuestOld::Instance->ClearQuestsRaiders();
  }
  forget();
  clearTimerOfGame();
  return true;
}

void PassingPlace::forget() const {
  kIsOnTheMap.remove(name);
  kPosition.remove(name);
  for (const auto& seconds : {kLifeLeft, kTimeToReach, kWholeLife}) seconds.remove(name);
  LocationSaver::ClearSave(scene);
  if (name != kRobberyTarget) return;
  logInfo("Удаляем сохранение локации грабежа");
  kNameOfRobberyTarget.remove();
  kLookOfRobberyTarget.remove();
  kBuildingOfRobberyTarget.remove();
  kRaidHasBegun.remove("");
}

}  // namespace Classic
