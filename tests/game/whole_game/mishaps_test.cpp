/*
 * Strikes the hero down and kills him at random moments, and checks that his belongings are
 * neither lost nor doubled and that a dropped bag can be reached. Each round travels somewhere,
 * fills his bag, and then has him either captured or killed; after that he may grow up, win his
 * things back or fetch his bag. The game may also end in the middle of it. The inherited audit is
 * called after these events, and rounds go on until enough captures and deaths have really taken
 * place or a fault is found.
 */
#include <fmt/format.h>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/hero/captivity.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/windows/ui_window.h"
#include "game/events/houses/prison_player_loot_box.h"
#include "game/events/houses/raid_house.h"
#include "game/events/theft/loot_collection.h"
#include "game/events/theft/taken_belongings.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_exit.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scripts/passages.h"
#include "quest_runtime/library.h"
#include "quest_runtime/messages.h"
#include "tests/game/whole_game/whole_game.h"
#include "tests/long_run.h"

namespace {

// Who takes him where, and the step of the story at which he can win his things back there.
struct Captors {
  // The last three are empty rather than null where they do not apply, since winThingsBack reads
  // the first character of list to tell whether there is one.
  const char *message, *scene, *list = "", *quest = "", *step = "";
};
constexpr Captors kCaptors[] = {
    {"OptionalCaptiveActivated", "Prison"},
    {"CN2_CaptiveActivated", "Nameless_cave", "CN2_NamelessCaveCollection", "Main_Consequences", "Loot"},
    {"BH_CaptiveActivated", "Hospital", "BH_HospitalCollection", "Main_BadHead", "Load_LootCollection"}};

constexpr double kSecondsToBeCarried = 12, kSecondsToBeCertain = 2;
constexpr float kArmsLength = 1.4f;

// Whatever can befall a survivor does: he is struck down wherever he goes, and again before he has his things back; he
// dies at moorings, below other places and in captivity; and the game ends in between.
class MishapsTest : public WholeGame {
 protected:
  MishapsTest() : WholeGame(20) {
    for (const auto& built : {Stored::kBridgeRepaired, Stored::kBoatRepaired, Stored::kATVRepaired}) built.set(1);
  }

  void goSomewhere() {
    const Transport vehicle =
        chance.pick(std::vector{Transport::None, Transport::None, Transport::Boat, Transport::ATV});
    findWayOut();
    note("travels with " + textOf(vehicle));
    GameManager::Instance->SaveTravelTransport(vehicle, vehicle == Transport::Boat ? "Boat" : "ATV");
    // Three times in ten only lands with a way below are drawn; among all places goBelow would
    // often find none.
    visit(chance.pick(chance.happens(0.3f) ? landsWithCaves() : allPlaces()));
    if (chance.happens(0.3f)) return;  // as he comes in
    getThere();
    if (!isInPlace() || chance.happens(0.3f)) return;  // on arrival, or at his mooring
    if (chance.happens(0.5f)) goBelow();
    pass(kSecondsToBeCertain);  // a gate may only fall shut now
    if (!isInPlace()) return;
    // He is not put on the random spot itself but at the last corner of the path that leads
    // towards it from where he stands. So he ends only where he could have walked, even if the
    // spot lies behind a wall.
    const auto spot = navigation().nearest({chance.between(-40, 40), 0, chance.between(-40, 40)}, 5);
    NavigationPath way;
    if (spot && hero().navAgent->isRunning() && navigation().findPath(place(), *spot, way) && !way.corners.empty())
      hero().navAgent->warp(way.corners.back());
  }

  static std::vector<std::string> landsWithCaves() {
    return {"LevelJungleEasy", "LevelJungleMedium", "LevelRocksEasy"};
  }

  static LocationExit* wayTo(const std::string& scene) {
    const auto exits = findEvery<LocationExit>();
    // The exits are compared by the scene that they lead to, and null means that no exit here
    // leads there.
    const auto found = std::ranges::find(exits, scene, &LocationExit::SceneNameTo);
    return found == exits.end() ? nullptr : *found;
  }

  // Into a cave or a cellar, which has no way in but through the land above.
  void goBelow() {
    const std::string above = scenes().active().name();
    std::vector<LocationExit*> ways;
    for (LocationExit* exit : findEvery<LocationExit>()) {
      if (exit->GotoSubScene) ways.push_back(exit);
    }
    LocationExit* way = chance.pick(ways);
    if (!way || hero().isDead()) return;  // or unconscious
    // Remembered before he goes in, because fetchBag needs it if he dies down there: it must first
    // visit the land above and then take this way.
    landAbove[way->SceneNameTo] = above;
    goThrough(*way);
  }

