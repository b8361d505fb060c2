#pragma once

#include <string>

#include "engine/core/component.h"
#include "quest_runtime/action.h"
#include "quest_runtime/messages.h"

class Animator;
class FollowerCharacterController;

// A bed, or a post with ropes: it holds one of a quest's people in a pose until the quest lets him go. The quest
// remembers that in a tag, so that he is not tied up again at the next visit.
class NpcStateDecorator : public Component, public QuestRuntime::MessageListener {
 public:
  // A second later it finds its person and carries out `actionMessage`, one of its commands.
  void SetQuestReference(QuestRuntime::Quest* owner, std::string id, std::string decoratedNpcID,
                         std::string actionMessage);
  void OnDecoratorDisabled();  // the clip in which he gets up calls it

  void onCreate() override;

  Ref<Object> NpcPosition;  // none: its own
  bool isActive = true;     // it still holds him
  Ref<Animator> decoratorAnimator;

  FIELDS(NpcPosition, isActive, decoratorAnimator)
  OPERATIONS(OnDecoratorDisabled)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  Routine begin(std::string actionMessage);
  void obey(const std::string& command);
  void hold(const char* pose);
  void letGo();

  Ref<QuestRuntime::Quest> quest;
  std::string decoratorID;
  std::string decorated_NPC_ID;
  Ref<FollowerCharacterController> bindedNPC;
};

// Puts such a prop below a named object of the place.
class InstantiateResourceNpcStateDecoratorAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  Ref<Object> prefab;
  std::string m_locationTransform;
  std::string decorator_ID;
  std::string decorated_Npc_ID;
  std::string decorator_Action;

  FIELDS(prefab, m_locationTransform, decorator_ID, decorated_Npc_ID, decorator_Action)
};
