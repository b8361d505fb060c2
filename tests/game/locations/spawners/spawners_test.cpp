/*
 * Builds small scenes from JSON, sets spawners going by quest message, elapsed time or repeated
 * visits, and checks who has come. The usual path is beginWith for the scene, a message through
 * QuestRuntime, advance to let simulated time pass, and then a look at listed(), living() or the
 * messages that an Overhearer has caught. Time stands still between these calls, so several tests
 * place a kill and a scene change back to back on purpose. An Overhearer has to exist before the
 * messages it should catch. The tests lean on shared singletons such as GameManager,
 * LocationSettings and QuestsController, so the level, the time of day and the journal are set
 * within the test that needs them.
 */
#include <ranges>

#include "engine/core/calendar.h"
#include "game/characters/people/survivor_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_manager.h"
#include "game/locations/spawners/extra_enemies.h"
#include "game/locations/spawners/mini_boss_spawners.h"
#include "game/locations/spawners/night_guests.h"
#include "game/locations/spawners/noize_waves_manager.h"
#include "game/locations/spawners/quest_spawn.h"
#include "game/locations/spawners/simple_wave_spawn.h"
#include "game/locations/spawners/spawn_points.h"
#include "quest_runtime/journal.h"
#include "tests/game/building/base_test.h"
#include "tests/game/characters/enemies/enemy_test.h"

namespace {

class SpawnerTest : public EnemyTest {
 protected:
  // A wave of walkers for the quest "Raid", which the message "Come" starts.
  void beginWithWave(const std::string& spawner, int count, const std::string& more = "", float pointAt = 25) {
    // The doubled braces are literal ones for fmt, and the four gaps are filled in the order
    // pointAt, spawner, more, count. The text in more lands raw inside the spawner's object, so it
    // has to be whole JSON members with a comma at the end, or the scene will not parse.
    beginWith(fmt::format(R"({{ "name": "Point", "position": [0, 0, {}] }},
      {{ "name": "Wave", "{}": {{ "QuestName": "Raid", "QuestMessage": "Come", "SpawnPoints": ["Point"], {}
         "WaveSpawnSettings": [{{ "EnemySettings": [{{ "Enemy": "templates/Enemies/Walker", "Count": {} }}] }}] }} }})",
                          pointAt, spawner, more, count));
    // Sent before any time has passed, so a caller still has to advance before it can count
    // walkers, and may still set up an Overhearer for the end of the wave.
    QuestRuntime::sendComposite(nullptr, "Come");
  }

  // Takes the first entry of the list, whoever that is at the moment. An empty list throws from
  // at(), and an entry that is no Enemy throws from the cast, so a test fails loudly here.
  static Enemy& living() { return dynamic_cast<Enemy&>(*LocationSettings::Instance->EnemyBaseControllers.at(0)); }
  // Looks up living() anew for each blow, so it relies on the dead leaving the list at once. If
  // they stayed, kill(2) would strike the same body twice. Asking for more than are listed throws.
  static void kill(int count) {
    while (count-- > 0) hurt(living(), 9000, DamageType::None);
  }
};

TEST_F(SpawnerTest, EachSpawnerChoosesItsWave) {
  beginWith();
  // The order is mixed on purpose. QuestSpawn is expected to give level 3 the entry of 10, though
  // that of 5 would also reach it, and levels 15 and 25 the entry of 40, which 60 gets as well.
  // SimpleWaveSpawn does not simply rise with the level: 15 gives T2, 25 falls back to T1 and 60
  // gives T5.
  const std::vector<WaveSpawnSettings> waves{{10, Tier::T2, {}}, {5, Tier::T1, {}}, {40, Tier::T5, {}}};
  struct Case {
    int level;
    Tier byTier, byLevel;
  };
  for (const Case& one :
       {Case{3, Tier::T1, Tier::T2}, {15, Tier::T2, Tier::T5}, {25, Tier::T1, Tier::T5}, {60, Tier::T5, Tier::T5}}) {
    GameManager::Instance->SetLVL(one.level);
    EXPECT_EQ(SimpleWaveSpawn::LevelBaseSpawn(waves).WaveTier, one.byTier) << one.level;
    EXPECT_EQ(QuestSpawn::LevelBaseSpawn(waves).WaveTier, one.byLevel) << one.level;
  }
}

