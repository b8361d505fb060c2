/*
 * Runs a prize wheel that is paid for by watching an advert. ShowAds starts the wait and the
 * video; the reward event leads to OpenRewardSecretBox, which records a debt in PrizeWheel, fills
 * the sectors and opens the window. Spin starts WheelRoutine, which draws the winner, brakes on it
 * and has it paid in MoveFinish. GetPrize settles an unfinished wheel on start, on quit and when
 * the window is disabled, so the prize does not depend on the spin being watched to its end.
 */
#include "game/store/boxes/store_secret_box.h"

#include <cmath>

#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/windows/audio_manager.h"
#include "game/services/ad_manager.h"
#include "game/store/boxes/prize_wheel.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/ui/popups/no_internet_connection_popup.h"

REGISTER(WheelItem)
REGISTER(StoreSecretBox)
REGISTER(RewardSecretBox)
REGISTER(StoreSecretBoxPreview)

namespace {

constexpr std::size_t kRareItemsShown = 4;
constexpr int kSectors = 8;
constexpr float kDegreesOfSector = 360.0f / kSectors;
// In degrees and seconds.
constexpr float kFullSpeed = 500, kSpeedingUp = 135;
// Counted from the start of the spin, so it includes the 500 / 135, or about 3.7, seconds of
// speeding up.
constexpr double kSecondsUntilItStops = 5;
constexpr float kLastTurns = 4 * 360;
constexpr double kSecondsToSeeSector = 0.6;

// Half a sector is added because each sector is centred on a multiple of 45 degrees: 22 degrees
// still gives 0, 23 gives 1, and -23 gives -1.
int sectorAt(float angle) {
  return roundedDown(angle / kDegreesOfSector + 0.5f);
}

}  // namespace

void WheelItem::show(const StoreItem* line) {
  icon->setSprite(line ? line->icon() : "nothing");
  counter->setText(line && line->number > 1 ? toText(line->number) : "");
  light->setActive(false);
}

void StoreSecretBox::onCreate() {
  Instance = this;
  AdManager::Rewarded.add(this, [this](AdManager::RewardType type) {
    if (type == AdManager::RewardType::SecretBox) OpenRewardSecretBox();
  });
}

int StoreSecretBox::GetTimeToReadyReward() const {
  return PrizeWheel::secondsToWait();
}

void StoreSecretBox::OpenSecretBox() {
  clearChildren(*rareItems);
  rareItemTemplate->SetDatasContainer(*rareItems, PrizeWheel::rareItems(StorePacks::Instance->pack0, kRareItemsShown));
  secretBox->setActive(true);
}

void StoreSecretBox::ShowAds() {
  secretBox->setActive(false);
  if (GetTimeToReadyReward() >= 0 || !AdManager::Instance) return;
  if (!GameManager::IsInternetAvailable()) return NoInternetConnectionPopup::show();
  PrizeWheel::beginWait();
  AdManager::Instance->ShowVideo(AdManager::RewardType::SecretBox);
}

void StoreSecretBox::OpenRewardSecretBox() {
  // An older wheel that is still owed must be settled first, as fillWheel replaces its sectors and
  // its drawn target.
  GetPrize();
  PrizeWheel::owePrize();
  fillWheel();
  if (wheelPack.empty() || !Store::Instance->isOpen()) return GetPrize();

  std::size_t place = 0;
  // The window is still closed here, so inactive sectors must be found too. Their order is the
  // index into wheelPack that `target` uses later.
  for (WheelItem* sector : wheel->findAllBelow<WheelItem>(Inactive::Include)) {
    sector->show(place < wheelPack.size() ? &wheelPack[place] : nullptr);
    ++place;
  }
  current_angle = kDegreesOfSector * static_cast<float>(dice().below(0, kSectors));
  turnTo(current_angle);
  spinButton->object().setActive(true);
  stopButton->object().setActive(false);
  TakeRewardWnd->setActive(false);
  rewardSecretBox->setActive(true);
}

void StoreSecretBox::fillWheel() {
  wheelPack = PrizeWheel::fill(StorePacks::Instance->pack0);
  for (StoreItem& line : wheelPack) {
    if (line.item == ItemName::Resources_Gold) line.number = prizeGold;
  }
  target = -1;
}

void StoreSecretBox::Spin() {
  if (turning_ || !PrizeWheel::isPrizeOwed()) return;
  stoped = false;
  turning_ = start(WheelRoutine());
}

