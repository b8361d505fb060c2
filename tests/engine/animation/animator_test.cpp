/*
 * Tries Animator and ClipPlayer on a small state machine that is built in code, so that every time
 * and condition is known. The fixture describes the clips and a single layer of states, calls
 * onLoaded() and gives the machine to an Animator that shares its object with a Fighter. Tests set
 * parameters, let frames run and compare what since() hands out. Where the exact length of a frame
 * matters they call run().frame(), elsewhere frame() or advance().
 */
#include "engine/animation/animator.h"

#include "engine/animation/clip_player.h"
#include "engine/core/log.h"
#include "tests/game_test.h"

namespace {

using Texts = std::vector<std::string>;

// Writes down what clips call.
class Fighter : public Component {
 public:
  void Hit() { heard.push_back("Hit"); }
  void Step(int foot) { heard.push_back("Step " + std::to_string(foot)); }
  void Completed() { heard.push_back("Completed"); }
  void onEnable() override {
    if (whenShown) whenShown();
  }

  // Listed in FIELDS, so that a clip can move it by its name.
  float opacity = 1;
  Texts heard;
  // Lets a test step in at the very moment the object is shown, which may be in the midst of a
  // clip's work.
  std::function<void()> whenShown;
  FIELDS(opacity)
  OPERATIONS(Hit, Step, Completed)
};
REGISTER(Fighter)

class AnimatorTest : public GameTest {
 protected:
  AnimatorTest() {
    machine.flags = {{"Moving", false}, {"IsDead", false}};
    machine.numbers = {{"Weapon", 0}};
    machine.floats = {{"AttackSpeed", 1}};
    machine.triggers = {"AttackTrigger"};
    // A call has its time in seconds, the operation and its argument. A round of Walk lasts 0.5
    // seconds, with one foot at 0 and the other at 0.25.
    machine.clips = {
        {"Idle", {.loops = true}},
        {"Walk", {.length = 0.5f, .loops = true, .calls = {{0, "Step", 1}, {0.25f, "Step", 2}}}},
        {"Attack", {.length = 1, .calls = {{0.5f, "Hit"}, {1, "Completed"}}}},
    };
    AnimationLayer body;
    // Attack goes back to Idle without a condition, which happens once its clip has been played to
    // the end. Its speed comes from AttackSpeed, and a negative one plays it backwards.
    body.states = {
        {"Idle",
         {.tag = "Idle",
          .next = {{.to = "Walk", .when = "Moving & Weapon < 2"}, {.to = "Attack", .when = "AttackTrigger"}}}},
        {"Walk", {.next = {{.to = "Idle", .when = "!Moving", .blend = 0}}}},
        {"Attack", {.tag = "Attack", .speedFrom = "AttackSpeed", .next = {{.to = "Idle"}}}},
        {"Dead", {}},
    };
    // Holds in whatever state the layer is, even in Dead itself, which must not begin anew while
    // the flag stays set.
    body.fromAnywhere = {{.to = "Dead", .when = "IsDead"}};
    machine.layers = {body};
    // This machine comes from no file, so the step that follows loading is taken by hand, after
    // all its parts are in place.
    machine.onLoaded();

    Object& object = createObject("wolf");
    fighter = &object.add<Fighter>();
    animator = &object.add<Animator>();
    animator->machine = &machine;
  }

  // Empties the list as it hands it out, so each expectation covers only what was called after the
  // one before.
  Texts since() { return std::exchange(fighter->heard, {}); }