TEST_F(SpawnerTest, AWaveEndsWhenItsShareIsDeadWhateverIsToppedUp) {
  // Half of five is 2.5, and two kills are expected to be enough, so the share is not rounded up.
  beginWithWave("SimpleWaveSpawn", 5, R"("HowManyKill": 0.5, "RemovePartOfHealth": 30,)");
  Overhearer quests{"Raid"};
  advance(3);
  EXPECT_EQ(hero().HuntingEnemiesCount, 5);
  EXPECT_EQ(living().Health, 37);

  // Three tenths of five is 1.5, and two walkers are expected to come. With one killed that makes
  // 4 + 2. The added ones must not raise the number of kills that ends the wave, which the next
  // kill proves.
  findFirst<SimpleWaveSpawn>()->spawnPartofEnemy(0.3f);
  kill(1);
  advance(4);
  EXPECT_EQ(listed(), 4u + 2);
  EXPECT_TRUE(quests.heard.empty());
  kill(1);
  // No time passes between the second kill and the change of scene, so the end has to be told as
  // part of leaving. The advance further down shows that it is not told a second time.
  GameManager::Instance->LoadScene("MapScene");
  EXPECT_EQ(quests.heard, Texts{"Raid:WaveEnd"}) << "told before he goes";
  advance(4);
  EXPECT_EQ(quests.heard.size(), 1u);
}

TEST_F(SpawnerTest, WhatTheQuestsHadNotHeardWhenTheGameEndedIsToldOnceAtTheNextStart) {
  beginWithWave("SimpleWaveSpawn", 1);
  advance(2);
  kill(1);
  // The kill was followed by no advance, so both messages were still waiting when the game closed.
  // The first start must deliver them in this order, and the second must find nothing left to
  // deliver.
  for (const Texts& told : {Texts{"EnemyDeadForQuest:Walker:Raid", "Raid:WaveEnd"}, Texts{}}) {
    restart();
    begin(kBareScene);
    Overhearer quests{"Raid", "EnemyDeadForQuest"};
    advance(5);
    EXPECT_EQ(quests.heard, told);
  }
}

TEST_F(SpawnerTest, AWaveThatIsWipedOutWhileItComesEndsWithTheGameUnlessTheNextHasCome) {
  // With a SpawnStep of 2 seconds, three seconds after the kill the second walker has come and the
  // wave is still open. After one second nobody is alive and nobody has followed, so the next
  // start has to tell the end.
  for (const auto& [secondsLater, told] : {std::pair{3, Texts{}}, {1, Texts{"Raid:WaveEnd"}}}) {
    restart([] { openStoredSettings({}); });
    beginWithWave("SimpleWaveSpawn", 3, R"("SpawnStep": 2,)");
    ASSERT_TRUE(happensWithin(5, [] { return listed() == 1; }));
    kill(1);
    advance(secondsLater);
    restart();
    begin(kBareScene);
    Overhearer quests{"Raid"};
    advance(5);
    EXPECT_EQ(quests.heard, told) << secondsLater;
  }
}

