/*
 * Ties the survivor's live stats to the numbers in the game manager. At the start the saved
 * numbers go into the stats, and then handlers follow health, energy, radiation, hunger and water;
 * from there on a change in one of these is written back. Level and experience are only loaded
 * here, not followed. Hunger, water and radiation can also cost health on the way, through hurt().
 * With every frame the boosts are counted down.
 */
#include "game/inventory/survivor/vitals.h"

#include "engine/core/clock.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/player/boosts.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/stat.h"

REGISTER(Vitals)

namespace {

constexpr float kFullHealth = 100;
constexpr int kThirstAndHungerHurt = 2, kOneOfThemHurts = 1;
constexpr int kBeforeAllOthers = -1;  // whoever else hears of a change finds the game manager up to date

void hurt(int damage) {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (hero && damage > 0) hero->TakeDamage(damage, DamageType::None, true, false, 0);
}

}  // namespace

void Vitals::onStart() {
  if (!GameManager::Instance) return;
  // Done before the handlers are hooked up, so that loading doesn't run them.
  takeOverNumbers();

  const auto follow = [this](const KnownStat& known, void (Vitals::*changed)(IStat*)) {
    if (IStat* stat = known.live()) stat->OnValueChanged.add(this, changed, kBeforeAllOthers);
  };
  follow(KnownStats::statHP, &Vitals::StatHPChanged);
  follow(KnownStats::statEnergy, &Vitals::StatEnergyChanged);
  follow(KnownStats::statRadiation, &Vitals::StatRadiationChanged);
  follow(KnownStats::statHunger, &Vitals::StatHungerChanged);
  follow(KnownStats::statWater, &Vitals::StatWaterChanged);
  for (Boost& boost : Boost::all()) {
    // The listener keeps a reference to the boost itself, so the boosts must stay where they are
    // in memory while it is hooked up.
    if (IStat* stat = boost.stat().live()) stat->OnValueChanged.add(this, [&boost](IStat*) { boost.statChanged(); });
  }
  Boost::restartAll();
}

void Vitals::onFrame() {
  Boost::countAllDown(time().delta());
}

void Vitals::takeOverNumbers() {
  GameManager& game = *GameManager::Instance;
  // The perk that allows more health may be read later than the health itself.
  IStat* health = KnownStats::statHP.live();
  // The stat would cut a saved 130 down to a maximum of 100, so the maximum is raised before the
  // health is set. isFirstHP stands last in the condition, so it is used up only when the maximum
  // really has to grow.
  if (health && game.HP() > std::max(kFullHealth, health->currentMaxValue()) && std::exchange(game.isFirstHP, false))
    health->SetMaxValueRaw(game.HP(), false, false);

  KnownStats::statHP.set(game.HP(), true);
  KnownStats::statLVL.set(static_cast<float>(game.LVL()), true);
  KnownStats::statExperience.set(static_cast<float>(game.Experience()), true);
  KnownStats::statEnergy.set(game.Energy(), false);
  KnownStats::statRadiation.set(game.radiation(), false);
  KnownStats::statHunger.set(game.hunger(), true);
  KnownStats::statWater.set(game.water(), true);
}

// What passes the bounds comes back here once more, cut down to them.
void Vitals::StatHPChanged(IStat* stat) {
  if (GameManager* game = GameManager::Instance) game->SaveHP(stat->currentValue(), true);
}

void Vitals::StatEnergyChanged(IStat* stat) {
  if (GameManager* game = GameManager::Instance) game->SetEnergy(stat->currentValue());
}

// Rising radiation hurts by as much as it rises.
void Vitals::StatRadiationChanged(IStat* stat) {
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const float radiation = stat->currentValue();
  if (radiation < 0) return game->SaveRadiation(0, true);
  // Measured against the number from before, so it must be worked out ahead of the save below.
  const float rise = radiation - game->radiation();
  game->SaveRadiation(radiation, false);
  // Whole points only: a rise of 2.7 costs 2, while one of 0.6, or a fall, costs nothing.
  hurt(static_cast<int>(rise));
  game->SaveHP(game->HP(), true);  // within what the radiation leaves of it
}

void Vitals::StatHungerChanged(IStat* stat) {
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const float hunger = stat->currentValue();
  if (hunger >= 0) return game->SaveHunger(hunger, false);
  game->SaveHunger(0, true);
  // Only a change to below 0 gets this far; reaching exactly 0 doesn't hurt yet. With the water
  // gone too, this one blow of 2 counts for both.
  hurt(game->water() <= 0 ? kThirstAndHungerHurt : kOneOfThemHurts);
}

// Thirst beside hunger hurts there already.
void Vitals::StatWaterChanged(IStat* stat) {
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const float water = stat->currentValue();
  if (water >= 0) return game->SaveWater(water, false);
  game->SaveWater(0, true);
  // When hunger is at 0 as well, nothing is added here, so the two together cost 2 and not 3.
  if (game->hunger() > 0) hurt(kOneOfThemHurts);
}
