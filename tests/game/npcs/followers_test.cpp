/*
 * Drives a follower through quest messages and checks how he walks, fights, falls, heals and
 * remembers. The fixture writes a quest whose Bring message places him in a small scene; tests
 * then send orders by his id, let time pass with advance, and look at his position, health or
 * animation. Restarting and sending Bring again shows what comes back from his record, which is
 * kept as a tag on the player's quest. Each call of pim looks him up anew, because a restart
 * replaces the object.
 */
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/looks/model.h"
#include "engine/physics/collider.h"
#include "engine/platform/input.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/npc_ui.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/npcs/trading_test.h"

namespace {

using Corvane::Inventory::NpcUI;
using Follower = FollowerCharacterController;

class FollowersTest : public TradingTest {
 protected:
  FollowersTest() {
    // Company repeats, so Bring works again after a restart. Never waits for a message no test
    // here sends, so its successful end does not come and the quest stays open.
    content(
        "quests/Escort.json",
        R"({ "title": "Escort", "start": ["Company", "Never"], "nodes": [{ "id": "Company", "repeat": true, "next": [],
      "conditions": [{ "Message": { "message": "Bring" } }], "actions": { "true": [{ "InstantiateResourceNpcQuestAction": {
        "resourcePath": "followers/Deckhand", "m_locationTransform": "FollowerSpot",
        "follower": { "npc_ID": "Pim", "npc_LocalizationNameKey": "Deckhand", "npc_StartHealth": 90, "npc_UseRagdoll": true } } }] } },
      { "id": "Never", "conditions": [{ "Message": { "message": "Never" } }], "ends": "successful" }] })");
    // The sneaking area reaches from x -20 to -10, clear of the other places. Side's LookAtPoint
    // lies at x 12, so someone seated there and facing it looks along positive x.
    beginWith(
        R"({ "name": "Near", "position": [1.3, 0, -0.6] }, { "name": "Far", "position": [0, 0, 20] }, { "name": "Side", "position": [8, 0, 0], "children": [{ "name": "LookAtPoint", "position": [4, 0, 0] }] },
           { "position": [-15, 0, 0], "SphereCollider": { "isArea": true, "radius": 5 }, "Body": { "isKinematic": true }, "FollowerSneakTrigger": {} })");
    giveQuest(loadAsset<QuestRuntime::Quest>("quests/Escort"));
    bring();
  }

  void bring() {
    QuestRuntime::send(nullptr, "Bring");
    frame();
  }

  void restartWithHim() {
    restart();
    begin(kBareScene);
    bring();
  }

  static Follower& pim() { return *findFirst<Follower>(); }
  static void order(const std::string& what, const std::string& value = "") {
    QuestRuntime::send(nullptr, what, "Pim", value);
  }
  static void hurt(int damage) { pim().TakeDamage(damage, DamageType::Hit, false, false, 0); }
  static void moveHero(Vector3 place) {
    PlayerMainCharacterController::Instance->MovementController()->TeleportTo(place);
  }
  static float gap() { return distance(pim().object().position(), heroObject()->position()); }

  static std::string posture() { return pim().animator->clips().at(0)->name; }

  static BaseCharacterController& hunter(Vector3 place) {
    // HeroSpotted sets the walker going at once, so a test does not depend on it noticing anyone.
    // It may be gone after a fight, so callers that let much time pass hold it by Ref.
    Object& walker = instantiate(*loadTemplate("Enemies/Walker"), place, {});
    walker.find<EnemyMovementController>()->HeroSpotted();
    return *walker.find<BaseCharacterController>();
  }
};

TEST_F(FollowersTest, HeKeepsUpAndKeepsOutOfTheWay) {
  order("FOLLOW_MAIN_CHARACTER");
  moveHero({12, 0, 9});
  advance(5);
  EXPECT_NEAR(gap(), 2, 0.25f);
  // Put 0.7 from him, the hero stands too close, and he has to step back.
  moveHero(pim().object().position() + Vector3{0.7f, 0, 0});
  advance(1.5);
  EXPECT_GT(gap(), 1);

  order("STOP");
  moveHero({0, 0, 0});
  advance(2);
  EXPECT_GT(gap(), 10);
}

