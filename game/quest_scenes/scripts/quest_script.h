#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/interaction/interaction_object.h"
#include "game/quest_scenes/scripts/laid_things.h"
#include "game/quest_scenes/scripts/script_table.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {
class Node;
}

// Keeps a corner of a scene in step with the story: it reads the journal when the scene starts, and answers messages,
// talks and whoever walks in. What it does stands in a table, and a scene names it like any component:
// `"CageQuestController": { "Node": "OpenCage" }`. A script that needs code derives from this class under its table's
// name, and its rows `do` that code's operations.
class QuestScript : public EventOnApplyInteraction, public QuestRuntime::MessageListener {
 public:
  // An object and something of it: "Door.BoxCollider".
  struct Part {
    Object* owner;
    std::string name;
  };
  // A node and its quest: "Main_Camp/Owen".
  struct Step {
    std::string quest;
    std::string node;
  };

  // Plays the rows of that name. For buttons, clips and cutscenes: "Do(ActivateSiren)".
  void Do(const std::string& operation);

  // What the names in its rows mean here. Whatever is missing is none, and is passed over.
  std::vector<std::string> textsFor(const std::string& name) const;  // a field's; any other name stands for itself
  std::string textFor(const std::string& name) const;
  QuestScripts::Operands meaningOf(const QuestScripts::Word& word) const;
  Object* objectCalled(std::string_view name) const;
  Part partCalled(const std::string& name) const;
  Component* componentCalled(const std::string& name) const;
  std::string questId() const { return textFor("QuestID"); }
  Step stepCalled(const std::string& name) const;
  QuestRuntime::Node* nodeCalled(const std::string& name) const;

  const QuestScripts::ScriptTable* script() const;
  const QuestScripts::BoxesOfScene& boxes() const { return boxes_; }
  // True the first time that it is asked in a visit.
  bool isFirstTimeAt(const QuestScripts::Word& word);

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaStay(Collider& other) override;
  void onAreaExit(Collider& other) override;
  void OnApply() override { answer(QuestScripts::Moment::Use); }

  Ref<QuestScripts::ScriptTable> table;  // left out: that of its class's name
  QuestScripts::Fields fields;           // in place of the table's own

  FIELDS(table, fields)
  OPERATIONS(Do)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void answer(QuestScripts::Moment moment, std::string_view subject = {});
  void play(const QuestScripts::Occasion& occasion);
  std::vector<QuestRuntime::Message> messagesOf(const QuestScripts::Occasion& occasion) const;
  bool isInside(const Object& body) const;
  bool isAwaited(const Object& body) const;
  void payOldDebts();

  QuestScripts::BoxesOfScene boxes_;
  std::vector<Ref<Collider>> inside_;
  std::vector<const QuestScripts::Word*> passedOnce_;
  bool hasStarted_ = false;
};
