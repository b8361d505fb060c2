/*
 * Checks routines, which are coroutines a component runs across frames, and calls that are delayed
 * or repeated. Sleeper offers routines that nap, fail, stop themselves or wait on a condition, and
 * they note their progress in the shared list reached. The tests start them, advance the test's
 * clock and compare the notes, where "cleaned up" shows that a routine's locals are gone.
 */
#include "engine/core/routine.h"

#include "tests/game_test.h"

namespace {

std::vector<std::string> reached;
using Texts = std::vector<std::string>;

// Lives as a local in a routine, so its destructor runs when the routine ends, whether it finished
// or was stopped at a wait.
struct CleanUp {
  ~CleanUp() { reached.push_back("cleaned up"); }
};

class Sleeper : public Component {
 public:
  Routine nap(double length) {
    const CleanUp cleanUp;
    reached.push_back("lies down");
    co_await seconds(length);
    reached.push_back("wakes");
  }

  Routine twoNaps() {
    co_await nap(1);
    co_await nap(1);
    reached.push_back("is rested");
  }

  Routine nightmare() {
    co_await nextFrame();
    throw std::runtime_error("boo");
  }

  Routine brave() {
    try {
      co_await nightmare();
    } catch (const std::runtime_error& fear) {
      reached.push_back(fear.what());
    }
  }

  Routine stopItself() {
    const CleanUp cleanUp;
    co_await nextFrame();
    // The routine is running here and cannot be taken away under itself, so the stop takes hold at
    // the next co_await.
    stopRoutines();
    reached.push_back("goes on to its next wait");
    co_await nextFrame();
    reached.push_back("never");
  }

  Routine waitFor(std::function<void()> doing) {
    const CleanUp cleanUp;
    // The reference to doing stays good across the wait because a coroutine keeps its parameters
    // in its own frame.
    co_await until([&doing] {
      reached.push_back("looks");
      doing();
      return false;
    });
  }

  Routine steps() {
    for (int step = 0; step < 100; ++step) co_await seconds(0.001);
    reached.push_back("arrived");
  }

  void Ring() { reached.push_back("rings"); }
  OPERATIONS(Ring, nap)
};
REGISTER(Sleeper)

class RoutineTest : public GameTest {
 protected:
  RoutineTest() : sleeper(createObject("sleeper").add<Sleeper>()) { reached.clear(); }
  Texts since() { return std::exchange(reached, {}); }