  StateMachine machine;
  Fighter* fighter;
  Animator* animator;
};

TEST_F(AnimatorTest, ABlowIsStruckAndEndsWhateverTheFrameRate) {
  // Frames of 0.3 seconds make five in all, 1.5 seconds. The calls at 0.5 and 1 then fall inside a
  // frame, not on its edge, and still have to come once each.
  for (const double length : {1.0 / 64, 1.0 / 30, 0.3}) {
    animator->rebind();
    animator->setTrigger("AttackTrigger");
    run().frame(length);
    EXPECT_EQ(animator->state()->tag, "Attack");
    // The change of state uses the trigger up, or a second blow would follow the first.
    EXPECT_FALSE(animator->flag("AttackTrigger"));
    for (double played = length; played < 1.3; played += length) run().frame(length);
    EXPECT_EQ(since(), (Texts{"Hit", "Completed"})) << length;
    EXPECT_EQ(animator->state()->tag, "Idle");
  }
}

TEST_F(AnimatorTest, ALoopMakesItsCallsInEveryRoundOfALongFrame) {
  animator->setFlag("Moving", true);
  // Lengths in sixteenths are exact in binary: 0.3125 takes in the calls at 0 and 0.25, and 0.1875
  // more makes 0.5 without rounding.
  run().frame(0.3125);
  EXPECT_EQ(since(), (Texts{"Step 1", "Step 2"}));
  run().frame(0.1875);  // exactly to the end of the round
  // A frame without length on the seam between two rounds must neither repeat the call at 0 nor
  // lose it.
  run().frame(0);
  run().frame(0.3125);
  EXPECT_EQ(since(), (Texts{"Step 1", "Step 2"}));
}

TEST_F(AnimatorTest, StatesChangeWhenTheirConditionsHold) {
  // Walk asks for a weapon below 2, so Moving alone is not enough until the number drops to 1.
  animator->setNumber("Weapon", 2);
  // A parameter can be set by the hash of its name as well as by its text.
  animator->setFlag(NameHash("Moving"), true);
  frame();
  EXPECT_EQ(animator->state()->name, "Idle");
  animator->setNumber("Weapon", 1);
  frame();
  EXPECT_EQ(animator->state()->name, "Walk");
  EXPECT_TRUE(animator->isChanging());
  advance(0.2);
  EXPECT_FALSE(animator->isChanging());

  animator->setFlag("IsDead", true);
  frame();
  advance(2);
  EXPECT_EQ(animator->state()->name, "Dead");
  EXPECT_GT(animator->stateProgress(), 1.9f);  // it died once, not in every frame
  EXPECT_FALSE(animator->has("Swimming"));
}

TEST_F(AnimatorTest, ABackwardsStateRunsItsClipFromTheEnd) {
  // Twice as fast and backwards: the clip starts at 1 second, where Completed lies, and is back at
  // 0.5, where Hit lies, after a quarter of a second.
  animator->setValue("AttackSpeed", -2);
  animator->play("Attack");
  frame();
  EXPECT_LT(animator->stateSpeed(), 0);
  EXPECT_EQ(since(), Texts{"Completed"});
  advance(0.3);
  EXPECT_EQ(since(), Texts{"Hit"});
}

TEST_F(AnimatorTest, APopupOpensWhileTheGameStandsStill) {
  run().clock.setScale(0.01f);
  animator->setTrigger("AttackTrigger");
  // At a hundredth of the speed 1.2 seconds are only 0.012 for the clip, far from the blow at 0.5.
  advance(1.2);
  EXPECT_EQ(since(), Texts());
  animator->realTime = true;
  advance(1.2);
  EXPECT_EQ(since(), (Texts{"Hit", "Completed"}));
}

TEST_F(AnimatorTest, ACallThatNobodyHasIsAnErrorUnlessItIsOptional) {
  Texts errors;
  setLogListener([&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) errors.emplace_back(line);
  });
  ClipPlayer& player = fighter->object().add<ClipPlayer>();
  // The last member marks a call as optional. Nobody has Shout or Sing, but only Sing may be
  // reported.
  player.add("Shout", {.length = 0.1f, .calls = {{0, "Shout", {}, true}, {0, "Hit"}, {0.05f, "Sing"}}});
  // An unknown clip is refused by the answer alone. An error line for it would upset the count
  // below.
  EXPECT_FALSE(player.play("Whisper"));
  EXPECT_TRUE(player.play("Shout"));
  advance(0.2);
  // The listener writes into a local list, so it has to go before the test ends, and before an
  // ASSERT can leave early.
  setLogListener({});
  EXPECT_FALSE(player.isPlaying());
  EXPECT_EQ(since(), Texts{"Hit"});
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_NE(errors[0].find("Sing"), std::string::npos);
}

TEST_F(AnimatorTest, ClipsMoveObjectsAndNumbersOfComponents) {
  Object& lid = createObject("Lid", &fighter->object());
  ClipPlayer& player = fighter->object().add<ClipPlayer>();
  // A track with no object named works on the player's own. A bare "opacity" is found among its
  // components, while "ClipPlayer.speed" says which component is meant.
  player.add("Open", {.length = 1,
                      .tracks = {{.on = "Lid", .turn = {{}, {0, 90, 0}}},
                                 {.values = {{"opacity", {0, 1}}, {"ClipPlayer.speed", {1, 2}}}, .gentle = false}}});
  player.play("Open");
  // The first frame has to run at plain speed for the next check. After that the clip raises the
  // speed of its own player and so ends in less than a second.
  player.speed = 1;
  frame();
  // Without easing, the way from 0 to 1 in one second has come as far as the frame is long.
  EXPECT_NEAR(fighter->opacity, kFrame, 1e-4f);
  advance(1);
  EXPECT_EQ(fighter->opacity, 1);
  EXPECT_EQ(player.speed, 2);
  EXPECT_NEAR(lid.localRotation().euler().y, 90, 0.01f);
}

TEST_F(AnimatorTest, WhatAClipShowsMayChangeWhatPlays) {
  Fighter& spark = createObject("spark", &fighter->object()).add<Fighter>();
  spark.object().setActive(false);
  // Showing spark calls its onEnable while Walk is being applied, and whenShown then takes the
  // machine away from under that clip.
  machine.clips["Walk"].tracks = {{.on = "spark", .shown = {1}, .values = {{"opacity", {0.5f}}}}};

  StateMachine resting;
  AnimationLayer body;
  body.states = {{"Rest", {}}};
  resting.layers = {body};
  resting.onLoaded();
  spark.whenShown = [&] {
    animator->machine = &resting;
    animator->rebind();
  };
  animator->setFlag("Moving", true);
  frame();
  EXPECT_TRUE(spark.object().active());
  EXPECT_EQ(animator->state()->name, "Rest");
  // The resting machine is local and gone before the animator is, so the animator must let go of
  // it here.
  animator->machine = nullptr;
}

TEST_F(AnimatorTest, WhoIsHiddenStartsAgainAndKeepsWhatTheGameHasSet) {
  animator->setNumber("Weapon", 1);
  animator->setTrigger("AttackTrigger");
  frame();
  fighter->object().setActive(false);
  advance(2);
  // The blow had begun but not landed when the fighter was hidden. Neither of its calls may come
  // during the two hidden seconds.
  EXPECT_EQ(since(), Texts());
  fighter->object().setActive(true);
  frame();
  // Shown again, the layer starts from its first state and the broken-off attack is not taken up,
  // while the number that was set remains.
  EXPECT_EQ(animator->state()->name, "Idle");
  EXPECT_EQ(animator->number("Weapon"), 1);
}

}  // namespace
