#pragma once

#include "engine/content/binding.h"
#include "game/core/interaction/hero_area.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/names/quest_names.h"

class Translation;
namespace QuestRuntime {
class Quest;
}

// What a scene puts beside an interaction object to give it a part in the story. Each does one thing when that is used.

// Starts quests, sends messages and hides objects. Those stay away for as long as a quest runs that has counted one of
// the messages, so that each thing counts once.
class BaseEventOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;
  void onEnable() override;

  std::vector<Ref<QuestRuntime::Quest>> questsStart;
  std::vector<std::string> sendMessages;
  std::vector<Ref<Object>> deactiveObjects;

  FIELDS(questsStart, sendMessages, deactiveObjects)
};

// The same by names that tell in a scene which of the three it is there for.
class QuestStartOnApplyInteraction : public BaseEventOnApplyInteraction {};
class SendMessageOnApplyInteraction : public BaseEventOnApplyInteraction {};
class DeactiveObjectOnApplyInteraction : public BaseEventOnApplyInteraction {};

// Does the same, but a while after the thing was used.
class SendMessageWithDelayOnApplyInteraction : public BaseEventOnApplyInteraction {
 public:
  void OnApply() override { callLater(this, &SendMessageWithDelayOnApplyInteraction::SendMessage, delay); }
  void SendMessage() { BaseEventOnApplyInteraction::OnApply(); }

  float delay = 0;

  FIELDS(delay)
};

// And those that always say the same.
struct DroneHunt1OnApplyInteraction : BaseEventOnApplyInteraction {
  DroneHunt1OnApplyInteraction() { sendMessages = {QuestMessages::kScrewdriverUsed}; }
};
struct DroneHunt2OnApplyInteraction : BaseEventOnApplyInteraction {
  DroneHunt2OnApplyInteraction() { sendMessages = {QuestMessages::kDroneRepaired}; }
};
struct DroneHunt3OnApplyInteraction : BaseEventOnApplyInteraction {
  DroneHunt3OnApplyInteraction() { sendMessages = {QuestMessages::kDroneBroken}; }
};
struct RepairReactorInteraction : BaseEventOnApplyInteraction {
  RepairReactorInteraction() { sendMessages = {"ReactorRepaired"}; }
};

// Whatever the scene binds to it: "Keypad.Show".
class CallsOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override { onApply(*this); }

  Binding onApply;

  FIELDS(onApply)
};

// Gives him a note to read.
class OpenNoteOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  int indexNote = -1;

  FIELDS(indexNote)
};

// One of its lines, in the window for alerts.
class ShowAlertOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  std::vector<std::string> messages;

  FIELDS(messages)
};

// A line on the HUD: the term of a translation that is switched off.
class ShowCloudMessageOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  Ref<Translation> localize;

  FIELDS(localize)
};

// Somebody's remark, in a bubble over him or on the HUD. Early in the season he has others.
class ShowBalloonMessagesOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  bool showChatBubble = false;
  std::string _chatBubblePrefabPath = "ChatBubble/ChatBubble";
  std::vector<std::string> messagesFirstStage;
  std::vector<std::string> messages;

  FIELDS(showChatBubble, _chatBubblePrefabPath, messagesFirstStage, messages)

 private:
  Ref<Object> _chatBubble;
};

// The same kinds of deed, each time that the survivor walks into an area.

// An area that tells the quests when he walks in.
class SendMessageOnTrigger : public HeroArea {
 public:
  std::vector<std::string> messages;

  FIELDS(messages)

 protected:
  void heroEntered() override;
};

// An area that switches things on or off when he walks in.
class SetActiveObjectOnTrigger : public HeroArea {
 public:
  bool active = true;
  std::vector<Ref<Object>> objects;

  FIELDS(active, objects)

 protected:
  void heroEntered() override;
};

// One of its lines on the HUD.
class ShowBalloonMessagesOnTrigger : public HeroArea {
 public:
  std::vector<std::string> messages;

  FIELDS(messages)

 protected:
  void heroEntered() override;
};

struct DisabledDoorMessage : ShowBalloonMessagesOnTrigger {
  DisabledDoorMessage() { messages = {"EventShowMessage/Message_door_powered_down"}; }
};
struct DisabledContent : ShowBalloonMessagesOnTrigger {
  DisabledContent() { messages = {"Repair_Popup/Generator_unavailable"}; }
};
