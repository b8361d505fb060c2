/*
 * Lets a player without a plan loose in the game and keeps accounts of his items. visit uses
 * things in the scene or, while a window is open, fiddles with that, and after each step check
 * compares what is there with what is expected. Messages about gains add to the expected amounts
 * and the prices of pressed buttons are taken off. Changes that cannot be foretold go through
 * book, which counts afresh afterwards. Differences, and moments in which he cannot move, end up
 * in faults, which ends the visit and fails the test.
 */
#include "engine/platform/window.h"
#include "engine/widgets/rectangle.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_manager.h"
#include "game/npcs/exchanges/scavenger_ui.h"
#include "game/scripts/rubble.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/door_object.h"
#include "game/world/interaction/sealed_container_object.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/mechanisms/stand_trigger.h"
#include "game/world/mechanisms/transport_ui.h"
#include "tests/game/world/visitor_test.h"
#include "tests/long_run.h"

namespace {

using Corvane::Inventory::MechanismUI;
using Corvane::Inventory::RepairUI;
using Corvane::Inventory::TransportUI;
using Framework::General::UI::isOpen;

constexpr double kSecondsUntilStuck = 8;
constexpr double kSecondsOfLongRun = 3600;
constexpr const char* kButtons[] = {"fillButton",   "repairButton",  "OpenButton",    "takeAllButton", "giveAllButton",
                                    "fillUpButton", "pourOutButton", "upgradeButton", "Key1",          "Key14"};

constexpr auto kCrowbar = static_cast<uint32_t>(ItemName::Weapons_Mount);  // stays in a jammed lock

// Uses whatever there is, without any sense: he walks off in the middle of work, drags things about in every window,
// and quits at any moment. Of each kind of item there have to be as many as were found, less those that were spent.
class RandomUser : public VisitorTest {
 protected:
  using Amounts = std::map<uint32_t, int>;

  void visit(const std::string& location, double seconds) {
    go(location);
    takeStock();
    for (double left = seconds; left > 0 && faults.empty();) {
      // Steps take different lengths of time, so the clock is read before and after instead of
      // adding up what each one asked for.
      const double before = time().realNow();
      MenuExit::isAnyOpen() ? fiddle() : useSomething();
      check();
      left -= time().realNow() - before;
      if (chance.happens(0.01f)) quitAndComeBack();
    }
    closeWindows();
    expectHimFree();
  }

  // The listener and the count have to be renewed together: a gain that is in the count already
  // would be added a second time if its message were still waiting. This has to follow each change
  // of scene and each restart.
  void takeStock() {
    settleIn();
    LocationExit::IsWork = false;
    gains = &overhear({"GetResourceID", "Unseal", "Craft"});
    expected = everything();
  }

  void quitAndComeBack() {
    deed = "quitting";
    // A copy, because takeStock overwrites expected with what it finds after the return.
    const Amounts before = expected;
    const std::string location = scenes().active().name();
    restart();
    noteErrors();
    begin(location);
    takeStock();
    // A place that was made anew holds other things, so there the fresh count stands. Otherwise
    // the amounts from before have to come out again, and check reports what saving has lost or
    // doubled.
    if (!LocationManager::Instance->isNew) expected = before;
    check();
  }

  void useSomething() {
    // The bag is emptied in just three of ten such cases, so that a full bag is met as well.
    if (Inventory::GetCountEmptySlotsInventory() < 3 && chance.happens(0.3f)) {
      book([] { Inventory::RemoveAllItemsInventory(false); });
    }
    book(takeTools);

    // Trees are many, and have little that could go wrong.
    auto things = usableThings();
    // Seven times in ten nothing but chests is left to choose from.
    if (chance.happens(0.7f))
      std::erase_if(things, [](auto& one) { return one->interactionType != InteractionType::Chest; });
    const Ref<InteractionObject> thing = things.empty() ? nullptr : chance.pick(things);
    // Time has to pass even if there is nothing to use or to reach, or visit would never use up
    // its seconds.
    pass(kStep);
    if (!thing || !stepUpTo(*thing)) return;
    deed = "using " + thing->object().name();
    ++uses;
    // What rubble gives is a matter of chance, and it tells nobody.
    if (thing->object().find<BuildingDestroyedController>()) {
      // Waits out the whole work inside book, so that the yield is there when the new count is
      // taken. If it came later, it would look like items out of nowhere.
      return book([&] {
        hero().Interact();
        pass(thing->InteractionTime + 1);
        hero().StopInteract();
      });
    }
    hero().Interact();
    // Often too short to finish, which is how he comes to walk off in the middle of work.
    pass(chance.between(0, 4));
    hero().StopInteract();
    if (chance.happens(0.3f) && !MenuExit::isAnyOpen()) expectHimFree();
  }

