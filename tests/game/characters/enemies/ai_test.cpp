/*
 * Tests the fighters' decisions, their blows, a figure steered by the stick and an extra that
 * follows a timeline. The fixture writes the behaviours, motions and sheets as content, and each
 * test then brings figures into a scene and lets time pass. A fighter's behaviour moves between
 * states by decisions, his animation calls back at the moment of the hit, and the sheet supplies
 * ranges, damage and enemies. The damage test fixes the random draw to get exact numbers.
 */
#include "engine/animation/animator.h"
#include "engine/scenery/camera.h"
#include "game/characters/ai/ai_character_controller.h"
#include "game/characters/ai/ai_command_track.h"
#include "game/characters/ai/behaviour.h"
#include "tests/game/characters/enemies/enemy_test.h"

namespace {

using Fighter = Character::AICharacterController;

// Fighters who stand until they see an enemy, walk up to him and strike.
class AiTest : public EnemyTest {
 protected:
  AiTest() {
    for (const std::string kind : {"SearchForTarget", "MoveToTarget", "StayIdle", "AttackTarget",
                                   "IsTargetInAggressionRange", "IsTargetInCombatRange"})
      content("ai/" + kind + ".json", R"({ "class": "AIBehaviour::)" + kind + R"(" })");
    // Wait leads to Chase once a target is within the aggression range, and Chase to Fight within
    // the combat range. Fight goes back to Chase or to Wait when the target leaves those ranges.
    // Each state searches again, so a new target can be taken up without passing through Wait.
    content("ai/Brawl.json", R"({ "class": "AIBehaviour::Behaviour", "startStateName": "Wait", "BehaviourStates": [
      { "stateName": "Wait", "Actions": ["ai/StayIdle", "ai/SearchForTarget"],
        "Transitions": [{ "Decision": "ai/IsTargetInAggressionRange", "trueStateName": "Chase" }] },
      { "stateName": "Chase", "Actions": ["ai/SearchForTarget", "ai/MoveToTarget"],
        "Transitions": [{ "Decision": "ai/IsTargetInCombatRange", "trueStateName": "Fight" }] },
      { "stateName": "Fight", "Actions": ["ai/SearchForTarget", "ai/AttackTarget"],
        "Transitions": [{ "Decision": "ai/IsTargetInCombatRange", "falseStateName": "Chase" },
                        { "Decision": "ai/IsTargetInAggressionRange", "falseStateName": "Wait" }] }] })");
    content("ai/Bite.json", R"({ "class": "Character::CombatAnimationSheet" })");
    // The bite's clip lasts 0.5 seconds, calls for the hit at 0.2 and reports its end at 0.5, so
    // the attack depends on these calls coming from the animation.
    content("ai/Motions.json", R"({ "class": "StateMachine", "triggers": ["AttackTrigger"],
      "clips": { "Stand": { "length": 1 }, "Bite": { "length": 0.5,
        "calls": [{ "at": 0.2, "call": "AttackAnimationHit" }, { "at": 0.5, "call": "AttackAnimationCompleted" }] } },
      "layers": [{ "states": { "Stand": {}, "Bite": { "next": [{ "to": "Stand" }] } },
                   "fromAnywhere": [{ "to": "Bite", "when": "AttackTrigger" }] }] })");
    // A Kadavr has 30 health, which is three full bites of 10. Naming All does not make a side
    // hostile to everybody: the first test expects the Kadavr to leave the wolf alone.
    for (const auto& [side, numbers] : {std::pair{"Wild", R"("health": 100, "hostileFactions": ["All"])"},
                                        {"Kadavr", R"("health": 30, "hostileFactions": ["All", "Survivor"])"}}) {
      content(
          fmt::format("ai/{}.json", side),
          fmt::format(R"({{ "class": "Character::CharacterSheet", "characterFaction": "{}", {}, "aggressionRange": 8,
                "BehaviourVariant": ["ai/Brawl"], "AttacksList": [{{ "ProbabilityWeight": 1, "Info": "ai/Bite", "Damage": 10 }}] }})",
                      side, numbers));
      content(fmt::format("templates/Enemies/{}.json", side),
              fmt::format(R"({{ "Agent": {{}}, "Animator": {{ "machine": "ai/Motions" }},
                "Character::AICharacterController": {{ "CharacterInfo": "ai/{}" }} }})",
                          side));
    }
  }
};

