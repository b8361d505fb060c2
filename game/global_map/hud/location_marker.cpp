/*
 * Puts a label over each place on the map and keeps its signs in step with the game. The markers'
 * owner hears of a new place, makes a label from the template and binds it; from then on the
 * place's own events and the map's change of location drive the signs. Each late frame moves the
 * label to its place, and a tap hands that place to the status panel. Danger is shown apart, as
 * coloured skulls with an optional verdict.
 */
#include "game/global_map/hud/location_marker.h"

#include <limits>

#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/location_timer.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/global_map/timed/timed_places.h"
#include "game/global_map/travel/trip.h"
#include "game/locations/location_manager.h"
#include "game/world/scene_effects.h"

REGISTER(DangerSigns)
REGISTER(LocationMarker)
REGISTER(GlobalMap::GlobalMapMarkers)

using GlobalMap::BaseLocation;
using GlobalMap::BaseMapLocationConfiguration;

namespace {

constexpr const char* kBagTemplate = "HeroLoot";

// The danger value is used directly as an index into the table below, so a new value needs its row
// at the same position.
struct Verdict {
  const char* term;
  Colour colour;
};
// In the order of `Danger`.
constexpr Verdict kVerdicts[] = {{"Map/Danger_None", {0.58f, 0.72f, 0.36f, 1}},
                                 {"Map/Danger_Easy", {0.62f, 0.8f, 0.38f, 1}},
                                 {"Map/Danger_Even", {0.96f, 0.8f, 0.34f, 1}},
                                 {"Map/Danger_Deadly", {0.94f, 0.38f, 0.28f, 1}}};

// The mark lasts as long as the bag, which outlives the renewal of its place.
bool holdsBag(const BaseMapLocationConfiguration& place) {
  const auto scene = Stored::kSceneOfBag.get();
  if (!place.leadsTo(scene)) return false;

  // A bag may also lie in an inner scene. That counts only if the outer scene is the one this
  // place loads itself, not merely one it leads to.
  const SceneName inner = Stored::kInnerSceneOfBag.get();
  return LocationManager::CheckNamePrefabInSave(kBagTemplate, scene) ||
         (inner > SceneName::_Unknow && scene == place.sceneToLoad &&
          LocationManager::CheckNamePrefabInSave(kBagTemplate, inner));
}

}  // namespace

void DangerSigns::show(const BaseMapLocationConfiguration& place) {
  const int level = survivorLevel();
  const Verdict& said = kVerdicts[static_cast<int>(GlobalMap::dangerOf(place, level))];
  int left = static_cast<int>(place.difficulty);
  for (Image* skull : skulls) {
    // Lights as many skulls as the difficulty's number: with 2 and three skulls, `left` is 2, 1
    // and 0 in turn, so the third stays dark. If there are fewer skulls than that, all of them
    // light up.
    skull->object().setActive(left-- > 0);
    skull->setColour(said.colour);
  }
  // The verdict text is optional; without it the skulls alone carry the colour.
  if (!verdict) return;
  verdict->setTerm(said.term);
  verdict->object().find<Label>()->setColour(said.colour);
}

// The map instance and the place's configuration must exist already, as both are used unchecked.
void LocationMarker::bind(BaseLocation& place) {
  const BaseMapLocationConfiguration& configuration = *place.GetConfiguration();
  location = &place;
  object().setName(place.object().name() + "Label");
  locationName->setTerm(configuration.nameTerm());
  Logo->setSprite(configuration.locationIcon);
  IconNPC->setSprite(configuration.IconNPCs());
  IconNPC->object().setActive(!IconNPC->sprite().empty());
  danger->show(configuration);
  danger->object().setActive(configuration.difficulty != GlobalMap::DifficultyLevels::None);
  // A countdown either ends the place or renews it.
  const bool stays = dynamic_cast<const GlobalMap::StaticMapLocationConfiguration*>(&configuration);
  clockSign->setSprite(stays ? "auto" : "clock");
  if (!stays) clockSign->object().parent()->find<Image>()->setSprite("map_alarm");

  place.OnCurrentLocation.add(this, [this] { showPresence(true); });
  place.OffCurrentLocation.add(this, [this] { showPresence(false); });
  const auto showLock = [this](BaseLocation*) {
    // No lock shows where he stands. On arrival the order of the two events doesn't matter,
    // because `showPresence(true)` hides the lock too.
    IconLock->setActive(!mapMark->active() && !GlobalMap::Trip::isOpen(*location->GetConfiguration()));
  };
  GlobalMap::GlobalMap::Instance->CurrentLocationChanged.add(this, showLock);
  // Starts every label as if he were elsewhere; the place's event corrects that when he stands
  // there.
  showPresence(false);
  CheckLocationLastDie();
}

void LocationMarker::showPresence(bool isHere) {
  mapMark->setActive(isHere);
  // Comes before the early return, so the boat signs are refreshed when he leaves as well as when
  // he arrives.
  CheckBoat();
  if (!isHere) return;
  IconLock->setActive(false);
  object().setSiblingIndex(std::numeric_limits<int>::max());  // no neighbour's label lies over his face
}

// The two signs are independent: the boat marks the one scene stored for it, while the anchor
// marks every place open to boats once the repair value is above zero. A place can show both.
void LocationMarker::CheckBoat() {
  const BaseMapLocationConfiguration& place = *location->GetConfiguration();
  IconBoat->setActive(Stored::kSceneOfBoat.get() == place.sceneToLoad);
  IconAnchor->setActive(place.isCanGoByBoat && Stored::kBoatRepaired.get() > 0);
}

void LocationMarker::CheckLocationLastDie() {
  const BaseMapLocationConfiguration& place = *location->GetConfiguration();
  IconLastDie->setActive(place.leadsTo(Stored::kSceneOfDeath.get()));
  // Either source is enough: a bag found in the saved scenes, or one at this place whose end is
  // still ahead.
  IconBackPack->setActive(holdsBag(place) || GlobalMap::endOfBagAt(*location) > currentDate());
}

LocationTimer& LocationMarker::timer() const {
  return *object().find<LocationTimer>();
}

void LocationMarker::onLateFrame() {
  // Done late in each frame so that the label follows the place's position; until `bind` has run
  // there is nothing to follow.
  if (location) pinTo(object(), location->object().position());
}

void LocationMarker::OnPointerClick() {
  // A drag of the view that happens to end on a label must not choose its place.
  const bool isDragged = ViewDrag::Instance && ViewDrag::Instance->isDragging;
  if (!isDragged && MapStatus::Instance) MapStatus::Instance->choose(location);
}

namespace GlobalMap {

void GlobalMapMarkers::onCreate() {
  // Subscribed at creation, because a place that announces itself earlier would get no label.
  BaseLocation::LocationInit.add(this, &GlobalMapMarkers::ShowLocationMarker);
}

void GlobalMapMarkers::ShowLocationMarker(BaseLocation* location) {
  LocationMarker& label = instantiate(*MarkerTemplate, &object());
  // Recorded before `bind`, so the label can already be looked up while it is being filled.
  markers_[location] = &label;
  label.bind(*location);
}

LocationMarker& GlobalMapMarkers::GetMarker(BaseLocation& location) const {
  // `at` fails for a place that never announced itself, so ask only for places that have a label.
  return *markers_.at(&location);
}

}  // namespace GlobalMap
