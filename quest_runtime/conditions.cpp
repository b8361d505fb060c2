/*
 * Supplies the conditions that quests can wait for. Those that follow a value start to listen
 * first and then compare at once, so that a value already reached counts without any change; later
 * messages lead to the same compare. The message condition judges what it hears by its fields, and
 * the timer takes its counter down by delayed calls through the journal. The results go to setMet.
 */
#include "quest_runtime/conditions.h"

#include <fmt/format.h>

#include "engine/core/run.h"
#include "quest_runtime/journal.h"

REGISTER(QuestRuntime::Condition)
REGISTER(QuestRuntime::MessageCondition)
REGISTER(QuestRuntime::CounterCondition)
REGISTER(QuestRuntime::NodeStateCondition)
REGISTER(QuestRuntime::QuestStateCondition)
REGISTER(QuestRuntime::TimerCondition)
REGISTER(QuestRuntime::ManualCondition)

namespace QuestRuntime {

void MessageCondition::prepare(const Quest&, const Fault& fault) {
  if (message.empty()) fault("a message to wait for is needed");
}

void MessageCondition::start(Quest& quest, Node&) {
  listen(this, filled(message, quest));
}

void MessageCondition::OnMessage(const Message& heard) {
  if (matches(heard)) setMet(true);
}

bool MessageCondition::matches(const Message& heard) const {
  const auto fits = [&](const std::string& wanted, const std::string& given) {
    return wanted.empty() || filled(wanted, holder()) == given;
  };
  if (!fits(parameter, heard.parameter) || !fits(to, heard.target)) return false;
  if (!from.empty() && !fits(from, heard.sender.name())) return false;
  if (!value) return true;
  const Value wanted(filled(value->text(), holder()));
  // Text is compared first, then number. The wanted number is tested before the comparison because
  // two texts that are no numbers both give none, and none equals none.
  return wanted.text() == heard.value() || (wanted.number() && wanted.number() == heard.number());
}

void CounterCondition::prepare(const Quest& quest, const Fault& fault) {
  if (!quest.counter(counter)) fault(fmt::format("there is no counter \"{}\"", counter));
}

void CounterCondition::start(Quest& quest, Node&) {
  listen(this, kCounterChanged, quest.id);
  compare();
}

void CounterCondition::compare() {
  const Counter* counted = holder().counter(counter);
  if (!counted) return;
  const int wanted = value.isGiven() ? value.in(holder()) : counted->max;
  setMet(mode == CountMode::AtLeast ? counted->value() >= wanted : counted->value() <= wanted);
}

void NodeStateCondition::prepare(const Quest& quest, const Fault& fault) {
  if (!quest.node(node)) fault(fmt::format("there is no node \"{}\"", node));
}

void NodeStateCondition::start(Quest& quest, Node&) {
  listen(this, kStateChanged, quest.id);
  compare();
}

void NodeStateCondition::compare() {
  const Node* watched = holder().node(node);
  setMet(watched && watched->state() == state);
}

void QuestStateCondition::start(Quest& waiting, Node&) {
  // A quest that is only offered asks the player's journal.
  journal_ = waiting.journal() ? waiting.journal() : Journal::find(kPlayer);
  // State messages alone would miss a quest that is added or removed, so the list is watched too.
  // The base class ends the listening to messages by itself, but this entry has to be taken out in
  // stop.
  if (journal_) journal_->listChanged.add(this, &QuestStateCondition::compare);
  listen(this, kStateChanged, filled(quest, waiting));
  compare();
}

void QuestStateCondition::stop() {
  if (journal_) journal_->listChanged.remove(this);
}

void QuestStateCondition::compare() {
  const Quest* watched = journal_ ? journal_->quest(filled(quest, holder())) : nullptr;
  setMet((watched ? watched->state() : QuestState::WaitingToStart) == state);
}

void TimerCondition::prepare(const Quest& quest, const Fault& fault) {
  if (!quest.counter(counter)) fault(fmt::format("there is no counter \"{}\"", counter));
}

void TimerCondition::start(Quest& quest, Node&) {
  const Counter* left = quest.counter(counter);
  if (!left || !quest.journal()) return;
  // A new round voids calls left from an earlier start. A counter already at its minimum is met
  // without waiting a second.
  ++round_;
  due_ = time().now();
  left->value() <= left->min ? setMet(true) : awaitSecond();
}

// Whole seconds since the start, so that the frames in between don't add up to a delay.
void TimerCondition::awaitSecond() {
  // Counts on from the planned time, not from the present one. After a start at 10.0 the first
  // call is due at 11.0; if it comes at 11.02, the next is due at 12.0 and waits 0.98.
  due_ += 1;
  const auto call = [self = Ref<TimerCondition>(this), round = round_] {
    if (self && self->round_ == round) self->countDown();
  };
  holder().journal()->callLater(call, due_ - time().now());
}

void TimerCondition::countDown() {
  const int round = round_;
  Counter* left = holder().counter(counter);
  left->add(-1);
  // Whoever heard of that may have stopped this timer.
  if (round_ != round) return;
  left->value() <= left->min ? setMet(true) : awaitSecond();
}

}  // namespace QuestRuntime
