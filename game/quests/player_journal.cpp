/*
 * Ties the quest journal to the saved game and adds the game's own rules to it. On creation it
 * hands the slots their storage and joins each writing of the saved game. Quests added in play get
 * a tag with the time from which they may be given up. Abandoning a quest and restoring the
 * journal both see to it that no scene stays blocked for a quest that is no longer there to open
 * it.
 */
#include "game/quests/player_journal.h"

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/scene_name.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/actions.h"
#include "quest_runtime/save_slots.h"

REGISTER(PlayerJournal)

using QuestRuntime::Quest;
using QuestRuntime::SaveSlots;

namespace {

constexpr int kSlot = 1;
constexpr const char* kAbandonTag = "TimeExitsAbandonQuest";
constexpr double kSecondsUntilAbandon = 30 * 60;

// The scenes that the quest closes to the survivor at some point.
std::vector<std::string> scenesBlockedBy(const Quest& quest) {
  // This reads what the quest could send in any state of any node, not what it has sent so far.
  std::vector<std::string> blocked;
  for (const QuestRuntime::Node& node : quest.nodes) {
    for (const auto& [state, actions] : node.actions) {
      for (const auto& action : actions) {
        const auto* sent = action.as<QuestRuntime::MessageAction>();
        if (sent && sent->message == QuestMessages::kBlockScene) blocked.push_back(sent->parameter);
      }
    }
  }
  return blocked;
}

}  // namespace

void PlayerJournal::onCreate() {
  keepAcrossScenes(object());
  // The storage has to be in place before the base class starts and before the first save, or the
  // slots would not use the game's settings.
  SaveSlots::current().setStorage(std::make_shared<JournalStorage>(keyBase));
  Journal::onCreate();
  SavedGame::Writing.add(this, [] { SaveSlots::current().save(kSlot); });
}

Quest* PlayerJournal::add(const Quest* asset) {
  Quest* quest = Journal::add(asset);
  const auto scene = parseEnum<SceneName>(scenes().active().name());
  // A quest added in the menu or during start gets no tag, and mayAbandonYet then allows giving it
  // up at once.
  if (quest && scene && scene != SceneName::MainMenu && scene != SceneName::Init)
    quest->setTag(kAbandonTag, toText(trustedUtcNow() + TimeSpan::ofSeconds(kSecondsUntilAbandon)));
  return quest;
}

bool PlayerJournal::mayAbandonYet(const Quest& quest) {
  const auto from = dateFromRecord(quest.tag(kAbandonTag));
  // A quest added at 12:00 answers no at 12:29 and yes from 12:30 on; a missing or unreadable time
  // also means yes.
  return !from || *from <= trustedUtcNow();
}

void PlayerJournal::abandon(Quest* quest) {
  if (!quest || !quest->mayAbandon) return;
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->RestartQuest(quest->id);
  // The block is lifted only if this quest can block that very scene, so another quest's block
  // stays. It is done while the quest is still as it was, before the base class abandons it.
  if (std::ranges::count(scenesBlockedBy(*quest), Stored::kBlockedSceneName.get())) Stored::kBlockedSceneName.set("");
  Journal::abandon(quest);
}

Quest* PlayerJournal::RestartQuest(const Quest* quest) {
  Quest* restarted = restart(quest);
  if (restarted && GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->RestartQuest(restarted->id);
  return restarted;
}

// A trader's errand without an end would stay for ever.
bool PlayerJournal::accepts(const Quest& quest) const {
  return !quest.hasLabel("Adventurer") || !quest.tag(QuestTags::kTimeExpired).empty();
}

void PlayerJournal::onRestored() {
  const auto blocks = [](const Quest* quest) {
    return quest->state() == QuestRuntime::QuestState::Active && !scenesBlockedBy(*quest).empty();
  };
  // One active quest that is able to block a scene is enough to keep the stored block; without
  // any, nothing would be left to lift it.
  if (std::ranges::none_of(quests(), blocks)) Stored::kBlockedSceneName.set("");
}
