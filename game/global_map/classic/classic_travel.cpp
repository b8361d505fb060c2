#include "game/global_map/classic/classic_travel.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_timers.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/classic/classic_widgets.h"
#include "game/global_map/push_controller.h"
#include "game/store/store.h"

REGISTER(ClassicTravel)

namespace {

constexpr int kDearestRun = 93;
constexpr int kArrivalReminder = 1000;

constexpr StoredValue<std::string> kDestination{"SaveLocalNameQuit"};
constexpr StoredValue<bool> kRuns{"GoImageBoolRun"};
constexpr StoredValue<bool> kDrives{"GoImageBoolDrive"};
constexpr StoredValue<float> kElapsed{"ElapsedTime"};
constexpr const char* kWrittenAtKey = "SystemDateTimeNow";
constexpr const char* kStartKey = "positionOfCurrentLocation";

double secondsNow() {
  return (trustedUtcNow() - DateTime::ofUnixSeconds(0)).totalSeconds();
}

std::string timeLeftText(float seconds) {
  return minutesText(std::max(halfToEven(seconds), 0));
}

bool hasVehicle() {
  return GameManager::Instance->travelTransport == Transport::None || Stored::kTransport.get() != Transport::None;
}

}  // namespace

ClassicTravel::Figures ClassicTravel::figuresFor(float distance) const {
  const int energy = halfToEven(distance) / CalculateEnergyRun;
  return {energy >= GameManager::kFullEnergy ? kDearestRun : energy, halfToEven(distance) / CalculateFuelDrive,
          distance * WalkToDevide, distance / RunToDevide, distance / DriveToDevide};
}

ClassicTravel::Figures ClassicTravel::figuresFrom(Vector3 start, const FindWayToLocation& target) const {
  return figuresFor(distance(start, target.object().localPosition()));
}

void ClassicTravel::offer(FindWayToLocation& target) {
  const FindWayToLocation* here = CurrentLocation::Instance->CurLocation;
  if (here == &target) return logInfo("Это текущая локация, сюда перейти нельзя");
  const bool isOnFoot = target.NeedTransportInt == FindWayToLocation::kOnFoot;
  if (!here || (!isOnFoot && target.NeedTransportInt != FindWayToLocation::kByVehicle)) return;
  if (!isOnFoot && !hasVehicle()) return TransportNeedPopup->setActive(true);

  offered_ = &target;
  const Figures figures = figuresFrom(here->object().localPosition(), target);
  TravelPopup->setActive(true);
  TravelText->setText(target.shownName());
  WalkTime->setText(timeLeftText(figures.walk));
  RunTime->setText(timeLeftText(figures.run));
  DriveTime->setText(timeLeftText(figures.drive));
  EnergyToBtn->setText("-" + toText(figures.energy));
  FuelToBtn->setText("-" + toText(figures.fuel));
  TravelPopup->find<LocationDangerAndLootToPopup>()->CalculateAndShowInPopup(target);

  // No way is offered that would end after the place has gone.
  const auto* timer = target.object().find<TimerDestroyLocations>();
  const auto isInTime = [&](float seconds) { return !timer || roundedDown(seconds) < timer->secondsLeft(); };
  WalkBtn->setInteractive(isOnFoot && isInTime(figures.walk));
  RunBtn->setInteractive(isOnFoot && isInTime(figures.run));
  DriveBtn->object().setActive(hasVehicle());
}

void ClassicTravel::CLosePopupFunc() {
  offered_ = nullptr;
  for (Object* popup : {TravelPopup.get(), ReplenishPopup.get(), TransportNeedPopup.get()}) popup->setActive(false);
}

void ClassicTravel::setOff(Kind kind) {
  FindWayToLocation* target = offered_;
  CLosePopupFunc();
  if (!target || !target->object().active() || journey_) return;
  const Vector3 from = CurrentLocation::Instance->CurLocation->object().localPosition();
  const Figures figures = figuresFrom(from, *target);
  if (kind == Kind::Run && !payEnergy(figures.energy)) return;

  PlayerPrefsExtend::DeleteKey("WeDrive");
  if (kind == Kind::Drive) {
    // Whatever he drives, it takes the boat's fuel.
    if (GameManager::Instance->GetFuel(Transport::Boat) < static_cast<float>(figures.fuel)) {
      if (Store::Instance) Store::Instance->OnTransport();
      return;
    }
    GameManager::Instance->ChangeFuel(Transport::Boat, -static_cast<float>(figures.fuel));
    SettingsExtension::SetBool("WeDrive", true);
  }
  begin(*target, kind, from, 0);
}

