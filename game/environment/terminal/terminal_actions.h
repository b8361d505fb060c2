#pragma once

#include <string>

#include "engine/core/component.h"
#include "quest_runtime/text.h"

class Animator;
class SoundSource;

// One line of a terminal's menu, and what it does. It stands on the terminal's object. What it has done is stored under
// its `SaveName`, and is done again at every visit.
class TerminalAction : public Component {
 public:
  virtual void DoAction() = 0;
  virtual void LoadPlayerPrefs();
  void forget() const;

  QuestRuntime::Text ActionName;
  QuestRuntime::Text ActionDescription;
  QuestRuntime::Text UpdateDescription;       // in its place, once it is done
  QuestRuntime::Text ButtonPressDescription;  // the same right after the press
  bool CloseAfterAction = true;
  std::string SaveName;
  bool NeedUpdate = false;

  FIELDS(ActionName, ActionDescription, UpdateDescription, ButtonPressDescription, CloseAfterAction, SaveName)

 protected:
  bool wasDone() const;
  void saveAsDone() const;
  void saveAsUpdated() const;  // and as done
  void switchTerminalOff() const;
};

// Tells the quests, after a moment, that this computer is hacked. The terminal can be used again.
class HackComputerActionInteractable : public TerminalAction {
 public:
  void DoAction() override;
  void SendMessage();

  void onStart() override;
};

// The same, and the terminal is dead afterwards.
class HackComputerAction : public HackComputerActionInteractable {
 public:
  void DoAction() override;
};

// A line that is only there to be read.
class HackComputerActionEmptyButton : public TerminalAction {
 public:
  void DoAction() override;

  void onStart() override { LoadPlayerPrefs(); }
};

// Seems to do something, and only remembers that it was pressed.
class HackComputerActionFalseButton : public TerminalAction {
 public:
  void DoAction() override;

  void onStart() override;
};

// Puts out the fire in the reactor, and the terminal with it.
class ExctinguishFireReactorAction : public TerminalAction {
 public:
  void DoAction() override;

  void onStart() override;
};

// Opens a door for good.
class OpenDoorAction : public TerminalAction {
 public:
  void DoAction() override;

  void onStart() override;

  Ref<Animator> DoorAnimator;
  Ref<SoundSource> DoorAudio;

  FIELDS(DoorAnimator, DoorAudio)

 private:
  void openDoor();
};

// Sends the quests a message at every press, and remembers nothing.
class SendMessageAction : public TerminalAction {
 public:
  void DoAction() override;

  std::string Message;
  bool StopInteraction = false;  // the terminal is dead for the rest of the visit

  FIELDS(Message, StopInteraction)
};