TEST_F(SpawnerTest, APointGivesItsOwnRangeAndKnowsWhenItIsLeft) {
  // The range of 3 belongs to the point, not to the walker's template, and has to reach his
  // movement controller. The sphere of radius 4 is what the point uses to tell whether somebody
  // still stands on it.
  beginWith(R"({ "name": "Point", "position": [0, 0, 25], "AdditionalInfoForSpawnPoint": { "EnemyAgrRange": 3 },
      "SphereCollider": { "isArea": true, "radius": 4 }, "SpawnPointController": {} },
    { "SimpleWaveSpawn": { "QuestName": "Raid", "QuestMessage": "Come", "SpawnPoints": ["Point"],
      "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 1 }] }] } })");
  QuestRuntime::sendComposite(nullptr, "Come");
  ASSERT_TRUE(happensWithin(3, [&] { return listed() == 1; }));
  advance(0.2);
  EXPECT_EQ(living().movementController->SearchRange, 3);
  const auto& point = *findFirst<SpawnPointController>();
  EXPECT_FALSE(point.AreaFree());
  // Nothing here moves the walker by hand. He sets off after the survivor by himself, and the
  // point must become free once he is out of its area.
  EXPECT_TRUE(happensWithin(9, [&] { return point.AreaFree(); }));
}

TEST_F(SpawnerTest, ASleeperSearchedOnAnEarlierVisitLeavesNoLair) {
  beginWith(R"({ "template": "Enemies/lairs/Sleeper", "position": [0, 0, 20] })");
  advance(1);
  comeBack();
  advance(1);
  ASSERT_NE(findFirst<EnemyStandUpController>(), nullptr);
  // Fetched before the kill, because living() cannot find him afterwards. The emptied pockets are
  // then saved to the location, so that the next visit knows that the body has been searched.
  BoxTrigger& pockets = *living().boxTrigger;
  kill(1);
  pockets.DestroyItems();
  pockets.SaveStateOnLocation();
  comeBack();
  advance(1);
  EXPECT_EQ(findFirst<EnemyStandUpController>(), nullptr);
}

TEST_F(SpawnerTest, AWaveHuntsOnWhenHeIsRevived) {
  beginWithWave("SimpleWaveSpawn", 1);
  advance(3);
  hero().Die();
  advance(3);
  EXPECT_FALSE(living().movementController->isHunting);
  // No second message is sent, so the walker who gave up at the death has to take up the hunt
  // again by himself.
  hero().Reanimate();
  spareHero();
  EXPECT_TRUE(happensWithin(6, [] { return living().movementController->isHunting; }));
}

// The parameter is the JSON key that beginWithWave writes into the scene, so both kinds of spawner
// are held to the same behaviour.
class EitherWave : public SpawnerTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Spawners, EitherWave, testing::Values("SimpleWaveSpawn", "QuestSpawn"));

TEST_P(EitherWave, IsFinishedOnALaterVisit) {
  beginWithWave(GetParam(), 3);
  advance(3);
  kill(1);
  comeBack();
  // Set up after the return, so it hears what happens on this visit. The kill from the earlier
  // visit has to count: two of three hunters come back, and the end is due after the second of
  // them falls, not before.
  Overhearer quests{"Raid"};
  advance(1.5);
  EXPECT_EQ(hero().HuntingEnemiesCount, 2);
  kill(1);
  advance(3.5);
  EXPECT_TRUE(quests.heard.empty());
  kill(1);
  advance(3.5);
  EXPECT_EQ(quests.heard, Texts{"Raid:WaveEnd"});
}

TEST_P(EitherWave, DoesNotGoAlongWithWhoeverLeavesWhileItComes) {
  // Twenty are ordered so that the wave can still be arriving when he leaves after two seconds. A
  // walker who came late must not turn up in the scene that is active by then.
  beginWithWave(GetParam(), 20);
  advance(2);
  EXPECT_GT(listed(), 0u);
  go("Home");
  for (const Enemy* enemy : findEvery<Enemy>()) EXPECT_EQ(enemy->object().scene(), &scenes().active());
}

TEST_P(EitherWave, EndsByItselfWhereThereIsNoGround) {
  // At 100 the point lies where no walker can be put down. The wave must still report its end,
  // once, or a quest that waits for it would hang.
  beginWithWave(GetParam(), 2, "", 100);
  Overhearer quests{"Raid"};
  advance(5);
  EXPECT_EQ(quests.heard, Texts{"Raid:WaveEnd"});
}

