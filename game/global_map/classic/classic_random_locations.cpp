/*
 * Brings passing places to the older map, finds room for them and announces a new one. At start
 * the places that still last return first; then a single step is taken: news of a raid, showing a
 * place asked for before, or asking for one by radio. A request lives in stored values between two
 * openings, so asking and showing do not happen in the same one. Positions come from random draws
 * that keep off home, the reserved circles and the other icons.
 */
#include "game/global_map/classic/classic_random_locations.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/events/radio/radio_wave.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/maps/fog_of_war.h"
#include "game/store/offers/offer_controller.h"

REGISTER(InstantiateLocations)

using Classic::PassingPlace;
using Corvane::Inventory::RadioWave;

namespace {

// Below this level places are neither asked for nor shown, though those already on the map are
// still brought back.
constexpr int kFirstLevel = 5;
constexpr int kDeathsForAGift = 3;
// After so many misses the sheet counts as full, which keeps the search from running on without
// end.
constexpr int kMostTries = 10000;
constexpr float kRoomOfHome = 400;
constexpr float kRoomOfIcons = 300;

constexpr StoredValue<bool> kRaidersHaveCome{"RaidersTrueLockShow"};
const Classic::Stamp kNewestHasCome{"DateOfInstallLastLock"};

// In the order of the places. Only those with a wave of the radio come by chance.
constexpr RadioWave kWaves[] = {RadioWave::Humanitarian, RadioWave::PlaneCrash, RadioWave::CarAccident,
                                RadioWave::Trader};

constexpr const char* kSyllablesOfTargets[] = {
    "mon", "shi", "zil", "zag", "ras", "kra", "mal", "zak", "bal", "bil", "zak", "won", "gru", "che", "din",
    "kra", "flo", "tre", "lik", "top", "du",  "sti", "bat", "vat", "ish", "gre", "tru", "kit", "kat", "was",
    "gil", "mu",  "len", "dar", "gah", "dez", "kad", "gar", "gun", "wil", "all", "run", "son", "li",  "fre",
    "sen", "fre", "kor", "hsu", "dor", "hov", "not", "mar", "rel", "rat", "fan", "dja", "va",  "ani", "kuh",
    "jak", "ton", "gen", "do",  "max", "han", "mod", "rek", "min", "mur", "far", "kud", "dez", "gar", "el",
    "gor", "ort", "var", "art", "uko", "kuv", "nis", "zan", "jak", "ako", "leg", "wod", "wos"};

// While there is one, that place does not come again.
Classic::Stamp pauseOf(const PassingPlace& place) {
  return {"TwentyHoursLocation" + place.name};
}

// Whether he has broken in somewhere since the map was last open.
bool takeNewsOfRaid() {
  for (const std::string& victim : {std::string(), Classic::kLastNeighbour.get()}) {
    // One flag is used up per call. If both are set, the second is told of at the next opening.
    if (!Classic::kRaidHasBegun.get(victim)) continue;
    Classic::kRaidHasBegun.set(victim, false);
    return true;
  }
  return false;
}

// Half of the last one's life is over. Whoever has paid, or has had bad luck, need not wait for that.
bool takeTurnForAnother() {
  // Either favour is used up when taken. The purchase is looked at first, so a full count of
  // deaths stays for a later turn.
  if (MapValues::kEnergyWasBought.get()) {
    MapValues::kEnergyWasBought.set(false);
    return true;
  }
  if (Stored::kDieCounts.get() == kDeathsForAGift) {
    Stored::kDieCounts.set(0);
    return true;
  }
  const std::string last = Classic::kNewestPlace.get();
  // With a whole life of 7200 seconds, the next one is due 3600 seconds after the last came. An
  // empty name means that none is on the map, and then there is no wait.
  return last.empty() || static_cast<float>(kNewestHasCome.secondsSinceOrBegin()) >= Classic::kWholeLife.get(last) / 2;
}

}  // namespace

void InstantiateLocations::onStart() {
  PassingPlace::noteTime();
  for (std::size_t kind = 0; kind < Locations.size(); ++kind) bringBack(kind);
  // Must follow the bringing back, which ends places whose time is up, and precede InstanceLock,
  // which reads this name to decide on the wait.
  if (std::ranges::none_of(PassingPlace::kAll, &PassingPlace::isOnTheMap)) Classic::kNewestPlace.set("");
  if (OfferController::Instance) OfferController::Instance->ActivateOffersOnEnterGlobalMap();
  InstanceLock();
  FakeRaidersLock->setActive(!kRaidersHaveCome.exists());
  FogOfWarEffect::UpdateFogMapAction();
}

void InstantiateLocations::bringBack(std::size_t kind) {
  const PassingPlace& place = PassingPlace::kAll[kind];
  const Classic::Stamp pause = pauseOf(place);
  // The limit is in minutes: with 1200 the place is barred for twenty hours. A stamp that yields
  // no time is removed too.
  if (const auto paused = pause.secondsSince(); !paused || *paused / kSecondsInMinute > TimeLocationPause)
    pause.remove();
  // Ended before the question below, so that a place whose time ran out while the map was closed
  // does not show again.
  place.endIfDue();
  if (!place.isOnTheMap()) return;

  const auto stored = place.position();
  // A new position is drawn only if none is stored. On a full sheet the icon stays where it
  // stands. The result is handed to the place so that it does not wander from one opening to the
  // next.
  const Vector3 position = stored ? *stored : drawPosition().value_or(Locations[kind]->position());
  if (!stored) place.moveTo(position);
  showIcon(kind, position);
}

