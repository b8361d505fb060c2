/*
 * Plays the hero with random keys and stick movements in a scene and collects whatever looks wrong
 * as lines of text in one list. A round of the fight first finishes a change of scene, returns him
 * to the right one and revives him, and only then hands out gear or enemies, acts and checks his
 * state. The frames of his play run through pass, which also watches whether he runs on the spot.
 * The first fault ends the loop, and the test expects the list to be empty. His choices come from
 * the fixture's own generator, apart from the game's dice, which the test seeds separately.
 */
#include <fmt/format.h>

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/navigation/navigation.h"
#include "game/core/interaction/interaction_object.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_settings.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/long_run.h"

namespace {

constexpr double kStep = 1.0 / 30;
constexpr double kSecondsUntilStuck = 8;
// Compared with the length of the scene's list of enemies, in which dead and null entries count
// too.
constexpr std::size_t kCompany = 4;
constexpr float kArmsLength = 1.5f, kEarshot = 30;
// Repeats weigh the draw: Space fills three of the nine slots and E two.
constexpr Key kKeys[] = {Key::Space, Key::Space, Key::Space,  Key::E,     Key::E,
                         Key::Shift, Key::R,     Key::Digit1, Key::Digit3};

// Plays with the keys and the stick, without any sense, and is sent enemies and gear when he runs out of them.
class RandomFighter : public HeroTest, public testing::WithParamInterface<SceneName> {
 protected:
  // Whatever is logged as an error counts as a fault, so trouble in code that the checks don't
  // look at also ends the fight.
  RandomFighter() {
    setLogListener([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) faults.emplace_back(line);
    });
  }
  // The listener holds this fixture, so it has to be replaced before the list that it writes to is
  // gone.
  ~RandomFighter() override { setLogListener({}); }

  // Ends after the given seconds or with the first fault, so that its consequences don't bury it.
  void fight(const std::string& location, double seconds) {
    for (const double end = time().now() + seconds; time().now() < end && faults.empty();) {
      // He may have walked out by himself. The change is finished first, so that the name compared
      // next is that of the scene he ended up in.
      if (LocationLoader::isChangingScene()) arrive();
      if (scenes().active().name() != location) go(location);
      if (hero().isDead()) comeBack();
      supply();
      act();
      check();
    }
  }

  // Rounds up to whole frames: 0.05 seconds take two steps of 1/30, and 0 takes none.
  void pass(double seconds) {
    for (; seconds > 0; seconds -= kStep) {
      run().frame(kStep);
      watchHisErrand();
    }
  }

  static bool isEnemyWithin(float reach) {
    const auto* location = LocationSettings::Instance.get();
    return location && std::ranges::any_of(location->EnemyBaseControllers, [&](const auto& enemy) {
             return enemy && !enemy->isDead() && distance(enemy->object().position(), place()) < reach;
           });
  }

  // Those on another floor or behind a locked door are no company.
  static bool hasCompany() {
    // Needs the settings of a scene; supply has returned before this if there are none.
    const auto& enemies = LocationSettings::Instance->EnemyBaseControllers;
    // The search for a way comes last, after the cheaper tests, and a way that ends short of the
    // enemy doesn't count.
    const auto canCome = [](const auto& enemy) {
      NavigationPath way;
      return enemy && !enemy->isDead() && distance(enemy->object().position(), place()) < kEarshot &&
             navigation().findPath(place(), enemy->object().position(), way) && way.complete();
    };
    return enemies.size() >= kCompany && std::ranges::any_of(enemies, canCome);
  }

  // An enemy as broad as the passage keeps him where he is.
  static bool isBarred() { return isEnemyWithin(kArmsLength); }

