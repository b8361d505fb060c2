// What the table of chapters promises, held against the quests, recipes, enemies and roads of the game.

#include <gmock/gmock.h>

#include <map>
#include <ranges>
#include <set>

#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/defence.h"
#include "game/characters/hero/experience_levels.h"
#include "game/characters/special_attack.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/loot_generator_settings.h"
#include "game/locations/spawners/wave_spawner.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/belongings.h"
#include "game/quests/story/chapters.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"
#include "tests/game/global_map/map_test.h"
#include "tests/game/quests/story_so_far.h"

namespace {

// Places that open below this level are left out of the check of the crates.
constexpr int kLevelOfLaterPlaces = 15;
constexpr float kSecondsOfHeavyBlow = 4.25f;  // with the breath that he takes after it

class LadderTest : public MapTest {
 protected:
  static float statOf(ItemName item, const char* stat) {
    return Framework::Inventory::statValue(ItemManager::database()->item(item)->stats, stat);
  }

  // Goes by the first result of a blueprint only and takes the first that fits. It throws when
  // there is none, so the failure names the product instead of following a null.
  static const Framework::Inventory::CraftingBlueprint& recipeOf(ItemName product) {
    for (const auto* category : ItemManager::database()->craftingCategories) {
      for (const auto* blueprint : category->blueprints) {
        if (!blueprint->resultItems.empty() && blueprint->resultItems.front().item->Is(product)) return *blueprint;
      }
    }
    throw std::runtime_error("nothing makes " + textOf(product));
  }

  // Looks at the direct ingredients of what the chapter makes, not at what those are made of in
  // turn.
  static bool isNeededIn(const Chapter& chapter, const InventoryItemBase& material) {
    return std::ranges::any_of(chapter.makes, [&](ItemName product) {
      return std::ranges::count(recipeOf(product).requiredItems, material.ID(),
                                [](const auto& needed) { return needed.item->ID(); }) > 0;
    });
  }

  static bool isOnHisBack(ItemName item) {
    const auto* backpack = InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0);
    return backpack && backpack->Is(item);
  }

  // Puts a new enemy into the scene with each call and doesn't remove it. The template must carry
  // the controller on its root, as the result is used unchecked.
  static EnemyCharacterController& meet(const std::string& enemy) {
    return *instantiate(*loadTemplate(enemy)).find<EnemyCharacterController>();
  }

  // What an enemy costs whoever stands before him in a chapter's gear. Each heavy blow is followed by a plain one.
  static float woundsASecond(const Chapter& chapter, const EnemyCharacterController& enemy) {
    Defence defence;
    // Each piece is cut to a whole number before it is added, so two pieces of 3.7 give 6 and not
    // 7.
    for (const auto& [item, amount] : chapter.gear) defence.armour += towardZero(statOf(item, "Armor"));
    const auto& heavy = *enemy.object().find<SlamAttack>();
    // One round is a heavy and a plain blow, both after armour. If they wound for 30 and 10 and
    // the cooldown is 3.75, a round lasts 4.25 + 3.75 = 8 seconds and costs 5 a second. An enemy
    // without a SlamAttack can't be measured here.
    const int wounds =
        defence.reduce(heavy.SlamDamage, DamageType::Hit) + defence.reduce(enemy.HitDamage, DamageType::Hit);
    return static_cast<float>(wounds) / (kSecondsOfHeavyBlow + heavy.SkillCooldown);
  }

  // The survivor in a chapter's gear against one enemy, and neither steps aside.
  struct Duel {
    // What he needs to kill the opponent, and below it what he suffers in that time.
    int blows;
    float wounds;
  };
  static Duel duel(const Chapter& chapter, const std::string& opponent) {
    // The first entry of the gear has to be the weapon, as it is asked for its damage and attack
    // speed.
    const auto [weapon, one] = *chapter.gear.begin();
    const EnemyCharacterController& enemy = meet(opponent);
    const int blow = afterArmour(towardZero(statOf(weapon, "Damage")), enemy.Armor);
    // Rounds up, since a last blow that is only partly needed still has to be struck: 100 health
    // at 30 a blow gives 129 / 30 = 4. The blow must be above 0 after armour.
    const int blows = (enemy.StartHealth + blow - 1) / blow;
    // Four blows at 0.8 a second take 5 seconds, and at 5 wounds a second that costs 25.
    return {blows, static_cast<float>(blows) / statOf(weapon, "Attack Speed") * woundsASecond(chapter, enemy)};
  }

