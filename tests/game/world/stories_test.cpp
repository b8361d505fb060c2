/*
 * Tests people, popups and objects whose behaviour hangs on quests, messages, saved loot or the
 * date. Quests and templates are written with content before the object that needs them is placed,
 * and most objects come from a line of JSON given to beginWith. A test then uses the object, lets
 * time run and looks at the bag, the messages heard or the text on the screen. Hours and cooldowns
 * are skipped by setting the wall clock, which also allows for setting it back. The two tests at
 * the end check plain calculations and need no world.
 */
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "game/core/event_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/utility_date_time.h"
#include "game/events/houses/prison_player_loot_box.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/store/offers/offer_controller.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/popups/popup.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/seasonal_objects.h"
#include "game/world/mechanisms/ferryman.h"
#include "game/world/scripts/raid_wear.h"
#include "game/world/scripts/typewriter.h"
#include "quest_runtime/journal.h"
#include "tests/game/world/world_test.h"

// Things that wait for a story or a season.
namespace {

using StoriesTest = WorldTest;

TEST_F(StoriesTest, ThePopupTakesAllOrNothingAndTellsItsOpenerFirst) {
  beginWith();
  carry(ItemName::Resources_Rope, 4);
  // Two rows of the same kind add up to 5. The 4 ropes he has would do for either row alone, but
  // nothing may be taken.
  GiveQuestItemsPopup* popup =
      GiveQuestItemsPopup::Open({{ItemName::Resources_Rope, 3}, {ItemName::Resources_Rope, 2}});
  std::vector<uint32_t> leftWhenTold;
  popup->OnComplete.add([&] { leftWhenTold.push_back(carried(ItemName::Resources_Rope)); });
  frame();
  popup->OnOk();
  EXPECT_EQ(carried(ItemName::Resources_Rope), 4u);
  carry(ItemName::Resources_Rope, 6);
  // With 4 and 6 he has 10. The listener still sees all 10, so it runs before anything is removed,
  // and the second call takes nothing more: 5 are left, not 0.
  popup->OnOk();
  popup->OnOk();
  EXPECT_EQ(leftWhenTold, std::vector{10u});
  EXPECT_EQ(carried(ItemName::Resources_Rope), 5u);
}

TEST_F(StoriesTest, WhatLiesInAPocketCanBeHandedOver) {
  using Framework::Inventory::InventoryManager;
  beginWith();
  carry(ItemName::Heal_Bandages, 4);
  // Puts 3 of the 4 into pocket 2 and leaves 1 in the bag. The popup asks for 2, so it takes the
  // one from the bag and one from the pocket, where 2 remain.
  InventoryManager::SetCurrentSkillbarItem(ItemName::Heal_Bandages, 2, 3);
  ASSERT_EQ(carried(ItemName::Heal_Bandages), 1u);
  GiveQuestItemsPopup* popup = GiveQuestItemsPopup::Open({{ItemName::Heal_Bandages, 2}});
  frame();
  popup->OnOk();
  EXPECT_EQ(carried(ItemName::Heal_Bandages), 0u);
  ASSERT_TRUE(InventoryManager::GetCurrentSkillbarItem(2));
  EXPECT_EQ(InventoryManager::GetCurrentSkillbarItem(2)->currentStackSize, 2u);
}

TEST_F(StoriesTest, ThePopupLeavesTheCountOnceHoweverItEnds) {
  beginWith();
  const std::function<void(GiveQuestItemsPopup&)> endings[] = {[](auto&) { MenuExit::closeTopmost(); },
                                                               [](auto& popup) {
                                                                 // Both buttons in the same moment would lower the
                                                                 // count twice if each closing counted for itself.
                                                                 popup.noButton->tap();
                                                                 popup.closeButton->tap();
                                                               },
                                                               [](auto& popup) { popup.object().setActive(false); }};
  for (const auto& end : endings) {
    // A Ref turns empty when its object is destroyed, so it can still be asked afterwards whether
    // the popup is gone.
    const Ref<GiveQuestItemsPopup> popup = GiveQuestItemsPopup::Open({{ItemName::Resources_Rope, 1}});
    frame();
    EXPECT_TRUE(popup->unactiveButton->active() && !popup->okButton->object().active());
    EXPECT_EQ(OfferController::CountActivePopup, 1);
    end(*popup);
    advance(0.5f);
    EXPECT_FALSE(popup);
    EXPECT_EQ(OfferController::CountActivePopup, 0);
  }
}

TEST_F(StoriesTest, ADeathOrAChangeOfSceneClosesPopupsBeforeTheyTakeAnything) {
  beginWith();
  const std::function<void()> endings[] = {[] { GameManager::Instance->LoadScene("MapScene"); }, [&] { hero().Die(); }};
  for (const auto& end : endings) {
    go(kBareScene);
    Framework::Inventory::InventoryManager::RemoveItemsThenAdd(
        {{Framework::Inventory::ItemManager::database()->item(ItemName::Resources_Rope), 1}}, {});
    const uint32_t ropes = carried(ItemName::Resources_Rope);
    const Ref<GiveQuestItemsPopup> handIn = GiveQuestItemsPopup::Open({{ItemName::Resources_Rope, 1}});
    handIn->OnComplete.add([] { ADD_FAILURE() << "the quest was paid"; });
    frame();
    // He could pay at this moment, so if nothing is taken below, it is because of the ending and
    // not for want of a rope.
    ASSERT_TRUE(handIn->hasEverything());
    const Ref<Object> justOpened = Popup::open("popups/TempUpdatePopup");

    end();
    // Tapped before any time has passed, when the popup may still be there but must no longer take
    // anything.
    handIn->okButton->tap();
    EXPECT_EQ(carried(ItemName::Resources_Rope), ropes);
    advance(0.4);
    EXPECT_FALSE(handIn || justOpened);
    EXPECT_EQ(OfferController::CountActivePopup, 0);
    arrive();
  }
}

TEST_F(StoriesTest, TheFerrymanTakesEachLoadOnceAndThenOffersHisTrips) {
  // Waits for something that this test never does, so this quest stays open throughout.
  content("quests/Optional_JohnnyBoat2Way.json",
          R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  for (const std::string id : {"JohnnyBoat2WayAdditional02", "JohnnyBoat2WayAdditional03"}) {
    // Each quest ends on a message that bears its own name, so a delivery for one cannot close the
    // other.
    content("quests/" + id + ".json", R"({ "nodes": [{ "id": "Bring", "ends": "successful",
      "conditions": [{ "Message": { "message": ")" +
                                          id + R"(", "parameter": "CloseSuppliesQuest" } }] }] })");
  }
  beginWith(R"({ "name": "Johnny", "JohnnyFork2WayObject": { "SceneNameTo": "Home",
    "quests": ["quests/JohnnyBoat2WayAdditional02", "quests/JohnnyBoat2WayAdditional03"],
    "quest02ItemsList": [{ "itemName": "Resources_Rope", "count": 3 }] } })");
  auto& johnny = the<JohnnyFork2WayObject>("Johnny");
  // Speaks to him and tries to pay, and tells whether the popup's button could be pressed. The
  // waits leave time for the popup to open and to close.
  const auto handsIn = [&] {
    apply(johnny);
    advance(0.6);
    const bool isTaken = press("okButton");
    advance(0.6);
    return isTaken;
  };
  EXPECT_FALSE(handsIn());
  johnny.GiveAdditionalQuests();
  // 3 of the 4 go with the first load. The one left is too little for the second, until 2 more
  // make it 3 again and the bag ends up empty.
  carry(ItemName::Resources_Rope, 4);
  EXPECT_TRUE(handsIn());
  EXPECT_FALSE(findFirst<GiveQuestItemsPopup>()) << "he has one rope left, and is asked for three";
  EXPECT_FALSE(handsIn());
  EXPECT_FALSE(isQuestSuccessful("JohnnyBoat2WayAdditional03"));
  carry(ItemName::Resources_Rope, 2);
  EXPECT_TRUE(handsIn());
  EXPECT_EQ(carried(ItemName::Resources_Rope), 0u);

  // The answer comes twice, but one trip is to be taken off the count.
  for (int taps = 0; taps < 2; ++taps) QuestRuntime::sendComposite({}, "JohnnyFork2WayAskTravel:YES");
  arrive();
  EXPECT_EQ(scenes().active().name(), "Home");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("JohnnyBoat2WayTravel"), JohnnyFork2WayObject::MaxCountTravel - 1);
}

