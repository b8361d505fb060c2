#include "game/locations/location_settings.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

// A new survivor: no perks, no clothes, and nothing in his hands.
class FirstHour : public HeroTest {};

TEST_F(FirstHour, HisFistsBeatWhateverHeMeetsFirstAtAPriceThatHeCanPay) {
  beginWith();
  const std::pair<std::string, int> mostHealthLost[] = {{"Walker", 35},  {"Shambler", 35}, {"Runner", 25},
                                                        {"Crawler", 30}, {"Wolf", 35},     {"Worker", 65}};
  for (const auto& [kind, most] : mostHealthLost) {
    statHP.set(100, true);
    legs().TeleportTo({});
    Object& body = instantiate(*loadTemplate("Enemies/" + kind), {0, 0, 6}, {});
    auto* enemy = body.find<BaseCharacterController>();
    advance(0.3);

    int lowest = 100;  // a new level heals him
    hero().Attack(true, true);
    EXPECT_TRUE(happensWithin(20, [&] {
      lowest = std::min(lowest, hero().Health);
      return enemy->isDead();
    })) << kind;
    hero().StopAttack();
    EXPECT_LT(lowest, 100) << kind;
    EXPECT_GE(lowest, 100 - most) << kind;
    advance(1);
    destroy(&body);
  }
}

TEST_F(FirstHour, AutoModeGathersTheWholeForestGivesUpOnTheDeerAndEnds) {
  begin("LevelJungleEasy");
  wear(ItemName::Clothes_TacticalBackpack);
  hero().InTransit = true;  // how often the dead come two at a time is left to chance
  advance(1);
  hero().Auto();
  for (int step = 0; step < 6 * 60 * 20 && hero().AutoFlag; ++step) run().frame(1.0 / 20);
  EXPECT_FALSE(hero().AutoFlag);
  EXPECT_GT(Inventory::GetItemInventory().size(), 5u);
  // One may be shut into the cabin.
  for (BaseCharacterController* left : LocationSettings::Instance->EnemyBaseControllers)
    EXPECT_FALSE(left->MovementController()->huntsTheHero() && left->isPathToPlayerAvailable())
        << left->object().name();
}

}  // namespace
