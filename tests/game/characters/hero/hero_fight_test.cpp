/*
 * Drives the hero through his buttons and stick in a running location and checks what his attacks
 * do to the enemies before him. Strawman writes down the damage of every blow, so tests read
 * count, strength and order from one list, while StrawLegs lets a test say whether the enemy is
 * hunting. Time passes only when a test calls advance, frame or a helper built on them, so a press
 * has no lasting effect until then. The hero, his stats and the inventory are shared through
 * static members and globals, and the fixture begins a location before each test body.
 */
#include <set>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/special_attack.h"
#include "game/characters/weapon_controller.h"
#include "game/core/player/boosts.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

// Stands still and notes what it takes.
class Strawman : public BaseCharacterController {
 public:
  // The action started here keeps his distance to the hero up to date without moving him.
  void onStart() override {
    BaseCharacterController::onStart();
    start(StationaryCalculateDistanceToPlayer());
  }
  // Since emplace_back returns a reference to the new entry, the full damage is handed back as the
  // damage taken. Health is never lowered here, so no number of blows kills him. A test that wants
  // him dead calls Die on his legs and, where it matters, sets Health to 0 itself.
  int TakeDamage(int damage, DamageType, bool, bool, float) override { return hits.emplace_back(damage); }

  std::vector<int> hits;
};

class StrawLegs : public BaseMovementController {
 public:
  bool huntsTheHero() const override { return true; }
  // The blow from behind depends on this answer, so a test can flip it without the strawman doing
  // anything.
  bool isHuntingNow() const override { return hunts; }

  bool hunts = false;
};

REGISTER(Strawman)
REGISTER(StrawLegs)

class HeroFight : public HeroTest {
 protected:
  HeroFight() { beginWith(); }

  // Agent and legs are added before the Strawman himself. The radius of 0.5 matters to tests that
  // reckon in gaps: a gap of 2.5 m needs 3 m between the centres. A tenth of a second passes
  // before the reference is returned, so the hero has had time to notice him.
  Strawman& strawman(Vector3 at, const char* tag = "Enemy") {
    Object& object = createObject("Strawman");
    object.setTag(tag);
    object.setPosition(at);
    object.add<Agent>().radius = 0.5f;
    object.add<StrawLegs>();
    auto& man = object.add<Strawman>();
    advance(0.1);
    return man;
  }

  // The button is down for exactly one frame, which makes it a tap and not a hold. The default
  // wait is long enough for a blow to land and the hero to come to rest; a short wait leaves him
  // in mid-blow or still on his way.
  void tapAttack(double thenWait = 3) {
    hero().Attack(true, true);
    frame();
    hero().StopAttack();
    advance(thenWait);
  }
};

TEST_F(HeroFight, ATapIsOneBlowEvenAfterAWalkAndAHeldButtonGoesOn) {
  Strawman& man = strawman({0, 0, 6});
  tapAttack();
  // Comparing the whole list proves two things at once: there was a single blow, and bare hands do
  // 6 damage.
  EXPECT_EQ(man.hits, std::vector{6});
  EXPECT_EQ(legs().State, State::Idle);

  hero().Attack(true, true);
  advance(5);
  // One blow is left over from the tap, and five seconds of holding add five times the attack
  // rate. The tolerance of one covers a blow that falls just inside or outside the span.
  EXPECT_NEAR(man.hits.size(), 1 + 5 * Hero::BaseUnarmedAttackSpeed, 1);
  hero().StopAttack();
  EXPECT_TRUE(happensWithin(1, [] { return legs().State == State::Idle; }));
}