  // For a place that comes and goes, to and from the worst of its spots.
  static int energyBetween(SceneName from, SceneName to) {
    const auto spots = map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include);
    int most = 0;
    for (const auto* start : spots) {
      // A single spot that leads to both places means no running at all, whatever other pairs
      // would cost.
      if (start->GetConfiguration()->leadsTo(from) && start->GetConfiguration()->leadsTo(to)) return 0;
      for (const auto* goal : spots) {
        if (start->GetConfiguration()->leadsTo(from) && goal->GetConfiguration()->leadsTo(to))
          most = std::max(most, map().ways().GetTravelInfo(*start, *goal).EnergyRun);
      }
    }
    return most;
  }
};

TEST_F(LadderTest, MainQuestsAloneBringHimToEachChapterAtItsLevel) {
  hasStory = true;
  begin("MapScene");
  QuestsController& quests = *QuestsController::Instance;
  quests.AddQuest(QuestRuntime::findQuest(chapters().front().quests.front().quest));  // as the bunker does
  for (const Chapter& chapter : chapters()) {
    // Checked before the quests of the chapter are done, so the level must come from those of the
    // chapters before.
    EXPECT_EQ(game().LVL(), chapter.level) << chapter.name;
    // The ids are compared as text, which works because they have two digits: "09" comes before
    // "10".
    EXPECT_TRUE(chapter.id < "03" || std::ranges::any_of(std::views::keys(chapter.gear), isOnHisBack)) << chapter.name;
    for (const StoryStep& step : chapter.quests) {
      hearOut();
      // This quest doesn't follow from the one before it alone; it starts when the check for the
      // home is run, which is done by hand here.
      if (step.quest == quests.startingQuestsNewHomeList.front().quest->id) quests.CheckRunQuest(SceneName::Home);
      ASSERT_THAT(runningQuests("Main"), testing::ElementsAre(step.quest));
      // Only the success is set. The next turn of the loop expects the following quest to be
      // running by then, and no other main quest beside it.
      mainQuest()->setState(QuestRuntime::QuestState::Successful);
      for (const auto& plan : step.plans) EXPECT_TRUE(game().WasLearnedFoundingBlueprint(plan->_ID)) << step.quest;
    }
  }
  EXPECT_EQ(game().LVL(), 50);
  EXPECT_FALSE(mainQuest());
  // The chapter stored with the quest's start and the one that the table gives for it have to
  // agree.
  for (const QuestStartOption& option : quests.mainQuestsList)
    EXPECT_EQ(option.chapterDiaryID, chapterOfQuest(option.quest->id)->id) << option.quest->id;
}

TEST_F(LadderTest, AFairFightTakesThreeToEightBlowsAndABossMoreThanHeCanStand) {
  beginWith();
  for (const Chapter& chapter : chapters()) {
    if (chapter.enemies.empty()) continue;
    game().SetLVL(chapter.level);
    for (const std::string& enemy : chapter.enemies) {
      const Duel fair = duel(chapter, enemy);
      EXPECT_THAT(fair.blows, testing::AllOf(testing::Ge(3), testing::Le(8))) << chapter.name << ": " << enemy;
      // The upper bound falls from 75 to 50 with chapter 08. The lower one keeps a fight from
      // costing next to nothing.
      EXPECT_THAT(fair.wounds, testing::AllOf(testing::Gt(5), testing::Lt(chapter.id < "08" ? 75 : 50)))
          << chapter.name << ": " << enemy;
    }
    // More than 100 wounds are more than his full health, so he can't win by standing still and
    // striking.
    EXPECT_GT(duel(chapter, chapter.boss).wounds, 100) << chapter.name;
  }
}

