#include "game/tutorials/pointer_handler.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/world_sprite.h"
#include "game/building/ways_at_home.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/scene_name.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/story/step_marks.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/world/scripts/goal_to_point.h"
#include "quest_runtime/quest.h"

REGISTER(PointerHandler)

namespace {

// For each message its path; one without a path hides the arrow.
const ContentTable<Dictionary<std::string, std::string>> pathsOfMessages("story/arrow_paths");

constexpr double kSecondsBetweenChecks = 0.3, kSecondsMoreForDoors = 0.5;

constexpr const char* kPathToItem = "pathToQuestItem";
constexpr const char* kPathToExit = "pathToExit";

// These lead somewhere only at their time of the story.
constexpr const char* kArrived = "Location";
constexpr const char* kWithSurvivor = "WithSurvivor";
constexpr const char* kAtTheWreck = "MainQuest_FallPoint_Spawn";
constexpr const char* kHomeTutorialOver = "RickStaff";

constexpr float kGoalToGround = 3;
constexpr float kTurnedCorner = 1.2f;
constexpr float kCloseToGoal = 8;  // the way ends at a cage, or at rocks that have come down

constexpr float kGoalToMark = 2, kAnySide = 0.7f;

constexpr float kFurtherBehindHim = 0.7f;

float flatDistance(Vector3 one, Vector3 other) {
  return (one - other).atHeight(0).length();
}

// Where he has to turn next; the goal itself, if something still bars the way. His own shut doors open to him, but to
// find a way through them takes a while.
Vector3 nextTurnTowards(Vector3 goal, double& nextCheck) {
  const Vector3 here = heroObject()->position();
  NavigationPath path;
  const auto ground = navigation().nearest(goal, kGoalToGround);
  bool isFound = ground && navigation().findPath(here, *ground, path);
  if (isFound && !path.complete()) {
    const OpenedDoors doors;
    isFound = navigation().findPath(here, *ground, path);
    if (path.complete()) nextCheck += kSecondsMoreForDoors;
  }
  if (!isFound || flatDistance(path.corners.back(), goal) > kCloseToGoal) return goal;
  // The way ends beside what is solid, but that itself is meant.
  if (path.complete()) path.corners.back() = goal;
  const auto isAhead = [&](Vector3 corner) { return flatDistance(corner, here) > kTurnedCorner; };
  const auto turn = std::ranges::find_if(path.corners, isAhead);
  return turn == path.corners.end() ? goal : *turn;
}

bool isNearerThan(const Object& goal, const Object& next) {
  return wayLength(heroObject()->position(), next.position(), kAllAreas) <
         wayLength(goal.position(), next.position(), kAllAreas);
}

// What his step wants there can be done from any side of it.
bool isBesideMarkOf(const Object& goal) {
  return std::ranges::any_of(stepMarksHere(), [&](const StepMark& mark) {
    const float fromGoal = flatDistance(mark.place, goal.position());
    return fromGoal < kGoalToMark && flatDistance(mark.place, heroObject()->position()) < fromGoal + kAnySide;
  });
}

}  // namespace

void PointerHandler::onEnable() {
  for (const auto& [message, path] : pathsOfMessages()) QuestRuntime::listen(this, message);
  for (const auto& [name, path] : paths) QuestRuntime::listen(this, name);
  QuestRuntime::listen(this, kArrived, textOf(SceneName::LevelJungleEasy));
  QuestRuntime::listen(this, kWithSurvivor, "Talked");
  QuestRuntime::listen(this, kAtTheWreck);
  if (!sprite) sprite = object().findBelow<WorldSprite>();
  if (sprite && spriteRest_ == Vector3()) spriteRest_ = sprite->object().localPosition();
}

void PointerHandler::onStart() {
  if (!goal) ToSwitchPointer(nullptr);
  const std::string& here = object().scene()->name();
  if ((here == textOf(SceneName::Event_FallPoint) && isQuestActive(planeCrashID)) ||
      (here == textOf(SceneName::Small_Cave_4_T1_CopyToQuest) && isQuestActive(rickStaffID)))
    showPath(kPathToItem);
}

