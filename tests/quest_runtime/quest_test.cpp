/*
 * Runs small quests through their life in the journal: nodes that wait for messages, counters,
 * timers, code or other quests, and what follows when they hold. A test starts a quest from text,
 * sends messages or sets states, and then compares states or the lines that the chronicle has
 * collected. The order of those lines matters, since a single message can carry a quest through
 * several nodes before send() returns. take() empties the chronicle, so each comparison sees what
 * came since the last one.
 */
#include "tests/quest_runtime/quest_test.h"

namespace {

using namespace QuestRuntime;

// Every change of state and counter that the quests report, as "id node state".
class Chronicle : public Component, public MessageListener {
 public:
  void onCreate() override {
    // "Said" is the tests' own message, with which the actions of a quest leave a line among the
    // reports.
    for (const char* message : {kStateChanged, kCounterChanged, "Said"}) listen(this, message);
  }
  void OnMessage(const Message& message) override {
    // A report about the quest itself has an empty node, hence the two spaces in "Bamboo  Active".
    // For a counter the two values are its name and its new value, as in "Bamboo Bamboo 3".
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
  // Made before the body of a test runs, so it hears the first change of a quest that the test
  // starts.
  Chronicle& chronicle = createObject("Chronicle").add<Chronicle>();
};

// A node without "next" leads to the one written after it, so these three form a chain. A Counter
// condition without "value" waits for the counter's max, here 10.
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
  // "Cave2" is the right message with the wrong parameter, so nothing changes and nothing is
  // reported.
  EXPECT_EQ(chronicle.take(), Lines());
  sendComposite(nullptr, "LocationManagerLoaded:Cave1");
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Location True", "Bamboo Cut Active"}));

  send(nullptr, "GetResourceID", "44", 3);
  send(nullptr, "GetResourceID", "45", 3);
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Bamboo 3"}));
  // 3 and 12 would be 15, but the counter stops at its max of 10. That fulfils "Cut", and
  // "Success" has no conditions, so it holds as soon as it is active and ends the quest. The
  // quest's action runs before its new state is reported, which puts "reward" ahead of the last
  // line.
  send(nullptr, "GetResourceID", "45", 12);
  EXPECT_EQ(chronicle.take(), (Lines{"Bamboo Bamboo 10", "Bamboo Cut True", "Bamboo Success Active",
                                     "Bamboo Success True", "reward", "Bamboo  Successful"}));
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

// Both quests have the same node with two conditions; they differ in "when" and in how they end,
// so the states tell which one was fulfilled.
TEST_F(QuestsTest, ANodeWaitsForAllOrAnyOfItsConditions) {
  const std::string conditions = R"("conditions": [
    { "Message": { "message": "Heard" } }, { "Counter": { "counter": "Count", "value": 2 } } ])";
  const std::string counters = R"("counters": [ { "name": "Count", "max": 5 } ], )";
  Quest* all =
      startQuest("All", counters + R"("nodes": [ { "id": "Step", "ends": "successful", )" + conditions + "} ]");
  Quest* any = startQuest(
      "Any", counters + R"("nodes": [ { "id": "Step", "ends": "failed", "when": "any", )" + conditions + "} ]");

  all->counter("Count")->setValue(2);
  EXPECT_EQ(all->node("Step")->metConditions(), 1);
  all->counter("Count")->setValue(1);  // a counter that falls again is no longer there
  EXPECT_EQ(all->node("Step")->metConditions(), 0);
  // Reaches both quests. One condition is enough for "Any"; "All" has its message now, but its
  // counter has fallen back to 1.
  send(nullptr, "Heard");
  EXPECT_EQ(any->state(), QuestState::Failed);
  EXPECT_EQ(all->state(), QuestState::Active);
  // Raises the counter from 1 to 2. The message heard earlier still counts, so both conditions are
  // met now.
  send(nullptr, "Increment Quest Counter", "Count", 1);
  EXPECT_EQ(all->state(), QuestState::Successful);
}

