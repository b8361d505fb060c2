/*
 * Turns a journal into JSON text and back. When written, a quest with an asset becomes an entry of
 * id, state and version, with its progress at the same index of a second list, while a quest
 * without one is written out whole. Restoring buries the present quests, then rebuilds the
 * generated ones and after them the fixed ones, each as a copy of its asset with the progress
 * applied. Texts whose quest can't be found or built are set aside, and the next record writes
 * them back.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/progress.h"
#include "quest_runtime/quest_file.h"

namespace QuestRuntime {

namespace {

struct JournalRecord {
  std::vector<std::string> staticQuestIds;  // "Main_RepairBridge;Active;2"
  // Runs parallel to `staticQuestIds`: the same index means the same quest.
  std::vector<std::string> staticQuestData;
  std::vector<std::string> proceduralQuests;
  std::vector<std::string> deletedStaticQuests;
  FIELDS(staticQuestIds, staticQuestData, proceduralQuests, deletedStaticQuests)
  REQUIRED(staticQuestIds, staticQuestData)
};

// One of `staticQuestIds`: id, state and version. The oldest ones are the id alone.
class Entry {
 public:
  explicit Entry(const std::string& text) : parts_(split(text, ";")) {}

  const std::string& GetQuestId() const { return parts_.front(); }
  QuestState GetQuestState() const { return namedState().value_or(QuestState::WaitingToStart); }
  // "Main_RepairBridge;Active;2" gives 2. Without a third part, or with one that is no number, the
  // version counts as 1.
  int GetQuestVersion() const { return hasVersion() ? fromText<int>(parts_[2]).value_or(1) : 1; }

  std::optional<QuestState> namedState() const { return isOldest() ? std::nullopt : parseEnum<QuestState>(parts_[1]); }
  bool isOldest() const { return parts_.size() == 1; }
  bool hasVersion() const { return parts_.size() > 2; }

 private:
  std::vector<std::string> parts_;
};

// The state stands both in the entry and in the progress, and the two must agree. An entry of the
// id alone names no state, so there the progress decides.
Progress readProgress(const std::string& text, const Entry& entry) {
  const auto progress = fromJson<Progress>(text);
  if (entry.namedState().value_or(progress.state) != progress.state) throw RecordError("it is of another state");
  return progress;
}

}  // namespace

std::string Journal::record() const {
  JournalRecord record;
  for (const auto& quest : quests_) {
    if (!quest->asset()) {
      record.proceduralQuests.push_back(questText(*quest));
      continue;
    }
    record.staticQuestIds.push_back(fmt::format("{};{};{}", quest->id, textOf(quest->state()), quest->version));
    record.staticQuestData.push_back(toJson(progressOf(*quest)));
  }
  // Both halves go back word for word, so the progress survives until the content has the quest
  // again.
  for (const auto& [entry, progress] : unknownFixed_) {
    record.staticQuestIds.push_back(entry);
    record.staticQuestData.push_back(progress);
  }
  record.proceduralQuests.insert(record.proceduralQuests.end(), unknownGenerated_.begin(), unknownGenerated_.end());
  record.deletedStaticQuests = deletedIds_;
  return toJson(record);
}

bool Journal::restore(const std::string& text) {
  if (text.empty()) return true;
  // Parsed before anything is torn down: if this throws, the journal still has its quests.
  const auto record = fromJson<JournalRecord>(text);

  // The list is emptied first, so whatever `leave` sets off no longer finds the old quests in it.
  for (auto& quest : std::exchange(quests_, {})) {
    quest->leave();
    Run::current().bury(std::move(quest));
  }
  unknownFixed_.clear();
  restoreGenerated(record.proceduralQuests);
  // Has to be set before the loop below, since `restoreFixed` skips the deleted ids.
  deletedIds_ = record.deletedStaticQuests;
  // With three ids and two progress texts, the first two quests are restored and the result is
  // false.
  const std::size_t count = std::min(record.staticQuestIds.size(), record.staticQuestData.size());
  bool isWhole = record.staticQuestIds.size() == record.staticQuestData.size();
  // `&=` doesn't short-circuit, so one unreadable quest doesn't keep the later ones from being
  // restored.
  for (std::size_t place = 0; place < count; ++place)
    isWhole &= restoreFixed(record.staticQuestIds[place], record.staticQuestData[place]);
  // Lost is what was written as active and is not in the journal now, whether its asset is gone,
  // its progress was unreadable or its version is outdated.
  hasLostQuests_ = std::ranges::any_of(record.staticQuestIds, [this](const std::string& written) {
    const Entry entry(written);
    return entry.GetQuestState() == QuestState::Active && !quest(entry.GetQuestId());
  });

  guarded("closing steps of a restored journal", this, [&] { onRestored(); });
  listChanged();
  if (isListening_) resumeAll();
  return isWhole;
}

void Journal::restoreGenerated(const std::vector<std::string>& texts) {
  unknownGenerated_.clear();
  for (const std::string& text : texts) {
    auto quest = questFromText(text, fmt::format("a generated quest of the journal {}", id));
    if (!quest) {
      unknownGenerated_.push_back(text);
    } else if (accepts(*quest)) {
      keep(std::move(quest));
    }
  }
}

// False means only that the progress couldn't be read. An entry that is left out on purpose gives
// true.
bool Journal::restoreFixed(const std::string& text, const std::string& progress) {
  const Entry entry(text);
  const std::string& questId = entry.GetQuestId();
  if (questId.empty() || std::count(deletedIds_.begin(), deletedIds_.end(), questId)) return true;
  const Quest* asset = findQuest(questId);
  if (!asset) {
    logError("the journal {} holds the quest {}, which the game no longer has", id, questId);
    unknownFixed_.emplace_back(text, progress);
    return true;
  }
  // The content has changed too much for what the player had done.
  const bool wasActive = entry.GetQuestState() == QuestState::Active;
  // An entry "X;Active;1" is left out once the asset is at version 2. In other states the quest is
  // kept whatever its version.
  if (entry.hasVersion() && wasActive && entry.GetQuestVersion() < asset->version) return true;

  auto quest = asset->copy();
  bool isRead = true;
  try {
    apply(readProgress(progress, entry), *quest);
  } catch (const RecordError& error) {
    logError("the progress of the quest {} can't be read: {}", questId, error.what());
    isRead = false;
    if (wasActive) return false;
    // `apply` may have stopped halfway, so the state goes onto a fresh copy, silently.
    quest = asset->copy();
    quest->setState(entry.GetQuestState(), Inform::No);
  }
  // The id alone gives no version to compare, so an active quest is kept only while its asset is
  // still below version 2.
  if (entry.isOldest() && quest->state() == QuestState::Active && asset->version >= 2) return isRead;
  keep(std::move(quest));
  return isRead;
}

}  // namespace QuestRuntime
