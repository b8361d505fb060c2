/*
 * Draws the energy bar and its countdown, and swaps it for a free-running panel while energy is
 * free. The bar follows the game manager's change event, whereas both countdowns are worked out
 * anew each frame from stored or shared times. The free countdown finds the panel manager above it
 * and has it end the period, which brings the normal bar back.
 */
#include "game/global_map/hud/energy_panels.h"

#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/energy_generator_behaviour.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/share_manager.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/hud/location_timer.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/map_values.h"
#include "game/global_map/push_controller.h"

REGISTER(EnergyTimer)
REGISTER(EnergyPanelManagerBehaviour)
REGISTER(FreeEnergyTimer)

namespace {

constexpr float kLowBelow = 30;
constexpr float kMediumBelow = 70;
// Turns missing energy into waiting time: 25 points short gives 25 * 72 = 1800 seconds, half an
// hour.
constexpr float kSecondsPerEnergy = 72;
constexpr int kFullReminder = 2000;

}  // namespace

void EnergyTimer::onStart() {
  if (!GameManager::Instance) return;
  cancelReminders();
  GameManager::Instance->EnergyChange.add(this, &EnergyTimer::OnEnergyChanged);
  // Draws the present value by hand, as the subscription only reports later changes.
  OnEnergyChanged(GameManager::Instance->Energy());
}

void EnergyTimer::OnEnergyChanged(float energy) {
  // Text and bar drop the fraction, so 45.9 reads 45. The checks below use the exact value: 29.9
  // is still low, 30 is medium and 70 takes the full sprite.
  reText->setText(toText(towardZero(energy)));
  slider->setRange(0, GameManager::kFullEnergy);
  slider->setValue(std::trunc(energy));
  BlueImageHide->setActive(energy < GameManager::kFullEnergy);
  imageFill->setSprite(energy < kLowBelow ? spriteLow : energy < kMediumBelow ? spriteMed : spriteFull);
}

void EnergyTimer::onFrame() {
  const auto* generator = EnergyGeneratorBehaviour::Instance.get();
  const auto* clock = ShareManager::Instance.get();
  // The image doubles as the sign that the bar is not full, so a full bar shows no countdown.
  if (!generator || !clock || !BlueImageHide->active()) return timer->setText("");
  timer->setText(LocationTimer::textOf(std::max(generator->TimeNextEnergy - clock->CurrentDateGlobal(), 0)));
}

void EnergyTimer::onPause(bool paused) {
  if (!paused) return cancelReminders();
  // Without a game manager nothing counts as missing, and no reminder is set.
  const float missing = GameManager::Instance ? GameManager::kFullEnergy - GameManager::Instance->Energy() : 0;
  if (missing > 0)
    scheduleReminder(kFullReminder, missing * kSecondsPerEnergy, "EnergyIsFull_Title", "EnergyIsFull_Message", "Bell");
}

void EnergyPanelManagerBehaviour::onStart() {
  const bool isFree = FreeEnergyController::IsEnergyFree();
  freeEnergyPanel->setActive(isFree);
  energyPanel->setActive(!isFree);
}

void EnergyPanelManagerBehaviour::EnableNormalEnergyPanel() {
  FreeEnergyController::endPeriod();
  freeEnergyPanel->setActive(false);
  energyPanel->setActive(true);
}

void FreeEnergyTimer::onFrame() {
  if (const int left = FreeEnergyController::secondsLeft(); left > 0) return timer->setText(hoursText(left));
  // Reached once no seconds are left. This component must sit below an object that carries the
  // panel manager, since the result is used unchecked.
  object().findAbove<EnergyPanelManagerBehaviour>()->EnableNormalEnergyPanel();
}