TEST_F(FollowersTest, TwoWhoGoWithHimDoNotStandInOneAnother) {
  content("quests/SecondEscort.json",
          R"({ "title": "Escort", "start": ["Company"], "nodes": [{ "id": "Company", "next": [],
      "conditions": [{ "Message": { "message": "BringAnother" } }], "actions": { "true": [{ "InstantiateResourceNpcQuestAction": {
        "resourcePath": "followers/Deckhand", "m_locationTransform": "FollowerSpot", "follower": { "npc_ID": "Pam", "npc_StartHealth": 90 } } }] } }] })");
  giveQuest(loadAsset<QuestRuntime::Quest>("quests/SecondEscort"));
  QuestRuntime::send(nullptr, "BringAnother");
  for (const char* who : {"Pim", "Pam"}) QuestRuntime::send(nullptr, "FOLLOW_MAIN_CHARACTER", who);
  const auto both = findEvery<Follower>();
  ASSERT_EQ(both.size(), 2u);
  for (const Vector3 place : {Vector3{0, 0, 0}, {12, 0, 9}}) {
    moveHero(place);
    advance(6);
    EXPECT_GT(distance(both[0]->object().position(), both[1]->object().position()), 0.5f);
  }
}

TEST_F(FollowersTest, HeSneaksWhereThePlaceAsksForIt) {
  order("FOLLOW_MAIN_CHARACTER");
  for (const auto& [x, sneaks] : {std::pair{-15.f, true}, {0.f, false}}) {
    moveHero({x, 0, 0});
    advance(8);
    EXPECT_EQ(pim().object().find<Animator>()->flag("Sneaking"), sneaks);
  }
}

TEST_F(FollowersTest, HeDefendsTheSurvivorWithWhateverHeHolds) {
  PlayerMainCharacterController::Instance->InTransit = true;
  pim().Health = pim().StartHealth = 5000;
  order("FOLLOW_MAIN_CHARACTER");
  for (const char* weapon : {"", "Weapons_Machete", "Weapons_Revolver", "Weapons_AK74"}) {
    SCOPED_TRACE(weapon);
    if (*weapon) pim().EquipWeaponItem(ItemManager::database()->item(weapon)->ID());
    const Ref<BaseCharacterController> first = &hunter({5, 0, 3}), second = &hunter({-4, 0, -6});
    advance(30);
    EXPECT_TRUE(!first || first->isDead());
    EXPECT_TRUE(!second || second->isDead());
    // Steps back and forth, from z 0 to 5 and from 5 to 0, so the hero stays near the middle while
    // Pim has to catch up after the fight.
    moveHero(heroObject()->position() + Vector3{0, 0, heroObject()->position().z > 0 ? -5.0f : 5.0f});
    advance(3);
    EXPECT_LT(gap(), 2.3f);
  }
}

TEST_F(FollowersTest, HeGoesForWhoeverIsNearestToTheSurvivorAndStrikesWhoeverIsInReachFirst) {
  PlayerMainCharacterController::Instance->InTransit = true;
  pim().MovementController()->TeleportTo({2, 0, 0});
  BaseCharacterController& nearest = hunter({-1.1f, 0, 0});
  BaseCharacterController& beside = hunter({3.2f, 0, 0});
  // From x 2, beside is 1.2 away and nearest 3.1; from the origin it is 3.2 against 1.1. Whoever
  // is in reach wins over whoever is nearest to the survivor.
  advance(0.1);
  pim().FindNewTarget();
  EXPECT_EQ(pim().enemy.get(), &beside);

  // The fence stands at x 2.6, between him and beside at 3.2. Out of reach, beside loses to
  // nearest.
  auto& fence = createObject("Fence").add<BoxCollider>();
  fence.centre = {2.6f, 1, 0};
  fence.size = {0.1f, 2, 2};
  advance(0.1);
  pim().FindNewTarget();
  EXPECT_EQ(pim().enemy.get(), &nearest) << "through a fence he reaches nobody";
  destroyNow(&fence.object());
  beside.Die();
  pim().FindNewTarget();
  EXPECT_EQ(pim().enemy.get(), &nearest);
}

TEST_F(FollowersTest, AWeaponWearsOutInHisHands) {
  PlayerMainCharacterController::Instance->InTransit = true;
  InventoryItemBase& machete = copyOf(ItemName::Weapons_Machete);
  // Durability counts upwards as wear: one point short of the maximum, the next wear breaks the
  // machete. He then drops to a damage of 5 with no weapon.
  machete.SetDurability(machete.MaxDurability() - 1);
  pim().EquipWeaponItem(&machete);
  order("FOLLOW_MAIN_CHARACTER");
  hunter({3, 0, 0});
  advance(5);
  EXPECT_FALSE(pim().inventoryWeapon);
  EXPECT_EQ(pim().weaponDamage, 5);
}