TEST_F(SpawnerTest, OnlyAThinnedPlaceIsToppedUp) {
  beginWith(
      R"({ "name": "Point", "position": [0, 0, 25] }, { "template": "Enemies/lairs/Pack", "position": [20, 0, -20] },
    { "name": "More", "AdditionalSpawn": {}, "SimpleWaveSpawn": { "QuestName": "BigRaid", "SpawnPoints": ["Point"],
      "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 10 }] }] } })");
  // Names Raid while the spawner's QuestName is BigRaid, and the call still has to reach it. It is
  // sent once, ahead of both rounds.
  QuestRuntime::sendComposite(nullptr, "AdditionalSpawn:QuestName:Raid");
  advance(2);
  // After four kills two of the pack are left, which is not thin enough, so the count stays at
  // two. One more kill leaves one, and then three walkers are added on the next visit.
  for (const auto& [killed, found] : {std::pair{4, 2u}, {1, 1u + 3}}) {
    kill(killed);
    comeBack();
    advance(3);
    EXPECT_EQ(listed(), found);
  }
}

TEST_F(SpawnerTest, ANestAndASleeperWaitUntilTheyAreTroddenOn) {
  beginWith(R"({ "template": "Enemies/lairs/Nest", "position": [15, 0, 0] },
               { "template": "Enemies/lairs/Sleeper", "position": [0, 0, 4] })");
  spareHero();
  advance(2);
  EXPECT_EQ(hero().HuntingEnemiesCount, 0);
  // Two steps from the sleeper, who has not stirred in the two seconds before. Dealt damage proves
  // that he both woke and reached the survivor.
  legs().TeleportTo({0, 0, 2});
  EXPECT_TRUE(happensWithin(8, [&] { return living().TotalDealtDamage > 0; }));
  kill(1);

  legs().TeleportTo({13, 0, 0});
  advance(8);
  EXPECT_EQ(hero().HuntingEnemiesCount, 3);

  // The three who came out of the nest must be there again after a new visit, neither lost nor
  // joined by a second brood.
  comeBack();
  EXPECT_EQ(listed(), 3u);
}

TEST_F(SpawnerTest, TheCountdownToAMiniBossOutlastsAVisitAndEveryFifthIsFast) {
  // Nine seconds before the new visit and nine after it make 18 of the 20, so nobody may be there
  // yet. The first boss is then due in about two seconds. Had the countdown begun again, eleven
  // would remain and the wait of seven would fail.
  beginWith(R"({ "template": "Enemies/lairs/Lingerers", "position": [5, 0, 5],
                 "ResourceLocationMiniBossSpawner": { "TimeFirstSpawn": 20, "TimeNextSpawn": 5 } })");
  advance(9);
  comeBack();
  GameManager::Instance->SetLVL(8);
  advance(9);
  EXPECT_EQ(listed(), 0u);

  Texts came;
  for (int boss = 0; boss < 5; ++boss) {
    ASSERT_TRUE(happensWithin(7, [] { return listed() == 1; }));
    came.push_back(living().LocalizationNameKey);
    // Level and experience are pinned before each kill, so that the reward cannot raise the
    // survivor's level and with it change who comes next.
    GameManager::Instance->SetLVL(8);
    living().Experience = 0;
    EXPECT_GT(away(living()), 15);
    kill(1);
  }
  EXPECT_EQ(came, (Texts{"Butcher", "Butcher", "Butcher", "Butcher", "ButchersBoy"}));
}

TEST_F(SpawnerTest, AFinishedQuestCallsTheMiniBossAndHisOwnBagDoesNot) {
  beginWith(R"({ "template": "Enemies/lairs/Lingerers", "position": [5, 0, 5] })");
  // The quest that must not call anyone goes first, since a boss who had come would still be
  // listed in the second round.
  for (const auto& [quest, calls] : {std::pair{"Event_ReturnItems", 0u}, {"Side_Bait", 1u}}) {
    QuestRuntime::send(nullptr, QuestRuntime::kStateChanged, quest, "", "Successful");
    advance(33);
    EXPECT_EQ(listed(), calls) << quest;
  }
}

TEST_F(SpawnerTest, NobodyIsHurriedAwayFromWhereHisNextTaskGoesOn) {
  content("quests/More.json", R"({ "title": "T", "labels": ["Main"], "nodes": [
    { "id": "Here", "at": "LevelJungleEasy", "ends": "successful", "conditions": [{ "Manual": {} }] }] })");
  beginWith();
  go("LevelJungleEasy");
  spareHero();
  // The place has enemies of its own, so newcomers are counted as the difference from this number.
  const std::size_t natives = listed();
  giveQuest(QuestRuntime::findQuest("More"));
  // Both rounds send the same message and wait equally long. What differs is the journal: while it
  // holds More, whose step goes on in this very scene, the boss has to stay away.
  for (const bool isToStay : {true, false}) {
    if (!isToStay) playerJournal()->remove("More");
    QuestRuntime::send(nullptr, QuestRuntime::kStateChanged, "Side_Bait", "", "Successful");
    advance(33);
    EXPECT_EQ(listed() - natives, isToStay ? 0u : 1u);
  }
}