// "A" and "A2" wait for the same message. The first "Go" fulfils "A" and makes "A2" active, but
// doesn't reach "A2" as well; otherwise one message would run through the whole road.
TEST_F(QuestsTest, TwoRoadsMeetAndEachNodeHearsOnlyTheNextMessage) {
  Quest* quest = startQuest("Roads", R"("start": ["A", "B"], "nodes": [
    { "id": "A", "conditions": [ { "Message": { "message": "Go" } } ], "next": ["A2"] },
    { "id": "A2", "conditions": [ { "Message": { "message": "Go" } } ], "next": ["Joint"] },
    { "id": "B", "conditions": [ { "Message": { "message": "Come" } } ], "next": ["Joint"] },
    { "id": "Joint", "ends": "successful", "conditions": [
      { "NodeState": { "node": "A2" } }, { "NodeState": { "node": "B" } } ] } ])");
  send(nullptr, "Go");
  EXPECT_EQ(quest->node("A2")->state(), NodeState::Active);
  send(nullptr, "Go");
  // "Joint" becomes active with the first road that arrives. Its two NodeState conditions make it
  // wait for the other; without a "state" they ask for True.
  EXPECT_EQ(quest->node("Joint")->state(), NodeState::Active);
  send(nullptr, "Come");
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

// An empty "next" makes "One" a dead end: it can hold without ending the quest, and the quest goes
// on with "Two".
TEST_F(QuestsTest, AnEndStopsWhatWasWaitingWithoutAWord) {
  Quest* quest = startQuest("Ending", R"("start": ["One", "Two"], "mayAbandon": true,
    "actions": { "abandoned": [ { "Message": { "message": "Said:gone" } } ] },
    "nodes": [
      { "id": "One", "next": [], "conditions": [ { "Message": { "message": "Go" } } ] },
      { "id": "Two", "next": ["Three"], "conditions": [ { "Manual": {} } ] },
      { "id": "Three", "ends": "successful" } ])");
  send(nullptr, "Go");
  // Throws away the reports up to here, so that the next comparison shows just what abandoning
  // adds.
  chronicle.take();
  journal().abandon(quest);
  // "Two" falls back to Inactive without a report of its own. "One" had already held and stays
  // True.
  EXPECT_EQ(chronicle.take(), (Lines{"gone", "Ending  Abandoned"}));
  EXPECT_EQ(quest->node("One")->state(), NodeState::True);
  EXPECT_EQ(quest->node("Two")->state(), NodeState::Inactive);

  // Code may still set a node, but nothing follows from it.
  quest->node("Two")->setState(NodeState::True);
  EXPECT_EQ(chronicle.take(), (Lines{"Ending Two True"}));
  EXPECT_EQ(quest->node("Three")->state(), NodeState::Inactive);
}

// "First" and "Signal" both have no conditions. "First" holds at once because of that, while
// "byCode" keeps "Signal" active until setState() is called.
TEST_F(QuestsTest, ANodeOfTheCodesOwnWaitsForTheCode) {
  Quest* quest = startQuest("Scene", R"("nodes": [
    { "id": "First", "next": ["Signal"] },
    { "id": "Signal", "byCode": true, "next": ["Success"] },
    { "id": "Success", "ends": "successful" } ])");
  EXPECT_EQ(quest->node("Signal")->state(), NodeState::Active);
  quest->node("Signal")->setState(NodeState::True);
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

TEST_F(QuestsTest, DisablingAQuestOnlyHoldsItUp) {
  Quest* quest = startQuest("Held", R"("nodes": [
    { "id": "Step", "ends": "successful",
      "conditions": [ { "Message": { "message": "One" } }, { "Message": { "message": "Two" } } ] } ])");
  send(nullptr, "One");
  quest->setState(QuestState::Disabled);
  // Lost, as a disabled quest doesn't listen, and it isn't made up for later. The "One" from
  // before stays met, so a single "Two" completes the node after the quest is active again.
  send(nullptr, "Two");
  quest->setState(QuestState::Active);
  EXPECT_EQ(quest->state(), QuestState::Active);
  send(nullptr, "Two");
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

