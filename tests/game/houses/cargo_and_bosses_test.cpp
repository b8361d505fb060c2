/*
 * Plays the fights around a cargo load and against two bosses, and checks what each leaves behind
 * for the next visit. The cargo tests announce the event, walk up to the load to start its waves
 * and read their progress from the one ReflectionWaveControl of the scene. The boss tests watch a
 * door, the camera and stored flags. Leaving and coming back in the middle is part of most tests,
 * because progress has to survive it.
 */
#include "engine/content/json_records.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/events/cargo/cargo_box.h"
#include "game/events/cargo/reflection_wave_control.h"
#include "game/locations/location_manager.h"
#include "game/quests/quest_values.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/door_object.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/houses/houses_test.h"

namespace {

class Cargo : public HousesTest {
 protected:
  using Phase = ReflectionWaveControl::Phase;

  // CargoFind is sent only after the scene has settled, so that those who wait for it are there to
  // hear it. Coming back to an event that has begun needs no second announcement.
  void announce(const std::string& scene) {
    go(scene);
    settleIn();
    QuestRuntime::send(nullptr, "CargoFind");
  }
  static ReflectionWaveControl& waves() { return *ReflectionWaveControl::Instance; }
  // Goes to the walkable point nearest to 3 units beside the load, which is close enough to set
  // the waves off.
  void walkUp() {
    hero().IsTutorial = true;
    stepTo(*navigation().nearest(waves().load->object().position() + Vector3{3, 0, 0}, 2));
  }