  Sleeper& sleeper;
};

TEST_F(RoutineTest, RunsAtOnceUpToItsFirstWait) {
  const RoutineHandle nap = sleeper.start(sleeper.nap(2));
  EXPECT_EQ(since(), Texts{"lies down"});
  advance(1.9);
  EXPECT_TRUE(nap);
  EXPECT_TRUE(reached.empty());
  advance(0.2);
  EXPECT_FALSE(nap);
  EXPECT_EQ(since(), (Texts{"wakes", "cleaned up"}));
}

TEST_F(RoutineTest, OneWaitsForAnother) {
  sleeper.start(sleeper.twoNaps());
  advance(2.1);
  EXPECT_EQ(since(), (Texts{"lies down", "wakes", "cleaned up", "lies down", "wakes", "cleaned up", "is rested"}));
  sleeper.start(sleeper.brave());
  advance(0.1);
  EXPECT_EQ(since(), Texts{"boo"});
}

TEST_F(RoutineTest, EndsWithItsObjectButNotWithItsComponent) {
  RoutineHandle nap = sleeper.start(sleeper.twoNaps());
  sleeper.setEnabled(false);
  EXPECT_TRUE(nap);
  sleeper.object().setActive(false);
  EXPECT_FALSE(nap);
  // There is one "cleaned up" although two routines end, because only the nap holds a CleanUp and
  // twoNaps() does not. A start on the hidden object then gives an empty handle and runs none of
  // the body.
  EXPECT_EQ(since(), (Texts{"lies down", "cleaned up"}));
  EXPECT_FALSE(sleeper.start(sleeper.nap(1)));
  EXPECT_TRUE(since().empty());
}

TEST_F(RoutineTest, MayStopItself) {
  sleeper.start(sleeper.stopItself());
  advance(1);
  EXPECT_EQ(since(), (Texts{"goes on to its next wait", "cleaned up"}));
}

TEST_F(RoutineTest, ItsConditionMayEndIt) {
  sleeper.start(sleeper.waitFor([] { throw MissingObject("the bed is gone"); }));
  advance(1);
  EXPECT_EQ(since(), (Texts{"looks", "cleaned up"}));
  sleeper.start(sleeper.waitFor([this] { sleeper.object().setActive(false); }));
  advance(1);
  EXPECT_EQ(since(), (Texts{"looks", "cleaned up"}));
}

TEST_F(RoutineTest, PausedItKeepsTheRestOfItsWait) {
  RoutineHandle nap = sleeper.start(sleeper.nap(2));
  advance(1);
  nap.pause();
  // One of the two seconds is used up and the ten paused ones don't count, so 0.9 is too little
  // and 0.2 more is enough.
  advance(10);
  nap.resume();
  advance(0.9);
  EXPECT_EQ(since(), Texts{"lies down"});
  advance(0.2);
  EXPECT_EQ(since(), (Texts{"wakes", "cleaned up"}));
}

TEST_F(RoutineTest, ResumesAtMostOnceAFrame) {
  // However short the wait, it costs a frame: the start runs up to the first of 100 waits, and 99
  // frames leave one to go.
  sleeper.start(sleeper.steps());
  for (int i = 0; i < 99; ++i) frame();
  EXPECT_TRUE(since().empty());
  frame();
  EXPECT_EQ(since(), Texts{"arrived"});
}

TEST_F(RoutineTest, GameSecondsStandStillAtScaleZero) {
  sleeper.start(sleeper.nap(0.5));
  time().setScale(0);
  advance(3);
  EXPECT_EQ(since(), Texts{"lies down"});
}

TEST_F(RoutineTest, DelayedCallsOutliveHidingUnlessToldOtherwise) {
  sleeper.callLater(&sleeper, &Sleeper::Ring, 1);
  sleeper.callLater("Ring", 1, Component::WhenHidden::Drop);
  EXPECT_TRUE(sleeper.awaitsCall(&Sleeper::Ring));
  sleeper.object().setActive(false);
  sleeper.object().setActive(true);
  advance(1.1);
  EXPECT_EQ(since(), Texts{"rings"});
  EXPECT_FALSE(sleeper.awaitsCall(&Sleeper::Ring));

  sleeper.callRepeatedly(&sleeper, &Sleeper::Ring, 1, 0.5);
  advance(2.2);
  // Due at 1, 1.5 and 2 seconds.
  EXPECT_EQ(since().size(), 3u);
  sleeper.cancelCalls(&Sleeper::Ring);
  sleeper.callLater(&sleeper, &Sleeper::Ring, 1);
  destroy(&sleeper);
  advance(2);
  EXPECT_TRUE(since().empty());
}

TEST_F(RoutineTest, FramesDoNotDelayRepeatedCalls) {
  sleeper.callRepeatedly(&sleeper, &Sleeper::Ring, 0.1, 0.1);
  // Calls due at 0.1, 0.2 and so on up to 10.0 make 100; the extra 0.05 keeps the last one off the
  // edge.
  advance(10.05);
  EXPECT_EQ(since().size(), 100u);
  // A long frame has missed two of them; one is made up for.
  run().frame(0.3);
  frame();
  frame();
  EXPECT_EQ(since().size(), 2u);
}

TEST_F(RoutineTest, AnOperationThatIsARoutineIsStartedByName) {
  EXPECT_TRUE(sleeper.object().call("nap", 0.5f));
  EXPECT_EQ(since(), Texts{"lies down"});
  EXPECT_FALSE(sleeper.object().call("Fly"));
}

}  // namespace
