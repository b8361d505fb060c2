#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/quests/diary/journal_tab.h"

class DiaryChapterPage;
class Image;
class Label;
class ScrollView;
class Toggle;
class Translation;

// The diary's tab.
class DiaryInit : public JournalTab {
 public:
  void DiaryActive() { choose(); }

  OPERATIONS(DiaryActive)

 private:
  void opened() override;
};

// A chapter in the list: its name and goal, and how much of it is done.
class DiaryToggle : public Component {
 public:
  void FillToggle();

  std::string id;
  Ref<Toggle> toggle;
  Ref<Image> starImage;
  Ref<Label> chapterGoal, percentValue;
  Ref<Object> iconComplited;

  FIELDS(toggle, starImage, chapterGoal, percentValue, iconComplited)
};

// The chapters that have begun, the running ones first, and the page of the chosen one.
class DiaryWindow : public Component {
 public:
  static inline PerRun<Ref<DiaryWindow>> Instance;

  void OnCurrentChapter(std::string activeId = "");  // none: the first that runs, or else the last that is done
  void CreateNotes(const std::string& id);
  void SortToggles();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  Ref<DiaryToggle> chapterToggle;
  Ref<ScrollView> toggleScroll;
  Ref<DiaryChapterPage> chapterPage;
  Ref<Object> noChapters;

  FIELDS(chapterToggle, toggleScroll, chapterPage, noChapters)

 private:
  void writeAnew();  // in another language
  Routine scrollTo(const DiaryToggle& entry);

  std::vector<Ref<DiaryToggle>> toggles;
};

// A card with a chapter's name and goal, for a scene that wants to announce one. The story goes on when it has gone.
class DiaryPopUp : public Component {
 public:
  void SetField(const std::string& keyGoal, const std::string& keyChapter, bool isRTL);

  void onEnable() override;
  void onDisable() override;

  Ref<Translation> chapterLocalize, goalLocalize, goalLocalize_RTL;

  FIELDS(chapterLocalize, goalLocalize, goalLocalize_RTL)
};
