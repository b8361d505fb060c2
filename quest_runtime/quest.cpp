/*
 * Runs a quest from state to state and from node to node. An informed change of state passes
 * through change(), which lets the outermost change finish before judgePending() asks the waiting
 * nodes to follow their conditions; that can lead to further changes, up to a limit. Listening is
 * on while the quest is active, held by a journal and that journal listens, and updateListening()
 * keeps counters and conditions in step with it. A copy has to join() a journal before any of this
 * runs; until then setState() merely stores the state.
 */
#include "quest_runtime/quest.h"

#include <algorithm>

#include "engine/core/log.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/settled.h"

REGISTER(QuestRuntime::Quest)

namespace QuestRuntime {

namespace {

// Changes of one quest that lead to each other beyond this are a loop in its content.
constexpr int kLongestChain = 100;

bool isEnded(QuestState state) {
  return state == QuestState::Successful || state == QuestState::Failed || state == QuestState::Abandoned;
}

}  // namespace

void Quest::setState(QuestState state, Inform inform) {
  // Setting Active again counts as a new start when the quest runs and no node has begun.
  // isStarting_ keeps an action of the start that sets Active once more from starting it within
  // itself.
  const bool startsAgain = state == QuestState::Active && isRunning() && !isStarting_ && !hasProgress();
  if (state == state_ && !startsAgain) return;
  if (inform == Inform::No || !isHeld_) return enter(state);
  change([&] {
    isStarting_ = state == QuestState::Active;
    enter(state);
    if (isEnded(state)) {
      for (Node& node : nodes) {
        // Nodes in state True keep it, so an ended quest still has progress.
        if (node.state() == NodeState::Active) node.enter(NodeState::Inactive);
      }
    }
    runAll(actions.find(state), *this);
    tell(kStateChanged, "", textOf(state));
    isStarting_ = false;
    // The actions above may have ended the quest, so this asks again before nodes begin.
    if (isRunning()) goOn();
  });
}

void Quest::enter(QuestState state) {
  // updateListening() reads the new state, so it has to be stored first.
  state_ = state;
  updateListening();
}

// Begins with the first nodes, or goes on where the quest stood.
void Quest::goOn() {
  // With progress, watching nodes are judged again, and lapsing steps that are still Inactive are
  // woken among the first nodes and the followers of true ones. Without progress the first nodes
  // simply become active.
  if (hasProgress()) {
    wakeLapsing(firstNodes());
    for (Node& node : nodes) {
      if (node.isWatching()) judge(node);
      if (node.state() == NodeState::True) wakeLapsing(node.followers());
    }
    return;
  }
  for (const std::string& id : firstNodes()) {
    if (Node* first = node(id)) first->setState(NodeState::Active);
  }
}

// Once its turn has come, a step that lapses never rests, unless an update has only just brought it.
void Quest::wakeLapsing(const std::vector<std::string>& due) {
  for (const std::string& id : due) {
    Node* step = node(id);
    if (step && step->lapses && step->state() == NodeState::Inactive) step->setState(NodeState::Active);
  }
}

bool Quest::hasProgress() const {
  return std::any_of(nodes.begin(), nodes.end(), [](const Node& node) { return node.state() != NodeState::Inactive; });
}

bool Quest::hasLabel(std::string_view label) const {
  return std::find(labels.begin(), labels.end(), label) != labels.end();
}

std::vector<std::string> Quest::firstNodes() const {
  if (!start.empty()) return start;
  const auto first = std::find_if(nodes.begin(), nodes.end(), [](const Node& node) { return !node.byCode; });
  if (first == nodes.end()) return {};
  return {first->id};
}

void Quest::change(const std::function<void()>& change) {
  // chain_ goes back to 0 when judgePending() has emptied its queue. The 100th change in a row
  // still runs; the 101st is logged and dropped, further ones are dropped silently, and clearing
  // the queue lets the loop end.
  if (++chain_ > kLongestChain) {
    if (chain_ == kLongestChain + 1)
      logError("the quest {} runs in circles: {} changes led to each other", id, kLongestChain);
    pending_.clear();
    return;
  }
  const Unsettled unsettled;
  ++changing_;
  change();
  // Inside another change the count stays above 0 here, so judgePending() returns at once and the
  // nodes wait for the outermost change.
  --changing_;
  judgePending();
}

void Quest::tell(std::string_view text, Value about, Value now) {
  if (journal_ && !journal_->BeforeOnDestroy()) send(journal_, text, id, std::move(about), std::move(now));
}

void Quest::judge(Node& node) {
  // A node waits at most once. The queue points into nodes, so that list must not grow or shrink
  // while something waits.
  if (std::find(pending_.begin(), pending_.end(), &node) == pending_.end()) pending_.push_back(&node);
  judgePending();
}

void Quest::judgePending() {
  // A node's change calls this again from within the loop below; judging_ turns that call away,
  // and the running loop takes up whatever was added.
  if (changing_ > 0 || judging_) return;
  judging_ = true;
  while (!pending_.empty()) {
    Node& node = *pending_.front();
    // Taken out before it is followed, so that the node can be queued again by what it sets off.
    pending_.erase(pending_.begin());
    if (isListening_) node.followConditions();
  }
  judging_ = false;
  chain_ = 0;
}

void Quest::updateListening() {
  // isRunning() has to be asked first: it implies isHeld_, which join() sets together with
  // journal_.
  const bool wanted = isRunning() && journal_->isListening();
  if (wanted == isListening_) return;
  isListening_ = wanted;
  if (wanted) {
    for (const Counter& counter : counters) {
      for (const CounterMessage& entry : counter.messages) listen(this, filled(entry.message, *this));
    }
  } else {
    unlisten(this);
  }
  for (Node& node : nodes) {
    if (!node.isWatching()) continue;
    wanted ? node.startConditions() : node.stopConditions();
  }
}

void Quest::OnMessage(const Message& message) {
  for (Counter& counter : counters) {
    // Asked for each counter, so that the rest don't hear the message once listening has stopped
    // partway.
    if (isListening_) counter.hear(message);
  }
}

Node* Quest::node(std::string_view id) {
  const auto found = std::find_if(nodes.begin(), nodes.end(), [&](const Node& node) { return node.id == id; });
  return found == nodes.end() ? nullptr : &*found;
}

Counter* Quest::counter(std::string_view name) {
  const auto found =
      std::find_if(counters.begin(), counters.end(), [&](const Counter& counter) { return counter.name == name; });
  return found == counters.end() ? nullptr : &*found;
}

std::string Quest::tag(const std::string& key, const std::string& fallback) const {
  const std::string* value = tags.find(key);
  return value ? *value : fallback;
}

bool Quest::isBarred(const Node& step) const {
  for (const Node& above : nodes) {
    // Only nodes listed before the step can bar it: with A lapsing and active ahead of B, B is
    // barred and A is not.
    if (&above == &step) return false;
    if (above.lapses && above.state() == NodeState::Active) return true;
  }
  return false;
}

bool Quest::isLedBackFrom(const Node& step) const {
  return std::ranges::any_of(nodes, [&](const Node& node) {
    return node.lapses && node.state() == NodeState::Active && leadsTo(node, step);
  });
}

// Searches depth first without remembering where it has been, so a circle of followers could keep
// it going forever. checkQuest() refuses such circles.
bool Quest::leadsTo(const Node& node, const Node& step) const {
  return std::ranges::any_of(node.followers(), [&](const std::string& id) {
    const Node* next = this->node(id);
    return next && (next == &step || leadsTo(*next, step));
  });
}

Contents Quest::contents(Category category) const {
  Contents shown;
  const auto add = [&](const StateTexts* texts) {
    if (!texts) return;
    const Contents& more = texts->of(category);
    shown.insert(shown.end(), more.begin(), more.end());
  };
  add(texts.find(state_));
  if (state_ != QuestState::Active) return shown;
  for (const NodeState state : {NodeState::True, NodeState::Active}) {
    for (const Node& node : nodes) {
      // Barred nodes are left out of the Hud alone; other categories show them too.
      if (node.state() == state && (category != Category::Hud || !isBarred(node))) add(node.texts.find(state));
    }
  }
  return shown;
}

std::unique_ptr<Quest> Quest::copy() const {
  std::unique_ptr<Quest> made(static_cast<Quest*>(copyOf(*this).release()));
  // A copy of an asset links to that asset, a copy of a journal's copy to the same asset as that
  // one. A generated quest has none, and neither does its copy.
  made->asset_ = journal_ ? asset_.get() : const_cast<Quest*>(this);
  made->own();
  return made;
}

std::unique_ptr<Quest> Quest::likeness() const {
  auto made = copy();
  for (Counter& counted : made->counters) counted.value_ = counter(counted.name)->value();
  return made;
}

void Quest::own() {
  for (Node& node : nodes) node.quest_ = this;
  for (Counter& counter : counters) {
    counter.quest_ = this;
    counter.value_ = counter.first;
  }
}

void Quest::join(Journal& journal, int arrival) {
  journal_ = &journal;
  arrival_ = arrival;
  isHeld_ = true;
}

void Quest::leave() {
  // Letting go first makes isRunning() false, which is what makes updateListening() stop the
  // conditions.
  isHeld_ = false;
  updateListening();
  endLife();
}

// Begins to listen where it stands, once its journal does.
void Quest::resume() {
  change([&] {
    updateListening();
    if (isListening_) goOn();
  });
}

bool Offer::isOpen(Quest& quest) const {
  Node asking;
  // Stops at the first condition that isn't met, and an offer without conditions is open. The
  // answer is read after end(), so a condition has to keep it beyond that.
  return std::all_of(conditions.begin(), conditions.end(), [&](const auto& condition) {
    condition->forget();
    condition->begin(quest, asking);
    condition->end();
    return condition->isMet();
  });
}

}  // namespace QuestRuntime
