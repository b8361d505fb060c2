/*
 * Keeps the map's small widgets in step with the world and the stored values. Arrows and pins are
 * placed in screen pixels in onLateFrame: the two edge arrows share pointFromEdge, which clamps a
 * target to the allowed rectangle and turns the needle, and the task's arrow then steps aside
 * through standBeside. The counters for fuel and blueprints read their figures once in onStart and
 * again at each event. What the widgets know of the survivor's place comes from GlobalMap, which
 * may be absent.
 */
#include "game/global_map/hud/map_widgets.h"

#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/global_map/travel/map_path.h"
#include "game/quests/tracker/task_on_map.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/journal.h"

REGISTER(CurrentLocUI)
REGISTER(LocationArrowBehaviour)
REGISTER(TaskArrowBehaviour)
REGISTER(CraftCounterBehaviour)
REGISTER(FuelPanelBehaviour)
REGISTER(TimerActveCheck)
REGISTER(TutorialMapArrowController)
REGISTER(TutorialMapQuestController)

using GlobalMap::BaseLocation;
using GlobalMap::Pathfinding::MapPath;

namespace {

constexpr float kHeightOfHisPin = 96;

void lookAtSurvivor() {
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  if (map && ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(map->survivorPosition());
}

// Further along its edge, so that the tracker in the lower left corner does not cover an arrow there.
Vector2 besideTracker(Vector2 place, Vector2 halfSize) {
  const TrackQuestHUDController* tracker = TrackQuestHUDController::Instance;
  if (!tracker || !tracker->isRunning()) return place;
  // The tracker's upper right corner plus half an arrow: from there on an arrow's middle is clear
  // of it. It is enough to be beyond it in one direction.
  const Vector2 free = needRectangle(tracker->object()).worldArea().high + halfSize;
  if (place.x >= free.x || place.y >= free.y) return place;
  // On the left edge the arrow moves up, on the lower one to the right. With free at {300, 200},
  // {40, 120} becomes {40, 200} and {150, 30} becomes {300, 30}.
  return place.y > place.x ? Vector2{place.x, free.y} : Vector2{free.x, place.y};
}

}  // namespace

void pinTo(Object& widget, Vector3 point) {
  const Camera* camera = mainCamera();
  if (!camera) return;
  const Vector3 seen = camera->worldToScreen(point);
  // Whole pixels, with the depth dropped: the result is a place on the screen. The widget is then
  // moved only if it is off by more than a tenth, so a camera at rest leaves it alone.
  const Vector3 pixel{std::round(seen.x), std::round(seen.y), 0};
  if (distance(pixel, widget.position()) > 0.1f) widget.setPosition(pixel);
}

bool isWithin(Vector3 pixel, Object& widget) {
  return needRectangle(widget).worldArea().contains({pixel.x, pixel.y});
}

void pointFromEdge(Object& arrow, Vector3 pixel, Object& sight) {
  arrow.setActive(true);
  const Area seen = needRectangle(sight).worldArea();
  // The rectangle is shrunk by half an arrow so that the whole arrow stays inside. It must be
  // larger than the arrow, or low would pass high.
  const Vector2 half = needRectangle(arrow).worldSize() / 2, low = seen.low + half, high = seen.high - half;
  const Vector2 atEdge = besideTracker({clamp(pixel.x, low.x, high.x), clamp(pixel.y, low.y, high.y)}, half);
  arrow.setPosition({atEdge.x, atEdge.y, 0});
  // Measured from straight up: a target above gives 0, one to the right -90, one to the left 90.
  // It starts from the final spot, after the tracker has been avoided, so the needle still points
  // true.
  const float heading = toDegrees(std::atan2(atEdge.x - pixel.x, pixel.y - atEdge.y));
  arrow.child("needle")->setLocalRotation(Rotation::about(kForward, heading));
}

void standBeside(std::span<const Ref<Object>> others, Object& arrow, Object& sight) {
  const Area seen = needRectangle(sight).worldArea();
  const float width = needRectangle(*arrow.child("Back")).worldSize().x;
  const Vector3 fromMiddle = arrow.position() - Vector3{seen.centre().x, seen.centre().y, 0};
  // Compares the offsets as shares of width and height, without dividing. In a sight of 1600 by
  // 900, an arrow 700 across and 300 up from the middle gives 630000 against 480000, so it stands
  // at a side.
  const bool isAtSide = std::abs(fromMiddle.x) * seen.size().y > std::abs(fromMiddle.y) * seen.size().x;
  // One arrow's width along the edge, towards the middle. It is fixed before the loop, so the
  // arrow keeps one direction and cannot be sent to and fro between two others.
  const Vector3 step = isAtSide ? Vector3{0, std::copysign(width, -fromMiddle.y), 0}
                                : Vector3{std::copysign(width, -fromMiddle.x), 0, 0};
  const auto isCovered = [&](const Object* other) {
    return other->active() && distance(other->position(), arrow.position()) < width;
  };
  while (std::ranges::any_of(others, isCovered)) arrow.setPosition(arrow.position() + step);
}

std::string energyText(int energy) {
  return energy == 0 ? "0" : "-" + toText(energy);
}

void CurrentLocUI::onCreate() {
  if (auto* map = findFirst<GlobalMap::GlobalMap>())
    map->CurrentLocationChanged.add(this, &CurrentLocUI::SetCurrentLocationName);
}

void CurrentLocUI::SetCurrentLocationName(BaseLocation* location) {
  // A null location means that he is between places: the name gives way to the sign for
  // travelling.
  locationNameText->object().setActive(location);
  travelling->setActive(!location);
  if (location) locationNameText->setTerm(location->GetConfiguration()->nameTerm());
}

void CurrentLocUI::OnClick() {
  lookAtSurvivor();
}

void LocationArrowBehaviour::MoveCamera() {
  lookAtSurvivor();
}

// Its own rectangle is the part of the screen in which the arrow may stand.
void LocationArrowBehaviour::onLateFrame() {
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  BaseLocation* here = map ? map->GetCurrentLocation() : nullptr;
  // Without a current place there is nothing to point to.
  if (!here || !mainCamera()) return arrow->setActive(false);
  // His pin floats well above the place, and either may be the last of the two to leave the screen.
  const Vector3 place = mainCamera()->worldToScreen(here->object().position());
  const Area screen{{}, windowSize()}, pin = needRectangle(*map->labelOf(*here).mapMark).worldArea();
  // The margin is half the pin's height. A pin 80 high whose middle is 39 below the screen still
  // shows its tip and counts as seen; at 41 it does not.
  if (screen.contains({place.x, place.y}) || screen.grown(pin.size().y / 2).contains(pin.centre()))
    return arrow->setActive(false);
  pointFromEdge(*arrow, place, object());
}

void TaskArrowBehaviour::ShowTask() {
  const Object* place = TaskOnMap::spotOfFollowed();
  if (place && ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(place->position());
}

// Half a name and a landmark under the HUD don't count.
void TaskArrowBehaviour::onLateFrame() {
  const Object* place = TaskOnMap::spotOfFollowed();
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  const BaseLocation* here = place ? map->GetCurrentLocation() : nullptr;
  // When he already stands at the task's place this arrow has nothing to add.
  if (!place || !mainCamera() || (here && &here->object() == place)) return taskArrow->setActive(false);

  const LocationMarker& label = map->labelOf(*place->find<BaseLocation>());
  // A pixel is free if it is on the screen and the front widget there, if there is one, belongs to
  // the place's own label.
  const auto isFree = [&](Vector2 pixel) {
    std::vector<Widget*> there = widgetsAt(pixel);
    // The arrow must not count as a cover. Otherwise it would hide the place, show itself for that
    // reason, and be taken for the obstacle again in the next frame.
    std::erase_if(there, [&](const Widget* widget) { return widget->object().isBelow(*taskArrow); });
    return Area{{}, windowSize()}.contains(pixel) && (there.empty() || there.front()->object().isBelow(label.object()));
  };
  // Drawn in by one pixel, so that the two corners tested below lie inside the name's panel and
  // not on its border.
  const Area name = needRectangle(*label.locationName->object().parent()).worldArea().grown(-1);
  const Vector3 foot = mainCamera()->worldToScreen(place->position());
  // Either is enough: the name free at both corners and in the middle, or the foot of the place
  // free and within this object's rectangle.
  if ((isFree(name.low) && isFree(name.centre()) && isFree(name.high)) ||
      (isWithin(foot, object()) && isFree({foot.x, foot.y})))
    return taskArrow->setActive(false);
  if (MenuExit::isAnyOpen()) return;  // that covers the whole map for a while
  pointFromEdge(*taskArrow, foot, object());
  // This has to follow pointFromEdge, which would otherwise put the arrow back where the other one
  // stands.
  standBeside({&arrow, 1}, *taskArrow, object());
}

void CraftCounterBehaviour::onStart() {
  if (!GameManager::Instance) return;
  EventManager::StartListening(GameEvents::kLearnableChanged, this, &CraftCounterBehaviour::RecalculateLernPoint);
  // The event reports only later changes, so the first count is made here.
  RecalculateLernPoint();
}

void CraftCounterBehaviour::RecalculateLernPoint() {
  const int count = GameManager::Instance->GetCountBlueprintsNotLearning(-1);
  craftCounterText->setText(toText(count));
  craftCounterObject->setActive(count != 0);
}

void FuelPanelBehaviour::onStart() {
  if (!GameManager::Instance) return fuelPanel->setActive(false);
  GameManager::Instance->FuelChange.add(this, [this](int) { ShowOrChange(); });
  // The figure of fuel can stay the same while the vehicle changes, so an arrival also has
  // everything read anew.
  MapPath::OnArrivalEvent.add(this, [this](BaseLocation*) { ShowOrChange(); });
  ShowOrChange();
}

void FuelPanelBehaviour::ShowOrChange() {
  // At home the ATV counts if he owns it, whatever he is travelling with; elsewhere the stored
  // transport decides.
  const Transport atHome = Stored::kHasATV.get() ? Transport::ATV : Transport::None;
  const Transport vehicle = showsATVAtHome ? atHome : Stored::kTransport.get();
  fuelPanel->setActive(fuelText && (vehicle == Transport::Boat || vehicle == Transport::ATV));
  // This also covers a missing fuelText, since the panel is not activated without one.
  if (!fuelPanel->active()) return;
  const float fuel = GameManager::Instance->GetFuel(vehicle), tank = GameManager::Instance->GetTank(vehicle);
  fuelText->setText(toText(fuel) + "/" + toText(tank));
  // The range goes first, so that the new value is not measured against the former vehicle's tank.
  slider->setRange(0, tank);
  slider->setValue(fuel);
}

void TimerActveCheck::onEnable() {
  // Kept so that onDisable can put it back; otherwise the offset would add up each time this is
  // enabled.
  positionSave_ = transformForCorrection->localPosition();
  transformForCorrection->setLocalPosition(positionSave_ + offset);
}

void TimerActveCheck::onDisable() {
  if (transformForCorrection) transformForCorrection->setLocalPosition(positionSave_);
}

void TutorialMapArrowController::onLateFrame() {
  if (!target) return;
  // The offsets below are added to the pixel set here. In the other order pinTo would wipe them
  // out.
  pinTo(object(), target->position());
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  const BaseLocation* here = map ? map->GetCurrentLocation() : nullptr;
  const bool isOverHim = here && &here->object() == target;
  // Over the survivor's own place the arrow is raised by a further 96, to clear his pin.
  object().setLocalPosition(object().localPosition() + dPos + Vector3{0, isOverHim ? kHeightOfHisPin : 0, 0});
}

void TutorialMapQuestController::onStart() {
  const auto* journal = playerJournal();
  const QuestRuntime::Quest* first = journal ? journal->quest(QuestID) : nullptr;
  // The arrow is for the gap between two quests: the first is successful and the second is not yet
  // in the journal. It is judged once, at the start.
  if (first && first->state() == QuestRuntime::QuestState::Successful && !journal->quest(SecondQuestID))
    HomeArrow->setActive(true);
}