TEST_F(FollowersTest, HeReportsEveryArrivalOnce) {
  HeardMessages arrivals("MOVEMENT_REACH_POINT");
  order("MOVE_TO_POINT", "Near");
  advance(2);
  // He already stands at Near, yet the order must be answered with its own arrival, or a quest
  // waiting for it would hang.
  order("MOVE_TO_POINT", "Near");
  advance(1);
  EXPECT_THAT(arrivals.all, testing::ElementsAre("Pim:Near", "Pim:Near"));

  // Far is 20 away, and he goes no further than about 7.5 from the hero. The arrival has to wait
  // until the hero comes to z 17.
  order("MOVE_TO_POINT_NEAR_HERO", "Far");
  advance(8);
  EXPECT_LT(gap(), 7.5f);
  EXPECT_EQ(arrivals.all.size(), 2u);
  moveHero({0, 0, 17});
  advance(8);
  EXPECT_THAT(arrivals.all, testing::ElementsAre("Pim:Near", "Pim:Near", "Pim:Far"));
}

TEST_F(FollowersTest, HeFallsOnceAndOnlyARevivalHealsHim) {
  HeardMessages falls("NPC_INJURED"), risings("NPC_REANIMATE_COMPLETED");
  order("FOLLOW_MAIN_CHARACTER");
  hurt(50);
  pim().HealRegenerator(40, 20);
  // From 90 the first blow leaves 40, the second fells him before the regenerator has given
  // anything, and the third must not report another fall. Neither Heal nor the regenerator raises
  // him.
  hurt(50);
  hurt(50);
  pim().Heal(30);
  advance(3);
  EXPECT_EQ(pim().Health, 0);
  EXPECT_EQ(falls.all.size(), 1u);

  order("NpcDealComplete", "1");
  EXPECT_EQ(pim().Health, 0);
  order("NpcDealComplete", "0");
  advance(2.5);
  EXPECT_EQ(risings.all.size(), 1u);
  EXPECT_TRUE(pim().IsFollowingMainCharacter);

  hurt(500);
  restartWithHim();
  ASSERT_TRUE(pim().isDead());
  // No time passes between the order and the restart, so the revival counts from the order, not
  // from the end of rising.
  order("NPC_REANIMATE");
  restartWithHim();
  EXPECT_FALSE(pim().isDied);
  EXPECT_EQ(pim().Health, 90);
}

TEST_F(FollowersTest, ArmourSparesHimAllButAPoint) {
  // Armour works as a percentage: 25 leaves 7.5 of 10, taken as 8. At 100 one point still gets
  // through, and None ignores armour altogether.
  const struct {
    int armour;
    DamageType type;
    int taken;
  } cases[] = {{25, DamageType::Hit, 8}, {100, DamageType::Shoot, 1}, {50, DamageType::None, 10}};
  for (const auto& [armour, type, taken] : cases) {
    pim().Armor = armour;
    EXPECT_EQ(pim().TakeDamage(10, type, false, false, 0), taken);
  }
}

TEST_F(FollowersTest, WhatIsDoneInHisWindowOutlastsARestart) {
  HeardMessages armed("Equiped");
  InventoryItemBase& gun = copyOf(ItemName::Weapons_AK74);
  ASSERT_TRUE(gun.AddWeaponModification(gun.WeaponModifications.at(0).WeaponMod));
  // Wear and modification are set apart from a fresh weapon's, so a gun rebuilt from its id alone
  // would fail the checks after the restart.
  gun.SetDurability(17);
  InventoryManager::AddItem(&gun);
  give(ItemName::Heal_Bandages, 3);
  hurt(40);

  visit("questTrigger");
  for (const ItemName item : {ItemName::Weapons_AK74, ItemName::Heal_Bandages}) tapInBag(item);
  NpcUI::Instance->Give();
  NpcUI::Instance->Heal();
  NpcUI::Instance->Follow();
  EXPECT_THAT(armed.all, testing::ElementsAre("Pim"));
  const int damage = pim().weaponDamage;
  frame();
  EXPECT_EQ(findObject("Himself")->find<Model>()->worn["hand_r"], gun.icon());
  restartWithHim();

  ASSERT_TRUE(pim().inventoryWeapon);
  EXPECT_EQ(pim().inventoryWeapon->InstalledWeaponModifications().size(), 1u);
  EXPECT_EQ(pim().inventoryWeapon->durability(), 17);
  EXPECT_EQ(pim().weaponDamage, damage);
  // 90 less 40 is 50, and one bandage adds 15.
  EXPECT_EQ(pim().Health, 65);
  EXPECT_TRUE(pim().IsFollowingMainCharacter);
  EXPECT_EQ(has(ItemName::Weapons_AK74), 0u);
  EXPECT_EQ(has(ItemName::Heal_Bandages), 2u);

  visit("questTrigger");
  NpcUI::Instance->Stop();
  // The gun belongs to him now, so closing the window must not put it back in the bag.
  leave();
  EXPECT_EQ(has(ItemName::Weapons_AK74), 0u);
  restartWithHim();
  EXPECT_FALSE(pim().IsFollowingMainCharacter);
}

