/*
 * Checks what colliders are told when they enter, stay in or leave an area. A witness component
 * writes each notice down as a sign and a name, and the tests compare that text after single
 * physics steps. The first tests take one rule at a time. Yard then changes 40 things at random
 * and works out the expected text by looking at each pair, so it has to follow the same order as
 * the physics: entries, stays, exits, and within these the order in which the colliders were
 * switched on.
 */
#include <map>
#include <string>

#include "engine/core/reflection.h"
#include "engine/navigation/agent.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/placed_shape.h"
#include "tests/game_test.h"
#include "tests/long_run.h"

namespace {

// Writes down what it hears of areas.
class AreaWitness : public Component {
 public:
  std::string heard;

  void onAreaEnter(Collider& other) override { hear("+", other); }
  void onAreaStay(Collider& other) override { hear("=", other); }
  void onAreaExit(Collider& other) override { hear("-", other); }

 private:
  void hear(const char* what, Collider& other) { heard += what + other.object().name() + " "; }
};

}  // namespace

REGISTER(AreaWitness)

namespace {

class AreaTest : public GameTest {
 protected:
  AreaTest() {
    area = &createObject("Area");
    area->add<SphereCollider>().isArea = true;
    area->find<SphereCollider>()->radius = 1;
    atArea = &area->add<AreaWitness>();
    hero = &createObject("Hero");
    hero->setPosition({5, 0, 0});
    hero->add<Body>().isKinematic = true;
    hero->add<CapsuleCollider>();
    atHero = &hero->add<AreaWitness>();
  }

  // What the area heard during one physics step.
  std::string step() {
    // Only the area's text is cleared. The hero's goes on growing, which lets a test read a whole
    // visit from it.
    atArea->heard.clear();
    physics().step(0.02f);
    return atArea->heard;
  }

  Object* area;
  Object* hero;
  AreaWitness* atArea;
  AreaWitness* atHero;
};

TEST_F(AreaTest, BothSidesHearOfEveryStepOfAVisit) {
  EXPECT_EQ(step(), "");
  hero->setPosition({1, 0, 0});
  EXPECT_EQ(step(), "+Hero ");
  EXPECT_EQ(step(), "=Hero ");
  hero->setPosition({5, 0, 0});
  EXPECT_EQ(step(), "-Hero ");
  EXPECT_EQ(step(), "");
  EXPECT_EQ(atHero->heard, "+Area =Area -Area ");
}

TEST_F(AreaTest, SwitchingOnTellsOfAnEntrySwitchingOffOfNothing) {
  hero->setPosition({});
  area->setActive(false);
  EXPECT_EQ(step(), "");
  area->setActive(true);
  EXPECT_EQ(step(), "+Hero ");
  // Switching off ends the visit without an exit being told, and switching on again begins a new
  // one, so "+" may follow "=" or "+" with no "-" between them.
  area->find<SphereCollider>()->setEnabled(false);
  EXPECT_EQ(step(), "");
  area->find<SphereCollider>()->setEnabled(true);
  EXPECT_EQ(step(), "+Hero ");
  hero->setActive(false);
  EXPECT_EQ(step(), "");
}

TEST_F(AreaTest, DisabledComponentsHearTooAndAListenerMayEndTheVisit) {
  atArea->setEnabled(false);
  hero->setPosition({});
  EXPECT_EQ(step(), "+Hero ");

  destroyNow(hero);
  EXPECT_EQ(step(), "");
}

TEST_F(AreaTest, AreasNoticeAreasButNothingThatNeverMoves) {
  Object& wall = createObject("Wall");
  wall.add<BoxCollider>();
  EXPECT_EQ(step(), "");
  hero->find<CapsuleCollider>()->isArea = true;
  // A field changed in play takes effect through this call, so it has to follow the assignment.
  hero->find<CapsuleCollider>()->onFieldsWritten();
  hero->setPosition({0, 0, 0.5f});
  EXPECT_EQ(step(), "+Hero ");
  // Until now neither the wall nor the area could move, and such a pair isn't looked at. A body,
  // even a kinematic one, changes that. The new entry is told before the stay of the hero.
  wall.add<Body>().isKinematic = true;
  EXPECT_EQ(step(), "+Wall =Hero ");
}

TEST_F(AreaTest, PartsOfOneBodyDontNoticeEachOther) {
  // Keeping its local position, the area jumps onto the hero at x = 5. They overlap, but now
  // belong to one body. When it is let go below, it stays there and the overlap counts.
  area->setParent(hero, Keep::Local);
  EXPECT_EQ(step(), "");
  area->setParent(nullptr);
  EXPECT_EQ(step(), "+Hero ");
}

TEST_F(AreaTest, SomeoneWithLegsNeedsNoBody) {
  destroyNow(hero->find<Body>());
  hero->setPosition({});
  EXPECT_EQ(step(), "");
  // An agent makes its object count as moving, just as a body does, and as the owner of what hangs
  // below it, which ends the visit further down.
  hero->add<Agent>();
  EXPECT_EQ(step(), "+Hero ");
  area->setParent(hero);
  EXPECT_EQ(step(), "-Hero ");
}

TEST_F(AreaTest, CollidersGrowMoveAndTurnInPlay) {
  hero->setPosition({3, 0, 0});
  EXPECT_EQ(step(), "");
  area->find<SphereCollider>()->radius = 2.6f;
  area->find<SphereCollider>()->onFieldsWritten();
  EXPECT_EQ(step(), "+Hero ");
  area->find<SphereCollider>()->centre = {0, 8, 0};
  area->find<SphereCollider>()->onFieldsWritten();
  EXPECT_EQ(step(), "-Hero ");
  area->find<SphereCollider>()->setEnabled(false);

  auto& box = area->add<BoxCollider>();
  box.isArea = true;
  box.size = {6, 1, 0.1f};
  EXPECT_EQ(step(), "+Hero ");
  // Unturned, the box reaches x = 3, where the hero stands. Turned by 30 degrees, its middle line
  // passes 3 · sin 30° = 1.5 m away from him.
  area->setRotation(Rotation::about(kUp, 30));
  EXPECT_EQ(step(), "-Hero ");
}

// A yard in which everything moves, turns, grows, comes and goes. The test looks at every pair in every step, and keeps
// its own list of who should hear what.
class Yard : public AreaTest {
 protected:
  using Pair = std::pair<int, int>;  // of colliders, by when they were switched on

