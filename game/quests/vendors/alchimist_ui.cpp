/*
 * Shows the counter where the hero trades supplies for a reward, and passes his click on to the
 * quest controller. The state of the request lives in the controller; UpdateData rebuilds the view
 * from it when the window opens, when a bag changes, when time runs out and after an exchange.
 * Closing the window lets the supplier think of a new request.
 */
#include "game/quests/vendors/alchimist_ui.h"

#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/quests/belongings.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/quests/windows/wanted_items.h"

REGISTER(Framework::Inventory::AlchimistUI)

namespace Framework::Inventory {

namespace {

constexpr Colour kTooLittleGold{1, 0.35f, 0.3f, 1};

AlchimistQuestController& supplies() {
  return *AlchimistQuestController::Instance;
}

}  // namespace

void AlchimistUI::onStart() {
  UIWindow& window = *General::UI::windowOf(*this);
  window.OnShow.add(this, &AlchimistUI::opened);
  window.OnHide.add(this, &AlchimistUI::closed);
}

void AlchimistUI::opened() {
  // What the hero carries decides cells and buttons, so each change in a bag redraws them.
  // closed() takes these listeners off again; otherwise they would add up with every opening.
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
    changesOf(*bag).add(this, &AlchimistUI::UpdateData);
  received_ = nullptr;
  npc->setSprite("Face_" + textOf(character));
  npcName->setTerm("NPCs/" + textOf(character) + "NameColor");
  UpdateData();
}

void AlchimistUI::closed() {
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) changesOf(*bag).remove(this);
  // Draws a new request only if the last one was delivered.
  supplies().UpdateQuestItemsToContinueQuest(character);
}

void AlchimistUI::onFrame() {
  if (!General::UI::windowOf(*this)->isVisible()) return;
  const int left = supplies().TimeLeft();
  // The text is set only when the second changes. The initial -1 can't equal a time left, so the
  // first visible frame writes it.
  if (std::exchange(shownSeconds_, left) == left) return;
  timeLeftValueText->setText(Corvane::Inventory::timeAsClock(left));
  // At 0 the request turns empty, so cells, message and box have to change too.
  if (left == 0) UpdateData();
}

void AlchimistUI::UpdateData() {
  const WishList request = supplies().QuestItems(character);
  const bool asks = !request.wanted.empty();
  clearChildren(*questItemCells);
  for (const auto& [kind, amount] : request.wanted) {
    const uint32_t held = countAtHand(*kind);
    showItemCard(instantiate(*cellTemplate, questItemCells), *kind, heldOfNeeded(held, amount));
  }
  timeLeftValueText->object().parent()->setActive(asks);

  // After an exchange the box shows what was in it, until the window is opened anew; before that
  // only a closed box or a lock is seen.
  if (received_) {
    message->setParameter("replace", received_->nameLocalize());
    message->setTerm("Alchemist/Reward_Text_UI");
    RewardBox->setSprite(received_->icon());
  } else {
    message->setTerm(asks ? "Alchemist/ExchangeTextUI_0" : "Alchemist/Time_Left_UI_Message");
    RewardBox->setSprite(!asks ? "lock" : character == TypeCharacter::Medic ? medicBox : weaponBox);
  }
  showButtons();
}

// One place for both: the surcharge takes it while only a part is there.
void AlchimistUI::showButtons() {
  const std::optional<int> gold = supplies().surchargeValue(character);
  // An empty optional compares as less than any number and unequal to 0. So with nothing to
  // deliver the exchange button is shown but disabled, with 0 it is enabled, and with 75 the
  // surcharge button takes its place.
  const bool isPart = gold > 0;
  setShown(ExchangeButton, !isPart);
  setShown(SurchargeButton, isPart);
  ExchangeButton->setInteractive(gold == 0);
  if (!isPart) return;
  const bool canPay = GameManager::Instance->gold() >= static_cast<float>(*gold);
  SurchargeButton->setInteractive(canPay);
  surchargeText->setText("+" + std::to_string(*gold));
  surchargeText->setColour(canPay ? Colour{1, 1, 1, 1} : kTooLittleGold);
}

void AlchimistUI::ExchangeButtonClick() {
  // Has to be fetched before the exchange, which resets the promised reward; asked afterwards, the
  // controller would draw the next one.
  const Ref<InventoryItemBase> reward = supplies().GetRewardItem(character).item;
  if (!supplies().exchange(character)) return;
  received_ = reward;
  // Puts the reward's icon on the box before the box is used for the flight into the bag.
  UpdateData();
  flyIntoBag(*RewardBox);
}

}  // namespace Framework::Inventory