TEST_F(SpawnerTest, WhomChanceSendsKeepsOutOfTheFightsOfTheStory) {
  content("quests/Brawl.json",
          R"({ "nodes": [{ "id": "Fight", "conditions": [{ "Message": { "message": "Brawl", "parameter": "Won" } }] },
    { "id": "Rest", "next": [], "conditions": [{ "Manual": {} }] }] })");
  // Fight covers the place where he stands, while Rest has its place 90 away. So the boss and the
  // drifters are held back during the first step and may come during the second, although that
  // step belongs to the story too.
  beginWith(R"({ "name": "Gang", "StoryFight": { "step": "Brawl/Fight", "reach": 0 } },
    { "name": "Far from him", "position": [90, 0, 0], "StoryFight": { "step": "Brawl/Rest" } },
    { "template": "Enemies/lairs/Lingerers", "position": [5, 0, 5], "ResourceLocationMiniBossSpawner": { "TimeFirstSpawn": 10 } },
    { "name": "Drifters", "BotSpawn": { "BotPrefabsArray": [
      { "difficulty": "Easy", "prefab": "templates/Enemies/Survivor", "levelMax": 9, "spawnDelay": 10 },
      { "difficulty": "Medium", "prefab": "templates/Enemies/Survivor", "levelMax": 9, "spawnDelay": 10 }] } })");
  QuestsController::Instance->AddQuest(QuestRuntime::findQuest("Brawl"));
  // Well past the ten seconds that both spawners ask for, so it is the fight of the story that
  // keeps them out, not their own timers.
  advance(25);
  EXPECT_EQ(listed(), 0u);
  QuestRuntime::sendComposite(nullptr, "Brawl:Won");
  advance(4);
  EXPECT_EQ(listed(), 0u) << "he gets his breath back";
  EXPECT_TRUE(happensWithin(16, [] { return listed() == 2; }));
}

TEST_F(SpawnerTest, AButcherWhoIsThereAlreadyIsFoughtBeforeTheStorysFightOrTurnsBackUnseen) {
  content(
      "quests/Brawl.json",
      R"({ "nodes": [{ "id": "Fight", "ends": "successful", "conditions": [{ "Message": { "message": "Brawl", "parameter": "Won" } }] }] })");
  for (const bool isSeen : {true, false}) {
    SCOPED_TRACE(isSeen);
    beginWith(
        R"({ "name": "Gang", "StoryFight": { "step": "Brawl/Fight", "QuestName": "Brawl", "reach": 99, "SpawnPoints": ["Gang"],
        "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 1 }] }] } },
      { "template": "Enemies/lairs/Lingerers", "position": [5, 0, 5], "ResourceLocationMiniBossSpawner": { "TimeFirstSpawn": 5 } })");
    ASSERT_TRUE(happensWithin(12, [] { return listed() == 1; }));
    // Stopped so that he stays where the next line puts him: 6 from the survivor counts as seen,
    // 18 as unseen.
    living().movementController->setEnabled(false);
    living().object().setPosition(hero().object().position() + Vector3{0, 0, isSeen ? 6.0f : 18.0f});
    QuestsController::Instance->AddQuest(QuestRuntime::findQuest("Brawl"));
    advance(3);
    EXPECT_EQ(listed(), 1u);
    // One enemy is listed in either case, so the quest name has to tell them apart. The seen boss
    // is still there and the gang waits, while the unseen one has made room for the gang.
    EXPECT_EQ(living().QuestName == "Brawl", !isSeen);
    kill(1);
    EXPECT_TRUE(happensWithin(5, [&] { return listed() == (isSeen ? 1u : 0u); })) << "the gang, or nobody";
    playerJournal()->remove("Brawl");
    restart();
  }
}