TEST_F(HeroFight, OnceABlowHasLandedHeCanStepAwayButStrikesNoSoonerForIt) {
  Strawman& man = strawman({0, 0, 1.5f});
  // Waits for an exact count, so it has to be called before the next blow can land.
  const auto strikes = [&](size_t blows) { return happensWithin(3, [&] { return man.hits.size() == blows; }); };
  hero().Attack(true, true);
  ASSERT_TRUE(strikes(1));
  const double first = time().now();
  hero().StopAttack();
  input().setAxis("Vertical", 1);
  // Only a tenth of a second after the blow has landed, the stick must already win over the rest
  // of the attack.
  advance(0.1);
  EXPECT_EQ(legs().State, State::Moving);

  input().setAxis("Vertical", 0);
  hero().Attack(true, true);
  ASSERT_TRUE(strikes(2));
  // The step must not shorten the pause between blows. A full pause is one divided by the attack
  // rate, and 5 percent is allowed for the moment at which the hit is noticed.
  EXPECT_GE(time().now() - first, 0.95 / Hero::BaseUnarmedAttackSpeed);
}

TEST_F(HeroFight, WithTheButtonHeldHeStillStepsOutOfAMarkAndGoesBackWhenTheBlowHasFallen) {
  // With the camera turned as it is, pushing the stick up leads towards (-1, 0, 1), so this enemy
  // stands straight ahead of the stick.
  Strawman& man = strawman({-1, 0, 1});
  auto& slam = man.object().add<SlamAttack>();
  slam.radius = 1.2f;
  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(3, [&] { return man.hits.size() == 1; }));
  slam.PerformAttack();
  tilt(0, 1, 2);
  EXPECT_GT(man.hits.size(), 1u) << "whoever steers at his enemy strikes on";
  ASSERT_TRUE(slam.threatens(place()));

  // The attack button is still down. Pulling the stick back must take him out of the mark, and for
  // the next two seconds he has to wait outside instead of walking back in to strike.
  tilt(0, -1, 1.5);
  EXPECT_FALSE(slam.threatens(place()));
  const size_t before = man.hits.size();
  advance(2);
  EXPECT_FALSE(slam.threatens(place()));
  EXPECT_EQ(man.hits.size(), before);
  slam.CancelAttack();
  // Nothing is pressed anew here: with the slam called off, the held button alone brings him back.
  EXPECT_TRUE(happensWithin(3, [&] { return man.hits.size() > before; }));
}

TEST_F(HeroFight, LetGoWhileHeRunsAwayTheAttackButtonDoesNotStopHim) {
  Strawman& man = strawman({0, 0, 1.5f});
  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(3, [&] { return man.hits.size() == 1; }));
  hero().StopAttack();
  input().setAxis("Vertical", -1);
  advance(0.1);
  hero().Attack(true, true);
  advance(1.5);
  // The enemy is put one step from the hero, well within reach, so letting go of the button has
  // every chance to turn him round if it still counts as an order to strike.
  man.object().setPosition(place() + kForward);  // he is after him
  hero().StopAttack();
  advance(0.2);
  EXPECT_EQ(legs().State, State::Moving);
}

TEST_F(HeroFight, RunUpToAnEnemyWithTheButtonHeldHeStrikes) {
  // This lies on the diagonal that the stick pushed up follows, so he runs right into the enemy.
  Strawman& man = strawman({-3.5f, 0, 3.5f});
  hero().Attack(true, true);
  tilt(0, 1, 4);
  EXPECT_GT(man.hits.size(), 1u);
}

TEST_F(HeroFight, TheNearestEnemyInRangeIsTheTarget) {
  // The nearest of all, but without the enemy's tag he must never be chosen.
  strawman({0, 0, 1}, "Untagged");
  Strawman& far = strawman({0, 0, 7.6f});
  // 7.6 m is too far to be a target, while the 6 m to which the same strawman is moved later is
  // near enough.
  EXPECT_FALSE(hero().enemyTarget);
  Strawman& near = strawman({5, 0, 0});
  far.object().setPosition({0, 0, 6});
  advance(0.1);
  EXPECT_EQ(hero().enemyTarget.get(), &near.object());
  // Die alone, with Health untouched, must drop him as a target within a single frame.
  near.MovementController()->Die();
  frame();
  EXPECT_EQ(hero().enemyTarget.get(), &far.object());
}

