/*
 * Writes small JSON files into the game's content and checks what loading makes of them: objects
 * from templates and scenes, shared assets, enumeration members, bound calls and reported faults.
 * The classes declared first are the material: the JSON uses their registered names as keys, sets
 * what stands in FIELDS and calls what stands in OPERATIONS. Scenes and assets loaded later need
 * frames to arrive, so such tests step the clock before they look. Faults gather in one shared
 * list, which the tests empty as they read it.
 */
#include "engine/content/content.h"

#include <unistd.h>

#include <fstream>

#include "engine/content/binding.h"
#include "engine/content/loading.h"
#include "engine/content/new_members.h"
#include "tests/game_test.h"

namespace {

class Handle : public Component {
 public:
  int turns = 0;
  FIELDS(turns)
};
REGISTER(Handle)

class Bandage : public Asset {
 public:
  int healing = 0;
  Ref<Bandage> better;
  FIELDS(healing, better)
};
REGISTER(Bandage)

ENUM(Wood, Oak, Pine)
NewMembers newWoods(enumerationOf(Wood()), [](NewMembers& found) {
  // parse also tells which file it read, and that goes along with each member so that a fault can
  // name it. Without a woods.json there are no entries and nothing is added.
  std::string file;
  const auto woods = ContentStore::current().parse("woods", file);
  for (const ContentValue& wood : woods ? woods->entries : std::vector<ContentValue>()) found.add(file, wood);
});

struct Loot {
  std::string item;
  int count = 1;
  std::optional<float> chance;
  FIELDS(item, count, chance)
};

class Strongbox : public Component {
 public:
  void Pay(int coins) { paid += coins; }
  void Lock() { ++locked; }
  void Hang(Handle* on) { handle = on; }
  void Treat(Ref<Bandage> with) { medicine = with; }

  int paid = 0;
  int locked = 0;
  Binding onOpened;
  float pickSeconds = 3;
  Vector3 offset;
  Colour paint;
  Wood wood = Wood::Oak;
  std::vector<Loot> loot;
  Dictionary<std::string, int> prices;
  Ref<Object> lid;
  Ref<Handle> handle;
  Ref<Bandage> medicine;
  std::vector<Ref<Object>> hinges;
  FIELDS(pickSeconds, offset, paint, wood, loot, prices, lid, handle, medicine, hinges, onOpened)
  OPERATIONS(Pay, Lock, Hang, Treat)
};
REGISTER(Strongbox)

int released = 0;
// Made before the tests run, it adds a call for whenever unused content is released; the Waiter's
// test counts it.
const Release memory([] { ++released; });

class Waiter : public Component {
 public:
  Routine wait() {
    medicine = (co_await loadLater<Bandage>("items/Bandage")).result();
    co_await releaseUnused();
    rested = true;
  }
  Ref<Bandage> medicine;
  bool rested = false;
};
REGISTER(Waiter)

class ContentTest : public GameTest {
 protected:
  ContentTest() {
    // The bandage names itself as the better one, so loading must come back to the same asset
    // instead of beginning again without end.
    content("items/Bandage.json", R"({ "class": "Bandage", "healing": 20, "better": "items/Bandage" })");
    // The Strongbox gives neither lid nor handle, so these are filled from the children Lid and
    // Handle, matched by the names of the fields.
    content("templates/Box.json", R"({
      // A box as the smith delivers it.
      "tag": "Loot", "layer": "Building", "position": [1, 2, 3], "rotation": 90,
      "Strongbox": {
        "pickSeconds": 4.5, "offset": [0, 1, 0], "paint": "#ff0000", "wood": "Pine",
        "loot": [ { "item": "Rope" }, { "item": "Nail", "count": 30, "chance": 0.5 } ],
        "prices": { "Rope": 3, "Nail": 1 },
        "medicine": "items\\Bandage", "hinges": ["Lid/Left", "Right"]
      },
      "children": [
        { "name": "Lid", "children": [ { "name": "Left" }, { "name": "Right" } ] },
        { "name": "Handle", "Handle": { "turns": 2 } }
      ]
    })");
  }
};

