/*
 * Plays the alert, journal and dialogue windows through the calls that a player's taps would make,
 * and checks what they show and what they send. A witness, created with the fixture, writes down
 * the messages in the order of their coming, so that whole sequences can be compared. The steps of
 * a test build on one another: queues, quest states and the witness's list carry over from one
 * block to the next within it.
 */
#include "engine/widgets/plain_widgets.h"
#include "quest_runtime/quest_giver.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/journal_window.h"
#include "tests/quest_runtime/quest_test.h"

namespace {

using namespace QuestRuntime;

using Lines = std::vector<std::string>;

// Writes down what the windows tell the game.
class Witness : public Component, public MessageListener {
 public:
  void onCreate() override {
    // Only these texts reach the list, so a message of another kind never disturbs the
    // comparisons.
    for (const char* text : {"Pause Player", "Unpause Player", "HideAlert", "Answer", "Greeted"}) listen(this, text);
  }
  void OnMessage(const Message& message) override {
    // "Answer:NO" in a quest comes here as a text and a parameter, and is kept as "Answer NO".
    heard.push_back(message.parameter.empty() ? message.text : message.text + " " + message.parameter);
  }

  Lines heard;
};
REGISTER(Witness)

class QuestWindowsTest : public QuestTest {
 protected:
  static Contents texts(std::initializer_list<const char*> terms) {
    Contents contents;
    // Unique pointers cannot be copied out of an initializer list, so the terms come as plain
    // strings and are wrapped one by one.
    for (const char* term : terms) contents.emplace_back(std::make_unique<BodyContent>(Text(term)));
    return contents;
  }

  AlertWindow& alerts() { return QuestSettings::current().alerts(); }
  // Made while the fixture is constructed, before the body of a test, so that it hears the very
  // first "Pause Player".
  Witness& witness = createObject("Witness").add<Witness>();
};

TEST_F(QuestWindowsTest, AlertsComeOneAfterAnotherAndGoHalfASecondAfterTheirEnd) {
  showAlert("", texts({"One", "Two"}));
  showAlert("", {});
  // Time all but stands still from here on, yet the waits below stay 0.4 and 0.2 seconds.
  time().setScale(0.01f);
  EXPECT_EQ(alerts().bodyText(), "One");
  EXPECT_EQ(alerts().text->text(), "One");
  alerts().next();
  EXPECT_EQ(alerts().bodyText(), "Two");
  alerts().next();
  // 0.4 seconds are short of the half second and 0.2 more make 0.6, which is past it.
  advance(0.4);
  EXPECT_TRUE(QuestWindow::isAnyVisible());
  advance(0.2);
  // The last "Pause Player" belongs to the second alert, which shows only once the first has gone.
  EXPECT_EQ(witness.heard, (Lines{"Pause Player", "Unpause Player", "HideAlert", "Pause Player"}));

  // One without texts still shows, and a tap ends it.
  EXPECT_TRUE(alerts().isVisible());
  alerts().next();
  advance(0.6);
  EXPECT_FALSE(QuestWindow::isAnyVisible());
}

TEST_F(QuestWindowsTest, AnAlertKeepsItsTextsWhenItsQuestHasGone) {
  startQuest("Thanks", R"("tags": { "{who}": "Johnny" }, "nodes": [ { "id": "Say", "next": [], "actions": { "active": [
    { "Alert": { "contents": [ "Wait" ] } }, { "Alert": { "contents": [ "Thank {who}" ] } } ] } } ])");
  // The second alert is still waiting in line here, so its {who} must be filled in without the
  // help of the journal's quest.
  journal().remove("Thanks");
  alerts().next();
  advance(0.6);
  EXPECT_EQ(alerts().bodyText(), "Thank Johnny");
}

TEST_F(QuestWindowsTest, AQuestionWaitsForItsAnswer) {
  startQuest("Asking", R"("tags": { "{who}": "Johnny" }, "nodes": [ { "id": "Ask", "next": [], "actions": { "active": [
    { "Alert": { "contents": [ "First", "Trust {who}?",
      { "Button": { "caption": "Yes", "actions": [ { "Message": { "message": "Answer:YES" } } ] } },
      { "Button": { "caption": "No", "actions": [ { "Message": { "message": "Answer:NO" } } ] } } ] } } ] } } ])");
  EXPECT_TRUE(alerts().buttons().empty());
  alerts().next();
  EXPECT_EQ(alerts().bodyText(), "Trust Johnny?");
  ASSERT_EQ(alerts().buttons().size(), 2u);
  // A question with buttons is not ended by a tap beside them, even after more than the half
  // second.
  alerts().next();
  advance(0.6);
  EXPECT_TRUE(alerts().isVisible());
  // The buttons stand in the order of the contents, so index 1 is "No".
  alerts().buttonRow->children()[1]->find<Button>()->tap();
  EXPECT_EQ(witness.heard.back(), "Answer NO");
  advance(0.6);
  EXPECT_FALSE(alerts().isVisible());
}