  // Where he walks by himself, he gets on.
  void watchHisErrand() {
    // Moving without the stick means that something else leads him, such as his automatic mode or
    // a walk to a thing.
    const bool isOnErrand = legs().State == State::Moving && legs().movementVector() == Vector3{} && !isBarred();
    // The count starts again when he is more than 0.5 from the spot last noted, so trembling in
    // place doesn't pass for progress.
    if (!isOnErrand || distance(place(), gotTo) > 0.5f) {
      gotTo = place();
      secondsOnTheSpot = 0;
    } else if ((secondsOnTheSpot += time().delta()) > kSecondsUntilStuck && faults.empty()) {
      faults.push_back(fmt::format("he runs on the spot at {} {}, {}", gotTo.x, gotTo.z, whatHeDoes()));
    }
  }

  void act() {
    const bool walks = chance.happens(0.4f);
    input().setAxis("Horizontal", walks ? chance.between(-1, 1) : 0);
    input().setAxis("Vertical", walks ? chance.between(-1, 1) : 0);
    // With a menu open, Escape is forced in 70% of the draws. In the rest he presses the other
    // keys against the open menu.
    const Key key = MenuExit::isAnyOpen() && chance.happens(0.7f) ? Key::Escape : kKeys[chance.index(std::size(kKeys))];
    input().pressKey(key);
    // Half of the presses last a single frame, the others up to two seconds, so both taps and
    // holds occur.
    pass(chance.happens(0.5f) ? kStep : chance.between(0, 2));
    input().releaseKey(key);
    // The pause in automatic mode can outlast kSecondsUntilStuck, so one pause may be enough to
    // catch him running on the spot.
    pass(hero().AutoFlag ? chance.between(0, 12) : chance.between(0, 1));
    if (chance.happens(0.02f)) hero().ApplyForce({chance.between(-1, 1), 0, chance.between(-1, 1)}, 400);
    if (chance.happens(0.05f)) expectHimFree();
  }

  // Whatever he was in the middle of, the stick gets him going again, unless a note that he has found lies open or a
  // scene plays.
  void expectHimFree() {
    // The stick stays pushed after this returns, until the next act sets both axes anew.
    input().setAxis("Horizontal", 1);
    const auto isFree = [] {
      return legs().State == State::Moving || hero().isDead() || time().scale() < 1 ||
             LocationLoader::isChangingScene() || MenuExit::isAnyOpen() || CutSceneManager::isShowing();
    };
    // Stops at the first frame in which he is free, or after about 240 frames.
    for (double waited = 0; waited < kSecondsUntilStuck && !isFree(); waited += kStep) pass(kStep);
    if (!isFree()) faults.push_back("he is stuck " + whatHeDoes());
  }

  static std::string whatHeDoes() {
    const InteractionObject* thing = hero().interactionObject;
    return fmt::format("{} in the pose {}, last at {}, time scale {}", textOf(legs().State),
                       hero().animator->state()->pose(), thing ? thing->object().name() : "nothing", time().scale());
  }

  void comeBack() {
    ++deaths;
    // Whoever was talking to him is heard out first, also the note that he still reached for: the game nearly stands
    // still behind a talk.
    for (int tries = 0; tries < 5; ++tries) {
      MenuExit::closeTopmost();
      pass(1);
    }
    // Both ways back are tried: one goes through an arrival in a scene, the other is polled for up
    // to 30 seconds until he lives.
    if (chance.happens(0.5f)) {
      Status::Instance->ResurrectPlayer();
      arrive();
    } else {
      GameManager::Instance->SetReanimator(1);
      Status::Instance->ReanimateStart();
      if (!happensWithin(30, [] { return !hero().isDead(); }))
        faults.push_back("the drone leaves him dead, " + whatHeDoes());
    }
  }