TEST_F(HeroFight, EveryKindOfWeaponHasItsOwnClipAndHitsOnceWithIt) {
  Strawman& man = strawman({0, 0, 1.5f});
  std::set<WeaponSubtype> kinds;
  std::set<std::string> poses;
  for (Item* kind : ItemManager::database()->items) {
    // The insertion doubles as the test for repeats: it fails for a subtype already seen, so just
    // the first weapon of each subtype is tried. Empty database entries are skipped first.
    if (!kind || kind->weaponType == WeaponType::None || !kinds.insert(kind->WeaponSubtype).second) continue;
    SCOPED_TRACE(kind->name());
    // Clears away the weapon of the last round, so that the new one is the one that ends up in his
    // hand.
    Inventory::RemoveAllItemsInventory(false);
    const Item& weapon = wear(static_cast<ItemName>(kind->ID()));
    ASSERT_EQ(hero().currentInventoryWeapon.get(), &weapon);
    EXPECT_TRUE(hero().currentWeaponGO->find<Model>()->shownLook());

    man.hits.clear();
    // The short wait keeps him in the middle of the blow, where the animator still shows the
    // attack clip. Its pose must be new to the set, or two kinds of weapon share a clip.
    tapAttack(0.1);
    EXPECT_TRUE(poses.insert(hero().animator->state()->pose()).second);
    advance(3);
    EXPECT_EQ(man.hits, std::vector{static_cast<int>(statValue(weapon.stats, "Damage"))});
    // Durability counts upwards from 0 as the weapon wears, so one hit leaves 1.
    EXPECT_EQ(weapon.durability(), 1);
    EXPECT_EQ(legs().State, State::Idle);
  }
  // One subtype is expected to have no weapon in the database. A further subtype added without an
  // item makes this fail.
  EXPECT_EQ(kinds.size(), membersOf<WeaponSubtype>().size() - 1);
}

TEST_F(HeroFight, WhateverHeCanWearOrHoldHasALook) {
  for (Item* kind : ItemManager::database()->items) {
    // The cast yields null both for an empty entry and for an item that cannot be equipped, so one
    // check skips both.
    if (!dynamic_cast<EquippableInventoryItem*>(kind)) continue;
    EXPECT_TRUE(LookBook::shared().find(kind->icon())) << kind->name();
  }
}

TEST_F(HeroFight, ABlowFromBehindCountsOnlyAgainstWhoDoesNotHunt) {
  Strawman& man = strawman({0, 0, 1.5f});
  wear(ItemName::Weapons_BoneAx);
  statMeleeWeaponDamageAmplification.set(20, true);
  // With the boost off, just the amplification set above acts on the damage.
  Boost::of(Boost::MeleeDamage).runs = false;
  for (const bool hunts : {false, true}) {
    man.object().find<StrawLegs>()->hunts = hunts;
    // A blow ends the sneaking, so it has to begin anew for each round.
    hero().Sneak();
    tapAttack();
    EXPECT_FALSE(legs().isSneaking);
  }
  // The same sneaking blow does 30 to the one who does not hunt and only 12 to the one who does.
  EXPECT_EQ(man.hits, (std::vector{30, 12}));
}

