/*
 * Takes the survivor across the older map in real time. setOff pays for a trip and passes the
 * journey to follow, which saves it and dresses the figure; onFrame then moves it until the time
 * is up and SetCurLocationReset settles him at the target. Whether he is under way is told by
 * `journey_` alone, which onStart fills again from the saved journey.
 */
#include "game/global_map/classic/classic_travel.h"

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/classic/dotted_line.h"
#include "game/global_map/classic/outing.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/global_map/push_controller.h"

REGISTER(ClassicTravel)

using Classic::Journey;
using Classic::Way;

namespace {

constexpr int kArrivalReminder = 1000;
constexpr LocationName kBunkers[] = {LocationName::Large_military_bunker, LocationName::Radar_stations_Center,
                                     LocationName::Suburbs};

void letWoodsAndRocksGrowBack() {
  for (const FindWayToLocation* icon : findEvery<FindWayToLocation>()) {
    if (icon->growsBack) icon->place->clearSaves();
  }
}

void noteArrival(const FindWayToLocation& icon) {
  // Journey::load looks at this flag first, so clearing it keeps a finished journey from being
  // taken up again.
  Classic::kIsMapMoving.set(false);
  Classic::kPlaceHeLeaves.set("");
  // The time is kept only while he is at home; arriving anywhere else removes it.
  icon.id() == Classic::kHome ? Stored::kTimeAtHome.set(trustedLocalNow()) : Stored::kTimeAtHome.remove();
  Stored::kLocNameForeDie.set(icon.id());
  PlayerPrefsExtend::SetString("LocNameLocalizeKey", icon.place->nameTerm());
  for (const char* key : {"LocationDynDataSave", "nameDynLocation"}) PlayerPrefsExtend::SetString(key, "");
  if (std::ranges::count(kBunkers, icon.locationName) > 0) PlayerPrefsExtend::SetInt("ArrivaledToBunker", 1);
  FindWayToLocation::SendLocationNeirbNameToGM();
  PlayerPrefsExtend::Save();
}

}  // namespace

void ClassicTravel::onStart() {
  cancelReminders();
  CurrentLocation& map = *CurrentLocation::Instance;
  // A journey whose time ran out in the meantime is taken up as well, and the next frame lets him
  // arrive.
  if (const auto stored = Journey::load()) {
    follow(*stored);
  } else if (Classic::kIsMapMoving.get()) {
    // He was under way, but the journey can't be put together again, for instance because its
    // target is not found. He is set down at home.
    Classic::endOuting();
    map.SetLocationToMain(map.Home);
  }
  showWhetherMoving();
  map.lookAt(object());
}

bool ClassicTravel::setOff(const Classic::Trip& trip, Way way) {
  // The order matters: while he is under way pay is not even called, so nothing is charged.
  if (journey_ || !trip.pay(way)) return false;
  letWoodsAndRocksGrowBack();
  // Must come before follow, since saving the journey overwrites this name with that of the
  // target.
  Classic::kPlaceHeLeaves.set(Stored::kLocName.get());
  way == Way::Drive ? Classic::kHasDriven.set(true) : Classic::kHasDriven.remove();
  follow(Journey::beginNow(trip, way));
  return true;
}

void ClassicTravel::TaskOnClick() {
  if (!journey_ || journey_->way != Way::Walk) return;
  // A new trip from where he is now, so only the rest is paid for: halfway along 400 units, the
  // run costs what 200 do.
  const Classic::Trip rest(journey_->position(), journey_->trip.target());
  rest.pay(Way::Run) ? follow(Journey::beginNow(rest, Way::Run)) : offerEnergy();
}

void ClassicTravel::follow(const Journey& journey) {
  journey_ = journey;
  journey.save();
  PlayerPrefsExtend::Save();
  // On the way he belongs to no place. SetCurLocationReset gives him one again.
  CurrentLocation::Instance->SetLocationToMain(nullptr);

  const bool goesLeft = journey.trip.target().position().x < journey.trip.from().x;
  PlayerImageSpriteRend->setSprite(journey.way == Way::Walk  ? WalkSprite
                                   : journey.way == Way::Run ? RunSprite
                                                             : MotoSprite);
  PlayerImageSpriteRend->object().setLocalScale({goesLeft ? -1.0f : 1.0f, 1, 1});
  RunGameobjectIfWalk->setActive(journey.way == Way::Walk);
  showWhetherMoving();
  showProgress();
}

void ClassicTravel::showWhetherMoving() {
  PlayerImage->setActive(!journey_);
  for (Object* part : {Moving.get(), DestinationText.get(), &ArrowLineRenderer->object()})
    part->setActive(journey_.has_value());
}

void ClassicTravel::showProgress() {
  FindWayToLocation& target = journey_->trip.target();
  const Vector3 here = journey_->position();
  object().setLocalPosition(here);
  ArrowLineRenderer->draw(target.position(), here);
  CountTimerObject->setText(minutesText(std::max(towardZero(journey_->secondsLeft()), 0)));
  // The price of running from here, so it falls as he walks on.
  EnergyTextInBtnWalk->setText(energyText(Classic::Trip(here, target).energy()));
}

void ClassicTravel::onFrame() {
  // On arrival `journey_` is emptied and the current place set, so the line below already names
  // the new place.
  if (journey_) journey_->secondsLeft() > 0 ? showProgress() : SetCurLocationReset();
  NameOfDest->setText((journey_ ? journey_->trip.target() : *CurrentLocation::Instance->CurLocation).shownName());
}

void ClassicTravel::onPause(bool paused) {
  if (!paused) return cancelReminders();
  // Only a walk gets a reminder, set for the seconds left when the game is put aside. Coming back
  // or opening the map cancels it.
  if (journey_ && journey_->way == Way::Walk)
    scheduleReminder(kArrivalReminder, towardZero(journey_->secondsLeft()), "Walk_Title", "Walk_Message");
}

void ClassicTravel::SetCurLocationReset() {
  // Taken before the reset, which destroys the trip. The icon itself belongs to the map and stays.
  FindWayToLocation& icon = journey_->trip.target();
  journey_.reset();
  CurrentLocation::Instance->SetLocationToMain(&icon);
  noteArrival(icon);
  showWhetherMoving();
  if (!isInPlainSight(*icon.ButtonEnterLocation)) CurrentLocation::Instance->GoToLocation();
}
