/*
 * Shows things sent by mail and, in the second popup, two bonus offers beside them. The mail
 * actions leave their things in static lists, which onEnable() reads through the virtual
 * delivery(), so both popups share one way of showing them. Opening with things pauses the game,
 * and closing sends the opposite message. Either offer ends in claim(), which delivers the bonus,
 * starts the flight of its icon and redraws the buttons.
 */
#include "game/quests/windows/reward_popups.h"

#include "engine/core/scene.h"
#include "engine/platform/services.h"
#include "engine/text/numbers.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/names/quest_names.h"
#include "game/npcs/purse.h"
#include "game/services/ad_manager.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "quest_runtime/messages.h"

REGISTER(ShowQuestItemsToMail_Popup)
REGISTER(ShowQuestRewardsToMail_Popup)

namespace {

constexpr float kSpeedOfFlight = 800;
constexpr float kSecondsAtPeak = 1.25f;

// Without a thing, the whole offer goes.
void showBonus(Item& slot, const std::vector<MailItemInfo>& bonus) {
  slot.object().parent()->setActive(!bonus.empty());
  // One cell stands for the bonus, and pictures its last entry.
  if (!bonus.empty()) ShowQuestItemsToMail_Popup::SetItemFromStoreItem(slot, bonus.back());
}

}  // namespace

void ShowQuestItemsToMail_Popup::SetItemFromStoreItem(Item& item, const MailItemInfo& thing) {
  item.show(static_cast<int>(thing.ID), static_cast<int>(thing.stackSize), thing.modificators);
}

void ShowQuestItemsToMail_Popup::onEnable() {
  // Taking the list out also empties it, so a second opening without a new delivery shows nothing
  // and does not pause.
  const std::vector<MailItemInfo> things = std::exchange(delivery(), {});
  parent->setActive(!things.empty());
  if (things.empty()) return;
  showItems(things);
  QuestRuntime::send(this, QuestMessages::kPause);
}

void ShowQuestItemsToMail_Popup::onClosed() {
  QuestRuntime::send(this, QuestMessages::kUnpause);
}

// Cells are added but not removed: two cells and five things make three copies, and a later single
// thing hides four of the five. At least one cell must be there to copy from.
void ShowQuestItemsToMail_Popup::showItems(const std::vector<MailItemInfo>& things) {
  while (items.size() < things.size()) items.emplace_back(&instantiate(*items.back(), items.back()->object().parent()));
  for (std::size_t place = 0; place < items.size(); ++place) {
    items[place]->object().setActive(place < things.size());
    if (place < things.size()) SetItemFromStoreItem(*items[place], things[place]);
  }
}

void ShowQuestItemsToMail_Popup::CreateAnimationForPremiumItem(const Item& slot) {
  MoveScaleEffect& flying = instantiate(*moveScaleEffect, &object());
  flying.object().setPosition(slot.object().position());
  flying.object().find<Item>()->show(slot.itemID(), 1, slot.weaponMods);
  // Set after show(), which was given an amount of 1, so that the copy carries the same number as
  // the slot.
  flying.object().find<Item>()->itemNumber->setText(slot.itemNumber->text());
  // The speed grows with the canvas: at a scale of 1.5 the copy flies at 1200.
  flying.StartEffect(end->position(), kSpeedOfFlight * Canvas::around(object())->scale());
  start(ScaleIconInAnimation(&slot.itemIcon->object()));
}

Routine ShowQuestItemsToMail_Popup::ScaleIconInAnimation(Ref<Object> icon) {
  // First up to endScale, then back to 1. With the defaults, a quarter at 0.5 a second takes half
  // a second each way. Real time is used because the game is paused meanwhile.
  for (const float goal : {endScale, 1.0f}) {
    while (icon->localScale() != kOne * goal) {
      co_await nextFrame();
      icon->setLocalScale(kOne * moveTowards(icon->localScale().x, goal, speed * time().realDelta()));
    }
    co_await realSeconds(kSecondsAtPeak);
  }
}

void ShowQuestRewardsToMail_Popup::onCreate() {
  Popup::onCreate();
  goldButton->tapped.add(this, &ShowQuestRewardsToMail_Popup::OnClickBuyItemForGold);
  adsButton->tapped.add(this, &ShowQuestRewardsToMail_Popup::OnClickTakeItemForAds);
  // Listens from creation to destruction, not just while the popup is open, and onDestroy() must
  // name the same event and method to end it.
  EventManager::StartListening(GameEvents::kRewardAdvertWatched, this,
                               &ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds);
}

void ShowQuestRewardsToMail_Popup::onEnable() {
  ShowQuestItemsToMail_Popup::onEnable();
  // The base class has hidden the parent if nothing was delivered, and then there are no offers to
  // prepare.
  if (!parent->active()) return;
  for (Translation* text : paramsGoldPrice) text->setParameter("price", toText(price));
  // Copies, so claiming empties these two and leaves the lists of the action as they are.
  forGold_ = SendLootByMailQuestAction::lastLootExtra;
  forAds_ = SendLootByMailQuestAction::lastLootMoney;
  showBonus(*additionalItemForGold, forGold_);
  showBonus(*additionalItemForAds, forAds_);
  showOffers();
}

void ShowQuestRewardsToMail_Popup::onDestroy() {
  EventManager::StopListening(GameEvents::kRewardAdvertWatched, this,
                              &ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds);
  Popup::onDestroy();
}

void ShowQuestRewardsToMail_Popup::showOffers() {
  goldButton->object().setActive(!forGold_.empty());
  fakeGoldButton->setActive(forGold_.empty());
  adsButton->object().setActive(!forAds_.empty());
  fakeAdsButton->setActive(forAds_.empty());
  // Asked only when the offers are drawn, so the button keeps this answer until the next redraw.
  adsButton->setInteractive(AdManager::Instance && services().adverts->isReady());
}

void ShowQuestRewardsToMail_Popup::OnClickBuyItemForGold() {
  // Tested before paying, so that a further tap after the claim costs no gold. If the purse cannot
  // pay, the shop opens and the offer stays.
  if (forGold_.empty()) return;
  if (!Corvane::Inventory::Purse::spendGold(price)) return Store::Instance->OpenShop("", Store::COINS_INDEX_TAB);
  claim(forGold_, *additionalItemForGold);
}

void ShowQuestRewardsToMail_Popup::OnClickTakeItemForAds() {
  // Nothing is given here. The bonus comes with the event that the advert was watched. The button
  // can be pressed only if showOffers() found a manager.
  AdManager::Instance->ShowVideo(AdManager::RewardType::QuestReward);
}

void ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds() {
  // A further event after the claim finds the list empty and gives nothing.
  if (!forAds_.empty()) claim(forAds_, *additionalItemForAds);
}

void ShowQuestRewardsToMail_Popup::claim(std::vector<MailItemInfo>& bonus, const Item& slot) {
  // Empties the member that was passed in, which is how showOffers() below knows to put the fake
  // button in place of the real one.
  deliver(std::exchange(bonus, {}));
  CreateAnimationForPremiumItem(slot);
  showOffers();
}
