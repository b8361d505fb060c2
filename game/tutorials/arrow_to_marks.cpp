#include "game/tutorials/arrow_to_marks.h"

#include <algorithm>
#include <iterator>

#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/scene_files.h"
#include "game/locations/location_exit.h"
#include "game/locations/map_marker.h"
#include "game/quests/story/story_objects.h"
#include "game/tutorials/pointer_handler.h"

REGISTER(ArrowToMarks)

namespace {

constexpr float kSecondsBetweenLooks = 0.3f;
constexpr float kBesideMark = 3;
constexpr float kMarkToGround = 3;
constexpr float kTurnedCorner = 1.2f;
constexpr float kCloseToMark = 4;  // as near as he gets to somebody in a cage

float metresFromHero(Vector3 point) {
  return (point - heroObject()->position()).atHeight(0).length();
}

// Where he has to turn next on his way there; the place itself, if something still bars the way.
Vector3 nextTurnTowards(Vector3 place) {
  NavigationPath path;
  const auto ground = navigation().nearest(place, kMarkToGround);
  if (!ground || !navigation().findPath(heroObject()->position(), *ground, path) ||
      (path.corners.back() - place).atHeight(0).length() > kCloseToMark)
    return place;
  const auto turn =
      std::ranges::find_if(path.corners, [](Vector3 corner) { return metresFromHero(corner) > kTurnedCorner; });
  return turn == path.corners.end() ? place : *turn;
}

// What a place has laid on messages may lead to a step that is over.
void silenceOthers(const PointerHandler& arrow) {
  for (PointerHandler* other : findEvery<PointerHandler>()) {
    if (other != &arrow && other->goal) other->ToSwitchPointer(nullptr);
  }
}

// Of the sign over a spot; none, if a quest is only on offer there.
std::string stepMarkedBy(const MapMarker& sign) {
  const auto* gate = sign.markerSprite == "quest_mark" ? sign.object().findAbove<StoryGate>() : nullptr;
  if (!gate) return "";
  const auto step = std::ranges::find_if(gate->during, isStepActive);
  return step == gate->during.end() ? "" : *step;
}

}  // namespace

void ArrowToMarks::onStart() {
  std::ranges::remove_copy_if(quests, std::back_inserter(unfinished_), isQuestSuccessful);
  if (!unfinished_.empty()) start(lead());
}

std::optional<ArrowToMarks::Mark> ArrowToMarks::nearestMark() const {
  std::optional<Mark> nearest;
  for (const MapMarker* sign : findEvery<MapMarker>()) {
    const std::string step = stepMarkedBy(*sign);
    const Vector3 place = sign->getPosition();
    if (std::ranges::count(quests, step.substr(0, step.find('/'))) &&
        (!nearest || metresFromHero(place) < metresFromHero(nearest->place)))
      nearest = {step, place};
  }
  return nearest;
}

// From home he goes when he likes, and from elsewhere when no other quest has a step there.
std::optional<ArrowToMarks::Mark> ArrowToMarks::wayOut() const {
  if (object().scene()->name() == SceneFiles::kHome || std::ranges::none_of(unfinished_, isQuestSuccessful) ||
      std::ranges::any_of(findEvery<MapMarker>(), [](auto* sign) { return !stepMarkedBy(*sign).empty(); }))
    return std::nullopt;
  std::optional<Mark> nearest;
  for (const LocationExit* exit : findEvery<LocationExit>()) {
    const Vector3 place = exit->object().position();
    if (!exit->GotoSubScene && (!nearest || metresFromHero(place) < metresFromHero(nearest->place)))
      nearest = {"the way out", place};
  }
  return nearest;
}

// Once he has stood before the mark of a step, he knows where it is.
Routine ArrowToMarks::lead() {
  auto* arrow = object().findBelow<PointerHandler>();
  Object& turn = createObject("Next turn", &object());
  std::string reached;
  for (; arrow; co_await seconds(kSecondsBetweenLooks)) {
    std::optional<Mark> mark;
    if (heroObject() && std::ranges::any_of(quests, isQuestActive)) mark = nearestMark();
    if (heroObject() && !mark) mark = wayOut();
    if (mark && metresFromHero(mark->place) < kBesideMark) reached = mark->step;
    const bool isOnHisWay = mark && mark->step != reached;
    arrow->ToSwitchPointer(isOnHisWay ? &turn : nullptr);
    if (!isOnHisWay) continue;
    turn.setPosition(nextTurnTowards(mark->place));
    silenceOthers(*arrow);
  }
}
