/*
 * Lays a talk out on two sides, switching name, words and picture to whoever speaks while the
 * other side listens. refresh() lets the base window go first, then adds the hint for the next tap
 * and, at the last text of an offer, the reward. Closing the window also puts the supplies away.
 */
#include "game/quests/windows/quest_dialogue_window.h"

#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/widgets/label.h"
#include "game/quests/windows/give_supplies_dialog_ui.h"
#include "game/quests/windows/quest_item_strips.h"
#include "game/quests/windows/speakers.h"

REGISTER(QuestDialogueWindow)

namespace {

// The "C" of these terms is Cyrillic.
std::string partOfHint(const std::string& part) {
  // With a Latin "C" this would be another key, and the term would not be found.
  return localisation().textOrTerm("Quest_Popup/TapСontinue/" + part);
}

}  // namespace

void QuestDialogueWindow::refresh() {
  DialogueWindow::refresh();
  TextTouch->setText(tapHint());
  reward->showRewardOf(isOffering() && isAtLastText() ? quest() : nullptr);
}

void QuestDialogueWindow::showSpeaker() {
  const std::string who = speaker();
  const bool isHero = isSurvivor(who);
  // A name and its words are hidden together.
  giverNameText->object().parent()->setActive(!isHero);
  heroNameText->object().parent()->setActive(isHero);
  (isHero ? heroNameText : giverNameText)->setText(localisation().textOr(nameTermOf(who), who));
  (isHero ? heroMessageText : giverMessageText)->setText(bodyText());
  (isHero ? heroImage : giverImage)->showSpeaking(who, isMarked("Ghost"));
  (isHero ? giverImage : heroImage)->showListening();
}

std::string QuestDialogueWindow::tapHint() const {
  const std::string howToGoOn = partOfHint(input().isTouchScreen() ? "Message" : "Message_Keys");
  // The start is looked for first, so it wins if both are marked: its prefix, a space, then how to
  // go on.
  for (const std::string marker : {"QuestStart", "QuestEnd"}) {
    if (isMarked(marker)) return partOfHint(marker + "Prefix") + " " + howToGoOn;
  }
  return howToGoOn;
}

void QuestDialogueWindow::onDisable() {
  DialogueWindow::onDisable();
  supplies->object().setActive(false);
}
