/*
 * Lets a simulated player fight companies of enemies in a chapter's gear and measures how much
 * health and time that costs him. A test hands fight() a weapon and a manner, which is a member
 * function that steers the hero for one step. fight() averages several calls of fightOnce(), and
 * each of these starts a new game, spawns the company and alternates the manner with a short
 * advance of the game until one side is dead or time is up. The manners remember things between
 * steps in fields that fightOnce() resets. The tests then compare the results of different
 * manners.
 */
#include <fmt/format.h>

#include "engine/navigation/navigation.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/shooting_enemy.h"
#include "game/characters/special_attack.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/story/chapters.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

// A sixteenth is exact in binary, so adding it up step by step gathers no rounding error.
constexpr double kStep = 1.0 / 16, kLongestFight = 120;
constexpr double kSecondsOfDrawingApart = 6, kSecondsBack = 0.8;
constexpr int kFights = 4;
constexpr float kStepsBack = 3, kNear = 2.4f, kRangeOfShots = 7.5f, kClearOfMark = 2;
constexpr float kReachOfBarrel = 2.8f, kBehindBarrel = 1.1f, kThere = 0.5f;
// In percent of his health, except the last, which is a share: where standing costs 50, moving may
// cost at most 50 * 0.4 = 20.
constexpr float kLeastForStanding = 50, kLeastWithGun = 18, kMostOfItForMoving = 0.4f;

ENUM(Weapon, Blade, Gun)

// What a company of the common dead costs him in the gear of a chapter, with its blade and with its gun. With
// ASHMOOR_DIARY in the environment it tells the figures, by which the companies are tuned.
class CompanyTest : public HeroTest, public testing::WithParamInterface<std::pair<const char*, const char*>> {
 public:
  using Enemy = EnemyCharacterController;
  using Enemies = std::vector<Ref<Enemy>>;
  using Manner = void (CompanyTest::*)(const Enemies&);

  void standInHisGear(Weapon weapon, int luck) {
    restart([] { openStoredSettings({}); });
    // The number of the fight is the seed, so each fight of an average differs from the others and
    // two manners meet the same seeds.
    dice() = Random(static_cast<std::uint64_t>(luck));
    beginWith();
    // The chapter has to exist, as the result of the search is used unchecked.
    const Chapter& chapter = *std::ranges::find(chapters(), std::string(GetParam().first), &Chapter::id);
    GameManager::Instance->SetLVL(chapter.level);
    fitOutFor(chapter);
    // Relies on the order of the gear: its second entry has to be the gun.
    if (weapon == Weapon::Gun) wear(std::next(chapter.gear.begin())->first);
  }

