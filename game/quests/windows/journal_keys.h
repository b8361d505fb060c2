#pragma once

#include "engine/core/component.h"

class QuestJournalWindow;

// The journal without a finger: up and down choose a quest, left and right scroll its page. Keys, stick and the
// gamepad's cross all do that, so the survivor stands still meanwhile.
class JournalKeys : public Component {
 public:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  void choose(int step);
  void scrollPage(float way);

  Ref<QuestJournalWindow> journal_;
  int heldStep_ = 0;
};
