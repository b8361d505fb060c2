/*
 * Runs the older map: its icons, the place where the survivor stands, the view of the sheet and
 * the way into a scene. Icons start before CurrentLocation, which then looks up the stored place
 * by the icon's object name and falls back to home. SetLocationToMain keeps the current icon, its
 * entry button and the traveller's figure in step. LevelEnter reads that current icon to choose
 * the difficulty and scene to load.
 */
#include "game/global_map/classic/classic_map.h"

#include "engine/core/calendar.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/global_map/classic/classic_neighbours.h"
#include "game/global_map/classic/classic_timers.h"
#include "game/global_map/classic/outing.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/classic/travel_popup.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/location_loader.h"

REGISTER(FindWayToLocation)
REGISTER(HardandSceneNameOnBtn)
REGISTER(CurrentLocation)

void FindWayToLocation::SendLocationNeirbNameToGM() {
  const FindWayToLocation* here = CurrentLocation::Instance->find(Stored::kLocName.get());
  const auto* neighbour = here ? here->object().find<NeirbornModelAndName>() : nullptr;
  // Away from a neighbour's home the manager's name is emptied, but the stored last neighbour
  // stays as it was.
  GameManager::Instance->CurrentNeighbor = neighbour ? neighbour->name() : "";
  if (neighbour) Classic::kLastNeighbour.set(neighbour->name());
}

void FindWayToLocation::onStart() {
  // A picture already set on the sign wins over the one from the place's configuration.
  if (Sign->sprite().empty()) Sign->setSprite(place->LocationImage());
  IconBackPack->setActive(holdsBag());
  localisation().changed.add(this, &FindWayToLocation::showName);
  showName();
}

void FindWayToLocation::showName() {
  caption->setText(shownName());
}

bool FindWayToLocation::holdsBag() const {
  using Bag = HerosCorpseHelperLocationManager;
  const auto* neighbour = object().find<NeirbornModelAndName>();
  // The bag may also lie in the nested place, such as the one below the stairs, so both scenes are
  // asked.
  return Bag::liesIn(place->sceneToLoad, neighbour ? neighbour->name() : "") ||
         (place->nestedLocation && Bag::liesIn(place->nestedLocation->sceneToLoad));
}

void FindWayToLocation::FindVector2() {
  findFirst<ClassicTravelPopup>(Inactive::Include)->Show(*this);
}

// A neighbour's own name comes first, then the stored name of the robbery target, then the
// translated term. Where there is no translation the id is shown.
std::string FindWayToLocation::shownName() const {
  if (const auto* neighbour = object().find<NeirbornModelAndName>()) return neighbour->name();
  if (id() == Classic::kRobberyTarget) return Classic::kNameOfRobberyTarget.get();
  return localisation().textOr(place->nameTerm(), id());
}

// Who has left the laboratory by another way than its stairs is in it again.
std::string HardandSceneNameOnBtn::nameLocation() const {
  const FindWayToLocation& icon = *object().findAbove<FindWayToLocation>();
  const auto& place = *icon.place;
  // Only the laboratory, and only while its visit is to be continued, leads to the stored floor.
  // If no floor is stored, the nested place's scene is used.
  if (icon.id() != Classic::kLaboratory || !Stored::kContinueChimLab.get()) return textOf(place.sceneToLoad);
  const std::string floor = Classic::kLaboratoryFloor.get();
  return floor.empty() ? textOf(place.nestedLocation->sceneToLoad) : floor;
}

FindWayToLocation* CurrentLocation::find(const std::string& nameID) const {
  for (FindWayToLocation* location : cam->findAllBelow<FindWayToLocation>()) {
    if (location->id() == nameID) return location;
  }
  return nullptr;
}