TEST_F(SpawnerTest, AFightOfTheStoryBeginsOnceWhatAnnouncesItHasBeenSaid) {
  content("quests/Brawl.json", R"({ "nodes": [
    { "id": "Word", "conditions": [{ "Message": { "message": "Owen" } }], "actions": { "true": [{ "Alert": { "contents": ["<Owen>1"] } }] } },
    { "id": "Fight", "ends": "successful", "conditions": [{ "Message": { "message": "Brawl", "parameter": "Won" } }] }] })");
  beginWith(R"({ "name": "Gang", "StoryFight": { "step": "Brawl/Fight", "reach": 99, "SpawnPoints": ["Gang"],
    "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 1 }] }] } })");
  QuestsController::Instance->AddQuest(QuestRuntime::findQuest("Brawl"));
  // A blow struck just before the message holds the announcement back for a moment. That opens the
  // gap in which the gang could wrongly come first.
  hero().Attack();
  advance(0.2);
  hero().StopAttack();
  QuestRuntime::send(nullptr, "Owen");
  const auto& talk = QuestRuntime::QuestSettings::current().alerts();
  EXPECT_FALSE(talk.isVisible()) << "his blow has hardly landed";
  // Stops at whichever comes first, the talk or the gang, so the count of zero that follows proves
  // that the talk won.
  ASSERT_TRUE(happensWithin(9, [&] { return talk.isVisible() || listed() > 0; }));
  EXPECT_EQ(listed(), 0u);
  hearOut();
  EXPECT_TRUE(happensWithin(2, [] { return listed() == 1; }));
}

TEST_F(SpawnerTest, ADrifterKeepsAwayForAWhileAfterOneHasKilledThePlayer) {
  // The two entries differ in difficulty alone, so the delay is 2 seconds whichever of them is
  // taken.
  beginWith(R"({ "name": "Drifters", "BotSpawn": { "BotPrefabsArray": [
    { "difficulty": "Easy", "prefab": "templates/Enemies/Survivor", "levelMax": 9, "spawnDelay": 2 },
    { "difficulty": "Medium", "prefab": "templates/Enemies/Survivor", "levelMax": 9, "spawnDelay": 2 }] } })");
  // Dates the death to 895 seconds ago, five short of a quarter of an hour. At 4.5 seconds the
  // spawner's own delay has long passed and nobody may be there, but within three more the drifter
  // must appear.
  SettingsExtension::SetLong("PlayerKilledBot", (trustedLocalNow() - TimeSpan::ofSeconds(15 * 60 - 5)).toBinary());
  advance(4.5);
  EXPECT_EQ(listed(), 0u);
  ASSERT_TRUE(happensWithin(3, [] { return listed() == 1; }));
  EXPECT_GT(away(living()), 27);
  advance(3);
  EXPECT_EQ(listed(), 1u);
}

TEST_F(SpawnerTest, WhoIsSentIntoARealPlaceFindsAWayToTheSurvivor) {
  beginWith();
  for (const char* scene : {"LevelJungleEasy", "LevelRocksEasy", "LevelJungleMedium", "LevelRocksMedium",
                            "Stone_Quarry", "GhostTownHospital", "ColdBeach"}) {
    go(scene);
    spareHero();
    const std::size_t natives = listed();
    // A place may lack either spawner, hence the checks for null. Calling them directly avoids
    // waiting for timers and chance.
    if (auto* lingerers = findFirst<ResourceLocationMiniBossSpawner>()) lingerers->SpawnMiniBoss("");
    if (auto* drifters = findFirst<BotSpawn>()) drifters->Spawn(0);
    for (const char* call : {"BossHPFirstWave", "BossHPSecondWave"}) QuestRuntime::sendComposite(nullptr, call);
    advance(2);
    EXPECT_GT(listed(), natives) << scene;
    // Skips as many entries as there were natives, which relies on newcomers being added at the
    // end of the list.
    for (BaseCharacterController* enemy : LocationSettings::Instance->EnemyBaseControllers | std::views::drop(natives))
      EXPECT_TRUE(enemy->isPathToPlayerAvailable()) << enemy->object().name() << " in " << scene;
  }
}

