/*
 * Gathers news from finished quests, new levels and callers of whenQuiet(), and lets it out in
 * onFrame() as the player becomes free. The handlers only note what happened: done_, isLevelNew_
 * and callers_ hold it until its turn. Each frame takes the banners first, then the talks of
 * alerts, then the mail popup, and last one waiting caller. Banners are run by raise(), and the
 * active flag of the quest banner tells the rest that it is showing.
 */
#include "game/quests/windows/quest_herald.h"

#include "engine/audio/sound_source.h"
#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/hero/experience_levels.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/windows/quest_alert_window.h"
#include "game/quests/windows/quest_item_strips.h"
#include "game/ui/popups/popup.h"
#include "quest_runtime/journal.h"

REGISTER(QuestHerald)

namespace {

constexpr float kSecondsOfBanner = 4, kSecondsOfBannerBeforeMail = 2.5f;
constexpr float kSecondsOfLevel = 2.4f, kSecondsOfLevelAlone = 2;
constexpr float kSecondsOfFading = 0.25f;
constexpr float kSizeAtFirst = 1.4f;
constexpr int kAboveTheHud = 11, kAboveTalks = 101;

bool hasMail() {
  return !SendItemsByMailQuestAction::lastLoot.empty() || !SendLootByMailQuestAction::lastLoot.empty();
}

QuestHerald* heraldInScene() {
  QuestHerald* herald = QuestHerald::Instance;
  return herald && herald->object().activeInScene() ? herald : nullptr;
}

}  // namespace

void QuestHerald::onCreate() {
  Instance = this;
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  ExperienceLevels::LevelGained.add(this, &QuestHerald::noteLevel);
}

void QuestHerald::OnMessage(const QuestRuntime::Message& message) {
  if (!message.value(0).empty() || message.value(1) != textOf(QuestRuntime::QuestState::Successful)) return;
  QuestRuntime::Quest* quest = playerJournal()->quest(message.parameter);
  // One that ends without a step taken was done before it was given.
  const auto wasTaken = [](const QuestRuntime::Node& node) { return node.state() == QuestRuntime::NodeState::True; };
  // Kept as a Ref, for the quest may be gone when its turn comes; onFrame() then drops the entry
  // without a banner.
  if (quest && !quest->title.empty() && std::ranges::any_of(quest->nodes, wasTaken)) done_.emplace_back(quest);
}

void QuestHerald::onFrame() {
  const bool canLook = !QuestAlertWindow::isPlayerBusy() && !CutSceneManager::isShowing();
  if (isLevelNew_ && canLook) celebrateLevel();
  if (!done_.empty() && !isCelebrating() && canLook) {
    if (const QuestRuntime::Quest* quest = done_.front()) celebrate(*quest);
    done_.pop_front();
  }
  // Called even when no banner may be shown, as it also notes the blows that delay a talk.
  alerts->awaitItsTurn();
  // Comes after awaitItsTurn(), so that a talk begun in this frame holds the mail back. Items go
  // before loot if both wait.
  if (hasMail() && isCalm())
    Popup::open(SendItemsByMailQuestAction::lastLoot.empty() ? "quests/RewardsPopup" : "quests/ItemsPopup");
  std::erase_if(callers_, [](const Caller& caller) { return !caller.who; });
  if (callers_.empty() || !isQuiet()) return;
  const Caller next = std::move(callers_.front());
  // Off the queue before it runs, so show() may itself call whenQuiet().
  callers_.pop_front();
  next.show();
}

void QuestHerald::whenQuiet(Referable& who, std::function<void()> show) {
  auto* herald = heraldInScene();
  // Without a herald in the scene nobody would serve the queue, so it is shown at once.
  herald ? herald->callers_.push_back({&who, std::move(show)}) : show();
}

bool QuestHerald::isQuiet() {
  const auto* herald = heraldInScene();
  // Waiting callers_ don't count here: onFrame() asks this while they wait, and would otherwise
  // never let one go.
  return herald && herald->done_.empty() && !hasMail() && herald->isCalm();
}

// What can wait does not come in the middle of a fight.
bool QuestHerald::isCalm() const {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const bool isHunted = hero && hero->HuntingEnemiesCount > 0;
  return !isHunted && !isCelebrating() && alerts->isIdle() && !alerts->isBadMoment();
}

bool QuestHerald::isCelebrating() const {
  return banner->object().active();
}

void QuestHerald::celebrate(const QuestRuntime::Quest& quest) {
  doneTitle->setText(quest.title.filled(quest));
  doneReward->showRewardOf(&quest);
  fanfare->play();
  // Shorter with mail waiting, because isCalm() keeps the popup back until this banner is gone.
  start(raise(banner, hasMail() ? kSecondsOfBannerBeforeMail : kSecondsOfBanner));
}

// Its banner waits until he has closed the window in which he earned it.
void QuestHerald::noteLevel() {
  // A flag, not a count: two levels gained before the banner can show give one banner, with the
  // level reached by then.
  isLevelNew_ = true;
  alerts->holdBack(kSecondsOfLevelAlone);
}

void QuestHerald::celebrateLevel() {
  isLevelNew_ = false;
  newLevel->setParameter("level", toText(GameManager::Instance->LVL()));
  alerts->holdBack(kSecondsOfLevelAlone);
  // The old run must end first, or both would drive one banner and the older would hide it too
  // early.
  raisingLevel_.stop();
  raisingLevel_ = start(raise(levelBanner, kSecondsOfLevel));
}

Routine QuestHerald::raise(Ref<WidgetGroup> raised, float duration) {
  raised->object().setActive(true);
  for (float shown = 0; shown < duration; shown += time().realDelta()) {
    if (CutSceneManager::isShowing()) shown = 0;  // it lies over nobody's face, and begins anew after the scene
    const float arrived = std::min(shown / kSecondsOfFading, 1.0f);
    // Of 4 seconds, 0.125 in the opacity is 0.5 and the size 1.2; at 3.875 the opacity is 0.5
    // again, with the size at 1.
    raised->setOpacity(std::min(arrived, (duration - shown) / kSecondsOfFading));
    raised->object().setLocalScale(kOne * mix(kSizeAtFirst, 1.0f, arrived));
    // A window that he opens covers it, but somebody's thanks don't dim it.
    raised->object().find<Canvas>()->setOrder(alerts->isVisible() ? kAboveTalks : kAboveTheHud);
    co_await nextFrame();
  }
  raised->object().setActive(false);
}