TEST_F(StoriesTest, SomebodyCanBeSpokenToAgainWhenHisTalkHasEnded) {
  beginWith(
      R"({ "name": "Barman", "NPC_InteractionObject": {}, "NPC_BarObject": { "questID": "Q", "npcName": "Joe" } })");
  Texts& heard = overhear({"StartInteraction", "PostStartInteraction", "StopInteraction", "InteractionHasBeenStoped"});
  // He has nothing to say, so no window opens that could end it.
  apply(the("Barman"));
  // After half a second he is still busy, and by 0.9 seconds he has to be free again.
  advance(0.5);
  EXPECT_FALSE(the("Barman").canInteract);
  advance(0.4);
  EXPECT_TRUE(the("Barman").canInteract);
  EXPECT_EQ(heard, (Texts{"StartInteraction:Q:Joe", "PostStartInteraction:Q:Joe", "StopInteraction:Q:Joe",
                          "InteractionHasBeenStoped:Q:Joe"}));

  // Nor does the bag that he opens in that moment.
  apply(the("Barman"));
  Status::Instance->OpenBagWnd();
  // Longer than the talk took before, so what keeps him busy now is the open bag. He is free once
  // it has been closed.
  advance(1);
  EXPECT_FALSE(the("Barman").canInteract);
  MenuExit::closeAllWindows();
  advance(1);
  EXPECT_TRUE(the("Barman").canInteract);
}