  Enemies meetThem() {
    content("templates/Spawns/Met.json",
            R"({ "LocationSpawnSettings": { "settingsEnemy": [{ "prefab": "Enemies/companies/)" +
                std::string(GetParam().second) + R"(", "centerPoint": "There" }] },
      "children": [{ "name": "There", "position": [0, 0, 8.5], "SpawnPoint": {} }] })");
    LocationManager::Instance->GenerateDynamicObjects(loadTemplate("Spawns/Met")->find<LocationSpawnSettings>());
    advance(0.2);
    Enemies group;
    for (auto* one : findEvery<Enemy>()) {
      group.emplace_back(one);
      // Alarmed together, so that the company comes as one and not whenever each of them happens
      // to notice him.
      one->object().find<EnemyMovementController>()->HeroSpotted();
    }
    return group;
  }

  // In percent of his health, on an average: one blow more or less decides much.
  float fight(Weapon weapon, Manner manner) {
    float lost = 0;
    // Runs on over all the fights of this call, so afterwards it holds their sum and not the
    // average.
    seconds_ = 0;
    for (int luck = 1; luck <= kFights; ++luck) lost += fightOnce(weapon, manner, luck) / kFights;
    if (std::getenv("ASHMOOR_DIARY")) fmt::print("  {:3.0f} % in {:3.0f} s", lost, seconds_ / kFights);
    return lost;
  }

  float fightOnce(Weapon weapon, Manner manner, int luck) {
    standInHisGear(weapon, luck);
    const Enemies group = meetThem();
    EXPECT_GT(group.size(), 2u);
    const auto isOver = [&] {
      // A Ref can be empty once its enemy is gone, and that counts as dead.
      return hero().isDead() || std::ranges::all_of(group, [](const auto& one) { return !one || one->isDead(); });
    };
    // With 0 here the first step can't take the company's full health for a loss, and he doesn't
    // back off before he has struck.
    healthLeft_ = 0;
    backUntil_ = 0;
    // The limit counts from begun_, because seconds_ still holds the earlier fights. When time
    // runs out, the health lost so far is the result.
    for (begun_ = seconds_; seconds_ < begun_ + kLongestFight && !isOver(); seconds_ += kStep) {
      (this->*manner)(group);
      advance(kStep);
    }
    // Is a percentage because full health is 100. His death counts as 100.
    return hero().isDead() ? 100 : 100 - statHP.value();
  }

  void tell(const char* what) const {
    if (std::getenv("ASHMOOR_DIARY")) fmt::print("  {} {} {}\n", GetParam().first, GetParam().second, what);
  }

  void holdTheButton(const Enemies&) { hero().Attack(); }

  // Tries the straight way first, then 50 and 100 degrees to either side, and takes the first goal
  // that is near walkable ground and can be reached. From an enemy at z = 0, he himself at z = 2
  // and far = 3, the first goal is z = 5. If none will do he stands still, as moving and attacking
  // have been stopped before.
  static void stepAway(Vector3 from, float far) {
    hero().StopMovingToEnemy();
    hero().StopAttack();
    const Vector3 away = (place() - from).normalised() * far;
    for (const float turn : {0.0f, 50.0f, -50.0f, 100.0f, -100.0f}) {
      const auto goal = navigation().nearest(place() + Rotation::about(kUp, turn) * away, 0.5f);
      if (goal && legs().MoveTo(*goal, 0.1f)) return;
    }
  }

  // He steps out of marks, strikes whoever comes first and is gone before the others are there, and fetches those who
  // hurt from afar last.
  void chooseAndMove(const Enemies& group) {
    Vector3 crowd;
    int near = 0, others = 0, health = 0;
    bool isMarkThere = false;
    const Object* shooter = nullptr;
    for (const auto& one : group) {
      if (!one || one->isDead()) continue;
      health += one->Health;
      const Object& him = one->object();
      const auto* slam = him.find<SlamAttack>();
      // Getting out of a mark goes before all else. The step ends here, so healthLeft_ keeps its
      // old value and a loss is noticed in the next full step.
      if (slam && slam->threatens(place())) return stepAway(him.position(), slam->radius + kClearOfMark);
      const bool isAboutToStrike = slam && slam->AreaVisualizer->active();
      isMarkThere |= isAboutToStrike;
      if (him.find<EnemyMovementControllerShooting>()) {
        // Shooters count neither as near nor among the others. Of several living ones the last in
        // the group is kept.
        shooter = &him;
        continue;
      }
      ++others;
      if (isAboutToStrike || distance(him.position(), place()) > kNear) continue;
      ++near;
      crowd += him.position();
    }
    // Less health in the company means that a blow has landed. With two or more near him he then
    // gives way for 0.8 seconds, which is 13 steps of a sixteenth, this one included.
    if (health < std::exchange(healthLeft_, health) && near > 1) backUntil_ = seconds_ + kSecondsBack;
    if (near > 0 && seconds_ < backUntil_) return stepAway(crowd / static_cast<float>(near), kStepsBack);
    // Not back into the mark.
    if (seconds_ < backUntil_ || (isMarkThere && near == 0)) return hero().StopAttack();

    const bool isShotAt = shooter && distance(shooter->position(), place()) < kRangeOfShots;
    // In the first six seconds he leaves the shooter's range, so that the others follow and can be
    // fought out of it.
    if (near == 0 && others > 0 && isShotAt && seconds_ < begun_ + kSecondsOfDrawingApart)
      return stepAway(shooter->position(), kStepsBack);
    if (others == 0 && shooter && !isShotAt) {
      legs().MoveTo(shooter->position(), 1);
      return;
    }
    hero().Attack();
  }

  // He runs behind what stands beside them, lets them come, and strikes it.
  void useTheBarrel(const Enemies& group) {
    auto* barrel = findFirst<ExplodingDeviceCharacterController>();
    if (!barrel || barrel->isDead()) return chooseAndMove(group);
    const Vector3 there = barrel->object().position();
    Vector3 crowd;
    int near = 0, living = 0;
    for (const auto& one : group) {
      if (!one || one->isDead()) continue;
      ++living;
      crowd += one->object().position();
      if (distance(one->object().position(), there) < kReachOfBarrel) ++near;
    }
    // Two within its reach are enough to make the barrel worth a blow.
    if (near > 1) return hero().Attack();
    // Aims at the spot beyond the barrel as seen from the middle of the company. With the middle
    // at z = 8 and the barrel at z = 4 he goes to z = 2.9. living can't be 0, since fightOnce()
    // ends the fight before calling a manner with nobody left.
    const Vector3 past = (there - crowd / static_cast<float>(living)).atHeight(0).normalised() * kBehindBarrel;
    hero().StopAttack();
    if (distance(place(), there + past) > kThere) legs().MoveTo(there + past, 0.1f);
  }

  double seconds_ = 0, begun_ = 0, backUntil_ = 0;
  int healthLeft_ = 0;
};

