/*
 * Keeps the state of each chapter in step with the quests and saves it. A message about a quest
 * reaches CheckDiary, which finds the quest's chapter and opens, closes or resumes it; the changes
 * go through SetState, which writes the record at once. Only ChapterActivate goes on to
 * ShowWindow, a routine that waits for a quiet moment and then opens the journal at the new
 * chapter. FixStates compares the states with the quests' own progress and corrects them without
 * opening anything.
 */
#include "game/quests/diary/diary_controller.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/diary/diary_window.h"
#include "game/quests/diary/quest_data_helper.h"
#include "game/quests/windows/quest_herald.h"
#include "game/ui/popups/unasked_windows.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(DiaryController)

using QuestRuntime::QuestState;

namespace {

constexpr const char* kDiaryKey = "DiarySave";
constexpr const char* kChapterOfBridge = "04";
constexpr double kSecondsOfCalm = 1;

struct DiaryChapterSaveData {
  std::string id;
  DiaryState state = DiaryState::WaitingToStart;

  FIELDS(id, state)
  REQUIRED(id, state)
};

struct DiaryChapterListObject {
  std::vector<DiaryChapterSaveData> DiaryChapterSaveDataList;

  FIELDS(DiaryChapterSaveDataList)
  REQUIRED(DiaryChapterSaveDataList)
};

// Goes by the first quest alone; a chapter without quests has not begun.
bool isChapterBegun(const std::string& id) {
  const auto steps = QuestDataHelper::GetUpdatedQuestListForGoalID(id);
  return !steps.empty() && steps.front().state != QuestState::WaitingToStart;
}

bool isChapterDone(const std::string& id) {
  return QuestDataHelper::GetCompletedPercentForGoal(id) >= 1;
}

}  // namespace

void DiaryController::onEnable() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
}

void DiaryController::onStart() {
  Instance = this;
  Load();
}

void DiaryController::Load() {
  const auto saved = readRecord(kDiaryKey, DiaryChapterListObject{}, fromJson<DiaryChapterListObject>);
  for (const auto& [id, state] : saved.DiaryChapterSaveDataList) {
    // Matched by id, so the order of the chapters may change. A saved id that is no longer in the
    // list is ignored, and a chapter absent from the record keeps its configured state.
    const auto chapter = std::ranges::find(diaryChapterList, id, &DiaryChapter::id);
    if (chapter != diaryChapterList.end()) chapter->state = state;
  }
}

void DiaryController::Save() const {
  DiaryChapterListObject record;
  for (const DiaryChapter& chapter : diaryChapterList)
    record.DiaryChapterSaveDataList.push_back({chapter.id, chapter.state});
  PlayerPrefsExtend::SetString(kDiaryKey, toJson(record));
}

DiaryState DiaryController::GetState(const std::string& id) const {
  const auto chapter = std::ranges::find(diaryChapterList, id, &DiaryChapter::id);
  return chapter == diaryChapterList.end() ? DiaryState::Disabled : chapter->state;
}

void DiaryController::SetState(const std::string& id, DiaryState state) {
  const auto chapter = std::ranges::find(diaryChapterList, id, &DiaryChapter::id);
  if (chapter != diaryChapterList.end()) chapter->state = state;
  Save();
}

void DiaryController::CheckDiary(const std::string& questID) {
  // Until it has read its record, and in the main menu, the journal is only being put back.
  if (!Instance || GameManager::GetActiveSceneName() == SceneName::MainMenu) return;
  if (!playerJournal() || playerJournal()->BeforeOnDestroy()) return;
  const std::string chapter = QuestDataHelper::GetGoalForQuest(questID);
  if (chapter.empty()) return;

  const std::string first = QuestDataHelper::GetQuestIDForGoal(chapter, PositionOfElements::First);
  const std::string last = QuestDataHelper::GetQuestIDForGoal(chapter, PositionOfElements::Last);
  // Read once, before anything changes. In a chapter of one quest, first and last are the same, so
  // a single message can both activate and close it.
  const DiaryState before = GetState(chapter);
  if (questID == first && playerQuest(questID)) ChapterActivate(chapter);
  if (questID == last && before != DiaryState::Successful && isChapterDone(chapter)) ChapterSuccessful(chapter);
  // A quest from the middle marks the chapter as running without opening the journal. This also
  // reopens a successful chapter whose last quest is no longer successful.
  if (questID != first && questID != last && before != DiaryState::Active && !isQuestSuccessful(last))
    SetState(chapter, DiaryState::Active);
}

void DiaryController::ChapterActivate(const std::string& id) {
  const DiaryState state = GetState(id);
  if (state == DiaryState::Active || state == DiaryState::Successful) return;
  if (id == kChapterOfBridge && Stored::kBridgeRepaired.get() == 1) return;
  SetState(id, DiaryState::Active);
  // `state` is the one from before the change. It is also Disabled for an id that is not in the
  // list, so no window opens for an unknown chapter.
  if (state == DiaryState::Disabled || !opensJournal) return;
  // At most one routine waits: a chapter that begins meanwhile takes the place of the earlier one.
  showing_.stop();
  showing_ = start(ShowWindow(id));
}

// Takes the id by value, because the routine outlives the call that started it and the caller's
// string.
Routine DiaryController::ShowWindow(std::string id) {
  while (LocationLoader::isChangingScene()) co_await nextFrame();
  // Decided once, when the scene has settled. If windows may not open now, the journal waits for
  // the home scene, even through changes of scene.
  const bool isPutOff = !UnaskedWindows::mayOpen();
  const auto isItsTime = [&] {
    const bool isWelcome = !isPutOff || GameManager::GetActiveSceneName() == SceneName::Home;
    return isWelcome && UnaskedWindows::mayOpen() && !LocationLoader::isChangingScene() && QuestHerald::isQuiet();
  };
  // The banner of the last quest, its mail and the first words of the new one come first. Who sets off meanwhile is not
  // stopped at the next place; what was put off waits for him at home.
  for (double calmSince = time().realNow(); time().realNow() < calmSince + kSecondsOfCalm;) {
    co_await nextFrame();
    if (!isPutOff && LocationLoader::isChangingScene()) co_return;
    // Whoever has looked for himself needn't be shown.
    if (playerJournal() && playerJournal()->window().isVisible()) co_return;
    // The calm has to be unbroken: a banner that goes after 0.6 seconds starts the full second
    // anew.
    if (!isItsTime()) calmSince = time().realNow();
  }
  if (!playerJournal()) co_return;
  UnaskedWindows::noteOpened();
  playerJournal()->showWindow();
  // The tab comes first, since opening it selects a chapter by the diary's own rule. The next line
  // then replaces that choice with the chapter that has just begun.
  if (auto* tab = playerJournal()->window().object().findBelow<DiaryInit>()) tab->DiaryActive();
  if (DiaryWindow::Instance) DiaryWindow::Instance->OnCurrentChapter(id);
}

void DiaryController::FixStates() {
  for (const DiaryChapter& chapter : diaryChapterList) {
    const bool isOpened = chapter.state == DiaryState::Active || chapter.state == DiaryState::Successful;
    // A chapter that was opened is checked even if its first quest is waiting again; it goes back
    // to Active at most, not to WaitingToStart.
    if (!isOpened && !isChapterBegun(chapter.id)) continue;
    const DiaryState state = isChapterDone(chapter.id) ? DiaryState::Successful : DiaryState::Active;
    if (state != chapter.state) SetState(chapter.id, state);
  }
}
