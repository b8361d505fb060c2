/*
 * Writes a running share into the player's journal as a quest and takes it out again. Adding one
 * first removes its predecessor with the same id, then fills a fresh copy with title, icon, tags,
 * counter and texts, and activates it last. The length is kept in the quest as plain seconds, and
 * the readable text is made from those, so it can be written anew whenever the language changes.
 */
#include "game/npcs/shops/share_quest_manager.h"

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "quest_runtime/actions.h"
#include "quest_runtime/journal.h"

REGISTER(ShareQuestManager)

namespace {

using QuestRuntime::QuestState;

constexpr const char* kSecondsTag = "durationSeconds";

// Fills the journal page of the active state, and the alert if that is the first action of this
// state. A page or alert without the wanted content is passed over.
void describeShare(QuestRuntime::Quest& quest, const std::string& term, const std::string& picture) {
  const QuestRuntime::Contents& page = quest.contents(QuestState::Active, QuestRuntime::Category::Journal);
  if (auto* body = QuestRuntime::first<QuestRuntime::BodyContent>(page)) body->text = term;
  if (auto* icon = QuestRuntime::first<QuestRuntime::IconContent>(page)) {
    icon->picture = picture;
    icon->background = false;
  }

  const QuestRuntime::Actions& actions = quest.actions[QuestState::Active];
  const auto* alert = actions.empty() ? nullptr : actions.front().as<QuestRuntime::AlertAction>();
  if (auto* body = alert ? QuestRuntime::first<QuestRuntime::BodyContent>(alert->contents) : nullptr) body->text = term;
}

}  // namespace

void ShareQuestManager::onStart() {
  localisation().changed.add(this, &ShareQuestManager::tellDuration);
}

void ShareQuestManager::tellDuration() {
  // Starts from the stored seconds rather than the shown text, which couldn't be turned back
  // reliably in another language.
  QuestRuntime::Quest* quest = shareQuest ? playerQuest(shareQuest->id) : nullptr;
  if (const auto seconds = fromText<int>(quest ? quest->tag(kSecondsTag) : ""))
    quest->setTag("{duration}", ConvertSecondsInTime(*seconds));
}

void ShareQuestManager::AddQuest(TypeQuest typeQuest, int index, int durationSeconds, int percent, int needCountQuest) {
  QuestRuntime::Journal* journal = playerJournal();
  if (!journal || !shareQuest) return;
  // Has to come before the new quest is added, because it removes every quest with this id.
  DeleteQuest();

  // Without its asset it is saved whole, with all that is written into it here.
  QuestRuntime::Quest& quest = *journal->add(shareQuest);
  quest.clearAsset();
  // Any type but adventure takes the second settings.
  const ShareSetting& settings = typeQuest == TypeQuest::adventure ? adventureSettings : larsonSettings;
  quest.title = settings.title;
  quest.icon = settings.icon;
  quest.setTag(kSecondsTag, toText(durationSeconds));
  // Looks the quest up by its id and reads the seconds tag, so both must be in place by now.
  tellDuration();
  quest.setTag("{percent}", toText(percent));
  quest.setTag("{countTask}", toText(needCountQuest));
  // The end is stored as a point in time, not as a remainder that has to be counted down.
  quest.setTag(QuestTags::kTimeExpired, toText(trustedUtcNow() + TimeSpan::ofSeconds(durationSeconds)));
  if (QuestRuntime::Counter* errands = quest.counter("CountQuest")) errands->max = needCountQuest;
  describeShare(quest, formatText(journalTerm, index), settings.iconJournal);
  quest.setState(QuestState::Active);
}

void ShareQuestManager::DeleteQuest() {
  QuestRuntime::Journal* journal = playerJournal();
  if (!journal || !shareQuest) return;
  while (const QuestRuntime::Quest* quest = journal->quest(shareQuest->id)) journal->remove(quest);
  std::erase(journal->deletedIds(), shareQuest->id);
}

std::string ShareQuestManager::ConvertSecondsInTime(int seconds) {
  const auto unit = [](const char* name, const char* fallback) {
    return localisation().textOr(std::string("Inventory/Char/") + name, fallback);
  };
  // 3605 seconds give 1 hour, 0 minutes and 5 seconds, so "1 h 05 s". Zero or less gives an empty
  // text.
  const int hours = seconds / kSecondsInHour, minutes = seconds % kSecondsInHour / kSecondsInMinute;
  const int rest = seconds % kSecondsInMinute;

  std::vector<std::string> parts;
  if (hours > 0) parts.push_back(fmt::format("{} {}", hours, unit("Hour", "h")));
  if (minutes > 0) parts.push_back(fmt::format("{:02} {}", minutes, unit("Minute", "m")));
  if (rest > 0) parts.push_back(fmt::format("{:02} {}", rest, unit("Second", "s")));
  return join(parts, " ");
}