TEST_F(LadderTest, ABossAsksMoreThanAnyCommonEnemyOfHisChapter) {
  // Further bosses by the id of their chapter. They are measured in that chapter's gear and
  // against its common enemies, just like the chapter's own boss.
  const std::map<std::string, std::vector<const char*>> ofTheStory{
      {"06", {"story/hunters/Crocodile", "story/hunters/Motorhead"}},
      {"07", {"Enemies/Boss", "story/shepherd/Guardian", "story/alchemy/AssistantSeven"}},
      {"08", {"story/rebels/Conductor"}},
      {"09", {"story/institute/BroodQueen", "story/institute/MadScientist"}},
      {"12", {"Enemies/GreatSorter"}}};
  beginWith();
  for (const Chapter& chapter : chapters()) {
    if (chapter.enemies.empty()) continue;
    game().SetLVL(chapter.level);
    float most = 0;
    // The worst of the common enemies sets the mark, not their average.
    for (const std::string& enemy : chapter.enemies) most = std::max(most, woundsASecond(chapter, meet(enemy)));
    EXPECT_GT(woundsASecond(chapter, meet(chapter.boss)), most) << chapter.name << ": " << chapter.boss;
    const auto named = ofTheStory.find(chapter.id);
    if (named == ofTheStory.end()) continue;
    for (const char* boss : named->second) EXPECT_GT(woundsASecond(chapter, meet(boss)), most) << boss;
  }
}

TEST_F(LadderTest, FromTheHuntersOnSixEnemiesOrAHordeAreWorthThreeToEightPercentOfALevel) {
  beginWith();
  const auto percentOfLevel = [](int count, const std::vector<std::string>& enemies) {
    int all = 0;
    for (const std::string& enemy : enemies) all += meet(enemy).Experience;
    // With enemies worth 10 and 20 the average is 15, so six of them bring 90, which is 5 percent
    // of a level that needs 1800. An empty list gives NaN, which fails both bounds.
    const float each = static_cast<float>(all) / static_cast<float>(enemies.size());
    return 100 * static_cast<float>(count) * each / ExperienceLevels::need(game().LVL());
  };
  const auto isWorthIt = testing::AllOf(testing::Gt(3), testing::Lt(8));
  for (const Chapter& chapter : chapters()) {
    if (chapter.id < "06") continue;
    game().SetLVL(chapter.level);
    EXPECT_THAT(percentOfLevel(6, chapter.enemies), isWorthIt) << chapter.name;
  }
  for (const int level : {20, 50, 60}) {
    game().SetLVL(level);
    // A horde is counted as 18, with walkers and runners in equal parts.
    EXPECT_THAT(percentOfLevel(18, {"raiders/horde/Walker", "raiders/horde/Runner"}), isWorthIt) << level;
  }
}

TEST_F(LadderTest, WhoeverHasLostHisBackpackGetsAnotherWithTheNextChapter) {
  hasStory = true;
  begin("Home");
  for (const Chapter& chapter : chapters()) {
    if (chapter.id < "03") continue;
    // Stops at the last quest of the chapter before, whose success further down opens this one.
    // Starting with "03" makes sure that there is a chapter before.
    skipStoryTo(std::prev(&chapter)->quests.back().quest);
    // Has to come before the quest succeeds, so that the backpack found afterwards can only be a
    // new one.
    InventoryManager::RemoveAllCurrentEquippableItems(true);
    mainQuest()->setState(QuestRuntime::QuestState::Successful);
    EXPECT_TRUE(std::ranges::any_of(std::views::keys(chapter.gear), isOnHisBack)) << chapter.name;
  }
}

TEST_F(LadderTest, WhoeverWearsALargerBackpackGetsNoneForWhichHeHasNoUse) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_Cook");
  // Clears away those that he already has, so that the count of 0 at the end speaks of the quest
  // alone.
  takeFromHim(ItemName::Clothes_ClimberBackpack, 9);
  ItemAction gift;
  gift.item = ItemName::Clothes_BlackNocturneBackpack;
  gift.run(*mainQuest());
  // If the larger one were not on his back, the rest would prove nothing about whoever wears it.
  ASSERT_TRUE(isOnHisBack(gift.item));
  mainQuest()->setState(QuestRuntime::QuestState::Successful);
  EXPECT_EQ(countOwned(ItemName::Clothes_ClimberBackpack), 0);
}

