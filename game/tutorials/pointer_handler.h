#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "quest_runtime/messages.h"

class GoalToPoint;
class WorldSprite;

// The arrow at the survivor's feet that leads him along a path, from goal to goal, and on the way there around whatever
// stands between. Messages choose the path: those that content/story/arrow_paths.json names for it, or the one that it
// is called like.
class PointerHandler : public Component, public QuestRuntime::MessageListener {
 public:
  using Path = std::vector<Ref<GoalToPoint>>;

  void SetPointerOnPath(const Path& path);
  void ToSwitchPointer(Object* point);  // none hides it
  void OnPointTriggerEnter(GoalToPoint& point);
  void leavePath();  // until a message shows one again

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }
  void onStart() override;
  void onLateFrame() override;

  Ref<WorldSprite> sprite;  // left out: the first here or below
  Dictionary<std::string, Path> paths;
  Ref<Object> goal;
  std::string rickStaffID = "New_Main_CacheOfTheDeadSergeant";
  std::string planeCrashID = "New_Main_08_FallPoint";
  std::string redFlag = "Main_adv_RedFlag_1";
  float yUP = 0.15f;
  float _rotationSpeed = 2;

  bool isUnseen = false;  // while he is after something else

  FIELDS(sprite, paths, goal, rickStaffID, planeCrashID, redFlag, yUP, _rotationSpeed)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void showPath(const std::string& name);
  void leadToSurvivor();
  void passOver();
  void keepClearOf(const Object& hero);

  Path currentPath;
  Vector3 spriteRest_;
  Vector3 turn_;  // where he has to turn next on his way to the goal
  double nextCheck_ = 0;
};