  Yard() {
    // The objects of the plain area tests would otherwise turn up in the notices.
    for (Object* other : {area, hero}) other->setActive(false);
    for (int i = 0; i < 40; ++i) addThing();
    noteWhoIsOn();
  }

  void addThing() {
    Object& thing = createObject("T" + std::to_string(++named_));
    things.emplace_back(&thing);
    thing.setPosition(somewhere());
    Collider* collider = nullptr;
    if (dice().happens(0.4f)) {
      collider = &thing.add<BoxCollider>();
      thing.find<BoxCollider>()->size = Vector3{1, 1, 1} * dice().between(0.5f, 3);
    } else if (dice().happens(0.5f)) {
      collider = &thing.add<SphereCollider>();
      thing.find<SphereCollider>()->radius = dice().between(0.3f, 2);
    } else {
      collider = &thing.add<CapsuleCollider>();
    }
    collider->isArea = dice().happens(0.5f);
    if (dice().happens(0.4f)) thing.add<Body>().isKinematic = true;
    if (dice().happens(0.7f)) thing.add<AreaWitness>();
  }

  static Vector3 somewhere() {
    const float x = dice().between(-3, 3);
    return {x, dice().between(-1, 1), dice().between(-3, 3)};
  }

  void change(Object& thing) {
    Collider& collider = *thing.find<Collider>();
    switch (dice().below(0, 14)) {
      case 0:
        // What is off always comes back on, what is on goes off only half of the time, so that
        // enough things stay in play.
        return thing.setActive(!thing.active() || dice().happens(0.5f));
      case 1:
        return collider.setEnabled(!collider.isEnabled() || dice().happens(0.5f));
      case 2:
        collider.isArea = !collider.isArea;
        return collider.onFieldsWritten();
      case 3:
        collider.centre = somewhere() * 0.2f;
        return collider.onFieldsWritten();
      case 4:
        if (auto* ball = thing.find<SphereCollider>()) ball->radius = dice().between(0.3f, 3);
        if (auto* box = thing.find<BoxCollider>()) box->size = somewhere();
        return collider.onFieldsWritten();
      case 5:
        if (auto* body = thing.find<Body>()) return destroyNow(body);
        thing.add<Body>().isKinematic = true;
        return;
      case 6:
        if (!thing.find<AreaWitness>()) thing.add<AreaWitness>();
        return;
      case 7: {
        Object* other = dice().pick(things);
        // Things hang at most one level deep: the new parent has none itself, and the thing has no
        // children. Otherwise it is let go. noteWhoIsOn relies on this, as it looks only at things
        // and their direct children.
        const bool fits = other != &thing && !other->parent() && thing.children().empty();
        return thing.setParent(fits && !thing.parent() ? other : nullptr);
      }
      case 8:
        return thing.setRotation(Rotation::about(Vector3{1, 1, 0}.normalised(), dice().between(0, 360)));
      case 9:
        return thing.setLocalScale(kOne * dice().between(0.5f, 1.5f));
      default:
        return thing.setPosition(dice().happens(0.3f) ? somewhere() : thing.position() + somewhere() * 0.1f);
    }
  }

