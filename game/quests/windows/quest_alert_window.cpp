#include "game/quests/windows/quest_alert_window.h"

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/locations/location_loader.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/quest_item_strips.h"
#include "game/quests/windows/speakers.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/interaction/container_object.h"
#include "game/world/mechanisms/stand_ui.h"

REGISTER(AlertTextTemplate)
REGISTER(QuestAlertWindow)

using QuestRuntime::Quest;

namespace {

constexpr float kSecondsUntilNextQuest = 5;
constexpr double kSecondsAfterBlow = 1.2;
constexpr double kSecondsAfterBox = 0.3;
constexpr float kMetresToWhoIsUponHim = 4;
constexpr double kSecondsBetweenBlows = 4;

bool isLoading() {
  return LocationLoader::isChangingScene() || LocationLoader::isCovering();
}

std::string withoutColours(std::string text) {
  for (auto tag = text.find("<color=#"); tag != text.npos; tag = text.find("<color=#", tag))
    text.erase(tag, std::min(text.find('>', tag), text.size()) - tag + 1);
  return replaced(text, "</color>", "");
}

bool isBeginning(const Quest& quest) {
  return quest.state() == QuestRuntime::QuestState::Active &&
         std::ranges::count(quest.nodes, QuestRuntime::NodeState::True, &QuestRuntime::Node::state) == 0;
}

// He has opened his bag, alone or beside a box or a stand. At a counter or a bench somebody answers him instead.
bool isLookingThroughThings() {
  using Framework::General::UI::isOpen;
  if (isOpen<BoxUI>() || isOpen<Corvane::Inventory::StandUI>()) return true;
  const auto isOfSomebodyElse = [](const MenuExit* menu) {
    const Object& window = menu->object();
    return menu->isVisible() && menu->index == MenuExit::kWindows && !window.find<InventoryWindow>() &&
           !window.find<Framework::Inventory::CharacterUI>();
  };
  return isOpen<InventoryWindow>() && std::ranges::none_of(findEvery<MenuExit>(), isOfSomebodyElse);
}

// Until the drone has brought him back: it needs the time that stands still behind a talk.
bool isHeDead() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  return hero && (hero->IsDying || hero->isDead());
}

bool isSomebodyUponHim(const PlayerMainCharacterController& hero) {
  BaseCharacterController* enemy = hero.enemyTargetCharacterController;
  return hero.HuntingEnemiesCount > 0 && enemy && !enemy->isDead() && hero.gapTo(*enemy) < kMetresToWhoIsUponHim;
}

}  // namespace

void AlertTextTemplate::SetState(bool active) {
  isActive = active;
  headerText->object().setActive(!headerTextLocalize.empty());
  headerText->setText(withoutColours(localisation().textOr(headerTextLocalize, "")));
  headerText->setColour(active ? colorHeaderTextActive : colorHeaderTextInactive);
  bodyText->setColour(active ? colorBodyTextActive : colorBodyTextInactive);
  BG->setSprite(active ? spriteBGActive : spriteBGInactive);
}

bool QuestAlertWindow::isPlayerBusy() {
  return !LocationLoader::Instance || isLoading() || MenuExit::isAnyOpen() || isHeDead();
}

// The key that strikes also ends a talk, and is still being pressed when the last enemy falls. Whoever opens a box
// or his bag wants to see first what is in it.
void QuestAlertWindow::awaitItsTurn() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const double now = time().realNow();
  if (hero && hero->AttackFlag) struckAt_ = now;
  // Whoever steps out of the way strikes nobody for a moment, and is in the middle of a fight all the same.
  const bool isFighting = hero && now < struckAt_ + kSecondsBetweenBlows && isSomebodyUponHim(*hero);
  if (isFighting || (hero && hero->AttackFlag)) holdBack(kSecondsAfterBlow);
  const auto* box = hero ? dynamic_cast<const ContainerObject*>(hero->interactionObject.get()) : nullptr;
  const bool isSearching = box && box->isBeingSearched();
  if (isSearching || isLookingThroughThings()) holdBack(kSecondsAfterBox);
  // Whoever had to wait would no longer answer what he does in a window, but break into it.
  if (!MenuExit::isAnyOpen()) showNext();
}

void QuestAlertWindow::holdBack(double duration) {
  calmFrom_ = std::max(calmFrom_, time().realNow() + duration);
}

bool QuestAlertWindow::isBadMoment() const {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const bool isAboutToOpenSomething = hero && hero->IsMovingToInteract;
  const bool isHudHidden = Status::Instance && !Status::Instance->objectUI->active();  // he builds, or watches
  return isPlayerBusy() || isAboutToOpenSomething || isHudHidden || time().realNow() < calmFrom_;
}

// What no quest says is mostly the answer to something that he has just done, maybe in a window that is still open.
// Over his death nobody says anything.
bool QuestAlertWindow::mustWait(const std::string& questId) const {
  const bool isUnheard = isLoading() || CutSceneManager::isShowing() || time().realNow() < calmFrom_ || isHeDead();
  return questId.empty() ? isUnheard : isBadMoment();
}

// The loading screen covers a talk, and would wait for its end for ever.
void QuestAlertWindow::onFrame() {
  AlertWindow::onFrame();
  if (LocationLoader::isChangingScene()) close();
}

void QuestAlertWindow::onAlertStarted(Quest* quest, QuestRuntime::Contents& contents) {
  if (quest) QuestUtilities::UpdateTagItemInventoryFromContents(quest->id, contents);
}

void QuestAlertWindow::onAlertEnded() {
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuestInvoke(kSecondsUntilNextQuest);
  EventManager::TriggerEvent(GameEvents::kStopInteraction);
}

void QuestAlertWindow::refresh() {
  if (isTalking()) {
    AlertWindow::refresh();
    showQuest();
  } else {
    // The last line stays for the moment in which the window leaves.
    buttonRow->setActive(false);
    goesOn->setActive(false);
  }
  line->SetState(isTalking());
}

void QuestAlertWindow::showSpeaker() {
  const std::string who = speaker();
  line->headerTextLocalize = who.empty() ? "" : nameTermOf(who);

  const bool isRight = standsOnTheRight(who);
  talkerImage = isRight ? rightSide : leftSide;
  prevTalkerImage = isRight ? leftSide : rightSide;
  talkerImage->showSpeaking(who, isMarked("Ghost"));
  prevTalkerImage->showListening();
}

// The survivor begins on the right, anybody else on the left. Who joins a talk faces the one who spoke last.
bool QuestAlertWindow::standsOnTheRight(const std::string& who) const {
  if (who.empty() || who == leftSide->speaker()) return false;
  if (who == rightSide->speaker()) return true;
  const bool isAlone = leftSide->speaker().empty() && rightSide->speaker().empty();
  return isAlone ? isSurvivor(who) : talkerImage == leftSide;
}

void QuestAlertWindow::showQuest() {
  const Quest* about = quest();
  QuestNameText->setText(about ? about->title.filled(*about) : "");
  reward->showRewardOf(about && isBeginning(*about) && isAtLastText() ? about : nullptr);
}
