/*
 * Buys the ranks of a list of perks one by one and measures after each whether the hero is better
 * off. Every measure is a function that returns a number which must grow, and most of them first
 * put the game into a fixed state so that two readings can be compared. One test walks through the
 * list, and takes a perk's ranks back before it goes on to the next.
 */
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/crafting/perks/perks.h"
#include "game/inventory/survivor/area_stat_affector.h"
#include "tests/game/ui/hud_test.h"

namespace {

using enum ItemName;
using Framework::Inventory::AreaStatAffector;

// What a skill gives is seen in the game's whole numbers: a rank that changes nothing there was paid for nothing.
class PerkEffectsTest : public HudTest {
 protected:
  using Hero = PlayerMainCharacterController;

  static Hero& hero() { return *Hero::Instance; }

  // Experience is set to zero first, so what comes back is the 20 points plus whatever the perk
  // adds.
  double experienceOfACommonZombie() {
    game().SaveExperience(0, false);
    game().AddExperience(20);
    return game().Experience();
  }

  double damageWith(ItemName weapon) {
    // The weapon is put on only once. It stays in his hand afterwards, so measures that need bare
    // hands have to come earlier in the list.
    if (!Bag::GetCurrentEquippableItem(EquipmentName::Weapon, 0)) {
      InventoryItemBase* held = make(weapon);
      Bag::AddItem(held);
      held->Use();
      frame();
    }
    return hero().currentDamage;
  }

  double healthAfterABlow() {
    game().SaveHP(100, true);
    hero().TakeDamage(20, DamageType::Hit, false, false, 0);
    return game().HP();
  }

  // Of health, food and water together.
  double goodOf(ItemName food) {
    // Forty leaves room to rise, so that a better meal isn't hidden by a full bar. Radiation
    // starts at zero and is subtracted, so less of it counts as a gain too.
    game().SaveHP(40, true);
    game().SaveHunger(40, true);
    game().SaveWater(40, true);
    game().SaveRadiation(0, true);
    InventoryItemBase* eaten = make(food);
    Bag::AddItem(eaten);
    eaten->Use();
    advance(1.1);
    return game().HP() + game().hunger() + game().water() - game().radiation();
  }

  // The seconds between two changes of a need: the longer, the better for him. Inactive areas are
  // searched as well, and finding none is an error rather than a zero.
  double secondsUntil(std::string_view need) {
    for (const auto* area : findEvery<AreaStatAffector>(Inactive::Include)) {
      if (area->stat && area->stat->statName == need) return area->onStayChangeInterval;
    }
    throw std::runtime_error("nobody makes him hungry");
  }
};

TEST_F(PerkEffectsTest, EachRankIsWorthItsPoint) {
  // A price should fall, so it is negated to grow like the others. HeavyHands stands before
  // FullSwing, which puts the ax in his hand, and QuickWrist after it.
  const std::pair<const char*, std::function<double()>> effects[] = {
      {"QuickLearner", [&] { return experienceOfACommonZombie(); }},
      {"SmallAppetite", [&] { return secondsUntil("Hunger"); }},
      {"Ascetic", [&] { return secondsUntil("Water"); }},
      {"HeavyHands", [&] { return hero().currentDamage; }},
      {"ThickSkin", [&] { return healthAfterABlow(); }},
      {"RollWithIt", [&] { return healthAfterABlow(); }},
      {"LightFeet", [&] { return hero().movementController->MovingSpeedMultiplayer; }},
      {"Haggler", [&] { return -make(Weapons_Ax)->CapCoins(); }},
      {"StrongHeart", [&] { return game().GetMaxHP(); }},
      {"SweetTooth", [&] { return goodOf(Food_Bananas); }},
      {"SmallSips", [&] { return goodOf(Food_WaterBottle); }},
      {"TinGourmet", [&] { return goodOf(Food_CannedMeat); }},
      {"CleanPlate", [&] { return goodOf(Food_CookedMeat); }},
      {"IronStomach", [&] { return goodOf(Food_RawMeat); }},
      {"FullSwing", [&] { return damageWith(Weapons_Ax); }},
      {"QuickWrist", [&] { return hero().currentAttackSpeed; }}};
  // Set high beforehand, so that neither level nor points run short on the way.
  game().SaveLVL(50, true);
  game().SetSkillPoints(100);
  for (const auto& [name, effect] : effects) {
    PerkData& perk = *Perks::Instance->perk(name);
    // Each rank is compared with the one before it, not with the start, so a rank that adds
    // nothing is found even after a good one.
    for (double before = effect(); !Perks::whyNotImprove(perk);) {
      Perks::Instance->ImproveRank(perk);
      frame();
      const double after = effect();
      EXPECT_GT(after, before) << name << ", rank " << perk.rank + 1;
      before = after;
    }
    // Two perks can share one measure, as ThickSkin and RollWithIt do, so nothing of the last may
    // remain. Ranks count from zero, and -1 means none. Gold is refilled because each step back
    // costs some.
    while (perk.rank >= 0) {
      game().SaveGold(100);
      Perks::Instance->ResetRank(perk);
    }
  }
}

}  // namespace