TEST_F(FollowersTest, HeTakesUpHisRoundAndHisSeatAgain) {
  // Missing is not among the places laid out above; the round has to pass over it and lead on to
  // Far, at z 20, even across a restart.
  QuestRuntime::send(nullptr, "SET_PATROLLING", "Pim", std::vector<std::string>{"Side", "Missing", "Far"});
  advance(3);
  restartWithHim();
  advance(2);
  EXPECT_GT(pim().object().position().z, 6);
  EXPECT_LT(pim().object().position().x, 2);

  order("SET_NPC_SITTING", "Side");
  advance(5);
  EXPECT_NEAR(pim().object().position().x, 8, 0.5f);
  restartWithHim();
  advance(5);
  EXPECT_TRUE(pim().animator->flag("Sitting"));
  EXPECT_NEAR(pim().object().position().x, 8, 0.5f);
  EXPECT_GT(pim().object().forward().x, 0.9f);
}

TEST_F(FollowersTest, NobodyShovesHimOffHisSeat) {
  order("SET_NPC_SITTING", "Side");
  advance(5);
  const Vector3 seat = pim().object().position();
  moveHero(seat + Vector3{0.83f, 0, -0.86f});
  input().setAxis("Vertical", 1);
  advance(2);
  // Compared exactly, so the slightest push by the hero walking from about 1.2 away fails the
  // test.
  EXPECT_EQ(pim().object().position(), seat);
}

TEST_F(FollowersTest, ASyringeHealsHimByAndByUnlessHeFalls) {
  give(ItemName::Heal_PainkillerSyringe, 2);
  hurt(60);
  visit("questTrigger");
  tapInBag(ItemName::Heal_PainkillerSyringe);
  NpcUI::Instance->Heal();
  // The second press is refused while the first syringe is still at work, so one stays in the
  // window and comes back on leaving.
  NpcUI::Instance->Heal();
  EXPECT_EQ(has(ItemName::Heal_PainkillerSyringe), 0u);
  leave();
  EXPECT_EQ(has(ItemName::Heal_PainkillerSyringe), 1u);
  // A syringe gives 40 points over time: 30 becomes 40 after 5.5 seconds and 70 by the end.
  advance(5.5);
  EXPECT_EQ(pim().Health, 40);
  advance(20);
  EXPECT_EQ(pim().Health, 70);

  pim().HealRegenerator(40, 20);
  hurt(500);
  advance(3);
  EXPECT_EQ(pim().Health, 0);
}

TEST_F(FollowersTest, HeLiesDownAndRisesWhereHeIsWithoutARagdoll) {
  order("SET_RAGDOLL_ENABLED", "0");
  order("TELEPORT_TO_POINT", "Side");
  order("SET_NPC_DEAD");
  advance(3);
  EXPECT_EQ(posture(), "Fall");
  order("NPC_REANIMATE");
  advance(3);
  EXPECT_EQ(posture(), "Idle");
  EXPECT_NEAR(pim().object().position().x, 8, 0.1f);
}

TEST_F(FollowersTest, HeGetsUpAsHeFellAndFightsAgain) {
  PlayerMainCharacterController::Instance->InTransit = true;
  for (const auto& [before, after] : {std::pair{"1", "0"}, {"0", "1"}}) {
    order("SET_RAGDOLL_ENABLED", before);
    order("FOLLOW_MAIN_CHARACTER");
    hurt(500);
    advance(2);
    order("SET_RAGDOLL_ENABLED", after);
    order("NPC_REANIMATE");
    advance(4);
    const Ref<BaseCharacterController> foe = &hunter({3, 0, 0});
    pim().Health = pim().StartHealth = 5000;
    advance(30);
    EXPECT_TRUE(!foe || foe->isDead()) << before;
    pim().StartHealth = 90;
  }
}