TEST_F(StoriesTest, SomebodyInAStoryChatsUnlessItHoldsHimBack) {
  content(
      "quests/Past.json",
      R"({ "nodes": [{ "id": "Wait", "conditions": [{ "Message": { "message": "Over" } }], "ends": "successful" }] })");
  beginWith(R"({ "name": "Ann", "NPC_InteractionObject": {},
    "NPC_EventObject": { "questID": "Past", "npcName": "Ann", "noTasksDialogueItems": ["Nice weather"] } })");
  EXPECT_FALSE(findObject("Ann")) << "without her quest she stays at home";

  giveQuest(loadAsset<QuestRuntime::Quest>("quests/Past"));
  // Whether she is there is settled when the scene loads, so it has to be loaded again after the
  // quest was given.
  go(kBareScene);
  // The orders build on each other: she is blocked first, an order meant for Bob must leave her
  // so, and her own frees her.
  for (const auto& [order, canTalk] : {std::pair{"NPC_BLOCK_INTERACTION:Ann", false},
                                       {"NPC_UNBLOCK_INTERACTION:Bob", false},
                                       {"NPC_UNBLOCK_INTERACTION:Ann", true}}) {
    QuestRuntime::sendComposite({}, order);
    EXPECT_EQ(the("Ann").canInteract, canTalk) << order;
  }
  // Ends her quest, so that she has no task left and falls back on her small talk.
  QuestRuntime::send(nullptr, "Over");
  apply(the("Ann"));
  advance(2);
  EXPECT_TRUE(contains(screen(), "Nice weather"));
}