  // Gear is drawn on every call, but only weapons, clothes and healing items are given. An enemy
  // follows in 15% of the calls in which he has no company.
  void supply() {
    if (!LocationSettings::Instance) return;
    const auto& items = ItemManager::database()->items;
    const Item* kind = items[chance.index(items.size())];
    using enum ItemNameCategory;
    if (kind && (kind->IsOf(Weapons) || kind->IsOf(Clothes) || kind->IsOf(Heal))) {
      // The bag is emptied when fewer than two slots are free, so a full one doesn't stand in the
      // way of the new item.
      if (Inventory::GetCountEmptySlotsInventory() < 2) Inventory::RemoveAllItemsInventory(false);
      Item& item = give(static_cast<ItemName>(kind->ID()));
      item.SetDurability(chance.below(0, item.MaxDurability()));
      // A fifth of the items go to a random place on the skillbar, the rest are used at once.
      if (chance.happens(0.2f)) {
        Inventory::SetCurrentSkillbarItem(&item, chance.below(0, 3));
      } else {
        item.Use();
      }
    }

    if (hasCompany() || !chance.happens(0.15f)) return;
    constexpr const char* kEnemies[] = {"Walker",  "Runner", "Bloater", "Spitter",      "Giant",
                                        "Butcher", "Wolf",   "Raider",  "RaiderGunman", "Deer"};
    // The point lies up to 8 away along both axes. If no walkable ground is within 2 of it, no
    // enemy comes this time.
    const auto ground = navigation().nearest(place() + Vector3{chance.between(-8, 8), 0, chance.between(-8, 8)}, 2);
    if (ground)
      instantiate(*loadTemplate(std::string("Enemies/") + kEnemies[chance.index(std::size(kEnemies))]), *ground, {});
  }

  void check() {
    // His health is kept in three places. The hero holds it cut to a whole number, so 57.8 must
    // show as 57 there and as exactly 57.8 in the stat.
    const float saved = GameManager::Instance->HP();
    if (hero().Health != towardZero(saved) || statHP.value() != saved)
      faults.push_back(fmt::format("his health is {}, {} and {}", hero().Health, saved, statHP.value()));
    if (hero().HuntingEnemiesCount < 0) faults.push_back("fewer than none hunt him");
    // During an arrival or a change of scene his position means nothing yet, so the ground is
    // checked only outside of them.
    if (LocationSettings::Instance && !LocationLoader::isChangingScene() && !Hero::IsArriving &&
        !navigation().nearest(place(), 1))
      faults.push_back(fmt::format("he is off the ground at {} {}", place().x, place().z));
  }

  Random chance{seedOr(7)};
  std::vector<std::string> faults;
  int deaths = 0;
  Vector3 gotTo;
  double secondsOnTheSpot = 0;
};

TEST_P(RandomFighter, FightsWithoutAFault) {
  dice() = Random(seedOr(1));
  beginWith();
  const std::string& location = GameManager::Scenes().at(GetParam());
  // Scenes without fight settings, or without a file in the source, are skipped and not failed.
  if (!GlobalSettingsLocations::settingOf(GetParam()) || !scenes().source()->has(location))
    GTEST_SKIP() << "nobody fights there";

  int blows = 0;
  hero().OnDamageDealtActual.add([&](auto...) { ++blows; });
  fight(location, shortOrLong(6, 3600));
  EXPECT_EQ(faults, std::vector<std::string>());
  // Six seconds may pass without a blow, so only the long run demands one.
  if (shortOrLong(false, true)) {
    EXPECT_GT(blows, 0);
    fmt::print("{}: {} blows and {} deaths\n", location, blows, deaths);
  }
}

// Runs when the tests are registered, before any fixture exists, so it may use only what needs no
// running game.
std::vector<SceneName> places() {
  std::vector<SceneName> all;
  for (const auto& [scene, file] : GameManager::Scenes()) all.push_back(scene);
  return all;
}

// A test for each, so that they are dealt out to all cores, and the one that fails says where.
INSTANTIATE_TEST_SUITE_P(Places, RandomFighter, testing::ValuesIn(places()), [](const auto& place) {
  // GoogleTest accepts only letters, digits and underscores in these names.
  std::string name(textOf(place.param));
  std::ranges::replace_if(
      name, [](char letter) { return !std::isalnum(static_cast<unsigned char>(letter)); }, '_');
  return name;
});

}  // namespace