void InstantiateLocations::InstanceLock() {
  // This comes before the check of the level and takes up the whole opening; requests wait for the
  // next one.
  if (takeNewsOfRaid()) return isPlayerBeganRaidingPopup->setActive(true);
  if (GameManager::Instance->LVL() < kFirstLevel) return;
  if (Classic::kPlaceAskedFor.exists()) {
    const auto kind = static_cast<std::size_t>(Classic::kPlaceAskedFor.get());
    Classic::kPlaceAskedFor.remove();
    // The place put off moves up and will be shown next time. The request is used up before the
    // icon is tried, so one that is turned down below does not come back.
    if (Classic::kPlacePutOff.exists()) Classic::kPlaceAskedFor.set(Classic::kPlacePutOff.get());
    Classic::kPlacePutOff.remove();
    // A negative number becomes a huge one in the cast, so this one comparison catches both ends.
    if (kind < Locations.size()) InstantHideLocation(kind);
  } else if (!Classic::kIsMapMoving.get() && takeTurnForAnother()) {
    // Chance reaches only the places that have a wave, the first ones in the list. The number
    // drawn is both the index of the wave and that of the place.
    const int kind = dice().index(std::size(kWaves));
    Classic::kPlaceAskedFor.set(kind);
    GameManager::Instance->RadioMsg(static_cast<int>(kWaves[kind]), true);
  }
}

// Places it unless it is there already, is paused or finds no room. These three only write to the
// log and leave the stored state as it was.
void InstantiateLocations::InstantHideLocation(std::size_t kind) {
  const PassingPlace& place = PassingPlace::kAll[kind];
  if (place.isOnTheMap()) return logInfo("Локация уже на сцене");
  if (pauseOf(place).secondsSince()) return logInfo("Выпал {} Но сутки не прошли", place.name);
  const auto position = drawPosition();
  if (!position) return logInfo("Не нашли места для локации");

  // Whatever was left of its last coming must not be found there.
  place.forget();
  place.appearAt(*position);
  kNewestHasCome.set();
  // Only places that come by chance are paused: numbers 0 to 3. The later ones may be asked for
  // again as soon as they are gone.
  if (kind < std::size(kWaves)) pauseOf(place).set();
  if (place.name == Classic::kRaiderCamp) {
    kRaidersHaveCome.set(true);
    // Kept apart from the place itself, because RaidersComming reads this key to know where the
    // raiders set out.
    SettingsExtension::SetVector3(Classic::Raiders::kCampPositionKey, *position);
  }
  if (place.name == Classic::kRobberyTarget) {
    // Name and look are drawn before showIcon, which takes the picture from the stored look.
    Classic::kNameOfRobberyTarget.set(Classic::drawName(kSyllablesOfTargets));
    Classic::kLookOfRobberyTarget.set(dice().index(LocationModelEventArray.size()));
  }
  showIcon(kind, *position);
  announce(kind);
}

void InstantiateLocations::showIcon(std::size_t kind, Vector3 position) {
  FindWayToLocation& icon = *Locations[kind];
  // Worked out for whichever place is shown, so the list of houses must not be empty even if no
  // house is on the map.
  const auto house = static_cast<std::size_t>(Classic::kLookOfRobberyTarget.get()) % LocationModelEventArray.size();
  icon.Sign->setSprite(icon.id() == Classic::kRobberyTarget ? LocationModelEventArray[house]
                                                            : icon.place->LocationImage());
  icon.object().setLocalPosition(position);
  icon.object().setActive(true);
  // Set back by one whole interval, so that measured from this date the interval has just passed.
  if (icon.id() == Classic::kTrader) Stored::kTraderDate.set(currentDate() - GameManager::Instance->traderInterval);
}

void InstantiateLocations::announce(std::size_t kind) {
  const FindWayToLocation& icon = *Locations[kind];
  newest_ = &icon.object();
  // The radius is taken out of the spot and held here. If it was 120, the spot has 0 when onStart
  // updates the fog, and CameraGoToNewLock gives the 120 back.
  clearingOfNewest_ = std::exchange(newest_->find<Spot>()->circleRadius, 0);
  EventPopup->setActive(true);
  LocationName->setText(icon.id() == Classic::kRobberyTarget
                            ? localisation().textOr("Event_Popup/Event_text_ForRaider", "")
                            : icon.shownName());
  TimeLocationPopupText->setTerm(PassingPlace::kAll[kind].news);
  ImageLockInPopupSmall->setSprite(icon.Sign->sprite());
}

std::optional<Vector3> InstantiateLocations::drawPosition() const {
  // In these circles z is the radius, not a height. Home is a circle of 400 around the middle: the
  // point (300, 200) lies about 361 away and is refused, while (300, 300) at about 424 passes.
  std::vector<Vector3> taken = keptClear;
  taken.push_back({0, 0, kRoomOfHome});
  // Icons count from where they stand now, which is why the lasting places must be put back before
  // a new one is drawn.
  for (const auto* icon : findEvery<FindWayToLocation>())
    taken.push_back({icon->position().x, icon->position().y, kRoomOfIcons});

  for (int tries = 0; tries < kMostTries; ++tries) {
    const Vector2 point{dice().between(MinX, MaxX), dice().between(MinY, MaxY)};
    const auto isWithin = [&](Vector3 circle) { return distance(Vector2{circle.x, circle.y}, point) <= circle.z; };
    if (std::ranges::none_of(taken, isWithin)) return Vector3{point.x, point.y, 0};
  }
  return std::nullopt;
}

void InstantiateLocations::CameraGoToNewLock() {
  EventPopup->setActive(false);
  // Filled only by announce, so it is empty unless a place appeared at this opening.
  if (!newest_) return;
  CurrentLocation::Instance->glideTo(*newest_);
  newest_->find<Spot>()->ChangeState(clearingOfNewest_, newest_->position());
}