TEST_F(QuestWindowsTest, TheJournalListsQuestsByStateAndGivesThemUp) {
  const std::string rest = R"("mayAbandon": true, "texts": { "active": { "journal": [ "Go on" ] } },
    "nodes": [ { "id": "Step", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])";
  Quest* done = startQuest("Done", R"("title": "Done", )" + rest);
  // Has no title, and is therefore missing from the lists below.
  startQuest("Hidden", rest);
  Quest* open = startQuest("Open", R"("title": "Open", )" + rest);
  // The manual condition is met by hand, and as the node "ends" the quest, this finishes it.
  done->node("Step")->setState(NodeState::True);

  journal().toggleWindow();
  JournalWindow& window = journal().window();
  // The open quest comes first although the finished one was started earlier.
  EXPECT_EQ(window.quests(), (std::vector<Quest*>{open, done}));
  EXPECT_EQ(window.selected(), open);
  EXPECT_EQ(window.detailList->content->object().children().size(), 3u);
  EXPECT_TRUE(window.object().child("Header/DiaryButton")->find<Toggle>());

  window.abandon();
  EXPECT_EQ(open->state(), QuestState::Abandoned);
  frame();
  // Once given up, a quest falls behind the finished one.
  EXPECT_EQ(window.quests(), (std::vector<Quest*>{done, open}));
  EXPECT_FALSE(window.offersAbandon());
  window.hide();
  window.firstQuest = done;
  window.show();
  EXPECT_EQ(window.selected(), done);
}

TEST_F(QuestWindowsTest, AGiverSaysWhatThePlayersProgressCallsFor) {
  // Writes a quest and loads it again. An empty condition leaves the list of conditions empty, so
  // that the quest is on offer from the start.
  const auto quest = [&](const std::string& name, const std::string& condition) {
    write(name, R"("title": ")" + name + R"(", "texts": { "active": { "dialogue": [ "How is )" + name + R"(?" ] } },
      "offer": { "contents": [ "Will you?", "Good." ], "unmet": [ "Later" ], "conditions": [ )" +
                    condition + R"( ] },
      "nodes": [ { "id": "Step", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])");
    return loadAsset<Quest>("quests/" + name);
  };
  auto& giver = createObject("Smith").add<QuestGiver>();
  giver.id = "Smith";
  giver.quests = {quest("First", ""), quest("Second", R"({ "QuestState": { "quest": "First" } })")};
  // No hero is passed to openDialogue below, so the giver has to find this one by its tag.
  createObject("Hero").setTag("Player");

  giver.openDialogue();
  EXPECT_EQ(giver.hero->name(), "Hero");
  EXPECT_EQ(giver.dialogue->bodyText(), "Will you?");
  // Leads from "Will you?" to "Good."; the quest starts only when that last text is tapped away
  // too.
  giver.dialogue->next();
  EXPECT_EQ(journal().quest("First"), nullptr);
  giver.dialogue->next();
  EXPECT_FALSE(giver.dialogue->isVisible());
  Quest* first = journal().quest("First");
  ASSERT_TRUE(first);
  EXPECT_EQ(witness.heard, (Lines{"Pause Player", "Greeted Smith", "Unpause Player"}));

  giver.openDialogue();
  EXPECT_EQ(giver.dialogue->bodyText(), "How is First?");
  giver.dialogue->next();
  // First is under way and Third is on offer, which makes two choices; Second still waits for
  // First and is not among them.
  giver.quests.push_back(quest("Third", ""));
  giver.openDialogue();
  EXPECT_EQ(giver.dialogue->choices().size(), 2u);
  giver.dialogue->choose(1);
  EXPECT_EQ(giver.dialogue->bodyText(), "Will you?");
  giver.dialogue->hide();

  // Without Third, only Second is left to offer once First has ended, so two taps accept it with
  // no choice between.
  giver.quests.pop_back();
  first->node("Step")->setState(NodeState::True);
  giver.openDialogue();
  giver.dialogue->next();
  giver.dialogue->next();
  EXPECT_EQ(journal().quest("Second")->state(), QuestState::Active);
}

}  // namespace
