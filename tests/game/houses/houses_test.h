/*
 * Gives the tests of houses a common set of tools: breaking pieces, asking what can be reached on
 * foot, counting items and letting time pass. Reachability is worked out from where the survivor
 * stands at the moment, so its answers change as doors fall.
 */
#pragma once

#include "game/core/game_clock.h"
#include "game/events/houses/raid_building_object.h"
#include "game/locations/location_exit.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/world/visitor_test.h"

// The survivor at the house of others.
class HousesTest : public VisitorTest {
 protected:
  using Amounts = std::map<uint32_t, uint32_t>;

  void TearDown() override {
    VisitorTest::TearDown();
    // A test also fails through faults that were noted along the way, even if its own checks
    // passed.
    EXPECT_EQ(faults, Texts());
  }

  static void smash(BreakableRaidObject& piece) {
    while (!piece.IsBroken()) apply(piece, RequiredInstrument::IronAxe);
  }

  static bool leadsTo(Vector3 spot) {
    // A spot without ground within 0.3 counts as out of reach, and so does one to which only part
    // of a way leads.
    const auto ground = navigation().nearest(spot, 0.3f);
    NavigationPath way;
    return ground && navigation().findPath(place(), *ground, way) && way.complete();
  }

  // From one of its stands, or from the edge of its own cell.
  static bool canGetAt(const InteractionObject& thing) {
    std::vector<Vector3> spots;
    for (const InteractionPoint& stand : thing.InteractionPosition)
      spots.push_back(stand.InteractionPosition->position());
    // Things without stands are tried from the four cells around them, one unit away.
    if (spots.empty()) {
      for (const float heading : {0.f, 90.f, 180.f, 270.f})
        spots.push_back(thing.GetPosition() + Rotation::about(kUp, heading).forward());
    }
    return std::ranges::any_of(spots, leadsTo);
  }

  template <class Piece>
  static std::vector<Piece*> whole() {
    auto pieces = findEvery<Piece>();
    std::erase_if(pieces, [](const Piece* piece) { return piece->IsBroken(); });
    return pieces;
  }

  static void count(Amounts& amounts, const std::vector<Ref<InventoryItemBase>>& items) {
    // Empty slots are skipped; stacks of the same item are added up under its ID.
    for (const auto& item : items) {
      if (item) amounts[item->ID()] += item->currentStackSize;
    }
  }

  static Amounts inBoxesBelow(const Object& object) {
    Amounts amounts;
    for (const BoxTrigger* box : object.findAllBelow<BoxTrigger>()) count(amounts, box->items());
    return amounts;
  }

  void hoursPass(int hours) { run().clock.setWall(run().clock.wall() + std::chrono::hours(hours)); }

  void comeAgain() {
    // The name is taken before leaving, since the active scene changes with the first go. The
    // detour makes the scene load anew.
    const std::string scene = scenes().active().name();
    go(kBareScene);
    go(scene);
  }
};
