/*
 * Checks what loading makes of quest files: a faulty one yields no quest but a fault with path and
 * line, and a sound one can be found by id, by name and through its database. The tests write
 * small files, load them and then take the collected faults out of contentFaults(), which is
 * shared, so that the faults of one step don't show up in the next. The last test turns to the
 * quests of the game itself.
 */
#include "quest_runtime/quest_file.h"

#include "tests/quest_runtime/quest_test.h"

namespace {

using namespace QuestRuntime;

class QuestFileTest : public QuestTest {
 protected:
  // The faults of a file that holds just this, without the path.
  std::vector<std::string> faultsOf(const std::string& text) {
    // A new name for each text, "Odd1", "Odd2" and so on, so that no case meets the file of an
    // earlier one.
    const std::string name = "Odd" + std::to_string(++count_);
    write(name, text);
    EXPECT_FALSE(loadAsset<Quest>("quests/" + name)) << text;
    // Takes the faults and leaves the list empty for the next text.
    std::vector<std::string> faults = std::exchange(contentFaults(), {});
    // Cuts at the first colon, which ends the path: "quests/Odd1.json:1: a quest needs nodes"
    // becomes "1: a quest needs nodes". A fault without a colon would stay whole.
    for (std::string& fault : faults) fault = fault.substr(fault.find(':') + 1);
    return faults;
  }

 private:
  int count_ = 0;
};

TEST_F(QuestFileTest, AFaultyQuestStaysOutAndItsFileAndLineAreTold) {
  const struct {
    const char* text;
    const char* fault;
  } cases[] = {
      {R"("colour": 3)", "1: QuestRuntime::Quest has no field \"colour\""},
      {R"("id": "a;b", "nodes": [ { "id": "A", "ends": "failed" } ])", "1: an id is needed, without \";\" and \":\""},
      {R"("title": "Empty")", "1: a quest needs nodes"},
      {"\"nodes\": [\n{ \"id\": \"A\" } ]", "2: the last node needs \"next\" or \"ends\""},
      {R"("nodes": [ { "id": "A", "next": ["B"] } ])", "1: there is no node \"B\""},
      {R"("nodes": [ { "id": "A", "next": [], "ends": "failed" } ])", "1: a node has either \"next\" or \"ends\""},
      {R"("nodes": [ { "id": "A", "ends": "abandoned" } ])",
       "1: a node ends its quest as \"successful\" or \"failed\""},
      {R"("nodes": [ { "id": "Success", "next": [] } ])", "1: the node \"Success\" has to end the quest"},
      {R"("nodes": [ { "id": "A", "next": [] }, { "id": "B", "ends": "failed" } ])", "1: nothing leads to \"B\""},
      {R"("nodes": [ { "id": "A" }, { "id": "B", "next": ["A"] } ])", "1: \"A\" comes after itself"},
      {R"("nodes": [ { "id": "A", "ends": "failed", "repeat": true } ])",
       "1: a node that repeats has to wait for a message or a timer, and for all of its conditions"},
      {"\"nodes\": [ { \"id\": \"A\", \"ends\": \"failed\",\n \"conditions\": [ { \"Massage\": {} } ] } ]",
       "2: there is no Condition \"Massage\""},
      {R"("nodes": [ { "id": "A", "ends": "failed", "conditions": [ { "Counter": { "counter": "C" } } ] } ])",
       "1: there is no counter \"C\""},
      {R"("nodes": [ { "id": "A", "ends": "failed", "actions": { "on": [] } } ])", "1: \"on\" is no NodeState"},
      {R"("icon": "Nonsense", "nodes": [ { "id": "A", "ends": "failed" } ])", "1: there is no picture \"Nonsense\""},
      {R"("counters": [ { "name": "C" } ], "nodes": [ { "id": "A", "ends": "failed" } ])",
       "1: a counter needs its \"max\""},
      {R"("counters": [ { "name": "C", "max": 2, "value": 3 } ], "nodes": [ { "id": "A", "ends": "failed" } ])",
       "1: 3 does not lie from 0 to 2"},
  };
  // Compares the whole list, so a second fault that merely follows from the first would fail the
  // case too.
  for (const auto& expected : cases)
    EXPECT_EQ(faultsOf(expected.text), std::vector<std::string>{expected.fault}) << expected.text;
}

// Does nothing when run. It is here for its field, which makes a quest refer to a template.
class BringQuestAction : public Action {
 public:
  void run(Quest&) override {}

  Ref<Object> thing;
  FIELDS(thing)
};
REGISTER(BringQuestAction)

TEST_F(QuestFileTest, AFaultInWhatAQuestNamesLeavesTheQuestAlone) {
  // Gives the text between the outer braces, as write() expects it; questFromText() needs the
  // braces added.
  const auto questThatBrings = [](const std::string& thing) {
    return R"("nodes": [ { "id": "A", "ends": "failed", "actions": { "true": [ { "BringQuestAction": { "thing": ")" +
           thing + "\" } } ] } } ]";
  };
  // Both templates hold a component that doesn't exist. The quest from a file and the one from a
  // text use one each, so two faults show that both references were followed, while both quests
  // still load.
  for (const char* thing : {"Crate", "Sack"})
    content(std::string("templates/") + thing + ".json", R"({ "Nonsense": {} })");
  write("Carrier", questThatBrings("Crate"));
  EXPECT_TRUE(loadAsset<Quest>("quests/Carrier"));
  EXPECT_TRUE(questFromText("{" + questThatBrings("Sack") + "}", "from the journal"));
  EXPECT_EQ(std::exchange(contentFaults(), {}).size(), 2u) << "one in each template";
}

TEST_F(QuestFileTest, DatabasesListQuestsAndNoTwoShareAnId) {
  const std::string nodes = R"("nodes": [ { "id": "A", "ends": "failed" } ])";
  write("Bridge", R"("id": "Main_Bridge", )" + nodes);
  write("Copy", R"("id": "Main_Bridge", )" + nodes);
  // Without an "id" a quest goes by the name of its file.
  write("Roof", nodes);
  content("quests/databases.json", R"({ "Main": ["Roof", "Bridge"], "Events": ["Copy"] })");

  Database* database = findDatabase("Main");
  ASSERT_TRUE(database);
  EXPECT_EQ(database->quests.size(), 2u);
  EXPECT_EQ(database->quest("Main_Bridge"), database->questNamed("Bridge"));
  EXPECT_EQ(findQuest("Main_Bridge")->name(), "Bridge");
  // "Copy" is refused because "Bridge" already has its id, which leaves its database there but
  // empty. The id still leads to "Bridge".
  EXPECT_TRUE(findDatabase("Events")->quests.empty());
  EXPECT_EQ(std::exchange(contentFaults(), {}),
            std::vector<std::string>{"quests/Copy.json:1: Bridge has the id \"Main_Bridge\" too"});
}

TEST_F(QuestFileTest, EveryQuestOfTheGameIsSound) {
  // Looking a quest up by its id has to lead back to the very same object, so two quests that
  // share an id could not both pass.
  for (const Quest* quest : loadAssets<Quest>("quests/")) EXPECT_EQ(findQuest(quest->id), quest) << quest->name();
}

}  // namespace