// Side quests bring levels, by which places choose their enemies, but no better sword.
TEST_F(LadderTest, WhoeverHasGrownAheadOfHisStoryStillFightsFairly) {
  hasStory = true;
  begin("MapScene");
  for (const Chapter& chapter : chapters()) {
    if (chapter.id < "04") continue;
    skipStoryTo(chapter.quests.front().quest);
    // Only the level is raised. The duel still uses the gear of the chapter, and that gap is what
    // is tested.
    game().SetLVL(50);
    for (const VeteranStrength& strength : chapter.veterans) {
      // The first rank has no ending: "Enemies/Worker" is T1 and "Enemies/Worker_T2" the next.
      const std::string rank = strength.rank == Tier::T1 ? "" : "_" + textOf(strength.rank);
      for (const char* kind : {"Enemies/Shambler", "Enemies/Worker"}) {
        const Duel fair = duel(chapter, kind + rank);
        EXPECT_THAT(fair.blows, testing::AllOf(testing::Ge(3), testing::Le(8))) << chapter.name << ": " << kind;
        EXPECT_LT(fair.wounds, 50) << chapter.name << ": " << kind;
      }
    }
  }
}

TEST_F(LadderTest, VeteransNowAndThenCarryWhatHisChapterIsMadeOf) {
  beginWith();
  game().SetLVL(41);
  const auto tablesOf = [](const char* enemy) {
    std::map<std::string, const LootGeneratorSettings*> tables;
    // The table is drawn by chance for each enemy, so many are met to see each table at least
    // once. One that came up in a quarter of the cases would be missed in 40 about once in a
    // hundred thousand runs.
    for (int met = 0; met < 40; ++met) {
      const auto* pockets = meet(enemy).LootContainer->find<Corvane::Inventory::InventoryItemPercentageLootGenerator>();
      tables[pockets->GeneratorSettings->name()] = pockets->GeneratorSettings;
    }
    return tables;
  };
  // The map sorts by name, so the expected keys have to stand in alphabetical order.
  EXPECT_THAT(tablesOf("Enemies/Walker_T3"), testing::ElementsAre(testing::Key("spoils"), testing::Key("veteran")));
  EXPECT_THAT(tablesOf("Enemies/Walker"), testing::ElementsAre(testing::Key("zombie")));
  EXPECT_THAT(tablesOf("Enemies/Butcher_T3"), testing::ElementsAre(testing::Key("boss")));
  for (const Chapter& chapter : chapters()) {
    game().SetLVL(chapter.level);
    // The level is set first, as the same table is asked again in each chapter and must answer
    // with that chapter's materials. at() throws if none of the 40 carried spoils.
    const auto spoils = tablesOf("Enemies/Walker_T3").at("spoils")->GetLootID();
    EXPECT_THAT(spoils.size(), testing::AnyOf(1, 2)) << chapter.name;
    for (const auto& thing : spoils)
      EXPECT_TRUE(isNeededIn(chapter, *thing)) << thing->name() << " of " << chapter.name;
  }
}

// In places that let him in before he is of that level he may still need it.
TEST_F(LadderTest, FromTheShepherdOnNoCrateOfAStoryPlaceHoldsWoodOrRope) {
  beginWith();
  std::set<SceneName> seen;
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      const SettingLocation* setting = GlobalSettingsLocations::settingOf(step.place);
      // The order matters: insert comes last, so a place that is passed over in an early chapter
      // isn't marked as seen and can still be checked in a later one.
      if (chapter.id < "07" || setting->minLVL < kLevelOfLaterPlaces || !seen.insert(step.place).second) continue;
      game().SetLVL(chapter.level);
      go(textOf(step.place));
      advance(0.2);
      for (auto* box : findEvery<ContainerObject>(Inactive::Include)) {
        const auto* loot = box->object().find<Corvane::Inventory::InventoryItemPercentageLootGenerator>();
        // Boxes without a table, or that don't generate their loot, have nothing to check.
        if (!loot || !loot->GeneratorSettings || !box->GenerateLoot) continue;
        for (const ItemSettings& thing : loot->GeneratorSettings->LootItems)
          EXPECT_FALSE(thing.DatabaseItem->Is(ItemName::Resources_Wood) ||
                       thing.DatabaseItem->Is(ItemName::Resources_Rope))
              << box->object().name() << " in " << textOf(step.place);
      }
    }
  }
}

