/*
 * Checks how a journal is brought in line with the main quest that the server names. The fixture
 * fills a journal with a story of three quests and lets the server name "Two"; a helper then sets
 * the component going and tells whether its popup has come up. After the confirmation the quest
 * before the named one is done, the named one runs and the one after it is gone from the journal.
 */
#include "game/quests/restore_progress_main_quests.h"

#include "game/core/saving/player_prefs_extend.h"
#include "game/quests/controller/quests_controller.h"
#include "game/services/server_manager.h"
#include "quest_runtime/journal.h"
#include "tests/game_test.h"

namespace {

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

class RestoreProgressTest : public GameTest {
 protected:
  RestoreProgressTest() {
    journal_ = &createObject("Journal").add<QuestRuntime::Journal>();
    auto& story = createObject("Story").add<QuestsController>();
    QuestsController::Instance = &story;
    for (const char* id : {"One", "Two", "Three"}) {
      content(std::string("quests/") + id + ".json",
              std::string(R"({ "id": ")") + id + R"(", "nodes": [ { "id": "Step", "byCode": true } ] })");
      story.mainQuestsList.push_back({loadAsset<Quest>(std::string("quests/") + id)});
      // All three are in the journal from the start, so a missing "Three" later on means that it
      // was taken out.
      journal_->add(story.mainQuestsList.back().quest);
    }
    auto& server = createObject("Server").add<Corvane::Server::ServerManager>();
    Corvane::Server::ServerManager::Instance = &server;
    server.mainQuest = "Two";
  }

  // Whether the player is asked, a while after the scene has begun.
  bool isAsked() {
    Object& popup = createObject("Popup");
    popup.setActive(false);
    Object& object = createObject("Restore");
    // The popup is assigned while the object is inactive, so the component already has it when it
    // is activated.
    object.setActive(false);
    restore_ = &object.add<RestoreProgressMainQuests>();
    restore_->confirmationPopup = &popup;
    object.setActive(true);
    advance(1.2);
    return popup.active();
  }

  QuestRuntime::Journal* journal_;
  RestoreProgressMainQuests* restore_ = nullptr;
};

TEST_F(RestoreProgressTest, StoryStandsWhereTheOperatorsSayAndThePlayerIsAskedOnce) {
  ASSERT_TRUE(isAsked());
  restore_->RequestConfirmed();
  EXPECT_EQ(journal_->quest("One")->state(), QuestState::Successful);
  EXPECT_EQ(journal_->quest("Two")->state(), QuestState::Active);
  EXPECT_EQ(journal_->quest("Three"), nullptr);
  EXPECT_FALSE(isAsked());
  // A name that fits no quest of the list must not bring up the question either.
  Corvane::Server::ServerManager::Instance->mainQuest = "Unknown";
  EXPECT_FALSE(isAsked());
}

}  // namespace
