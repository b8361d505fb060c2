#pragma once

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// A station has its turrets once the survivor has done that quest.
class StationTurrelController : public Component {
 public:
  void onStart() override;

  std::string QuestID;
  Ref<Object> Turrels;

  FIELDS(QuestID, Turrels)
};

// Two turrets that the survivor shuts down with two switches. The quest remembers how far he has come, and without one
// the place does.
class TurretSwitcherController : public Component, public QuestRuntime::MessageListener {
 public:
  void QuestController();
  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override;
  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }
  int startOrder() const override { return 1; }  // once its turrets know whether they still stand

  Ref<Object> Turret1_Combat_, Turret2_Combat;
  Ref<Object> Turret1_Deactivated, Turret2_Deactivated;
  Ref<Object> SwitcherInteractor1, SwitcherInteractor2;
  Ref<Object> Switcher1, Switcher2;
  std::string QuestID;

  FIELDS(Turret1_Combat_, Turret2_Combat, Turret1_Deactivated, Turret2_Deactivated, SwitcherInteractor1,
         SwitcherInteractor2, Switcher1, Switcher2, QuestID)

 private:
  struct Post;
  std::vector<Post> posts() const;
  std::string keyOf(const Post& post) const;  // in the place's own data
};
