/*
 * Scales an enemy to the survivor's progress at the moment it is created, and may change what it
 * carries. The chapter of his gear is looked up once and serves both parts: first its factors for
 * the enemy's rank, then its loot. Strength comes before the checks on rank and class, so a boss
 * is strengthened though it keeps its own loot. The numbers are multiplied in place, so a second
 * run on the same enemy would multiply them again.
 */
#include "game/quests/story/veteran.h"

#include <algorithm>
#include <memory>

#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/game_manager.h"
#include "game/quests/story/chapters.h"
#include "game/world/boxes/loot_generators.h"

REGISTER(Veteran)

namespace {

constexpr float kChanceOfSpoils = 0.4f;
constexpr float kChanceOfChapterLootOfBigOnes = 0.8f;

void multiply(int& number, float factor) {
  // The product is rounded back to a whole number, a half going to the even neighbour: 5 by 0.5 is
  // 2.5 and becomes 2.
  number = halfToEven(static_cast<float>(number) * factor);
}

void strengthen(EnemyCharacterController& enemy, const VeteranStrength& strength) {
  multiply(enemy.StartHealth, strength.health);
  multiply(enemy.HitDamage, strength.blows);
  if (auto* slam = enemy.object().find<SlamAttack>()) multiply(slam->SlamDamage, strength.blows);
}

// Places go by his level, so he may meet a rank before his story has come to it. Then it is as strong as at first.
const VeteranStrength* strengthOf(Tier rank, const Chapter& chapter) {
  // Walks by pointer to the end of the table, so the chapter must be an element of chapters()
  // itself; from a copy the walk would never meet that end. A rank missing in chapters 2 and 3 but
  // listed in 4 gets the numbers of 4. Null if no later chapter lists it, and then the enemy keeps
  // its own.
  for (const Chapter* at = &chapter; at != std::to_address(chapters().end()); ++at) {
    const auto strength = std::ranges::find(at->veterans, rank, &VeteranStrength::rank);
    if (strength != at->veterans.end()) return &*strength;
  }
  return nullptr;
}

}  // namespace

void Veteran::onCreate() {
  auto* enemy = object().find<EnemyCharacterController>();
  if (!enemy || !GameManager::Instance) return;
  const Chapter& chapter = chapterOfHisGear();
  if (const auto* strength = strengthOf(enemy->EnemyTier, chapter)) strengthen(*enemy, *strength);

  if (enemy->EnemyTier != Tier::T2 && enemy->EnemyTier != Tier::T3) return;
  const auto isA = [&](Classification kind) { return std::ranges::count(enemy->Classifications, kind) > 0; };
  if (hasOwnLoot || isA(Classification::Miniboss)) return;  // a boss has better things of his own
  const bool isBig = isA(Classification::Big);
  auto* pockets = object().findBelow<Corvane::Inventory::InventoryItemPercentageLootGenerator>(Inactive::Include);
  // Without a generator no dice are thrown. When the throw fails, the generator keeps the settings
  // it had.
  if (pockets && dice().happens(isBig ? kChanceOfChapterLootOfBigOnes : kChanceOfSpoils))
    pockets->GeneratorSettings = isBig ? chapter.loot.get() : spoilsOf(chapter);
}
