/*
 * Turns requests from quests into popups, either by direct call or by a message that OnMessage
 * takes apart. Both ways meet in the Show methods, which go through replacePopup, so a new request
 * takes the place of the open popup of its kind. The prison guard's component uses the same helper
 * with a fixed price and deal number, and keeps its own reference.
 */
#include "game/npcs/deals/npc_ui_controller.h"

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/inventory/items/item_database.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/quest_scenes/npc_events.h"

REGISTER(NpcUIController)
REGISTER(PrisonSecurityWndControllerBehaviour)

namespace {

constexpr int kDealOfTheGuard = 2;
constexpr ItemSet kBribe{ItemName::Food_Pineapple, 20};

// A new popup in place of that one, which goes without a word.
template <class T>
T* replacePopup(Ref<Component>& current, std::string_view templatePath) {
  // The old popup is destroyed, not answered. The result is null where the template doesn't open
  // or lacks the component, and callers must check for that before OnShow.
  if (current) destroy(&current->object());
  Object* opened = Popup::open(templatePath);
  T* popup = opened ? opened->find<T>() : nullptr;
  current = popup;
  return popup;
}

}  // namespace

void NpcUIController::onCreate() {
  Instance = this;
  // The whole tree up to the root is kept, so the controller goes on listening after a change of
  // scene.
  keepAcrossScenes(object().root());
  for (const char* request : {NpcEvents::MESSAGE_ShowNpcDealPopup, NpcEvents::MESSAGE_ShowNpcPasswordPopup,
                              NpcEvents::MESSAGE_ShowNpcTestPopup})
    QuestRuntime::listen(this, request);
}

void NpcUIController::ShowNpcDealPopup(const std::string& questID, const std::string& popupTitle,
                                       const std::vector<QuestDealItemBase>& items, int dealID) {
  std::vector<DealItem> dealItems;
  for (const auto& [kind, amount] : items) {
    // Entries without an item are dropped; the popup opens even if none is left.
    if (kind) dealItems.push_back({static_cast<ItemName>(kind->ID()), static_cast<int>(amount)});
  }
  if (auto* popup = replacePopup<NpcDealPopupContoller>(deal_, "popups/NpcDealPopup"))
    popup->OnShow(questID, popupTitle, std::move(dealItems), dealID);
}

void NpcUIController::ShowNpcPasswordPopup(const std::string& questID, const std::string& popupTitle,
                                           const std::string& password, int dealID) {
  if (auto* popup = replacePopup<NpcPasswordPopupContoller>(password_, "popups/NpcPasswordPopup"))
    popup->OnShow(questID, popupTitle, password, dealID);
}

void NpcUIController::OnMessage(const QuestRuntime::Message& message) {
  // A parameter "q7/rope/5" gives three parts, as a deal needs. With any other number of parts the
  // request is ignored, so a password sent this way can't contain a slash. A missing deal number
  // counts as 0.
  const std::vector<std::string> parts = split(message.parameter, "/");
  const int dealID = message.number().value_or(0);
  if (message.text == NpcEvents::MESSAGE_ShowNpcTestPopup) {
    Popup::open("popups/NpcTestPopup");
  } else if (message.text == NpcEvents::MESSAGE_ShowNpcPasswordPopup && parts.size() == 2) {
    ShowNpcPasswordPopup(parts[0], parts[1], dealID);
  } else if (message.text == NpcEvents::MESSAGE_ShowNpcDealPopup && parts.size() == 3) {
    InventoryItemBase* kind = ItemManager::database()->item(parts[1]);
    const int amount = fromText<int>(parts[2]).value_or(0);
    // Text that is no number has become 0 and opens nothing. Testing before the cast also keeps a
    // negative amount from turning into a huge unsigned one.
    if (kind && amount > 0) ShowNpcDealPopup(parts[0], "", {{kind, static_cast<uint32_t>(amount)}}, dealID);
  }
}

void PrisonSecurityWndControllerBehaviour::ShowSecurityWnd() {
  if (auto* popup = replacePopup<PrisonSecurityDealPopupBehaviour>(_popupBehaviour, "popups/PrisonSecurityDealPopup"))
    popup->OnShow(questID, "", {kBribe}, kDealOfTheGuard);
}
