#include <fmt/format.h>

#include "engine/navigation/navigation.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/shooting_enemy.h"
#include "game/characters/special_attack.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/quests/story/chapters.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

constexpr double kStep = 1.0 / 16, kLongestFight = 60;
constexpr double kSecondsOfDrawingApart = 6;
constexpr float kStepsBack = 3, kNear = 2.4f, kRangeOfShots = 7.5f;
constexpr float kLeastForStanding = 33, kMostOfItForMoving = 0.5f;

// What a company of the common dead costs him in the gear of a chapter. With ASHMOOR_DIARY in the environment it tells
// the figures, by which the companies are tuned.
class CompanyTest : public HeroTest, public testing::WithParamInterface<std::pair<const char*, const char*>> {
 protected:
  using Enemy = EnemyCharacterController;
  using Enemies = std::vector<Ref<Enemy>>;
  using Manner = std::function<void(const Enemies&, double)>;

  void standInHisGear() {
    restart([] { openStoredSettings({}); });
    dice() = Random(1);
    beginWith();
    const Chapter& chapter = *std::ranges::find(chapters(), std::string(GetParam().first), &Chapter::id);
    GameManager::Instance->SetLVL(chapter.level);
    for (const auto& [item, amount] : chapter.gear) wear(item);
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
      one->object().find<EnemyMovementController>()->HeroSpotted();
    }
    return group;
  }

  // In percent of his health.
  float fight(const Manner& manner) {
    standInHisGear();
    const Enemies group = meetThem();
    EXPECT_GT(group.size(), 2u);
    const auto isOver = [&] {
      return hero().isDead() || std::ranges::all_of(group, [](const auto& one) { return !one || one->isDead(); });
    };
    double seconds = 0;
    for (; seconds < kLongestFight && !isOver(); seconds += kStep) {
      manner(group, seconds);
      advance(kStep);
    }
    const float lost = hero().isDead() ? 100 : 100 - statHP.value();
    if (std::getenv("ASHMOOR_DIARY")) fmt::print("  {:3.0f} % in {:2.0f} s", lost, seconds);
    return lost;
  }

  static void holdTheButton(const Enemies&, double) { hero().Attack(); }

  static void stepAway(Vector3 from, float far) {
    hero().StopMovingToEnemy();
    hero().StopAttack();
    const Vector3 away = (place() - from).normalised() * far;
    for (const float turn : {0.0f, 50.0f, -50.0f, 100.0f, -100.0f}) {
      const auto goal = navigation().nearest(place() + Rotation::about(kUp, turn) * away, 0.5f);
      if (goal && legs().MoveTo(*goal, 0.1f)) return;
    }
  }

  // He steps out of marks, draws them apart, strikes whoever comes alone, and fetches those who hurt from afar last.
  static void chooseAndMove(const Enemies& group, double seconds) {
    Vector3 crowd;
    int near = 0, others = 0;
    const Object* shooter = nullptr;
    for (const auto& one : group) {
      if (!one || one->isDead()) continue;
      const Object& him = one->object();
      const auto* slam = him.find<SlamAttack>();
      if (slam && slam->threatens(place())) return stepAway(him.position(), slam->radius + 1.2f);
      if (him.find<EnemyMovementControllerShooting>()) {
        shooter = &him;
        continue;
      }
      ++others;
      if (distance(him.position(), place()) > kNear) continue;
      ++near;
      crowd += him.position();
    }
    if (near > 1) return stepAway(crowd / static_cast<float>(near), kStepsBack);
    const bool isShotAt = shooter && distance(shooter->position(), place()) < kRangeOfShots;
    if (near == 0 && others > 0 && isShotAt && seconds < kSecondsOfDrawingApart)
      return stepAway(shooter->position(), kStepsBack);
    if (others == 0 && shooter && !isShotAt) {
      legs().MoveTo(shooter->position(), 1);
      return;
    }
    hero().Attack();
  }
};

TEST_P(CompanyTest, CostsWhoeverOnlyHoldsTheButtonDearlyAndWhoeverMovesLittle) {
  const float standing = fight(holdTheButton), moving = fight(chooseAndMove);
  if (std::getenv("ASHMOOR_DIARY")) fmt::print("  {} {}\n", GetParam().first, GetParam().second);
  EXPECT_GE(standing, kLeastForStanding);
  EXPECT_LE(moving, standing * kMostOfItForMoving);
}

INSTANTIATE_TEST_SUITE_P(
    Story, CompanyTest,
    testing::Values(std::pair{"05", "Procession_T2"}, std::pair{"05", "Patrol_T2"}, std::pair{"06", "Wake_T2"},
                    std::pair{"07", "Brood_T2"}, std::pair{"07", "Shift_T2"}, std::pair{"08", "Shift_T3"},
                    std::pair{"09", "Shift_T3"}, std::pair{"09", "Patrol_T3"}, std::pair{"10", "Brood_T3"},
                    std::pair{"12", "Shift_T3"}, std::pair{"14", "Wake_T3"}, std::pair{"14", "Patrol_T3"}),
    [](const auto& run) { return fmt::format("Chapter{}_{}", run.param.first, run.param.second); });

}  // namespace