TEST_F(StoriesTest, ATerminalTalksOnceAndThenShowsItsLastLine) {
  beginWith(
      R"({ "template": "World/Terminal", "position": [2, 0, 0], "children": [{ "name": "Display", "children": [{ "name": "Screen",
    "TypewriterEffectRegular": { "multiStrings": [{ "character": "Medic", "text": "Who is there" }, { "character": "Hero", "text": "Nobody" },
                                                  { "character": "Medic", "text": "Good night" }] } }] }] })");
  apply(the("Terminal"));
  for (const char* line : {"Who is there", "Nobody", "Good night"}) {
    // Shows that a line does not appear before the one ahead of it was dismissed. Three seconds
    // are enough to type each of them.
    EXPECT_FALSE(contains(screen(), line));
    advance(3);
    EXPECT_TRUE(contains(screen(), line));
    EXPECT_TRUE(press("nextLine"));
  }
  EXPECT_FALSE(named("Screen").active());
  // The second time neither of the first two lines comes again, just the last one.
  apply(the("Terminal"));
  advance(3);
  EXPECT_TRUE(contains(screen(), "Good night"));
  EXPECT_TRUE(MenuExit::closeTopmost());
  EXPECT_FALSE(named("Screen").active());
}

TEST_F(StoriesTest, ThePrisonKeepsTheCheapestThirdButNoBackpack) {
  beginWith();
  const ItemName taken[] = {ItemName::Clothes_RegularBackpack, ItemName::Resources_GoldBar, ItemName::Resources_Branch,
                            ItemName::Weapons_Pistol};
  std::vector<Ref<Item>> items;
  // Copies, so that the entries of the database itself are not handed over as his belongings.
  for (const ItemName kind : taken) items.emplace_back(&ItemManager::database()->item(kind)->CreateCopy());
  content("templates/Evidence.json", R"({ "PrisonPlayerLootBox": { "_lootBoxTrigger": "Things" },
    "children": [{ "name": "Things", "TriggerBase": {}, "BoxTrigger": {} }] })");
  const auto setUp = [&] {
    const Ref<PrisonPlayerLootBox> evidence = GameTest::place<PrisonPlayerLootBox>("Evidence");
    evidence->GenerateLoot(RaidFactions::None);
    // Gives the object time to remove itself if it has nothing to hold, in which case the returned
    // Ref is empty.
    advance(0.1);
    return evidence;
  };

  // No loot has been saved under the key yet, so there must be no evidence.
  EXPECT_FALSE(setUp());
  ExternalLootSaverByKey::SaveByKey("LootPlayerWhenKidnapping", items);
  const BoxTrigger* box = setUp()->_lootBoxTrigger;
  for (const ItemName kind : taken) {
    // A third of these things is one whole item, and of the four the branch is the one withheld.
    EXPECT_EQ(box->ExistItem(static_cast<uint32_t>(kind)), kind != ItemName::Resources_Branch) << textOf(kind);
  }
}

TEST_F(StoriesTest, TheCauldronBrewsAnewAfterItsHoursButNotUnderHisEyes) {
  UtilityDateTime::SetDateTimeToPrefs("BP_EndDate", DateTime(2030, 1, 1));
  beginWith(R"({ "name": "Cauldron", "TriggerBase": {}, "BoxTrigger": { "uniqueName": "Pot 1" },
                 "WitchsCauldronObject": { "LootGeneratorSettings": "loot/garage" } })");
  auto& cauldron = the<WitchsCauldronObject>("Cauldron");
  // Moves the wall clock, lets the cauldron look at it and gives the hours that are left.
  const auto hoursLater = [&](int hours) {
    run().clock.setWall(run().clock.wall() + std::chrono::hours(hours));
    cauldron.TryRegenerateLoot();
    return cauldron.Countdown() / 3600;
  };
  EXPECT_NEAR(hoursLater(0), 8, 0.01);
  EXPECT_NEAR(hoursLater(7), 1, 0.01);
  apply(cauldron);
  EXPECT_FALSE(BoxUI::Instance->canPutItemsInCollection);
  // 7 and 2 hours are more than the 8 it takes, but with the window open the loot stays as it is
  // and the countdown stands at 0. It starts again at 8 once the window is closed.
  EXPECT_EQ(hoursLater(2), 0);
  closeWindows();
  EXPECT_NEAR(hoursLater(0), 8, 0.01);
  // Setting the clock back would leave more than 1000 hours to wait, so the countdown has to begin
  // anew at 8, and 7 hours later 1 is left.
  EXPECT_NEAR(hoursLater(-1000), 8, 0.01) << "the clock was wrong before";
  EXPECT_NEAR(hoursLater(7), 1, 0.01);
}