TEST_P(CompanyTest, CostsWhoeverOnlyHoldsTheButtonDearlyAndWhoeverMovesLittle) {
  for (const Weapon weapon : {Weapon::Blade, Weapon::Gun}) {
    const float standing = fight(weapon, &CompanyTest::holdTheButton);
    const float moving = fight(weapon, &CompanyTest::chooseAndMove);
    tell(weapon == Weapon::Gun ? "gun" : "blade");
    EXPECT_GE(standing, weapon == Weapon::Gun ? kLeastWithGun : kLeastForStanding) << textOf(weapon);
    EXPECT_LE(moving, standing * kMostOfItForMoving) << textOf(weapon);
  }
}

// A type of its own, so that it can be run with other companies than its base.
class BarrelTest : public CompanyTest {};

TEST_P(BarrelTest, WhoeverLeadsThemPastTheirBarrelIsSoonDone) {
  fight(Weapon::Blade, &CompanyTest::chooseAndMove);
  const double without = seconds_;
  const float lost = fight(Weapon::Blade, &CompanyTest::useTheBarrel);
  tell("barrel");
  // Both sums cover the same number of fights, so they can be compared without dividing.
  EXPECT_LT(seconds_, without * 0.9);
  EXPECT_LT(lost, 50);
}

// Makes names such as Chapter06_Wake_T2. GoogleTest wants them unique and made of letters, digits
// and underscores.
const auto nameOf = [](const auto& run) { return fmt::format("Chapter{}_{}", run.param.first, run.param.second); };

INSTANTIATE_TEST_SUITE_P(
    Story, CompanyTest,
    testing::Values(std::pair{"05", "Procession_T2"}, std::pair{"05", "Patrol_T2"}, std::pair{"06", "Wake_T2"},
                    std::pair{"06", "Robbers_T2"}, std::pair{"07", "Brood_T2"}, std::pair{"07", "Shift_T2"},
                    std::pair{"08", "Robbers_T2"}, std::pair{"08", "Shift_T3"}, std::pair{"09", "Shift_T3"},
                    std::pair{"09", "Patrol_T3"}, std::pair{"09", "Robbers_T3"}, std::pair{"10", "Brood_T3"},
                    std::pair{"10", "Guard_T3"}, std::pair{"12", "Shift_T3"}, std::pair{"14", "Wake_T3"},
                    std::pair{"14", "Patrol_T3"}, std::pair{"14", "Robbers_T3"},
                    // These he only meets when he has grown ahead of his story.
                    std::pair{"05", "Patrol_T3"}, std::pair{"06", "Shift_T3"}, std::pair{"07", "Robbers_T3"}),
    nameOf);
INSTANTIATE_TEST_SUITE_P(Story, BarrelTest, testing::Values(std::pair{"06", "Wake_T2"}, std::pair{"09", "Patrol_T3"}),
                         nameOf);

}  // namespace
