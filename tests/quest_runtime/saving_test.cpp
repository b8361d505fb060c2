/*
 * Checks what of a quest survives a save and a return to the game, also when the content has
 * changed in between. A drawer in memory stands in for the stored settings and belongs to the
 * fixture, so its texts outlive restart(). A typical test starts a quest, saves slot 1, alters the
 * saved text or the quest file, and calls restartGame() to see what the new journal holds.
 * Pointers to quests from before that call must not be used afterwards; the tests ask the journal
 * again.
 */
#include "engine/text/strings.h"
#include "quest_runtime/save_slots.h"
#include "quest_runtime/settled.h"
#include "tests/heard_messages.h"
#include "tests/quest_runtime/quest_test.h"

namespace {

using namespace QuestRuntime;

// Keeps texts as the game's settings do, beyond the end of a run.
class Drawer : public SlotStorage {
 public:
  bool has(int slot) const override { return texts.contains(slot); }
  std::string read(int slot) const override { return texts.at(slot); }
  void write(int slot, const std::string& text) override { texts[slot] = text; }
  void remove(int slot) override { texts.erase(slot); }
  void keepAside(int, const std::string& text) override { aside = text; }

  std::map<int, std::string> texts;
  // The last text that was put aside; a new one takes its place.
  std::string aside;
};

class SavingTest : public QuestTest {
 protected:
  // Starts over once, so that the drawer is the storage before a test begins.
  SavingTest() { restartGame(); }

  // The player quits and comes back; files that changed meanwhile are an update.
  void restartGame() {
    restart();
    // The storage has to be in place before the new journal is made, since the tests expect the
    // saved quests there right after this.
    SaveSlots::current().setStorage(drawer);
    newJournal();
  }
  void saveAndRestart() {
    SaveSlots::current().save(1);
    restartGame();
  }
  // Changes the record of the player's journal in the saved text.
  void change(const std::string& what, const std::string& by) {
    std::string& text = drawer->texts.at(1);
    // Without this check a test could pass with a save that was never altered. A failure leaves
    // just this method; the test itself goes on and is marked as failed.
    ASSERT_NE(text.find(what), text.npos) << text;
    text = replaced(text, what, by);
  }

  std::shared_ptr<Drawer> drawer = std::make_shared<Drawer>();
};

// Has no outer braces, like the texts for write(), so that a test can put further fields before or
// after it.
constexpr const char* kTwoSteps = R"("counters": [ { "name": "Count", "max": 9 } ], "nodes": [
  { "id": "First", "conditions": [ { "Message": { "message": "One" } }, { "Message": { "message": "Two" } } ] },
  { "id": "Second", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])";

TEST_F(SavingTest, AQuestGoesOnWhereItStood) {
  Quest* quest = startQuest("Steps", kTwoSteps);
  quest->setTag("place", "Cave");
  quest->counter("Count")->setValue(4);
  send(nullptr, "One");
  // This copy starts after "One" was sent and so hasn't heard it. The two copies differ in their
  // conditions as well as in their counters.
  startQuest("Steps")->counter("Count")->setValue(7);
  saveAndRestart();

  const auto quests = journal().quests();
  ASSERT_EQ(quests.size(), 2u);
  EXPECT_EQ(quests[0]->counter("Count")->value(), 4);
  EXPECT_EQ(quests[1]->counter("Count")->value(), 7);
  EXPECT_EQ(quests[0]->tag("place"), "Cave");
  // Completes the first copy, whose "One" was saved as met. The second now has "Two" but still
  // lacks "One".
  send(nullptr, "Two");
  EXPECT_EQ(quests[0]->node("Second")->state(), NodeState::Active);
  EXPECT_EQ(quests[1]->node("First")->state(), NodeState::Active);
}

