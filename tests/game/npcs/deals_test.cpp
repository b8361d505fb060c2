/*
 * Drives the popups for deals, prison payments and passwords, and the code word of the day, by
 * calling their handlers as buttons would. Results are read from the inventory, from the messages
 * that HeardMessages collects and from the count of ended talks. The listeners are set up before a
 * popup opens, and a short advance lets it appear or vanish before the next look.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/text/strings.h"
#include "engine/widgets/controls/text_input.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/names/game_events.h"
#include "game/inventory/windows/box_ui.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/npcs/deals/radio_message.h"
#include "game/ui/hud/status.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/npcs/trading_test.h"

namespace {

class EndsOfTalks : public Referable {
 public:
  EndsOfTalks() { EventManager::StartListening(GameEvents::kStopInteraction, this, &EndsOfTalks::hear); }
  int count = 0;

 private:
  void hear() { ++count; }
};

class DealsTest : public TradingTest {
 protected:
  DealsTest() {
    beginWith(R"({ "name": "Guard", "PrisonSecurityWndControllerBehaviour": { "questID": "Captive" } },
      { "name": "Counter", "position": [60, 0, 0], "SphereCollider": { "isArea": true, "radius": 4 }, "ShopAlertsController": { "firstMessage": "Trader/Larson/First" } },
      { "name": "Rations", "TriggerBase": {}, "BoxTrigger": {}, "PasswordContainerObject": { "questID": "Rations", "InteractionTime": 1.2 } })");
  }
};

TEST_F(DealsTest, ADealIsPaidOnceOrRejectedAndEndsTheTalk) {
  // The price is 20, so 45 leaves 25 and 19 stays untouched. A deal that cannot be paid is
  // reported as rejected, while the prison sends neither message in that case.
  const struct {
    bool isPrison;
    uint32_t held, left;
    const char *paid, *rejected;
  } cases[] = {{false, 45, 25, "Rescue:4", ""},
               {false, 19, 19, "", "Rescue:4"},
               {true, 45, 25, "Captive:2", ""},
               {true, 19, 19, "", ""}};
  for (const auto& one : cases) {
    HeardMessages paid("NpcDealComplete"), rejected("DealRejected");
    EndsOfTalks ends;
    InventoryManager::RemoveAllItemsInventory(false);
    give(ItemName::Food_Pineapple, one.held);
    one.isPrison ? findFirst<PrisonSecurityWndControllerBehaviour>()->ShowSecurityWnd()
                 : QuestRuntime::sendComposite(nullptr, "ShowNpcDealPopup:Rescue/Food_Pineapple/20:4");
    advance(0.4);
    auto& popup = *findFirst<NpcDealPopupContoller>();
    popup.OnOk();
    // A second press and a close follow at once, before the popup has had time to go. Paying twice
    // would leave 5 instead of 25, and the talk must end once, not three times.
    popup.OnOk();
    popup.Close();
    advance(0.4);

    EXPECT_EQ(has(ItemName::Food_Pineapple), one.left);
    EXPECT_EQ(join(paid.all, ","), one.paid);
    EXPECT_EQ(join(rejected.all, ","), one.rejected);
    EXPECT_EQ(ends.count, 1);
    EXPECT_FALSE(findFirst<NpcDealPopupContoller>());
  }
}

TEST_F(DealsTest, APasswordCountsLetterForLetter) {
  HeardMessages confirmed("NpcPasswordConfirm");
  NpcUIController::Instance->ShowNpcPasswordPopup("Pantry", "Soup", 3);
  advance(0.4);
  auto& popup = *findFirst<NpcPasswordPopupContoller>();
  // A small letter or a trailing space is enough to fail. The right word is confirmed twice and
  // may be reported once.
  for (const char* word : {"soup", "Soup ", "Soup", "Soup"}) {
    popup.passwordInputField->setText(word);
    popup.OnConfirm();
  }
  EXPECT_THAT(confirmed.all, testing::ElementsAre("Pantry:3"));
}

TEST_F(DealsTest, NobodyGreetsHimWhileHeIsAskedForAPassword) {
  const auto& talk = QuestRuntime::QuestSettings::current().alerts();
  PlayerMainCharacterController& hero = *PlayerMainCharacterController::Instance;
  hero.AttackFlag = true;
  frame();
  hero.AttackFlag = false;
  // Puts the counter's area around him right after a blow, so the greeting is still held back when
  // the password popup opens. It must then wait for the popup to close.
  findObject("Counter")->setPosition(hero.object().position());
  advance(0.1);
  NpcUIController::Instance->ShowNpcPasswordPopup("Pantry", "Soup", 3);
  advance(2);
  EXPECT_FALSE(talk.isVisible()) << "he had to wait until the last blow had fallen";
  findFirst<NpcPasswordPopupContoller>()->ClosePopup();
  advance(1);
  EXPECT_TRUE(talk.isVisible());
}

TEST_F(DealsTest, TheCodeWordHoldsForADay) {
  RadioMessage& radio = *Status::Instance->radioMessage;
  EXPECT_EQ(std::set(radio.intiWords.begin(), radio.intiWords.end()).size(), 32u);
  EXPECT_FALSE(RadioMessage::GetGeneretedKeyword());
  // Fixes the next three picks. A call that returns the stored word must not use one up, or the
  // word after a day would be the third instead of the second.
  draws({0, 1, 2});
  EXPECT_EQ(radio.GenereteKeyword(), radio.intiWords[0]);
  // One second short of a day the word still holds. The next second completes the day and brings a
  // new one.
  later(GameManager::SECONDS_IN_DAY - 1);
  EXPECT_EQ(radio.GenereteKeyword(), radio.intiWords[0]);
  later(1);
  EXPECT_EQ(radio.GenereteKeyword(), radio.intiWords[1]);
  RadioMessage::ClearGeneretedKeyword();
  EXPECT_EQ(radio.GenereteKeyword(), radio.intiWords[2]);
}

TEST_F(DealsTest, ABoxWithoutAPasswordIsSearchedForTheWordOfTheDayWhichIsSpentOnlyThen) {
  const std::string word = RadioMessage::ofToday();
  auto& box = *findFirst<PasswordContainerObject>();
  // The first search is broken off before its 1.2 seconds are over, so no box opens and the word
  // must still be valid for the second. That one runs to its end and spends it.
  for (const bool isBrokenOff : {true, false}) {
    int wear = 0;
    box.ApplyInteraction(RequiredInstrument::None, wear);
    advance(0.4);
    auto* popup = findFirst<NpcPasswordPopupContoller>();
    ASSERT_TRUE(popup);
    // Confirmed before anything is typed, which must not start the search but has to leave the
    // popup usable.
    popup->OnConfirm();
    EXPECT_FALSE(box.isBeingSearched());
    popup->passwordInputField->setText(word);
    popup->OnConfirm();
    EXPECT_TRUE(box.isBeingSearched());
    EXPECT_EQ(RadioMessage::GetGeneretedKeyword(), word);
    if (isBrokenOff) box.BrakeInteraction();
    advance(1.3);
    EXPECT_EQ(Framework::General::UI::isOpen<BoxUI>(), !isBrokenOff);
  }
  EXPECT_EQ(RadioMessage::GetGeneretedKeyword(), "");
}

}  // namespace