// Whoever has a name and a table of his own leaves what the story is made of, and always the piece that counts.
TEST_F(LadderTest, ANamedEnemyAlwaysLeavesAPieceForTheNextWeaponOrSuit) {
  beginWith();
  for (const auto* table : loadAssets<LootGeneratorSettings>("loot/named")) {
    // Each of these tables has to bear the name of a chapter, by which it is matched here.
    const auto chapter = std::ranges::find(chapters(), table->name(), &Chapter::name);
    ASSERT_NE(chapter, chapters().end()) << table->name();
    ASSERT_FALSE(table->LootGroups.empty()) << chapter->name;
    for (const ItemSettings& piece : table->LootItems) {
      // Only the first loot group has to hold pieces for what the chapter makes. Things in the
      // other groups are free.
      if (piece.LootGroupID != table->LootGroups.front().LootGroupID) continue;
      EXPECT_TRUE(isNeededIn(*chapter, *piece.DatabaseItem)) << piece.DatabaseItem->name() << " of " << chapter->name;
    }
  }
}

TEST_F(LadderTest, EachNamedEnemyOfTheStoryHasSuchATableAndLeavesWhatItHolds) {
  const auto tableOf = [](const Object& enemy) -> const LootGeneratorSettings* {
    // Looks below inactive objects, too, since templates are searched here without being brought
    // to life. An enemy without pockets gives null.
    const auto* pockets = enemy.findBelow<Corvane::Inventory::InventoryItemPercentageLootGenerator>(Inactive::Include);
    return pockets ? pockets->GeneratorSettings.get() : nullptr;
  };
  const auto tables = loadAssets<LootGeneratorSettings>("loot/named");
  std::set<const LootGeneratorSettings*> left;
  for (Referable* stored : storedBelow("templates/story")) {
    // Other things than objects are stored there as well, and the cast sorts them out.
    auto* root = dynamic_cast<Object*>(stored);
    if (!root) continue;
    // An enemy of tier T4 counts as named and must carry one of the named tables.
    if (const auto* enemy = root->find<EnemyCharacterController>(); enemy && enemy->EnemyTier == Tier::T4) {
      EXPECT_TRUE(std::ranges::count(tables, tableOf(*root))) << enemy->GetLocalizationNameKey();
    }
    for (const auto* fight : root->findAllBelow<WaveSpawner>(Inactive::Include)) {
      for (const WaveSpawnSettings& wave : fight->WaveSpawnSettings) {
        for (const WaveEnemySettings& entry : wave.EnemySettings) {
          const auto* table = entry.Enemy ? tableOf(*entry.Enemy) : nullptr;
          // Common enemies end here, and so does an entry without an enemy, whose null is not
          // among the tables.
          if (!std::ranges::count(tables, table)) continue;
          EXPECT_TRUE(fight->generateLoot) << fight->QuestName;
          // Only waves fill this set, so a table whose enemy stands in no wave is reported at the
          // end.
          left.insert(table);
        }
      }
    }
  }
  for (const auto* table : tables) EXPECT_TRUE(left.contains(table)) << "nobody leaves " << table->name();
}

// Up to the hunters he gathers for himself; from then on the quests pay the materials, too.
TEST_F(LadderTest, EachChapterHasThePlansAndMaterialsForWhatItMakes) {
  beginWith();
  for (const Chapter& chapter : chapters()) {
    // Begins with the chapter's gear, because a recipe may use up an older piece of it.
    std::map<ItemName, int> paid(chapter.gear.begin(), chapter.gear.end());
    std::set<int> plans;
    for (const StoryStep& step : chapter.quests) {
      for (const auto& [item, amount] : step.items) paid[item] += amount;
      for (const auto& plan : step.plans) plans.insert(plan->_ID);
    }
    for (const ItemName product : chapter.makes) {
      SCOPED_TRACE(chapter.name + ": " + textOf(product));
      const auto& recipe = recipeOf(product);
      // A blueprint that has to be found must be among the plans that the quests of this same
      // chapter give.
      EXPECT_TRUE(!recipe.isFinding || plans.contains(recipe._ID));
      // The recipe may not open later than the chapter that asks for it.
      EXPECT_LE(chapterAtLevel(recipe.accessLevel).level, chapter.level);
      for (const auto& [item, amount] : recipe.requiredItems) {
        const auto material = static_cast<ItemName>(item->ID());
        // Must be worked out before the subtraction below, which would enter a missing material
        // into the map and make contains() true.
        const bool isGear = !item->IsOf(Framework::Inventory::ItemNameCategory::Resources) && paid.contains(material);
        EXPECT_TRUE(isGear || std::ranges::count(chapter.loot->LootItems, item, &ItemSettings::DatabaseItem))
            << textOf(material);
        paid[material] -= static_cast<int>(amount);
        // With 20 paid and two products that take 12 each, 8 are left after the first and -4 after
        // the second, which fails from level 16 on. Below that he may owe the rest to his own
        // gathering.
        EXPECT_TRUE(chapter.level < 16 || paid[material] >= 0) << textOf(material);
      }
      // A finished product can be an ingredient of a later one, so the order in which the chapter
      // lists them counts.
      ++paid[product];
    }
  }
}

