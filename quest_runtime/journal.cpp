/*
 * Holds the quest copies of one player from arrival to removal. On creation the journal listens
 * for two counter messages, lets the save slot bring back its quests and then adds the initial
 * ones that are new. Copies enter through keep, which joins them to the journal, and leave through
 * remove; lookups by id prefer an active copy. Once listen is called the quests resume, and
 * onDestroy ends the listening.
 */
#include "quest_runtime/journal.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "quest_runtime/progress.h"
#include "quest_runtime/save_slots.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(QuestRuntime::Journal)

namespace QuestRuntime {

namespace {

constexpr const char* kIncrementCounter = "Increment Quest Counter";
constexpr const char* kSetCounter = "Set Quest Counter";

PerRun<std::vector<Ref<Journal>>> journals;

}  // namespace

std::vector<Journal*> Journal::all() {
  std::vector<Journal*> living;
  for (const auto& journal : journals) {
    if (journal) living.push_back(journal);
  }
  return living;
}

Journal* Journal::find(std::string_view id) {
  const auto found = std::find_if(journals.begin(), journals.end(),
                                  [&](const Ref<Journal>& journal) { return journal && journal->id == id; });
  return found == journals.end() ? nullptr : found->get();
}

void Journal::onCreate() {
  journals.emplace_back(this);
  QuestRuntime::listen(this, kIncrementCounter);
  QuestRuntime::listen(this, kSetCounter);
  SaveSlots::current().bring(*this);
  for (const auto& quest : initialQuests) {
    // The saved state has to be in place by now: both a quest brought back and one that was
    // removed earlier count as known, so neither is started again.
    const bool isKnown = this->quest(quest->id) || std::count(deletedIds_.begin(), deletedIds_.end(), quest->id);
    if (!isKnown) add(quest)->setState(QuestState::Active);
  }
}

void Journal::onDestroy() {
  isListening_ = false;
  for (const auto& quest : quests_) quest->updateListening();
}

std::vector<Quest*> Journal::quests() const {
  std::vector<Quest*> all;
  for (const auto& quest : quests_) all.push_back(quest.get());
  return all;
}

Quest* Journal::quest(std::string_view id) const {
  if (id.empty()) return nullptr;
  Quest* found = nullptr;
  for (const auto& quest : quests_) {
    if (quest->id != id) continue;
    if (quest->state() == QuestState::Active) return quest.get();
    if (!found) found = quest.get();
  }
  return found;
}

Quest* Journal::add(const Quest* asset) {
  if (!asset) return nullptr;
  // A quest that is added anew no longer counts as deleted; otherwise its id would stay on the
  // list that onCreate checks.
  std::erase(deletedIds_, asset->id);
  Quest& quest = keep(asset->copy());
  listChanged();
  return &quest;
}

Quest& Journal::keep(std::unique_ptr<Quest> quest) {
  quest->join(*this, arrivals_++);
  return *quests_.emplace_back(std::move(quest));
}

void Journal::remove(const Quest* quest) {
  const auto place =
      std::find_if(quests_.begin(), quests_.end(), [&](const auto& held) { return held.get() == quest; });
  if (!quest) return;
  if (place == quests_.end()) {
    // An asset stands for the copy that its id finds; a copy that has gone stands for nothing.
    if (!quest->journal_ && this->quest(quest->id)) remove(quest->id);
    return;
  }
  std::unique_ptr<Quest> removed = std::move(*place);
  quests_.erase(place);
  // Tested after the erase, or the lookup would find the removed copy itself. While a second copy
  // with that id is still held, the id isn't noted as deleted.
  if (removed->asset() && !this->quest(removed->id)) deletedIds_.push_back(removed->id);
  removed->leave();
  Run::current().bury(std::move(removed));
  listChanged();
}

Quest* Journal::restart(const Quest* quest) {
  if (!quest) return nullptr;
  Quest* restarted = this->quest(quest->id);
  if (!restarted) restarted = add(quest);
  // Everything is put back before the quest turns active at the end, so that it doesn't begin with
  // old nodes, counts or tags.
  for (Node& node : restarted->nodes) node.setState(NodeState::Inactive);
  for (Counter& counter : restarted->counters) counter.reset();
  // Walks a copy, since erasing from the dictionary that is being walked would upset the loop.
  for (const auto& [tag, value] : Dictionary(restarted->tags)) {
    if (tag.starts_with(kCountedTag)) restarted->tags.erase(tag);
  }
  restarted->setState(QuestState::Active);
  return restarted;
}

void Journal::abandon(Quest* quest) {
  if (quest && quest->state() == QuestState::Active && quest->mayAbandon) quest->setState(QuestState::Abandoned);
}

void Journal::listen() {
  if (isListening_) return;
  isListening_ = true;
  resumeAll();
}

void Journal::resumeAll() {
  for (const Ref<Quest> quest : quests()) {
    if (quest) quest->resume();
  }
}

bool Journal::BeforeOnDestroy() const {
  // A parent that is destroyed takes this object with it, so the whole line upwards is asked.
  for (const Object* holder = &object(); holder; holder = holder->parent()) {
    if (holder->isBeingDestroyed()) return true;
  }
  return false;
}

// Whatever a quest's state: who hands things over has already taken them from the bag.
void Journal::OnMessage(const Message& message) {
  const auto amount = message.number();
  if (!amount) return logError("\"{}:{}\" needs a whole number", message.text, message.parameter);
  // References are gathered and sorted before any change, because a counter's change can set off
  // others that add or remove quests. One that has become empty is skipped.
  std::vector<Ref<Quest>> hearers;
  for (const auto& quest : quests_) hearers.emplace_back(quest.get());
  std::ranges::sort(hearers, {}, [](const Quest* quest) { return quest->rank(); });
  for (const Ref<Quest>& quest : hearers) {
    Counter* counter = quest ? quest->counter(message.parameter) : nullptr;
    if (!counter) continue;
    message.text == kSetCounter ? counter->setValue(*amount) : counter->add(*amount);
  }
}

}  // namespace QuestRuntime
