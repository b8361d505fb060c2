#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/store/catalogue/pack_data.h"

class Button;
class Image;
class Item;
class Label;
class Sound;

// One sector of the wheel.
class WheelItem : public Component {
 public:
  void show(const StoreItem* line);  // none leaves it empty

  Ref<Image> icon;
  Ref<Label> counter;
  Ref<Object> light;  // it has won

  FIELDS(icon, counter, light)
};

// The wheel as the player meets it: a glimpse of its prizes, the advert, the spin, and the prize.
class StoreSecretBox : public Component {
 public:
  static inline PerRun<Ref<StoreSecretBox>> Instance;

  int GetTimeToReadyReward() const;  // seconds; below 0 when it can be had

  void OpenSecretBox();
  void ShowAds();
  void Spin();
  void Stop() { stoped = true; }
  void OnTakeButton();
  // Pays for a wheel that the player has left before it stood still.
  void GetPrize();

  void onCreate() override;
  void onStart() override { GetPrize(); }
  void onQuit() override { GetPrize(); }

  Ref<Object> secretBox;  // the glimpse
  Ref<Object> rareItems;
  Ref<Item> rareItemTemplate;
  Ref<Object> rewardSecretBox;  // the wheel's window
  Ref<Object> wheel;
  Ref<Button> spinButton, stopButton;
  Ref<Object> TakeRewardWnd;
  Ref<Item> winItemObject;
  Ref<Sound> tickSound, winSound;
  int prizeGold = 1;

  FIELDS(secretBox, rareItems, rareItemTemplate, rewardSecretBox, wheel, spinButton, stopButton, TakeRewardWnd,
         winItemObject, tickSound, winSound, prizeGold)
  OPERATIONS(OpenSecretBox, ShowAds, Spin, Stop, OnTakeButton)

 private:
  void OpenRewardSecretBox();
  void fillWheel();
  Routine WheelRoutine();
  Routine slowDown(float speed);
  void turnTo(float angle);
  void MoveFinish();

  std::vector<StoreItem> wheelPack;  // what stands on the sectors
  int target = -1;                   // the one that wins, once that is drawn
  float current_angle = 0;
  bool stoped = false;
  RoutineHandle turning_;
};

// On the wheel's window: however that is closed, the prize is paid.
class RewardSecretBox : public Component {
 public:
  void onDisable() override;
};

// The wheel's card: its button, or how long there is to wait.
class StoreSecretBoxPreview : public Component {
 public:
  void onEnable() override { onFrame(); }
  void onFrame() override;

  Ref<Button> freeButton;
  Ref<Object> waitingFree;
  Ref<Label> timerText;

  FIELDS(freeButton, waitingFree, timerText)
};
