#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/quests/windows/callboard_dynamic_content.h"

class CallboardUI;

// Everything that may ever hang on the notice board.
class CallboardConfiguration : public Asset {
 public:
  std::vector<Announcement> announcementsList;

  FIELDS(announcementsList)
};

// The notice board at home. Once a day two pieces of work are pinned to it, and whoever takes one has to finish it
// before he may take the next. The one beside his journal has no window and keeps the rules wherever he is; that
// at home brings the window.
class CallboardController : public Component {
 public:
  static inline PerRun<Ref<CallboardController>> Instance;
  static constexpr int MinLevelHero = 10;

  void UpdateAvaibleAnnouncements();  // the daily draw
  int GetCountActiveQuests() const;
  // Seconds until it has new ones; −1 when none are to come.
  int NextTimeRefreshTasks() const;
  double secondsToNextDraw() const;
  // Whether a running quest of the board keeps events out of that scene.
  bool locksScene(SceneName sceneName) const;

  // The term that tells why nothing can be taken now; none when something can.
  const char* whyClosed() const;
  std::vector<const Announcement*> pinned() const;
  bool take(const std::string& questId);

  void Show();
  void Hide();
  void StartQuest();

  void onCreate() override;
  void onStart() override;

  Ref<CallboardConfiguration> config;
  Ref<CallboardUI> callboardUI;

  FIELDS(config, callboardUI)
  OPERATIONS(Show, Hide, StartQuest)

 private:
  const std::vector<Announcement>& announcements() const;
};
