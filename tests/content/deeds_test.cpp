#include <set>

#include "quest_runtime/conditions.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game_test.h"

namespace {

using QuestRuntime::MessageCondition;
using QuestRuntime::Quest;

// What may end a step of the story and one beside it.
const std::set<std::string> kMeantForBoth{
    "Location:",
    "LocationManagerLoaded:",  // he arrives for all who have sent him there
    "NPC_PLAYER_INTERACTED:",  // and whom he talks to has an answer for each quest
    "KilledAll:Home",          // an order to clear any place is fulfilled at home, too
    "HandedOver:Owen",
    "HandedOver:Rick",  // they ask for more only once the story has got its share
    "ToTheBottom:StartPump",
    "ToTheBottom:Done",  // the ship leaks again only after the story has mended it
};

struct Wait {
  const Quest* quest;
  const MessageCondition* news;

  bool isOfTheStory() const { return std::ranges::count(quest->labels, "Main") > 0; }
  bool isForAFight() const { return news->parameter == "Won"; }
};

bool canEndBoth(const MessageCondition& one, const MessageCondition& other) {
  const auto agree = [](const std::string& a, const std::string& b) { return a.empty() || b.empty() || a == b; };
  return one.message == other.message && agree(one.parameter, other.parameter) && agree(one.from, other.from) &&
         (!one.value || !other.value || one.value->text() == other.value->text());
}

TEST_F(GameTest, NoDeedEndsAStepOfTheStoryAndOneBesideIt) {
  std::vector<Wait> waits;
  for (const auto* database : QuestRuntime::allDatabases()) {
    for (const auto& quest : database->quests) {
      for (const QuestRuntime::Node& node : quest->nodes) {
        for (const auto& condition : node.conditions) {
          if (const auto* news = dynamic_cast<const MessageCondition*>(condition.get()))
            waits.push_back({&*quest, news});
        }
      }
    }
  }
  EXPECT_GT(waits.size(), 500u);
  for (const Wait& story : waits) {
    if (!story.isOfTheStory()) continue;
    const std::string& message = story.news->message;
    if (kMeantForBoth.contains(message + ":") || kMeantForBoth.contains(message + ":" + story.news->parameter))
      continue;
    for (const Wait& other : waits) {
      if (other.quest == story.quest || (other.isOfTheStory() && !other.isForAFight())) continue;
      EXPECT_FALSE(canEndBoth(*story.news, *other.news))
          << message << ":" << story.news->parameter << " in " << story.quest->id << " and " << other.quest->id;
    }
  }
}

}  // namespace
