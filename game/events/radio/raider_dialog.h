#pragma once

#include "engine/core/per_run.h"
#include "game/npcs/window_trigger.h"

class Translation;

namespace Corvane::Inventory {

// What the radio's raiders have to say to the survivor, with one button to answer.
class RaiderDialog : public Component {
 public:
  static inline PerRun<Ref<RaiderDialog>> Instance;

  void explainCall();
  void setTasks();
  void proposeRaid();

  void Ok();
  void Agree();

  void onCreate() override { Instance = this; }

  Ref<Translation> title, description;
  Ref<Object> okButton, agreeButton;

  FIELDS(title, description, okButton, agreeButton)
  OPERATIONS(Ok, Agree)

 private:
  void show(const char* titleTerm, const char* descriptionTerm, const Object& button);
};

// Stands on their boss, and chooses what he says by how the survivor stands with them.
class RaiderTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;
};

}  // namespace Corvane::Inventory
