#include "tests/quest_runtime/quest_test.h"

namespace {

using namespace QuestRuntime;

// Every change of state and counter that the quests report, as "id node state".
class Chronicle : public Component, public MessageListener {
 public:
  void onCreate() override {
    for (const char* message : {kStateChanged, kCounterChanged, "Said"}) listen(this, message);
  }
  void OnMessage(const Message& message) override {
    lines.push_back(message.text == "Said" ? message.parameter
                                           : message.parameter + " " + message.value(0) + " " + message.value(1));
  }
  std::vector<std::string> take() { return std::exchange(lines, {}); }

  std::vector<std::string> lines;
};
REGISTER(Chronicle)

using Lines = std::vector<std::string>;

class QuestsTest : public QuestTest {
 protected:
  Chronicle& chronicle = createObject("Chronicle").add<Chronicle>();
};

TEST_F(QuestsTest, AQuestRunsFromItsFirstNodeToItsReward) {
  Quest* quest = startQuest("Bamboo", R"(
    "counters": [ { "name": "Bamboo", "max": 10,
                    "messages": [ { "message": "GetResourceID", "parameter": "45", "change": "addValue" } ] } ],
    "actions": { "successful": [ { "Message": { "message": "Said:reward" } } ] },
    "nodes": [
      { "id": "Location", "conditions": [ { "Message": { "message": "LocationManagerLoaded", "parameter": "Cave1" } } ] },
      { "id": "Cut", "conditions": [ { "Counter": { "counter": "Bamboo" } } ] },
      { "id": "Success", "ends": "successful" }
    ])");
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo  Active", "Bamboo Location Active"}));

  sendComposite(nullptr, "LocationManagerLoaded:Cave2");
  EXPECT_EQ(chronicle.take(), Lines());
  sendComposite(nullptr, "LocationManagerLoaded:Cave1");
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Location True", "Bamboo Cut Active"}));

  send(nullptr, "GetResourceID", "44", 3);
  send(nullptr, "GetResourceID", "45", 3);
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Bamboo 3"}));
  send(nullptr, "GetResourceID", "45", 12);
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Bamboo 10", "Bamboo Cut True", "Bamboo Success Active",
                                     "Bamboo Success True", "reward", "Bamboo  Successful"}));
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

}  // namespace
