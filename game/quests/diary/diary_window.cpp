/*
 * Shows the list of chapters and the page of the chosen one, and holds the card that announces a
 * chapter. DiaryWindow makes one entry for each listed chapter when it is created; later openings
 * only correct the states, then sort and refill the entries. Choosing an entry leads through its
 * toggle to CreateNotes, which hands the chapter to the page. DiaryInit asks for the current
 * chapter whenever its tab is opened. DiaryPopUp works apart from the list and lets the story go
 * on when it closes.
 */
#include "game/quests/diary/diary_window.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/string_extension.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/diary/diary_chapter_page.h"
#include "game/quests/diary/diary_controller.h"
#include "game/quests/diary/quest_data_helper.h"

REGISTER(DiaryInit)
REGISTER(DiaryToggle)
REGISTER(DiaryWindow)
REGISTER(DiaryPopUp)

namespace {

constexpr float kSecondsUntilStoryGoesOn = 5;
constexpr float kScaleOnWideScreens = 2;

// Unlisted chapters are passed over, as they have no entry to choose. The result is empty when
// none runs or is done, and CreateNotes then shows `noChapters`.
std::string chapterToOpenAt(const std::vector<DiaryChapter>& chapters) {
  std::string lastDone;
  for (const DiaryChapter& chapter : chapters) {
    if (!chapter.isListed()) continue;
    if (chapter.state == DiaryState::Active) return chapter.id;
    if (chapter.state == DiaryState::Successful) lastDone = chapter.id;
  }
  return lastDone;
}

}  // namespace

void DiaryInit::opened() {
  window->find<DiaryWindow>()->OnCurrentChapter();
}

void DiaryToggle::FillToggle() {
  const float done = QuestDataHelper::GetCompletedPercentForGoal(id);
  const std::string name = localisation().textOrTerm("Diary/ChapterName" + id);
  chapterGoal->setText(StringExtension::Bold(name + ":") + " " + localisation().textOrTerm("Diary/ChapterGoal" + id));
  percentValue->setText(QuestDataHelper::GetPercentStringFormatforValue(done));
  setShown(percentValue, done < 1);
  setShown(iconComplited, done >= 1);
}

void DiaryWindow::onCreate() {
  Instance = this;
  // Without a controller the list stays empty. SortToggles and CreateNotes rely on this: they use
  // the controller only when there are entries.
  if (!DiaryController::Instance) return;
  Object& list = toggleScroll->content->object();
  for (const DiaryChapter& chapter : DiaryController::Instance->diaryChapterList) {
    if (!chapter.isListed()) continue;
    DiaryToggle& entry = instantiate(*chapterToggle, &list);
    entry.object().setName("Chapter " + chapter.id);
    entry.id = chapter.id;
    entry.starImage->setSprite(chapter.icon);
    entry.toggle->setGroup(list.find<ToggleGroup>());
    entry.toggle->changed.add(this, [this, id = chapter.id](bool isChosen) {
      if (isChosen) CreateNotes(id);
    });
    toggles.emplace_back(&entry);
  }
}

void DiaryWindow::onEnable() {
  // Comes before the sorting, which reads the states to order and hide the entries.
  if (DiaryController::Instance) DiaryController::Instance->FixStates();
  SortToggles();
  localisation().changed.add(this, &DiaryWindow::writeAnew);
}

void DiaryWindow::onDisable() {
  localisation().changed.remove(this);
}

// The entries and the page hold text joined in the old language, so both are filled again.
void DiaryWindow::writeAnew() {
  SortToggles();
  const auto chosen = std::ranges::find_if(toggles, [](const auto& entry) { return entry->toggle->isOn(); });
  if (chosen != toggles.end()) CreateNotes((*chosen)->id);
}

void DiaryWindow::SortToggles() {
  for (int place = 0; DiaryToggle * entry : toggles) {
    const DiaryState state = DiaryController::Instance->GetState(entry->id);
    // Each running chapter is moved to the very top in turn, so a later one ends above an earlier
    // one: with 1 done and 2 and 3 active, the list reads 3, 2, 1.
    entry->object().setSiblingIndex(state == DiaryState::Active ? 0 : place);
    entry->object().setActive(state == DiaryState::Active || state == DiaryState::Successful);
    entry->FillToggle();
    ++place;
  }
}

void DiaryWindow::OnCurrentChapter(std::string activeId) {
  if (activeId.empty() && DiaryController::Instance)
    activeId = chapterToOpenAt(DiaryController::Instance->diaryChapterList);
  for (DiaryToggle* entry : toggles) {
    if (entry->id != activeId) continue;
    entry->toggle->setOn(true);
    start(scrollTo(*entry));
  }
  // Needed even after setOn: the entry may have been on already, and without a matching entry this
  // call puts up `noChapters`.
  CreateNotes(activeId);
}

// An entry has its place only after the layout.
Routine DiaryWindow::scrollTo(const DiaryToggle& entry) {
  co_await endOfFrame();
  toggleScroll->show(needRectangle(entry.object()));
}

void DiaryWindow::CreateNotes(const std::string& id) {
  const auto entry = std::ranges::find_if(toggles, [&](const DiaryToggle* entry) { return entry->id == id; });
  setShown(chapterPage, entry != toggles.end());
  setShown(noChapters, entry == toggles.end());
  if (entry == toggles.end()) return;
  const auto& chapters = DiaryController::Instance->diaryChapterList;
  // The id is sure to be found, since the entries were made from this same list. Unlisted chapters
  // count too: if the first is unlisted, the second gets number 2.
  const auto place = std::ranges::find(chapters, id, &DiaryChapter::id) - chapters.begin();
  chapterPage->PageInfo(chapters[place], static_cast<int>(place) + 1);
}

void DiaryPopUp::onEnable() {
  Object* panel = object().child("Panel");
  // Sets the scale outright instead of multiplying it, so showing the card repeatedly doesn't make
  // it grow.
  if (panel && GameManager::GetRatio() == Ratio::_2n) panel->setLocalScale(kOne * kScaleOnWideScreens);
}

void DiaryPopUp::SetField(const std::string& keyGoal, const std::string& keyChapter, bool isRTL) {
  showTerm(chapterLocalize, keyChapter);
  // The two goal texts sit under separate parents, and just the one for the reading direction is
  // switched on; the chapter's name uses the same field for both.
  if (goalLocalize) goalLocalize->object().parent()->setActive(!isRTL);
  if (goalLocalize_RTL) goalLocalize_RTL->object().parent()->setActive(isRTL);
  showTerm(isRTL ? goalLocalize_RTL : goalLocalize, keyGoal);
}

void DiaryPopUp::onDisable() {
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuestInvoke(kSecondsUntilStoryGoesOn);
}
