#include "game/global_map/classic/classic_random_locations.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/events/radio_wave.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_timers.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/map_values.h"
#include "game/store/offers/offer_controller.h"

REGISTER(InstantiateLocations)

using Corvane::Inventory::RadioWave;

namespace {

constexpr StoredValue<int> kAskedFor{"RandomeTimeLock"};
constexpr StoredValue<bool> kRaidersHaveCome{"RaidersTrueLockShow"};
constexpr int kFirstLevel = 5;
constexpr int kDeathsForAGift = 3;
constexpr int kMostTries = 10000;
constexpr float kRoomOfHome = 400;
constexpr float kRoomOfIcons = 300;
constexpr const char* kTrader = "VENDOR";
constexpr const char* kPauseKey = "TwentyHoursLocation";

// In the order of the places. Only those with a wave of the radio come by chance.
constexpr RadioWave kWaves[] = {RadioWave::Humanitarian, RadioWave::PlaneCrash, RadioWave::CarAccident,
                                RadioWave::Trader};
constexpr const char* kNews[] = {"Event_Popup/TextOfEvent_Airdrop",   "Event_Popup/TextOfEvent_AirCrash",
                                 "Event_Popup/TextOfEvent_AutoCrash", "Event_Popup/TextOfEvent_Vendor",
                                 "Event_Popup/TextOfEvent_Raider",    "Raiders/InfoMessage_NewCoords"};

constexpr const char* kSyllables[] = {
    "mon", "shi", "zil", "zag", "ras", "kra", "mal", "zak", "bal", "bil", "zak", "won", "gru", "che", "din",
    "kra", "flo", "tre", "lik", "top", "du",  "sti", "bat", "vat", "ish", "gre", "tru", "kit", "kat", "was",
    "gil", "mu",  "len", "dar", "gah", "dez", "kad", "gar", "gun", "wil", "all", "run", "son", "li",  "fre",
    "sen", "fre", "kor", "hsu", "dor", "hov", "not", "mar", "rel", "rat", "fan", "dja", "va",  "ani", "kuh",
    "jak", "ton", "gen", "do",  "max", "han", "mod", "rek", "min", "mur", "far", "kud", "dez", "gar", "el",
    "gor", "ort", "var", "art", "uko", "kuv", "nis", "zan", "jak", "ako", "leg", "wod", "wos"};

void makeTraderDue() {
  Stored::kTraderDate.set(currentDate() - GameManager::Instance->traderInterval);
}

// Whether the flag was set; it is no longer.
bool takeFlag(const std::string& key) {
  if (PlayerPrefsExtend::GetInt(key) != 1) return false;
  PlayerPrefsExtend::SetInt(key, 0);
  return true;
}

}  // namespace

void InstantiateLocations::onStart() {
  for (Object* place : Locations) bringBack(*place);
  if (std::ranges::none_of(Locations, &Object::active)) Classic::kLastRandomLocation.set("");
  if (OfferController::Instance) OfferController::Instance->ActivateOffersOnEnterGlobalMap();
  InstanceLock();
  FakeRaidersLock->setActive(!kRaidersHaveCome.exists());
  const auto look = static_cast<std::size_t>(Classic::kLookOfRobberyTarget.get()) % LocationModelEventArray.size();
  Locations.back()->child("Sign")->find<Image>()->setSprite(LocationModelEventArray[look]);
}

void InstantiateLocations::bringBack(Object& place) const {
  const std::string& name = place.name();
  if (Classic::secondsSince(kPauseKey + name).value_or(0) / 60 > TimeLocationPause)
    PlayerPrefsExtend::DeleteKey(kPauseKey + name);
  if (!Classic::kIsOnTheMap.get(name)) return TimerDestroyLocations::forget(name);
  place.setLocalPosition(SettingsExtension::GetVector3(Classic::kPosition.keyOf(name), place.localPosition()));
  place.setActive(true);
  if (name == kTrader) makeTraderDue();
}

void InstantiateLocations::InstanceLock() {
  if (takeFlag(Classic::kRaidHasBegun.keyOf("")) ||
      takeFlag(Classic::kRaidHasBegun.keyOf(Classic::kLastNeighbour.get())))
    return isPlayerBeganRaidingPopup->setActive(true);
  if (GameManager::Instance->LVL() < kFirstLevel) return;
  if (kAskedFor.exists()) {
    InstantHideLocation(kAskedFor.get());
    return kAskedFor.remove();
  }
  if (Classic::kIsMapMoving.get()) return;

  // Whoever has paid, or has had bad luck, need not wait.
  if (MapValues::kEnergyWasBought.get()) {
    MapValues::kEnergyWasBought.set(false);
  } else if (Stored::kDieCounts.get() == kDeathsForAGift) {
    Stored::kDieCounts.set(0);
  } else if (!isTimeForAnother()) {
    return;
  }
  kAskedFor.set(dice().index(std::size(kWaves)));
  GameManager::Instance->RadioMsg(static_cast<int>(kWaves[kAskedFor.get()]), true);
}

// Half of the last one's life is over.
bool InstantiateLocations::isTimeForAnother() const {
  const std::string last = Classic::kLastRandomLocation.get();
  const auto age = static_cast<float>(Classic::secondsSince("DateOfInstallLastLock").value_or(0));
  return last.empty() || age >= Classic::kLifetime.get(last) / 2;
}

void InstantiateLocations::InstantHideLocation(int kind) {
  if (kind < 0 || kind >= std::ssize(Locations)) return;
  Object& place = *Locations[kind];
  const std::string& name = place.name();
  if (place.active() || PlayerPrefsExtend::HasKey(kPauseKey + name)) return;
  const auto position = drawPosition();
  if (!position) return;

  if (kind < std::ssize(kWaves)) Classic::stampNow(kPauseKey + name);
  if (name == kTrader) makeTraderDue();
  if (name == Classic::kRobberyTarget) {
    Classic::kNameOfRobberyTarget.set(Classic::drawName(kSyllables));
    Classic::kLookOfRobberyTarget.set(dice().index(LocationModelEventArray.size()));
  }
  if (name == Classic::kRaiderCamp) {
    kRaidersHaveCome.set(true);
    SettingsExtension::SetVector3(Classic::kRaidersPositionKey, *position);
  }
  Classic::kLastRandomLocation.set(name);
  Classic::stampNow("DateOfInstallLastLock");
  for (const Object* other : Locations) Classic::kLifetime.remove(other->name());
  Classic::kIsOnTheMap.set(name, true);

  newest_ = &place;
  place.setLocalPosition(*position);
  place.setActive(true);
  TimeLocationPopupText->setTerm(kNews[kind]);
  EventPopup->setActive(true);
}

std::optional<Vector3> InstantiateLocations::drawPosition() const {
  const auto icons = findEvery<FindWayToLocation>();
  for (int tries = 0; tries < kMostTries; ++tries) {
    const Vector3 point{dice().between(MinX, MaxX), dice().between(MinY, MaxY), 0};
    const auto isNear = [&](auto* icon) { return distance(icon->object().localPosition(), point) <= kRoomOfIcons; };
    if (point.length() >= kRoomOfHome && std::ranges::none_of(icons, isNear)) return point;
  }
  return std::nullopt;
}

void InstantiateLocations::CameraGoToNewLock() {
  EventPopup->setActive(false);
  if (newest_) CurrentLocation::Instance->glideTo(newest_);
}
