/*
 * Breaks some of the listed things by chance and keeps the outcome as text, so that it lasts
 * between visits. At the start the broken forms are all hidden, then a new draw is stored if it is
 * due, and last the stored text is read and applied, whether it is new or old. A repair changes
 * its entry in that text and stores it again.
 */
#include "game/locations/scripts/repair_objects_controller.h"

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/utility_date_time.h"

REGISTER(RepairObjectsController)

namespace {

void showBroken(const RepairPair& pair, bool isBroken) {
  setShown(pair.Broken, isBroken);
  if (auto* work = pair.Broken ? pair.Broken->find<InteractionObject>() : nullptr) work->canInteract = isBroken;
}

}  // namespace

void RepairObjectsController::onStart() {
  if (SaveName.empty()) SaveName = textOf(GameManager::GetActiveSceneName());
  for (const RepairPair& pair : ListOfObjects) showBroken(pair, false);
  if (CheckTime()) {
    PlayerPrefsExtend::SetString(SaveName, drawBroken());
    // The time is stored even if the draw broke nothing, so the wait runs from the last draw and
    // not from the last break.
    PlayerPrefsExtend::SetString(SaveName + "time", toText(trustedLocalNow()));
  }
  saveState = PlayerPrefsExtend::GetString(SaveName);
  LoadBridgesState(saveState);
}

bool RepairObjectsController::CheckTime() const {
  const std::optional<DateTime> last = storedDate(SaveName + "time");
  // With no stored time a draw is due at once. Otherwise more than WaitTime must have passed: with
  // 24, exactly 24 hours are not enough.
  return !last || trustedLocalNow() - *last > TimeSpan::ofHours(WaitTime);
}

std::string RepairObjectsController::drawBroken() const {
  std::string state;
  for (size_t number = 0; number < ListOfObjects.size(); ++number) {
    if (EnableBrokenProbability <= dice().between(0, 1)) continue;
    // Only the last thing in the list goes without a colon. Of three things, breaking the first
    // and last gives "0/true:2/true", breaking the first alone "0/true:".
    state += toText(number) + (number + 1 == ListOfObjects.size() ? "/true" : "/true:");
    // Earlier things are favoured here: at a probability of 0.5 the first breaks in 1/2 of the
    // draws, the second in 1/4, the third in 1/8.
    if (OnlyOneAtTime) break;
  }
  return state;
}

void RepairObjectsController::EnableBroken(const RepairPair& repair) {
  setShown(repair.Repaired, false);
  showBroken(repair, true);
}

void RepairObjectsController::LoadBridgesState(const std::string& state) const {
  for (const std::string& entry : split(state, ":")) {
    const std::vector<std::string> parts = split(entry, "/");
    if (parts.size() != 2 || !fromText<bool>(parts[1]).value_or(false)) continue;
    const int number = fromText<int>(parts[0]).value_or(-1);
    // A number beyond the list is passed over, so a text stored for a longer list can still be
    // read.
    if (number >= 0 && number < std::ssize(ListOfObjects)) EnableBroken(ListOfObjects[number]);
  }
}

void RepairObjectsController::OnRepair(const Object& broken) {
  for (size_t number = 0; number < ListOfObjects.size(); ++number) {
    if (ListOfObjects[number].Broken != &broken) continue;
    const std::string entry = ":" + toText(number) + "/";
    // The colon put in front lets the first entry match like the others, and keeps ":1/" from
    // matching inside ":11/true". It is cut off again afterwards.
    saveState = replaced(":" + saveState, entry + "true", entry + "false").substr(1);
  }
  PlayerPrefsExtend::SetString(SaveName, saveState);
}
