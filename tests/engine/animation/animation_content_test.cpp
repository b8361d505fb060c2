/*
 * Plays the state machines of the game's content on a bare actor and checks what their clips call,
 * where they come to rest and what they do to objects. play() builds the object with an Actor and
 * an Animator, the test sets triggers, flags and numbers, and advance() lets time pass. Clips
 * reach the Actor by the names of its operations, and its counters then tell what was called and
 * how often.
 */
#include "engine/animation/animator.h"
#include "engine/looks/look_book.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget_group.h"
#include "tests/game_test.h"

namespace {

// Stands for any character: it hears what clips call and keeps striking while it is told to.
class Actor : public Component {
 public:
  void Hit() { ++hits; }
  void Shoot() { ++shots; }
  // Nothing else here writes AttackPrepare, so in the survivor's test that flag tells whether a
  // clip has called Aim or Relax last.
  void Aim() { object().find<Animator>()->setFlag("AttackPrepare", true); }
  void Relax() { object().find<Animator>()->setFlag("AttackPrepare", false); }
  void AttackCompleted() { ++completed; }
  void StandUpCompleted() { ++risen; }
  void OnStepFootTemp(int foot) { feet += std::to_string(foot); }
  // Hides the object that is being animated, by which the popup's test knows that the closing clip
  // has made this call.
  void OnEndClosePopupAnimation() { object().setActive(false); }

  // These run on through a whole test and are not set back between its steps, so later
  // expectations count from the start.
  int hits = 0, shots = 0, completed = 0, risen = 0;
  std::string feet;
  OPERATIONS(Hit, Shoot, Aim, Relax, AttackCompleted, StandUpCompleted, OnStepFootTemp, OnEndClosePopupAnimation)
};
REGISTER(Actor)

class AnimationContentTest : public GameTest {
 protected:
  // Each call makes a new object and points actor at it, so a test that calls this twice loses
  // sight of the first.
  Animator& play(const char* machine) {
    Object& object = createObject("actor");
    actor = &object.add<Actor>();
    auto& animator = object.add<Animator>();
    animator.machine = loadAsset<StateMachine>(machine);
    return animator;
  }

  Actor* actor = nullptr;
};

TEST_F(AnimationContentTest, EveryFileIsFreeOfFaults) {
  // What is wrong in one shows at the end of every test.
  EXPECT_GE(loadAssets<StateMachine>("animations").size(), 4u);
}

TEST_F(AnimationContentTest, FiguresHaveThePosesOfTheirClips) {
  const std::pair<const char*, const char*> figures[] = {{"animations/human", "survivor"},
                                                         {"animations/npc", "survivor"},
                                                         {"animations/zombie", "walker"},
                                                         {"animations/enemies/dancer", "pumpkin_dancer"},
                                                         {"animations/animal", "wolf"}};
  for (const auto& [machine, look] : figures) {
    const Skeleton& skeleton = *LookBook::shared().find(look)->skeleton;
    // A clip without a pose asks nothing of the skeleton and passes.
    for (const Clip* clip : loadAsset<StateMachine>(machine)->playedClips())
      EXPECT_TRUE(clip->pose.empty() || skeleton.clip(clip->pose)) << machine << ": " << clip->name;
  }
}

TEST_F(AnimationContentTest, TheSurvivorStrikesShootsAndGetsUp) {
  Animator& body = play("animations/human");
  body.setTrigger("Attack1Trigger");
  advance(1.2);
  EXPECT_EQ(actor->hits, 1);
  EXPECT_EQ(actor->completed, 1);
  EXPECT_EQ(body.state()->tag, "Idle");

  // With this weapon the same trigger leads to calls of Shoot.
  body.setNumber("Weapon", 8);
  body.setValue("AttackSpeed", 2);
  body.setFlag("Attacking", true);
  body.setTrigger("Attack1Trigger");
  // At speed 2 shots fall at 0, 0.5 and 1 second. The next would come at 1.5, well after this
  // ends.
  advance(1.2);
  EXPECT_EQ(actor->shots, 3);  // twice a second, the first one at once
  EXPECT_TRUE(body.flag("AttackPrepare"));
  // Relax is called only after the attack has been called off, so the flag needs some time to
  // fall.
  body.setFlag("Attacking", false);
  advance(1.2);
  EXPECT_FALSE(body.flag("AttackPrepare"));

  body.setTrigger("StandUp");
  // The two checks close in on the call: it has to come after 1 second and before 1.5.
  advance(1);
  EXPECT_EQ(actor->risen, 0);
  advance(0.5);
  EXPECT_EQ(actor->risen, 1);
}

TEST_F(AnimationContentTest, WhoWalksIsHeardOnBothFeet) {
  Animator& body = play("animations/human");
  body.setFlag("Moving", true);
  advance(1.9);
  // The digits are the feet in the order of their calls, so this asks for two full rounds and no
  // foot twice in a row.
  EXPECT_EQ(actor->feet, "1212");
  body.setFlag("Moving", false);
  advance(0.5);
  EXPECT_EQ(body.state()->tag, "Idle");
}

TEST_F(AnimationContentTest, TheDeadStrikeAsLongAsThePreyIsInReach) {
  Animator& body = play("animations/zombie");
  body.setTrigger("Attack2Trigger");
  body.setFlag("Attacking", true);
  advance(2.6);
  EXPECT_EQ(actor->hits, 3);
  body.setFlag("Attacking", false);
  advance(0.6);
  EXPECT_EQ(body.state()->tag, "Idle");
  // As many blows completed as struck: the one under way when the flag fell was brought to its
  // end.
  EXPECT_EQ(actor->completed, 3);
}

TEST_F(AnimationContentTest, ADoorTurnsItsLeafBothWays) {
  Animator& door = play("animations/door");
  // The clip finds what it turns by name, so the child has to be called Leaf and hang below the
  // door.
  Object& leaf = createObject("Leaf", &door.object());
  door.setFlag("OpenDoor", true);
  advance(1);
  EXPECT_NEAR(leaf.localRotation().euler().y, 105, 0.1f);
  door.setFlag("OpenDoor", false);
  advance(1);
  EXPECT_NEAR(leaf.localRotation().euler().y, 0, 0.1f);
}

TEST_F(AnimationContentTest, APopupClosesWhileTheGameStandsStill) {
  // Game time stands still from here on. A popup that went by it would never change its scale or
  // opacity below.
  run().clock.setScale(0);
  Animator& popup = play("animations/popup");
  // The popup needs a rectangle and a group, whose opacity the clips change.
  needRectangle(popup.object());
  auto& group = popup.object().add<WidgetGroup>();
  popup.play("OfferPopupOpen");
  advance(0.5);
  EXPECT_EQ(popup.object().localScale(), kOne);
  EXPECT_EQ(group.opacity(), 1);
  popup.play("OfferPopupClose");
  advance(0.3);
  EXPECT_FALSE(popup.object().active());
  EXPECT_LT(group.opacity(), 0.1f);
}

}  // namespace