  void fiddle() {
    // 0 and 1 close the window, 2 to 6 bring something, 7 to 12 press a button, 13 to 16 drag and
    // from 17 on a tap sends an item.
    const int choice = chance.below(0, 20);
    if (choice < 2) {
      deed = "closing";
      MenuExit::closeTopmost();
    } else if (choice < 7) {
      bringSomething();
    } else if (choice < 13) {
      pressSomething();
    } else {
      moveSomething(choice < 17);
    }
    pass(0.2);
  }

  // What the open window asks for, or something that it may not expect.
  void bringSomething() {
    using enum ItemName;
    // A copy, so that the odd item added below does not get into the blueprint itself.
    Inventory::Rows wanted;
    if (isOpen<MechanismUI>()) wanted = MechanismUI::Instance->mechanismBlueprint->requiredItems;
    if (isOpen<RepairUI>()) wanted = RepairUI::Instance->currentBlueprint->requiredItems;
    const ItemName odd =
        chance.pick(std::vector{Resources_GasCanister, Food_WaterBottle, Trash_EmptyBottle, Weapons_Pistol,
                                Weapons_HuntingRifle, Clothes_GasMask, CardAccess_Green, Resources_Wood});
    wanted.push_back({ItemManager::database()->item(odd), 1});
    book([&] {
      for (const auto& [kind, amount] : wanted) {
        // Leaving out four in ten at random means that the window often gets an incomplete set.
        if (chance.happens(0.6f) && Inventory::CanAddItem({kind, amount}))
          carry(static_cast<ItemName>(kind->ID()), amount);
      }
    });
  }

  void pressSomething() {
    Texts shown;
    std::ranges::copy_if(kButtons, std::back_inserter(shown), shownButton);
    if (shown.empty()) return;
    const std::string button = deed = chance.pick(shown);
    // The price is read before the press, while the window still shows the blueprint that is being
    // paid for.
    Inventory::Rows price;
    if (button == "repairButton") {
      price = (isOpen<RepairUI>() ? RepairUI::Instance->currentBlueprint : MechanismUI::Instance->mechanismBlueprint)
                  ->requiredItems;
    }
    if (button == "OpenButton") price = {{ItemManager::database()->item(ItemName::CardAccess_Green), 1}};
    // What a tank makes of fuel has a test of its own.
    if (button == "fillUpButton" || button == "pourOutButton") return book([&] { press(button); });
    if (!press(button)) return;
    // Parts put in with fillButton have no price here. They still count as present, and are spent
    // when the repair succeeds.
    for (const auto& [kind, amount] : price) expected[kind->ID()] -= static_cast<int>(amount);
    payments += !price.empty();
  }

  void moveSomething(bool drags) {
    auto slots = findEvery<ItemCollectionSlot>();
    std::erase_if(slots, [](const auto* slot) { return !slot->isRunning(); });
    auto filled = slots;
    std::erase_if(filled, [](auto* slot) { return !slot->item(); });
    WindowBesideBag* window = WindowBesideBag::Deciding(&WindowBesideBag::Turns::tap);
    if (filled.empty() || !window) return;
    auto* from = chance.pick(filled);
    auto* to = chance.pick(slots);
    deed = fmt::format("{} {} from {} to {}", drags ? "dragging" : "sending", from->item()->name(),
                       from->object().name(), to->object().name());
    if (!drags) return void(window->SendTapped(*from->item()));

    const Vector2 start = rectangleOf(from->object())->worldArea().centre();
    const Vector2 end = rectangleOf(to->object())->worldArea().centre();
    // Matters to a drag alone, as a tap has no target and has been dealt with above.
    if (from == to) return;
    input().moveMouse(start);
    frame();
    input().pressMouse(MouseButton::Left);
    // The pointer stops at the start, halfway and at the end, with a frame each, so that the game
    // sees a held button move before it is released over the target.
    for (const float part : {0.0f, 0.5f, 1.0f}) {
      input().moveMouse(lerp(start, end, part));
      frame();
    }
    input().releaseMouse(MouseButton::Left);
  }

