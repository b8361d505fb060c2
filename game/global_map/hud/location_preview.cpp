/*
 * Fills and runs the panel that opens for a place on the map. ShowWindow keeps the place in
 * selected_, builds a Trip for it and writes its description, its finds and the ways to reach it.
 * The buttons ask that Trip again before they act, as its answer may have changed since they were
 * drawn. selected_ steers the rest: while it is set the panel fades in, and once OnClose has
 * cleared it onFrame fades the panel out and closes the window. Initialize has to come first, as
 * it connects the buttons.
 */
#include "game/global_map/hud/location_preview.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/core/clock_texts.h"
#include "game/core/if_present.h"
#include "game/core/saving/shared_values.h"
#include "game/core/string_extension.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/hud/energy_popups.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/map_values.h"
#include "game/global_map/places/base_location.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/item_collection_slot_static.h"

REGISTER(UI::UILocationPreview)

using GlobalMap::Refusal;
using GlobalMap::Trip;

namespace UI {
namespace {

// Opacity per second, so a full fade takes a quarter of a second.
constexpr float kFadeSpeed = 4;
constexpr float kSwayDegrees = 14;
// Radians per second under the sine: one swing there and back takes about 18 seconds.
constexpr float kSwayPace = 0.35f;

// Empty where nothing needs saying.
const char* termOf(std::optional<Refusal> refusal) {
  // No refusal is folded into AlreadyThere, and both end in the default with an empty term. So do
  // NoEnergy and NoFuel, which the coloured price and the popups make known.
  switch (refusal.value_or(Refusal::AlreadyThere)) {
    case Refusal::OnTheWay:
      return "Map/Refusal_OnTheWay";
    case Refusal::Gone:
      return "Map/Refusal_Gone";
    case Refusal::Held:
      return "Map/Refusal_Held";
    case Refusal::Bridge:
      return "Map/Refusal_Bridge";
    case Refusal::Level:
      return "Map/Refusal_Level";
    case Refusal::ComingSoon:
      return "Map/Refusal_ComingSoon";
    case Refusal::NoWay:
      return "Map/Refusal_NoWay";
    default:
      return "";
  }
}

// What only lacks its price is offered all the same: the tap leads to where that can be had.
bool isOffered(std::optional<Refusal> refusal) {
  return !refusal || refusal == Refusal::NoEnergy || refusal == Refusal::NoFuel;
}

void showCost(Label& label, const std::string& text, bool lacks) {
  label.setText(lacks ? StringExtension::Color(text, "#ff8a70") : text);
}

}  // namespace

void UILocationPreview::Initialize() {
  WalkButton->tapped.add(this, &UILocationPreview::OnWalk);
  RunButton->tapped.add(this, &UILocationPreview::OnRun);
  DriveButton->tapped.add(this, &UILocationPreview::OnDrive);
  EnterButton->tapped.add(this, &UILocationPreview::OnEnter);
  CloseButton->tapped.add(this, &UILocationPreview::OnClose);
  // The first fade must start from nothing; later ones go on from whatever opacity the last one
  // left.
  canvasGroup->setOpacity(0);
}

GlobalMap::BaseLocation* UILocationPreview::selectedLocationData() const {
  return selected_;
}

void UILocationPreview::ShowWindow(GlobalMap::BaseLocation* data) {
  if (!data) return;
  selected_ = data;
  trip_.emplace(*data);
  // The sine of 0 is 0, so the country begins unturned for each place.
  secondsOpen_ = 0;
  object().setActive(true);
  // OnClose has switched this off, and a place may be chosen while the former one is still fading
  // out.
  canvasGroup->setTakesPointer(true);
  showPlace(*data->GetConfiguration());
  showFinds(*data->GetConfiguration());
  showWays();
}

void UILocationPreview::showPlace(const GlobalMap::BaseMapLocationConfiguration& place) {
  LocationName->setTerm(place.nameTerm());
  // Whoever has missed the horde's day hears it here, and not at his own gate.
  const bool isHordeThere = place.sceneToLoad == SceneName::Home && Classic::Horde::isAtHome();
  LocationDescriptionLocalize->setTerm(isHordeThere ? "Map/HordeAtHome" : place.descriptionTerm());
  LocationIcon->setSprite(place.locationIcon);
  danger->show(place);
  country->look = place.LocationPreview();
  landmark->look = place.LocationImage();
  stage->setActive(true);
}

void UILocationPreview::showFinds(const GlobalMap::BaseMapLocationConfiguration& place) {
  const auto* items = ItemManager::database();
  // Past the return below, items is known to be there and the list to hold something.
  elementsPanel->setActive(items && !place._iconsItems.empty());
  if (!elementsPanel->active()) return;
  std::string names;
  for (std::size_t slot = 0; slot < locationResourceIcons.size(); ++slot) {
    // With four ids and six slots, the last two get null and are hidden, as is a slot whose id the
    // database answers with null. Ids beyond the last slot are neither shown nor named.
    auto* item = slot < place._iconsItems.size() ? items->item(place._iconsItems[slot]) : nullptr;
    locationResourceIcons[slot]->object().setActive(item);
    if (!item) continue;
    locationResourceIcons[slot]->SetItem(item);
    locationResourceIcons[slot]->Repaint();
    names += (names.empty() ? "" : " · ") + item->nameLocalize();
  }
  resourceNames->setText(names);
}

void UILocationPreview::showWays() {
  const auto walk = trip_->whyNot(Trip::Way::Walk), run = trip_->whyNot(Trip::Way::Run),
             drive = trip_->whyNot(Trip::Way::Drive);
  WalkButton->object().setActive(isOffered(walk));
  RunButton->object().setActive(isOffered(run));
  DriveButton->object().setActive(isOffered(drive));
  // AlreadyThere is not among the offered refusals, so Walk and Enter are not seen together.
  EnterButton->object().setActive(walk == Refusal::AlreadyThere);

  const auto& figures = trip_->figures();
  WalkBtnTime->setText(hoursText(figures.WalkTime));
  RunBtnTime->setText(hoursText(figures.RunTime));
  DriveBtnTime->setText(hoursText(figures.DriveTime));
  // The price is coloured only when it is the one thing in the way; with another refusal it stays
  // plain.
  showCost(*RunBtnEnergy, energyText(figures.EnergyRun), run == Refusal::NoEnergy);
  showCost(*DriveBtnFuel, "-" + toText(figures.DriveFuel), drive == Refusal::NoFuel);
  const bool sails = Stored::kTransport.get() == Transport::Boat;
  vehicle->setSprite(sails ? "Map/Boat" : "Map/ATV");
  driveOrSail->setTerm(sails ? "Map/Sail" : "Map/Drive");

  const std::string term = termOf(walk);
  // The message gives the reason against walking, so it is held back while driving is offered.
  // With NoWay on foot and NoFuel for the vehicle, the drive button shows and the message does
  // not.
  messagePanel->setActive(!term.empty() && !isOffered(drive));
  if (!messagePanel->active()) return;
  message->setParameter("level", toText(Trip::minLevel(*selected_->GetConfiguration())));
  message->setTerm(term);
}

void UILocationPreview::setOff(Trip::Way way) {
  if (!selected_) return;
  const auto refusal = trip_->whyNot(way);
  // The ways have changed since the buttons were drawn: draw them again and leave the panel open.
  if (!isOffered(refusal)) return showWays();

  // This clears selected_, so a second tap during the fade ends at the first line of this method.
  // trip_ outlives it and can still be used below.
  OnClose();
  if (refusal == Refusal::NoEnergy) return findFirst<Popup_replenish_energy>()->ShowWindow();
  if (refusal == Refusal::NoFuel) return findFirst<Popup_replenish_fuel>()->ShowWindow();
  trip_->setOff(way);
  // Told once: the stored value is set before the popup is asked for, and from then on its
  // existence keeps this branch shut.
  if (way == Trip::Way::Run && FreeEnergyController::IsEnergyFree() && !MapValues::kFreeEnergyWasTold.exists()) {
    MapValues::kFreeEnergyWasTold.set(true);
    MapStatus::Instance->ShowFreeEnergyPopup();
  }
}

void UILocationPreview::OnEnter() {
  if (selected_ && trip_->whyNot(Trip::Way::Walk) == Refusal::AlreadyThere)
    GlobalMap::enterLocation(*selected_->GetConfiguration());
}

void UILocationPreview::OnClose() {
  // This only begins the closing. The window itself goes in onFrame, when the fade is over.
  selected_ = nullptr;
  canvasGroup->setTakesPointer(false);
}

void UILocationPreview::onFrame() {
  const float step = time().realDelta();
  secondsOpen_ += step;
  country->object().setLocalRotation(Rotation::about(kUp, kSwayDegrees * std::sin(secondsOpen_ * kSwayPace)));
  canvasGroup->setOpacity(moveTowards(canvasGroup->opacity(), selected_ ? 1.0f : 0.0f, kFadeSpeed * step));
  // The comparison is exact, so it counts on moveTowards landing on 0 and not stopping just short
  // of it.
  if (!selected_ && canvasGroup->opacity() == 0) CloseWindow();
}

void UILocationPreview::onDisable() {
  // The window can be disabled without OnClose. A selection left behind would keep
  // MapStatus::MapUiActive true, and no further preview would open.
  selected_ = nullptr;
  setShown(stage, false);
}

}  // namespace UI
