// What the first island asks of him that no line of a lesson can say.

#include "game/core/player/player_quests.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/honest/story_player.h"

namespace FirstDays {
namespace {

using enum ItemName;

constexpr const char* kRocks = "LevelRocksEasy";
constexpr const char* kVillage = "AbandonedMinersVillage";
constexpr const char* kBridge = "Final_boss_fight_on_the_bridge";

void bandageHimself(StoryPlayer& he) {
  if (auto* bandage = InventoryManager::FindItemInventory(Heal_Bandages)) bandage->Use();
  he.live(1);
}

// If he has taken up their empty boxes before, their pistol comes by mail.
void searchOwnersBoxes(StoryPlayer& he) {
  he.setOutFor("Home");
  he.walkTo(findObject("On the doorstep")->position(), 0.3f);
  he.walkTo(findObject("Inside the door")->position(), 0.3f);
  Object* box = findObject("Box_4,19_Left");
  box ? he.lootAllOf(*box) : he.obtain({{Weapons_SmugglingPistol, 1}});
}

// The quest counts only floors that are laid from now on.
void layAnotherFloor(StoryPlayer& he) {
  he.layFloor(14, he.hasFloor(14, 15) ? 11 : 15);
}

// The cart holds one load at each visit.
void fetchBricks(StoryPlayer& he) {
  if (he.owned(Resources_Brick) >= 20 && he.owned(Resources_StoneBlock) >= 18)
    return he.obtain({{Resources_Brick, 20}});
  if (he.here() == kRocks && !findObject("Bricks")) he.travelTo("Home");
  he.visit(kRocks, "Bricks");
}

void replaceSmelter(StoryPlayer& he) {
  const bool hasMakings = he.owned(Resources_Brick) >= 20 && he.owned(Resources_StoneBlock) >= 20;
  hasMakings || he.owned(Furniture_MeltingPlant) ? he.setUp("Melting Plant") : fetchBricks(he);
}

// By the journal's count; before he has the quest, all of it.
HonestPlayer::Things lackingInBridge() {
  const QuestRuntime::Quest* taken = playerQuest("Main_RepairBridge");
  HonestPlayer::Things parts;
  for (const auto& counter : (taken ? taken : QuestRuntime::findQuest("Main_RepairBridge"))->counters) {
    if (counter.messages.empty()) continue;  // it counts seconds
    const int lacking = counter.max - (taken ? counter.value() : 0);
    if (lacking > 0) parts[*parseEnum<ItemName>(counter.messages.front().parameter)] = lacking;
  }
  return parts;
}

void bringToBridge(StoryPlayer& he, const HonestPlayer::Things& load) {
  he.obtain(load);
  he.visit(kBridge, "Bridge1Repair");
  Corvane::Inventory::MechanismUI::Instance->OnFillButtonClicked();
  Corvane::Inventory::MechanismUI::Instance->OnCraftButtonClicked();
  he.live(6);
  he.closeWindows();
}

// One load. Without the big pack he takes the journal's word that he need not carry it all at once.
void mendBridge(StoryPlayer& he) {
  HonestPlayer::Things load = lackingInBridge();
  if (InventoryManager::GetCountSlotsInventory() < 20 && load.size() > 3)
    load.erase(std::next(load.begin(), 3), load.end());
  HonestPlayer::Things made = load;
  const bool takesBrackets = made.erase(Resources_SteelDogAnchor);
  he.obtain(made);
  if (takesBrackets && he.owned(Resources_SteelDogAnchor) == 0) return he.visit(kVillage, "Brackets");
  bringToBridge(he, load);
}

// What a later quest will ask for, with a friend's help.
void runAhead(StoryPlayer& he) {
  he.travelTo("Home");
  for (const char* bench : {"Carpentry Workbench", "Stone Workbench", "Melting Plant"}) he.setUpAsGift(bench);
  if (he.stands(Furniture_MeltingPlant) && he.stands(Furniture_Bonfire)) he.more(Resources_IronBar, 2);
  if (!he.mayGoTo(kBridge) || Stored::kBridgeRepaired.get()) return;
  const HonestPlayer::Things parts = lackingInBridge();
  he.receive(parts);
  for (const auto& part : parts) bringToBridge(he, {part});
}

const Lessons::Trick tricks[] = {{"bandageHimself", &bandageHimself},
                                 {"layAnotherFloor", &layAnotherFloor},
                                 {"fetchBricks", &fetchBricks},
                                 {"replaceSmelter", &replaceSmelter},
                                 {"searchOwnersBoxes", &searchOwnersBoxes},
                                 {"mendBridge", &mendBridge},
                                 {"runAhead", &runAhead}};

}  // namespace
}  // namespace FirstDays