TEST_F(HeroFight, ShotsWeakenBeyondTheGunsRangeAndAWallMakesHimWalk) {
  Item& gun = give(ItemName::Weapons_SmugglingPistol);
  // Taken by reference, since the range has to change in the gun itself and not in a copy.
  for (auto& stat : gun.stats) {
    if (stat.isOf("Attack Range")) stat.SetFloatValue(3);
  }
  if (!dynamic_cast<EquippableInventoryItem&>(gun).isEquipped()) gun.Use();
  frame();
  hero().WeaponSwitch();
  Strawman& man = strawman({0, 0, 3});
  for (const float gap : {2.5f, 4.5f, 6.5f}) {
    // The strawman's radius is added to the gap, so with a range of 3 the first shot is inside it
    // and the other two are 1.5 and 3.5 m beyond.
    man.object().setPosition(place() + kForward * (gap + 0.5f));
    advance(0.1);
    tapAttack(1.5);
  }
  ASSERT_EQ(man.hits.size(), 3u);
  EXPECT_EQ(man.hits[0], 20);
  EXPECT_EQ(man.hits[1], 11);
  EXPECT_NEAR(man.hits[2], 3, 1);

  // The screen is 1 m wide and covers z from 2.9 to 3.1, between the hero and the strawman, who by
  // now stands 7 m off. A fourth hit is possible only once he has walked to where the line of fire
  // is free.
  content("templates/Screen.json", R"({ "position": [0, 1, 3], "BoxCollider": { "size": [1, 2, 0.2] } })");
  instantiate(*loadTemplate("Screen"));
  advance(0.1);
  tapAttack();
  EXPECT_GT(place().z, 2.8f);
  EXPECT_EQ(man.hits.size(), 4u);
}

TEST_F(HeroFight, AnAutomaticGunIsHeardForAsLongAsItFires) {
  wear(ItemName::Weapons_MP5Machine);
  strawman({-3.5f, 0, 3.5f});
  const Ref<SoundSource> gun = hero().currentWeaponGO->find<WeaponController>()->audioSource;
  // Both are needed: a single shot plays without looping, and a source may be set to loop while
  // silent.
  const auto fires = [&gun] { return gun->isPlaying() && gun->loops; };

  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(2, fires));
  // Twenty looks a tenth of a second apart cover two seconds, so a gap in the sound between shots
  // would be noticed.
  for (int look = 0; look < 20; ++look, advance(0.1)) EXPECT_TRUE(fires());
  hero().StopAttack();
  EXPECT_TRUE(happensWithin(1, [&fires] { return !fires(); }));

  // Thrown off his feet, he never lowers it.
  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(2, fires));
  // The button stays down, so the sound must be ended by the throw itself and not by a release.
  hero().ApplyForce(kRight, 100);
  EXPECT_TRUE(happensWithin(1, [&fires] { return !fires(); }));
}

TEST_F(HeroFight, HoweverLongHeHasFiredHeShootsAgainSoonAfterAStepAway) {
  wear(ItemName::Weapons_MP5Machine);
  Strawman& man = strawman({-3.5f, 0, 3.5f});
  hero().Attack(true, true);
  advance(5);
  // The button is held all through the step. Five seconds of fire must not have piled up a pause
  // that outlasts the two seconds allowed below.
  tilt(0, -1, 0.5);
  const size_t before = man.hits.size();
  EXPECT_TRUE(happensWithin(2, [&] { return man.hits.size() > before; }));
}

TEST_F(HeroFight, AWeaponThatBreaksIsReplacedFromThePockets) {
  Strawman& man = strawman({0, 0, 1.5f});
  Item& bat = wear(ItemName::Weapons_Bat);
  // One point short of the limit, so the very next hit breaks the bat.
  bat.SetDurability(bat.MaxDurability() - 1);
  Item& machete = give(ItemName::Weapons_Machete);
  Inventory::SetCurrentSkillbarItem(&machete, 1);
  int breaks = 0;
  Hero::OnActiveWeaponBreak.add([&] { ++breaks; });

  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(3, [&] { return man.hits.size() == 2; }));
  // The first blow is the bat's 13 and the second already the machete's 17, though the button was
  // pressed only once.
  EXPECT_EQ(man.hits, (std::vector{13, 17}));
  EXPECT_EQ(breaks, 1);
  EXPECT_EQ(hero().currentInventoryWeapon.get(), &machete);
}