  // Fells each as soon as he has come; answers how many that were.
  int fightUntil(const std::function<bool()>& isOver) {
    int felled = 0;
    // Gives up after 400 rounds of half a second, that is 200 seconds of play, so a wave that
    // never comes fails the test and does not hang it.
    for (int round = 0; round < 400 && !isOver(); ++round) {
      pass(0.5);
      for (EnemyCharacterController* enemy : findEvery<EnemyCharacterController>()) {
        // The dead are passed over so that a body still lying there is not counted twice, and
        // enemies that do not belong to the waves are left alone.
        if (enemy->isDie || enemy->QuestName != "RefWaveEnemy") continue;
        enemy->TakeDamage(9999, DamageType::Hit, false, false, 0);
        ++felled;
      }
    }
    return felled;
  }
};

TEST_F(Cargo, ThreeWholeWavesOpenItAlsoWhenHeBreaksOff) {
  beginWith();
  announce("Event_AidFromAbove");
  pass(10);
  EXPECT_EQ(waves().phase(), Phase::Waiting);
  walkUp();
  // He breaks off in the second wave, with the first one done and two of its enemies already sent.
  int felled = fightUntil([] { return waves().refWaveData.CurrentWave == 1 && waves().refWaveData.enemiesSent == 2; });

  // Another event starts from wave 0, so progress belongs to the scene and is not carried along.
  announce("Event_DroneHunt");
  EXPECT_EQ(waves().refWaveData.CurrentWave, 0);
  go("Event_AidFromAbove");
  const Texts& heard = overhear({"EndWaveZombies"});
  walkUp();
  felled += fightUntil([] { return waves().phase() == Phase::Won; });
  pass(3.2);
  // The sum covers both visits, so it would differ if the return began from the first wave again.
  // Listening started after the first wave had ended, which is why only 2 and 3 are heard.
  EXPECT_EQ(felled, 11);
  EXPECT_EQ(heard, (Texts{"EndWaveZombies:2", "EndWaveZombies:3"}));

  const Amounts loot = inBoxesBelow(waves().load->object());
  EXPECT_FALSE(loot.empty());
  // What is in the boxes was settled at the victory and must not be drawn anew on his return.
  comeBackLater();
  EXPECT_EQ(inBoxesBelow(waves().load->object()), loot);
}

TEST_F(Cargo, TheDeadBeatItWhileHeKeepsAwayAndThenComeForHim) {
  beginWith();
  announce("Event_AidFromAbove");
  // Remembered before he walks up: he has to come near once to start the wave and then goes back
  // here, out of its way.
  const Vector3 far = place();
  walkUp();
  stepTo(far);
  DefendBoxControler& box = *waves().load;
  // Little health is left to the load, so that it falls within the 30 seconds allowed below.
  box.health = 30;
  pass(8);
  EXPECT_EQ(hero().HuntingEnemiesCount, 0);
  EXPECT_TRUE(happensWithin(30, [&] { return box.isDestroyed(); }));
  pass(1);
  EXPECT_EQ(hero().HuntingEnemiesCount, 3);
}

TEST_F(Cargo, ItsWavesAreAsStrongAsItsOwnEventWhateverHasComeSince) {
  hasStory = true;
  beginWith();
  announce("Event_AidFromAbove");
  QuestRuntime::Quest* aid = playerJournal()->add(QuestRuntime::findQuest("Event_AidFromAbove"));
  aid->setTag("Tier", "T4");
  aid->setState(QuestRuntime::QuestState::Active, QuestRuntime::Inform::No);
  // The stored tier stands for a later event and contradicts the T4 of the quest's own tag. The
  // enemy that comes has to follow the tag.
  Stored::kTempEventTier.set("T1");
  walkUp();
  const auto first = []() -> const EnemyCharacterController* {
    for (const auto* enemy : findEvery<EnemyCharacterController>()) {
      if (enemy->QuestName == "RefWaveEnemy") return enemy;
    }
    return nullptr;
  };
  ASSERT_TRUE(happensWithin(60, [&] { return first() != nullptr; }));
  EXPECT_EQ(first()->object().name(), "Walker_T3(Clone)");
}

TEST_F(Cargo, AWaveOfWhichItsQuestNeverHeardIsToldWhenHeComesBack) {
  hasStory = true;
  beginWith();
  announce("Abandoned_Crocodile_Nursery");
  QuestRuntime::Quest* raid = playerJournal()->add(QuestRuntime::findQuest("Main_DogRaid"));
  raid->setState(QuestRuntime::QuestState::Active);
  raid->node("FirstWave")->setState(QuestRuntime::NodeState::Active);
  // Builds the gap by hand: the saved progress says that one wave is done, while the quest still
  // waits in its first node. On his return the quest must be moved on to the second.
  waves().refWaveData.CurrentWave = 1;
  LocationManager::Instance->SetAdditionalData(ReflectionWaveControl::EventProgressionData,
                                               toJson(waves().refWaveData));
  ASSERT_TRUE(isNodeActive("Main_DogRaid", "FirstWave"));
  comeBackLater();
  EXPECT_TRUE(isQuestActive("Main_DogRaid"));
  pass(4);
  EXPECT_FALSE(isNodeActive("Main_DogRaid", "FirstWave"));
  EXPECT_TRUE(isNodeActive("Main_DogRaid", "SecondWave"));
}

using Bosses = HousesTest;

TEST_F(Bosses, TheMutantsDoorShutsBehindHimAndThereIsOnlyOneMutant) {
  const auto mutants = [] {
    auto all = findEvery<EnemyCharacterController>();
    std::erase_if(all, [](const auto* enemy) { return enemy->LocalizationNameKey != "Mutant"; });
    return all;
  };
  const auto door = []() -> DoorObject& { return the<DoorObject>("Pen door"); };
  begin("bunker_01");
  settleIn();
  stepTo(door().GetPosition() + Vector3{0, 0, -1});
  // While the door is shut there is no way to the lair, so it cannot be entered past the trap.
  EXPECT_FALSE(leadsTo(named("Lair").position()));
  door().OpenDoor();
  pass(0.5);
  stepTo(door().GetPosition() + Vector3{0, 0, 2.5f});
  EXPECT_FALSE(door().IsOpen());
  // Opening the door a second time must not bring a second mutant.
  door().OpenDoor();
  ASSERT_EQ(mutants().size(), 1u);

  mutants().front()->TakeDamage(99999, DamageType::Hit, false, false, 0);
  frame();
  EXPECT_TRUE(SettingsExtension::GetBool("BossIsDead"));
  // The stored flag outlives the visit: the door stands open from the start and no mutant comes.
  comeBackLater();
  EXPECT_TRUE(door().IsOpen());
  EXPECT_TRUE(mutants().empty());
}

TEST_F(Bosses, TheTowerOfTheCentreRisesBeforeTheCameraThoughThatOfThePlateauHasFallen) {
  // The 2 stored here is that of the other tower. Setting up the boss hands it on to the plateau's
  // key, and this fight then counts from 0.
  PlayerPrefsExtend::SetInt("CKS_Turret_Encounter", 2);
  SettingsExtension::SetBool("StartTurretBossBattle", true);
  beginWith(R"({ "template": "bosses/TurretBoss", "position": [0, 0, 15] })");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("Plateau_Turret_Encounter"), 2);

  stepTo({0, 0, 8});
  // At 11 seconds the camera has left him to show the tower, at 14 it follows him again, and only
  // at 15.5 does the encounter become 1.
  pass(11);
  EXPECT_FALSE(CameraController::Instance->isFollowTarget);
  pass(3);
  EXPECT_TRUE(CameraController::Instance->isFollowTarget);
  EXPECT_EQ(PlayerPrefsExtend::GetInt("CKS_Turret_Encounter"), 0);
  pass(1.5);
  EXPECT_EQ(PlayerPrefsExtend::GetInt("CKS_Turret_Encounter"), 1);

  // Who comes back to the fight is not shot at while he can only watch.
  comeBackLater();
  stepTo({0, 0, 8});
  // His health is taken before the 11 seconds of watching and must not change in them. The wait
  // afterwards proves that the tower does shoot once they are over.
  const int health = hero().Health;
  pass(11);
  EXPECT_EQ(hero().Health, health);
  EXPECT_TRUE(happensWithin(30, [&] { return hero().Health < health; }));
}

}  // namespace
