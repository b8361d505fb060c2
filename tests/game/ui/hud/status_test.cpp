/*
 * Drives the HUD through Status and by real key presses and clicks, and checks what the player
 * reads and what changes in the game. Messages go into a queue, StateHeroList, and are shown one
 * after another as time advances, which is why nearly every look at a text comes after a wait.
 * Other tests cover the pockets, levels, hints, boosts and the attack button, where the game's
 * state and the widgets must agree. Tests that need a box restart the game with a crate in reach.
 */
#include "engine/animation/animator.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/player/boosts.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/store/store.h"
#include "game/ui/helpers/fading_and_hiding.h"
#include "game/ui/hud/booster_menu.h"
#include "game/ui/hud/pocket_button_ui.h"
#include "game/ui/hud/ui_hero_hp.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/world/floating_text.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/ui/hud_test.h"

namespace {

// A message is hidden through the opacity of a widget group above it, so being active is not the
// same as being seen. The text must have such a group, as the result is used without asking.
bool isSeen(const Component* text) {
  return text->object().findAbove<WidgetGroup>()->opacity() > 0;
}

TEST_F(HudTest, AMessageReplacesWhatWaitsAndHoldsBackWhileTheBagIsOpen) {
  // The low hunger queues a complaint first. Of the three messages only the last may remain, so
  // the list ends with one entry.
  game().SaveHunger(10, true);
  hud().AddQuestMessage("First");
  hud().AddQuestMessage("EventShowMessage/Message_SeeWhatHere");
  ASSERT_EQ(hud().StateHeroList.size(), 1u);

  hud().OpenBagWnd();
  // The bag stays open longer than a message needs to appear, so it is held back and not just
  // late. It comes after Escape closes the bag and has gone five seconds later.
  advance(1);
  EXPECT_FALSE(isSeen(hud().QuestMessageText));
  press(Key::Escape);
  advance(1);
  EXPECT_TRUE(isSeen(hud().QuestMessageText));
  EXPECT_EQ(textOn(hud().QuestMessageText), "Let's see what there is.");
  advance(4);
  EXPECT_FALSE(isSeen(hud().QuestMessageText));
}

TEST_F(HudTest, WhoeverIsLeftWithBareFistsHearsWhetherHisBagHoldsAnotherWeapon) {
  auto& hero = *PlayerMainCharacterController::Instance;
  // The second round differs by the machete that the first one leaves in the bag at its end.
  for (const char* news : {"Your weapon has broken.", "Your weapon has broken. There is another one in your bag."}) {
    Bag::AddItem(ItemName::Weapons_Bat);
    InventoryItemBase* bat = Bag::FindItemInventory(ItemName::Weapons_Bat);
    // Durability counts wear here: one below the maximum means that the next use breaks the bat.
    bat->SetDurability(bat->MaxDurability() - 1);
    bat->Use();
    frame();
    hero.ChangeDurabilityWeapon();
    advance(1);
    EXPECT_EQ(textOn(hud().QuestMessageText), news);
    Bag::AddItem(ItemName::Weapons_Machete);
  }
}

TEST_F(HudTest, ATalkSilencesWhatIsSaidInPassingAndWhatNobodyCouldReadIsRepeated) {
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  // A message cut off after one second cannot have been read and comes again after the talk; after
  // three seconds it counts as read.
  for (const auto& [seconds, isRepeated] : {std::pair(1.0, true), {3.0, false}}) {
    hud().AddQuestMessage("Mind the step");
    advance(seconds);
    EXPECT_TRUE(isSeen(hud().QuestMessageText));
    QuestRuntime::Contents greeting;
    greeting.emplace_back(std::make_unique<QuestRuntime::BodyContent>("Good evening"));
    talk.showAlert("", std::move(greeting));
    advance(1);
    EXPECT_FALSE(isSeen(hud().QuestMessageText));
    talk.next();
    advance(1);
    EXPECT_EQ(isSeen(hud().QuestMessageText), isRepeated) << seconds;
    // Lets a repeated message run out, so that the next round begins with an empty line.
    advance(4);
  }
}

TEST_F(HudTest, OnlyANoteThatHasANumberOpensTheJournal) {
  // The note without a number has to come first, as the other one leaves a window open.
  for (const int note : {-1, 3}) {
    hud().OnNote(note);
    advance(1);
    EXPECT_EQ(MenuExit::isAnyOpen(), note == 3);
  }
}

TEST_F(HudTest, TauntsComeOnceAMinute) {
  // The waits add up: the taunt at 0 is heard, the one at 59 seconds is too early, and the one at
  // 61 is heard again. The list is emptied before each, so its size is 0 or 1.
  for (const auto& [after, heard] : {std::pair(0.0, true), {59.0, false}, {2.0, true}}) {
    advance(after);
    hud().StateHeroList.clear();
    hud().AddZombyMessage("Stay down");
    EXPECT_EQ(hud().StateHeroList.size(), heard) << after;
  }
}

TEST_F(HudTest, HeComplainsOfANeedOnceAndNotWhenItHasPassed) {
  game().SaveHunger(21, true);
  EXPECT_TRUE(hud().StateHeroList.empty());
  // The limit lies between 21 and 20. Falling on to 19.7 adds no second complaint, so the two
  // entries are one for hunger and one for thirst.
  game().SaveHunger(20, true);
  game().SaveHunger(19.7f, true);
  game().SaveWater(5, true);
  EXPECT_EQ(hud().StateHeroList.size(), 2u);
  // 19.7 is cut to 19 and not rounded to 20.
  EXPECT_EQ(hud().PercentHeroHungry->text(), "19%");

  // The hunger complaint is first in the queue but no longer true, so it is skipped and thirst is
  // shown at once.
  game().SaveHunger(50, true);
  advance(0.5);
  EXPECT_TRUE(isSeen(hud().StateHeroText));
  EXPECT_EQ(hud().StateHeroText->term(), "EventShowMessage/Message_Thirsty");
}

TEST_F(HudTest, AFeedLosesNoLineAndKeepsItsPace) {
  // The counts differ, so each line has its own text, and the set below can tell all twelve apart.
  for (uint32_t count = 1; count <= 12; ++count) hud().AddItemInfo("Half-burnt log", count);
  std::set<std::string> read;
  for (int step = 0; step < 26; ++step) {
    advance(0.25);
    for (FloatingTextMy* line : hud().AddItemInfoRoot->findAllBelow<FloatingTextMy>()) read.insert(textOn(line));
    // By now 5 × 0.25 = 1.25 seconds have passed and three lines have appeared. All twelve must
    // have come after 26 × 0.25 = 6.5 seconds, which leaves about half a second for each.
    if (step == 4) {
      EXPECT_EQ(read.size(), 3u);
    }
  }
  EXPECT_EQ(read.size(), 12u);
  EXPECT_TRUE(read.contains("+12 Half-burnt log"));
}

TEST_F(HudTest, ExperienceBecomesLevelsWithOrWithoutTheHud) {
  struct Case {
    int level, gained, thenLevel, left, skillPoints;
  };
  // The round without the HUD has to be last, since the HUD is destroyed for it and not built
  // again.
  for (const bool hasHud : {true, false}) {
    if (!hasHud) destroyNow(&hud().object());
    // Up to level 10 the step costs 400 plus 100 for each level reached. From level 4, 2000 points
    // pay 800 and then 900, which gives level 6, leaves 300 and brings two skill points. Reaching
    // level 1 brings none. At level 11, 1636 is not yet enough, while 1637 is and leaves 1.
    for (const Case& one : {Case{3, 699, 3, 699, 0},
                            {3, 700, 4, 0, 1},
                            {0, 400, 1, 0, 0},
                            {10, 1400, 11, 0, 1},
                            {11, 1636, 11, 1636, 0},
                            {11, 1637, 12, 1, 1},
                            {4, 2000, 6, 300, 2},
                            {20, 6511, 21, 1, 1}}) {
      SCOPED_TRACE(testing::Message() << "level " << one.level << ", gained " << one.gained << ", HUD " << hasHud);
      game().SaveExperience(0, true);
      game().SaveLVL(static_cast<float>(one.level), true);
      game().SetSkillPoints(0);
      game().SaveHP(30, true);
      game().AddExperience(one.gained);
      EXPECT_EQ(game().LVL(), one.thenLevel);
      EXPECT_EQ(game().Experience(), one.left);
      EXPECT_EQ(game().skill_points(), one.skillPoints);
      // A new level heals him completely; without one his health stays at the 30 set above.
      EXPECT_EQ(game().HP(), one.thenLevel > one.level ? 100 : 30);
      if (hasHud) {
        EXPECT_EQ(textOn(hud().LVLText), "Lv. " + toText(one.thenLevel));
      }
    }
  }
}

TEST_F(HudTest, APointThatHeHasNotSpentIsStillAnnouncedInTheNextPlace) {
  go(kBareScene);
  EXPECT_FALSE(hud().buttonPerksNewLevel->object().active());
  game().SetSkillPoints(1);
  // The point is granted while the old HUD is up, but the button must be lit by the HUD of the
  // place he enters, from the saved number.
  go(kBareScene);
  EXPECT_TRUE(hud().buttonPerksNewLevel->object().active());
}

TEST_F(HudTest, TheGlobeShowsHealthAndFlashesWhenRadiationGoesOnRising) {
  const Object& sign = hud().HeroHP->radiationIcon->object();
  game().SaveHP(25, true);
  game().SaveRadiation(5, true);
  EXPECT_FLOAT_EQ(hud().HeroHP->HPGlobe->fill(), 0.25f);
  EXPECT_TRUE(part("Bleeding").active());
  EXPECT_FALSE(sign.active());

  // Two rises, a second apart, set the sign off. It is lit a second after the last and out 0.6
  // seconds later, so it blinks and does not stay.
  game().SaveRadiation(6, true);
  advance(1);
  game().SaveRadiation(7, true);
  advance(1);
  EXPECT_TRUE(sign.active());
  advance(0.6);
  EXPECT_FALSE(sign.active());
}

TEST_F(HudTest, TheTargetsPanelFollowsHimUntilHeIsDead) {
  auto* enemy = place<EnemyCharacterController>("Enemies/Walker");
  enemy->object().setPosition({0, 0, 25});
  enemy->showLevelOfDanger = true;
  enemy->EnemyTier = Tier::T4;
  frame();
  // Waits for a frame before it reads StartHealth, so that the enemy has had the chance to set
  // itself up.
  enemy->Health = enemy->StartHealth / 2;
  hud().ShowEnemyTargetStat(enemy);
  EXPECT_TRUE(hud().IsEnemyTargetVisible());
  EXPECT_NEAR(hud().sliderHpEnemy->part(), 0.5, 0.05);
  // An untranslated name would still carry the "NPCs/" of its term.
  EXPECT_EQ(textOn(hud().enemyNameParams).find("NPCs/"), std::string::npos) << textOn(hud().enemyNameParams);
  EXPECT_EQ(hud().enemyDangerLevel->object().findAllBelow<Image>().size(), 2u);

  enemy->TakeDamage(9999, DamageType::None, false, false, 0);
  // The panel is asked for again with the dead enemy, which must hide it and not show an empty
  // bar.
  hud().ShowEnemyTargetStat(enemy);
  EXPECT_FALSE(hud().IsEnemyTargetVisible());
}

TEST_F(HudTest, MarksTurnRedBeforeThingsBreakAndNeverStayAway) {
  using Held = UIWeaponDurabilityController::WeaponType;
  // Takes the first image of the list and keeps it, as the same image has to change its sprite in
  // each case.
  const Image& head = *hud().HeadArmor->ArmorImage[0];
  // 0.25 is already red and 0.26 is not, so the limit is inclusive. Nothing worn also has the
  // value 0 but shows the plain sprite, so isNone outweighs the value.
  for (const auto& [value, isNone, sprite] :
       {std::tuple(0.25f, false, "worn_head_red"), {0.0f, true, "worn_head"}, {0.26f, false, "worn_head"}}) {
    hud().UpdateHeadDurability(value, isNone);
    EXPECT_TRUE(head.isEnabled());
    EXPECT_EQ(head.sprite(), sprite);
  }
  hud().UpdateWeaponDurability(0.1f, Held::Range, false);
  EXPECT_EQ(hud().WeaponDurability->ArmorImage[0]->sprite(), "held_gun_red");
  hud().UpdateWeaponDurability(0, Held::Unarmed, true);
  EXPECT_EQ(hud().WeaponDurability->ArmorImage[0]->sprite(), "held_fist");
  EXPECT_FALSE(hud().BrokenAttackIcon->isEnabled());
}

TEST_F(HudTest, APocketsKeyUsesOrSwapsWhatLiesThereButNotBehindAWindow) {
  Bag::AddItem(make(ItemName::Weapons_Ax));
  Bag::AddItem(make(ItemName::Food_WaterBottle, 3));
  // Pockets are counted from 0 and keys from 1: the axe in pocket 0 answers to Digit1, the water
  // in pocket 1 to Digit2.
  Bag::SetCurrentSkillbarItem(ItemName::Weapons_Ax, 0, 1);
  Bag::SetCurrentSkillbarItem(ItemName::Food_WaterBottle, 1, 3);
  game().SaveWater(10, true);

  hud().OpenBagWnd();
  press(Key::Digit2);
  EXPECT_LT(game().water(), 11);
  press(Key::I);
  press(Key::Digit2);
  EXPECT_GT(game().water(), 11);
  EXPECT_EQ(hud().pocketButtonUISecond->PocketCount->text(), "2");

  press(Key::Digit1);
  const auto* held = Bag::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
  ASSERT_TRUE(held && held->Is(ItemName::Weapons_Ax));
  EXPECT_EQ(hud().AttackIcon->sprite(), held->icon());
  // The axe went from the pocket into his hand, so the pocket is empty.
  EXPECT_FALSE(Bag::GetCurrentSkillbarItem(0));

  Bag::AddItem(make(ItemName::Heal_BiogelObservers));  // a quest wants it
  // Neither this item nor the pills that follow may be used up by the key. The first counts as no
  // medicine at all, the pills as medicine that he has to put into the pocket himself.
  press(Key::Digit3);
  advance(1);
  EXPECT_EQ(textOn(hud().QuestMessageText), "You have no medicine with you.");
  Bag::AddItem(make(ItemName::Heal_AntiRadPills));  // no cure for a wound, but he may want it there
  press(Key::Digit3);
  advance(1);
  EXPECT_EQ(textOn(hud().QuestMessageText), "No medicine at hand. Open the bag and put some into the medicine pocket.");
  Bag::AddItem(make(ItemName::Heal_Adrenaline));
  Bag::AddItem(make(ItemName::Heal_FirstAidKit, 2));
  // Two stacks, 13 bandages in all. The pocket's number and the count below take both together.
  for (const uint32_t amount : {10, 3}) Bag::AddItem(make(ItemName::Heal_Bandages, amount));
  const auto left = [](ItemName medicine) { return Bag::GetItemCount(medicine, false); };
  // At 40 health the first-aid kit is chosen, at 83 and 95 a bandage, although adrenaline lies in
  // the bag too. The bandages go from 13 to 12 to 11.
  for (const auto& [health, medicine] :
       {std::pair(40.0f, ItemName::Heal_FirstAidKit), {83, ItemName::Heal_Bandages}, {95, ItemName::Heal_Bandages}}) {
    game().SaveHP(health, true);
    // The icon and the number need a moment to follow the new health; the key is pressed only
    // after they have been compared.
    advance(0.5);
    EXPECT_EQ(hud().pocketButtonUIMedicine->PocketIcon->sprite(), ItemManager::database()->item(medicine)->icon())
        << "he sees what the key would take";
    EXPECT_EQ(hud().pocketButtonUIMedicine->PocketCount->text(), toText(left(medicine)));
    const uint32_t before = left(medicine);
    press(Key::Digit3);
    EXPECT_EQ(left(medicine), before - 1) << "who needs medicine has no time for his bag, and each wound has its own";
  }
  // This press follows directly on the last one, with no new wound and no wait, and the count must
  // stay at 11.
  press(Key::Digit3);
  EXPECT_EQ(left(ItemName::Heal_Bandages), 11u) << "one press too many wastes nothing";
  // The medicine is taken straight from the bag, so using it must not fill the empty pocket.
  EXPECT_FALSE(Bag::GetCurrentSkillbarItem(2)) << "what lies in the pocket is his own choice";
}

TEST_F(HudTest, FastClicksSwitchSomethingOnceButFeedHimOn) {
  // Makes four real clicks, each a little over 0.1 seconds after the last, with a frame between
  // press and release so that the button sees both. The wait at the end lets the last one take
  // effect.
  const auto clickFast = [this](const Component& button) {
    input().moveMouse(needRectangle(button.object()).worldArea().centre());
    for (int clicks = 0; clicks < 4; ++clicks) {
      input().pressMouse(MouseButton::Left);
      frame();
      input().releaseMouse(MouseButton::Left);
      advance(0.1);
    }
    advance(0.5);
  };
  clickFast(*hud().SneakButton);
  // Four switches would end where they began, so sneaking is on only if the fast clicks counted as
  // one.
  EXPECT_TRUE(PlayerMainCharacterController::Instance->movementController->isSneaking);

  for (const ItemName weapon : {ItemName::Weapons_Ax, ItemName::Weapons_Bat}) Bag::AddItem(make(weapon));
  Bag::FindItemInventory(ItemName::Weapons_Bat)->Use();
  Bag::SetCurrentSkillbarItem(ItemName::Weapons_Ax, 0, 1);
  clickFast(*hud().pocketButtonUIFirst);
  // Swapping four times would put the bat back into his hand, so the axe proves a single swap.
  EXPECT_TRUE(Bag::GetCurrentEquippableItem(EquipmentName::Weapon, 0)->Is(ItemName::Weapons_Ax));

  Bag::AddItem(make(ItemName::CollectiveFood_Berries, 8));
  Bag::SetCurrentSkillbarItem(ItemName::CollectiveFood_Berries, 1, 8);
  game().SaveHunger(10, true);
  clickFast(*hud().pocketButtonUISecond);
  // Food is different: each of the four clicks eats one berry, 8 - 4 = 4. Hunger starts at 10 so
  // that there is room for all of them.
  EXPECT_EQ(Bag::GetCurrentSkillbarItem(1)->currentStackSize, 4u);
}

TEST_F(HudTest, ASmallerBackpackInAPocketWaitsUntilItsRoomSuffices) {
  Bag::AddItem(make(ItemName::Clothes_MilitaryBackpack));
  Bag::FindItemInventory(static_cast<uint32_t>(ItemName::Clothes_MilitaryBackpack))->Use();
  frame();
  InventoryItemBase* smaller = make(ItemName::Clothes_RegularBackpack);
  Bag::AddItem(smaller);
  Bag::SetCurrentSkillbarItem(smaller, 0);
  ASSERT_EQ(Bag::GetCurrentSkillbarItem(0), smaller);
  while (Bag::GetCountEmptySlotsInventory() > 4) Bag::AddItem(make(ItemName::Weapons_Bat));
  const auto worn = [] { return Bag::GetCurrentEquippableItem(EquipmentName::Bag, 0); };
  // The bag has been filled with bats until four slots are free, too few to give up the larger
  // backpack. The key must leave it on his back.
  press(Key::Digit1);
  EXPECT_TRUE(worn()->Is(ItemName::Clothes_MilitaryBackpack));
  // Four bats fewer make enough room. The rest are counted before the swap, to show that it loses
  // nothing.
  Bag::RemoveItem(static_cast<uint32_t>(ItemName::Weapons_Bat), 4, false);
  const uint32_t carried = Bag::GetItemCount(ItemName::Weapons_Bat, false);
  press(Key::Digit1);
  EXPECT_EQ(Bag::GetItemCount(ItemName::Weapons_Bat, false), carried);
  EXPECT_TRUE(worn()->Is(ItemName::Clothes_RegularBackpack));
}

TEST_F(HudTest, BesideAnOpenBoxTheButtonStillUsesWhatIsChosen) {
  restart();
  beginWith(R"({ "template": "World/Box_Crate", "position": [0, 0, 1.2] })");
  game().SaveHP(40, true);
  for (const ItemName kind : {ItemName::Clothes_TShirt, ItemName::Heal_Bandages}) Bag::AddItem(make(kind));
  findFirst<Framework::Inventory::BoxTrigger>()->object().find<TriggerBase>()->UseFromHere();
  advance(0.3);
  ASSERT_TRUE(Framework::General::UI::isOpen<Framework::Inventory::BoxUI>());
  for (const ItemName kind : {ItemName::Clothes_TShirt, ItemName::Heal_Bandages}) {
    const auto* item = Bag::FindItemInventory(static_cast<uint32_t>(kind));
    // The cast to a reference throws if the item lies in another kind of slot, so the test stops
    // there instead of using a wrong one. Setting the toggle chooses the item, and the button then
    // acts on the choice.
    dynamic_cast<ItemCollectionSlot&>(item->itemCollection->Item(item->index)).toggle->setOn(true);
    frame();
    InventoryWindow::Instance->chooseButton->tap();
    frame();
  }
  const auto* worn = Bag::GetCurrentEquippableItem(EquipmentName::Body, 0);
  EXPECT_TRUE(worn && worn->Is(ItemName::Clothes_TShirt));
  // More health than 40 means that the bandage was used. With a box open the button could also
  // have moved it there, and health would not have changed.
  EXPECT_GT(game().HP(), 40);
}

TEST_F(HudTest, SomeThingsTellTheirStoryWhenTheyAreTakenOutOfABox) {
  restart();
  beginWith(R"({ "template": "World/Box_Crate", "position": [0, 0, 1.2] })");
  auto* crate = findFirst<Framework::Inventory::BoxTrigger>()->object().find<TriggerBase>();
  crate->UseFromHere();
  advance(0.3);
  // The item enters the bag while the box is open, which is what counts as taking it out. The box
  // is closed before the text is read, as messages wait while a window is open.
  Bag::AddItem(make(ItemName::Trash_TeddyBear));
  crate->UnUse();
  advance(1);
  EXPECT_EQ(textOn(hud().QuestMessageText), "One of his paws is bandaged. Somebody practised on him.");
}

TEST_F(HudTest, EachHintGoesByItselfAndCountsAsSeen) {
  // Ties together the method that shows a hint, the field with its sign and the stored flag, so
  // that one loop can test them all. Pointers to members are used because the HUD is supplied at
  // the call.
  struct Hint {
    void (Status::*show)();
    const Ref<Object> Status::*sign;
    const StoredValue<bool>& seen;
  };
  const Hint hints[] = {{&Status::EnableAutoHint, &Status::AutoTutorial, Stored::kAutoHintSeen},
                        {&Status::EnableMailHint, &Status::MailTutorial, Stored::kMailHintSeen},
                        {&Status::EnableAttackHint, &Status::AttackTutorial, Stored::kAttackHintSeen},
                        {&Status::EnableCraftHint, &Status::CraftTutorial, Stored::kCraftHintSeen},
                        {&Status::EnableBuildingtHint, &Status::BuildingTutorial, Stored::kBuildingHintSeen}};
  for (const Hint& hint : hints) {
    // A flag left from earlier would count the hint as seen, so it is cleared before the hint is
    // asked for.
    hint.seen.set(false);
    (hud().*hint.show)();
    EXPECT_TRUE((hud().*hint.sign)->active()) << hint.seen.key;
  }
  // Whoever follows a hint needs it no longer.
  hud().OnAttackButtonDown();
  // Attacking takes its own hint away at once, without the 30 seconds that the others wait for.
  EXPECT_FALSE(hud().AttackTutorial->active());
  advance(30.2);
  for (const Hint& hint : hints) {
    EXPECT_FALSE((hud().*hint.sign)->active()) << hint.seen.key;
    EXPECT_TRUE(hint.seen.get()) << hint.seen.key;
  }
}

TEST_F(HudTest, TheAttackLastsAsLongAsItsKeyIsHeld) {
  const PlayerMainCharacterController& hero = *PlayerMainCharacterController::Instance;
  input().pressKey(Key::Space);
  // The press needs a moment to become an attack, so the flag is read 0.2 seconds later. The key
  // itself stays down until the release further on.
  advance(0.2);
  EXPECT_TRUE(hero.AttackFlag);
  // Also when the button goes from under the finger.
  hud().objectUI->setActive(false);
  advance(0.5);
  // Hiding the HUD ends the attack though the key is still down, and showing it again resumes the
  // attack without a new press.
  EXPECT_FALSE(hero.AttackFlag);
  hud().objectUI->setActive(true);
  advance(0.2);
  EXPECT_TRUE(hero.AttackFlag);
  input().releaseKey(Key::Space);
  advance(1);

  // Pressed behind a window, and still held when that has gone.
  hud().OpenSettingsWnd();
  advance(0.5);
  input().pressKey(Key::Space);
  advance(0.2);
  EXPECT_FALSE(hero.AttackFlag);
  press(Key::Escape);
  // Space has been down since before Escape. Closing the window is enough to start the attack.
  advance(1);
  EXPECT_TRUE(hero.AttackFlag);
  input().releaseKey(Key::Space);

  // Pressed during a scene that ends in a fight; a tap has only skipped it.
  for (const bool isTap : {true, false}) {
    hud().objectUI->setActive(false);
    advance(1);
    input().pressKey(Key::Space);
    advance(0.1);
    hud().objectUI->setActive(true);
    advance(0.1);
    if (isTap) input().releaseKey(Key::Space);
    advance(0.5);
    // The key went down while the HUD was hidden. If it is let go soon after the HUD returns, no
    // attack follows; if it is held for another half second, one does.
    EXPECT_EQ(hero.AttackFlag, !isTap);
    // Releases the key in both cases, a second time after a tap, so that the next part begins with
    // it up.
    input().releaseKey(Key::Space);
    advance(1);

    // And a window that has answered to it.
    hud().OpenSettingsWnd();
    advance(0.5);
    input().pressKey(Key::Space);
    // Marks the press as used by the window. A key that is still held after the window has closed
    // must start the attack all the same.
    input().take(Key::Space);
    advance(0.1);
    press(Key::Escape);
    if (isTap) input().releaseKey(Key::Space);
    advance(1);
    EXPECT_EQ(hero.AttackFlag, !isTap);
    input().releaseKey(Key::Space);
  }
}

TEST_F(HudTest, AHintGoesByItselfAndCountsAsSeen) {
  hud().EnableSneakHint();
  // The hint lasts between 29 and 31 seconds and marks itself as seen without any action of his.
  advance(29);
  EXPECT_TRUE(hud().SneakTutorial->active());
  advance(2);
  EXPECT_FALSE(hud().SneakTutorial->active());
  EXPECT_TRUE(SettingsExtension::GetBool("Hint_Sneak"));
}

TEST_F(HudTest, BoostsHaveTilesWhileTheyRun) {
  // The menu is hidden while nothing runs, so the search has to include inactive objects.
  auto& menu = *hud().object().findBelow<BoosterMenu>(Inactive::Include);
  EXPECT_FALSE(menu.object().active());
  Boost::of(Boost::Resistance).saveStrength(10);
  Boost::of(Boost::Resistance).saveEnd(GameManager::CurrentDate() + 3);
  // Called directly, so that the tile is there at once. The boost ends after three seconds, and
  // the wait of four below must hide the menu without another call.
  menu.CheckBoosters();
  EXPECT_TRUE(menu.tinctureItem_0->isRunning());
  EXPECT_EQ(menu.tinctureItem_0->parameter->text(), "+ 10%");
  // Seconds are shown below a minute, but 59.6 already rounds to a full one. From there the minute
  // that has begun is counted too, so 59.6 and 90 both read "2 min".
  for (const auto& [seconds, text] : {std::pair(59.0f, "59 sec"), {59.6f, "2 min"}, {90.0f, "2 min"}}) {
    menu.tinctureItem_0->TinctureTimer(seconds);
    EXPECT_EQ(menu.tinctureItem_0->timer->text(), text);
  }
  advance(4);
  EXPECT_FALSE(menu.object().active());

  Store::Instance->AddXP(2);
  EXPECT_TRUE(menu.xpBooster->isRunning());
  // These are minutes: 3700 is 2 days (2880) and 820 minutes, that is 13 hours and a rest that is
  // dropped. 59.5 is cut to 59 here, unlike the seconds above.
  for (const auto& [minutes, text] : {std::pair(3700.0f, "2 ds 13 h"), {59.5f, "59 min"}, {61.0f, "1 h 1 min"}}) {
    menu.xpBooster->UpdateLabel(minutes);
    EXPECT_EQ(menu.xpBooster->timer->text(), text);
  }
}

TEST_F(HudTest, TheFirstTinctureThatHeDrinksBringsThePanel) {
  Bag::AddItem(make(ItemName::Heal_TinctureOfStrength));
  // Takes the first slot of the first collection, so the tincture must be the first thing in the
  // bag.
  Bag::GetLootToCollections().front()->itemAt(0)->Use();
  frame();
  const TinctureItem& tile = *hud().object().findBelow<BoosterMenu>(Inactive::Include)->tinctureItem_1;
  EXPECT_TRUE(tile.isRunning());
  EXPECT_NE(tile.tinctureIcon->sprite(), "");
}

TEST_F(HudTest, APulseRestsWhileTheSurvivorIsBusy) {
  auto& pulse = createObject("Pulse").add<SpriteGreenPulse>();
  pulse.animator = &pulse.object().add<Animator>();
  auto& legs = *PlayerMovementController::Instance;
  // StopPulse asks what he is doing: while he is idle it leaves the animator running, and while he
  // interacts it switches it off.
  pulse.StopPulse();
  EXPECT_TRUE(pulse.animator->isEnabled());
  legs.SetInteracting();
  pulse.StopPulse();
  EXPECT_FALSE(pulse.animator->isEnabled());
  legs.SetIdle();
  // Nobody calls the pulse again; it has to notice by itself within about two seconds that he is
  // idle.
  advance(2.1);
  EXPECT_TRUE(pulse.animator->isEnabled());
}

}  // namespace
