/*
 * Checks that quest counters don't count one deed twice. The first test lets two enemies die and
 * holds the messages it overhears against the counters of the quests; the second searches the
 * story templates for things whose messages a counter counts, and expects that they can't be used
 * again. Both rely on timesCounted() to match a message with a counter.
 */
#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/world/actions/message_actions.h"
#include "game/world/interaction/quest_objects.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/world/world_test.h"

namespace {

using QuestRuntime::Quest;

class CountersTest : public WorldTest {
 protected:
  static std::vector<const Quest*> quests() {
    std::vector<const Quest*> all;
    for (const auto* database : QuestRuntime::allDatabases()) {
      for (const auto& quest : database->quests) all.push_back(quest);
    }
    return all;
  }

  static int timesCounted(const QuestRuntime::Counter& counter, const std::string& message, const Quest& quest) {
    // Gives the number of matching entries, not just yes or no: a counter that lists the same
    // message twice yields 2.
    return static_cast<int>(std::ranges::count_if(counter.messages, [&](const QuestRuntime::CounterMessage& entry) {
      return entry.matches(QuestRuntime::composite(message), quest);
    }));
  }

  // Stands there again as soon as he has used it.
  static bool canBeCountedAgain(const BaseEventOnApplyInteraction& thing) {
    // A thing without this component counts as not repeatable, as does one that is for single use
    // or deactivates something.
    const auto* work = thing.object().find<SimpleInteractionObject>();
    return work && !work->singleUse && thing.deactiveObjects.empty();
  }
};

TEST_F(CountersTest, EachOfTheDeadCountsOnce) {
  beginWith(R"({ "template": "Enemies/Walker", "name": "Stranger", "position": [0, 0, 20] },
               { "template": "Enemies/Walker", "name": "Foe", "position": [5, 0, 20] })");
  the<EnemyCharacterController>("Foe").QuestEnemy = true;
  for (const char* enemy : {"Stranger", "Foe"}) {
    // Has to listen before Die() is called, or the messages of the death would be missed.
    const Texts& news = overhear({"EnemyDead", "QuestEnemyDead", "EnemyDeadForQuest", "EnemyDeadClassification"});
    the<EnemyCharacterController>(enemy).Die();
    advance(1.5);
    ASSERT_GE(news.size(), 3u);
    int counting = 0;
    for (const Quest* asset : quests()) {
      const auto quest = asset->likeness();
      quest->setTag("{location}", kBareScene);
      for (const auto& counter : quest->counters) {
        int times = 0;
        // Adds up over the different messages of one death, so a counter that matches both
        // "EnemyDead" and "QuestEnemyDead" reaches 2 and fails.
        for (const std::string& message : news) times += timesCounted(counter, message, *quest);
        EXPECT_LE(times, 1) << asset->id << " " << counter.name << " " << enemy;
        counting += times;
      }
    }
    // Without this lower bound the test would also pass if no counter matched anything.
    EXPECT_GE(counting, 2) << enemy;
  }
}

TEST_F(CountersTest, WhatACounterCountsIsGoneOnceHeHasUsedIt) {
  int things = 0;
  for (const std::string& file : ContentStore::current().files("templates/story/")) {
    // Cuts off the file's extension, as templates are loaded by name without it.
    const Object* stored = loadTemplate(file.substr(0, file.rfind('.')));
    ASSERT_TRUE(stored) << file;
    for (const auto* thing : stored->findAllBelow<BaseEventOnApplyInteraction>(Inactive::Include)) {
      for (const Quest* quest : quests()) {
        for (const auto& counter : quest->counters) {
          for (const std::string& message : thing->sendMessages) {
            if (timesCounted(counter, message, *quest) == 0) continue;
            EXPECT_FALSE(canBeCountedAgain(*thing)) << file << ": " << thing->object().name() << " in " << quest->id;
            // Counts matches, not objects: one thing whose message two counters count adds 2.
            ++things;
          }
        }
      }
    }
  }
  EXPECT_GT(things, 15);
}

}  // namespace
