#include <fmt/format.h>

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/chapters.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/long_run.h"

using Framework::Inventory::statValue;

namespace {

constexpr float kWhole = 100, kRangeOfGuns = 4;
constexpr int kGroup = 3;
constexpr unsigned kLives = 3;
constexpr float kLeastForStanding = 50, kMostForStepping = 25;  // of his health, for a group

// What the common enemies of a chapter cost where its story has them: whoever only walks on and strikes, and whoever
// also steps out of marks, both with a blade. With ASHMOOR_DIARY in the environment it tells of each fight.
class FightsOfTheStory : public StoryPlayer, public testing::WithParamInterface<const char*> {
 protected:
  void SetUp() override {
    const std::string id = GetParam();
    if (!shortOrLong(id == "05" || id == "09", true)) GTEST_SKIP() << "takes some seconds";
  }

  // For a group, on an average of one life in the chapter. Of several lives the middle one counts: whoever is cornered
  // once loses more there than in all other fights.
  float costOfAGroup() {
    std::vector<float> costs;
    for (unsigned luck = 1; luck <= kLives; ++luck) {
      fights_.clear();
      playChapter(luck);
      costs.push_back(costOfFights());
    }
    std::ranges::sort(costs);
    fmt::print("chapter {}: {:.0f} % for a group of {}\n", GetParam(), fmt::join(costs, ", "), kGroup);
    return costs[kLives / 2];
  }

 private:
  struct Fight {
    std::string scene;
    std::vector<std::string> fallen;
    float lost = 0, plain = 0;  // in percent of his health; by blows that nobody announces
    bool isCommon = true, isOver = false;
  };

  float costOfFights() const {
    float lost = 0;
    size_t fallen = 0;
    for (const Fight& fight : fights_) {
      if (std::getenv("ASHMOOR_DIARY"))
        fmt::print("  {:3.0f} % ({:.0f} by plain blows) in {}: {}{}\n", fight.lost, fight.plain, fight.scene,
                   fmt::join(fight.fallen, " "), fight.isCommon ? "" : " (not common)");
      if (!fight.isCommon || fight.fallen.empty()) continue;
      lost += fight.lost;
      fallen += fight.fallen.size();
    }
    return kGroup * lost / static_cast<float>(fallen);
  }

  void playChapter(unsigned luck) {
    afterEachMoment = {};
    restart([] { openStoredSettings({}); });
    dice() = mood = Random(luck);
    beginAt(GetParam());
    wear(ItemName::Weapons_Machete);  // it lay in the first chest, and beats what the next chapters have him make
    lookAfterGear();
    // A level that a death brings would heal him unseen.
    afterEachMoment = [this] {
      if (GameManager::Instance->HP() < whole_ && !fights_.empty()) takeStockOf(fights_.back());
    };
    // A trap is no part of the next fight.
    Hero::OnDamageTaken.add([this] { takeStock().isOver = hero().HuntingEnemiesCount == 0; });
    EnemyCharacterController::AnyDied.add([this](EnemyCharacterController& dead) {
      Fight& fight = takeStock();
      fight.fallen.push_back(dead.object().name());
      // Where others fight for him, he stands about cheaply.
      fight.isCommon &= isCommon(dead) && LocationSettings::Instance->AlliesBaseControllers.empty();
      fight.plain += static_cast<float>(dead.TotalDealtPassedDamage);
      fight.isOver = hero().HuntingEnemiesCount == 0;
    });
    const auto chapter = std::ranges::find(chapters(), std::string(GetParam()), &Chapter::id);
    playUntil(chapter + 1 == chapters().end() ? "" : (chapter + 1)->quests.front().quest, 60);
  }

  static bool isCommon(const EnemyCharacterController& enemy) {
    const auto* saving = enemy.object().find<LocationSavingObject>();
    return saving && saving->namePrefab.starts_with("Enemies/") && enemy.object().find<SlamAttack>() &&
           std::ranges::none_of(enemy.Classifications, [](Classification kind) {
             return kind == Classification::Big || kind == Classification::Miniboss;
           });
  }

  // He is whole again after every blow, so that also the dearest fight is told to its end. Only one blow that takes all
  // still kills him.
  void takeStockOf(Fight& fight) {
    fight.lost += std::max(whole_ - GameManager::Instance->HP(), 0.0f);
    if (hero().IsDying) return;
    GameManager::Instance->SaveHP(kWhole, true);
    whole_ = GameManager::Instance->HP();
    lookAfterGear();
  }

  Fight& takeStock() {
    if (!fights_.empty()) takeStockOf(fights_.back());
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
  float whole_ = kWhole;  // less where there is radiation
};

TEST_P(FightsOfTheStory, AreNotWonByStandingStill) {
  stepsAside = false;
  EXPECT_GE(costOfAGroup(), kLeastForStanding);
}

TEST_P(FightsOfTheStory, CostLittleOutsideOfMarks) {
  EXPECT_LE(costOfAGroup(), kMostForStepping);
}

INSTANTIATE_TEST_SUITE_P(Story, FightsOfTheStory,
                         testing::Values("02", "03", "04", "05", "06", "07", "08", "09", "10", "12", "14"),
                         [](const auto& run) { return fmt::format("Chapter{}", run.param); });

}  // namespace
