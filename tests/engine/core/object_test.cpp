/*
 * Checks the life of objects and components: the order of their hooks, what waking, hiding,
 * moving, copying and destroying do to a tree, and how scenes replace each other. Witness writes
 * the hooks it gets into the shared list heard, and its fields let a test make it throw, leave or
 * blink from inside a hook. Tests act, run a frame and compare what since() hands out and empties,
 * so a call to since() without a check merely drops the notes so far.
 */
#include "engine/core/log.h"
#include "tests/game_test.h"

namespace {

std::vector<std::string> heard;

// Writes down what the engine calls, and does what a test asks of it inside a hook.
class Witness : public Component {
 public:
  void onCreate() override { note("create"); }
  void onEnable() override { note("enable"); }
  void onDisable() override { note("disable"); }
  void onStart() override { note("start"); }
  void onFrame() override { note("frame"); }
  void onDestroy() override { note("destroy"); }
  void onQuit() override { note("quit"); }
  void onPause(bool) override {
    note("pause");
    if (friendOfMine) destroyNow(&friendOfMine->object());
  }

  // The note is written before anything can throw, so a failing hook still shows in heard.
  // Blinking is cleared before the switching because setEnabled() leads to onDisable() and
  // onEnable(), which come back here; with blinking still "enable" this would never end.
  void note(const std::string& what) {
    heard.push_back(object().name() + " " + what);
    if (what == failing) throw std::runtime_error("meant to fail");
    if (what == leaving) object().setActive(false);
    if (what == blinking) {
      blinking.clear();
      setEnabled(false);
      setEnabled(true);
    }
    if (what == "destroy" && friendOfMine) friendOfMine->object().setParent(nullptr);
  }

  std::string failing;
  std::string leaving;
  std::string blinking;
  int count = 0;
  Ref<Witness> friendOfMine;
  std::vector<Ref<Object>> things;
  // instantiate() carries these over to a copy. WhoLeavesInAHookGetsNoStartUntilItIsBack needs
  // leaving among them, since it is set on the stored object and acted on by the clone.
  FIELDS(failing, leaving, count, friendOfMine, things)
};
REGISTER(Witness)

using Texts = std::vector<std::string>;

class ObjectTest : public GameTest {
 protected:
  ObjectTest() { heard.clear(); }

  Witness& witness(const std::string& name, Object* parent = nullptr) {
    return createObject(name, parent).add<Witness>();
  }

