/*
 * Leads the survivor's talk with the raiders, by the radio's call and face to face with their
 * boss. The trigger reads the stored standing and picks an answer: tasks, the quest list, the raid
 * or the share window. The dialog shows a text with one button, and the button's handler moves the
 * standing on through RadioRaiders, which refuses steps out of turn.
 */
#include "game/events/radio/raider_dialog.h"

#include "engine/widgets/translation.h"
#include "game/core/windows/ui_window.h"
#include "game/events/radio/radio_ui.h"
#include "game/events/radio/raider_status.h"
#include "game/events/radio/raider_ui.h"
#include "game/quests/radio/quest_old.h"
#include "game/world/scene_effects.h"

REGISTER(Corvane::Inventory::RaiderDialog)
REGISTER(Corvane::Inventory::RaiderTrigger)

namespace Corvane::Inventory {

void RaiderDialog::explainCall() {
  show("Raiders/Raids_Title", "Raiders/Raids_Message", *okButton);
}

void RaiderDialog::setTasks() {
  // The standing moves to TasksGiven before the text appears, so the tasks are his however he
  // closes the window.
  RadioRaiders::takeTasks();
  show("Raiders/Raider_Name", "Raiders/CompleteAllQuest_Label", *okButton);
}

void RaiderDialog::proposeRaid() {
  show("Raiders/Raider_Name", "Raiders/ProposalMessage_Reid", *agreeButton);
}

void RaiderDialog::show(const char* titleTerm, const char* descriptionTerm, const Object& button) {
  title->setTerm(titleTerm);
  description->setTerm(descriptionTerm);
  // Comparing addresses leaves exactly one of the two buttons active, so button must be one of
  // them.
  for (Object* one : {okButton, agreeButton}) one->setActive(one == &button);
  Framework::General::UI::windowOf(*this)->Show();
}

void RaiderDialog::Ok() {
  // This button also closes the text of setTasks. By then the standing is TasksGiven, so
  // answerCall returns false and the radio isn't told again.
  if (RadioRaiders::answerCall() && RadioUI::Instance) RadioUI::Instance->showAnswerToRaiders();
  Framework::General::UI::windowOf(*this)->Hide();
}

void RaiderDialog::Agree() {
  RadioRaiders::agreeToRaid();
  Framework::General::UI::windowOf(*this)->Hide();
}

void RaiderTrigger::ShowWindow() {
  RaiderDialog* raiderDialog = find<RaiderDialog>("RaiderDialog");
  if (!raiderDialog) return;
  switch (RadioRaiders::kStatus.get()) {
    using enum RadioRaiders::Standing;
    case CallAnswered:
      return raiderDialog->setTasks();
    case TasksGiven:
      if (QuestOld::Instance) QuestOld::Instance->openListForRaider();
      return;
    case TasksDone:
      return raiderDialog->proposeRaid();
    case RaidAgreed:
      if (const RaiderUI* deal = find<RaiderUI>("Raider")) open(*deal);
      return;
    default:
      // None, Cheated, Shared, Settled and TasksRejected all end here.
      return tellPlayer("Raiders/RaidersNoJob");
  }
}

}  // namespace Corvane::Inventory