TEST_F(ContentTest, ATemplateBringsItsFieldsAndItsParts) {
  Strongbox* box = place<Strongbox>("Box");
  EXPECT_EQ(box->object().name(), "Box(Clone)");
  EXPECT_EQ(box->object().tag(), "Loot");
  EXPECT_EQ(box->object().forward(), kRight);
  EXPECT_EQ(box->pickSeconds, 4.5f);
  EXPECT_EQ(box->paint, (Colour{1, 0, 0, 1}));
  EXPECT_EQ(box->wood, Wood::Pine);
  ASSERT_EQ(box->loot.size(), 2u);
  EXPECT_FALSE(box->loot[0].chance);
  EXPECT_EQ(box->loot[1].chance, 0.5f);
  EXPECT_EQ(box->prices.at("Rope"), 3);

  Object* lid = box->object().child("Lid");
  EXPECT_EQ(box->lid, lid);
  EXPECT_EQ(box->handle->turns, 2);
  EXPECT_EQ(box->hinges, (std::vector<Ref<Object>>{lid->child("Left"), lid->child("Right")}));
  // A backslash in the content and an .asset ending here lead to the same shared asset.
  EXPECT_EQ(box->medicine, loadAsset<Bandage>("items/Bandage.asset"));
  EXPECT_EQ(box->medicine->better, box->medicine);
}

TEST_F(ContentTest, ASceneChangesTheTemplatesItUses) {
  content("scenes/Yard.json", R"([
    { "name": "Big", "template": "Box", "position": [0, 0, 0],
      "Strongbox": { "pickSeconds": 9, "lid": "Shed" },
      "children": [ { "name": "Handle", "Handle": { "turns": 5 } }, { "name": "Lock", "active": false } ] },
    { "name": "Small", "template": "Box" },
    { "name": "Shed", "Handle": [ { "turns": 1 }, { "turns": 2, "enabled": false } ] }
  ])");
  const SceneLoading loading = scenes().load("Yard");
  advance(0.1);
  ASSERT_FALSE(loading.failed());
  EXPECT_GE(loading.scene()->buildIndex(), 0);

  Strongbox* big = findObject("Big")->find<Strongbox>();
  EXPECT_EQ(big->pickSeconds, 9);
  // The scene sets pickSeconds and lid; what it leaves out keeps the template's value.
  EXPECT_EQ(big->wood, Wood::Pine);
  EXPECT_EQ(big->lid, findObject("Shed"));
  EXPECT_EQ(big->handle->turns, 5);
  // Handle changes the template's child of that name, Lock is new, and Lid stays, which makes
  // three.
  EXPECT_EQ(big->object().children().size(), 3u);
  Strongbox* small = findObject("Small")->find<Strongbox>();
  EXPECT_EQ(small->handle->turns, 2);
  EXPECT_EQ(small->lid, small->object().child("Lid"));

  const auto handles = findObject("Shed")->findAll<Handle>();
  ASSERT_EQ(handles.size(), 2u);
  EXPECT_TRUE(handles[0]->isRunning());
  EXPECT_FALSE(handles[1]->isRunning());
}