Routine StoreSecretBox::WheelRoutine() {
  spinButton->object().setActive(false);
  stopButton->object().setActive(true);
  const double end = time().realNow() + kSecondsUntilItStops;
  float speed = 0;
  // Full speed is reached in any case; after that the wheel runs on until Stop is pressed or the
  // time is up.
  while (speed < kFullSpeed || (!stoped && time().realNow() < end)) {
    speed = moveTowards(speed, kFullSpeed, kSpeedingUp * time().realDelta());
    stopButton->setInteractive(speed == kFullSpeed);
    turnTo(current_angle - speed * time().realDelta());
    co_await nextFrame();
  }
  stopButton->setInteractive(false);
  target = PrizeWheel::ChooseWinItem(wheelPack);
  co_await slowDown(speed);

  wheel->findAllBelow<WheelItem>().at(static_cast<std::size_t>(target))->light->setActive(true);
  co_await realSeconds(kSecondsToSeeSector);
  MoveFinish();
}

// The nearer the winning sector comes to the pointer, the slower the wheel may go.
Routine StoreSecretBox::slowDown(float speed) {
  // Target 3 gives 135 - 1440 = -1305. The angle is first wrapped into one turn, so the target
  // lies below it and the wheel keeps its direction for several turns.
  const float target_angle = kDegreesOfSector * static_cast<float>(target) - kLastTurns;
  current_angle = wrap(current_angle, 360);
  while (current_angle != target_angle) {
    // With 90 degrees to go the limit is 90 / 3 + 2 = 32. The 2 keeps the speed above zero near
    // the end, so that the wheel does land on its target.
    const float limit = std::min(kFullSpeed, std::abs(current_angle - target_angle) / 3 + 2);
    speed = moveTowards(speed, limit, 2 * time().realDelta() * (speed + 5));
    turnTo(moveTowards(current_angle, target_angle, 4 * speed * time().realDelta()));
    co_await nextFrame();
  }
}

void StoreSecretBox::turnTo(float angle) {
  // Compared before current_angle is overwritten, so it ticks just when another sector comes to
  // the pointer.
  if (sectorAt(angle) != sectorAt(current_angle)) Framework::General::AudioManager::AudioPlayOneShot({tickSound});
  current_angle = angle;
  wheel->setLocalRotation(Rotation::fromEuler({0, 0, angle}));
}

void StoreSecretBox::MoveFinish() {
  const StoreItem& winItem = wheelPack.at(static_cast<std::size_t>(target));
  PrizeWheel::pay(winItem);
  stopButton->object().setActive(false);
  winItemObject->SetItemFromStoreItem(winItem);
  TakeRewardWnd->setActive(true);
  Framework::General::AudioManager::AudioPlayOneShot({winSound});
}

void StoreSecretBox::OnTakeButton() {
  const StoreItem& winItem = wheelPack.at(static_cast<std::size_t>(target));
  rewardSecretBox->setActive(false);
  if (winItem.item != ItemName::Resources_Gold) Store::Instance->OpenMailBoxWindow();
  Store::Instance->fly(winItem, winItemObject->object().position());
}

void StoreSecretBox::GetPrize() {
  // Stopped first, so that the routine cannot go on to MoveFinish and pay as well.
  turning_.stop();
  if (!PrizeWheel::isPrizeOwed()) return;
  // The wheel of a game that has ended is no longer known.
  if (wheelPack.empty()) fillWheel();
  // A winner that was drawn before the wheel stood still is kept, not drawn again.
  if (target < 0) target = PrizeWheel::ChooseWinItem(wheelPack);
  if (target >= 0) PrizeWheel::pay(wheelPack[static_cast<std::size_t>(target)]);
}

void RewardSecretBox::onDisable() {
  if (StoreSecretBox::Instance) StoreSecretBox::Instance->GetPrize();
}

void StoreSecretBoxPreview::onFrame() {
  const int wait = PrizeWheel::secondsToWait();
  // A wait of 0 still counts as waiting, as it does in ShowAds.
  freeButton->object().setActive(wait < 0);
  freeButton->setInteractive(AdManager::Instance);
  waitingFree->setActive(wait >= 0);
  if (wait >= 0) timerText->setText(replaced(wait < kSecondsInHour ? minutesText(wait) : hoursText(wait), ":", " : "));
}
