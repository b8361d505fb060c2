/*
 * Decides when an alert may speak, and dresses the lines of alerts and offers. awaitItsTurn()
 * notes blows and asks for the next alert, while mustWait() holds back those of a quest until the
 * player is free, his HUD is seen and the time in calmFrom_ has passed. During a talk, refresh()
 * sets the speaker's term on the line before SetState() looks it up. When the talk is over, the
 * next quest check is ordered and the end of the interaction is broadcast.
 */
#include "game/quests/windows/quest_talks.h"

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/broadcasts.h"
#include "game/core/game_events.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/reward_popups.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"

REGISTER(AlertTextTemplate)
REGISTER(QuestAlertWindow)
REGISTER(QuestDialogueWindow)

namespace {

constexpr float kSecondsUntilNextQuest = 5;
constexpr double kSecondsAfterBlow = 1.2;

// The "C" of these terms is Cyrillic.
std::string tapHint(const std::string& part) {
  return localisation().textOrTerm("Quest_Popup/TapСontinue/" + part);
}

bool isLoading() {
  const LocationLoader* loader = LocationLoader::Instance;
  // The screen still counts as loading while it fades out after the change of scene.
  return loader && (LocationLoader::isChangingScene() || loader->canvasGroup->opacity() > 0);
}

std::string withoutColours(std::string text) {
  // "<color=#a9cf6a>Ann</color>" becomes "Ann". The search goes on at the same spot, as the text
  // has closed up there. A tag without its ">" takes the rest of the text with it.
  for (auto tag = text.find("<color=#"); tag != text.npos; tag = text.find("<color=#", tag))
    text.erase(tag, std::min(text.find('>', tag), text.size()) - tag + 1);
  return replaced(text, "</color>", "");
}

}  // namespace

void AlertTextTemplate::SetState(bool active) {
  isActive = active;
  // A missing term leaves the present text. Colour tags are taken out so that the header takes the
  // colour set below.
  headerText->setText(withoutColours(localisation().textOr(headerTextLocalize, headerText->text())));
  BG->setSprite(active ? spriteBGActive : spriteBGInactive);
  headerText->setColour(active ? colorHeaderTextActive : colorHeaderTextInactive);
  bodyText->setColour(active ? colorBodyTextActive : colorBodyTextInactive);
}

// The last line stays for the moment in which the window leaves.
void QuestAlertWindow::refresh() {
  if (isTalking()) {
    AlertWindow::refresh();
    line->headerTextLocalize = "NPCs/" + speaker() + "NameColor";
  } else {
    buttonRow->setActive(false);
    goesOn->setActive(false);
  }
  line->SetState(isTalking());
}

bool QuestAlertWindow::isPlayerBusy() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Without a loader the player counts as busy. This needs its own test, since isLoading() is
  // false in that case.
  return !LocationLoader::Instance || isLoading() || MenuExit::isAnyOpen() || (hero && hero->IsDying);
}

// The key that strikes also ends a talk, and is still being pressed when the last enemy falls.
void QuestAlertWindow::awaitItsTurn() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Each call during a blow moves the moment on, so the wait counts from the last one: a blow at
  // 10.0 keeps quests silent until 11.2.
  if (hero && hero->AttackFlag) calmFrom_ = time().realNow() + kSecondsAfterBlow;
  showNext();
}

// The loading screen covers a talk, and would wait for its end for ever.
void QuestAlertWindow::onFrame() {
  AlertWindow::onFrame();
  if (LocationLoader::isChangingScene()) close();
}

bool QuestAlertWindow::mustWait(const std::string& questId) const {
  const bool isHudHidden = Status::Instance && !Status::Instance->objectUI->active();  // he builds, or watches
  // An alert that belongs to no quest waits for the loading screen alone.
  return questId.empty() ? isLoading() : isPlayerBusy() || isHudHidden || time().realNow() < calmFrom_;
}

void QuestAlertWindow::onAlertStarted(QuestRuntime::Quest* quest, QuestRuntime::Contents& contents) {
  if (quest) QuestUtilities::UpdateTagItemInventoryFromContents(quest->id, contents);
}

void QuestAlertWindow::onAlertEnded() {
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuestInvoke(kSecondsUntilNextQuest);
  Broadcasts::send(GameEvents::kStopInteraction);
}

void QuestDialogueWindow::refresh() {
  DialogueWindow::refresh();
  std::string hint = tapHint("Message");
  // Each marker found puts its prefix in front, so with both of them the hint for the end stands
  // first, then that for the start, then the message.
  for (const std::string marker : {"QuestStart", "QuestEnd"}) {
    if (body() && contains(body()->name, "<" + marker + ">")) hint = tapHint(marker + "Prefix") + " " + hint;
  }
  TextTouch->setText(hint);
  // Follows the state that the refresh of the base class has left, so no tap is promised where
  // none leads on.
  TextTouch->object().setActive(goesOn->active());
}

void QuestDialogueWindow::onDisable() {
  DialogueWindow::onDisable();
  if (supplies) supplies->object().setActive(false);
}