// After it has held, the node goes back to Active without a report, so both rounds give the same
// two lines. The node's action comes before the report of its state.
TEST_F(QuestsTest, ARepeatedNodeAnswersEveryTime) {
  Quest* quest = startQuest("Guard", R"("nodes": [
    { "id": "Place", "repeat": true, "next": [], "conditions": [ { "Message": { "message": "Loaded" } } ],
      "actions": { "true": [ { "Message": { "message": "Said", "parameter": "placed" } } ] } } ])");
  chronicle.take();
  send(nullptr, "Loaded");
  EXPECT_EQ(chronicle.take(), (Lines{"placed", "Guard Place True"}));
  EXPECT_EQ(quest->node("Place")->state(), NodeState::Active);
  send(nullptr, "Loaded");
  EXPECT_EQ(chronicle.take(), (Lines{"placed", "Guard Place True"}));
}

TEST_F(QuestsTest, ARestartBeginsWithTheFirstNodesAndValues) {
  const std::string text = R"("counters": [ { "name": "Count", "value": 1, "max": 5 } ], "nodes": [
    { "id": "First", "conditions": [ { "Message": { "message": "Go" } } ] },
    { "id": "Second", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])";
  Quest* quest = startQuest("Again", text);
  // Restarts once from the middle and once from a finished quest; the outcome has to be the same.
  for (const QuestState state : {QuestState::Active, QuestState::Successful}) {
    send(nullptr, "Go");
    quest->counter("Count")->setValue(4);
    quest->setState(state);
    // The restart is asked for with the quest from the library, and the copy in the journal is
    // reset in place. Pointers to it stay good, and no second copy joins it.
    EXPECT_EQ(journal().restart(findQuest("Again")), quest);
    EXPECT_EQ(quest->state(), QuestState::Active);
    EXPECT_EQ(quest->node("First")->state(), NodeState::Active);
    EXPECT_EQ(quest->node("Second")->state(), NodeState::Inactive);
    EXPECT_EQ(quest->counter("Count")->value(), 1);
  }
  EXPECT_EQ(journal().quests().size(), 1u);
}

// Takes its own quest out of the journal.
class LeaveQuestAction : public Action {
 public:
  // Removes the quest while one of its own nodes is still changing, so the code that called this
  // action still has to finish its work with that quest.
  void run(Quest& quest) override { quest.journal()->remove(&quest); }
};
REGISTER(LeaveQuestAction)

TEST_F(QuestsTest, AQuestMayLeaveInTheMiddleOfItsOwnChange) {
  // A Ref and not a plain pointer, because it can be asked after the quest is gone.
  const Ref<Quest> quest = startQuest("Leaving", R"("nodes": [
    { "id": "Step", "conditions": [ { "Message": { "message": "Go" } } ],
      "actions": { "true": [ { "LeaveQuestAction": {} }, { "Message": { "message": "Said:still here" } } ] } },
    { "id": "Next", "ends": "successful" } ])");
  chronicle.take();
  send(nullptr, "Go");
  // The action after the removal still runs and the step is still reported, but "Next" doesn't
  // become active.
  EXPECT_EQ(chronicle.take(), (Lines{"still here", "Leaving Step True"}));
  EXPECT_FALSE(quest);
  EXPECT_TRUE(journal().quests().empty());
  // A quest that was removed leaves its id behind in the journal.
  EXPECT_EQ(journal().deletedIds(), (Lines{"Leaving"}));
}