  void goThrough(LocationExit& way) {
    note("goes to " + way.SceneNameTo);
    way.ExitFromLocation();
    arrive();
    getThere();
  }

  void packHisBag() {
    receive(ItemName::Trash_Mug, chance.whole(1, 4));
    for (int things = chance.whole(0, 6); things > 0; --things)
      receive(chance.pick(std::vector{ItemName::Weapons_Bat, ItemName::Food_Bananas, ItemName::Resources_Rope,
                                      ItemName::Resources_GoldBar, ItemName::Trash_Doll}),
              1);
  }

  // The game may end at any moment of it.
  void letFateTakeItsCourse() {
    for (int moments = chance.whole(0, 6); moments > 0; --moments) {
      chance.happens(0.5f) ? doSomething() : pass(chance.between(0, 1));
      if (chance.happens(0.1f)) return endGame();
    }
  }

  bool isStruckDown(const Captors& captors) {
    getThere();
    if (!isInPlace()) return false;
    note(std::string("is struck down: ") + captors.message);
    QuestRuntime::send(nullptr, captors.message);
    hero().TakeDamage(1, DamageType::Hit, false, false, 0);
    // The mark of a journey into captivity is missing if the blow had no such effect. The capture
    // then does not count, and the test goes on to another round.
    if (!Captivity::kOnTheWayTo.exists()) return false;  // during a cutscene
    ++captures;
    letFateTakeItsCourse();
    // The journey may already be over after the random deeds, and then this does not wait at all.
    // Otherwise it looks every 0.3 seconds, for 12 seconds at most.
    for (double waited = 0; waited < kSecondsToBeCarried && Captivity::kOnTheWayTo.exists(); waited += 0.3) pass(0.3);
    if (Captivity::kOnTheWayTo.exists()) fault(std::string("he never came to ") + captors.scene);
    audit();
    return true;
  }

  void die() {
    if (!Hero::Instance || hero().isDead()) return;
    note("dies");
    statHP.set(0, true);
    // A moment has to pass before the death shows in IsDying. If it does not show, it is not
    // counted, and the test will try again.
    pass(0.1);
    if (!hero().IsDying) return;  // between two places, or on his vehicle
    ++deaths;
    letFateTakeItsCourse();
    findWayOut();
    audit();
  }

  // He finds what he has dropped, and gets to it on foot.
  void fetchBag() {
    std::string scene;
    // The scene is read from the active quest that leads to the bag. Without such a quest there is
    // nothing to fetch, and that is no fault.
    for (const QuestRuntime::Quest* quest : journal().quests()) {
      if (HeroLootManager::leadsToBag(quest->id) && quest->state() == QuestRuntime::QuestState::Active)
        scene = quest->tag("{[sceneName]}");
    }
    if (scene.empty()) return;
    // A scene that he has entered from above is reached the same way again: visit the land, then
    // go through the exit that leads down. Others are visited directly.
    if (const auto above = landAbove.find(scene); above != landAbove.end()) {
      visit(above->second);
      getThere();
      if (!isInPlace() || scenes().active().name() != above->second) return;
      LocationExit* way = wayTo(scene);
      if (!way) return fault("his bag lies in " + scene + ", and no way leads there from " + above->second);
      goThrough(*way);
    } else {
      visit(scene);
    }
    // Being somewhere else by now is no fault of the bag, so the search ends quietly.
    if (!faults.empty() || scenes().active().name() != scene) return;
    getThere();
    pass(kSecondsToBeCertain);
    const auto bags = findEvery<DroppedBag>();
    if (bags.empty()) return fault("his bag is not in " + scene);
    // Copied into Refs because time passes while he takes a bag, and the others may be gone after
    // it; a plain pointer would not show that.
    for (const Ref<DroppedBag>& bag : std::vector<Ref<DroppedBag>>(bags.begin(), bags.end())) {
      if (!bag) return;  // he has died over the last one
      const Vector3 spot = bag->object().position();
      if (!canWalkTo(spot)) return fault(fmt::format("his bag in {} is out of reach at {} {}", scene, spot.x, spot.z));
      take(bag->object());
    }
  }

  // Also by stairs. Into houses he has to break.
  static bool canWalkTo(Vector3 spot) {
    // Besides his own place, each spot where stairs set him down is a start, since the navigation
    // alone does not join what lies on either side of them.
    std::vector<Vector3> starts{place()};
    for (const auto* stairs : findEvery<ShiftHeroPosition>()) starts.push_back(stairs->appearPosition->position());
    // The result of findPath is passed over; what counts is where the path ends. A path that stops
    // 1 metre short of the bag will do, within 1.4, and one that stops 2 metres short will not.
    return RaidHouse::Instance || std::ranges::any_of(starts, [&](Vector3 start) {
             NavigationPath way;
             navigation().findPath(start, navigation().nearest(spot, kArmsLength).value_or(spot), way);
             return !way.corners.empty() && distance(way.corners.back(), spot) < kArmsLength;
           });
  }