  Texts since() { return std::exchange(heard, {}); }
};

TEST_F(ObjectTest, HooksComeInTheirOrder) {
  Witness& lamp = witness("lamp");
  EXPECT_EQ(since(), (Texts{"lamp create", "lamp enable"}));
  frame();
  EXPECT_EQ(since(), (Texts{"lamp start", "lamp frame"}));
  lamp.object().setActive(false);
  frame();
  lamp.object().setActive(true);
  frame();
  EXPECT_EQ(since(), (Texts{"lamp disable", "lamp enable", "lamp frame"}));
  destroy(&lamp.object());
  EXPECT_TRUE(since().empty());
  frame();
  EXPECT_EQ(since(), (Texts{"lamp frame", "lamp disable", "lamp destroy"}));
}

TEST_F(ObjectTest, AnInactiveParentKeepsItsChildrenAsleep) {
  Object& house = createObject("house");
  house.setActive(false);
  Witness& lamp = witness("lamp", &house);
  frame();
  EXPECT_TRUE(since().empty());
  EXPECT_TRUE(lamp.object().active());
  EXPECT_FALSE(lamp.object().activeInScene());
  house.setActive(true);
  EXPECT_EQ(since(), (Texts{"lamp create", "lamp enable"}));
}

TEST_F(ObjectTest, WhoLeavesInAHookGetsNoStartUntilItIsBack) {
  auto stored = std::make_unique<Object>("shy");
  stored->add<Witness>().leaving = "enable";
  // The stored object is in no scene and gets no hooks, which is why only names with (Clone) are
  // heard. The clone switches itself off within its first enable, before its start is due.
  Witness& shy = *instantiate(*stored).find<Witness>();
  frame();
  EXPECT_EQ(since(), (Texts{"shy(Clone) create", "shy(Clone) enable", "shy(Clone) disable"}));
  shy.leaving = "";
  shy.object().setActive(true);
  frame();
  EXPECT_EQ(since(), (Texts{"shy(Clone) enable", "shy(Clone) start", "shy(Clone) frame"}));
}

// Switching off and on inside a hook must not enter the lamp twice among those that get frames, so
// the check is for one "lamp frame" after things have settled. For "start" no frame runs
// beforehand, as the start would then be over before blinking is set.
TEST_F(ObjectTest, WhoLeavesAndReturnsInAHookHasOneTurnAFrame) {
  for (const char* hook : {"start", "enable", "disable"}) {
    Witness& lamp = witness("lamp");
    if (hook != std::string("start")) frame();
    lamp.blinking = hook;
    lamp.setEnabled(false);
    lamp.setEnabled(true);
    frame();
    since();
    frame();
    EXPECT_EQ(since(), Texts{"lamp frame"}) << hook;
    // The same from the last hook: switching itself on while being destroyed must not bring it
    // back.
    lamp.blinking = "destroy";
    destroyNow(&lamp);
    frame();
    since();
    frame();
    EXPECT_EQ(since(), Texts()) << hook;
  }
}

TEST_F(ObjectTest, AFailingHookStopsNobodyElse) {
  witness("first").failing = "frame";
  witness("second");
  frame();
  frame();
  EXPECT_EQ(std::count(heard.begin(), heard.end(), "first frame"), 2);
  EXPECT_EQ(std::count(heard.begin(), heard.end(), "second frame"), 2);
}

TEST_F(ObjectTest, DestroyedThingsAreAliveUntilTheFrameEnds) {
  Witness& lamp = witness("lamp");
  const Ref<Witness> reference = &lamp;
  const Ref<Object> object = &lamp.object();
  destroy(object);
  EXPECT_TRUE(reference);
  frame();
  EXPECT_FALSE(reference);
  EXPECT_FALSE(object);
  EXPECT_THROW(reference->count = 1, MissingObject);
}

TEST_F(ObjectTest, WhatAHookTakesOutOfADyingTreeLives) {
  Object& cart = createObject("cart");
  Witness& driver = witness("driver", &cart);
  Witness& passenger = witness("passenger", &cart);
  // The driver is destroyed first and in its onDestroy() gives the passenger no parent, which
  // takes it out of the tree before its own turn comes.
  driver.friendOfMine = &passenger;
  const Ref<Object> alive = &passenger.object();
  destroy(&cart);
  frame();
  since();
  frame();
  EXPECT_TRUE(alive);
  EXPECT_EQ(since(), Texts{"passenger frame"});
}

TEST_F(ObjectTest, WhatIsPutIntoAStoredTreeStandsStill) {
  auto stored = std::make_unique<Object>("shelf");
  Witness& lamp = witness("lamp");
  frame();
  since();
  lamp.object().setParent(stored.get());
  // The move itself disables the lamp. After that neither the deletion of the tree nor a frame
  // calls any of its hooks, not even onDestroy().
  EXPECT_EQ(since(), Texts{"lamp disable"});
  stored.reset();
  frame();
  EXPECT_EQ(since(), Texts());
}

TEST_F(ObjectTest, ClearedListsCanBeRefilledAtOnce) {
  Object& list = createObject("list");
  witness("old", &list);
  clearChildren(list);
  witness("new", &list);
  ASSERT_EQ(list.children().size(), 1u);
  EXPECT_EQ(list.children()[0]->name(), "new");
}

TEST_F(ObjectTest, ACopyPointsAtItsOwnParts) {
  auto stored = std::make_unique<Object>("chest");
  auto lid = new Object("lid");
  lid->setParent(stored.get(), Keep::Local);
  Object& elsewhere = createObject("elsewhere");
  Witness& original = stored->add<Witness>();
  original.count = 7;
  original.friendOfMine = &lid->add<Witness>();
  // One reference goes to a part of the chest and one outside it: in the copy the first is turned
  // to the copy's own lid, while the second still means the same elsewhere.
  original.things = {lid, &elsewhere};

  Object& copy = instantiate(*stored);
  Witness& witness = *copy.find<Witness>();
  EXPECT_EQ(copy.name(), "chest(Clone)");
  EXPECT_EQ(witness.count, 7);
  EXPECT_EQ(&witness.friendOfMine->object(), copy.child("lid"));
  EXPECT_EQ(witness.things[0], copy.child("lid"));
  EXPECT_EQ(witness.things[1], &elsewhere);
  EXPECT_TRUE(stored->isTemplate());
  EXPECT_FALSE(copy.isTemplate());
}

TEST_F(ObjectTest, PlacementsFollowTheirParents) {
  Object& cart = createObject("cart");
  Object& wheel = createObject("wheel", &cart);
  wheel.setLocalPosition({1, 0, 0});
  cart.setPosition({0, 0, 5});
  cart.setRotation(Rotation::about(kUp, 90));
  // The quarter turn about the up axis takes the wheel's offset (1, 0, 0) to (0, 0, -1), so it
  // stands at z 5 - 1 = 4.
  EXPECT_EQ(wheel.position(), Vector3(0, 0, 4));

  const unsigned version = wheel.placementVersion();
  EXPECT_EQ(wheel.placementVersion(), version);
  cart.setPosition({0, 0, 6});
  EXPECT_NE(wheel.placementVersion(), version);

  wheel.setParent(nullptr);
  EXPECT_EQ(wheel.position(), Vector3(0, 0, 5));
}

TEST_F(ObjectTest, APathIsFollowedFromEveryObjectCalledLikeItsStart) {
  // The first Canvas has no popup, so a search that gave up at the first name that fits would miss
  // the field.
  Object& empty = createObject("Canvas");
  Object& popup = createObject("popup", &createObject("Canvas"));
  Object& field = createObject("field", &popup);
  EXPECT_EQ(findObject("Canvas"), &empty);
  EXPECT_EQ(findObject("Canvas/popup/field"), &field);
  EXPECT_EQ(findObject("popup/field"), &field);
  popup.setActive(false);
  EXPECT_EQ(findObject("Canvas/popup/field"), nullptr);
  EXPECT_EQ(findObject("Canvas/popup/field", Inactive::Include), &field);
}

TEST_F(ObjectTest, QuittingTellsEveryoneBeforeTheFirstIsDisabled) {
  witness("a");
  keepAcrossScenes(witness("b").object());
  since();
  restart();
  EXPECT_EQ(since(), (Texts{"a quit", "b quit", "a disable", "a destroy", "b disable", "b destroy"}));
}

TEST_F(ObjectTest, WhoeverIsDestroyedByTheFirstToldIsNotToldToo) {
  Witness& first = witness("a");
  first.friendOfMine = &witness("b");
  since();
  std::string errors;
  setLogListener([&](LogLevel, std::string_view line) { errors += line; });
  Run::current().pause(true);
  // By the time its turn would come, b is gone: it hears its own end but no pause.
  EXPECT_EQ(since(), (Texts{"a pause", "b disable", "b destroy"}));
  EXPECT_EQ(errors, "");
}

// Knows every scene but Nowhere and fills each with two witnesses that carry the scene's name, so
// the notes tell the scenes apart.
struct Houses : SceneSource {
  bool has(std::string_view name) const override { return name != "Nowhere"; }
  int buildIndex(std::string_view) const override { return 3; }
  void build(Scene& scene) override {
    for (const char* name : {"door", "roof"}) {
      auto object = std::make_unique<Object>(scene.name() + " " + name);
      object->add<Witness>();
      scene.add(std::move(object));
    }
  }
};

TEST_F(ObjectTest, ScenesWakeAllTheirObjectsBeforeTheyAreEnabled) {
  scenes().setSource(std::make_shared<Houses>());
  scenes().sceneLoaded.add([](Scene& scene) { heard.push_back(scene.name() + " loaded"); });
  scenes().sceneUnloaded.add([](Scene& scene) { heard.push_back(scene.name() + " unloaded"); });

  SceneLoading loading = scenes().loadBeside("Home");
  loading.holdActivation(true);
  advance(1);
  // Held back, the loading stops at 0.9 and no hook is called; once released, a single frame
  // brings creation, the loaded call, starts and frames.
  EXPECT_EQ(loading.progress(), 0.9f);
  EXPECT_TRUE(since().empty());
  loading.holdActivation(false);
  frame();
  EXPECT_TRUE(loading.done());
  EXPECT_EQ(since(),
            (Texts{"Home door create", "Home roof create", "Home door enable", "Home roof enable", "Home loaded",
                   "Home door start", "Home roof start", "Home door frame", "Home roof frame"}));

  const SceneLoading leaving = scenes().load("Cave");
  frame();
  frame();
  EXPECT_TRUE(leaving.done());
  const auto notes = since();
  const auto position = [&](const char* what) { return std::find(notes.begin(), notes.end(), what) - notes.begin(); };
  EXPECT_LT(position("Home roof destroy"), position("Home unloaded"));
  EXPECT_LT(position("Home unloaded"), position("Cave door create"));
  EXPECT_EQ(&scenes().active(), scenes().find("Cave"));

  // Who listens hears of the scene that comes, not of those that go with the old one.
  scenes().loadBeside("Cellar");
  advance(0.1);
  scenes().activeChanged.add([](Scene*, Scene* to) { heard.push_back("now " + to->name()); });
  scenes().load("Home");
  since();
  advance(0.1);
  // Cave and Cellar both go here; a passing change from one to the other would make this count 2.
  EXPECT_EQ(std::count_if(heard.begin(), heard.end(), [](const auto& note) { return note.starts_with("now"); }), 1);
  EXPECT_EQ(std::count(heard.begin(), heard.end(), "now Home"), 1);

  EXPECT_TRUE(scenes().load("Nowhere").failed());
  EXPECT_TRUE(scenes().unload("Cave").failed());
}

}  // namespace
