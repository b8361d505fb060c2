#pragma once

#include "engine/widgets/component_pool.h"
#include "game/liveops/tasks/task_widgets.h"
#include "game/ui/popups/popup.h"

class Item;
class PremiumOffer;
class RewardCard;
class ScrollView;
class Sound;
class Translation;

// Counts down to the season's start, or once it has begun to its end.
class SeasonCountdown : public Component {
 public:
  void onEnable() override;

 private:
  void refresh();
};

// One level in the season's window, with its two rewards.
class SeasonLevelRow : public Component {
 public:
  void show(int level);
  void TakeFree();
  void TakePremium();

  Ref<Label> number;
  Ref<Image> medal;
  Ref<RewardCard> free, premium;

  FIELDS(number, medal, free, premium)
  OPERATIONS(TakeFree, TakePremium)

 private:
  int level_ = 0;
};

// The season's window: tasks on the left, levels on the right.
class BattlePassWindow : public Popup {
 public:
  static void show();
  void TakeAll();

  void onCreate() override;
  void onStart() override;

  Ref<GameTasks::BaseTaskButtonUI> taskTemplate;
  Ref<SeasonLevelRow> levelTemplate;
  Ref<Translation> Title, levelText;
  Ref<Image> emblem;
  Ref<Label> pointsText;
  Ref<Slider> pointsBar;
  Ref<Object> tasks, levelOffer;
  Ref<ScrollView> levels;
  Ref<Button> takeAllButton;
  Ref<PremiumOffer> premiumOffer;
  Ref<Sound> takeSound;

  FIELDS(taskTemplate, levelTemplate, Title, levelText, emblem, pointsText, pointsBar, tasks, levelOffer, levels,
         takeAllButton, premiumOffer, takeSound)
  OPERATIONS(TakeAll)

 private:
  void onClosed() override;
  void repaint();
  void showProgress();
  Routine scrollToNextReward();

  ComponentPool<GameTasks::BaseTaskButtonUI> tasks_;
  std::vector<Ref<SeasonLevelRow>> rows_;
  std::size_t waiting_ = 0;  // rewards, when it was last painted
};

// An image that is the season's own, while there is one.
class SeasonEmblem : public Component {
 public:
  void onEnable() override;
};

// Tells that a season is coming, has begun, is about to end, or is over.
class SeasonNewsPopup : public Popup {
 public:
  MEMBER_ENUM(News, Soon, Begun, NearEnd, Over)

  static void show(News news);
  void OpenSeason();

  Ref<Item> rewardTemplate;
  Ref<Translation> Title, message;
  Ref<Image> emblem;
  Ref<Object> rewards, countdown, openButton, okButton;

  FIELDS(rewardTemplate, Title, message, emblem, rewards, countdown, openButton, okButton)
  OPERATIONS(OpenSeason)

 private:
  void tell(News news);
};
