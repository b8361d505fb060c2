/*
 * Tries to bring things from the bag into many windows, by each way a player has, and checks that
 * no way gets in more than the place allows and that nothing is lost or doubled. A Place says how
 * to open a window, what to carry there and how much may end up in it; a Way moves the thing with
 * real pointer input or a button. The test runs the two tables against each other over the first
 * few slots, and starts each try from a cleared bag and a cleared place.
 */
#include "engine/platform/window.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/events/radio/raider_ui.h"
#include "game/events/raider_event/raider_share_loot_ui.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/open_for_all.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/npcs/exchanges/scavenger_ui.h"
#include "game/npcs/exchanges/trader_ui_c.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/npc_ui.h"
#include "game/npcs/shops/cap_ui.h"
#include "game/quest_scenes/stone_head_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/mechanisms/card_access_ui.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/mechanisms/stand_ui.h"
#include "game/world/mechanisms/transport_ui.h"
#include "tests/game/world/world_test.h"

namespace {

using Corvane::Inventory::CapUI;
using Corvane::Inventory::CraftingWindowLayout;
using Corvane::Inventory::MechanismUI;
using Corvane::Inventory::NpcUI;
using Corvane::Inventory::RaiderShareLootUI;
using Corvane::Inventory::RaiderUI;
using Corvane::Inventory::ScavengerUI;
using Corvane::Inventory::StandUI;
using Corvane::Inventory::TraderUIC;
using Corvane::Inventory::TransportUI;
using Framework::General::UI::windowOf;
using Framework::Inventory::CardAccessUI;
using Framework::Inventory::StoneHeadUI;
using enum ItemName;

// Upper limit only: slotOf() returns null for places with fewer slots, and those tries are
// skipped.
constexpr uint32_t kSlotsTried = 6;
constexpr int kFourRings = 12001;  // what the wandering trader asks for at times

// A thing can get into a window by a drag, as a part of a stack, in exchange, by a tap or a button. Each of these ways
// has to let in as much of it as the others.
class EveryWayTest : public WorldTest {
 protected:
  // Somewhere that things can be put, how many of one kind belong there, and what lies there already.
  struct Place {
    std::string name;
    std::function<ItemCollectionBase*()> open;
    ItemName thing;
    // The second number is the total allowed in the place, counting what lies there already. A
    // stone head that wants 4 wood and holds 1 takes 3 of the 9 carried.
    uint32_t carried, most;
    // One unit of this goes into slot 0 before each try, so that slot is tried while occupied and
    // the others while empty.
    ItemName there;
  };
  // The first slot is the one in the bag, the second the one under test in the place.
  struct Way {
    std::string name;
    std::function<void(ItemCollectionSlot& thing, ItemCollectionSlot& other)> go;
  };

  // Drags and taps aim at positions on the screen, so the layout needs a known size.
  EveryWayTest() { setWindowSize({1920, 1080}); }

  static Vector2 middleOf(const ItemCollectionSlot& slot) { return rectangleOf(slot.object())->worldArea().centre(); }

  // Waits a frame after each step, so that the press, the movement and the release are seen one
  // after another. The stop at 0.4 of the way gives the drag a movement before it reaches the
  // target.
  void drag(const ItemCollectionSlot& from, const ItemCollectionSlot& to, MouseButton button) {
    const Vector2 start = middleOf(from), end = middleOf(to);
    input().moveMouse(start);
    frame();
    input().pressMouse(button);
    frame();
    for (const float part : {0.4f, 1.0f}) {
      input().moveMouse(lerp(start, end, part));
      frame();
    }
    input().releaseMouse(button);
    advance(0.1);
  }

  // As many as he is offered.
  void dragPart(const ItemCollectionSlot& from, const ItemCollectionSlot& to) {
    // The right button may bring up the question of how many. If it doesn't appear, the drag is
    // already over and there is nothing to confirm.
    drag(from, to, MouseButton::Right);
    auto& question = *Inventory::instance->unstackDialog;
    if (!question.window().isVisible()) return;
    // Thirty taps are more than the largest stack carried here, which is 9, so the dialog ends at
    // the highest amount it offers.
    for (int more = 0; more < 30; ++more) question.plusButton->tap();
    question.yesButton->tap();
    advance(0.1);
  }

