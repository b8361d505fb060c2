/*
 * Turns the player's answers, given in two popups and in quest messages, into calls on the
 * RaiderEventManager. The popups fill themselves from the current deal when they start and keep no
 * state of it, so the manager must exist before they do.
 */
#include "game/events/raider_event/raider_popups.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/events/raider_event/raider_faction_helper.h"
#include "game/store/store.h"

REGISTER(RaiderEventSystem::RaiderWarningPopup)
REGISTER(RaiderEventSystem::SurvivourWarningPopup)
REGISTER(RaiderEventSystem::RaiderEventQuestMessageListener)

namespace RaiderEventSystem {

void RaiderWarningPopup::onStart() {
  Popup::onStart();
  iconRaider->setSprite(RaiderEventManager::Instance->GetAllyFactionIcon());
}

void RaiderWarningPopup::OnOk() {
  ClosePopup();
  RaiderEventManager::Instance->Raiders_AcceptOffer();
}

void RaiderWarningPopup::OnNo() {
  ClosePopup();
  RaiderEventManager::Instance->Raiders_DenialOffer();
}

void SurvivourWarningPopup::onStart() {
  Popup::onStart();
  const RaiderEventManager& deal = *RaiderEventManager::Instance;
  // Icon and name are those of the robbed faction, while the text is chosen by the raiders he
  // works for.
  iconRaider->setSprite(deal.factionHelper->GetIcon(deal.GetEnemyFaction()));
  nameRaider->setTerm(deal.factionHelper->GetFactionNameKey(deal.GetEnemyFaction()));
  description->setTerm(deal.factionHelper->GetNotificationKey(deal.GetAllyFaction()));
  okText->setParameter("count", toText(RaiderEventManager::PRICE_FOR_SURVIVOUR));
  // Without enough gold the button still works if the store sells, because Survivor_PayTo then
  // opens it.
  okText->object().findAbove<Button>()->setInteractive(RaiderEventManager::Survivor_EnoughGoldForPayTo() ||
                                                       Store::sells());
}

void SurvivourWarningPopup::OnOk() {
  // Stays open while he is sent to the store, so that he can pay afterwards.
  if (RaiderEventManager::Instance->Survivor_PayTo()) ClosePopup();
}

void RaiderEventQuestMessageListener::OnMessage(const QuestRuntime::Message& message) {
  // A yes leads only to the second question; the offer is accepted in RaiderWarningPopup::OnOk. A
  // no counts at once.
  if (message.parameter == PARAMETR_Accept) RaiderEventManager::Instance->Raiders_CreateWarning_1();
  if (message.parameter == PARAMETR_Diniel) RaiderEventManager::Instance->Raiders_DenialOffer();
}

}  // namespace RaiderEventSystem
