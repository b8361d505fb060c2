#pragma once

#include "game/core/interaction/interaction_object.h"
#include "game/quests/givers/npc_quest_database.h"
#include "quest_runtime/messages.h"

// What frames a talk with somebody: it turns the camera to him, keeps him from being spoken to twice, and tells the
// quests, which have the words. Every talk that is switched on hears "STOP_INTERACTION".
class NpcTalk : public EventOnApplyInteraction {
 public:
  void onEnable() override;
  void onDisable() override;

  std::string npcName;
  float delayBeforeDialogue = 0.5f;  // the camera's way there
  Vector3 cameraOffsetPosition{-2, -10, -2};
  Vector3 cameraOffsetRotation{-15, 0, 0};

  FIELDS(npcName, delayBeforeDialogue, cameraOffsetPosition, cameraOffsetRotation)

 protected:
  virtual void talkStops() = 0;

  // He can be spoken to again when no talk runs and no quest holds him.
  void setTalking(bool talking);
  bool isTalking() const { return isTalking_; }
  void setHeld(bool held);
  void report(std::string_view message, const std::string& questID);
  Routine turnCameraToHim();
  Routine reportStart(std::string questID);
  Routine reportStop(std::string questID);
  // Its window ends a talk when it closes. One that has opened none ends here, once he has also closed what he has
  // opened himself meanwhile.
  Routine endIfSilent();

 private:
  void hearEnd();
  void updateBlock();

  bool isTalking_ = false;
  bool hasEnded_ = false;
  bool isHeld_ = false;
};

// Somebody at a bar. The camera stays where it is, and his chain of quests says what the talk is about.
class NPC_BarObject : public NpcTalk {
 public:
  void OnApply() override { start(begin()); }

  std::string questID;

  FIELDS(questID)

 protected:
  void talkStops() override;

 private:
  Routine begin();
  Routine end();
};

// Somebody who is only there while his quest runs.
class NPC_EventObject : public NpcTalk, public QuestRuntime::MessageListener {
 public:
  NPC_EventObject() { delayBeforeDialogue = 0.25f; }

  void OnApply() override;
  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  int startOrder() const override { return 1; }  // after its object has written its first record

  std::string questID;
  std::vector<std::string> noTasksDialogueItems;
  bool isCameraAnimate = true;

  FIELDS(questID, noTasksDialogueItems, isCameraAnimate)

 protected:
  void talkStops() override { start(end()); }

 private:
  Routine begin();
  Routine end();
  Routine chat();
};

// Somebody with a line of quests, whose controller begins each talk. The first talk begins the line.
class NPC_QuestObject : public NpcTalk {
 public:
  void OnApply() override;
  Routine ShowNoQuestDialogue();

  void onStart() override { start(launchWhatIsDue()); }
  void onEnable() override;
  void onDisable() override;

  std::string questLineName;
  std::vector<std::string> noTasksDialogueItems;
  QuestEssence currQuestEssence;

  FIELDS(questLineName, noTasksDialogueItems, currQuestEssence)
  OPERATIONS(ShowNoQuestDialogue)

 protected:
  void talkStops() override { start(end()); }

 private:
  Routine launchWhatIsDue();
  void talkStarts();
  Routine begin();
  Routine end();

  bool isSpokenTo_ = false;  // "START_INTERACTION" does not say who is meant
};

// Says the same lines each time.
class DialogueOnApplyInteraction : public NpcTalk {
 public:
  void OnApply() override { start(StartDialogue()); }

  std::vector<std::string> dialogueItems;

  FIELDS(dialogueItems)

 protected:
  void talkStops() override;

 private:
  Routine StartDialogue();
};

// Only tells the quests who was spoken to.
class SimpleNpcInteractionObject : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  std::string npcId;

  FIELDS(npcId)
};