TEST_F(QuestsTest, OfSeveralOfOneNameTheRunningOneIsMeant) {
  const std::string waits =
      R"("nodes": [ { "id": "Wait", "next": [], "conditions": [ { "Message": { "message": "Heard" } } ] } ])";
  Quest* done = startQuest("Errand", waits);
  // A finished quest stays in the journal, so the next copy is a second one of the same name.
  done->setState(QuestState::Successful);
  EXPECT_EQ(journal().quest("Errand"), startQuest("Errand", waits));
  // By name the running copy is meant, so the finished one is left over.
  journal().remove("Errand");
  EXPECT_EQ(journal().quests(), std::vector{done});
}

TEST_F(QuestsTest, AQuestThatRunsInCirclesStops) {
  // "Pong" has no conditions and holds as soon as it is active. Its own action sets it back and
  // makes it active again, which starts the next round without any message from outside.
  Quest* quest = startQuest("Circle", R"("nodes": [
    { "id": "Ping", "conditions": [ { "Message": { "message": "Go" } } ], "next": ["Pong"] },
    { "id": "Pong", "next": [],
      "actions": { "true": [ { "NodeState": { "node": "Pong", "state": "Inactive" } },
                             { "NodeState": { "node": "Pong", "state": "Active" } } ] } } ])");
  send(nullptr, "Go");
  // Shows that the quest did go round many times before it was stopped; where exactly the limit
  // cuts in is left open.
  EXPECT_GT(chronicle.take().size(), 90u);
  // The next message finds it working again.
  quest->node("Ping")->setState(NodeState::Inactive);
  EXPECT_EQ(chronicle.take(), (Lines{"Circle Ping Inactive"}));
}

TEST_F(QuestsTest, ATimerCountsSecondsOfGameTime) {
  Quest* quest = startQuest("Fuse", R"("counters": [ { "name": "Left", "value": 3, "max": 3 } ],
    "nodes": [ { "id": "Burn", "ends": "failed", "conditions": [ { "Timer": { "counter": "Left" } } ] } ])");
  advance(1.5);
  // One full second is gone from the 3; the half second after it doesn't show in the counter.
  EXPECT_EQ(quest->counter("Left")->value(), 2);
  quest->setState(QuestState::Disabled);
  // The five seconds while disabled don't count.
  advance(5);
  EXPECT_EQ(quest->counter("Left")->value(), 2);
  quest->setState(QuestState::Active);
  // The half second from before the pause is lost. The 2 that are left take two full seconds from
  // here: 1.9 is too little, and another 0.2 is enough.
  advance(1.9);
  EXPECT_EQ(quest->state(), QuestState::Active);
  advance(0.2);
  EXPECT_EQ(quest->state(), QuestState::Failed);
}

TEST_F(QuestsTest, OneQuestCanWaitForAnother) {
  // Written ahead, as "Second" names this quest before a copy of it is started.
  write("First", R"("nodes": [ { "id": "Step", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])");
  // Without a "state" the condition waits for success. "None" is fulfilled when "First" becomes
  // active, which may happen long after "Second" has begun to wait.
  Quest* second = startQuest("Second", R"("nodes": [
    { "id": "None", "conditions": [ { "QuestState": { "quest": "First", "state": "Active" } } ] },
    { "id": "Done", "conditions": [ { "QuestState": { "quest": "First" } } ], "ends": "successful" } ])");
  Quest* first = startQuest("First");
  EXPECT_EQ(second->node("Done")->state(), NodeState::Active);
  first->node("Step")->setState(NodeState::True);
  EXPECT_EQ(second->state(), QuestState::Successful);
}

TEST_F(QuestsTest, AQuestCanEndAnotherAndItself) {
  Quest* rival = startQuest("Rival", R"("nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }])");
  // "Nobody" isn't in the journal; that action has no effect and doesn't stop the ones after it.
  // An action without "quest" means the quest it belongs to.
  Quest* quest =
      startQuest("Race", R"("nodes": [{ "id": "Won", "next": [], "conditions": [{ "Message": { "message": "Won" } }],
    "actions": { "true": [{ "QuestState": { "quest": "Rival", "state": "Failed" } }, { "QuestState": { "quest": "Nobody", "state": "Failed" } },
      { "QuestState": { "state": "Successful" } }] } }])");
  QuestRuntime::send(nullptr, "Won");
  EXPECT_EQ(rival->state(), QuestState::Failed);
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