TEST_F(SavingTest, ASlotCanBeLoadedInTheMiddleOfTheGame) {
  const Ref<Quest> quest = startQuest("Steps", kTwoSteps);
  SaveSlots::current().save(1);
  send(nullptr, "One");
  send(nullptr, "Two");
  journal().add(quest);
  SaveSlots::current().load(1);
  // Loading replaces what the journal held, so the old quest object is gone and its Ref is empty.
  EXPECT_FALSE(quest);
  ASSERT_EQ(journal().quests().size(), 1u);
  EXPECT_EQ(journal().quest("Steps")->node("First")->state(), NodeState::Active);
  // Both messages are needed again, because neither had been heard when the slot was saved.
  send(nullptr, "One");
  send(nullptr, "Two");
  EXPECT_EQ(journal().quest("Steps")->node("Second")->state(), NodeState::Active);
}

TEST_F(SavingTest, AGeneratedQuestIsSavedWhole) {
  Quest* quest = startQuest("Steps", R"("title": { "term": "T", "text": "Own {x}" }, "labels": ["Event"],
    "counters": [ { "name": "Count", "value": 1, "max": 9, "messages": [ { "message": "Cut", "change": "addValue" } ] } ],
    "texts": { "active": { "journal": [ { "Heading": "H" }, "B", { "Button": { "caption": "Yes", "actions": [
      { "Message": { "message": "Answer:YES:1" } } ] } } ] } },
    "nodes": [
      { "id": "First", "conditions": [ { "Message": { "message": "Go", "value": 3 } } ] },
      { "id": "Second", "ends": "successful", "conditions": [ { "Counter": { "counter": "Count", "value": "{n}" } } ] } ])");
  // Cuts the tie to the file. The save can't refer to the content any more and has to hold titles,
  // texts, buttons and nodes itself.
  quest->clearAsset();
  quest->title.term = "Changed";
  quest->setTag("{n}", "5");
  const std::string before = journal().record();
  saveAndRestart();

  // Comparing the whole records catches any part that is written but not read back.
  EXPECT_EQ(journal().record(), before);
  quest = journal().quest("Steps");
  EXPECT_EQ(quest->asset(), nullptr);
  EXPECT_EQ(quest->title.term, "Changed");
  // The condition asks for the number 3, and the text "3" fulfils it.
  send(nullptr, "Go", "", "3");
  // 1 and 4 make 5, which is what the counter condition reads from the tag {n}. So the tag has to
  // be back as well.
  send(nullptr, "Cut", "", 4);
  EXPECT_EQ(quest->state(), QuestState::Successful);
  EXPECT_TRUE(first<ButtonContent>(quest->contents(QuestState::Active, Category::Journal))->actions.size() == 1);
}

TEST_F(SavingTest, QuestsHearInTheOrderOfTheJournalGeneratedOnesFirstAlsoBeforeARestart) {
  for (const std::string id : {"Early", "Late", "Generated"}) {
    startQuest(id, R"("nodes": [ { "id": "Sleep", "conditions": [ { "Manual": {} } ] },
      { "id": "Answer", "repeat": true, "next": [], "conditions": [ { "Message": { "message": "Call" } } ],
        "actions": { "true": [ { "Message": { "message": "Here:)" +
                       id + R"(" } } ] } } ])");
  }
  journal().quest("Generated")->clearAsset();
  // The nodes that answer become active in the order Late, Generated, Early. The answers have to
  // come in another order, so they can't simply follow from when each node began to listen.
  for (const char* id : {"Late", "Generated", "Early"}) journal().quest(id)->node("Sleep")->setState(NodeState::True);
  // The first round asks the running game, the second the one that was loaded; both have to give
  // the same order.
  for (const char* when : {"before", "after"}) {
    HeardMessages answers("Here");
    send(nullptr, "Call");
    EXPECT_EQ(answers.all, (std::vector<std::string>{"Generated", "Early", "Late"})) << when;
    saveAndRestart();
  }
}