TEST_F(HeroFight, PerksPartsAndBoostsChangeHisFigures) {
  meleePerk_UnarmedFlatDamageIncrease.set(4, true);
  meleePerk_DamageIncrease.set(25, true);
  // The flat bonus comes before the percentage: 6 + 4 is 10, and a quarter more makes 12.5, cut to
  // 12. The other way round it would be 11.
  EXPECT_EQ(hero().currentDamage, 12);
  EXPECT_EQ(hero().currentStealthDamage, 20);

  Item& gun = wear(ItemName::Weapons_SmugglingPistol);
  gun.AddWeaponModification(WeaponModification::Barrel);
  gun.AddWeaponModification(WeaponModification::Optics);
  hero().WeaponSwitch();
  // The same pistol without parts does 20.
  EXPECT_EQ(statDamage2.value(), 30);
  EXPECT_FLOAT_EQ(hero().currentHeadshotChance, 0.2f);
  EXPECT_TRUE(hero().currentWeaponGO->descendant("Optics")->active());

  // A minute outlasts the three seconds of tapAttack, so it is the attack, not the clock, that
  // ends the invisibility.
  Boost::of(Boost::Invisibility).secondsLeft = 60;
  statInvisibleGenom.set(1, true);
  EXPECT_TRUE(Hero::IsInvisibleGenomActive);
  tapAttack();
  EXPECT_FALSE(Hero::IsInvisibleGenomActive);
}

// Worked from the table: 10 armour takes 8 of 20, and 100 armour takes no more than four fifths,
// so 50 leaves 10. A wound of 1 still costs 1. The share without armour counts only when there is
// none: 20 becomes 15, but with 10 armour it stays 12, not 9. Shares against blows multiply: 20 ×
// 0.8 × 0.5 is 8. Damage of type None passes whole.
TEST(Defence, TakesItsShareOfEachKindOfWound) {
  const struct {
    Defence defence;
    DamageType type;
    int damage, left;
  } cases[] = {{{.armour = 10}, DamageType::Hit, 20, 12},
               {{.armour = 1}, DamageType::Hit, 20, 20},
               {{.armour = 100}, DamageType::Hit, 1, 1},
               {{.armour = 100}, DamageType::Trap, 50, 10},
               {{.armour = 100}, DamageType::None, 50, 50},
               {{.withoutArmour = 0.25f}, DamageType::Shoot, 20, 15},
               {{.armour = 10, .withoutArmour = 0.25f}, DamageType::Shoot, 20, 12},
               {{.againstBlows = 0.5f}, DamageType::Shoot, 20, 20},
               {{.extraResistance = 0.2f, .againstBlows = 0.5f}, DamageType::Hit, 20, 8},
               {{.gas = 1}, DamageType::ToxicGas, 10, 0}};
  // The distance from the start of the array names the failing case by its index.
  for (const auto& one : cases) EXPECT_EQ(one.defence.reduce(one.damage, one.type), one.left) << &one - cases;
}

TEST_F(HeroFight, ClothesAreSeenOnHimAndWearUnderBlowsUntilTheyBreak) {
  Item& jeans = wear(ItemName::Clothes_Jeans);
  // Held by reference, so the check at the end sees the clothes as they are then.
  const auto& looks = hero().currentBodyController->BodyBaseVisuals->worn;
  EXPECT_TRUE(looks.contains("WornLegs"));
  ASSERT_GT(hero().currentArmorValue, 0);

  // The next blow that wears the jeans breaks them, which shows that radiation and untyped damage
  // do not wear clothes.
  jeans.SetDurability(jeans.MaxDurability() - 1);
  hero().TakeDamage(10, DamageType::Radiation, true, false, 0);
  hero().TakeDamage(5, DamageType::None, true, false, 0);
  EXPECT_EQ(GameManager::Instance->radiation(), 10);
  // Radiation fills its own counter and costs health as well: 100 - 10 - 5 is 85.
  EXPECT_EQ(hero().Health, 85);
  EXPECT_FALSE(jeans.IsBroken());

  hero().TakeDamage(5, DamageType::Hit, true, false, 0);
  frame();
  EXPECT_EQ(hero().currentArmorValue, 0);
  EXPECT_FALSE(looks.contains("WornLegs"));
  EXPECT_EQ(statHP.value(), hero().Health);
  EXPECT_EQ(GameManager::Instance->HP(), hero().Health);
}

