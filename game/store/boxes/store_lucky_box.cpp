/*
 * Shows the steps towards the lucky box and offers its adverts. When a reward of the type LuckyBox
 * arrives, UpdateLukyBox counts it and sends kAdvertsChanged, on which the card redraws its steps.
 * A complete box is not unpacked here but handed to the loot box window.
 */
#include "game/store/boxes/store_lucky_box.h"

#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/services/ad_manager.h"
#include "game/store/boxes/lucky_box.h"
#include "game/store/boxes/store_loot_box.h"
#include "game/store/shop/store_panels.h"
#include "game/store/store_events.h"

REGISTER(LuckyBoxStep)
REGISTER(StoreLuckyBox)
REGISTER(StoreLuckyBoxPreview)

namespace {

void showSteps(const Object& row) {
  int stepNumber = 0;
  // Steps are numbered from 0 by their place below the row; leaving out the inactive ones would
  // shift the numbers of the rest.
  for (LuckyBoxStep* step : row.findAllBelow<LuckyBoxStep>(Inactive::Include)) step->FillInfo(stepNumber++);
}

}  // namespace

void LuckyBoxStep::FillInfo(int stepNumber) {
  // With two adverts watched, steps 0 and 1 have the tick and step 2 is the current one.
  setShown(current, stepNumber == LuckyBox::advertsWatched());
  setShown(tick, stepNumber < LuckyBox::advertsWatched());
}

// An advert counts even if the window has been closed before its end.
void StoreLuckyBox::onCreate() {
  AdManager::Rewarded.add(this, [this](AdManager::RewardType type) {
    if (type == AdManager::RewardType::LuckyBox) UpdateLukyBox();
  });
}

void StoreLuckyBox::OpenWindow(const std::string& packID) {
  open(packID);
  UpdateSteps();
  UpdateButtonsState();
}

void StoreLuckyBox::ShowAd() {
  if (LuckyBox::takesAdvert() && AdManager::Instance) AdManager::Instance->ShowVideo(AdManager::RewardType::LuckyBox);
}

void StoreLuckyBox::UpdateLukyBox() {
  LuckyBox::countAdvert();
  EventManager::TriggerEvent(StoreEvents::kAdvertsChanged + ID);
  UpdateSteps();
}

void StoreLuckyBox::OpenLuckyBox() {
  Close();
  StoreCore::Instance->storeLootBox->FillInfo(ID, StoreLootBox::Source::Lucky);
}

void StoreLuckyBox::UpdateSteps() {
  showSteps(*boxSteps);
  shine->setActive(LuckyBox::isComplete());
  // The divisor is the number of gaps between five steps, not of the steps: two adverts give 0.5,
  // and four give 1.
  viewingProgress->setValue(static_cast<float>(LuckyBox::advertsWatched()) / (LuckyBox::kAdvertsNeeded - 1));
}

void StoreLuckyBox::UpdateButtonsState() {
  const int wait = LuckyBox::secondsToWait();
  openButton->setActive(LuckyBox::isComplete());
  watchButton->object().setActive(!LuckyBox::isComplete());
  // During a wait the button stays visible but can't be pressed, and the timer below tells why.
  watchButton->setInteractive(LuckyBox::takesAdvert() && AdManager::Instance);
  timerLabel->setActive(wait > 0);
  timerText->setText(replaced(hoursText(wait), ":", " : "));
}

void StoreLuckyBoxPreview::FillInfo() {
  PackCard::FillInfo();
  // LuckyBox::open sends the same event, so the steps are also redrawn when the box has been
  // opened and the count is back at 0.
  listen(StoreEvents::kAdvertsChanged + packID(), [this] { showSteps(*adSteps); });
  showSteps(*adSteps);
}

void StoreLuckyBoxPreview::OpenLukyBox() {
  StoreCore::Instance->storeLuckyBox->OpenWindow(packID());
}
