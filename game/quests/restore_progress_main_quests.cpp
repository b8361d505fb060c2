/*
 * Rebuilds the player's journal around the main quest that the server names. On creation that name
 * is looked up in the story list, and a popup follows unless the same quest has already been
 * answered. Confirming clears the tutorial, home and story quests, counts those before the named
 * one as done and makes the named one active. An answer is stored under one preference key, which
 * the next creation reads.
 */
#include "game/quests/restore_progress_main_quests.h"

#include <algorithm>

#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/chapter_start.h"
#include "game/services/server_manager.h"
#include "quest_runtime/journal.h"

REGISTER(RestoreProgressMainQuests)

using Corvane::Server::ServerManager;
using QuestRuntime::Journal;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr const char* AdminShowingRequestRestoreProgressMainQuestIDKey =
    "AdminShowingRequestRestoreProgressMainQuestID";
constexpr double kSecondsToPopup = 1;

// The quest that the server names, if it is one of the story; none otherwise.
Quest* namedQuest() {
  // An empty name counts as no request, and so does a name that the list doesn't hold: both give
  // null, and no popup is started.
  if (!ServerManager::Instance || !QuestsController::Instance || ServerManager::Instance->mainQuest.empty()) {
    return nullptr;
  }
  for (const QuestStartOption& option : QuestsController::Instance->mainQuestsList) {
    if (option.quest && option.quest->id == ServerManager::Instance->mainQuest) return option.quest;
  }
  return nullptr;
}

template <class Options>
void removeAll(Journal& journal, const Options& options) {
  for (const auto& option : options) {
    if (option.quest) journal.remove(option.quest->id);
  }
}

}  // namespace

void RestoreProgressMainQuests::onCreate() {
  const Quest* named = namedQuest();
  // Only the last answered id is kept, so a different quest named later brings the popup up again.
  if (!named || PlayerPrefsExtend::GetString(AdminShowingRequestRestoreProgressMainQuestIDKey) == named->id) return;
  start(ShowPopup());
}

Routine RestoreProgressMainQuests::ShowPopup() {
  co_await seconds(kSecondsToPopup);
  while (QuestsController::IsQuestsUIActive()) co_await nextFrame();
  setShown(confirmationPopup, true);
}

void RestoreProgressMainQuests::RequestConfirmed() {
  setShown(confirmationPopup, false);
  Journal* journal = playerJournal();
  const Quest* named = namedQuest();
  // Checked before the first change: without a journal or a named quest the popup closes, and the
  // journal and the stored answer stay as they were.
  if (!journal || !named) return;
  Stored::kFlagTutorial.set(false);
  Stored::kBlockedSceneName.set("");

  // Taken out first, each quest comes back once and fresh.
  journal->remove(QuestIds::kBunkerTutorial);
  if (quest_Bunker_Tutorial) countAsDone(*quest_Bunker_Tutorial, *journal);
  const auto& ofTheHome = QuestsController::Instance->startingQuestsNewHomeList;
  removeAll(*journal, ofTheHome);
  for (const QuestOption& option : ofTheHome) {
    if (option.quest) countAsDone(*option.quest, *journal);
  }

  const auto& ofTheStory = QuestsController::Instance->mainQuestsList;
  // The whole list goes out, also what follows the named quest. With A, B, C, D and C named, all
  // four are removed, A and B are counted as done, C is added as active and D stays out.
  removeAll(*journal, ofTheStory);
  for (const QuestStartOption& option : ofTheStory) {
    // The named quest came from this same list, so comparing the references is enough to find the
    // place to stop.
    if (option.quest == named) break;
    if (option.quest) countAsDone(*option.quest, *journal);
  }
  if (Quest* next = journal->add(named)) next->setState(QuestState::Active);
  PlayerPrefsExtend::SetString(AdminShowingRequestRestoreProgressMainQuestIDKey, named->id);
}

void RestoreProgressMainQuests::RequestReject() {
  setShown(confirmationPopup, false);
  if (!ServerManager::Instance) return;
  PlayerPrefsExtend::SetString(AdminShowingRequestRestoreProgressMainQuestIDKey, ServerManager::Instance->mainQuest);
}
