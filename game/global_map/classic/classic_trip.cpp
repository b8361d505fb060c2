/*
 * Works out what a trip takes and whether it may be made, and keeps a journey through the closing
 * of the game. Time, energy and fuel all follow from the straight distance between a point and the
 * target's icon. A journey adds the way of going and the moment it began; where he is now is
 * reckoned from the clock whenever somebody asks, so nothing has to be counted up between frames.
 */
#include "game/global_map/classic/classic_trip.h"

#include "engine/core/calendar.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/travel/trip.h"

namespace Classic {
namespace {

// The price of a run that would otherwise cost a full store of energy or more.
constexpr int kDearestRun = 93;

constexpr StoredValue<std::string> kDestination{"SaveLocalNameQuit"};
constexpr StoredValue<bool> kRuns{"GoImageBoolRun"};
constexpr StoredValue<bool> kDrives{"GoImageBoolDrive"};
constexpr StoredValue<float> kSecondsGone{"ElapsedTime"};
constexpr const char* kStartKey = "positionOfCurrentLocation";
const Stamp kWrittenAt{"SystemDateTimeNow"};

// Kept as a double: at this size a float moves in steps of 128 seconds. Only differences are small
// enough to become floats.
double secondsNow() {
  return (trustedUtcNow() - DateTime::ofUnixSeconds(0)).totalSeconds();
}

}  // namespace

// Whether energy is free is settled once here, so the check and the payment reckon with the same
// price.
Trip::Trip(Vector3 from, FindWayToLocation& target)
    : from_(from), target_(&target), isEnergyFree_(FreeEnergyController::IsEnergyFree()) {}

float Trip::length() const {
  return distance(from_, target_->position());
}

float Trip::seconds(Way way) const {
  // Walking multiplies by its factor and the others divide by theirs: 100 units with 2 take 200
  // seconds on foot, with 4 a run takes 25.
  if (way == Way::Walk) return length() * target_->WalkToDevide;
  return length() / (way == Way::Run ? target_->RunToDevide : target_->DriveToDevide);
}

int Trip::energy() const {
  if (isEnergyFree_) return 0;
  // Fractions are dropped in the division: a length of 100 with 8 units to the point costs 12.
  const int points = halfToEven(length()) / target_->CalculateEnergyRun;
  return points >= GameManager::kFullEnergy ? kDearestRun : points;
}

int Trip::fuel() const {
  return halfToEven(length()) / target_->CalculateFuelDrive;
}

std::optional<Refusal> Trip::whyNot(Way way) const {
  const std::string name = target_->id();
  // The way home stays open even when he is held.
  if (name != kHome && GlobalMap::isHeldHere()) return Refusal::Held;
  if (way == Way::Drive) {
    if (!Stored::kHasATV.get()) return Refusal::NoVehicle;
  } else if (target_->NeedTransportInt != FindWayToLocation::kOnFoot) {
    return Refusal::TooFar;
  }

  // A place waits for whoever is on his way there already.
  const bool isLate = way != Way::Drive && Stored::kLocName.get() != name && kTimeToReach.exists(name) &&
                      std::floor(seconds(way)) >= kTimeToReach.get(name);
  // With 600 seconds left, a walk of 600.4 is too late and one of 599.9 is not. Saving a journey
  // makes its target the stored place, so changing from walk to run midway is not refused as late.
  if (isLate || !target_->object().active()) return Refusal::TooLate;
  if (way == Way::Run && !GlobalMap::canPayRun(energy())) return Refusal::NoEnergy;
  if (way == Way::Drive && GameManager::Instance->GetFuel(Transport::ATV) < static_cast<float>(fuel()))
    return Refusal::NoFuel;
  return std::nullopt;
}

bool Trip::pay(Way way) const {
  // Checked again here, so a caller may pay without asking first, and a refusal takes nothing.
  if (whyNot(way)) return false;
  if (way == Way::Run) GlobalMap::payRun(energy());
  if (way == Way::Drive) GameManager::Instance->ChangeFuel(Transport::ATV, -static_cast<float>(fuel()));
  return true;
}

Journey Journey::beginNow(const Trip& trip, Way way) {
  return {trip, way, secondsNow()};
}

std::optional<Journey> Journey::load() {
  if (!kIsMapMoving.get()) return std::nullopt;
  FindWayToLocation* target = CurrentLocation::Instance->find(kDestination.get());
  const auto start = storedPoint(kStartKey);
  const auto away = kWrittenAt.secondsSince();
  const float gone = kSecondsGone.get();
  // Written as a negation so that a stored value which is not a number is refused too.
  if (!target || !start || !away || !(gone >= 0)) return std::nullopt;
  const Way way = kRuns.get() ? Way::Run : kDrives.get() ? Way::Drive : Way::Walk;
  // The start is moved back by the time already gone and the time away: 40 seconds gone at saving
  // and 100 away make it 140 seconds ago. A clock that was set back counts as no time away.
  return Journey{{*start, *target}, way, secondsNow() - gone - std::max(*away, 0)};
}

void Journey::save() const {
  const FindWayToLocation& target = trip.target();
  kIsMapMoving.set(true);
  kDestination.set(target.id());
  kRuns.set(way == Way::Run);
  kDrives.set(way == Way::Drive);
  kSecondsGone.set(secondsGone());
  // Belongs to the seconds gone above. Load adds the time since this stamp to them, so the two
  // must be written together.
  kWrittenAt.set();
  SettingsExtension::SetVector3(kStartKey, trip.from());
  Stored::kLocName.set(target.id());
  GameManager::SetCurrentLocationName(target.locationName);
}

float Journey::secondsGone() const {
  return static_cast<float>(secondsNow() - began);
}

Vector3 Journey::position() const {
  // After 25 of 100 seconds he has a quarter of the line behind him.
  return lerp(trip.from(), trip.target().position(), partOfWay(0, trip.seconds(way), secondsGone()));
}

}  // namespace Classic