bool ClassicTravel::payEnergy(int energy) {
  GameManager& game = *GameManager::Instance;
  const bool isEnough = game.EnergyInt() >= energy;
  if (isEnough) game.SetEnergy(game.Energy() - static_cast<float>(energy));
  ReplenishPopup->setActive(!isEnough);
  return isEnough;
}

void ClassicTravel::TaskOnClick() {
  if (!journey_ || journey_->kind != Kind::Walk) return;
  const Vector3 here = traveller->localPosition();
  if (payEnergy(figuresFrom(here, *journey_->target).energy)) begin(*journey_->target, Kind::Run, here, 0);
}

void ClassicTravel::begin(FindWayToLocation& target, Kind kind, Vector3 from, float elapsed) {
  journey_ = Journey{&target, kind, from, secondsNow() - elapsed};
  CurrentLocation::Instance->SetLocationToMain(nullptr);
  CurrentLocation::Instance->NameOfDest->setText(target.shownName());
  traveller->setLocalPosition(from);
  traveller->setActive(true);
  RunGameobjectIfWalk->setActive(kind == Kind::Walk);
  write();
}

void ClassicTravel::write() const {
  Classic::kIsMapMoving.set(true);
  kDestination.set(journey_->target->id());
  kRuns.set(journey_->kind == Kind::Run);
  kDrives.set(journey_->kind == Kind::Drive);
  kElapsed.set(static_cast<float>(secondsNow() - journey_->began));
  Classic::stampNow(kWrittenAtKey);
  SettingsExtension::SetVector3(kStartKey, journey_->from);
  // Should the journey get lost, he has arrived.
  Stored::kLocName.set(journey_->target->id());
  GameManager::SetCurrentLocationName(journey_->target->locationName);
  PlayerPrefsExtend::Save();
}

void ClassicTravel::onStart() {
  cancelReminders();
  FindWayToLocation* target = CurrentLocation::Instance->find(kDestination.get());
  if (!Classic::kIsMapMoving.get() || !target) return Classic::kIsMapMoving.set(false);
  const auto away = static_cast<float>(std::max(Classic::secondsSince(kWrittenAtKey).value_or(0), 0));
  const Kind kind = kRuns.get() ? Kind::Run : kDrives.get() ? Kind::Drive : Kind::Walk;
  begin(*target, kind, SettingsExtension::GetVector3(kStartKey), kElapsed.get() + away);
}

float ClassicTravel::secondsLeft() const {
  const float whole = figuresFrom(journey_->from, *journey_->target).secondsOf(journey_->kind);
  return whole - static_cast<float>(secondsNow() - journey_->began);
}

void ClassicTravel::onFrame() {
  if (!journey_) return;
  const float left = secondsLeft();
  if (!(left > 0)) return SetCurLocationReset();
  const float whole = figuresFrom(journey_->from, *journey_->target).secondsOf(journey_->kind);
  traveller->setLocalPosition(lerp(journey_->target->object().localPosition(), journey_->from, left / whole));
  CountTimerObject->setText(timeLeftText(left));
  EnergyTextInBtnWalk->setText("-" + toText(figuresFrom(traveller->localPosition(), *journey_->target).energy));
}

void ClassicTravel::onPause(bool paused) {
  if (!paused) return cancelReminders();
  if (journey_ && journey_->kind == Kind::Walk)
    scheduleReminder(kArrivalReminder, towardZero(secondsLeft()), "Walk_Title", "Walk_Message");
}

void ClassicTravel::SetCurLocationReset() {
  FindWayToLocation& place = *journey_->target;
  journey_.reset();
  traveller->setActive(false);
  Classic::kIsMapMoving.set(false);
  CurrentLocation::Instance->SetLocationToMain(&place);
  FindWayToLocation::SendLocationNeirbNameToGM();

  if (place.id() != Classic::kLaboratory) Classic::forgetLaboratoryFloor();
  place.id() == Classic::kHome ? Stored::kTimeAtHome.set(trustedLocalNow()) : Stored::kTimeAtHome.remove();
  for (const char* key : {"LockNameWhereRun", "LocationDynDataSave", "nameDynLocation"})
    PlayerPrefsExtend::SetString(key, "");
  Stored::kLocNameForeDie.set(place.id());
  if (!place.term.empty()) PlayerPrefsExtend::SetString("LocNameLocalizeKey", place.term);
  for (const LocationName bunker :
       {LocationName::Large_military_bunker, LocationName::Radar_stations_Center, LocationName::Suburbs}) {
    if (place.locationName == bunker) PlayerPrefsExtend::SetInt("ArrivaledToBunker", 1);
  }
  PlayerPrefsExtend::Save();
}
