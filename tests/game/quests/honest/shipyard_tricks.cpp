// What Vavo asks of him that no line of a lesson can say.

#include "game/world/mechanisms/mechanism_ui.h"
#include "tests/game/quests/honest/story_player.h"

namespace Shipyard {
namespace {

using enum ItemName;

void mendPier(StoryPlayer& he) {
  he.obtain({{Resources_Wood, 15}, {Resources_Bamboo, 10}, {Resources_Rope, 6}, {Resources_Sandstone, 8}});
  he.visit("Home", "PierWorks1");
  Corvane::Inventory::MechanismUI::Instance->OnFillButtonClicked();
  Corvane::Inventory::MechanismUI::Instance->OnCraftButtonClicked();
  he.live(6);
  he.closeWindows();
}

const Lessons::Trick tricks[] = {{"mendPier", &mendPier}};

}  // namespace
}  // namespace Shipyard
