/*
 * Checks how an event treats listeners that are added, removed, destroyed or throwing while it is
 * in use, and that per-run static state starts afresh after restart().
 */
#include "engine/core/event.h"

#include "tests/game_test.h"

namespace {

class Listener : public Component {
 public:
  void hear(int value) {
    sum += value;
    if (then) then();
  }

  int sum = 0;
  std::function<void()> then;
};
REGISTER(Listener)

struct Shared {
  static inline PerRun<Event<int>> Rang;
  static inline PerRun<int> count = 3;
  static inline PerRun<Ref<Listener>> Instance;
};

class EventTest : public GameTest {
 protected:
  Listener& listener() { return createObject("listener").add<Listener>(); }
};

TEST_F(EventTest, CallsASnapshotOfItsListeners) {
  Event<int> rang;
  Listener& first = listener();
  Listener& second = listener();
  Listener& third = listener();
  rang.add(&first, &Listener::hear);
  rang.add(&first, &Listener::hear);
  rang.add(&second, &Listener::hear);
  // Runs inside the first of first's two calls. Second is removed before its turn and so hears
  // nothing, while third, added during the ring, has to wait for the next one.
  first.then = [&] {
    rang.remove(&second);
    if (third.sum == 0) rang.add(&third, &Listener::hear);
    first.then = nullptr;
  };
  rang(1);
  EXPECT_EQ(first.sum, 2);
  EXPECT_EQ(second.sum, 0);
  EXPECT_EQ(third.sum, 0);

  // Takes away one of the two registrations, so the next ring raises the sum from 2 to 3.
  rang.remove(&first, &Listener::hear);
  rang(1);
  EXPECT_EQ(first.sum, 3);
  EXPECT_EQ(third.sum, 1);
}

TEST_F(EventTest, DestroyedAndFailingListenersDisturbNobody) {
  Event<int> rang;
  Listener& first = listener();
  Listener& second = listener();
  rang.add(&first, &Listener::hear);
  rang.add([](int) { throw std::runtime_error("meant to fail"); });
  rang.add(&second, &Listener::hear);
  destroyNow(&first.object());
  frame();
  rang(2);
  EXPECT_EQ(second.sum, 2);
}

TEST_F(EventTest, StaticStateBelongsToOneRun) {
  Shared::Instance = &listener();
  Shared::Rang.add(Shared::Instance.get(), &Listener::hear);
  Shared::count = 8;
  Shared::Rang(5);
  EXPECT_EQ(Shared::Instance->sum, 5);
  // Each PerRun goes back to how it was declared: count to 3, the event to no listeners.
  restart();
  EXPECT_FALSE(Shared::Instance);
  EXPECT_TRUE(Shared::Rang.empty());
  EXPECT_EQ(Shared::count, 3);
}

}  // namespace