TEST_F(StoriesTest, TheGuardianRestsAfterItsWavesAndOnlyStandsInItsSeason) {
  const auto statue = [](const char* name, int day) {
    // Doubled braces come out as single ones, since fmt takes a single one for a placeholder.
    return fmt::format(
        R"({{ "name": "{}", "GuardianOfTheWayObject": {{ "monthFromStart": 4, "dayFromStart": {}, "DurationInDays": 10,
      "maxNumberOfSpawns": 2, "timeCooldown": 60 }}, "SimpleWaveSpawn": {{ "QuestName": "Siege" }} }})",
        name, day);
  };
  // Ten days from the 20th are over on the 30th, while those from the 28th are still running, so
  // one statue is out of season and the other in it.
  beginWith(statue("Past", 20) + "," + statue("Guardian", 28));
  EXPECT_FALSE(the("Past").CheckInventory());
  InteractionObject& guardian = the("Guardian");
  for (int wave = 0; wave < 2; ++wave) {
    ASSERT_TRUE(guardian.canInteract && guardian.CheckInventory());
    apply(guardian);
    // Nobody can call a second wave while one is under way. The WaveEnd message frees the statue
    // again.
    EXPECT_FALSE(guardian.canInteract);
    QuestRuntime::sendComposite({}, "Siege:WaveEnd");
  }
  EXPECT_FALSE(guardian.CheckInventory());
  // The steps add up. Setting the clock back must start the 60 seconds of rest afresh instead of
  // stretching them by more than a day; 30 seconds later it still rests, and after 30 + 31 = 61 it
  // is awake.
  for (const auto& [seconds, isAwake] : {std::pair{-100000, false}, {30, false}, {31, true}}) {
    // Leaves and returns, so that the rest is read from what was saved and not from the old
    // object.
    go("Home");
    time().setWall(time().wall() + std::chrono::seconds(seconds));
    go(kBareScene);
    EXPECT_EQ(the("Guardian").CheckInventory(), isAwake);
  }
}

TEST_F(GameTest, PartsOfWearAddUpForEachToolApart) {
  using enum RequiredInstrument;
  // The iron axe gives 2 for 2.5 and keeps 0.5, so the next 0.5 makes 1 and the one after that 0.
  // With one remainder for both tools, the iron axe's second stroke would already find the stone
  // axe's half used up and give 0.
  const std::tuple<RequiredInstrument, float, int> strokes[] = {
      {IronAxe, 2.5f, 2}, {StoneAxe, 0.5f, 0}, {IronAxe, 0.5f, 1}, {IronAxe, 0.5f, 0}, {StoneAxe, 0.5f, 1}};
  for (const auto& [tool, wear, due] : strokes) {
    EXPECT_EQ(AxeDamageDistributorBehaviour::Instance().SaveDamageAndReturnInt(tool, wear), due);
  }
}

TEST(Typewriter, WhatIsStillToComeKeepsItsPlace) {
  // Counts letters, not bytes: one Cyrillic letter takes two bytes in UTF-8. The cursor stands
  // where the next letter will be, the line break stays, and the three letters after it become
  // spaces so that the text does not shift while it is typed.
  EXPECT_EQ(TypewriterEffectRegular::typed("Да\nнет", 1, "_"), "Д_\n   ");
  // Two letters, the line break and three letters make 6, so everything is typed and the cursor is
  // gone.
  EXPECT_EQ(TypewriterEffectRegular::typed("Да\nнет", 6, "_"), "Да\nнет");
}

}  // namespace
