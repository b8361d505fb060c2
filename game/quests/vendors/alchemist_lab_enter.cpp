/*
 * Lets the laboratory's rock door follow the hero: on entry the quest controller decides whether
 * it opens, on leaving it shuts.
 */
#include "game/quests/vendors/alchemist_lab_enter.h"

#include "engine/animation/animator.h"
#include "game/core/if_present.h"
#include "game/quests/vendors/alchimist_quest_controller.h"

REGISTER(AlchemistLabEnter)

void AlchemistLabEnter::onStart() {
  setShown(intoAlchemistSceneExit, false);
  // heroEntered uses the controller without a check, so the area can't stay active where there is
  // none.
  if (!AlchimistQuestController::Instance) object().setActive(false);
}

void AlchemistLabEnter::heroEntered() {
  setDoor(AlchimistQuestController::Instance->AtAlchemistDoor());
}

void AlchemistLabEnter::setDoor(bool isOpen) {
  if (std::exchange(isDoorOpen, isOpen) != isOpen && wallDoorAnim) wallDoorAnim->setTrigger(isOpen ? "Open" : "Close");
}
