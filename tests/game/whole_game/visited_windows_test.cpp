/*
 * Gives each row of a table of windows a random player of its own, who is brought back to that
 * window whenever it is not open and then does random deeds. comeToIt() travels to the place,
 * prepares what the window needs and uses the thing that opens it; play() comes from WholeGame and
 * stops at the first fault. The test wants no faults, and the window to have been open at least
 * once.
 */
#include <fmt/format.h>

#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/crafting/improving/upgrade_ui.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_popups.h"
#include "game/events/radio/raider_status.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/store/store.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/library.h"
#include "tests/game/whole_game/whole_game.h"
#include "tests/long_run.h"

namespace {

using Corvane::Inventory::RepairKitUI;
using Corvane::Inventory::UpgradeUI;
using Framework::General::UI::windowOf;

// A window that is seldom come across at random: where it is, what has happened before, and what the survivor uses.
struct Door {
  // The window is given by the beginning of its object's name, the place by the name of its scene.
  std::string window, place;
  // Runs whenever he comes to the window, not only the first time, so it has to cope with what it
  // did before.
  std::function<void()> before;
  // Looked for first among the interaction objects, which he uses, and then among all objects,
  // which he taps.
  std::string thing;
};

void haveQuest(const char* id) {
  // A quest that he already has keeps its state, however far he has come in it.
  if (!playerQuest(id)) playerJournal()->add(QuestRuntime::findQuest(id))->setState(QuestRuntime::QuestState::Active);
}

// The head is hungry only at first.
void beginSign() {
  // Unless the node is still active the quest is taken away and begun afresh, so that the head can
  // be fed on later visits too.
  if (!isNodeActive("Side_Sign", "Teeth")) playerJournal()->remove("Side_Sign");
  haveQuest("Side_Sign");
}

void hireDeckhand() {
  haveQuest("Side_Deckhand");
  if (isNodeActive("Side_Deckhand", "Deal"))
    playerQuest("Side_Deckhand")->node("Deal")->setState(QuestRuntime::NodeState::True);
}

// They take him on at his first visit, and expect their share at the next.
void robForSmugglers() {
  auto& deal = *RaiderEventSystem::RaiderEventManager::Instance;
  // The call that accepts does nothing more. Later ones buy the coordinates if they are not taken
  // yet, and then do the map's step before that of the robbed place.
  if (deal.data().offerStatus != RaiderEventSystem::RaiderOfferStatus::accepted) return deal.Raiders_AcceptOffer();
  if (!deal.data().wereCoordinatesTaken) deal.Raiders_BuyCoordinates();
  deal.DoActionsOnEnterOnGlobalMap();
  deal.DoActionsOnEnterRobberyLocation();
}

void enterRing() {
  if (isQuestActive("ArenaMain")) playerQuest("ArenaMain")->setState(QuestRuntime::QuestState::Successful);
  Arena::ArenaController::Instance->arenaUI->ShowPopupStartBattle();
}

InventoryItemBase* carry(ItemName kind) {
  if (!InventoryManager::FindItemInventory(kind)) InventoryManager::AddItem(kind);
  // Looked up again after adding, as there may still be none; both callers check for null.
  return InventoryManager::FindItemInventory(kind);
}

void takeOutRepairKit() {
  RepairKitUI::Instance->repairItem = carry(ItemName::Resources_WeaponRepairKit);
  if (RepairKitUI::Instance->repairItem) windowOf(*RepairKitUI::Instance)->Show();
}

void lookAtTornMap() {
  if (InventoryItemBase* half = carry(ItemName::Resources_TornMapHalf)) half->Use();
}

// The index of a row is the parameter of its test, and WholeGame adds it to the seed: without
// ASHMOOR_SEED, row 3 plays seed 4. A row put in the middle thus changes the games of those below
// it, while one at the end leaves them alone.
const Door kDoors[] = {
    {"Smith", "Town_of_Masters", {}, "SmithNPC"},
    {"Supplies", "Town_of_Masters", {}, "MedicNPC"},
    {"StoneHead", "LevelJungleMedium", &beginSign, "Offering"},
    {"popupStartBattle", "Arena", &enterRing, ""},
    {"SubscriptionCalendar", "Home", [] { Store::Instance->OpenShop("", Store::SUBSCRIPTION_INDEX_TAB); },
     "calendarButton"},
    {"storeBox", "Home", [] { Store::Instance->OpenShop("", Store::BEST_INDEX_TAB); }, "pack_1"},
    {"GiveQuestItemsPopup", "Home",
     [] {
       GiveQuestItemsPopup::Open({{ItemName::Resources_Wood, 3}});
     },
     ""},
    {"Trader", "Vendor", {}, "Trader"},
    {"TraderC", "Vendor", {}, "Cart"},
    {"ReputationShop", "RaiderCamp", {}, "ReputationShop"},
    {"Scavenger", "Adventurer", {}, "Scavenger"},
    {"RaiderDialog", "RaiderCamp", [] { RadioRaiders::kStatus.set(RadioRaiders::Standing::CallAnswered); },
     "RaiderBoss"},
    {"Raider", "RaiderCamp", [] { RadioRaiders::kStatus.set(RadioRaiders::Standing::RaidAgreed); }, "RaiderBoss"},
    {"RaiderShareLoot", "LarsonShop", &robForSmugglers, "Chief"},
    {"RadioOffer", "Adventurer_camp", {}, "Adventurer"},
    {"Npc", "Second_Isle_Smugglers_bay", &hireDeckhand, "questTrigger"},
    {"Lockpick", "AbandonedMinersVillage", {}, "PayChest"},
    {"Safe", "GhostTownHospital", {}, "ShopSafe"},
    {"Marauder", "Home", &lookAtTornMap, ""},
    {"RepairKit", "Home", &takeOutRepairKit, ""},
    {"Upgrade", "Home", [] { windowOf(*UpgradeUI::Instance)->Show(); }, ""},
    {"PCTerminal", "Stone_Quarry", {}, "Terminal"},
};

// Each of them has one window to himself, and comes back to it again and again.
class VisitedWindowsTest : public WholeGame {
 protected:
  VisitedWindowsTest() : WholeGame(20) {}

