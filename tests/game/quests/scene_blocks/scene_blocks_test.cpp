/*
 * Tries out single building blocks of scenes, each on an object made for it, and checks what they
 * do as quests change, messages arrive and time passes. Their settings are written as JSON
 * members, from which a helper makes a template and then an object. Messages are sent into the
 * game as text, and the answers are read from the objects or from a list of overheard messages.
 * Each test begins its scene before it puts a block there, because the block has to find a running
 * game.
 */
#include <gmock/gmock.h>

#include "engine/audio/sound_source.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quests/quest_values.h"
#include "game/quests/scene_blocks/quest_spawners.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/quest.h"
#include "tests/game/world/world_test.h"

namespace {

using QuestRuntime::QuestState;
using testing::ElementsAre;

class SceneBlocksTest : public WorldTest {
 protected:
  SceneBlocksTest() {
    // "First" waits for a manual condition, so the quest keeps running until a test itself sets
    // its state.
    content("quests/Errand.json", R"({ "nodes": [ { "id": "First", "conditions": [ { "Manual": {} } ] },
                                                  { "id": "Second", "ends": "successful" } ] })");
  }

  static void giveErrand() { giveQuest(loadAsset<QuestRuntime::Quest>("quests/Errand")); }

  // An object of its own, with these members.
  Object& put(const std::string& members) {
    // The number gives each object a template path of its own, so one test can put many different
    // blocks without writing over an earlier template.
    const std::string path = "Block" + std::to_string(++blocks_);
    content("templates/" + path + ".json", "{" + members + "}");
    return instantiate(*loadTemplate(path));
  }

  static void say(std::string_view text) { QuestRuntime::sendComposite(nullptr, text); }

 private:
  int blocks_ = 0;
};

TEST_F(SceneBlocksTest, GatesShowWhatBelongsToTheStateOfTheQuest) {
  struct Gate {
    std::string members;
    bool isShownAtFirst;
    std::string shown;  // without the quest, while it runs, when it is done
  };
  // The letters of shown stand for the three stages in order. With "-x-" the thing is hidden at
  // stage 0, seen at stage 1 while the quest runs, and hidden again at stage 2.
  const Gate gates[] = {
      {R"("SimpleQuestCheck": { "FirstQuestID": "Errand", "QuestGameObject": "Thing" })", false, "--x"},
      {R"("SimpleQuestHelper": { "quest": "quests/Errand", "questObjects": "Thing" })", false, "-x-"},
      {R"("QuestNpcController": { "quest": "Errand", "Npc": "Thing" })", false, "-x-"},
      {R"("QuestTurretController": { "quests": ["quests/Errand"], "Turret": "Thing" })", true, "x-x"},
      {R"("HideObjectWithActiveQuest": { "QuestID": "Errand", "stageObject": "Thing" })", true, "x-x"},
      {R"("HideObjectWithInactiveQuest": { "QuestID": "Errand" })", true, "-x-"},
      {R"("HideObjectWithInactiveQuest": { "QuestID": "Errand", "flagSetInactive": false })", true, "xxx"},
      {R"("HideObjectWithInactiveQuestNode": { "QuestID": "Errand", "_object": "Thing", "nodesArray": ["First"] })",
       false, "-x-"},
      {R"("HideObjectWithInactiveQuestNode": { "QuestID": "Errand", "_object": "Thing", "nodesArray": ["Second"],
          "flagSetInactive": false, "flagDestroy": true })",
       true, "---"},
  };
  beginWith();
  // The stages build on each other within one journal, while the gates are made anew at each. So
  // this checks what a gate makes of the state it finds, not how it follows a change.
  for (int stage = 0; stage < 3; ++stage) {
    if (stage == 1) giveErrand();
    if (stage == 2) playerQuest("Errand")->setState(QuestState::Successful);
    for (const Gate& gate : gates) {
      // Only the added children go through the formatting. The gate's own members are joined on
      // afterwards, as their braces would be read as placeholders.
      const Ref<Object> thing =
          put(gate.members +
              fmt::format(R"(, "children": [ {{ "name": "Thing", "active": {} }} ])", gate.isShownAtFirst))
              .child("Thing");
      advance(0.1);
      // A destroyed thing leaves an empty reference and counts as hidden. The question is asked
      // for the whole scene, so a thing also counts as hidden when the object above it is switched
      // off.
      EXPECT_EQ(thing && thing->activeInScene(), gate.shown[stage] == 'x') << stage << gate.members;
    }
  }
}

TEST_F(SceneBlocksTest, WalkingIntoAnAreaGivesItsQuestAndTakesTheMarkDown) {
  beginWith();
  // Nobody has to walk here: the area gets no position of its own, and its radius of 3 has to take
  // in the hero where he begins.
  const Ref<Object> mark = put(R"("SphereCollider": { "isArea": true, "radius": 3 }, "children": [ { "name": "Mark" } ],
    "StartQuestOnTrigger": { "questsStart": ["quests/Errand"], "exclamation": "Mark" })")
                               .child("Mark");
  advance(0.2);
  EXPECT_TRUE(isQuestActive("Errand"));
  // The reference is empty only once the object is gone, so a mark that was merely hidden would
  // fail here.
  EXPECT_FALSE(mark);
}