// The body texts that the quest shows in this category, with their placeholders filled, in the
// order of its contents. Icons and other kinds of content are left out.
std::vector<std::string> textsOf(const Quest& quest, Category category) {
  std::vector<std::string> all;
  for (const auto& content : quest.contents(category)) {
    if (const auto* body = content.as<BodyContent>()) all.push_back(body->text.filled(quest));
  }
  return all;
}

// A tag may be written with or without braces: "{item}" and "location" are both filled in. A
// single "{" and a placeholder that nothing answers, such as {max.None}, stay as they are.
TEST_F(QuestsTest, TextsSayWhatTheQuestKnowsAndCopiesKeepTheirOwn) {
  Quest* quest = startQuest("Fetch", R"(
    "tags": { "{item}": "rope", "location": "Cave1" }, "counters": [ { "name": "Made", "max": 3 } ],
    "texts": { "active": { "hud": [ "Bring {item}{ to {location}" ], "journal": [ { "Icon": { "picture": "Map" } } ] } },
    "nodes": [
      { "id": "One", "texts": { "true": { "hud": [ "It began" ] } } },
      { "id": "Two", "ends": "successful", "conditions": [ { "Manual": {} } ],
        "texts": { "active": { "hud": [ { "Body": { "name": "<Smith>", "text": "{counter.Made}/{max.Made} {max.None}" } } ] } } } ])");
  // The quest's own text comes first, then those of the nodes in their present states: "One" has
  // held and shows its "true" text, "Two" is still active.
  EXPECT_EQ(textsOf(*quest, Category::Hud), (Lines{"Bring rope{ to {location}", "It began", "0/3 {max.None}"}));

  // Changes the contents of this copy alone. The copy started below from the same file has to show
  // the old icon, text and tag.
  first<IconContent>(quest->contents(QuestState::Active, Category::Journal))->picture = "Note";
  quest->setTag("{item}", "nails");
  first<BodyContent>(quest->contents(QuestState::Active, Category::Hud))->text = Text("Now {item}");
  EXPECT_EQ(textsOf(*quest, Category::Hud).front(), "Now nails");
  Quest* other = startQuest("Fetch");
  EXPECT_EQ(textsOf(*other, Category::Hud).front(), "Bring rope{ to {location}");
  EXPECT_EQ(first<IconContent>(other->contents(Category::Journal))->picture, "Map");
}

// "Gather" holds at 5 logs. With "lapses" it is undone when the counter falls, and its text comes
// back in place of the one for "Bring".
TEST_F(QuestsTest, AStepThatLapsesIsTheNextOneAgainUntilItHolds) {
  const std::string text = R"("counters": [ { "name": "Logs", "max": 5 } ], "nodes": [
    { "id": "Gather", "lapses": true, "conditions": [ { "Counter": { "counter": "Logs" } } ], "texts": { "active": { "hud": [ "Gather" ] } } },
    { "id": "Bring", "ends": "successful", "conditions": [ { "Manual": {} } ], "texts": { "active": { "hud": [ "Bring" ] } } } ])";
  Quest* quest = startQuest("Logs", text);
  for (const int logs : {5, 4, 5, 0}) {
    quest->counter("Logs")->setValue(logs);
    EXPECT_EQ(textsOf(*quest, Category::Hud), Lines{logs == 5 ? "Bring" : "Gather"});
    // "Bring" stays active the whole time, also while "Gather" is open again; just its text is
    // held back.
    EXPECT_EQ(quest->node("Bring")->state(), NodeState::Active);
  }
}

}  // namespace
