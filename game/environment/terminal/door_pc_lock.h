#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/interaction_object.h"
#include "quest_runtime/text.h"

class PCLockController;
class TerminalAction;

// A terminal in the world. Its menu is made of the actions that stand beside it, and opens to a password.
class DoorPCLock : public InteractionObject {
 public:
  DoorPCLock();

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onCreate() override;

  std::string TerminalName;  // in the saved game; empty: called after the scene
  QuestRuntime::Text Hint;
  QuestRuntime::Text SecondHint;
  bool SkipStart = false;  // it asks for no password

  FIELDS(TerminalName, Hint, SecondHint, SkipStart)

 private:
  void resetIfAsked();

  Ref<PCLockController> canvasInstance;  // made at the first use
  std::vector<Ref<TerminalAction>> actionList;
};
