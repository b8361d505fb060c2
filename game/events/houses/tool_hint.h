#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class RaidBuildingObject;

// Tells the survivor who comes up to a wall without a tool what it takes to break it.
class TriggerMessage : public Component {
 public:
  static inline PerRun<Event<>> OnMessageShow;

  void onStart() override;
  void onAreaEnter(Collider& other) override;

  float ColliderRadius = 1.5f;
  Ref<RaidBuildingObject> AnothersObject;  // left out: the one beside it

  FIELDS(ColliderRadius, AnothersObject)
};

// Counts the visits at which he was told.
class MessageFlag : public Component {
 public:
  void OnMessageShow();

  void onEnable() override { TriggerMessage::OnMessageShow.add(this, &MessageFlag::OnMessageShow); }
  void onDisable() override { TriggerMessage::OnMessageShow.remove(this); }

 private:
  bool _showFlag = false;
};

// Whatever went on here is over once a wall has come down: nobody talks any more, and the place forgets it.
class RemoveObjectByEventBehaviour : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  void goDead();
};

// From his first stroke at a wall or a chest, the owners know who has been there.
class RaidFlag : public Component {
 public:
  static void SetFlag();

  void onEnable() override;
  void onDisable() override;
};
