/*
 * Draws the notices of the board, tells which can be taken, and starts the quest of the one
 * chosen. The draw and its time are stored settings, so they outlast the component and are shared
 * by whichever instance asks. A draw leaves quest ids in the list; pinned() turns them back into
 * notices of the configuration, and take() strikes one off and restarts its quest in the journal.
 * whyClosed() is the common gate: the window shows its term, and take() refuses while there is
 * one.
 */
#include "game/quests/callboard/callboard_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/stored_value.h"
#include "game/quests/callboard/callboard_ui.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(CallboardConfiguration)
REGISTER(CallboardController)

namespace {

constexpr StoredDate kTimeLastUpdate{"Callboard_TimeLastUpdate"};
constexpr const char* kQuestsList = "Callboard_QuestList";
constexpr size_t kPinnedAtOnce = 2;
constexpr double kSecondsBetweenDraws = 24 * 60 * 60;

// The level is enough when it is equal. A run-once notice is out as soon as playerQuest finds its
// quest, however that went; the quest in after must have succeeded, while the one in until bars
// the notice as soon as it is found at all.
bool mayBeDrawn(const Announcement& notice) {
  const auto &after = notice.startAfterQuestSuccessful, &until = notice.stopAfterQuestStart;
  return !(notice.runOnce && playerQuest(notice.questId)) && survivorLevel() >= notice.heroLVL &&
         !(after && !isQuestSuccessful(after->id)) && !(until && playerQuest(until->id));
}

}  // namespace

// The first one created stays Instance. A later one that has a window hands its configuration and
// window over to it, so callers can go on using Instance wherever he is.
void CallboardController::onCreate() {
  if (!Instance) Instance = this;
  if (!callboardUI) return;
  Instance->config = config;
  Instance->callboardUI = callboardUI;
}

void CallboardController::onStart() {
  if (callboardUI) UpdateAvaibleAnnouncements();
}

const std::vector<Announcement>& CallboardController::announcements() const {
  // A static empty list lets the method return a reference even when there is no configuration.
  static const std::vector<Announcement> kNone;
  return config ? config->announcementsList : kNone;
}

// Without a draw so far the next one is due. So it is when the last one lies ahead, after the clock was set back.
double CallboardController::secondsToNextDraw() const {
  const auto last = kTimeLastUpdate.get();
  const double passed = last ? (trustedUtcNow() - *last).totalSeconds() : kSecondsBetweenDraws;
  // Six hours after a draw 21600 seconds have passed and 64800 are left. After thirty hours the
  // result is −21600, so a negative value means overdue. Without any draw a whole day counts as
  // passed, which gives 0.
  return passed < 0 ? 0 : kSecondsBetweenDraws - passed;
}

// Several notices may lead to one quest. What forbids one of them forbids them all. A draw that found nothing is none:
// he may be of the right level tomorrow, or in an hour.
void CallboardController::UpdateAvaibleAnnouncements() {
  // Whether a notice may hang depends on the quests he has had, so nothing is drawn before there
  // is a journal.
  if (!playerJournal() || (kTimeLastUpdate.get() && secondsToNextDraw() > 0)) return;
  std::vector<std::string> ids;
  for (const Announcement& notice : announcements()) {
    const auto isForbidden = [&](const Announcement& other) {
      return other.questId == notice.questId && !mayBeDrawn(other);
    };
    if (!notice.questId.empty() && std::ranges::none_of(announcements(), isForbidden)) ids.push_back(notice.questId);
  }
  dice().shuffle(ids);
  // The cut comes after the shuffle, so chance decides which stay: of five ids two are kept, of
  // one that one.
  ids.resize(std::min(ids.size(), kPinnedAtOnce));
  SettingsExtension::GetStringArray(kQuestsList);  // one that can't be read is kept aside
  // The new list takes the place of the old one even when it is empty; notices left over from the
  // last draw are not carried on.
  SettingsExtension::SetStringArray(kQuestsList, ids);
  if (!ids.empty()) kTimeLastUpdate.set(trustedUtcNow());
}

// Notices are counted, not quests, so a running quest with two notices counts as 2. The checks
// here only ask whether the number is above 0.
int CallboardController::GetCountActiveQuests() const {
  return static_cast<int>(std::ranges::count_if(announcements(), [](const Announcement& notice) {
    return !notice.questId.empty() && isQuestActive(notice.questId);
  }));
}

int CallboardController::NextTimeRefreshTasks() const {
  if (survivorLevel() < MinLevelHero || GetCountActiveQuests() > 0) return -1;
  // Fractions are cut off: 90.7 seconds become 90, and 0.9 becomes 0 and so −1.
  const int left = static_cast<int>(secondsToNextDraw());
  return left < 1 ? -1 : left;
}

bool CallboardController::locksScene(SceneName sceneName) const {
  return std::ranges::any_of(announcements(), [&](const Announcement& notice) {
    return std::ranges::count(notice.scenesStoppingEventsList, sceneName) && isQuestActive(notice.questId);
  });
}

// The first reason that applies is the one told: level, then a quest still running, then an empty
// board.
const char* CallboardController::whyClosed() const {
  if (survivorLevel() < MinLevelHero) return "Callboard/NoticeBoard_lvl";
  if (GetCountActiveQuests() > 0) return "Callboard/Description_need_done";
  return pinned().empty() ? "Callboard/Description_default" : nullptr;
}

// The notices come in the order of the configuration, not of the draw. The pointers lead into its
// list and hold only while that list stays unchanged.
std::vector<const Announcement*> CallboardController::pinned() const {
  const std::vector<std::string> drawn = SettingsExtension::GetStringArray(kQuestsList);
  std::vector<const Announcement*> notices;
  for (const Announcement& notice : announcements()) {
    if (!notice.questId.empty() && std::ranges::count(drawn, notice.questId) && !isQuestActive(notice.questId))
      notices.push_back(&notice);
  }
  return notices;
}

// It begins anew, however it went the last time.
bool CallboardController::take(const std::string& questId) {
  const QuestRuntime::Quest* quest = QuestRuntime::findQuest(questId);
  // The gate is asked again here, because things may have changed since the window was opened.
  if (!quest || !playerJournal() || whyClosed()) return false;
  if (std::ranges::none_of(pinned(), [&](const Announcement* notice) { return notice->questId == questId; }))
    return false;
  // The id leaves the stored list before the quest starts. Otherwise the notice would hang there
  // again once the quest was over, until the next draw.
  std::vector<std::string> drawn = SettingsExtension::GetStringArray(kQuestsList);
  std::erase(drawn, questId);
  SettingsExtension::SetStringArray(kQuestsList, drawn);
  playerJournal()->restart(quest);
  return true;
}

// He may have reached its level since he came.
void CallboardController::Show() {
  UpdateAvaibleAnnouncements();
  if (callboardUI) callboardUI->Show();
}

void CallboardController::Hide() {
  if (callboardUI) callboardUI->Hide();
}

// The window knows which page is on top; it reads the id from that page and comes back with it to
// take().
void CallboardController::StartQuest() {
  if (callboardUI) callboardUI->StartQuest();
}