// An entry reads id, state, version. A running quest is dropped if the content has a higher
// version than the save: 1 against 2 goes, 3 against 2 stays. A finished one stays either way. An
// entry with just the id counts as version 1, and the state is then still known, as the Failed
// case shows.
TEST_F(SavingTest, ContentVersionsDecideWhatComesBack) {
  const struct {
    QuestState reached;
    std::string entry;  // what the save says of it
    int version;        // of the content by now
    bool comesBack;
  } cases[] = {{QuestState::Active, "Steps;Active;1", 1, true},
               {QuestState::Active, "Steps;Active;1", 2, false},
               {QuestState::Successful, "Steps;Successful;1", 2, true},
               {QuestState::Active, "Steps;Active;3", 2, true},
               {QuestState::Active, "Steps", 1, true},
               {QuestState::Active, "Steps", 2, false},
               {QuestState::Failed, "Steps", 2, true},
               {QuestState::Active, "", 1, false}};
  for (const auto& expected : cases) {
    drawer->texts.clear();
    write("Steps", kTwoSteps);
    restartGame();
    startQuest("Steps")->setState(expected.reached);
    SaveSlots::current().save(1);
    // A quest file without a "version" is saved as version 1, so this is the entry to look for.
    change("Steps;" + textOf(expected.reached) + ";1", expected.entry);
    write("Steps", std::string(kTwoSteps) + ", \"version\": " + std::to_string(expected.version));
    restartGame();
    const Quest* quest = journal().quest("Steps");
    ASSERT_EQ(quest != nullptr, expected.comesBack) << expected.entry << " " << expected.version;
    EXPECT_TRUE(!quest || quest->state() == expected.reached);
    // Being dropped because of its version doesn't mark a quest as deleted.
    EXPECT_TRUE(journal().deletedIds().empty());
  }
}

TEST_F(SavingTest, ALostNodeBeginsTheQuestAgain) {
  Quest* quest = startQuest("Steps", kTwoSteps);
  quest->counter("Count")->setValue(4);
  quest->node("First")->setState(NodeState::True);
  SaveSlots::current().save(1);
  // The saved quest stood at "Second", which the update no longer has. The nodes begin again from
  // "First", while the counter keeps its 4.
  write("Steps", replaced(kTwoSteps, "Second", "Other"));
  restartGame();
  quest = journal().quest("Steps");
  EXPECT_EQ(quest->node("First")->state(), NodeState::Active);
  EXPECT_EQ(quest->counter("Count")->value(), 4);
}