TEST_F(HeroFight, KnockedDownInMidBlowHeStrikesNoMoreAndGetsUp) {
  Strawman& man = strawman({0, 0, 1.5f});
  hero().Attack(true, true);
  // Far enough for the blow to have begun, too early for it to have landed.
  advance(0.25);
  hero().ApplyForce(kRight, 400);
  hero().StopAttack();
  tilt(1, 0, 0.8);
  // While he is down, the stick is ignored and his position stays put; only when he is back in
  // Idle has it moved to the side he was thrown to.
  EXPECT_LT(place().length(), 0.1f);
  EXPECT_TRUE(happensWithin(3, [] { return legs().State == State::Idle; }));
  EXPECT_GT(place().x, 0.5f);
  EXPECT_TRUE(man.hits.empty());
}

TEST_F(HeroFight, WithTheButtonStillHeldHeFightsOnOnceHeIsUp) {
  Strawman& man = strawman({0, 0, 1.5f});
  hero().Attack(true, true);
  advance(0.25);
  hero().ApplyForce(kRight, 400);
  EXPECT_TRUE(happensWithin(8, [&] { return man.hits.size() >= 2; }));

  // Also where he has pressed it while the drone was bringing him back.
  hero().StopAttack();
  advance(2);
  // Armour takes nothing off this type, so the full 1000 lands and kills him.
  hero().TakeDamage(1000, DamageType::None, true, false, 0);
  advance(2);
  man.hits.clear();
  hero().Reanimate();
  // The press falls into the time of his return, before he can act on it, and has to be remembered
  // until he can.
  advance(0.3);
  hero().Attack(true, true);
  EXPECT_TRUE(happensWithin(8, [&] { return man.hits.size() >= 2; }));
}

TEST_F(HeroFight, PressedAtHisWorkAndHeldTheButtonIsHeardAfterIt) {
  instantiate(*loadTemplate("World/Rock_Stone"), {-1.5f, 0, 0}, {});
  give(ItemName::Weapons_BoneHammer);
  advance(0.5);
  hero().Interact();
  ASSERT_TRUE(happensWithin(3, [] { return legs().State == State::Interacting; }));
  Strawman& man = strawman({0, 0, 1.5f});
  // The use button is let go and the attack pressed while he is still at work, so the attack must
  // wait for the work to end and then go on as a held one.
  hero().StopInteract();
  hero().Attack(true, true);
  EXPECT_TRUE(happensWithin(8, [&] { return man.hits.size() >= 2; }));
}

TEST_F(HeroFight, WithTheButtonStillHeldHeGoesForTheNextOneWhenTheFirstDiesOnTheWay) {
  Strawman& first = strawman({0, 0, 7});
  hero().Attack(true, true);
  advance(0.3);
  // After 0.3 seconds he is still on his way. He must come to rest despite the held button, and
  // then set out for the next enemy without a new press.
  first.MovementController()->Die();
  EXPECT_TRUE(happensWithin(1, [] { return legs().State == State::Idle; }));
  Strawman& next = strawman({5, 0, 0});
  EXPECT_TRUE(happensWithin(5, [&] { return next.hits.size() >= 2; }));
}

