/*
 * Fills the popup for a tapped place and turns taps on its buttons into journeys. Show builds a
 * trip from the survivor's place to the tapped one, and everything about the ways is read from
 * that trip. The ways are shown again on each frame, so a button follows what the trip currently
 * refuses. A refused tap leaves the popup open and may offer what is lacking.
 */
#include "game/global_map/classic/travel_popup.h"

#include "engine/core/log.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/clock_texts.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_travel.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/store/store.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(LocationDangerAndLootToPopup)
REGISTER(ClassicTravelPopup)

using Classic::Refusal;
using Classic::Way;

namespace {

constexpr int kWorstDanger = 4;

// Those that need words; the others show by what is offered.
constexpr std::pair<Refusal, const char*> kTermsOfRefusals[] = {{Refusal::Held, "Map/Refusal_Held"},
                                                                {Refusal::TooLate, "Classic/Refusal_TooLate"},
                                                                {Refusal::NoFuel, "Classic/Refusal_NoFuel"}};

// The order of the table decides which reason is told: if walking is TooLate and driving has
// NoFuel, the text is that of TooLate. Running isn't asked about.
const char* termOfRefusal(const Classic::Trip& trip) {
  for (const auto& [refusal, term] : kTermsOfRefusals) {
    if (trip.whyNot(Way::Walk) == refusal || trip.whyNot(Way::Drive) == refusal) return term;
  }
  return nullptr;
}

}  // namespace

void LocationDangerAndLootToPopup::CalculateAndShowInPopup(const FindWayToLocation& icon) {
  // In the order of the rows in pips, which may hold no more rows than there are levels here.
  const int levels[] = {icon.DangerLevel, icon.WoodLevel, icon.RockLevel, icon.SteelLevel, icon.LootLevel};
  for (std::size_t kind = 0; kind < pips.size(); ++kind) {
    int left = levels[kind];
    // A level of 2 leaves the first two pips of a row lit and tints the rest.
    for (Object* pip : pips[kind]->children()) pip->find<Image>()->setTint(left-- > 0 ? Colour() : unlit);
  }
  FourSkull->setActive(icon.DangerLevel == kWorstDanger);
}

void ClassicTravelPopup::Show(FindWayToLocation& icon) {
  const FindWayToLocation* here = CurrentLocation::Instance->CurLocation;
  if (!here) return MapStatus::Instance->sayOnTheWay();
  if (here == &icon) {
    logInfo("Это текущая локация, сюда перейти нельзя");
    return CurrentLocation::Instance->GoToLocation();
  }
  // The trip has to exist before the popup is active, since each frame reads it.
  trip_.emplace(here->position(), icon);
  object().setActive(true);
  showPlace(icon);
  showWays();
}

void ClassicTravelPopup::showPlace(const FindWayToLocation& icon) {
  ImageLockInPopup->setSprite(icon.Sign->sprite());
  TravelText->setText(icon.shownName());
  description->setTerm(icon.place->descriptionTerm());
  level->object().setActive(icon.level > 0);
  level->setParameter("level", toText(icon.level));
  object().find<LocationDangerAndLootToPopup>()->CalculateAndShowInPopup(icon);
}

void ClassicTravelPopup::showWays() {
  showWay(Way::Walk, *WalkBtn, *WalkTime);
  showWay(Way::Run, *RunBtn, *RunTime);
  showWay(Way::Drive, *DriveBtn, *DriveTime);
  EnergyToBtn->setText(energyText(trip_->energy()));
  FuelToBtn->setText("-" + toText(trip_->fuel()));
  // Reads what the calls above have just set, so it must come after them.
  TransportNeedPopup->setActive(!WalkBtn->object().active() && !DriveBtn->object().active());

  const char* term = termOfRefusal(*trip_);
  refusal->object().setActive(term);
  if (term) refusal->setTerm(term);
}

// What can be bought can be tapped.
void ClassicTravelPopup::showWay(Way way, Button& button, Label& time) {
  const auto reason = trip_->whyNot(way);
  // A way without a vehicle or beyond reach disappears. One that is refused as Held stays visible
  // but can't be tapped, while a lack of energy or fuel keeps the button alive so that choose can
  // make its offer.
  button.object().setActive(reason != Refusal::NoVehicle && reason != Refusal::TooFar);
  button.setInteractive(!reason || reason == Refusal::NoEnergy || reason == Refusal::NoFuel);
  time.setText(minutesText(halfToEven(trip_->seconds(way))));
}

void ClassicTravelPopup::choose(Way way) {
  // The trip is asked for its reason only after setOff has failed; a reason other than the two
  // below gets just the sound.
  if (travel->setOff(*trip_, way)) return CLosePopupFunc();
  TapSounds::refuse();
  const auto reason = trip_->whyNot(way);
  if (reason == Refusal::NoEnergy) travel->offerEnergy();
  if (reason == Refusal::NoFuel && Store::sells()) Store::Instance->OnTransport();
}