  // Holds the stick to one side and gives him 8 seconds to start moving. An open window is a good
  // reason to stand still and counts as free. The axis goes back to 0 either way, or he would walk
  // on through the next steps.
  void expectHimFree() {
    input().setAxis("Horizontal", 1);
    const auto isFree = [] { return legs().State == State::Moving || MenuExit::isAnyOpen(); };
    for (double waited = 0; waited < kSecondsUntilStuck && !isFree(); waited += kStep) pass(kStep);
    if (!isFree()) faults.push_back("he is stuck after " + deed);
    input().setAxis("Horizontal", 0);
  }

  // His, and the place's. Tools wear out, and are left aside.
  static Amounts everything() {
    Amounts amounts;
    const auto count = [&](const auto& items) {
      for (const auto& item : items) {
        if (item) amounts[item->ID()] += static_cast<int>(item->currentStackSize);
      }
    };
    count(Inventory::GetItemInventory());
    count(Inventory::GetAllCurrentEquippableItemsInventory());
    for (const auto* box : findEvery<BoxTrigger>()) count(box->items());
    for (const auto* stand : findEvery<Corvane::Inventory::StandTrigger>()) count(stand->items());
    // Lines and crafting layouts can hold things while they are inactive, and leaving those out
    // would look like a loss.
    for (const auto* line : findEvery<Corvane::Inventory::ScavengerLine>(Inactive::Include)) {
      if (line->itemsCollection) count(line->itemsCollection->AllItems());
    }
    for (const auto* holder : findEvery<CraftingLayoutTrigger>(Inactive::Include)) {
      for (const auto& part : {holder->craftingItemsCollection, holder->craftingRewardItemsCollection}) {
        if (part) count(part->AllItems());
      }
    }
    for (const ItemName tool : kTools) amounts.erase(static_cast<uint32_t>(tool));
    amounts.erase(kCrowbar);
    return amounts;
  }

  // A change that the test makes itself.
  void book(const std::function<void()>& change) {
    // Settles the accounts first, since the new count below would otherwise hide a fault from
    // before the change.
    check();
    change();
    expected = everything();
  }

  void check() {
    Amounts there = everything();
    // Empties the list while taking it, so that each gain is added once.
    for (const std::string& gain : std::exchange(*gains, {})) {
      const QuestRuntime::Message message = QuestRuntime::composite(gain);
      // What a bench makes of the things that he has left in it has a test of its own.
      if (message.text == "Unseal" || message.text == "Craft") {
        // The count was taken after all of these messages, so the remaining ones need not be added
        // either.
        expected = there;
        break;
      }
      expected[static_cast<uint32_t>(std::stoi(message.parameter))] += *message.number();
    }
    expected.erase(kCrowbar);
    // Gives kinds that nobody expected an amount of 0, so that items out of nowhere are reported
    // too. For a kind that has vanished, there[kind] gives 0 in the loop below.
    for (const auto& [kind, amount] : there) expected.try_emplace(kind, 0);
    for (const auto& [kind, amount] : expected) {
      if (there[kind] == amount) continue;
      faults.push_back(
          fmt::format("{} {} in place of {} after {}", there[kind], textOf(static_cast<ItemName>(kind)), amount, deed));
    }
    // Goes on from what is really there, so one difference is not reported again at each later
    // check.
    expected = there;
  }

  Random chance{seedOr(15)};
  Amounts expected;
  Texts* gains = nullptr;
  std::string deed;
  int uses = 0;
  int payments = 0;
};

TEST_F(RandomUser, LosesNoItemAndStopsNowhere) {
  dice() = Random(seedOr(1));
  beginWith();
  setWindowSize({1920, 1080});
  // Most of what holds things stands at home, so he comes back there again and again.
  const Texts places = shortOrLong(Texts{"Military_bunker"}, locations());
  for (const std::string& location : places) {
    for (const std::string& stop : {std::string("Home"), location}) {
      // Each place comes with a stop at home, hence the half: with 30 places a long run spends 60
      // seconds at every stop.
      visit(stop, shortOrLong(40.0, kSecondsOfLongRun / 2 / static_cast<double>(places.size())));
      ASSERT_EQ(faults, Texts()) << stop;
    }
  }
  // A run in which he reached nothing would find no faults and prove nothing.
  EXPECT_GT(uses, 0);
  if (shortOrLong(false, true)) fmt::print("{} places, {} things used, {} paid for\n", places.size(), uses, payments);
}

}  // namespace
