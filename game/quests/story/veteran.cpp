#include "game/quests/story/veteran.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/game_manager.h"
#include "game/quests/story/chapters.h"
#include "game/world/boxes/loot_generators.h"

REGISTER(Veteran)

namespace {

constexpr float kChanceOfChapterLoot = 0.2f;

void multiply(int& number, float factor) {
  number = halfToEven(static_cast<float>(number) * factor);
}

void strengthen(EnemyCharacterController& enemy, const VeteranStrength& strength) {
  multiply(enemy.StartHealth, strength.health);
  multiply(enemy.Experience, strength.health);
  multiply(enemy.HitDamage, strength.blows);
  if (auto* slam = enemy.object().find<SlamAttack>()) multiply(slam->SlamDamage, strength.blows);
}

}  // namespace

void Veteran::onCreate() {
  auto* enemy = object().find<EnemyCharacterController>();
  if (!enemy || !GameManager::Instance || (enemy->EnemyTier != Tier::T2 && enemy->EnemyTier != Tier::T3)) return;
  const Chapter& chapter = chapterAtLevel(GameManager::Instance->LVL());
  const auto strength = std::ranges::find(chapter.veterans, enemy->EnemyTier, &VeteranStrength::rank);
  if (strength != chapter.veterans.end()) strengthen(*enemy, *strength);

  // A boss has better things of his own.
  const bool isBoss = std::ranges::count(enemy->Classifications, Classification::Miniboss) > 0;
  auto* pockets = object().findBelow<Corvane::Inventory::InventoryItemPercentageLootGenerator>(Inactive::Include);
  if (pockets && !isBoss && !hasOwnLoot && dice().happens(kChanceOfChapterLoot))
    pockets->GeneratorSettings = chapter.loot;
}