TEST_F(SceneBlocksTest, AnEnemyDiesOnAMessageAndTellsOfIt) {
  beginWith();
  const Texts& heard = overhear({"Fallen"});
  // The empty entry between the two messages must not keep the second one from being sent.
  put(R"("template": "Enemies/Walker", "position": [20, 0, 20], "DieMobOnMessage": { "QuestMessage": "Boom" },
         "SendMessageOnDeath": { "messages": ["Fallen:1", "", "Fallen:2"] })");
  advance(0.2);
  say("Boom");
  // The second message finds the enemy already dead and must not make it tell of its death again.
  say("Boom");
  EXPECT_THAT(heard, ElementsAre("Fallen:1", "Fallen:2"));
}

TEST_F(SceneBlocksTest, AQuestsSoundStartsStopsAndIsSilentDuringTalks) {
  beginWith();
  const Object& siren =
      put(R"("QuestAudioControl": { "m_type": "Self", "m_audioClip": "sounds/world/hiss", "loop": true,
                                                      "messagePlay": "Alarm", "messageStop": "AllClear" })");
  const auto* source = siren.find<SoundSource>();
  ASSERT_TRUE(source);
  EXPECT_FALSE(source->isPlaying());
  say("Alarm");
  // The sound is set to loop, so it must still be playing after half a minute.
  advance(30);
  EXPECT_TRUE(source->isPlaying());
  // A talk only mutes the source. Stopping is checked apart from that, with a message of its own.
  say("Pause Player");
  EXPECT_TRUE(source->muted);
  say("AllClear");
  EXPECT_FALSE(source->isPlaying());
}

TEST_F(SceneBlocksTest, AStampedeReleasesOneBeastAtATimeAndNoMoreThanItHas) {
  beginWith();
  const Object& herd = put(R"("QuestObjectPool": { "objectToPool": "Beast", "objectPoolContainer": "Pen",
      "amountToPool": 3, "startPoints": ["Pen"] },
    "children": [ { "name": "Beast", "active": false }, { "name": "Pen" } ])");
  // Counts the beasts that have been let out: those under the pen that are active, whatever else
  // waits there.
  const auto running = [&] { return std::ranges::count_if(herd.child("Pen")->children(), &Object::active); };
  advance(0.95);
  // No more than one within the first second, but none is allowed too, so the exact moment of the
  // first release is left open. Ten seconds later all three must be out, and not a fourth.
  EXPECT_LE(running(), 1);
  advance(10);
  EXPECT_EQ(running(), 3);
}

TEST_F(SceneBlocksTest, WhoDeclinedTheTrainingFindsOneGiftWhicheverMessageComesFirst) {
  beginWith();
  Stored::kFlagTrainingNeed.set(false);
  // The gift needs both messages, in whichever order. A repeated one must not bring a second gift,
  // and a visit whose first message ends in 1 brings none.
  const std::pair<Texts, std::size_t> visits[] = {
      {{"LocationManagerLoaded:Home:0", "BuiltItemsSpawn", "BuiltItemsSpawn"}, 1},
      {{"BuiltItemsSpawn", "LocationManagerLoaded:Home:0"}, 1},
      {{"LocationManagerLoaded:Home:1", "BuiltItemsSpawn"}, 0}};
  for (const auto& [messages, gifts] : visits) {
    Object& box = put(R"("BoxTrigger": { "uniqueName": "Simple Box 1575639080680" },
                         "TrainingNeedSpawn": { "itemName": "Weapons_Titaniumax" })");
    frame();
    for (const std::string& message : messages) say(message);
    EXPECT_EQ(box.find<BoxTrigger>()->items().size(), gifts) << messages.front();
    // The box goes before the next case, or two boxes with the same unique name would hear the
    // next messages.
    destroyNow(&box);
  }
}

TEST_F(SceneBlocksTest, ARunnerArrivesAlsoWhenThereIsNoWay) {
  beginWith(R"({ "name": "Gate", "position": [10, 0, 10] }, { "name": "Moon", "position": [200, 0, 0] })");
  const Texts& heard = overhear({"MOVEMENT_REACH_POINT"});
  put(R"("position": [5, 0, 0], "Agent": {}, "QuestNpcReliableRunToPoint": { "NpcName": "Lisa" })");
  frame();
  // The gate is near, and the arrival is told within five seconds.
  say("MOVEMENT_RUN_TO_POINT:Lisa:Gate");
  advance(5);
  EXPECT_THAT(heard, ElementsAre("MOVEMENT_REACH_POINT:Lisa:Gate"));
  say("MOVEMENT_RUN_TO_POINT:Lisa:Moon");
  // The moon is far out of the way. Nothing is told for the first eight seconds, yet by the
  // eighteenth the arrival must be, so that a quest waiting for this message does not wait for
  // ever.
  advance(8);
  EXPECT_EQ(heard.size(), 1u);
  advance(10);
  EXPECT_THAT(heard, ElementsAre(testing::_, "MOVEMENT_REACH_POINT:Lisa:Moon"));
}

