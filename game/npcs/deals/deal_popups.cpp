/*
 * Runs the popups that ask for things or for a password and reports the outcome to the quests.
 * OnShow stores the quest's id and the deal's number, and both travel back with the result
 * message. Either way the popup ends the interaction by triggering kStopInteraction.
 */
#include "game/npcs/deals/deal_popups.h"

#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/crafting/benches/item_views.h"
#include "game/quest_scenes/npc_events.h"
#include "quest_runtime/messages.h"

REGISTER(NpcDealPopupContoller)
REGISTER(PrisonSecurityDealPopupBehaviour)
REGISTER(NpcPasswordPopupContoller)
REGISTER(NpcTestPopupContoller)

namespace {

void retitle(Translation& title, const std::string& term) {
  if (!term.empty() && term != "<none>") title.setTerm(term);
}

}  // namespace

void NpcDealPopupContoller::OnShow(const std::string& quest, const std::string& titleTerm,
                                   std::vector<DealItem> dealItems, int deal) {
  questID = quest;
  dealID = deal;
  itemSets = std::move(dealItems);
  retitle(*titleText, titleTerm);
}

void NpcDealPopupContoller::onAnswered(bool hasPaid) {
  if (hasPaid) {
    QuestRuntime::send(this, NpcEvents::MESSAGE_NpcDealComplete, questID, dealID);
  } else if (mindsRejection()) {
    // A refusal is sent only where mindsRejection says so; the interaction stops in each case.
    QuestRuntime::send(this, "DealRejected", questID, dealID);
  }
  EventManager::TriggerEvent(GameEvents::kStopInteraction);
}

void NpcPasswordPopupContoller::OnShow(const std::string& quest, const std::string& titleTerm, const std::string& word,
                                       int deal) {
  questID = quest;
  password = word;
  dealID = deal;
  retitle(*popupTitle, titleTerm);
}

void NpcPasswordPopupContoller::onStart() {
  Popup::onStart();
  passwordInputField->changed.add(this, [this](const std::string&) { setShown(wrongWord, false); });
  passwordInputField->select();
}

void NpcPasswordPopupContoller::OnConfirm() {
  // A second confirmation while the popup closes would otherwise send the message again.
  if (isClosing()) return;
  if (passwordInputField->text() == password) {
    ClosePopup();
    return QuestRuntime::send(this, NpcEvents::MESSAGE_NpcPasswordConfirm, questID, dealID);
  }
  // A wrong word tells the quests nothing and keeps the popup open, with the field selected for
  // another try.
  setShown(wrongWord, true);
  Corvane::Inventory::playSound("sounds/refuse");
  passwordInputField->select();
}

// Tied to closing and not to the right word, so leaving without an answer also ends the
// interaction.
void NpcPasswordPopupContoller::onClosing() {
  EventManager::TriggerEvent(GameEvents::kStopInteraction);
}