TEST_F(HeroFight, HeSetsOutForNoBarrelButBlowsUpTheOneBesideHim) {
  Object& drum = instantiate(*loadTemplate("Enemies/FuelDrum"), {1, 0, 3}, {});
  auto* barrel = drum.find<BaseCharacterController>();
  Strawman& man = strawman({0, 0, 1.5f});
  hero().Attack(true, true);
  ASSERT_TRUE(happensWithin(3, [&] { return !man.hits.empty(); }));
  man.MovementController()->Die();
  // Blows leave a strawman's Health as it was, so it is set to 0 by hand along with Die.
  man.Health = 0;
  advance(4);
  // The button was held for four seconds with the barrel some three metres from where he began,
  // and it was no reason to walk.
  EXPECT_FALSE(barrel->isDead());
  Strawman& farther = strawman({0, 0, 6});
  EXPECT_TRUE(happensWithin(5, [&] { return !farther.hits.empty(); }));
  EXPECT_FALSE(barrel->isDead());

  farther.MovementController()->Die();
  farther.Health = 0;
  hero().StopAttack();
  // Four metres from the barrel he stays where he is; the second warp puts him one metre from it,
  // and there the same button makes him strike.
  hero().navAgent->warp({-3, 0, 3});
  advance(1);
  hero().Attack(true, true);
  advance(4);
  EXPECT_FALSE(barrel->isDead());
  hero().StopAttack();
  hero().navAgent->warp({1, 0, 2});
  advance(1);
  hero().Attack(true, true);
  EXPECT_TRUE(happensWithin(5, [&] { return barrel->isDead(); }));
}

TEST_F(HeroFight, PressedAgainOnHisWayTheButtonCountsAsHeld) {
  Strawman& man = strawman({0, 0, 7});
  tapAttack(0.3);
  // The rest of the test means something only if the second press comes before he has arrived.
  ASSERT_TRUE(hero().IsMovingToAttack);
  hero().Attack(true, true);
  // The tap alone would give one blow, so three prove that the later press turned it into a hold.
  EXPECT_TRUE(happensWithin(8, [&] { return man.hits.size() >= 3; }));
}

TEST_F(HeroFight, HeIsFreeAgainWhenHisGettingUpIsCutOff) {
  hero().Sneak();
  hero().ApplyForce(kRight, 400);
  advance(1.3);
  // Breaks into the clip of his getting up, so the state he was forced into has to be cleared
  // without that clip running to its end.
  hero().PlayIdleAnimation();
  EXPECT_TRUE(happensWithin(0.5, [] { return legs().State == State::Idle; }));
  EXPECT_FALSE(hero().forcedOut);
}

TEST_F(HeroFight, HeBeatsOneOfTheDeadAndBleedsForIt) {
  Object& walker = instantiate(*loadTemplate("Enemies/Walker"), {0, 0, 6}, {});
  auto* enemy = walker.find<BaseCharacterController>();
  advance(0.5);
  hero().Attack(true, true);
  EXPECT_TRUE(happensWithin(20, [&] { return enemy->isDead(); }));
  hero().StopAttack();
  advance(2);
  EXPECT_LT(hero().Health, 100);
  EXPECT_GT(GameManager::Instance->Experience(), 0);
  EXPECT_EQ(hero().HuntingEnemiesCount, 0);
  EXPECT_EQ(legs().State, State::Idle);
}

TEST_F(HeroFight, TheStickLeadsAsTheCameraSeesItAndSlidesAlongBodies) {
  // So slight a tilt lies in the dead zone and must not move him.
  tilt(0.05f, 0.05f, 0.5);
  EXPECT_LT(place().length(), 0.05f);
  tilt(0, 1, 1);
  EXPECT_LT(angleBetween(place().atHeight(0), {-1, 0, 1}), 10);
  EXPECT_GT(place().length(), 2.8f);

  const Vector3 ahead = hero().object().forward();
  // Slightly to the right of his path, so that he can slide past instead of being stopped head-on.
  Strawman& man = strawman(place() + ahead * 2 + hero().object().right() * 0.3f);
  float nearest = 10;
  input().setAxis("Vertical", 1);
  EXPECT_TRUE(happensWithin(3, [&] {
    nearest = std::min(nearest, distance(place(), man.object().position()));
    // Projected on his heading, he has to be more than a metre past the strawman; the smallest
    // distance noted on the way shows that the bodies did not run through each other.
    return dot(place() - man.object().position(), ahead) > 1;
  }));
  EXPECT_GT(nearest, 0.7f);
}

}  // namespace
