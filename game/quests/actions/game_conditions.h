#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/core/scene_name.h"
#include "game/quests/actions/inventory_conditions.h"

// What quests wait for in the world: places, people, the home.

// Something happens with a certain place. A quest that begins where it would send him has no arrival to wait for.
class LocationRelatedQuestCondition : public QuestRuntime::MessageCondition {
 public:
  MEMBER_ENUM(LocationMessages, LocationManagerPreLoaded, LocationManagerLoaded, Location, ExitFromLocation)

  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;

  LocationMessages m_message = LocationMessages::LocationManagerLoaded;
  SceneName m_parameter = SceneName::_Unknow;
  std::optional<QuestRuntime::Value> m_value;  // of a loaded place: 0 when it is new, 1 when it was saved

  FIELDS(m_message, m_parameter, m_value)

 private:
  bool hasBegun_ = false;
};

// Lets everybody else hear the message before its node goes on. Of arrivals it knows the same as the one above.
class ContinuousMessageQuestCondition : public QuestRuntime::MessageCondition {
 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;
  void OnMessage(const QuestRuntime::Message& heard) override;

 private:
  bool hasBegun_ = false;
};

ENUM(QuestNPCState, NotSpecified, Alive, Dead, Injured)

struct QuestNPC {
  std::string id;
  QuestNPCState state = QuestNPCState::NotSpecified;  // that he has to be in

  FIELDS(id, state)
};

// Certain people are alive, dead or hurt. What was last heard of each stays with the quest.
class QuestNPCCondition : public QuestRuntime::Condition {
 public:
  MEMBER_ENUM(Reanimation, OnReanimate, OnReanimateCompleted)

  std::vector<QuestNPC> m_NPC_List;
  Reanimation ReanimationMethod = Reanimation::OnReanimate;  // from when on he counts as alive again

  FIELDS(m_NPC_List, ReanimationMethod)

 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node&) override;
  void OnMessage(const QuestRuntime::Message& heard) override;
  void compare() override;

 private:
  std::vector<std::pair<const char*, QuestNPCState>> news() const;
};

// In the place where he is there are so many enemies, and so much to cut, mine or pick. Looked at once, by an offer.
class PlaceHoldsQuestCondition : public QuestRuntime::Condition {
 public:
  int enemies = 0;
  int goods = 0;

  FIELDS(enemies, goods)

 protected:
  void start(QuestRuntime::Quest&, QuestRuntime::Node&) override;
};

// The home has so many pieces of a blueprint, anywhere or within a few steps of one cell. Rubble is none.
class BuildingCounterQuestCondition : public QuestRuntime::Condition {
 public:
  std::string itemName;
  int itemMin = 1;
  std::vector<int> near;  // I and J of that cell

  FIELDS(itemName, itemMin, near)

 protected:
  void start(QuestRuntime::Quest&, QuestRuntime::Node&) override;
  void stop() override;
  void OnMessage(const QuestRuntime::Message&) override { compare(); }
  void compare() override;

 private:
  void noticeLoss();
};

// Several kinds of things together; each new sum is also told, for a counter that shows it.
class FrameworkInventoryItemsQuestCondition : public BagCondition {
 public:
  std::vector<ItemName> m_itemsName;
  QuestRuntime::CountMode m_mode = QuestRuntime::CountMode::AtLeast;
  QuestRuntime::Number m_requiredValue = 1;

  FIELDS(m_itemsName, m_mode, m_requiredValue)

 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;
  void compare() override;

 private:
  std::optional<int> told_;
};

// A thing in the bag and in the boxes at home together.
class FrameworkInventoryHomeItemQuestCondition : public BagCondition {
 public:
  ItemName m_itemName{};
  QuestRuntime::CountMode m_mode = QuestRuntime::CountMode::AtLeast;
  QuestRuntime::Number m_requiredValue = 1;

  FIELDS(m_itemName, m_mode, m_requiredValue)

 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;
  void OnMessage(const QuestRuntime::Message&) override { compare(); }
  void compare() override;
};