TEST_F(AiTest, AFighterGoesForWhomHeSeesThenForTheNextAndRests) {
  beginWith(
      R"({ "name": "Wall", "position": [12, 0, 10], "BoxCollider": { "centre": [0, 1, 0], "size": [0.2, 2, 1] } })");
  // The hidden one is nearer, 4 away against 5, but the wall stands between him and the wolf.
  // Sight must therefore outweigh distance, and he is still unhurt when the other dies.
  auto& hidden = bring<Fighter>("Kadavr", {14, 0, 10});
  auto& seen = bring<Fighter>("Kadavr", {10, 0, 15});
  auto& wolf = bring<Fighter>("Wild", {10, 0, 10});
  ASSERT_TRUE(happensWithin(6, [&] { return seen.IsDead; }));
  EXPECT_EQ(hidden.health, 30);
  EXPECT_TRUE(happensWithin(8, [&] { return hidden.IsDead; }));
  advance(1);
  // With nobody left to fight, the behaviour must find its way back to its first state.
  EXPECT_EQ(wolf.activeBehaviour->currentState->stateName, "Wait");
  EXPECT_EQ(wolf.health, 100) << "he is not in their list";
}

TEST_F(AiTest, WhoHasHadEnoughOfABoutStepsOutOfReachAndLives) {
  for (const std::string one : {"Prentice", "Quintain"})
    content(
        "templates/Enemies/" + one + ".json",
        R"({ "Agent": {}, "Animator": { "machine": "ai/Motions" }, "Character::AICharacterController": { "CharacterInfo": "fighters/)" +
            one + R"(" } })");
  beginWith();
  auto& dummy = bring<Fighter>("Quintain", {10, 0, 10});
  auto& prentice = bring<Fighter>("Prentice", {10, 0, 15});
  // Waits for the first loss of health, so the rest that follows comes out of a real bout.
  ASSERT_TRUE(happensWithin(8, [&] { return prentice.health < 40; }));
  ASSERT_TRUE(happensWithin(60, [&] { return prentice.activeBehaviour->currentState->stateName == "Rest"; }));
  advance(2);  // a blow that is on its way still lands
  const int health = prentice.health;
  advance(5);
  EXPECT_EQ(prentice.health, health);
  // Keeping his health is not enough: he must also have moved away, and not merely have stopped
  // striking.
  EXPECT_GT(distance(prentice.object().position(), dummy.object().position()), 2);
}

// The dodge of 10 lowers the 50 passed in to 40, so a draw of 40 still hits and 41 misses. Armour
// takes 10 from 25 and leaves 15. A hit does at least 1, as 5 against armour 10 shows, and at most
// 999. The trap deals its full 25 although 0 is passed in place of the 50.
TEST_F(AiTest, BlowsCanBeDodgedAndArmouredOffButTrapsCannot) {
  struct Case {
    DamageType type;
    int blow;
    double draw;
    int dealt;
  };
  beginWith();
  auto& wolf = bring<Fighter>("Wild", {10, 0, 10});
  wolf.armor = wolf.dodge = 10;
  for (const Case& one : {Case{DamageType::Hit, 25, 40, 15},
                          {DamageType::Hit, 25, 41, 0},
                          {DamageType::Shoot, 5, 0, 1},
                          {DamageType::Shoot, 5000, 0, 999}}) {
    draws({one.draw});
    EXPECT_EQ(wolf.TakeDamage(one.blow, one.type, nullptr, 50, 0, 0, false), one.dealt) << one.blow;
  }
  EXPECT_EQ(wolf.TakeDamage(25, DamageType::Trap, nullptr, 0, 0, 0, false), 25);
}

