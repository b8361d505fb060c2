/*
 * Runs the slot machine's window: buttons ask machine_ for a spin, which is drawn and paid at
 * once, and the reels then act it out. Until a reel stops, spins_, symbols_ and jackpot_ hold back
 * what the player may not know yet. Each reel's stopped event leads to DefiningWining, and the
 * last one to stop brings up the jackpot. Adverts take a detour: the reel is remembered in
 * current_reel until the reward arrives.
 */
#include "game/npcs/slot_machine/slot_machine_ui.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/platform/services.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/npcs/slot_machine/reel.h"
#include "game/npcs/slot_machine/spin_rewards_ui.h"
#include "game/services/ad_manager.h"

REGISTER(Corvane::Inventory::SlotMachineColumn)
REGISTER(Corvane::Inventory::JackpotUI)
REGISTER(Corvane::Inventory::SlotMachineUI)
REGISTER(Corvane::Inventory::SlotMachineTrigger)

namespace Corvane::Inventory {

namespace {

constexpr float kSizeOfANewJackpot = 0.2f;
constexpr double kFlickersASecond = 9;
constexpr float kOpacityOfADarkLamp = 0.15f;

}  // namespace

void JackpotUI::Show(int gold) {
  object().setActive(true);
  // Any sum but exactly 100 gets the second picture.
  icon->setSprite(gold == SlotMachine::JACKPOT_1 ? jackpot_1 : jackpot_2);
  sum->setText(toText(gold));
  playSound("sounds/traders/jackpot");
  start(grow());
}

Routine JackpotUI::grow() {
  // Grows from a fifth to full size in real time, in 0.8 / speed seconds; speed must be above 0,
  // or the loop would not end.
  for (float size = kSizeOfANewJackpot; size < 1; size += speed * time().realDelta()) {
    icon->object().setLocalScale(kOne * size);
    co_await nextFrame();
  }
  // The loop leaves off just short of 1, so the exact size is set here.
  icon->object().setLocalScale(kOne);
}

void SlotMachineUI::onCreate() {
  Instance = this;
  // Hiding the window destroys it, and Instance is cleared first so that nobody finds the dying
  // object through it.
  Framework::General::UI::windowOf(*this)->OnHide.add(this, [this] {
    Instance = nullptr;
    destroy(&object());
  });
}

void SlotMachineUI::onStart() {
  // Matches the symbols with which a new SlotMachine begins.
  symbols_.fill(SlotMachine::kAtRest);
  for (int reel = 0; reel < SlotMachine::kReels; ++reel) {
    column(reel).reel->InitSlots(reel, SlotMachine::kAtRest);
    // The reel's number is captured by value, since the handler runs long after the loop.
    column(reel).reel->stopped.add(this, [this, reel] { DefiningWining(reel); });
  }
  AdManager::Rewarded.add(this, [this](AdManager::RewardType reward) {
    // The event also reports rewards of other types, which are no business of this window.
    if (reward == AdManager::RewardType::SlotMachine) StartRotating();
  });
}

void SlotMachineUI::onFrame() {
  // Everything is read afresh each frame, so purchases, timers and stops need no refresh of their
  // own.
  for (int reel = 0; reel < SlotMachine::kReels; ++reel) showColumn(reel);
  for (const auto currency : {TypeShopCurrency::Gold, TypeShopCurrency::Credits, TypeShopCurrency::Caps})
    showCounter(currency);
  spinPoints->setText(toText(SpinPoints::count()));
  setShown(rewardWaits, SpinPoints::canTake(0) || SpinPoints::canTake(1) || SpinPoints::canTake(2));
}

const RewardSlot& SlotMachineUI::slotOn(int reel) const {
  // Reads the window's own symbols, because after a jackpot the machine's are at rest while the
  // reels still show or approach the winning ones.
  return SlotMachine::CurrentSlot(symbols_.at(static_cast<std::size_t>(reel)), reel);
}

void SlotMachineUI::showColumn(int reel) {
  const SlotMachineColumn& parts = column(reel);
  const int untilFree = SlotMachine::secondsUntilFreeSpin(reel), untilAdvert = SlotMachine::secondsUntilAdvert(reel);
  const bool hasAdverts = AdManager::Instance && services().adverts->isReady();

  // untilFree is never negative, so exactly one of the two spin buttons is shown.
  setShown(parts.freeSpinButton, untilFree == 0);
  setShown(parts.spinButton, untilFree > 0);
  parts.freeSpinButton->setInteractive(!isSpinning(reel));
  parts.spinButton->setInteractive(!isSpinning(reel));
  parts.videoButton->setInteractive(!isSpinning(reel) && untilAdvert == 0 && hasAdverts);
  setShown(parts.timerToFreeSpeenON->object().parent(), untilFree > 0);
  parts.timerToFreeSpeenON->setText(minutesText(untilFree));
  parts.timerToVideo->setText(untilAdvert > 0 ? minutesText(untilAdvert) : "+1");

  // While the reel spins the lamp changes nine times a second: lit when the product modulo 2 is
  // below 1, as at 10.35, and dark at 11.2. On a still reel it burns for a badge or cup.
  const bool isLit = isSpinning(reel) ? std::fmod(time().realNow() * kFlickersASecond, 2) < 1 : !slotOn(reel).money();
  parts.lamp->setAlpha(isLit ? 1 : kOpacityOfADarkLamp);
}

Label& SlotMachineUI::counterOf(TypeShopCurrency currency) const {
  return currency == TypeShopCurrency::Gold   ? *goldCounter
         : currency == TypeShopCurrency::Caps ? *capCounter
                                              : *creditCounter;
}

// Without what running reels have won: it would give their stop away.
void SlotMachineUI::showCounter(TypeShopCurrency currency) {
  // With 100 gold, a spin for 10 that wins 3 leaves 93 in the purse, but 90 is shown until the
  // reel stops. A jackpot is held back until all reels have stopped.
  int shown = Purse::amountOf(currency) - (currency == TypeShopCurrency::Gold ? jackpot_ : 0);
  for (int reel = 0; reel < SlotMachine::kReels; ++reel) {
    if (isSpinning(reel) && slotOn(reel).money() == currency) shown -= slotOn(reel).number;
  }
  // Gold spent while a reel runs could push the difference below 0.
  counterOf(currency).setText(toText(std::max(shown, 0)));
}

void SlotMachineUI::OnSpinButton(int reel) {
  if (isSpinning(reel)) return;
  const auto spin = machine_.spinForGold(reel);
  // An empty result here means too little gold, so the store opens instead.
  spin ? show(reel, *spin) : OnGoldButton();
}

void SlotMachineUI::OnFreeSpinButton(int reel) {
  // A running reel must be ruled out before spinForFree is called, as that call uses up the free
  // spin.
  if (const auto spin = isSpinning(reel) ? std::nullopt : machine_.spinForFree(reel)) show(reel, *spin);
}

void SlotMachineUI::OnVideoButton(int reel) {
  if (isSpinning(reel) || SlotMachine::secondsUntilAdvert(reel) > 0 || !AdManager::Instance) return;
  // The reward event names no reel, so it is kept here for StartRotating.
  current_reel = reel;
  // The wait starts when the video is asked for, whether or not a reward follows.
  SlotMachine::lockAdvert(reel);
  AdManager::Instance->ShowVideo(AdManager::RewardType::SlotMachine);
}

void SlotMachineUI::StartRotating() {
  // Emptying current_reel makes one request worth one spin: a further reward without a new press
  // finds no reel.
  if (const auto reel = std::exchange(current_reel, std::nullopt)) show(*reel, machine_.spin(*reel));
}

void SlotMachineUI::show(int reel, SlotMachine::Spin spin) {
  spins_.at(static_cast<std::size_t>(reel)) = true;
  symbols_.at(static_cast<std::size_t>(reel)) = spin.symbol;
  // Added up, since other reels may still be running when the jackpot is drawn.
  jackpot_ += spin.jackpot;
  playSound("sounds/traders/lever");
  column(reel).reel->StartRotating(spin.symbol);
}

void SlotMachineUI::DefiningWining(int reel) {
  // Comes first, so that the counters release this reel's prize and the check below counts it as
  // stopped.
  spins_.at(static_cast<std::size_t>(reel)) = false;
  const auto money = slotOn(reel).money();
  playSound(money ? "sounds/traders/coins" : "sounds/traders/bell");
  if (money) {
    // Only a picture of the payment; the purse received the money when the spin was drawn.
    InventoryMain::Instance->AnimationFlay(column(reel).reel->object().position(),
                                           counterOf(*money).object().position(), Purse::iconOf(*money));
  }
  // All reels must be still, because showJackpot sets every strip at once.
  if (jackpot_ > 0 && !isSpinning(0) && !isSpinning(1) && !isSpinning(2)) showJackpot();
}

// What has won it is used up, and the reels go back.
void SlotMachineUI::showJackpot() {
  // Emptying jackpot_ also lets the gold counter show the sum from the next frame on.
  jackpotPopup->Show(std::exchange(jackpot_, 0));
  for (int reel = 0; reel < SlotMachine::kReels; ++reel) {
    // Taken from the machine and not set to kAtRest, since a reel may have been spun again after
    // the winning draw.
    symbols_.at(static_cast<std::size_t>(reel)) = machine_.symbolOn(reel);
    column(reel).reel->turnTo(static_cast<float>(machine_.symbolOn(reel)));
  }
}

void SlotMachineUI::OnGoldButton() {
  GameManager::Instance->OpenStore("SlotMachine", "coins");
}

void SlotMachineUI::OnSpinRewardsButton() {
  spinRewards->OnRewardInfo();
  Framework::General::UI::windowOf(*spinRewards)->Show();
}

void SlotMachineTrigger::ShowWindow() {
  // Without a window to show, nothing is opened.
  if (const SlotMachineUI* machine = InventoryManager::GetSlotMachineWindowUI(true)) open(*machine);
}

}  // namespace Corvane::Inventory
