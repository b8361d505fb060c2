#include "game/quests/windows/quest_herald.h"

#include "engine/audio/sound_source.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_group.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/player_quests.h"
#include "game/quests/windows/quest_item_strips.h"
#include "game/quests/windows/quest_alert_window.h"
#include "game/ui/popups/popup.h"
#include "quest_runtime/journal.h"
#include "engine/widgets/canvas.h"

REGISTER(QuestHerald)

namespace {

constexpr float kSecondsOfBanner = 4;
constexpr float kSecondsOfFading = 0.25f;
constexpr float kSizeAtFirst = 1.4f;
constexpr int kAboveTheHud = 11, kAboveTalks = 101;

}  // namespace

void QuestHerald::onCreate() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
}

void QuestHerald::OnMessage(const QuestRuntime::Message& message) {
  if (!message.value(0).empty() || message.value(1) != textOf(QuestRuntime::QuestState::Successful)) return;
  QuestRuntime::Quest* quest = playerJournal()->quest(message.parameter);
  // One that ends without a step taken was done before it was given.
  const auto wasTaken = [](const QuestRuntime::Node& node) { return node.state() == QuestRuntime::NodeState::True; };
  if (quest && !quest->title.empty() && std::ranges::any_of(quest->nodes, wasTaken)) done_.emplace_back(quest);
}

void QuestHerald::onFrame() {
  const bool hasMail = !SendItemsByMailQuestAction::lastLoot.empty() || !SendLootByMailQuestAction::lastLoot.empty();
  const bool mayCelebrate = !done_.empty() && !banner->object().active();
  if (mayCelebrate && !QuestAlertWindow::isPlayerBusy()) {
    start(celebrate(done_.front()));
    done_.pop_front();
  }
  alerts->awaitItsTurn();
  if (!hasMail || !alerts->isIdle() || QuestAlertWindow::isPlayerBusy()) return;
  Popup::open(SendItemsByMailQuestAction::lastLoot.empty() ? "quests/RewardsPopup" : "quests/ItemsPopup");
}

Routine QuestHerald::celebrate(Ref<QuestRuntime::Quest> quest) {
  if (!quest) co_return;
  doneTitle->setText(quest->title.filled(*quest));
  doneReward->showRewardOf(quest);
  banner->object().setActive(true);
  fanfare->play();
  for (float shown = 0; shown < kSecondsOfBanner; shown += time().realDelta()) {
    banner->setOpacity(std::min({shown, kSecondsOfBanner - shown, kSecondsOfFading}) / kSecondsOfFading);
    banner->object().setLocalScale(kOne * mix(kSizeAtFirst, 1.0f, std::min(shown / kSecondsOfFading, 1.0f)));
    // A window that he opens covers it, but somebody's thanks don't dim it.
    banner->object().find<Canvas>()->setOrder(alerts->isVisible() ? kAboveTalks : kAboveTheHud);
    co_await nextFrame();
  }
  banner->object().setActive(false);
}