  // Clicks twice, half a second apart. The middle is looked up again for the second click, so a
  // slot that has moved in between is still hit.
  void tap(const ItemCollectionSlot& slot) {
    for (int times = 0; times < 2; ++times) {
      input().moveMouse(middleOf(slot));
      frame();
      input().pressMouse(MouseButton::Left);
      frame();
      input().releaseMouse(MouseButton::Left);
      advance(0.5);
    }
  }

  // Gives null for a slot past the end, for a widget of another type and for one that isn't
  // running, since none of them can be dragged or tapped.
  static ItemCollectionSlot* slotOf(const ItemCollectionBase& collection, uint32_t slot) {
    auto* widget =
        slot < collection.collectionSize() ? dynamic_cast<ItemCollectionSlot*>(&collection.Item(slot)) : nullptr;
    return widget && widget->isRunning() ? widget : nullptr;
  }

  static void lay(ItemCollectionBase& collection, uint32_t slot, ItemName kind, uint32_t amount) {
    // Lifts the collection's rules while this function runs, so that even a box that only gives
    // can be filled beforehand. The way tried afterwards meets the usual rules again.
    const Framework::Inventory::OpenForAll open(collection);
    Item& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    ASSERT_TRUE(collection.SetItem(slot, &item, true)) << textOf(kind);
  }

