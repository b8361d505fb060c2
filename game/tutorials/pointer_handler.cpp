#include "game/tutorials/pointer_handler.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation_shape.h"
#include "engine/scenery/world_sprite.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/scene_name.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/world/scripts/goal_to_point.h"
#include "quest_runtime/quest.h"

REGISTER(PointerHandler)

namespace {

// For each message its path; one without a path hides the arrow.
const ContentTable<Dictionary<std::string, std::string>> pathsOfMessages("story/arrow_paths");

constexpr double kSecondsBetweenChecks = 0.3;

constexpr const char* kPathToItem = "pathToQuestItem";
constexpr const char* kPathToExit = "pathToExit";

// These lead somewhere only at their time of the story.
constexpr const char* kArrived = "Location";
constexpr const char* kWithSurvivor = "WithSurvivor";
constexpr const char* kAtTheWreck = "MainQuest_FallPoint_Spawn";
constexpr const char* kHomeTutorialOver = "RickStaff";

}  // namespace

void PointerHandler::onEnable() {
  for (const auto& [message, path] : pathsOfMessages()) QuestRuntime::listen(this, message);
  for (const auto& [name, path] : paths) QuestRuntime::listen(this, name);
  QuestRuntime::listen(this, kArrived, textOf(SceneName::LevelJungleEasy));
  QuestRuntime::listen(this, kWithSurvivor, "Talked");
  QuestRuntime::listen(this, kAtTheWreck);
  if (!sprite) sprite = object().findBelow<WorldSprite>();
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
  if (sprite) sprite->setEnabled(point);
  if (point && point->find<GoalToPoint>()) point->setPosition(point->position().atHeight(object().position().y));
}

// After a point of some other path he is led to the beginning of this one.
void PointerHandler::OnPointTriggerEnter(GoalToPoint& point) {
  if (currentPath.empty()) return;
  const auto reached = std::ranges::find(currentPath, &point, &Ref<GoalToPoint>::get);
  const auto next = reached == currentPath.end() ? currentPath.begin() : reached + 1;
  const GoalToPoint* following = next == currentPath.end() ? nullptr : next->get();
  ToSwitchPointer(following ? &following->object() : nullptr);
  if (!following) currentPath.clear();
}

// Whoever has gone past a point, and not through it, isn't sent back: from where he is, the next one is nearer.
void PointerHandler::passOver() {
  if (time().now() < nextCheck_) return;
  nextCheck_ = time().now() + kSecondsBetweenChecks;
  const auto here = std::ranges::find_if(currentPath, [this](const auto& point) { return &point->object() == goal; });
  if (here == currentPath.end() || here + 1 == currentPath.end()) return;
  const Vector3 next = here[1]->object().position();
  if (wayLength(heroObject()->position(), next, kAllAreas) >= wayLength(goal->position(), next, kAllAreas)) return;
  GoalToPoint& passed = **here;
  OnPointTriggerEnter(passed);
  passed.object().setActive(false);
}

void PointerHandler::onLateFrame() {
  const Object* hero = heroObject();
  if (!hero) return;
  object().setPosition(hero->position() + kUp * yUP);
  if (sprite) sprite->setEnabled(goal && !CutSceneManager::isShowing());
  if (goal) passOver();
  if (!goal) return object().setRotation(Rotation::looking(hero->forward()));
  const Vector3 way = (goal->position() - object().position()).atHeight(0);
  if (way.length() > 0)
    object().setRotation(slerp(object().rotation(), Rotation::looking(way), _rotationSpeed * time().delta()));
}
