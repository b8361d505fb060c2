#pragma once

#include "engine/content/asset.h"
#include "quest_runtime/counter.h"
#include "quest_runtime/node.h"

namespace QuestRuntime {

class Journal;

// What somebody who gives a quest needs to know before it begins.
struct Offer {
  // Starts the conditions, asks them and stops them.
  bool isOpen(Quest& quest) const;

  std::vector<Owned<Condition>> conditions;
  Contents contents;
  Contents unmet;  // shown while the conditions fail
  FIELDS(conditions, contents, unmet)
};

// A task for the survivor, in steps. As an asset it is what its file says; a journal runs copies of it.
class Quest : public Asset, public MessageListener {
 public:
  Quest() = default;

  QuestState state() const { return state_; }
  void setState(QuestState state, Inform inform = Inform::Yes);

  std::vector<std::string> firstNodes() const;
  Node* node(std::string_view id);
  const Node* node(std::string_view id) const { return const_cast<Quest*>(this)->node(id); }
  Counter* counter(std::string_view name);
  const Counter* counter(std::string_view name) const { return const_cast<Quest*>(this)->counter(name); }

  // Tags are texts that code keeps with a quest. Those whose key stands in braces fill its texts.
  std::string tag(const std::string& key, const std::string& fallback = "") const;
  void setTag(const std::string& key, std::string value) { tags[key] = std::move(value); }

  // A step above this one waits for what it lacks, so this one can't be taken now.
  bool isBarred(const Node& step) const;
  // Something that has led to this step has come undone, so the way goes there first.
  bool isLedBackFrom(const Node& step) const;

  // What a window shows now: the texts of the quest's state, then of its true nodes, then of its active ones.
  Contents contents(Category category) const;
  bool hasLabel(std::string_view label) const;

  // The quest's own list for one state, to be changed on a copy.
  Contents& contents(QuestState state, Category category) { return texts[state].of(category); }

  // Once its lists are complete: what it holds knows it from now on, and its counters stand at their first values.
  void own();

  // Its tags and counters of this moment, in a quest that never runs.
  std::unique_ptr<Quest> likeness() const;

  // Where a copy came from. Without that link it counts as generated and is saved whole.
  Quest* asset() const { return asset_; }
  void clearAsset() { asset_ = nullptr; }
  // The journal that runs this copy; none for an asset, and once the journal has let it go.
  Journal* journal() const { return isHeld_ ? journal_.get() : nullptr; }

  std::string id;
  Text title;
  std::string icon;
  int version = 1;
  std::string giver;
  std::vector<std::string> labels;
  bool mayAbandon = false;
  Dictionary<std::string, std::string> tags;
  std::vector<Counter> counters;
  Dictionary<QuestState, StateTexts> texts;
  Dictionary<QuestState, Actions> actions;
  std::vector<std::string> start;  // without it, the first node
  std::vector<Node> nodes;
  QuestRuntime::Offer offer;
  FIELDS(id, title, icon, version, giver, labels, mayAbandon, tags, counters, texts, actions, start, nodes, offer)

 private:
  friend class Condition;
  friend class Counter;
  friend class Journal;
  friend class Node;

  std::unique_ptr<Quest> copy() const;
  void join(Journal& journal, int arrival);
  void leave();
  void resume();

  // Every change of state runs inside this: what it leads to waits until it is complete.
  void change(const std::function<void()>& change);
  void enter(QuestState state);
  void goOn();
  void wakeLapsing(const std::vector<std::string>& due);
  void tell(std::string_view text, Value about, Value now);

  bool isRunning() const { return state_ == QuestState::Active && isHeld_; }
  bool hasProgress() const;
  bool leadsTo(const Node& node, const Node& step) const;
  void updateListening();
  void OnMessage(const Message& message) override;
  std::optional<Rank> rank() const override { return Rank{.hasAsset = asset() != nullptr, .quest = arrival_}; }
  void judge(Node& node);
  void judgePending();

  QuestState state_ = QuestState::WaitingToStart;
  Ref<Quest> asset_;
  Ref<Journal> journal_;
  int arrival_ = 0;  // how many came to the journal before it
  bool isHeld_ = false;
  bool isListening_ = false;
  bool isStarting_ = false;

  int changing_ = 0;  // changes inside each other
  int chain_ = 0;     // changes that one change has led to
  bool judging_ = false;
  std::vector<Node*> pending_;  // to be judged when the running change is complete
};

}  // namespace QuestRuntime
