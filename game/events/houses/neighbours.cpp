/*
 * Keeps, under each neighbour's name, which house he has, which step it has reached and when it
 * last changed. When the yard is the next scene, visit picks one of the configured actions, and
 * that action alters these stored values or deletes the yard's save. The house itself is built
 * later: NeighborHouse reads the same values for the last neighbour and has a way broken into it
 * if the action asked for that. The choice therefore has to be finished before the yard's save is
 * opened.
 */
#include "game/events/houses/neighbours.h"

#include "engine/core/run.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/capped_sum.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/scene_name.h"
#include "game/events/houses/building_numbers.h"
#include "game/events/houses/location_builder.h"
#include "game/global_map/classic/classic_values.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_loader.h"

REGISTER(Neighbor::ActionNeighborBase)
REGISTER(Neighbor::FirstStart)
REGISTER(Neighbor::NextStep)
REGISTER(Neighbor::DestroyNextStep)
REGISTER(Neighbor::RestoreCurrentStep)
REGISTER(Neighbor::NotEnoughTimeHasPassed)
REGISTER(Neighbor::NeighborLocation)
REGISTER(Neighbor::NeighborHouse)

namespace Neighbor {

namespace {

// The default can't be 0, since that is a house that may be drawn.
constexpr StoredValues<int> kHouseOf{"NeighborBuildingNumber_", -1};
constexpr StoredValues<int> kStepOf{"NeighborStepNumber_"};
constexpr StoredValues<std::string> kLastActionOf{"NeighborLastState_"};
constexpr StoredValues<bool> kWasBrokenInto{"NeighborBreakIn_"};  // and the survivor has not seen it yet
constexpr const char* kActionThatMayRepeat = "NextStep";
constexpr int kBeforeTheSaveIsOpened = -1;

std::string lastVisitKey(const std::string& name) {
  return "Neighbor" + name + "LastOpenTime";
}

std::string allSeenKey(const std::string& name) {
  return name + "LocationIsCompletelyPassed";
}

const SettingLocation& yard() {
  return *GlobalSettingsLocations::settingOf(SceneName::Neighbour_yard);
}

void forgetYardOf(const std::string& name) {
  PlayerPrefsExtend::DeleteKey(yard().GetKeyPP(name));
}

bool hasStep(int number, int step) {
  return NeighborLocationFileHelper::GetLocationFile(kNeighbourPlans, number, step);
}

}  // namespace

void FirstStart::Action(const std::string& name) const {
  kHouseOf.set(name, LocationNumberHandler::GetRandomStaticNeighborNumber());
  kStepOf.set(name, 0);
}

void NextStep::Action(const std::string& name) const {
  // The save describes the pieces of the old step and must not be laid over the plan of the new
  // one.
  forgetYardOf(name);
  kStepOf.set(name, cappedSum(kStepOf.get(name), 1));
}

void DestroyNextStep::Action(const std::string& name) const {
  NextStep::Action(name);
  kWasBrokenInto.set(name, true);
}

void RestoreCurrentStep::Action(const std::string& name) const {
  forgetYardOf(name);
}

void NeighborLocation::onCreate() {
  LocationLoader::PreviousSceneUnloaded.add(this, &NeighborLocation::setOff, kBeforeTheSaveIsOpened);
}

void NeighborLocation::setOff(Scene&) {
  if (GameManager::GetNextSceneName() != SceneName::Neighbour_yard) return;
  // After a restart in the yard, no map has said whose it is.
  GameManager::Instance->CurrentNeighbor = Classic::kLastNeighbour.get();
  visit(GameManager::Instance->CurrentNeighbor);
}

void NeighborLocation::visit(const std::string& name) const {
  // A neighbour without a house, or whose stored house and step no longer have a plan, falls
  // through to the first action.
  if (hasStep(kHouseOf.get(name), kStepOf.get(name))) {
    // Nobody builds over the survivor's bag, or locks it in.
    if (!HerosCorpseHelperLocationManager::liesIn(SceneName::Neighbour_yard, name)) chooseAction(name).Action(name);
    return;
  }
  SetLastOpenTime(name);
  FirstAction->Action(name);
}

const ActionNeighborBase& NeighborLocation::chooseAction(const std::string& name) const {
  const int secondsAway = currentDate() - GetLastOpenTime(name);
  const int step = kStepOf.get(name);
  // One roll serves all actions: at 0.4 an action with Probability 0.3 drops out and one with 0.5
  // stays. The pick among those left no longer looks at Probability.
  const float roll = dice().between(0, 1);
  const bool hasNext = IsNextStepExists(kHouseOf.get(name), step);
  // Noted on the visit after the last step was reached. With plans for steps 0 to 2, the visit
  // that moves the house to 2 still had a next step; the following one marks it.
  if (!hasNext) PlayerPrefsExtend::SetInt(allSeenKey(name), 1);

  auto possible = Actions;
  std::erase_if(possible, [&](const auto& action) {
    return secondsAway < action->Cooldown || step < action->MinimumStep || action->name() == kLastActionOf.get(name) ||
           (action->MustBeNextStep && !hasNext) || action->Probability < roll;
  });
  if (possible.empty()) {
    // An action may not follow itself. Once the house can't grow, storing the default's name here
    // lets the action that ran before be chosen again later.
    if (!hasNext) kLastActionOf.set(name, DefaultAction->name());
    // The time is left as it was, so short visits add up. With a Cooldown of 3600, a visit after
    // 2000 seconds gets the default, and one after 4000 may get the action.
    return *DefaultAction;
  }
  const ActionNeighborBase& chosen = *dice().pick(possible);
  SetLastOpenTime(name);
  // An empty name bars nothing, so a house can grow on two visits running.
  kLastActionOf.set(name, chosen.name() == kActionThatMayRepeat ? "" : chosen.name());
  return chosen;
}

int NeighborLocation::secondsSinceVisit(const std::string& name) {
  return currentDate() - PlayerPrefsExtend::GetInt(lastVisitKey(name));
}

bool NeighborLocation::isAllSeen(const std::string& name) {
  return PlayerPrefsExtend::HasKey(allSeenKey(name));
}

bool NeighborLocation::IsNextStepExists(int number, int step) {
  return hasStep(number, step + 1);
}

void NeighborLocation::SetLastOpenTime(const std::string& name) {
  PlayerPrefsExtend::SetInt(lastVisitKey(name), currentDate());
}

int NeighborLocation::GetLastOpenTime(const std::string& name) {
  const int last = PlayerPrefsExtend::GetInt(lastVisitKey(name));
  // The time away then counts from now, and actions with a Cooldown have to wait for it in full.
  if (last == 0 || last > currentDate()) SetLastOpenTime(name);  // the clock was set back
  return PlayerPrefsExtend::GetInt(lastVisitKey(name));
}

void NeighborLocation::RemoveNeighborLocationSaves(const std::string& name) {
  // Every value stored under the neighbour's name belongs in this list. One left out would pass to
  // the house that he is given next.
  for (const std::string& key : {kHouseOf.keyOf(name), kStepOf.keyOf(name), kLastActionOf.keyOf(name),
                                 kWasBrokenInto.keyOf(name), lastVisitKey(name), allSeenKey(name)})
    PlayerPrefsExtend::DeleteKey(key);
  forgetYardOf(name);
  PlayerPrefsExtend::DeleteKey(yard().GetKeyNonRemoveObjectsPP(name));
}

void NeighborLocation::settleOlderBag() {
  const StoredValue<std::string> shared{"LocationSaveNonRemove_Neighbour_yard"};
  if (!shared.exists() || Classic::kLastNeighbour.get().empty()) return;
  PlayerPrefsExtend::SetString(yard().GetKeyNonRemoveObjectsPP(), shared.get());
  shared.remove();
}

void NeighborHouse::onStart() {
  const std::string name = Classic::kLastNeighbour.get();
  const Location* newPlan = build(kNeighbourPlans, kHouseOf.get(name), kStepOf.get(name));
  if (newPlan && kWasBrokenInto.get(name)) locationBuilder->DestroyLocation(*newPlan);
  // Removed whether or not it was used, so that a break-in is shown once at most.
  kWasBrokenInto.remove(name);
}

}  // namespace Neighbor