TEST_F(SceneBlocksTest, APostHoldsItsPrisonerUntilTheQuestFreesHimForGood) {
  content("templates/Post.json", R"({ "NpcStateDecorator": {} })");
  // The manual condition keeps the node active, so both its actions stay in force: one brings the
  // follower to the yard, the other a post to the pillory that ties him by his id.
  content("quests/Prisoner.json", R"({ "nodes": [ { "id": "Tied", "conditions": [ { "Manual": {} } ], "next": [],
    "actions": { "active": [
      { "InstantiateResourceNpcQuestAction": { "resourcePath": "followers/Deckhand", "m_locationTransform": "Yard",
                                               "follower": { "npc_ID": "Bob" } } },
      { "InstantiateResourceNpcStateDecoratorAction": { "prefab": "templates/Post", "m_locationTransform": "Pillory",
        "decorator_ID": "Post", "decorated_Npc_ID": "Bob", "decorator_Action": "SET_STAND_TIED" } } ] } } ] })");
  beginWith(R"({ "name": "Yard", "position": [5, 0, 0] }, { "name": "Pillory", "position": [10, 0, 10] })");
  giveQuest(loadAsset<QuestRuntime::Quest>("quests/Prisoner"));
  advance(1.5);
  // He was brought to the yard, so finding him below the pillory, and within half a unit of it,
  // shows that the post has fetched him.
  const auto* bob = named("Pillory").findBelow<FollowerCharacterController>();
  ASSERT_TRUE(bob);
  EXPECT_LT(distance(bob->object().position(), named("Pillory").position()), 0.5f);

  say("SET_DECORATOR_DISABLED:Post");
  // A second order to tie him comes after the post was disabled and must have no effect. The tag
  // that stays on the quest is what can outlast the scene.
  say("SET_STAND_TIED:Post");
  EXPECT_FALSE(bob->object().parent());
  EXPECT_NE(playerQuest("Prisoner")->tag("Post"), "");
}

TEST_F(SceneBlocksTest, ADyingManCanBeTalkedToOnlyForHisLastWords) {
  beginWith();
  const Object& man = put(R"("position": [9, 0, 0], "NPC_InteractionObject": {}, "children": [ { "name": "Marker" } ],
                             "DyingNpcController": { "QuestMessage": "Farewell" })");
  frame();
  say("Farewell");
  // The man can still be talked to 1.5 seconds after the message and no longer at 1.7, so a change
  // of that delay has to stay between the two.
  advance(1.5);
  EXPECT_TRUE(man.find<InteractionObject>()->canInteract);
  advance(0.2);
  EXPECT_FALSE(man.find<InteractionObject>()->canInteract);
  EXPECT_FALSE(man.child("Marker")->active());
}

TEST_F(SceneBlocksTest, AQuestBringsItsOwnEnemiesByTheTierAndSendsThemAfterHim) {
  // Makes two templates, "Walkers" and "Crawlers", alike but for the one enemy they bring. The
  // doubled braces are plain ones after formatting.
  for (const char* kind : {"Walker", "Crawler"}) {
    content(
        fmt::format("templates/{}s.json", kind),
        fmt::format(
            R"({{ "LocationSpawnSettings": {{ "settingsEnemy": [{{ "prefab": "Enemies/{}", "centerPoint": "Far" }}] }},
              "children": [{{ "name": "Far", "position": [25, 0, 25], "SpawnPoint": {{}} }}] }})",
            kind));
  }
  beginWith();
  // Crawlers are set for T6 and Walkers for the tier that the player has now, so a single walker
  // shows that the tier was heeded. This needs a new game to begin at another tier than T6.
  put(fmt::format(
      R"("SpawnerQuestObjects": {{ "spawnOnAwake": true, "spawnQuestSettings": [{{ "nameScene": "{}", "spawnSettings": [
    {{ "Tier": "T6", "locationSpawnSettings": "templates/Crawlers" }}, {{ "Tier": "{}", "locationSpawnSettings": "templates/Walkers" }}] }}] }})",
      kBareScene, textOf(GameManager::Instance->Tier())));
  advance(0.2);
  const auto enemies = findEvery<EnemyCharacterController>();
  ASSERT_EQ(enemies.size(), 1u);
  EXPECT_TRUE(enemies[0]->object().name().starts_with("Walker"));

  const float usual = enemies[0]->MovementController()->SearchRange;
  auto& hunt = put(R"("StartHunting": { "QuestName": "Guests" })");
  hunt.find<StartHunting>()->HuntingAll();
  // An enemy that does not belong to the quest keeps its range. Only after it is marked as a quest
  // enemy with the same quest name does the second call widen the range.
  EXPECT_EQ(enemies[0]->MovementController()->SearchRange, usual) << "he is nobody's guest";
  enemies[0]->QuestEnemy = true;
  enemies[0]->QuestName = "Guests";
  hunt.find<StartHunting>()->HuntingAll();
  EXPECT_GT(enemies[0]->MovementController()->SearchRange, 100);
}

}  // namespace
