// What the small stories by the way ask of him that no line of a lesson can say.

#include "game/environment/minigames/gameplay.h"
#include "game/environment/minigames/puzzles_gameplay.h"
#include "game/quest_scenes/stone_head_ui.h"
#include "tests/game/quests/honest/story_player.h"

namespace Finds {
namespace {

// Everything he carries is offered, one thing after another, and the head is asked to check only
// once all of it has been tapped in.
void fillTheHead(StoryPlayer& he) {
  he.visit("LevelJungleMedium", "Offering");
  auto* head = Framework::Inventory::StoneHeadUI::Instance.get();
  if (!head) return;
  for (const auto& thing : InventoryManager::GetItemInventory()) {
    if (thing) head->SendTapped(*thing);
  }
  head->CheckItems();
  he.closeWindows();
}

void bringDetails(StoryPlayer& he) {
  for (const char* detail : {"Lost hat", "Drainpipe", "Wooden parrot"}) {
    // Coming from elsewhere he goes without looking first; once there, he skips whatever detail is
    // no longer to be found.
    if (he.here() != "LevelJungleMedium" || findObject(detail)) he.visit("LevelJungleMedium", detail);
  }
}

// Using the map comes before the search for the puzzle, and every piece has to be completed before
// the button is pressed. Without a puzzle in the scene he leaves it at that.
void putMapTogether(StoryPlayer& he) {
  if (InventoryItemBase* map = InventoryManager::FindItemInventory(ItemName::Resources_OldPirateMap)) map->Use();
  auto* napkin = findFirst<PuzzlesGameplay>();
  if (!napkin) return;
  for (const auto& piece : napkin->actions) piece->Complete();
  napkin->LearnButton->LearnButtonLogic();
  he.live(3);
}

// One assistant talks, the other does not.
void getBothKeys(StoryPlayer& he) {
  // A call from elsewhere ends with the journey; only one made inside the cave goes on to the two
  // assistants.
  if (he.here() != "CaveEntrance2") return he.setOutFor("CaveEntrance2");
  if (findObject("Laborant")) he.use("Laborant");
  he.walkTo(findObject("laborant2")->position(), 1);
  he.hunt("Colleague");
}

const Lessons::Trick tricks[] = {{"fillTheHead", &fillTheHead},
                                 {"bringDetails", &bringDetails},
                                 {"putMapTogether", &putMapTogether},
                                 {"getBothKeys", &getBothKeys}};

}  // namespace
}  // namespace Finds