  bool isOpen() const {
    const auto isIt = [&](const MenuExit* menu) {
      return menu->isVisible() && menu->object().name().starts_with(door.window);
    };
    return std::ranges::any_of(findEvery<MenuExit>(), isIt);
  }

  void comeToIt() {
    if (scenes().active().name() != door.place || !isInPlace()) visit(door.place);
    findWayOut();
    // Finding the way out may itself end in a fault or in another scene, where the preparation
    // would be out of place.
    if (!faults.empty() || scenes().active().name() != door.place) return;
    if (door.before) door.before();
    // Gathered only after the preparation, which may change what is there.
    const auto things = findEvery<InteractionObject>();
    const auto isIt = [&](const InteractionObject* thing) { return thing->object().name() == door.thing; };
    if (const auto found = std::ranges::find_if(things, isIt); found != things.end()) {
      use(**found);
    } else if (Object* button = findObject(door.thing)) {
      pass(1);
      tap(*button);
    }
    pass(1);
  }

  const Door& door = kDoors[GetParam()];
};

TEST_P(VisitedWindowsTest, HoldWhateverIsDoneInThem) {
  constexpr int kAfterThat = -400;  // for whoever has not found it yet
  int visits = 0;
  // Each round takes 20 deeds. From 100 there are five rounds if the window has been open by then;
  // otherwise up to twenty more, down to -400, ending after the first in which it is open.
  for (int left = numberFrom("ASHMOOR_DEEDS", shortOrLong(100, 3'000));
       left > (visits > 0 ? 0 : kAfterThat) && faults.empty(); left -= 20) {
    if (!isOpen()) comeToIt();
    // Counts the rounds that begin with the window open, so one that stays open counts again.
    visits += isOpen();
    play(20);
  }
  if (faults.empty()) findWayOut();
  EXPECT_TRUE(faults.empty()) << story();
  EXPECT_GT(visits, 0) << door.window;
}
INSTANTIATE_TEST_SUITE_P(RandomPlayers, VisitedWindowsTest, testing::Range(0, static_cast<int>(std::size(kDoors))),
                         [](const auto& run) {
                           // Test names must be unique and may not hold odd signs, so no two rows
                           // may share both window and place: the first becomes
                           // SmithInTownofMasters.
                           std::string name = kDoors[run.param].window + "In" + kDoors[run.param].place;
                           std::erase_if(name, [](char letter) { return !std::isalnum(letter); });
                           return name;
                         });

}  // namespace