TEST_F(ContentTest, BoundCallsFindTheirOwners) {
  // The delimiter json is needed because the bracket and quote that end "Pay(3)" would close a
  // plain raw string.
  content("scenes/Yard.json", R"json([
    { "name": "Bank", "Strongbox": {}, "children": [
      { "name": "Slot", "Strongbox": { "onOpened": ["Pay(3)", "Vault.Pay", "Bank.Lock"] } },
      { "name": "Vault", "Strongbox": {} } ] },
    { "name": "Hall", "children": [ { "name": "Vault", "Strongbox": { "onOpened": "Lock" } } ] }
  ])json");
  scenes().load("Yard");
  advance(0.1);
  Object& copy = instantiate(*findObject("Bank"));
  const Strongbox* slot = copy.child("Slot")->find<Strongbox>();
  // A written argument wins over the one passed, so Pay(3) pays 3 while Vault.Pay takes the 5.
  // Names are looked up around the caller: the copy's own Vault and Bank answer, not the original
  // Bank or the Vault in the Hall.
  slot->onOpened(*slot, 5);
  EXPECT_EQ(slot->paid, 3);
  EXPECT_EQ(copy.child("Vault")->find<Strongbox>()->paid, 5);
  EXPECT_EQ(copy.find<Strongbox>()->locked, 1);
  EXPECT_EQ(findObject("Bank")->find<Strongbox>()->locked, 0);

  const Strongbox* vault = findObject("Hall/Vault")->find<Strongbox>();
  vault->onOpened(*vault);
  EXPECT_EQ(vault->locked, 1);

  Object& hook = createObject("Hook", &copy);
  hook.add<Handle>();
  // The texts in brackets become what the operation takes: Hook turns into the Handle on that
  // object, the path into the asset.
  Binding{"Hang(Hook)", "Treat(items/Bandage)"}(*slot);
  EXPECT_EQ(slot->handle, hook.find<Handle>());
  EXPECT_EQ(slot->medicine->healing, 20);
}

TEST_F(ContentTest, ABundleBringsScenesAndTemplatesOfItsOwn) {
  const auto place = std::filesystem::temp_directory_path() / ("bundle" + std::to_string(getpid()));
  std::ofstream(place)
      << R"({ "scenes/Cave.json": [ { "template": "Box" } ], "templates/Box.json": { "tag": "Rock" } })";
  const auto bundle = ContentFiles::open(place);
  // The file is overwritten and then removed while the first bundle is still in use, so that
  // bundle must have kept its contents. The 300,000 nested brackets must be refused with null and
  // not exhaust the stack.
  std::ofstream(place) << R"({ "scenes/Pit.json": )" << std::string(300'000, '[') << std::string(300'000, ']') << "}";
  EXPECT_EQ(ContentFiles::open(place), nullptr) << "it has no bottom";
  std::filesystem::remove(place);
  EXPECT_EQ(ContentFiles::open(place), nullptr);
  ASSERT_TRUE(bundle);

  Object* ours = loadTemplate("Box");
  Object* theirs = loadFrom<Object>(bundle, "Box");
  ASSERT_TRUE(theirs);
  EXPECT_EQ(theirs->tag(), "Rock");
  EXPECT_EQ(ours->tag(), "Loot");

  EXPECT_TRUE(scenes().load("Cave").failed());
  ContentStore::current().add(bundle);
  const SceneLoading loading = scenes().load("Cave");
  advance(0.1);
  ContentStore::current().remove(bundle);
  // The scene's Box is the one from its own bundle, although the game has a template of that name,
  // and it outlives the bundle's removal.
  EXPECT_EQ(loading.scene()->roots().at(0)->tag(), "Rock");
  EXPECT_EQ(theirs->tag(), "Rock");
  EXPECT_EQ(loadTemplate("Box"), ours);
}

TEST_F(ContentTest, AssetsAreSharedForOneRun) {
  content("items/Apple.json", R"({ "class": "Bandage" })");
  loadAsset<Bandage>("items/Bandage")->healing = 99;
  const auto later = loadLater<Bandage>("items/Bandage");
  // Even an asset that is already loaded is not handed over before the next frame.
  EXPECT_FALSE(later.done());
  frame();
  ASSERT_TRUE(later.done());
  EXPECT_EQ(later.result()->healing, 99);
  const auto all = loadAssets<Bandage>("items");
  ASSERT_GE(all.size(), 2u);
  EXPECT_EQ(all[0]->name(), "Apple");
  EXPECT_EQ(loadAsset<Handle>("items/Bandage"), nullptr);
  EXPECT_EQ(loadAsset<Bandage>("items/Nothing"), nullptr);

  restart();
  EXPECT_EQ(loadAsset<Bandage>("items/Bandage")->healing, 20);
}

TEST_F(ContentTest, AnEnumerationKnowsWhatOnlyContentNames) {
  EXPECT_FALSE(parseEnum<Wood>("Larch"));
  restart();
  content("woods.json", R"({
    "Oak": {},
    "Larch": { "number": 7 },
    "Birch": { "number": 7 },
    "Pine": { "number": 9 } })");
  EXPECT_EQ(parseEnum<Wood>("larch"), Wood{7});
  EXPECT_EQ(textOf(Wood{7}), "Larch");
  // Birch is left out because Larch has 7 already, and Pine keeps the 1 it has in the code. The
  // number offered, 10, lies just above the highest one written, 9.
  EXPECT_EQ(membersOf<Wood>(), (std::vector<Wood>{Wood::Oak, Wood::Pine, Wood{7}}));
  EXPECT_EQ(std::exchange(contentFaults(), {}),
            (std::vector<std::string>{"woods.json:4: number: 7 is that of \"Larch\"; 10 is free",
                                      "woods.json:5: number: that of \"Pine\" is 1 already; 10 is free"}));
}