  void take(Object& box) {
    note("takes all from " + box.name());
    box.find<ContainerObject>()->markAsSearched();
    box.find<TriggerBase>()->UseFromHere();
    pass(0.3);
    // The window may not have opened. Then nothing is taken here, and findWayOut still clears
    // whatever stands open.
    if (Framework::General::UI::isOpen<Framework::Inventory::BoxUI>()) Framework::Inventory::BoxUI::Instance->TakeAll();
    pass(0.3);
    findWayOut();
  }

  void winThingsBack(const Captors& captors) {
    if (scenes().active().name() != captors.scene) return;
    findWayOut();
    // Where there is a chest he breaks it first, and takes the things from the object inside. The
    // loop has no limit of its own: it relies on the blows breaking the chest in the end.
    if (auto* chest = findFirst<PrisonPlayerLootBox>()) {
      int wear = 1;
      while (!chest->IsBroken()) chest->ApplyInteraction(RequiredInstrument::IronAxe, wear);
      pass(0.3);
      take(chest->_lootInteractionObject->object());
    } else if (*captors.list && !LootCollection::Load(captors.list).stolenItems.empty()) {
      // Removed and added anew, so that the step starts from the beginning even if an earlier
      // capture has already gone through this quest.
      journal().remove(captors.quest);
      QuestRuntime::Quest& quest = *journal().add(QuestRuntime::findQuest(captors.quest));
      quest.setState(QuestRuntime::QuestState::Active, QuestRuntime::Inform::No);
      quest.node(captors.step)->setState(QuestRuntime::NodeState::Active);
      pass(kSecondsToBeCertain);
      // If the step has not brought the things into the scene as it stands, the place is visited
      // once more before their absence counts as a fault.
      if (!findFirst<TakenBelongings>()) visit(captors.scene);
      pass(kSecondsToBeCertain);
      auto* box = findFirst<TakenBelongings>();
      box ? take(box->object()) : fault(std::string("nobody has his things in ") + captors.scene);
      journal().remove(captors.quest);
    }
    audit();
    // He may have died or been moved while taking his things, so he leaves only if he is in place.
    if (auto* exit = findFirst<LocationExit>(); exit && isInPlace()) {
      exit->ExitFromLocation();
      arrive();
    }
  }

  int captures = 0, deaths = 0;
  std::map<std::string, std::string> landAbove;  // of each cave that he has been to
};

TEST_P(MishapsTest, NothingIsLostDoubledOrOutOfReach) {
  const int wanted = numberFrom("ASHMOOR_DEEDS", shortOrLong(3, 25));
  // Both numbers have to be reached. Blows and deaths that had no effect do not count, so there
  // may be many more rounds than the two numbers together.
  while (faults.empty() && (captures < wanted || deaths < wanted)) {
    goSomewhere();
    packHisBag();
    // With enough captures behind him only deaths follow. The reverse does not hold: while
    // captures are wanting, four rounds in ten still bring a death, so there may be more deaths
    // than wanted.
    if (captures < wanted && chance.happens(0.6f)) {
      const Captors& captors = kCaptors[chance.index(std::size(kCaptors))];
      // Without a capture the rest of the round, the chance of an ending included, is left out.
      if (!isStruckDown(captors)) continue;
      if (chance.happens(0.3f)) die();
      // A second blow before he has won anything back: what was taken the first time must still be
      // accounted for.
      if (chance.happens(0.3f)) isStruckDown(captors);
      if (chance.happens(0.3f)) growUp(chance.whole(1, 12));
      if (chance.happens(0.7f)) winThingsBack(captors);
    } else {
      die();
      if (chance.happens(0.3f)) growUp(chance.whole(1, 12));
      if (chance.happens(0.7f)) fetchBag();
    }
    if (chance.happens(0.2f)) endGame();
  }
  // After a fault he does not go on, so that nothing further is added to what is reported.
  if (faults.empty()) findWayOut();
  EXPECT_TRUE(faults.empty()) << story();
  fmt::print("{} captures, {} deaths\n", captures, deaths);
}
INSTANTIATE_TEST_SUITE_P(RandomPlayers, MishapsTest, testing::Range(0, 8));

}  // namespace