TEST_F(SpawnerTest, ANightGuestComesHomeWithTheSurvivorAndLeavesInTheMorning) {
  beginWith();
  GameManager::Instance->SetLVL(25);
  // A visit may bring nobody, so the night is tried up to twelve times, while noon is given up
  // after three. The hour is set as a share of the day, 1 becoming about 0.042, before Home is
  // loaded. On success he is left standing at Home with the guest.
  const auto comesAt = [this](float hour) {
    for (int visit = 0; visit < 12; ++visit) {
      go(kBareScene);
      GameManager::Instance->SetCurrentTimeOfDay(hour / 24);
      go("Home");
      if (findFirst<AdditionalControllerNightGuests>()) return true;
      if (hour == 12 && visit == 2) break;
    }
    return false;
  };
  EXPECT_FALSE(comesAt(12));
  ASSERT_TRUE(comesAt(1));
  spareHero();
  // Kept as a Ref because the guest goes away during the test, and the Ref turning empty is how
  // his leaving is noticed.
  const Ref<Enemy> guest = findFirst<AdditionalControllerNightGuests>()->object().find<Enemy>();
  EXPECT_GT(away(*guest), 8);

  advance(1);
  Hero::IsArriving = true;  // as in a cutscene
  advance(0.5);
  // Half a second has gone by for him to come to a halt. From here the distance must stay exactly
  // the same, not just nearly so.
  const float waitsAt = away(*guest);
  advance(1);
  EXPECT_EQ(away(*guest), waitsAt);
  Hero::IsArriving = false;
  EXPECT_TRUE(happensWithin(30, [&] { return guest->TotalDealtDamage > 0; }));

  GameManager::Instance->SetCurrentTimeOfDay(0.4f);
  EXPECT_TRUE(happensWithin(20, [&] { return !guest; }));
  EXPECT_EQ(hero().HuntingEnemiesCount, 0);
}

TEST_F(SpawnerTest, AGuestWhoCannotGetInProwlsAboutTheDoor) {
  BuildingModel::of(BuildingSceneName::Home)->ClearCollection();
  // The control is disabled so that it sends nobody by itself. That is why it is looked up among
  // the inactive ones below and called by hand.
  beginWith(
      R"({ "template": "building/Base" }, { "template": "Enemies/lairs/NightGuests", "NightGuestsControl": { "enabled": false } })");
  BuildingAssistant& base = *BuildingAssistant::Instance;
  const Cell middle = base.addressOf(place());
  addRoom(*base.BuildingDataModel, {middle.mapI - 1, middle.mapJ - 1, middle.mapI + 1, middle.mapJ + 1});
  // The room spans one cell to each side of the middle, so a door five cells away stands apart
  // from it and opens no way in. The room and the door have to be in the model before it is drawn,
  // and the mesh is updated last so that it takes in what was built.
  const Cell gate(middle.mapI + 5, middle.mapJ, Cell::Positions::Top);
  base.BuildingDataModel->AddItemToCollection(piece("Door", gate));
  base.DrawBuiltItems();
  base.UpdateNavMesh();

  auto& control = *findFirst<NightGuestsControl>(Inactive::Include);
  control.morning = false;
  control.SpawnNightGuests(*control.typeOfEnemies[0], {-25, 0, -25});
  const Enemy& guest = *findFirst<Enemy>();
  const Vector3 door = NightGuestsControl::FindDoorInBuildings().at(0)->position();
  ASSERT_TRUE(happensWithin(30, [&] { return distance(guest.object().position(), door) < 5.1f; }));
  const Vector3 arrivedAt = guest.object().position();
  // Both halves are needed: he has to move more than 4 from where he stopped, yet may not stray
  // beyond 11 from the door in the next ten seconds.
  EXPECT_TRUE(happensWithin(20, [&] { return distance(guest.object().position(), arrivedAt) > 4; }));
  EXPECT_FALSE(happensWithin(10, [&] { return distance(guest.object().position(), door) > 11; }));
}