TEST_F(SavingTest, StepsOfAnUpdateThatLapseAreWatchedInARunningQuest) {
  startQuest("Steps", kTwoSteps)->node("First")->setState(NodeState::True);
  SaveSlots::current().save(1);
  // Continues right after an id, whose closing quote it brings along. The condition waits for the
  // counter's max of 9, and the counter is at 0, so neither new step holds.
  const std::string lapses = R"(", "lapses": true, "conditions": [ { "Counter": { "counter": "Count" } } ] }, )";
  const std::string added = R"({ "id": "Between)" + lapses + R"({ "id": "Beside)" + lapses;
  // "Between" lies behind the point that the quest has reached, and "Beside" is a new start next
  // to "First". Both become active all the same, and "Second" stays active too.
  write("Steps", R"("start": [ "First", "Beside" ], )" +
                     replaced(kTwoSteps, R"({ "id": "Second")", added + R"({ "id": "Second")"));
  restartGame();
  for (const char* step : {"Between", "Beside", "Second"})
    EXPECT_EQ(journal().quest("Steps")->node(step)->state(), NodeState::Active) << step;
}

TEST_F(SavingTest, AnUnknownQuestWaitsForItsFileToComeBack) {
  startQuest("Steps", kTwoSteps)->counter("Count")->setValue(4);
  startQuest("Other", kTwoSteps);
  SaveSlots::current().save(1);
  // Makes the save name a quest that has no file.
  change("Steps;", "Gone;");
  restartGame();
  EXPECT_EQ(journal().quests().size(), 1u);
  // The entry that nobody could read as a quest has to go into this save too, or the 4 would be
  // lost here.
  SaveSlots::current().save(1);
  change("Gone;", "Steps;");
  restartGame();
  EXPECT_EQ(journal().quest("Steps")->counter("Count")->value(), 4);
}

TEST_F(SavingTest, UnreadableTextsAreKeptAside) {
  startQuest("Steps", kTwoSteps);
  SaveSlots::current().save(1);
  const std::string good = drawer->texts[1];
  // One text is cut off after 40 characters. The other has a wrong bracket inside the journal's
  // record, which is a text within the saved text, hence the escaped quotes.
  for (const std::string& torn : {good.substr(0, 40), replaced(good, "staticQuestIds\\\":[", "staticQuestIds\\\":{")}) {
    drawer->texts[1] = torn;
    restartGame();
    EXPECT_EQ(drawer->aside, torn);
    EXPECT_TRUE(journal().quests().empty());
  }
}

TEST_F(SavingTest, UnreadableProgressOfOneQuestIsKeptAside) {
  startQuest("Steps", kTwoSteps);
  SaveSlots::current().save(1);
  drawer->texts[1] = replaced(drawer->texts[1], "[\\\"{", "[\\\"?");
  restartGame();
  // The whole text of the slot is put aside, though just the progress of one quest is broken.
  EXPECT_EQ(drawer->aside, drawer->texts[1]);
}

TEST_F(SavingTest, ATagOfAnUpdateReachesARunningQuest) {
  // The copy's own value differs from the file's. It has to outlast the update, while the new tag
  // {where} is taken from the file.
  startQuest("Steps", std::string(R"("tags": { "{who}": "Johnny" },)") + kTwoSteps)->tags["{who}"] = "Jill";
  SaveSlots::current().save(1);
  write("Steps", std::string(R"("tags": { "{who}": "Johnny", "{where}": "Cove" },)") + kTwoSteps);
  restartGame();
  EXPECT_EQ(filled("{who} {where}", *journal().quest("Steps")), "Jill Cove");
}

TEST_F(SavingTest, DeletedQuestsStayAwayAndInitialOnesComeOnce) {
  write("Steps", kTwoSteps);
  // Does what restartGame() does, but with a journal that has initial quests.
  const auto begin = [&] {
    restart();
    SaveSlots::current().setStorage(drawer);
    Object& object = createObject("Journal");
    // Inactive while it is put together, so that the initial quests are set before the journal
    // starts working.
    object.setActive(false);
    object.add<Journal>().initialQuests = {findQuest("Steps")};
    object.setActive(true);
    journal().listen();
  };
  begin();
  EXPECT_EQ(journal().quest("Steps")->state(), QuestState::Active);
  SaveSlots::current().save(1);
  begin();
  // The quest is in the save and among the initial ones, and still comes once.
  EXPECT_EQ(journal().quests().size(), 1u);
  journal().remove("Steps");
  SaveSlots::current().save(1);
  // The deletion was saved, so the initial quest isn't added again.
  begin();
  EXPECT_TRUE(journal().quests().empty());
  // Adding it outright is still possible and takes its id off the deleted ones.
  EXPECT_TRUE(journal().add(findQuest("Steps")));
  EXPECT_TRUE(journal().deletedIds().empty());
}

// Saves in the middle of things.
class SaveQuestAction : public Action {
 public:
  // Asks for the save from inside a node's change, before the following node is active.
  void run(Quest&) override { SaveSlots::current().save(1); }
};
REGISTER(SaveQuestAction)

TEST_F(SavingTest, ASaveWaitsUntilTheRunningChangeIsComplete) {
  startQuest("Steps", R"("nodes": [
    { "id": "First", "conditions": [ { "Message": { "message": "Go" } } ], "actions": { "true": [ { "SaveQuestAction": {} } ] } },
    { "id": "Second", "ends": "successful", "conditions": [ { "Manual": {} } ] } ])");
  send(nullptr, "Go");
  restartGame();
  // A save written at the moment of the action would lack the step to "Second". The loaded quest
  // has both halves of the change, so the save was put off until it was complete.
  EXPECT_EQ(journal().quest("Steps")->node("First")->state(), NodeState::True);
  EXPECT_EQ(journal().quest("Steps")->node("Second")->state(), NodeState::Active);
}

}  // namespace