TEST_F(ContentTest, RoutinesWaitForContentAndItsRelease) {
  released = 0;
  Waiter& waiter = createObject("Waiter").add<Waiter>();
  waiter.start(waiter.wait());
  EXPECT_FALSE(waiter.medicine);
  advance(0.1);
  EXPECT_TRUE(waiter.medicine);
  EXPECT_TRUE(waiter.rested);
  EXPECT_EQ(released, 1);
}

TEST_F(ContentTest, WhatIsWrongIsToldWithItsPlaceAndTheRestIsLoaded) {
  content("templates/Odd.json", R"({
    "Strongbox": {
      "pickSecond": 3,
      "pickSeconds": "long",
      "wood": "Glass",
      "lid": "Roof",
      "loot": [ { "item": "Rope", "count": 1.5 } ],
      "offset": [7, 8, 9], "hinges": ["Handle"], "hinges": ["Handle", "Handle"],
      "prices": { "Rope": 1, "Rope": 2 }, "onOpened": "Sing"
    },
    "tag": "Loot", "tag": "Odd",
    "Strangbox": {},
    "children": [ { "template": "Nothing" }, { "template": "Odd" }, { "name": "Handle", "Handle": {} } ]
  })");
  content("templates/Torn.json", R"({ "Strongbox": { "pickSeconds": 8 },
    "children": [ { "name": "Lid" } { "name": "Handle" } ] })");

  Strongbox* odd = place<Strongbox>("Odd");
  EXPECT_EQ(odd->offset, Vector3(7, 8, 9));
  EXPECT_EQ(odd->loot.at(0).item, "Rope");
  EXPECT_TRUE(odd->handle);
  // Of a field given twice the first value stays: one hinge, not two.
  EXPECT_EQ(odd->hinges.size(), 1u);
  EXPECT_EQ(place<Strongbox>("Torn")->pickSeconds, 8);

  std::vector<int> lines;
  for (const std::string& fault : std::exchange(contentFaults(), {})) {
    EXPECT_TRUE(fault.starts_with("templates/")) << fault;
    lines.push_back(std::stoi(fault.substr(fault.find(':') + 1)));
  }
  // Repeated fields are told first, the outer tag on 11 before the hinges on 8. Then come the
  // other values from top to bottom, with two faults each on 9 and 13, and after them the lid on
  // 6, whose Roof is looked for among the finished objects. The 2 is from Torn, where a comma is
  // missing between the children.
  EXPECT_EQ(lines, (std::vector{11, 8, 3, 4, 5, 7, 9, 9, 12, 13, 13, 6, 2}));
}

}  // namespace