void CurrentLocation::onStart() {
  EventManager::StartListening("EnterLock", this, &CurrentLocation::LevelEnter);
  // Only icons that are shown are searched, so a stored place whose icon is hidden also ends the
  // outing and puts him at home.
  FindWayToLocation* stored = find(Stored::kLocName.get());
  if (!stored) {
    logInfo("Текущей локации нет. ставим дом {}", Classic::isOnOuting() ? 2 : 1);
    Classic::endOuting();
  }
  SetLocationToMain(stored ? stored : Home.get());
  // The figure must have been placed by the call above, since the view is centred on it.
  lookAt(*traveller);
}

void CurrentLocation::SetLocationToMain(FindWayToLocation* location) {
  CurLocation = location;
  // Hidden icons are included, so none keeps an old entry button for when it appears. With no
  // location, every button goes off and the stored position is left alone.
  for (FindWayToLocation* icon : cam->findAllBelow<FindWayToLocation>(Inactive::Include))
    icon->ButtonEnterLocation->setActive(icon == location);
  if (!location) return;
  if (location->id() != Classic::kLaboratory) Classic::forgetLaboratoryFloor();
  traveller->setLocalPosition(location->position());
  SettingsExtension::SetVector3("localPosition", location->position());
  EventManager::TriggerEvent("Vector2CurrentLoc");
}

// As near the middle of the screen as the edges of the sheet allow.
Vector3 CurrentLocation::sheetPositionFor(const Object& target) const {
  // Half of what the sheet has beyond its parent on each axis. A sheet 2000 wide in a view of 800
  // can move 600 either way, so a target at 900 puts it at -600 and one at 100 at -100. The sheet
  // must be at least as large as the view, or the limits would swap.
  const Vector2 room = (needRectangle(*cam).size() - needRectangle(*cam->parent()).size()) / 2;
  const Vector3 point = target.localPosition();
  return {-clamp(point.x, -room.x, room.x), -clamp(point.y, -room.y, room.y), 0};
}

void CurrentLocation::lookAt(const Object& target) {
  cam->setLocalPosition(sheetPositionFor(target));
}

void CurrentLocation::GoToLocation() {
  glideTo(*traveller);
}

void CurrentLocation::glideTo(const Object& target) {
  // Both the scrolling and an earlier glide are stopped, or they would pull the sheet against the
  // new one.
  cam->parent()->find<ScrollView>()->stop();
  glide_.stop();
  glide_ = start(glide(sheetPositionFor(target)));
}

// Under a finger the sheet stands still, and a drag ends the glide.
Routine CurrentLocation::glide(Vector3 goal) {
  const Ref<ScrollView> view = cam->parent()->find<ScrollView>();
  for (float part = 0; part < 1 && !view->isDragged(); co_await nextFrame()) {
    // Skipping still runs the loop's wait for the next frame, so touched frames pass without
    // adding to the time.
    if (!input().touches().empty()) continue;
    // Real time is added up, so the glide takes about one untouched second whatever the speed of
    // the game's clock. Each step starts from where the sheet is now, so the growing part is taken
    // of the remaining way.
    part += time().realDelta();
    cam->setLocalPosition(lerp(cam->localPosition(), goal, part));
  }
}

void CurrentLocation::LevelEnter() {
  // Nobody can enter a place while on the way, and a second tap during a scene change does
  // nothing.
  if (!CurLocation || LocationLoader::isChangingScene()) return;
  Classic::PassingPlace::noteTime();
  if (auto* reloader = CurLocation->object().find<LocationReloader>()) reloader->TimeEnterWthrite();
  // Only the first entry is noted; a time already stored is kept.
  if (CurLocation == Home && !Stored::kTimeAtHome.exists()) {
    logInfo("ENTER HOME LOCK");
    Stored::kTimeAtHome.set(trustedLocalNow());
  }
  const auto& door = *CurLocation->ButtonEnterLocation->find<HardandSceneNameOnBtn>();
  // The difficulty has to be set before the scene is loaded.
  GameManager::Instance->difficulty = static_cast<DifficultyType>(door.difficulty);
  GameManager::Instance->LoadScene(door.nameLocation());
}
