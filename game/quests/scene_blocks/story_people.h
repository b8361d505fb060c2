#pragma once

#include <string>

#include "game/quests/scene_blocks/message_relays.h"

class Toggle;

// What the people of a quest do on cue. Each of these stands on the person.

// Says his last words and dies.
class DyingNpcController : public MessageReaction {
 public:
  void DeathAnimation();
  void DisableInteract();

  Ref<Object> Marker;

  FIELDS(Marker)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void endTalking();
};

// Stops following, and walks to a named point.
class MovingNpcController : public MessageReaction {
 public:
  void MoveToPoint();

  std::string targetPoint;

  FIELDS(targetPoint)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};

// Is tied to a post. The first message, or the step "Untie" of his quest, lets the survivor free him; the second one
// says that it is done.
class PillarNpcController : public MessageReaction {
 public:
  void CheckContidion();

  void onEnable() override;
  void onStart() override { CheckContidion(); }

  std::string SecondQuestMessage;
  Ref<Object> Marker;
  Ref<Object> NPCInteraction;  // the talk that he offers until then
  std::string QuestID;

  FIELDS(SecondQuestMessage, Marker, NPCInteraction, QuestID)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void offerUntying();
};

// Gets to his feet.
class SimpleNpcAnimatorController : public MessageReaction {
  void OnMessage(const QuestRuntime::Message& message) override;
};

// Moves by his own animator from now on, no longer by the one above him.
class UssualMovingAnimatorController : public MessageReaction {
  void OnMessage(const QuestRuntime::Message& message) override;
};

// Follows the survivor from the start: a follower, and one of the older companions.
class StartFollowCharacter : public Component {
 public:
  void onStart() override;
};

class StartFollowOld : public Component {
 public:
  void onStart() override;
};

// Names the figure of somebody who has an icon.
class EnableIconNPC : public Component {
 public:
  Ref<Object> modelNPC;

  FIELDS(modelNPC)
};

// A mark that can't be shown while its switch is off.
class StateListener : public Component {
 public:
  void onEnable() override;

  Ref<Toggle> toggle;

  FIELDS(toggle)
};
