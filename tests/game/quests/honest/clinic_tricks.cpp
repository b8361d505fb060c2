// What the clinic and the floor below the bunker ask of him that no line of a lesson can say.

#include "game/world/actions/story_actions.h"
#include "game/world/mechanisms/card_access_ui.h"
#include "tests/game/quests/honest/story_player.h"

namespace Clinic {
namespace {

// He spills the bucket, gets out of the caretaker's way, and goes for the cart while that one mops.
void distractCaretaker(StoryPlayer& he) {
  he.setOutFor("Military_bunker");
  const Vector3 outOfHisWay = findObject("Foot of the stairs")->position();
  he.walkTo(outOfHisWay, 0.3f);
  if (findObject("Bucket")) he.use("Bucket");
  he.walkTo(outOfHisWay, 0.2f);
  he.live(9);
  he.makeRoom(1);
  he.loot(*findObject("CaretakersCart"));
}

void openCupboard(StoryPlayer& he) {
  using Framework::Inventory::CardAccessUI;
  he.setOutFor("Military_bunker");
  InventoryItemBase* card = InventoryManager::FindItemInventory(ItemName::CardAccess_Green);
  if (card && findObject("BroomDoor")) {
    he.use("BroomDoor");
    CardAccessUI::Instance->SendTapped(*card);
    CardAccessUI::Instance->CheckCard();
    he.live(3);
  }
  he.walkTo(findObject("Landing of the lift")->position(), 0.3f);
}

// The word is on the cook's order pad. Another door of the bunker listens, too.
void openWard(StoryPlayer& he) {
  for (PasswordDoorObject* ear : findEvery<PasswordDoorObject>()) {
    if (ear->questID != "Side_Bunker2") continue;
    he.password = ear->password;
    he.use(*ear->object().find<InteractionObject>());
    return he.live(3);
  }
}

const Lessons::Trick tricks[] = {
    {"distractCaretaker", &distractCaretaker}, {"openCupboard", &openCupboard}, {"openWard", &openWard}};

}  // namespace
}  // namespace Clinic
