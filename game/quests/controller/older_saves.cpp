// Saved games of earlier versions hold quests that can't be finished as they are, and lack others.

#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

using QuestRuntime::QuestState;

namespace {

constexpr StoredValue<int> kArenaState{"ArenaState"};
constexpr int kLastStateOfArenaQuest = 2;
constexpr const char* kArenaMain = "ArenaMain";
constexpr const char* kOlderSteelBrackets = "Main_adv_OperationSteelBrackets";
constexpr const char* kItemTag = "{item_Name}";
constexpr const char* kFormerEnd = "Main_Hospital";
constexpr const char* kHomeTutorial = "Main_adv_SuperNewTutorialStartQuest";
constexpr const char* kAfterFirstAxe = "Start_Wall";
constexpr const char* kFirstOfLongerStory = "Main_OperationCleaning";

}  // namespace

// Home would give him again what the saved game has lost, and what has been added since he saw the story's end. But
// nothing would tell him to go there.
void QuestsController::takeUpLostStory() {
  if (std::exchange(hasLookedForLostStory_, true) || !questJournal) return;
  const bool hasSeenFormerEnd = isQuestSuccessful(kFormerEnd) && !GetActualQuest(kFirstOfLongerStory);
  if (!questJournal->hasLostQuests() && !hasSeenFormerEnd) return;
  if (!isAnyActive(questJournal->initialQuests)) checkHome();
}

// Who has begun to build has his axe, and is at home there.
void QuestsController::skipHomeTutorial() {
  const Quest* tutorial = QuestRuntime::findQuest(kHomeTutorial);
  if (!tutorial || GetActualQuest(kHomeTutorial) || !GetActualQuest(kAfterFirstAxe)) return;
  questJournal->add(tutorial)->setState(QuestState::Successful, QuestRuntime::Inform::No);
}

// The arena has gone on without its quest. Its reward needs a bag to go into, so it comes with the first place.
void QuestsController::repairArenaMain(Scene&) {
  LocationLoader::PreviousSceneUnloaded.remove(this);
  if (kArenaState.get() > kLastStateOfArenaQuest && isQuestActive(kArenaMain))
    GetActualQuest(kArenaMain)->setState(QuestState::Successful);
}

// Its counter waits for the tag in place of the item that the tag names.
void QuestsController::repairRaidersCraft() {
  Quest* craft = GetActualQuest("Raiders_Craft");
  QuestRuntime::Counter* made = craft ? craft->counter("CountMade") : nullptr;
  if (!made || craft->tag(kItemTag).empty()) return;
  const auto waiting = std::ranges::find_if(
      made->messages, [](const auto& counted) { return counted.message == "Craft" && counted.parameter == kItemTag; });
  if (waiting != made->messages.end()) waiting->parameter = craft->tag(kItemTag);
}

// A side quest has taken its place. True when that has just begun.
bool QuestsController::repairSteelBrackets() {
  if (Stored::kSteelBracketsRepaired.get() || GetActualQuest(QuestIds::kSteelBrackets) ||
      !isQuestActive(kOlderSteelBrackets))
    return false;
  GetActualQuest(kOlderSteelBrackets)->setState(QuestState::Successful);
  Quest* anew = questJournal->add(questDatabase ? questDatabase->questNamed(QuestIds::kSteelBrackets) : nullptr);
  if (!anew) return false;
  if (QuestRuntime::Counter* fix = anew->counter("fix")) fix->setValue(1);
  anew->setState(QuestState::Active);
  Stored::kSteelBracketsRepaired.set(true);
  return true;
}

void QuestsController::repairArenaClearing() {
  const Quest* clearing = GetActualQuest("Arena2Clearing");
  if (clearing && clearing->version == 1) questJournal->remove(clearing);
}
