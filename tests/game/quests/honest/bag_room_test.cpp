// Whoever takes along what lies on his way has room for what he is sent for.

#include <fmt/format.h>

#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_settings.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/long_run.h"

namespace {

constexpr float kInSight = 12;
constexpr uint32_t kLittleRoom = 10;
constexpr int kManyBoxes = 150;

// Leaves nothing lying that he comes past. When a quest is done and his bag well filled, he takes it home.
class Collector : public StoryPlayer, public testing::WithParamInterface<int> {
 protected:
  void takeAllAround() {
    const auto found = LocationSettings::Instance->Interactables;
    for (const auto& thing : std::vector<Ref<InteractionObject>>(found.begin(), found.end())) {
      if (!thing || !thing->canInteract || distance(thing->GetPosition(), place()) > kInSight) continue;
      InteractionObject::ResetInventoryCheck();
      const auto* box = thing->object().find<BoxTrigger>();
      if (thing->interactionType == InteractionType::Chest && (!box || !box->isEmpty())) loot(thing->object());
      if (thing && thing->object().name().starts_with("PickUp_") && thing->CheckInventory()) use(*thing);
    }
  }

  // All but the first stack of what he eats, drinks, heals himself with or runs on.
  void stow() {
    travelTo("Home");
    findObject("HomeBox")->find<BoxTrigger>()->BoxSize = kManyBoxes;  // he builds more of them as he needs them
    use("HomeBox");
    std::set<int> kept;
    const auto isProvision = [&](const Item& item) {
      if (!dynamic_cast<const ConsumableInventoryItem*>(&item) || item.isUniqueQuestItem) return false;
      const auto gives = [&](const KnownStat& stat) { return Framework::Inventory::statValue(item.stats, stat) > 3; };
      return kept.insert(gives(statEnergy)                   ? 0
                         : item.IsOf(ItemNameCategory::Heal) ? 1
                         : gives(statHunger)                 ? 2
                                                             : 3)
          .second;
    };
    for (const auto& item : Inventory::GetItemInventory()) {
      if (Framework::General::UI::isOpen<BoxUI>() && !isProvision(*item)) BoxUI::Instance->SendTapped(*item);
    }
    closeWindows();
    owned({});
  }

  // The figures of a trip: the room that was left, and the largest heap of one kind.
  void lookIntoBag(const std::string& step) {
    const uint32_t room = Inventory::GetCountEmptySlotsInventory();
    EXPECT_GT(room, 0u) << step << " in " << here();
    int most = 0;
    for (const auto& item : Inventory::GetItemInventory())
      most = std::max(most, carried(static_cast<ItemName>(item->ID())));
    fmt::print("{:5.1f} {}, {}: {} of {} slots free, {} of one kind\n", costs.seconds / 60, step, here(), room,
               Inventory::GetCountSlotsInventory(), most);
  }
};

TEST_P(Collector, HasRoomUntilEachReward) {
  dice() = mood = Random(seedOr(GetParam()));
  beginAt("01");
  beforeEachStep = [this, quest = std::string()]() mutable {
    if (LocationLoader::isChangingScene()) return arrive();
    if (here() == "MapScene") return;
    const bool isNew = std::exchange(quest, mainQuest()->id) != quest;
    const bool hasHome = isQuestSuccessful("Main_adv_SuperNewTutorialStartQuest");
    if (here() != "Home" || !hasHome) takeAllAround();
    if (here() != "Home" && !isNew) lookIntoBag(stepOf(*mainQuest()));
    // In the first days no quest leads so far that he has to go home before its end.
    const bool mayGoHome = isNew || isQuestSuccessful("Main_Smelter");
    const bool isWellFilled = Inventory::GetCountEmptySlotsInventory() < kLittleRoom;
    if (hasHome && (here() == "Home" || (mayGoHome && isWellFilled))) stow();
  };
  onceThere = [this] {
    if (here() != "Home") takeAllAround();
  };
  playUntil(shortOrLong("Main_MinistryStash", "Main_SecondIsland"), 60);
}

INSTANTIATE_TEST_SUITE_P(Luck, Collector, testing::Range(1, shortOrLong(2, 5)));

}  // namespace