TEST_F(FollowersTest, BandagesRaiseHimWhoeverLeadsHim) {
  give(ItemName::Heal_Bandages, 2);
  order("SET_TARGETABLE", "1");
  order("CONTROL_STATE_QUESTGRAPH");
  order("SET_TARGETABLE", "1");
  hurt(500);
  // He falls while his quest leads him and the game is restarted, yet the offer to raise him still
  // appears. It costs both bandages.
  restartWithHim();
  advance(1);
  pim().questTrigger->find<InteractionObject>()->ApplyInteraction();
  advance(0.5);
  findFirst<NpcDealPopupContoller>()->OnOk();
  advance(4);
  EXPECT_FALSE(pim().isDied);
  EXPECT_TRUE(pim().EnabledAsTarget);
  EXPECT_EQ(has(ItemName::Heal_Bandages), 0u);
}

TEST_F(FollowersTest, EnemiesGoForHimOnlyWhileHeIsATarget) {
  for (const auto& [targetable, isHurt] : {std::pair{"0", false}, {"1", true}}) {
    order("SET_TARGETABLE", targetable);
    hunter(pim().object().position() + Vector3{1.5f, 0, 0});
    advance(6);
    EXPECT_EQ(pim().Health < pim().StartHealth, isHurt);
  }
}

TEST_F(FollowersTest, TwoSoldiersOvercomeHimWhenNobodyHelps) {
  order("SET_TARGETABLE", "1");
  moveHero({0, 0, 20});
  for (const float aside : {-1.0f, 1.0f}) {
    Object& soldier =
        instantiate(*loadTemplate("Enemies/Soldier"), pim().object().position() + Vector3{aside, 0, 1}, {});
    soldier.find<EnemyMovementController>()->HeroSpotted();
  }
  advance(20);
  EXPECT_TRUE(pim().isDied);
}

TEST_F(FollowersTest, WhileHisQuestLeadsHimHeOnlyTalks) {
  HeardMessages talks("NPC_PLAYER_INTERACTED");
  const auto speakTo = [] { pim().questTrigger->find<InteractionObject>()->ApplyInteraction(); };
  speakTo();
  EXPECT_TRUE(Framework::General::UI::isOpen<NpcUI>());
  EXPECT_TRUE(talks.all.empty());
  leave();
  order("CONTROL_STATE_QUESTGRAPH");
  speakTo();
  EXPECT_FALSE(Framework::General::UI::isOpen<NpcUI>());
  EXPECT_THAT(talks.all, testing::ElementsAre("Pim"));
}

TEST_F(FollowersTest, HeHasNoTwinAndADamagedRecordIsKeptAside) {
  hurt(10);
  bring();
  EXPECT_EQ(findEvery<Follower>().size(), 1u);
  EXPECT_EQ(pim().Health, 80);

  // The first record can be read but holds too much health and unknown ids: health is cut to its
  // own startHealth of 70 and he gets no weapon. The second cannot be read, so he begins with the
  // quest's 90.
  const struct {
    const char* record;
    int health;
  } cases[] = {
      {R"({"position":{"x":0,"y":0,"z":0},"health":999,"startHealth":70,"weaponID":77777,"itemEquipNum":88888,"followerState":9})",
       70},
      {"{broken", 90}};
  for (const auto& [record, health] : cases) {
    // He has to be gone first, since Bring makes no second one while he stands there.
    destroyNow(&pim().object());
    playerQuest("Escort")->setTag("Pim", record);
    bring();
    EXPECT_EQ(pim().Health, health);
    EXPECT_FALSE(pim().inventoryWeapon);
  }
  // The unreadable text is kept under a tag of its own, so the new record does not overwrite it.
  EXPECT_EQ(playerQuest("Escort")->tag("Pim unreadable"), "{broken");
}

TEST_F(FollowersTest, AScriptedNpcRunsOnAfterARestart) {
  const auto arrive = [this] {
    restart();
    beginWith(R"({ "template": "Enemies/QuestNpc", "name": "Runner", "Quest_NpcController": { "npcName": "Jack" } },
                 { "name": "Far", "position": [0, 0, 25] })");
  };
  arrive();
  // The save has to follow the run order, or the record would not hold the run he is to resume.
  for (const char* order : {"MOVEMENT_RUN_TO_POINT:Jack:Far", "SAVE_NPC_DATA:Jack"})
    QuestRuntime::sendComposite(nullptr, order);
  arrive();
  HeardMessages arrivals("MOVEMENT_REACH_POINT");
  advance(9);
  EXPECT_THAT(arrivals.all, testing::ElementsAre("Jack:Far"));
}

}  // namespace
