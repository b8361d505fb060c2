/*
 * Carries each line of quests from one step to the next by way of the saved game. The line's name
 * is the key of the last quest given, and the same name with a suffix is the key of the next
 * launch date. A message that a line goes on only stores a date; LaunchAllDBQuestEssance later
 * starts the lines that are due. Starting one records the quest and then hands it to the journal.
 * Talks run apart from this, as a routine that sends two messages.
 */
#include "game/quests/givers/npc_quest_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "game/core/event_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/quest_scenes/npc_events.h"
#include "game/quests/quest_helpers.h"
#include "quest_runtime/journal.h"

REGISTER(NPC_QuestController)

namespace {

constexpr const char* kLineGoesOn = "LaunchQuestEssance";
// Launch delays in the data must stay within 86400 seconds. A longer one would look like the date
// of a wrong clock, and the quest would start at the next check.
constexpr double kLongestPause = 1;  // of any line, in days
constexpr const char* kWharfQuest = "VavoVizudozQuest_ReliableWharf";

std::string launchDateKey(const std::string& line) {
  return line + "_LaunchDate";
}

void showNoteOf(const std::string& line, bool shown) {
  EventManager::TriggerEvent(NpcEvents::TOGGLE_EXCLAMATION_NOTE, line, shown);
}

std::string idOfStep(const QuestEssence& step) {
  return step.quest ? step.quest->id : "";
}

}  // namespace

void NPC_QuestController::onCreate() {
  Instance = this;
  listen(this, kLineGoesOn);
}

NpcQuestDatabase* NPC_QuestController::GetNpcQuestDatabase(std::string_view questLineName) {
  const auto found = std::ranges::find(questDatabases, questLineName, &NpcQuestDatabase::questLineName);
  // Points into questDatabases, so it must not be kept across a change to that list.
  return found == questDatabases.end() ? nullptr : &*found;
}

QuestEssence* NPC_QuestController::GetCurrentQuest(std::string_view questLineName) {
  NpcQuestDatabase* line = GetNpcQuestDatabase(questLineName);
  if (!line) return nullptr;
  const auto running = std::ranges::find_if(line->questList, isQuestActive, idOfStep);
  return running == line->questList.end() ? nullptr : &*running;
}

std::string NPC_QuestController::GetLastQuest(const std::string& questLineName) {
  return PlayerPrefsExtend::GetString(questLineName);
}

DateTime NPC_QuestController::GetQuestLaunchDate(const std::string& questLineName) {
  // Without a stored date the present stands in, so no pause is added.
  return storedDate(launchDateKey(questLineName)).value_or(trustedLocalNow());
}

QuestEssence* NPC_QuestController::GenerateQuestEssance(NpcQuestDatabase& line) {
  std::vector<QuestEssence>& steps = line.questList;
  const auto last = std::ranges::find(steps, GetLastQuest(line.questLineName), idOfStep);
  // With the steps A, B and C, a stored B leads to C and a stored C to the end. An id that no step
  // has leads to the first step.
  const auto next = last == steps.end() ? steps.begin() : last + 1;
  // A step without a quest ends the search too, so callers may use the quest of a returned step
  // unchecked.
  return next == steps.end() || !next->quest ? nullptr : &*next;
}

void NPC_QuestController::OnMessage(const QuestRuntime::Message& message) {
  const std::string& name = message.parameter;
  // The note goes out before the line is looked up, so also at the end of a line.
  showNoteOf(name, false);
  NpcQuestDatabase* line = GetNpcQuestDatabase(name);
  QuestEssence* next = line ? GenerateQuestEssance(*line) : nullptr;
  if (!next) return;
  // Drawn once and kept, since a second call could give another number than the one logged.
  const int delay = next->launchDelay();
  logInfo("questLine: {} will launch: {}", name, delay);
  // Nothing starts here. A delay of 600 stores a moment ten minutes ahead, and the line waits
  // until it is next checked.
  PlayerPrefsExtend::SetString(launchDateKey(name), toText(trustedLocalNow() + TimeSpan::ofSeconds(delay)));
}

void NPC_QuestController::LaunchAllDBQuestEssance() {
  for (const NpcQuestDatabase& line : questDatabases) {
    const std::string& name = line.questLineName;
    // A running quest holds its line back, even if an old launch date has passed.
    if (GetCurrentQuest(name) || GetLastQuest(name).empty()) continue;
    // A date that lies farther away was written by a clock that has been set back since.
    const double daysLeft = (GetQuestLaunchDate(name) - trustedLocalNow()).totalDays();
    // Half a day left means waiting; a negative rest or three days left means starting now.
    if (daysLeft > 0 && daysLeft <= kLongestPause) continue;
    LaunchQuestEssance(name);
    showNoteOf(name, true);
  }
}

void NPC_QuestController::LaunchQuestEssance(const std::string& questLineName) {
  NpcQuestDatabase* line = GetNpcQuestDatabase(questLineName);
  const QuestEssence* next = line ? GenerateQuestEssance(*line) : nullptr;
  // Nobody asks for a pier that stands already.
  if (next && next->quest->id == kWharfQuest && Stored::kPierRepaired.get() > 0) {
    // Stored as though it had been given, because the next step is found from the last one stored.
    // Without this the same quest would come up again.
    PlayerPrefsExtend::SetString(questLineName, kWharfQuest);
    next = GenerateQuestEssance(*line);
  }
  if (next) AddQuestEssence(*line, *next);
}

// It is stored first, since a quest that ends at once asks for the one after it.
void NPC_QuestController::AddQuestEssence(const NpcQuestDatabase& line, const QuestEssence& questEssence) {
  showNoteOf(line.questLineName, true);
  PlayerPrefsExtend::SetString(line.questLineName, questEssence.quest->id);
  if (playerJournal()) QuestGraphHelper::AddQuest(*playerJournal(), *questEssence.quest);
}

void NPC_QuestController::ClearQuestLine(const NpcQuestDatabase& npcQuestDatabase) {
  for (const QuestEssence& step : npcQuestDatabase.questList) {
    if (step.quest && playerJournal()) QuestGraphHelper::RemoveQuest(*playerJournal(), *step.quest);
  }
  // With the key gone the line counts as not begun, so LaunchAllDBQuestEssance passes it over, and
  // a direct launch begins at the first step.
  PlayerPrefsExtend::DeleteKey(npcQuestDatabase.questLineName);
}

void NPC_QuestController::ExecuteQuestEssence(const QuestEssence* questEssence, const std::string& npcName,
                                              float runDelay) {
  if (!questEssence) return;
  // Raised at once, while the two messages to the quest wait for the delay.
  EventManager::TriggerEvent(NpcEvents::START_INTERACTION);
  start(PassToNextStep(idOfStep(*questEssence), npcName, runDelay));
}

// The texts are taken by value because the routine outlives the call that started it; references
// could dangle during the waits.
Routine NPC_QuestController::PassToNextStep(std::string questID, std::string npcName, float delayTime) {
  co_await seconds(delayTime);
  QuestRuntime::send(this, "StartInteraction", questID, npcName);
  // Keeps the second message behind the first by the rest of the frame.
  co_await endOfFrame();
  QuestRuntime::send(this, "PostStartInteraction", questID, npcName);
}
