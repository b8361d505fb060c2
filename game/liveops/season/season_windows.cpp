/*
 * Shows the season to the player: the window with tasks and levels, the news popup, the countdown
 * and the emblem. They read what they show from the one BattlePassController, and taps go back to
 * it through take and takeAll. BattlePassWindow repaints itself whole at the controller's Changed
 * event, so a row remembers only its level and asks for the state of its rewards anew. season()
 * presumes that the controller exists; SeasonEmblem alone also copes without one.
 */
#include "game/liveops/season/season_windows.h"

#include <fmt/format.h>

#include "engine/audio/sound_source.h"
#include "engine/core/calendar.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/liveops/every_day.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"

REGISTER(SeasonCountdown)
REGISTER(SeasonLevelRow)
REGISTER(BattlePassWindow)
REGISTER(SeasonEmblem)
REGISTER(SeasonNewsPopup)

namespace {

constexpr std::size_t kMostRewardsInNews = 6;
constexpr int kLevelsShownAhead = 3;

BattlePassController& season() {
  return *BattlePassController::Instance;
}

UIWindow* damageWarning() {
  return InventoryManager::instance ? InventoryManager::instance->playerDamageTaken.get() : nullptr;
}

// What still waits for him near the end; before that, a taste of the free line.
std::vector<StoreItem> rewardsInNews(SeasonNewsPopup::News news) {
  std::vector<StoreItem> shown;
  // Relies on the order of News, in which NearEnd and Over come last.
  if (news >= SeasonNewsPopup::News::NearEnd) {
    for (const SeasonReward reward : season().waitingRewards()) shown.push_back(season().itemOf(reward));
  } else {
    const auto& levels = season().config->levels;
    // Spreads the picks over the whole line: 30 levels give a step of 5 and show levels 5, 10 and
    // so on to 30. Fewer than six levels would give a step of 0 and an endless loop, hence the 1.
    const std::size_t step = std::max<std::size_t>(levels.size() / kMostRewardsInNews, 1);
    for (std::size_t level = step; level <= levels.size(); level += step) shown.push_back(levels[level - 1].free);
  }
  // Rounding down can yield too many: 11 levels give a step of 1 and 11 rewards, of which the
  // first six stay.
  if (shown.size() > kMostRewardsInNews) shown.resize(kMostRewardsInNews);
  return shown;
}

}  // namespace

void SeasonCountdown::onEnable() {
  start(EveryDay::watchClock([this] { refresh(); }));
}

void SeasonCountdown::refresh() {
  const BattlePassState state = season().GetBattlePassState();
  const bool isComing = state == BattlePassState::NotStartedYet;
  // Only a season still to come counts down to its start; the other states look at its end.
  const DateTime until = (isComing ? Stored::kSeasonStart : Stored::kSeasonEnd).get().value_or(DateTime());
  Translation& words = *object().find<Translation>();
  words.setParameter("time", UtilityDateTime::FormatDateTime((until - localNow()).totalSeconds()));
  words.setTerm(isComing                           ? "BattlePass/BeginsIn"
                : state == BattlePassState::Active ? "BattlePass/EndsIn"
                                                   : "BattlePass/IsOver");
}

void SeasonLevelRow::show(int level) {
  level_ = level;
  number->setText(toText(level));
  medal->setSprite(level <= season().BP_Level ? "toggle_on" : "well");
  free->show(season().itemOf({level, false}), season().stateOf({level, false}));
  premium->show(season().itemOf({level, true}), season().stateOf({level, true}));
}

void SeasonLevelRow::TakeFree() {
  // The controller refuses a reward that is not waiting, so a tap on one that is ahead, taken or
  // not owned changes nothing.
  season().take({level_, false});
}

void SeasonLevelRow::TakePremium() {
  season().take({level_, true});
}

void BattlePassWindow::show() {
  // Does nothing while such a window is already there.
  if (!findFirst<BattlePassWindow>()) open("season/BattlePassWindow");
}

void BattlePassWindow::onCreate() {
  Popup::onCreate();
  // The pool has to be set up before the first repaint, which takes its task buttons from it.
  tasks_ = {*taskTemplate, tasks};
  season().Changed.add(this, &BattlePassWindow::repaint);
  // Damage taken while the window is open brings up the warning, and onClosed hides it again.
  EventManager::StartListening(GameEvents::kPlayerDamageTaken, this, [] {
    if (UIWindow* warning = damageWarning()) warning->Show();
  });
  repaint();
}

