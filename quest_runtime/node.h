#pragma once

#include <optional>

#include "quest_runtime/condition.h"
#include "quest_runtime/contents.h"

namespace QuestRuntime {

ENUM(QuestState, WaitingToStart, Active, Successful, Failed, Abandoned, Disabled)
ENUM(NodeState, Inactive, Active, True)
ENUM(When, All, Any)

// A silent change sets the state and the listening only: no actions, messages, followers or endings.
enum class Inform { No, Yes };

// One step of a quest.
class Node {
 public:
  NodeState state() const { return state_; }
  void setState(NodeState state, Inform inform = Inform::Yes);
  bool isWatching() const { return state_ == NodeState::Active || (lapses && state_ == NodeState::True); }
  int metConditions() const;
  // Silently, with the places of the conditions that were met before.
  void restore(NodeState state, const std::vector<int>& met);
  // The ids of the nodes that come after this one.
  std::vector<std::string> followers() const;
  Quest& quest() const { return *quest_; }

  std::string id;
  std::string at;  // where it goes on, for whoever shows the way there: a place, or the tag in braces that holds one
  When when = When::All;
  std::vector<Owned<Condition>> conditions;
  Dictionary<NodeState, Actions> actions;
  Dictionary<NodeState, StateTexts> texts;
  std::optional<std::vector<std::string>> next;  // without it, the next node in the file
  std::optional<QuestState> ends;                // the quest, once this node is true
  bool byCode = false;                           // nothing but code sets its state
  bool repeat = false;                           // waits for its conditions again and again
  bool lapses = false;                           // is active again as soon as its conditions no longer hold
  FIELDS(id, at, when, conditions, actions, texts, next, ends, byCode, repeat, lapses)

 private:
  friend class Quest;

  void enter(NodeState state);
  void goOn();
  bool isSatisfied() const;
  void followConditions();
  void startConditions();
  void stopConditions();

  NodeState state_ = NodeState::Inactive;
  Quest* quest_ = nullptr;
};

}  // namespace QuestRuntime