  static void clear(ItemCollectionBase& collection) {
    for (const auto& item : collection.AllItems()) collection.RemoveUnits(*item, item->currentStackSize);
  }
};

TEST_F(EveryWayTest, LetsInWhatTheOthersDo) {
  // Set before the scene is loaded, so that the vehicle finds it when it comes into being.
  Stored::kATVRepaired.set(1);
  beginWith(
      R"({ "template": "World/Box_Crate", "name": "Crate", "position": [6, 0, 6] }, { "template": "World/Bridge", "position": [-2, 0, 0] },
    { "template": "World/WeaponStand", "position": [0, 0, 8] }, { "template": "World/ATV", "position": [6, 0, 0] },
    { "template": "World/ArmorStand", "position": [3, 0, 8] }, { "template": "World/Door_Key", "position": [-6, 0, 8] },
    { "template": "Benches/Bench", "name": "Bench", "position": [-6, 0, 6], "CraftingLayout": { "_craftingCategory": "CarpentryWorkbench", "_uniqueName": "Workbench 1" } })");
  ItemCollectionBase& bag = *Inventory::GetLootToCollections().front();

  const auto box = [](bool isAtHome, bool onlyGives = false) {
    return [=]() -> ItemCollectionBase* {
      auto& crate = *named("Crate").find<BoxTrigger>();
      // The same crate serves as all three kinds of box, so both settings are written at every
      // opening. Otherwise one place would inherit them from the place before.
      crate.onlyGives = onlyGives;
      crate.OnTriggerUsed(nullptr);
      BoxUI::Instance->isBuilding = isAtHome;
      return BoxUI::Instance;
    };
  };
  // Keeps a reference to the static instance and not the window itself, so the pointer is read
  // when the place is opened and not when the table is built. itsThings then picks the collection
  // out of the window.
  const auto window = [](auto& instance, auto itsThings) {
    return [&instance, itsThings]() -> ItemCollectionBase* {
      GameManager::Instance->HideInventoryWindows(true);
      windowOf(*instance)->Show();
      return itsThings(*instance);
    };
  };
  // Opens the window by using a thing in the world, so it gets its contents from that thing.
  const auto thing = [](const char* name, auto& instance, auto itsThings) {
    return [=, &instance]() -> ItemCollectionBase* {
      apply(the(name));
      return itsThings(*instance);
    };
  };
  // Some windows are a collection themselves, others hold one as their main grid.
  const auto itself = [](auto& things) { return &things; };
  const auto grid = [](auto& window) { return window.mainItemsCollection.get(); };
  const auto stoneHead = [&]() -> ItemCollectionBase* {
    // Asks for 4 wood afresh at each opening, so that an earlier try can't have used up the
    // demand.
    StoneHeadUI::Instance->SetCorrectID({{ItemManager::database()->item(Resources_Wood), 4}}, "Offering", false, "",
                                        "");
    return window(StoneHeadUI::Instance, grid)();
  };
  const auto repair = thing("Bridge1Repair", MechanismUI::Instance, grid);
  const auto stand = thing("WeaponStand", StandUI::Instance, itself);
  const auto tray = window(RaiderShareLootUI::Instance, itself);
  const auto share = window(RaiderUI::Instance, itself);
  const auto bench = [&]() -> ItemCollectionBase* {
    named("Bench").find<TriggerBase>()->UseFromHere();
    return CraftingWindowLayout::Instance->mainItemsCollection;
  };
  const auto trader = [&]() -> ItemCollectionBase* {
    GameManager::Instance->HideInventoryWindows(true);
    // The demand is set before the window shows, as it decides what the grid will accept.
    TraderUIC::Instance->askFor(Corvane::Inventory::BarterPartner::Trader,
                                *Corvane::Inventory::blueprintNumbered(BlueprintCategory::Trader, kFourRings));
    windowOf(*TraderUIC::Instance)->Show();
    return grid(*TraderUIC::Instance);
  };
  auto& follower = createObject("Follower").add<FollowerCharacterController>();
  follower.StartHealth = follower.Health = 90;
  const auto follows = [&](auto itsThings) {
    return [&, itsThings]() -> ItemCollectionBase* {
      // The window needs its follower before it is shown, and both the hand and the medicine
      // belong to this one.
      NpcUI::Instance->npcController = &follower;
      return window(NpcUI::Instance, itsThings)();
    };
  };
  const auto arms = follows(itself);
  const auto care = follows([](auto& window) -> ItemCollectionBase* { return window.medicine.get(); });
  const auto dummy = thing("ArmorStand", StandUI::Instance, itself);
  const auto reader = thing("Door_Key", CardAccessUI::Instance, itself);
  // Only the first line of the scavenger is tried.
  const auto scavenger = window(ScavengerUI::Instance, [](auto& him) { return him.lines[0]->itemsCollection.get(); });

  // Many places come with a thing they take and one they refuse, the latter with 0 as the amount
  // allowed. The key card shows the difference between boxes: 1 may go into the box at home, 0
  // into the box of the place.
  const Place places[] = {
      {"a box at home", box(true), Resources_Wood, 9, 9, Resources_Rope},
      {"a box at home", box(true), Resources_KeyCard, 1, 1, Resources_Rope},
      {"a box of the place", box(false), Resources_Wood, 9, 9, Resources_Rope},
      {"a box of the place", box(false), Resources_KeyCard, 1, 0, Resources_Rope},
      {"a box that only gives", box(false, true), Resources_Wood, 9, 0, Resources_Wood},
      {"a box that only gives", box(false, true), Weapons_Pistol, 1, 0, Weapons_Machete},
      {"a repair", repair, Resources_SteelDogAnchor, 5, 2, Resources_Wood},
      {"a repair", repair, Resources_Clay, 5, 0, Resources_Wood},
      {"a stone head", stoneHead, Resources_Wood, 9, 4, Resources_Wood},
      {"the raiders' tray", tray, Resources_Wood, 9, 9, Resources_Rope},
      {"the raiders' tray", tray, Resources_KeyCard, 1, 0, Resources_Rope},
      {"the raiders' tray", tray, Weapons_AlienShockBaton, 1, 0, Weapons_Machete},
      {"the radio raiders' share", share, Resources_Wood, 9, 9, Resources_Rope},
      {"the radio raiders' share", share, Resources_KeyCard, 1, 0, Resources_Rope},
      {"a scavenger's line", scavenger, Resources_Wood, 9, 9, Resources_Rope},
      {"a scavenger's line", scavenger, Resources_KeyCard, 1, 0, Resources_Rope},
      {"a shop", window(CapUI::Instance, [](auto& shop) { return shop.selectedItemsCollection.get(); }), Resources_Wood,
       9, 0, Resources_Rope},
      {"a rack for guns", stand, Weapons_Pistol, 1, 1, Weapons_HuntingRifle},
      {"a rack for guns", stand, Weapons_Machete, 1, 0, Weapons_HuntingRifle},
      {"a dummy", dummy, Clothes_GasMask, 1, 1, Clothes_TShirt},
      {"a dummy", dummy, Weapons_Pistol, 1, 0, Clothes_TShirt},
      {"a card reader", reader, CardAccess_Green, 1, 1, Resources_Rope},
      {"a bench", bench, Resources_Wood, 9, 9, Resources_Rope},
      {"what a trader asks for", trader, Resources_WeddingRing, 9, 4, Resources_WeddingRing},
      {"what a trader asks for", trader, Resources_Wood, 9, 0, Resources_WeddingRing},
      {"a follower's hand", arms, Weapons_Machete, 1, 1, Weapons_Pistol},
      {"a follower's medicine", care, Heal_Bandages, 5, 5, Heal_FirstAidKit},
      {"a vehicle", thing("Handlebars", TransportUI::Instance, grid), Resources_Wood, 9, 9, Resources_Rope},
  };
  // The exchange is a drag in the other direction, from the place onto the thing in the bag. The
  // button way presses fillButton only if giveAllButton couldn't be pressed.
  const Way ways[] = {
      {"a drag", [&](auto& his, auto& other) { drag(his, other, MouseButton::Left); }},
      {"a part", [&](auto& his, auto& other) { dragPart(his, other); }},
      {"an exchange", [&](auto& his, auto& other) { drag(other, his, MouseButton::Left); }},
      {"a tap", [&](auto& his, auto&) { tap(his); }},
      {"a tap on the other", [&](auto&, auto& other) { tap(other); }},
      {"a button", [&](auto&, auto&) { press("giveAllButton") || press("fillButton"); }},
  };

  for (const Place& place : places) {
    const auto count = [&](const ItemCollectionBase& things) {
      return things.GetItemCount(static_cast<uint32_t>(place.thing));
    };
    // The best result over all ways and slots. A single try may well move nothing, so the lower
    // bound is checked once per place, after the loops, while the upper bound holds for each try.
    uint32_t most = 0;
    for (const Way& way : ways) {
      for (uint32_t slot = 0; slot < kSlotsTried; ++slot) {
        SCOPED_TRACE(fmt::format("{} into {} by {}, slot {}", textOf(place.thing), place.name, way.name, slot));
        closeWindows();
        clear(bag);
        ItemCollectionBase& things = *place.open();
        // Gives the window time to open, since slotOf() only accepts slots that are running.
        advance(0.3);
        // The place may still hold what an earlier try or the opening itself put there.
        clear(things);
        lay(things, 0, place.there, 1);
        lay(bag, 0, place.thing, place.carried);
        ItemCollectionSlot* const other = slotOf(things, slot);
        if (!other) continue;
        // A card reader only shows what stays in his bag.
        const auto inAll = [&] { return count(bag) + (things.useReferences ? 0 : count(things)); };
        // Counted after both things are laid, so a unit of the same kind that was already in the
        // place belongs to the total.
        const uint32_t all = inAll(), there = count(things);
        way.go(*slotOf(bag, 0), *other);
        // A tap can also put the thing on the survivor, which takes it out of the bag without
        // bringing it into the place. A pistol that ends up in his hand gives 0 + 0 + 1, still the
        // 1 he started with.
        uint32_t worn = 0;
        for (const auto& item : Inventory::GetAllCurrentEquippableItemsInventory()) worn += item->Is(place.thing);
        // Comes after the counting, because what he wears is gone afterwards, and the next try has
        // to find him with nothing on.
        Inventory::RemoveAllCurrentEquippableItems(false);
        // What lay there before may exceed the limit: the box that only gives allows 0 wood but
        // starts with 1.
        EXPECT_LE(count(things), std::max(place.most, there));
        EXPECT_EQ(inAll() + worn, all);
        most = std::max(most, count(things));
      }
    }
    // Catches a place that refuses what it should take, which the upper bound alone would let
    // pass.
    EXPECT_GE(most, place.most) << textOf(place.thing) << " does not get into " << place.name;
  }
}

}  // namespace
