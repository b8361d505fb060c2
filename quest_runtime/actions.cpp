/*
 * Carries out what a quest does when it enters a state: sending messages, showing alerts, changing
 * counters, nodes or quests. While the quest is read, prepare checks the names and needed fields.
 * The actions that change something look their target up anew in run and log an error when there
 * is none. runAll takes a list of them through run.
 */
#include "quest_runtime/actions.h"

#include <fmt/format.h>

#include "engine/core/log.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"

REGISTER(QuestRuntime::Action)
REGISTER(QuestRuntime::MessageAction)
REGISTER(QuestRuntime::AlertAction)
REGISTER(QuestRuntime::CounterAction)
REGISTER(QuestRuntime::NodeStateAction)
REGISTER(QuestRuntime::QuestStateAction)

namespace QuestRuntime {

void runAll(const Actions* actions, Quest& quest) {
  if (!actions) return;
  // Holds references of its own, gathered before the first action runs: actions added meanwhile
  // wait for another call, and one whose reference is empty by its turn is skipped.
  std::vector<Ref<Action>> order;
  for (const auto& action : *actions) order.emplace_back(action.get());
  for (const auto& action : order) {
    if (action) guarded("quest action", action, [&] { action->run(quest); });
  }
}

void MessageAction::prepare(const Quest&, const Fault& fault) {
  if (message.empty()) fault("a message to send is needed");
  if (message.find(':') == message.npos) return;
  // Parts found in the composite text win over the fields of the quest file. A part that it lacks
  // leaves the field as it stood, and of several values just the first is kept.
  const Message parts = composite(message);
  message = parts.text;
  if (!parts.parameter.empty()) parameter = parts.parameter;
  if (!parts.values.empty()) value = parts.values.front();
}

void MessageAction::run(Quest& quest) {
  Journal* journal = quest.journal() ? quest.journal() : Journal::find(kPlayer);
  // Without a journal the message still goes out, with an empty sender.
  if (journal && journal->BeforeOnDestroy()) return;
  Message sent{journal, filled(to, quest), filled(message, quest), filled(parameter, quest), {}};
  if (value) sent.values.push_back(value->isText() ? Value(filled(value->text(), quest)) : *value);
  send(std::move(sent));
}

void AlertAction::run(Quest& quest) {
  showAlert(quest.id, contents);
}

void CounterAction::prepare(const Quest& quest, const Fault& fault) {
  if (!quest.counter(counter)) fault(fmt::format("there is no counter \"{}\"", counter));
  if (!value.isGiven()) fault("a value is needed");
}

void CounterAction::run(Quest& quest) {
  Counter* changed = quest.counter(counter);
  if (!changed) return logError("the quest {} has no counter {} to change", quest.id, counter);
  const int number = value.in(quest);
  change == CounterOperation::Set ? changed->setValue(number) : changed->add(number);
}

void NodeStateAction::prepare(const Quest& quest, const Fault& fault) {
  if (!quest.node(node)) fault(fmt::format("there is no node \"{}\"", node));
  if (!state) fault("a state is needed");
}

void NodeStateAction::run(Quest& quest) {
  Node* changed = quest.node(node);
  if (!changed || !state) return logError("the quest {} has no node {} to change", quest.id, node);
  changed->setState(*state);
}

void QuestStateAction::prepare(const Quest&, const Fault& fault) {
  if (!state) fault("a state is needed");
}

void QuestStateAction::run(Quest& running) {
  // Another quest is reached through the journal of the running one, so without a journal the
  // error below is logged.
  Quest* changed = quest.empty() ? &running : running.journal() ? running.journal()->quest(quest) : nullptr;
  if (!changed || !state) return logError("the journal has no quest {} to change", quest);
  changed->setState(*state);
}

}  // namespace QuestRuntime
