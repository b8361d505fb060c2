#pragma once

#include "engine/core/per_run.h"
#include "game/npcs/slot_machine/slot_machine.h"
#include "game/npcs/window_trigger.h"

class Button;
class Image;
class Label;

namespace Corvane::Inventory {

class Reel;
class SpinRewardsUI;

// One reel of the slot machine's window, with its buttons.
class SlotMachineColumn : public Component {
 public:
  Ref<Reel> reel;
  Ref<Button> spinButton, freeSpinButton, videoButton;
  Ref<Label> timerToFreeSpeenON;
  Ref<Label> timerToVideo;
  Ref<Image> lamp;  // flickers while it runs, and stays lit for a badge or a cup

  FIELDS(reel, spinButton, freeSpinButton, videoButton, timerToFreeSpeenON, timerToVideo, lamp)
};

// Shows what three of a kind have won.
class JackpotUI : public Component {
 public:
  void Show(int gold);
  void Close() { object().setActive(false); }

  Ref<Image> icon;
  Ref<Label> sum;
  std::string jackpot_1, jackpot_2;  // pictures
  float speed = 8;

  FIELDS(icon, sum, jackpot_1, jackpot_2, speed)
  OPERATIONS(Close)

 private:
  Routine grow();
};

// The window of the one-armed bandit. It exists only while it is open.
class SlotMachineUI : public Component {
 public:
  static inline PerRun<Ref<SlotMachineUI>> Instance;

  void OnSpinButton(int reel);
  void OnFreeSpinButton(int reel);
  void OnVideoButton(int reel);
  void OnGoldButton();
  void OnSpinRewardsButton();
  void StartRotating();  // the reel whose advert was watched

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  std::vector<Ref<SlotMachineColumn>> columns{SlotMachine::kReels};
  Ref<Label> goldCounter, creditCounter, capCounter;
  Ref<Label> spinPoints;
  Ref<Object> rewardWaits;
  Ref<JackpotUI> jackpotPopup;
  Ref<SpinRewardsUI> spinRewards;

  FIELDS(columns, goldCounter, creditCounter, capCounter, spinPoints, rewardWaits, jackpotPopup, spinRewards)
  OPERATIONS(OnSpinButton, OnFreeSpinButton, OnVideoButton, OnGoldButton, OnSpinRewardsButton)

 private:
  SlotMachineColumn& column(int reel) const { return *columns.at(static_cast<std::size_t>(reel)); }
  bool isSpinning(int reel) const { return spins_.at(static_cast<std::size_t>(reel)); }
  const RewardSlot& slotOn(int reel) const;
  void show(int reel, SlotMachine::Spin spin);
  void DefiningWining(int reel);
  void showJackpot();
  Label& counterOf(TypeShopCurrency currency) const;
  void showCounter(TypeShopCurrency currency);
  void showColumn(int reel);

  SlotMachine machine_;
  std::array<int, SlotMachine::kReels> symbols_;   // as they are seen, or will be when their reel stands
  std::array<bool, SlotMachine::kReels> spins_{};  // that are paid, and not yet to be seen
  int jackpot_ = 0;                                // the same, until all reels stand
  std::optional<int> current_reel;                 // that waits for its advert
};

// Stands on a slot machine, and opens its window.
class SlotMachineTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;
};

}  // namespace Corvane::Inventory
