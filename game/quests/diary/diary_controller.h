#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

ENUM(DiaryState, WaitingToStart, Active, Successful, Failed, Abandoned, Disabled)

struct DiaryChapter {
  bool isListed() const { return firstQuest != "None"; }

  std::string id;
  std::string firstQuest;  // "None" keeps the chapter out of the diary's window, though it is counted
  std::string icon;
  DiaryState state = DiaryState::WaitingToStart;

  FIELDS(id, firstQuest, icon, state)
};

// The story in chapters. One opens with its first quest, and the journal shows its page; it is closed when all its
// quests have succeeded.
class DiaryController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<DiaryController>> Instance;

  DiaryState GetState(const std::string& id) const;  // `Disabled` where there is no such chapter
  void SetState(const std::string& id, DiaryState state);
  void ChapterActivate(const std::string& id);
  void ChapterSuccessful(std::string id) { SetState(id, DiaryState::Successful); }
  void CheckDiary(const std::string& questID);
  // Goes by the journal where the two differ: for quests that were begun again, or played before there was a diary.
  void FixStates();

  void onEnable() override;
  void onStart() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::vector<DiaryChapter> diaryChapterList;
  bool opensJournal = true;  // when a chapter begins

  FIELDS(diaryChapterList, opensJournal)
  OPERATIONS(ChapterSuccessful)

 private:
  void OnMessage(const QuestRuntime::Message& message) override { CheckDiary(message.parameter); }
  void Load();
  void Save() const;
  Routine ShowWindow(std::string id);

  RoutineHandle showing_;
};