// Or he would have the plan and the materials, and nowhere to put them together. Screws lie in any toolbox, and stone
// is cut at home.
TEST_F(LadderTest, EachChapterHasTheMaterialsForTheDesksOfWhatItMakes) {
  using Corvane::Inventory::CraftRefusal;
  beginWith();
  game().SetLVL(50);
  const auto holds = [](const LootGeneratorSettings& table, const auto& item) {
    return std::ranges::count(table.LootItems, item, &ItemSettings::DatabaseItem) > 0;
  };
  int desks = 0;
  for (const Chapter& chapter : chapters()) {
    for (const ItemName product : chapter.makes) {
      const auto& recipe = recipeOf(product);
      const auto refusal = Corvane::Inventory::whyNotByHand(recipe);
      const bool isForArmour = refusal == CraftRefusal::NeedsArmorDesk;
      // Leaves out what is made from a found plan and what needs neither of the two kinds of desk.
      if (recipe.isFinding || (!isForArmour && refusal != CraftRefusal::NeedsWeaponDesk)) continue;
      const InventoryItemBase& thing = *ItemManager::database()->item(product);
      const std::string desk = isForArmour                             ? "Armors"
                               : thing.weaponType == WeaponType::Range ? "WeaponsShooting"
                                                                       : "WeaponsMelee";
      // The name is put together from the kind and the tier, as Furniture_WeaponsMeleeDeskTier2
      // for a blade of tier 2. If no item has that name, value() throws below.
      const auto kind =
          parseEnum<ItemName>(fmt::format("Furniture_{}DeskTier{}", desk, Corvane::Inventory::tierOf(thing)));
      for (const auto& [item, amount] : recipeOf(kind.value()).requiredItems) {
        // A desk can be built from the one before it, which no loot has to contain.
        const bool isAnEarlierDesk = item->IsOf(Framework::Inventory::ItemNameCategory::Furniture);
        EXPECT_TRUE(isAnEarlierDesk || item->Is(ItemName::Resources_StoneBlock) || holds(*chapter.loot, item) ||
                    holds(*loadAsset<LootGeneratorSettings>("loot/workshop"), item))
            << chapter.name << ": " << item->name() << " for " << textOf(*kind);
      }
      ++desks;
    }
  }
  // Shows that the loop has really looked at desks. If the refusals changed, it could skip
  // everything and pass.
  EXPECT_GT(desks, 8);
}

// He runs from each quest to the next, goes home between chapters, and never rests.
TEST_F(LadderTest, RewardsPayForAllTheRunningOfTheMainLine) {
  openMap();
  // Starts with 100 and is never topped up to it again; only the rewards below add to it.
  float energy = 100;
  SceneName at = SceneName::Home;
  // The first chapter is left out, with both its ways and its rewards.
  for (const Chapter& chapter : chapters() | std::views::drop(1)) {
    // exchange() hands over the place where he was and notes the new one, so the next way starts
    // from there. In the first turn he is at home already.
    energy -= static_cast<float>(energyBetween(std::exchange(at, SceneName::Home), SceneName::Home));
    for (const StoryStep& step : chapter.quests) {
      energy -= static_cast<float>(energyBetween(std::exchange(at, step.place), step.place));
      // Checked before the rewards of this quest are added, as he has to get there before he is
      // paid.
      EXPECT_GE(energy, 0) << step.quest;
      for (const auto& [item, amount] : step.items) energy += statOf(item, "Energy") * static_cast<float>(amount);
    }
  }
}

}  // namespace
