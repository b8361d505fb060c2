#include <fmt/format.h>

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/quests/story/chapters.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/long_run.h"

using Framework::Inventory::statValue;

namespace {

constexpr float kWhole = 100, kRangeOfGuns = 4;
constexpr int kGroup = 3;
constexpr float kLeastForStanding = 45, kMostForStepping = 55;  // of his health, for a group

// What the common enemies of a chapter cost where its story has them: whoever only walks on and strikes, and whoever
// also steps out of marks, both with a blade. With ASHMOOR_DIARY in the environment it tells of each fight.
class FightsOfTheStory : public StoryPlayer, public testing::WithParamInterface<const char*> {
 protected:
  void SetUp() override {
    const std::string id = GetParam();
    if (!shortOrLong(id == "05" || id == "09", true)) GTEST_SKIP() << "takes some seconds";
  }

  // On an average, for a group.
  float costOfAGroup() {
    dice() = mood = Random(1);
    beginAt(GetParam());
    lookAfterGear();
    Hero::OnDamageTaken.add([this] { takeStock(); });
    EnemyCharacterController::AnyDied.add([this](EnemyCharacterController& dead) {
      Fight& fight = takeStock();
      fight.fallen.push_back(dead.object().name());
      fight.isCommon &= isCommon(dead);
      fight.isOver = hero().HuntingEnemiesCount == 0;
    });
    const auto chapter = std::ranges::find(chapters(), std::string(GetParam()), &Chapter::id);
    playUntil(chapter + 1 == chapters().end() ? "" : (chapter + 1)->quests.front().quest, 60);

    float lost = 0;
    size_t fallen = 0;
    for (const Fight& fight : fights_) {
      if (std::getenv("ASHMOOR_DIARY"))
        fmt::print("  {:3.0f} % in {}: {}{}\n", fight.lost, fight.scene, fmt::join(fight.fallen, " "),
                   fight.isCommon ? "" : " (not common)");
      if (!fight.isCommon || fight.fallen.empty()) continue;
      lost += fight.lost;
      fallen += fight.fallen.size();
    }
    const float cost = kGroup * lost / static_cast<float>(fallen);
    fmt::print("chapter {}: {:.0f} % for a group of {}\n", GetParam(), cost, kGroup);
    return cost;
  }

 private:
  struct Fight {
    std::string scene;
    std::vector<std::string> fallen;
    float lost = 0;  // in percent of his health
    bool isCommon = true, isOver = false;
  };

  static bool isCommon(const EnemyCharacterController& enemy) {
    const auto* saving = enemy.object().find<LocationSavingObject>();
    return saving && saving->namePrefab.starts_with("Enemies/") && enemy.object().find<SlamAttack>() &&
           std::ranges::none_of(enemy.Classifications, [](Classification kind) {
             return kind == Classification::Big || kind == Classification::Miniboss;
           });
  }

  // He is whole again after every blow, so that also the dearest fight is told to its end.
  Fight& takeStock() {
    if (!fights_.empty()) fights_.back().lost += kWhole - GameManager::Instance->HP();
    GameManager::Instance->SaveHP(kWhole, true);
    lookAfterGear();
    if (fights_.empty() || fights_.back().isOver || fights_.back().scene != here()) fights_.push_back({here(), {}});
    return fights_.back();
  }

  // As new, and no guns.
  static void lookAfterGear() {
    for (const auto& item : Inventory::GetItemInventory()) breakGun(*item);
    for (const auto place :
         {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots, EquipmentName::Weapon}) {
      Item* piece = Inventory::GetCurrentEquippableItem(place, 0);
      if (piece && !breakGun(*piece)) piece->SetDurability(0);
    }
  }

  static bool breakGun(Item& item) {
    if (statValue(item.stats, statAttackRange) < kRangeOfGuns) return false;
    item.SetDurability(item.MaxDurability());
    return true;
  }

  std::vector<Fight> fights_;
};

TEST_P(FightsOfTheStory, AreNotWonByStandingStill) {
  stepsAside = false;
  EXPECT_GE(costOfAGroup(), kLeastForStanding);
}

TEST_P(FightsOfTheStory, CostLittleOutsideOfMarks) {
  EXPECT_LE(costOfAGroup(), kMostForStepping);
}

INSTANTIATE_TEST_SUITE_P(Story, FightsOfTheStory,
                         testing::Values("02", "03", "04", "05", "06", "07", "08", "09", "10", "14"),
                         [](const auto& run) { return fmt::format("Chapter{}", run.param); });

}  // namespace
