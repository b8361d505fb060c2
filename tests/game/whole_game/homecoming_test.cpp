/*
 * Plays random stays at a home and checks that building never cuts the hero off from what he could
 * reach. A stay builds houses and fences, records which things can be reached from the gate,
 * leaves in one of several ways, returns, and compares the record with what can be reached from
 * where he now stands. The record has to be taken before he leaves, since the scene and its
 * objects may be loaded anew on the way. The first fault ends the run, and its story is shown.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/ways_at_home.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/scene_files.h"
#include "game/core/windows/ui_window.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/story_objects.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/mechanisms/transport_trigger.h"
#include "game/world/mechanisms/transport_ui.h"
#include "quest_runtime/library.h"
#include "quest_runtime/messages.h"
#include "tests/game/whole_game/whole_game.h"
#include "tests/long_run.h"

namespace {

using Corvane::Inventory::TransportTrigger;
using Corvane::Inventory::TransportUI;

constexpr double kWhile = 2, kSecondsOnHisWayToPrison = 12;

// They build where they like, over the spots where they arrive as well, leave by every road and come back: to the gate,
// to all that was in their reach before, and to whoever waits for them.
class HomecomingTest : public WholeGame {
 protected:
  HomecomingTest() : WholeGame(20) {
    for (const auto& built : {Stored::kBridgeRepaired, Stored::kPierRepaired, Stored::kBoatRepaired,
                              Stored::kATVRepaired, Stored::kWatermillRepaired})
      built.set(1);
  }

  // Having the right scene is not enough: he must also have arrived, and the BuildingAssistant
  // that the building steps use must be there.
  bool isHome() const { return isInPlace() && scenes().active().name() == home && BuildingAssistant::Instance; }

  void arriveAtHome() {
    // getThere gives up after a while without a word, so callers ask isHome again afterwards.
    getThere();
    pass(kWhile);
    findWayOut();
  }

  void goHome() {
    // None stands in the list twice, so he comes on foot half of the time and with each vehicle a
    // quarter of it.
    const Transport vehicle =
        chance.pick(std::vector{Transport::None, Transport::None, Transport::Boat, Transport::ATV});
    findWayOut();
    // After a fault nothing more is done, so the game stays as it was when the fault was found.
    if (!faults.empty()) return;
    note("comes home with " + textOf(vehicle));
    GameManager::Instance->SaveTravelTransport(vehicle, vehicle == Transport::Boat ? "Boat" : "ATV");
    go(home);
    arriveAtHome();
  }

  // Where he stands after any arrival.
  static std::vector<Vector3> landings() {
    const LocationSettings& place = *LocationSettings::Instance;
    std::vector<Vector3> spots;
    if (place.PlayerSpawnPosition) spots.push_back(place.PlayerSpawnPosition->position());
    for (const TransportSettigns& vehicle : place.TransportTypes) {
      for (const auto& way : vehicle.levelTransportSettigns) {
        if (way.ArriveEndPosition) spots.push_back(way.ArriveEndPosition->position());
      }
    }
    return spots;
  }

  void buildHome() {
    if (!isHome()) return;
    // He steps aside.
    if (const auto aside = navigation().nearest({chance.between(-20, 20), 0, chance.between(-20, 20)}, 5))
      hero().navAgent->warp(*aside);
    pass(kWhile);
    for (int houses = chance.whole(1, 3); houses > 0; --houses) {
      throwAwayRubbish();
      Cell corner = somewhereToBuild();
      // Half of the houses aim at a landing. The corner moves back by 0 to 2 cells each way and
      // the house reaches 0 to 3 cells beyond it: for a landing at 10, corner 8 with an extent of
      // 3 covers 8 to 11, while an extent of 0 covers only 8 and misses it.
      if (chance.happens(0.5f)) {
        corner = BuildingAssistant::Instance->addressOf(chance.pick(landings()));
        corner.mapI -= chance.whole(0, 2);
        corner.mapJ -= chance.whole(0, 2);
      }
      buildHouse(corner);
    }
    if (chance.happens(0.4f)) buildFence();
    pass(kWhile);
  }

  // Somebody of the story, or something that it has left for him.
  void haveSomebodyWait() {
    std::vector<std::string> steps;
    for (const StoryGate* gate : findEvery<StoryGate>(Inactive::Include))
      steps.insert(steps.end(), gate->during.begin(), gate->during.end());
    const std::string step = chance.pick(steps);
    // A step reads "quest/node". Without a slash, find gives npos and min cuts it down to the
    // length, so the whole text becomes the id and the check below returns.
    const std::size_t slash = std::min(step.find('/'), step.size());
    const std::string id = step.substr(0, slash);
    const QuestRuntime::Quest* plan = QuestRuntime::findQuest(id);
    if (!plan || slash == step.size()) return;
    note("is at " + step);
    // A quest that he already has is used again rather than added a second time.
    QuestRuntime::Quest& quest = journal().quest(id) ? *journal().quest(id) : *journal().add(plan);
    quest.setState(QuestRuntime::QuestState::Active, QuestRuntime::Inform::No);
    if (auto* node = quest.node(step.substr(slash + 1))) node->setState(QuestRuntime::NodeState::Active);
  }

  struct Thing {
    bool isHisOwn, isInReach;
  };
  using Things = std::map<std::string, Thing>;

  // Trees and rocks may end behind his fences.
  static Things lookRoundFrom(Vector3 spot) {
    // Held for as long as the search runs; it must not end before the last call of placeToUse.
    const OpenedDoors doors;
    Things things;
    for (const Ref<InteractionObject>& thing : LocationSettings::Instance->Interactables) {
      if (!thing || !thing->canInteract || thing->needsInstrument() || thing->GetResourceController()) continue;
      const Vector3 at = thing->object().position();
      // Name and rounded place serve as the key, such as "Box at 3 -7", because the objects
      // themselves may be replaced when the scene loads again. Two of one name on the same rounded
      // spot share an entry, and the later one stays.
      things[fmt::format("{} at {:.0f} {:.0f}", thing->object().name(), at.x, at.z)] = {
          thing->object().findAbove<BuildingItemController>() != nullptr,
          placeToUse(*thing, spot, hero().navAgent->areas).has_value()};
    }
    return things;
  }

  void lookForFaults(const Things& before) {
    if (!isHome() || !faults.empty()) return;
    const auto where = [] { return fmt::format(" from {:.1f} {:.1f} {:.1f}", place().x, place().y, place().z); };
    // A missing gate is replaced by a point far outside, so that it is reported as out of reach
    // and not passed over.
    if (!canWalk(place(), groundAtGate().value_or(kOne * 1000))) return fault("no way leads to the gate" + where());
    for (const auto& [name, thing] : lookRoundFrom(place())) {
      const auto known = before.find(name);
      // Anything that is not his own must be in reach now, known or not. His own things count only
      // if they were in reach before: a box that he had already walled in, or one that was not on
      // the record, is no fault.
      const bool wasInReach = known != before.end() ? known->second.isInReach : !thing.isHisOwn;
      if (!thing.isInReach && (wasInReach || !thing.isHisOwn)) fault("no way leads to " + name + where());
    }
  }

  // By its own window, as it stands there.
  void driveOff(Transport vehicle) {
    // Fuel comes first, so that an empty tank does not keep him at home.
    GameManager::Instance->ChangeFuel(vehicle, 20);
    for (const TransportTrigger* trigger : findEvery<TransportTrigger>()) {
      auto* thing = trigger->object().find<InteractionObject>();
      if (trigger->transport != vehicle || !thing) continue;
      use(*thing);
      pass(1);
      auto* window = TransportUI::Instance.get();
      // If the window has not opened he stays where he is; the test notices this by the
      // BuildingAssistant that is still there, and calls goHome.
      if (!window || !Framework::General::UI::isOpen<TransportUI>()) return;
      note("sets off with " + textOf(vehicle));
      tap(window->blueprintCraftButton->object());
      return pass(kWhile);
    }
  }

  void leaveHome() {
    if (!isHome()) return;
    switch (chance.below(0, 6)) {
      case 0:
        return driveOff(Transport::ATV);
      case 1:
        return driveOff(Transport::Boat);
      case 2:
        note("is carried off");
        QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
        hero().TakeDamage(1, DamageType::Hit, false, false, 0);
        return pass(kSecondsOnHisWayToPrison);
      case 3:
        note("dies");
        statHP.set(0, true);
        // The wait may be next to nothing, so findWayOut can begin before the death has run its
        // course as well as after it.
        return pass(chance.between(0, 3));
      case 4:
        return endGame();
      default:
        note("walks out");
        if (auto* exit = findFirst<LocationExit>()) exit->ExitFromLocation();
        return pass(kWhile);
    }
  }

  // Chosen once for each player: Home in 80 of 100 cases, and each of the other two in half of the
  // remaining 20, that is 10.
  std::string home = chance.happens(0.8f) ? "Home" : chance.happens(0.5f) ? "BattlepassVillage" : "BattlepassChristmas";
};

TEST_P(HomecomingTest, HeComesToAllThatIsHisAndToWhoeverWaits) {
  goHome();
  for (int stays = numberFrom("ASHMOOR_DEEDS", shortOrLong(6, 60)); stays > 0 && faults.empty(); --stays) {
    buildHome();
    if (home == "Home" && chance.happens(0.6f) && isHome()) haveSomebodyWait();
    if (chance.happens(0.3f)) growUp(chance.whole(1, 12));
    findWayOut();
    // Something may have taken him elsewhere by now. This stay is then spent on coming home, and
    // it counts all the same.
    if (!isHome()) {
      goHome();
      continue;
    }
    // Measured from the gate and not from where he stands, which may be inside a house that he has
    // just shut; only without a gate does his own place have to do.
    const Things before = lookRoundFrom(groundAtGate().value_or(place()));
    // The Ref turns empty when this home is unloaded. If it is still filled after leaveHome he has
    // never been away, and goHome makes him arrive after all.
    const Ref<BuildingAssistant> left = BuildingAssistant::Instance.get();
    leaveHome();
    arriveAtHome();
    if (left || !isHome() || chance.happens(0.3f)) goHome();
    lookForFaults(before);
  }
  EXPECT_TRUE(faults.empty()) << story();
}
INSTANTIATE_TEST_SUITE_P(RandomPlayers, HomecomingTest, testing::Range(0, 8));

}  // namespace
