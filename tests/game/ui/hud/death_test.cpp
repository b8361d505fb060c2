/*
 * Kills the hero and follows both ways back to life that the death popup offers. The reanimate
 * button uses up a drone and leaves him his things where he fell; the resurrect button loads a
 * scene, either home or the one that the story prescribes. Each test calls die() first and then
 * works the popup with taps or keys. After a choice that loads a scene, arrive() has to come
 * before anything is checked, and hero(), popup() and hud() are asked anew each time instead of
 * being kept.
 */
#include "engine/platform/gamepad.h"
#include "engine/widgets/translation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_loader.h"
#include "game/ui/helpers/button_keys.h"
#include "game/ui/hud/hud_button.h"
#include "tests/game/ui/hud_test.h"

namespace {

class DeathTest : public HudTest {
 protected:
  static PlayerMainCharacterController& hero() { return *PlayerMainCharacterController::Instance; }
  static DeathPopupHelper& popup() { return *hud().deathPopUp->find<DeathPopupHelper>(); }

  // Deals far more damage than he has health, then waits up to ten seconds for the popup and 1.1
  // more before it is used. A failed ASSERT_TRUE ends this method alone, not the test that called
  // it.
  void die() {
    hero().TakeDamage(9999, DamageType::None, false, false, 0);
    for (int waited = 0; waited < 10 && !hud().deathPopUp->active(); ++waited) advance(1);
    ASSERT_TRUE(hud().deathPopUp->active());
    advance(1.1);
  }
};

TEST_F(DeathTest, ADroneBringsHimBackWithHisThingsWhileHeHasOne) {
  Bag::AddItem(make(ItemName::Heal_Bandages, 3));
  die();
  // Escape must not close this popup, since he would be left dead without a choice.
  press(Key::Escape);
  EXPECT_TRUE(popup().isRunning());
  popup().reanimateButton->tap();
  advance(15);
  EXPECT_FALSE(hero().isDead());
  EXPECT_EQ(Bag::GetItemCount(ItemName::Heal_Bandages, false), 3u);
  EXPECT_EQ(game().reanimator(), 0);

  // The first death used up the last drone, so now the button is dimmed, its key is hidden and R
  // does nothing. Enter then falls to the other button.
  die();
  EXPECT_FALSE(popup().reanimateButton->isInteractive());
  const auto* key = popup().reanimateButton->object().findBelow<KeyCap>(Inactive::Include);
  EXPECT_FALSE(key->object().active()) << "no key for what can't be pressed";
  EXPECT_FALSE(popup().supply->active()) << "nothing is counted that he does not have";
  press(Key::R);
  advance(1);
  EXPECT_TRUE(hero().isDead());
  press(Key::Enter);
  arrive();
  EXPECT_EQ(scenes().active().name(), "Home") << "Enter belongs to the bright button";
}

TEST_F(DeathTest, NoKeyThatHeWantsForSomethingElseWakesHimWhileADroneCanCome) {
  die();
  // Inactive buttons are included, so keys of hidden parts of the HUD are tried as well. None of
  // them may start loading a scene.
  for (const HudButton* other : findEvery<HudButton>(Inactive::Include)) {
    press(other->key);
    EXPECT_FALSE(LocationLoader::Instance->IsWorked()) << textOf(other->key);
  }
  const Key key = popup().resurrectButton->object().find<ButtonKey>()->key;
  EXPECT_TRUE(std::ranges::count(Gamepad::kButtons, key, &Gamepad::Button::key)) << "he may have a gamepad";
  press(key);
  EXPECT_TRUE(LocationLoader::Instance->IsWorked());
}

TEST_F(DeathTest, HeWakesAtHomeWholeAndEmptyHanded) {
  Bag::AddItem(make(ItemName::Heal_Bandages, 3));
  game().SaveHunger(5, true);
  die();
  popup().resurrectButton->tap();
  // The second tap comes while the first is already being carried out and must change nothing.
  popup().resurrectButton->tap();
  arrive();
  EXPECT_EQ(scenes().active().name(), "Home");
  EXPECT_FALSE(hero().isDead());
  EXPECT_EQ(game().HP(), 100);
  // Hunger is compared with a little room below 100, unlike health.
  EXPECT_GT(game().hunger(), 99);
  EXPECT_EQ(Bag::GetItemCount(ItemName::Heal_Bandages, false), 0u);
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("TimeAtHome"));
}

TEST_F(DeathTest, HeWakesWhereTheStoryKeepsHim) {
  // A stored name that fits no scene counts as no prescription at all.
  Stored::kBlockedSceneName.set("No such place");
  EXPECT_FALSE(Resurrection::prescribedScene());

  Stored::kBlockedSceneName.set(kBareScene);
  die();
  popup().resurrectButton->tap();
  arrive();
  EXPECT_EQ(scenes().active().name(), kBareScene);
  EXPECT_EQ(Stored::kNameNextScene.get(), kBareScene);
  EXPECT_FALSE(hero().isDead());
  EXPECT_FALSE(hud().deathPopUp->active());
}

TEST_F(GameTest, TheTimeHeLastedLeavesOutEmptyDaysAndHours) {
  // Days and hours are dropped when they are zero, but minutes and seconds stay: (0, 0, 0, 7)
  // gives "0 m 7 s".
  EXPECT_EQ(Status::GetText_LivedTime(0, 0, 0, 7), "0 m 7 s");
  EXPECT_EQ(Status::GetText_LivedTime(2, 0, 5, 0), "2 d 5 m 0 s");
}

}  // namespace
