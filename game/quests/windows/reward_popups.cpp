#include "game/quests/windows/reward_popups.h"

#include "engine/core/scene.h"
#include "engine/platform/services.h"
#include "engine/text/numbers.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "game/core/event_manager.h"
#include "game/core/game_events.h"
#include "game/core/game_manager.h"
#include "game/quests/quest_names.h"
#include "game/quests/windows/journal_widgets.h"
#include "game/services/ad_manager.h"
#include "game/store/item_cell.h"
#include "quest_runtime/messages.h"

REGISTER(ShowQuestItemsToMail_Popup)
REGISTER(ShowQuestRewardsToMail_Popup)
REGISTER(GiveSuppliesDialogUI)

namespace {

constexpr float kSecondsAtPeak = 1.25f;

void show(Item& slot, const MailItemInfo& thing) {
  slot.show(static_cast<int>(thing.ID), static_cast<int>(thing.stackSize), thing.modificators);
}

// Without a thing, the whole offer goes.
void offer(Item& slot, const std::vector<MailItemInfo>& bonus) {
  slot.object().parent()->setActive(!bonus.empty());
  if (!bonus.empty()) show(slot, bonus.back());
}

}  // namespace

void ShowQuestItemsToMail_Popup::onCreate() {
  for (const MailItemInfo& thing : std::exchange(delivery(), {}))
    show(*instantiate(itemTemplate->object(), items).find<Item>(), thing);
  QuestRuntime::send(this, QuestMessages::kPause);
}

void ShowQuestItemsToMail_Popup::onClosed() {
  QuestRuntime::send(this, QuestMessages::kUnpause);
}

void ShowQuestRewardsToMail_Popup::onCreate() {
  ShowQuestItemsToMail_Popup::onCreate();
  forGold_ = SendLootByMailQuestAction::lastLootExtra;
  forAds_ = SendLootByMailQuestAction::lastLootMoney;
  offer(*additionalItemForGold, forGold_);
  offer(*additionalItemForAds, forAds_);
  goldPrice->setText(toText(price));
  adsButton->setInteractive(AdManager::Instance && services().adverts->isReady());
  EventManager::StartListening(GameEvents::kRewardAdvertWatched, this,
                               &ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds);
}

void ShowQuestRewardsToMail_Popup::onDestroy() {
  EventManager::StopListening(GameEvents::kRewardAdvertWatched, this,
                              &ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds);
  Popup::onDestroy();
}

void ShowQuestRewardsToMail_Popup::OnClickBuyItemForGold() {
  GameManager& game = *GameManager::Instance;
  if (forGold_.empty()) return;
  if (game.gold() < price) return game.OpenStore("", "coins");
  game.SaveGold(game.gold() - price);
  claim(forGold_, *additionalItemForGold, *goldButton);
}

void ShowQuestRewardsToMail_Popup::OnClickTakeItemForAds() {
  AdManager::Instance->ShowVideo(AdManager::RewardType::QuestReward);
}

void ShowQuestRewardsToMail_Popup::GiveQuestRewardForAds() {
  if (!forAds_.empty()) claim(forAds_, *additionalItemForAds, *adsButton);
}

void ShowQuestRewardsToMail_Popup::claim(std::vector<MailItemInfo>& bonus, const Item& slot, Button& button) {
  deliver(std::exchange(bonus, {}));
  MoveScaleEffect::fly(*slot.itemIcon, *end);
  start(ScaleIconInAnimation(&slot.itemIcon->object()));
  button.object().setActive(false);
}

Routine ShowQuestRewardsToMail_Popup::ScaleIconInAnimation(Ref<Object> icon) {
  for (const float goal : {endScale, 1.0f}) {
    while (icon->localScale() != kOne * goal) {
      co_await nextFrame();
      icon->setLocalScale(kOne * moveTowards(icon->localScale().x, goal, speed * time().realDelta()));
    }
    co_await realSeconds(kSecondsAtPeak);
  }
}

void GiveSuppliesDialogUI::Show(uint32_t itemId, uint32_t count) {
  auto* item = Framework::Inventory::ItemManager::database()->item(static_cast<Framework::Inventory::ItemName>(itemId));
  object().setActive(item);
  if (item) container->DisplayQuestItems({{item, count}});
}
