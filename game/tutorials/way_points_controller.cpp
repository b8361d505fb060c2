/*
 * Finds the hero's path to a goal, thins out its corners and puts a mark on those that remain.
 * `CreatePath` runs these steps and keeps the marks in `points`; `ShowPointerToTarget` is a
 * separate call that lights the marks it is given and turns the pointer to the first. `SetPath`
 * lays no marks: it only restarts a door when the target is the tutorial's loot box.
 */
#include "game/tutorials/way_points_controller.h"

#include <stdexcept>

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/tutorials/tutorial_manager.h"

REGISTER(WayPointsController)

namespace {

constexpr const char* kDoorOfTheLootBox = "Door_2,22_Bottom";

}  // namespace

void WayPointsController::CreatePath(Object* goal) {
  // The name carries the goal, so a new path replaces the old one to the same goal and leaves
  // those to others.
  const std::string name = "Corners_" + goal->name();
  if (Object* old = object().child(name)) destroyNow(old);
  // Must exist before the marks, which are created as its children.
  currentWay = &createObject(name, &object());
  points = InstantiatePoints(GetPathCorners(goal));
}

std::vector<Vector3> WayPointsController::GetPathCorners(Object* goal) {
  auto* hero = PlayerMainCharacterController::Instance.get();
  auto* agent = hero ? hero->object().find<Agent>() : nullptr;
  NavigationPath path;
  if (agent) agent->findPath(goal->position(), path);
  // Without a hero or an agent the path stays empty and ends here too.
  if (path.corners.size() < 2) throw std::runtime_error("path to " + goal->name() + " have only 1 point");
  return RemoveExcessPathCorners(path.corners);
}

std::vector<Vector3> WayPointsController::RemoveExcessPathCorners(const std::vector<Vector3>& corners) const {
  std::vector<Vector3> kept;
  for (std::size_t place = 0; place < corners.size(); ++place) {
    const bool isLast = place + 1 == corners.size();
    // Of two close corners the earlier goes, and the last always stays. With a distance of 1.5,
    // corners at 0, 4, 5 and 9 metres along a line leave 0, 5 and 9: from 4 to 5 is only 1.
    if (isLast || (corners[place + 1] - corners[place]).length() > minDistanceBetweenPoints) {
      kept.push_back(corners[place]);
    }
  }
  return kept;
}

// The first corner is where the survivor stands.
std::vector<Ref<GoalToPoint>> WayPointsController::InstantiatePoints(const std::vector<Vector3>& corners) {
  std::vector<Ref<GoalToPoint>> marks;
  for (std::size_t place = 1; place < corners.size(); ++place) {
    Object& mark = instantiate(pointTemplate->object(), corners[place], Rotation(), currentWay);
    mark.setName(std::to_string(place));
    marks.emplace_back(mark.find<GoalToPoint>());
  }
  return marks;
}

void WayPointsController::ShowPointerToTarget(const std::vector<Ref<GoalToPoint>>& path) {
  currentPath = path;
  for (const Ref<GoalToPoint>& mark : path) mark->object().setActive(true);
  // An empty path leaves the pointer where it was.
  if (pointer && !path.empty()) pointer->ToSwitchPointer(&path.front()->object());
}

void WayPointsController::SetPath() {
  if (TutorialManager::Instance && testTarget && testTarget == TutorialManager::Instance->lootBox) {
    start(blink(kDoorOfTheLootBox));
  }
}

// Off and on again, so that its components begin anew.
Routine WayPointsController::blink(std::string name) {
  Object* door = findObject(name);
  if (!door) co_return;
  // Held by a `Ref` over the wait, as the door may be gone by the next frame.
  const Ref<Object> kept = door;
  kept->setActive(false);
  co_await nextFrame();
  setShown(kept, true);
}
