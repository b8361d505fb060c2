/*
 * Brings two ships to one of their positions and keeps position and end in the saved game, so that
 * a stay goes on when the map is opened again. Both add the second island once the bridge is
 * whole, and both answer the quest message ShowLocation. The cargo ship comes only when called and
 * can stay without an end. The Salty Witch also comes by herself, through a routine that waits out
 * her absence, and a call to her that arrives before Init is kept until then.
 */
#include "game/global_map/timed/ship_locations.h"

#include "engine/core/run.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/base_location.h"
#include "game/tutorials/way_managers.h"
#include "quest_runtime/journal.h"

REGISTER(CargoShipManager)
REGISTER(SaltyWitchManager)

namespace {

constexpr const char* kCall = "ShowLocation";

constexpr StoredValue<int> kShipEnd{"CargoShipDeathTime"};
constexpr StoredValue<int> kShipPosition{"CargoShipLocationNumber"};
constexpr int kForEver = -1;

constexpr StoredValue<int> kWitchPosition{"SaltyWitchLocationNumber"};
constexpr StoredValue<bool> kWitchIsNew{"SaltyWitchFirstShow", true};
// The island stands in the list that many times to be drawn more often: beside four other
// positions it has three of seven entries.
constexpr int kWeightOfSecondIsland = 3;

}  // namespace

void CargoShipManager::Init() {
  // A second run would add the second island to Locations again.
  if (std::exchange(isInit_, true)) return;
  if (MapValues::isBridgeWhole() && secondIslandLocation) Locations.push_back(secondIslandLocation);
  QuestRuntime::listen(this, kCall, "FieldLaboratory");

  const int end = GlobalMap::endOfStay(kShipEnd);
  // Must come before the next check, which would take -1 for an end that has passed and reset it
  // to 0.
  if (end == kForEver) return GlobalMap::showPlace(position());
  // The 0 tells CreateOrUpdateLocation that the stay is over and a new position may be drawn.
  if (end <= currentDate()) kShipEnd.set(0);
  if (!GlobalMap::showWhileItLasts(position(), end)) EnterToLabManager::kIsOpen.remove();
}

void CargoShipManager::OnMessage(const QuestRuntime::Message& message) {
  CreateOrUpdateLocation(message.number().value_or(QuestLocationTimeLife), false);
}

void CargoShipManager::CreateOrUpdateLocation(int locationTimeLife, bool disableTimer) {
  if (disableTimer) {
    kShipEnd.set(kForEver);
    return GlobalMap::showPlace(position());
  }
  const int stored = kShipEnd.get(), end = currentDate() + locationTimeLife;
  // A call never shortens a stay. At 1000 with an end of 1900, a call for 600 seconds changes
  // nothing, and one for 1200 moves the end to 2200 at the same position.
  if (stored > currentDate() && stored >= end) return;

  // It never sails away under the survivor's feet.
  if (stored < 1 && !GlobalMap::holdsSurvivor(position())) kShipPosition.set(dice().index(Locations.size()));
  kShipEnd.set(end);
  GlobalMap::showPlace(position(), end);
}

GlobalMap::BaseLocation& CargoShipManager::position() const {
  return GlobalMap::takePosition(kShipPosition.get(), Locations);
}

void SaltyWitchManager::onEnable() {
  QuestRuntime::listen(this, kCall, "SaltyWitch");
}

void SaltyWitchManager::Init() {
  if (MapValues::isBridgeWhole() && secondIslandLocation)
    Locations.insert(Locations.end(), kWeightOfSecondIsland, secondIslandLocation);
  // Puts a number that no longer fits the list right in the saved game too, so that the next draw
  // leaves out the position really used.
  if (kWitchPosition.get() < 0 || kWitchPosition.get() >= std::ssize(Locations)) kWitchPosition.set(0);
  // Has to be set before the early message is handed on, or OnMessage would only put it away
  // again.
  isInit_ = true;

  const int end = GlobalMap::endOfStay(kEnd);
  const bool isHere = end > currentDate() || GlobalMap::holdsSurvivor(position());
  if (isHere) GlobalMap::showWhileItLasts(position(), end);
  if (early_) return OnMessage(*std::exchange(early_, std::nullopt));
  if (isHere) return;
  const auto* journal = playerJournal();
  // Her absence counts from the end of her last stay: with an end of 5000 and 6000 now, 5000 +
  // 3600 - 6000 leaves 2600 seconds. A result of 0 or less brings her at once.
  if (journal && journal->quest(idQuestOpeningLocation))
    coming_ = start(EnableLockDelay(std::max(end, 0) + ENABLE_DELAY - currentDate(), DEATH_DELAY));
}

void SaltyWitchManager::OnMessage(const QuestRuntime::Message& message) {
  if (!isInit_) {
    early_ = message;
    return;
  }
  // Otherwise the arrival that was waiting would later move her and overwrite the end set here.
  coming_.stop();
  if (kEnd.get() <= currentDate() && !GlobalMap::holdsSurvivor(position())) {
    start(EnableLockDelay(0, QUEST_LOCATION_TIMELIFE));
    return;
  }
  const int asked = message.number().value_or(0);
  // Counts from now, not from the old end, so a call can shorten her stay as well as lengthen it.
  kEnd.set(currentDate() + (asked < 1 ? QUEST_LOCATION_TIMELIFE : asked));
  GlobalMap::showPlace(position(), kEnd.get());
}

Routine SaltyWitchManager::EnableLockDelay(int delay, int lifeTime) {
  if (delay > 0) co_await realSeconds(delay);
  // Her very first visit is at position 0; after that the last index is left out. It must be
  // stored before position() is asked.
  kWitchPosition.set(kWitchIsNew.get() ? 0 : GlobalMap::GetRandomNumberExcept(kWitchPosition.get(), Locations));
  kWitchIsNew.set(false);
  kEnd.set(currentDate() + lifeTime);
  GlobalMap::showPlace(position(), kEnd.get());

  position().GetConfiguration()->clearSaves();
  GameManager& game = *GameManager::Instance;
  game.GenarateTheShop(game.capShop, Corvane::Inventory::TypeShop::CapShop);
  game.GenarateScavenger("");
}

GlobalMap::BaseLocation& SaltyWitchManager::position() const {
  return GlobalMap::takePosition(kWitchPosition.get(), Locations);
}