TEST_F(SpawnerTest, ANewArenaGetsTheTableOfTheSurvivorsLevelOnce) {
  for (const auto& [tier, kind] : {std::pair{"Low", "Walker"}, {"High", "Wolf"}}) {
    content(fmt::format("templates/{}.json", tier), fmt::format(R"({{ "LocationSpawnSettings": {{ "settingsEnemy":
      [{{ "prefab": "Enemies/{}", "minCount": 1, "maxCount": 1, "centerPoint": "Spot" }}] }},
      "children": [{{ "name": "Spot", "position": [0, 0, 20], "SpawnPoint": {{}} }}] }})",
                                                                kind));
  }
  const std::string arena =
      R"({ "ArenaMinibossSpawner": { "settingsTierT1": "templates/Low", "settingsTierT2": "templates/High" } })";
  content("templates/Arena.json", arena);
  beginWith();
  // Levels 12 and 13 lie on either side of the border between the two tables.
  for (const auto& [level, kind] : {std::pair{12, "Walker"}, {13, "Wolf"}}) {
    GameManager::Instance->SetLVL(level);
    instantiate(*loadTemplate("Arena"));
    advance(0.2);
    ASSERT_EQ(listed(), 1u);
    EXPECT_EQ(living().LocalizationNameKey, kind);
    kill(1);
  }
  // The level is still 13 and the arena is a fresh copy, so an empty list means that the location
  // remembers that its enemies have already come.
  comeBack();
  instantiate(*loadTemplate("Arena"));
  advance(0.2);
  EXPECT_EQ(listed(), 0u);
}

TEST_F(SpawnerTest, AWonDefenceBringsOneMiniBossOfItsTier) {
  beginWith(R"({ "name": "Den", "position": [0, 0, 25], "EventLocationMiniBossSpawner": { "BossSpawnPosition": "Den",
    "MiniBossPrefabsByTier": ["templates/Enemies/Walker", "templates/Enemies/Wolf", "templates/Enemies/Bloater"] } })");
  LocationManager::Instance->SetAdditionalData("EventProgressionData",
                                               R"({ "DefendCompleted": true, "EventTier": 5 })");
  // The boss need not come on the first visit, so up to twelve are made until he does. The three
  // after that would bring the count above one if he were sent again.
  for (int visit = 0; visit < 12 && listed() == 0; ++visit) go(kBareScene);
  for (int visit = 0; visit < 3; ++visit) go(kBareScene);
  ASSERT_EQ(listed(), 1u);
  EXPECT_EQ(living().LocalizationNameKey, "Bloater");
}

TEST_F(SpawnerTest, WhoLeftOnFootComesBackAtHisExit) {
  beginWith(R"({ "position": [9, 0, 0], "StoredExitPoint": { "ExitName": "East" } },
               { "position": [-9, 0, 0], "StoredExitPoint": { "ExitName": "West" } })");
  // West stands second in the scene, so merely taking the first exit would put him at 9 instead of
  // -9.
  PlayerPrefsExtend::SetString("ExitNameClean_scene", "West");
  go(kBareScene);
  EXPECT_NEAR(place().x, -9, 0.5f);
}

TEST_F(GameTest, NoiseWavesAreThoseOfFactionAndTier) {
  // Equal minimum and maximum make the amount certain.
  content("waves/Pack.json", R"({ "class": "WaveEnemiesData",
    "Enemies": [{ "minCount": 2, "maxCount": 2, "enemy": "templates/Enemies/Wolf" }] })");
  content("templates/Waves.json", R"({ "NoizeWavesManager": { "Waves": [{ "RaidFaction": "Rebel",
    "FirstWave": [{ "Tier": "T1", "waves": ["waves/Pack"] }], "thirdWave": [{ "Tier": "T2", "waves": ["waves/Pack"] }] }] } })");
  const auto& table = *place<NoizeWavesManager>("Waves");
  EXPECT_TRUE(table.GetWaves(RaidFactions::AGR, Tier::T2).empty());
  // Of the two waves of this faction just the third has an entry for T2, so one wave is expected
  // and the T1 entry must be left out.
  const auto waves = table.GetWaves(RaidFactions::Rebel, Tier::T2);
  ASSERT_EQ(waves.size(), 1u);
  EXPECT_EQ(waves[0].startOnNoise, 73);
  EXPECT_EQ(waves[0].enemies.at(0).amount, 2);
}

}  // namespace