void BattlePassWindow::onStart() {
  Popup::onStart();
  start(scrollToNextReward());
}

void BattlePassWindow::onClosed() {
  if (UIWindow* warning = damageWarning()) warning->Hide();
}

// Once the list has been laid out.
Routine BattlePassWindow::scrollToNextReward() {
  co_await nextFrame();
  const auto waiting = season().waitingRewards();
  // An index into rows_, which repaint filled in onCreate. If level 7 is the first with a reward,
  // next is 6 and the list goes to row 9, which is level 10, so that some levels ahead come into
  // view. With nothing waiting, BP_Level is itself the index of the level after it. Near the end
  // the last row is the limit.
  const int next = waiting.empty() ? season().BP_Level : waiting.front().level - 1;
  levels->show(*rows_[std::min<std::size_t>(next + kLevelsShownAhead, rows_.size() - 1)]->object().find<Rectangle>());
}

void BattlePassWindow::TakeAll() {
  season().takeAll();
}

void BattlePassWindow::repaint() {
  const BattlePassConfig& config = *season().config;
  Title->setTerm(config.titleTerm());
  emblem->setSprite(config.icon);
  showProgress();

  // The buttons go back to the pool first, so each repaint uses them again in the order of
  // TaskList.
  tasks_.giveBackAll();
  for (const auto& task : season().TaskList) tasks_.get().show(*task, task->isPremium && !season().BP_Premium);

  // Rows are added but never removed. With 12 rows and 10 levels the last two are hidden, and
  // level stays at 11 because only visible rows advance it.
  while (rows_.size() < config.levels.size())
    rows_.emplace_back(&instantiate(*levelTemplate, &levels->content->object()));
  for (int level = 1; const auto& row : rows_) {
    setShown(row, level <= std::ssize(config.levels));
    if (row->object().active()) row->show(level++);
  }

  // Fewer rewards than at the last painting means that some were taken, whether by a row or by the
  // button for all. At the first painting waiting_ is 0, so there is no sound.
  const std::size_t waitedBefore = std::exchange(waiting_, season().waitingRewards().size());
  if (waiting_ < waitedBefore) audioSource->playOnce(takeSound);
  takeAllButton->setInteractive(waiting_ > 0);
  premiumOffer->show(season().BP_Premium);
  levelOffer->setActive(Store::sells() && !season().isAtLastLevel());
}

void BattlePassWindow::showProgress() {
  const int level = season().BP_Level;
  levelText->setParameter("level", toText(level));
  // At the last level there is no further entry to read. The 0 then stands for "nothing needed",
  // which empties the text and fills the bar. Otherwise 40 points of 100 give "40/100" and a bar
  // at 0.4.
  const int needed = season().isAtLastLevel() ? 0 : season().config->levels[level].points;
  pointsText->setText(needed > 0 ? fmt::format("{}/{}", season().points(), needed) : "");
  pointsBar->setPart(needed > 0 ? static_cast<float>(season().points()) / static_cast<float>(needed) : 1);
}

void SeasonEmblem::onEnable() {
  const auto* season = BattlePassController::Instance.get();
  if (season && season->config) object().find<Image>()->setSprite(season->config->icon);
}

void SeasonNewsPopup::show(News news) {
  open("season/SeasonNewsPopup")->find<SeasonNewsPopup>()->tell(news);
}

void SeasonNewsPopup::tell(News news) {
  const BattlePassConfig& config = *season().config;
  const std::vector<StoreItem> shown = rewardsInNews(news);
  Title->setTerm(config.titleTerm());
  emblem->setSprite(config.icon);
  // Soon and Begun both tell the season's own story. When it is over, the words depend on whether
  // any reward is listed.
  message->setTerm(news < News::NearEnd    ? config.storyTerm()
                   : news == News::NearEnd ? "BattlePass/NearEnd"
                   : shown.empty()         ? "BattlePass/Over"
                                           : "BattlePass/OverWithRewards");
  rewardTemplate->SetDatasContainer(*rewards, shown);
  const bool isRunning = news == News::Begun || news == News::NearEnd;
  countdown->setActive(news != News::Over);
  openButton->setActive(isRunning);
  okButton->setActive(!isRunning);
}

void SeasonNewsPopup::OpenSeason() {
  ClosePopup();
  season().ShowUI();
}
