#include <string>

#include "engine/core/reflection.h"
#include "engine/navigation/agent.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "tests/game_test.h"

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
  hero->setPosition({0, 0, 0.5f});
  EXPECT_EQ(step(), "+Hero ");
  wall.add<Body>().isKinematic = true;
  EXPECT_EQ(step(), "+Wall =Hero ");
}

TEST_F(AreaTest, PartsOfOneBodyDontNoticeEachOther) {
  area->setParent(hero, Keep::Local);
  EXPECT_EQ(step(), "");
  area->setParent(nullptr);
  EXPECT_EQ(step(), "+Hero ");
}

TEST_F(AreaTest, SomeoneWithLegsNeedsNoBody) {
  destroyNow(hero->find<Body>());
  hero->setPosition({});
  EXPECT_EQ(step(), "");
  hero->add<Agent>();
  EXPECT_EQ(step(), "+Hero ");
  area->setParent(hero);
  EXPECT_EQ(step(), "-Hero ");
}

TEST_F(AreaTest, CollidersGrowMoveAndTurnInPlay) {
  hero->setPosition({3, 0, 0});
  EXPECT_EQ(step(), "");
  area->find<SphereCollider>()->radius = 2.6f;
  EXPECT_EQ(step(), "+Hero ");
  area->find<SphereCollider>()->centre = {0, 8, 0};
  EXPECT_EQ(step(), "-Hero ");
  area->find<SphereCollider>()->setEnabled(false);

  auto& box = area->add<BoxCollider>();
  box.isArea = true;
  box.size = {6, 1, 0.1f};
  EXPECT_EQ(step(), "+Hero ");
  area->setRotation(Rotation::about(kUp, 30));
  EXPECT_EQ(step(), "-Hero ");
}

}  // namespace
