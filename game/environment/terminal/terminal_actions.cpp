/*
 * Carries out the lines of a terminal's menu and remembers them between visits. `DoAction` does
 * the work of a press, and most kinds then store a flag under `SaveName`, some a second one with
 * the suffix that `LoadPlayerPrefs` reads back into `NeedUpdate`. On the next visit `onStart`
 * looks at the first flag and restores the effect, in several kinds by simply running `DoAction`
 * again.
 */
#include "game/environment/terminal/terminal_actions.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/settings_extension.h"
#include "game/environment/terminal/door_pc_lock.h"

REGISTER(TerminalAction)
REGISTER(HackComputerActionInteractable)
REGISTER(HackComputerAction)
REGISTER(HackComputerActionEmptyButton)
REGISTER(HackComputerActionFalseButton)
REGISTER(ExctinguishFireReactorAction)
REGISTER(OpenDoorAction)
REGISTER(SendMessageAction)

namespace {

constexpr const char* kUpdatedSuffix = "update";
constexpr float kSecondsOfHacking = 2;

}  // namespace

void TerminalAction::LoadPlayerPrefs() {
  NeedUpdate = SettingsExtension::GetBool(SaveName + kUpdatedSuffix);
}

bool TerminalAction::wasDone() const {
  return SettingsExtension::GetBool(SaveName);
}

void TerminalAction::saveAsDone() const {
  SettingsExtension::SetBool(SaveName, true);
}

void TerminalAction::saveAsUpdated() const {
  saveAsDone();
  SettingsExtension::SetBool(SaveName + kUpdatedSuffix, true);
}

void TerminalAction::forget() const {
  SettingsExtension::SetBool(SaveName, false);
  SettingsExtension::SetBool(SaveName + kUpdatedSuffix, false);
}

void TerminalAction::switchTerminalOff() const {
  // The lock is looked for on the action's own object; without one this does nothing.
  if (auto* terminal = object().find<DoorPCLock>()) terminal->canInteract = false;
}

void HackComputerActionInteractable::onStart() {
  LoadPlayerPrefs();
  // The call is virtual, so a `HackComputerAction` that was done also switches its terminal off
  // again here.
  if (wasDone()) DoAction();
}

void HackComputerActionInteractable::DoAction() {
  // The flags are stored at once and the message follows two seconds later, so leaving in between
  // does not lose the hack: the next visit sends it.
  callLater(this, &HackComputerActionInteractable::SendMessage, kSecondsOfHacking);
  NeedUpdate = true;
  saveAsUpdated();
}

void HackComputerActionInteractable::SendMessage() {
  tellQuests(this, "ComputerHacked");
  // The second message names the computer, for quests that wait for this one.
  tellQuests(this, "ComputerHacked:" + SaveName);
}

void HackComputerAction::DoAction() {
  switchTerminalOff();
  HackComputerActionInteractable::DoAction();
}

void HackComputerActionEmptyButton::DoAction() {
  logInfo("ButtonClicked");
}

void HackComputerActionFalseButton::onStart() {
  if (wasDone()) DoAction();
}

void HackComputerActionFalseButton::DoAction() {
  NeedUpdate = true;
  saveAsDone();
}

void ExctinguishFireReactorAction::onStart() {
  if (wasDone()) DoAction();
}

void ExctinguishFireReactorAction::DoAction() {
  switchTerminalOff();
  tellQuests(this, "ReactorExtinguished");
  saveAsDone();
}

void OpenDoorAction::onStart() {
  LoadPlayerPrefs();
  // Not `DoAction`, which would play the sound and tell the quests again at each visit.
  if (wasDone()) openDoor();
}

void OpenDoorAction::DoAction() {
  openDoor();
  tellQuests(this, "FriendGrave_DoorOpen");
  if (DoorAudio) DoorAudio->play();
  saveAsUpdated();
}

void OpenDoorAction::openDoor() {
  if (DoorAnimator) DoorAnimator->setFlag("OpenDoor", true);
}

void SendMessageAction::DoAction() {
  tellQuests(this, Message);
  if (StopInteraction) switchTerminalOff();
}