TEST_F(AiTest, AFighterCountsAsWoundedBelowAQuarterOfHisHealth) {
  content("ai/Wounded.json", R"({ "class": "AIBehaviour::IsHealthBelowThreshold" })");
  beginWith();
  auto& wolf = bring<Fighter>("Wild", {10, 0, 10});
  frame();
  // The limit itself does not count: with 100 health, 25 is still well and 24 is wounded.
  for (const auto& [health, isWounded] : {std::pair{25, false}, {24, true}}) {
    wolf.health = health;
    EXPECT_EQ(loadAsset<AIBehaviour::Decision>("ai/Wounded")->Decide(*wolf.activeBehaviour), isWounded) << health;
  }
}

TEST_F(AiTest, OnlyOneFollowsTheStickAndHeWalksAwayFromTheCamera) {
  content("templates/Enemies/Steered.json",
          R"({ "Agent": {}, "Character::PlayerCharacterController": { "currentVelocity": 4 } })");
  beginWith();
  auto& steered = bring<Character::PlayerCharacterController>("Steered", {10, 0, 10});
  // The second one must be gone after a frame, and the reference then reads as empty.
  const Ref<Object> second = &instantiate(*loadTemplate("Enemies/Steered"));
  frame();
  EXPECT_FALSE(second);
  // Flattened to the ground and brought back to length 1, so the camera's downward tilt does not
  // shorten the expected way.
  const Vector3 ahead = mainCamera()->object().forward().atHeight(0).normalised();
  // Each push lasts one second at a speed of 4. A touch of 0.03 does nothing and a full push gives
  // 4 metres, but 0.1 gives 0.8 and not 0.4, so the answer to the stick is not proportional.
  for (const auto& [stick, metres] : {std::pair{0.03f, 0.f}, {0.1f, 0.8f}, {1.f, 4.f}}) {
    const Vector3 before = steered.object().position();
    tilt(0, stick, 1);
    EXPECT_LT(distance(steered.object().position(), before + ahead * metres), 0.1f) << stick;
  }
}

TEST_F(AiTest, AnExtraFollowsHisTimelineAndWaitsWhileTheSurvivorIsNear) {
  content("ai/Extra.json", R"({ "class": "StateMachine", "triggers": ["Idle", "Walk", "Talk"],
    "clips": { "Idle": { "length": 1 }, "Walk": { "length": 1 }, "Talk": { "length": 1 } },
    "layers": [{ "states": { "Idle": { "tag": "Idle" }, "Walk": { "tag": "Walk" }, "Talk": { "tag": "Talk" } },
      "fromAnywhere": [{ "to": "Idle", "when": "Idle" }, { "to": "Walk", "when": "Walk" }, { "to": "Talk", "when": "Talk" }] }] })");
  content("templates/Enemies/Extra.json", R"({ "Animator": { "machine": "ai/Extra" }, "TimelinePlayer": {},
    "SphereCollider": { "isArea": true, "radius": 2 }, "CharacterCommandReceiver": {},
    "AICommandTrack": { "clips": [{ "length": 2, "AnimationName": "Walk" }, { "start": 2, "length": 9, "AnimationName": "Talk" }] } })");
  beginWith();
  Animator& extra = bring<Animator>("Extra", {0, 0, 10});
  // The extra stands at z = 10 with an area of radius 2, so a hero at 9 is near and one at 0 is
  // far away.
  const auto doesAfter = [&](double seconds, float heroAt) {
    legs().TeleportTo({0, 0, heroAt});
    advance(seconds);
    return extra.state()->tag;
  };
  // The timeline has to stand still while he is near. It reaches 1 second, waits through the next
  // 3, then goes on to 1.5, still in Walk, and to 2.5, where Talk has begun. Had it run on, the
  // third answer would already be Talk.
  EXPECT_EQ(doesAfter(1, 0), "Walk");
  EXPECT_EQ(doesAfter(3, 9), "Idle");
  EXPECT_EQ(doesAfter(0.5, 0), "Walk");
  EXPECT_EQ(doesAfter(1, 0), "Talk");
}

}  // namespace