void PointerHandler::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kArrived) return leadToSurvivor();
  if (message.text == kWithSurvivor || message.text == kAtTheWreck) {
    if (isQuestActive(message.text == kAtTheWreck ? planeCrashID : redFlag)) showPath(kPathToExit);
    return;
  }
  const std::string* path = pathsOfMessages().find(message.text);
  if (path && path->empty()) return ToSwitchPointer(nullptr);
  showPath(path ? *path : message.text);
  if (message.text == kHomeTutorialOver) setShown(TutorialManager::Instance.get(), false);
}

void PointerHandler::leadToSurvivor() {
  if (!isQuestActive(redFlag)) return;
  const auto isDone = [this](const char* id) {
    const QuestRuntime::Node* node = playerQuest(redFlag)->node(id);
    return node && node->state() == QuestRuntime::NodeState::True;
  };
  if (!isDone("Save survivor")) return showPath(kPathToItem);
  if (!isDone("LocationCave")) showPath(kPathToExit);
}

void PointerHandler::showPath(const std::string& name) {
  if (const Path* path = paths.find(name)) SetPointerOnPath(*path);
}

void PointerHandler::SetPointerOnPath(const Path& path) {
  Path present = path;
  std::erase_if(present, [](const auto& point) { return !point; });
  if (present.empty()) return;
  currentPath = std::move(present);
  for (const auto& point : currentPath) {
    point->pointerHandler = this;
    point->object().setActive(true);
  }
  ToSwitchPointer(&currentPath.front()->object());
}

// A goal point comes to the arrow's height, so that he walks into it on any floor. People stay where they are.
void PointerHandler::ToSwitchPointer(Object* point) {
  goal = point;
  nextCheck_ = 0;
  if (sprite) sprite->setEnabled(point);
  if (point && point->find<GoalToPoint>()) point->setPosition(point->position().atHeight(object().position().y));
}

void PointerHandler::leavePath() {
  currentPath.clear();
  ToSwitchPointer(nullptr);
}

// After a point of some other path he is led to the beginning of this one.
void PointerHandler::OnPointTriggerEnter(GoalToPoint& point) {
  if (currentPath.empty()) return;
  const auto reached = std::ranges::find(currentPath, &point, &Ref<GoalToPoint>::get);
  const auto next = reached == currentPath.end() ? currentPath.begin() : reached + 1;
  if (next == currentPath.end() || !*next) return leavePath();
  ToSwitchPointer(&(*next)->object());
}

// Whoever has gone past a point, and not through it, isn't sent back.
void PointerHandler::passOver() {
  const auto here = std::ranges::find_if(currentPath, [this](const auto& point) { return &point->object() == goal; });
  if (here == currentPath.end()) return;
  if (here + 1 == currentPath.end() ? !isBesideMarkOf(*goal) : !isNearerThan(*goal, here[1]->object())) return;
  GoalToPoint& passed = **here;
  OnPointTriggerEnter(passed);
  passed.object().setActive(false);
}

// The camera looks down at him from one side, and he covers some of the ground on the other.
void PointerHandler::keepClearOf(const Object& hero) {
  const Camera* camera = mainCamera();
  if (!sprite || !camera) return;
  const Vector3 away = (hero.position() - camera->object().position()).atHeight(0).normalised();
  const float behindHim = std::max(0.0f, dot(object().forward(), away));
  sprite->object().setLocalPosition(spriteRest_ + kForward * (kFurtherBehindHim * behindHim));
}

void PointerHandler::onLateFrame() {
  const Object* hero = heroObject();
  if (!hero) return;
  object().setPosition(hero->position() + kUp * yUP);
  if (sprite) sprite->setEnabled(goal && !isUnseen && !CutSceneManager::isShowing());
  if (goal && time().now() >= nextCheck_) {
    passOver();
    nextCheck_ = time().now() + kSecondsBetweenChecks;
    if (goal) turn_ = nextTurnTowards(goal->position(), nextCheck_);
  }
  if (!goal) return object().setRotation(Rotation::looking(hero->forward()));
  const Vector3 way = (turn_ - object().position()).atHeight(0);
  if (way.length() > 0)
    object().setRotation(slerp(object().rotation(), Rotation::looking(way), _rotationSpeed * time().delta()));
  keepClearOf(*hero);
}
