#pragma once

#include <string_view>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// One call to a player who is away. Title and text are terms of "Notification_Messages/".
void scheduleReminder(int id, double delay, std::string_view title, std::string_view text,
                      std::string_view icon = "Message");
void cancelReminders();

// Calls the player back to the game while it rests in the background. Nothing of it survives his return.
class PushController : public Component {
 public:
  static inline PerRun<Ref<PushController>> Instance;

  // The trader's next offer is due in that many seconds; 0: when it was last said to be.
  static void Notification_SaltWitch(int delay);

  void onCreate() override { Instance = this; }
  void onStart() override;
  void onPause(bool paused) override;

  bool ItsFirstTimePlay = false;  // this run began a new game

 private:
  void scheduleAll();
};