  // In the order in which they were switched on; one that was off for a moment comes last.
  void noteWhoIsOn() {
    const auto note = [this](const Object& thing) {
      Collider* collider = thing.find<Collider>();
      int& since = on[collider];
      // Being off wipes the number, and coming back draws a new, higher one. A collider that was 7
      // may return as 41, and its pairs then count as new ones.
      if (!collider->isRunning()) since = 0;
      if (collider->isRunning() && since == 0) since = ++switchedOn_;
    };
    for (const Object* thing : things) {
      if (!thing->parent()) note(*thing);
    }
    for (const Object* thing : things) {
      for (const Object* child : thing->children()) note(*child);
    }
  }

  static const Object* ownerOf(const Collider& collider) {
    const auto* body = collider.object().findAbove<Body>(Inactive::Include);
    // Null means that there is no body above. Two such colliders have the same owner by the
    // comparison in meetings(), which also leaves out pairs where neither can move.
    return body ? &body->object() : nullptr;
  }

  std::map<Pair, std::pair<Collider*, Collider*>> meetings() const {
    std::map<Pair, std::pair<Collider*, Collider*>> all;
    for (const auto& [a, first] : on) {
      for (const auto& [b, second] : on) {
        // A number of 0 means switched off. Taking only first < second gives each pair once; the
        // map then sorts the pairs by their numbers, whatever order the pointers in "on" have.
        if (!first || first >= second || !(a->isArea || b->isArea) || ownerOf(*a) == ownerOf(*b)) continue;
        const PlacedShape one = a->placed(), other = b->placed();
        if (one.bounds().touches(other.bounds()) && touching(one, other)) all[{first, second}] = {a, b};
      }
    }
    return all;
  }

  void expectHeard(const char* what, const std::pair<Collider*, Collider*>& pair) {
    for (const auto& [own, other] : {pair, {pair.second, pair.first}}) {
      if (own->object().find<AreaWitness>()) expected[&own->object()] += what + other->object().name() + " ";
    }
  }

  std::vector<Object*> things;
  std::map<Collider*, int> on;
  std::map<Object*, std::string> expected;

 private:
  int named_ = 0;
  int switchedOn_ = 0;
};

TEST_F(Yard, EveryNoticeIsThatOfALookAtEveryPair) {
  std::map<Pair, std::pair<Collider*, Collider*>> before;
  int notices = 0;
  for (int step = 0; step < shortOrLong(1500, 30'000); ++step) {
    for (int changes = dice().below(0, 5); changes > 0; --changes) {
      change(*dice().pick(things));
      // After each change, not once a step, so that a collider which goes off and on within one
      // step still gets its new number.
      noteWhoIsOn();
    }
    expected.clear();
    for (Object* thing : things) {
      if (auto* witness = thing->find<AreaWitness>()) witness->heard.clear();
    }
    const auto now = meetings();
    for (const auto& [key, pair] : now) {
      if (!before.contains(key)) expectHeard("+", pair);
    }
    for (const auto& [key, pair] : now) {
      if (before.contains(key)) expectHeard("=", pair);
    }
    for (const auto& [key, pair] : before) {
      // An exit is told only if both have been on since the pair met. The pair (3, 7) ends in
      // silence when 7 was off for a moment, and (3, 41) enters anew if they still touch.
      const bool isOn = on[pair.first] == key.first && on[pair.second] == key.second;
      if (!now.contains(key) && isOn) expectHeard("-", pair);
    }
    before = now;

    physics().step(0.02f);
    for (Object* thing : things) {
      const auto* witness = thing->find<AreaWitness>();
      notices += witness && !witness->heard.empty();
      if (!witness) continue;
      ASSERT_EQ(witness->heard, expected[thing]) << thing->name() << " in step " << step;
    }
  }
  // Guards against a yard in which hardly anything meets and the comparison would prove little.
  // Counted are witnesses that heard something in a step, in the short run about 7 a step.
  EXPECT_GT(notices, 10'000);
}

}  // namespace
