/*
 * Shows one cutscene at a time and readies the screen and the hero for it. play starts the
 * timeline and remembers it; onFrame then compares isShowing with the canvas and calls setCurtain
 * when they differ. The canvas being active is thus the record that the curtain is up. OnClick
 * only jumps to the end and leaves the rest to onFrame.
 */
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"

#include "engine/core/layers.h"
#include "engine/localisation/localisation.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/quests/windows/speakers.h"
#include "game/scripts/quest_answers.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"

REGISTER(CutSceneManager)

namespace {

// The key that skips also answers questions, and may be meant for the one before.
constexpr double kSecondsBeforeSkip = 1.5;

}  // namespace

void CutSceneManager::play(TimelinePlayer& cutscene) {
  cutscene.object().setActive(true);
  // A timeline that already stands at its start, perhaps set going by the activation above, is not
  // started twice.
  if (!isAboutToBegin(cutscene)) cutscene.play();
  playingScene = &cutscene;
}

bool CutSceneManager::isShowing() {
  return playingScene && (playingScene->isPlaying() || isAboutToBegin(*playingScene));
}

bool CutSceneManager::isAboutToBegin(const TimelinePlayer& cutscene) {
  // Second 0 counts even when paused, so the curtain can rise before the first picture moves; a
  // pause later on does not count.
  return (cutscene.isPlaying() || cutscene.isPaused()) && cutscene.seconds() == 0;
}

void CutSceneManager::onCreate() {
  Instance = this;
  canvas->setActive(false);
}

void CutSceneManager::onFrame() {
  const bool shows = isShowing();
  if (shows != canvas->active()) setCurtain(shows);
  holdHero(shows);
  if (shows) skipButton->setActive(playingScene->seconds() >= kSecondsBeforeSkip);
}

void CutSceneManager::setCurtain(bool isUp) {
  // The empty line clears the subtitle and cannot raise the curtain again, so the two methods do
  // not call each other in a circle.
  isUp ? MenuExit::closeAllWindows() : say("");
  if (isUp) tellQuests(this, WeatherHelper::kClearUp);
  canvas->setActive(isUp);
  if (Status::Instance) {
    setShown(Status::Instance->objectUI, !isUp);
    setShown(Status::Instance->lines, !isUp);
  }
  constexpr int kHints = 1 << static_cast<int>(Layer::Hint);
  // Changes the bit of the hint layer alone and keeps the camera's other layers.
  if (Camera* camera = mainCamera()) camera->layers = isUp ? camera->layers & ~kHints : camera->layers | kHints;
}

// One who sleeps or still sits on his vehicle is held already, and is let go by whatever holds him.
void CutSceneManager::holdHero(bool holds) {
  bool& isHeld = PlayerMainCharacterController::IsArriving;
  if (holds && !isHeld) {
    JoystickSnapOff();
    // holdsHero_ marks a hold as this manager's own, and only such a hold is released below. If
    // something else lets him go in mid-scene, the next frame takes hold of him again.
    isHeld = holdsHero_ = true;
  } else if (!holds && std::exchange(holdsHero_, false)) {
    isHeld = false;
  }
}

void CutSceneManager::say(const std::string& line) {
  // A line may arrive before onFrame has raised the curtain.
  if (!line.empty() && !canvas->active()) setCurtain(true);
  subtitle->setActive(!line.empty());
  if (line.empty()) return;
  const auto end = line.starts_with('<') ? line.find('>') : line.npos;
  const std::string who = end == line.npos ? "" : line.substr(1, end - 1);
  // "<Guard>Halt" has its bracket at 6, which gives "Guard" and "Halt". Without a name end is
  // npos, and npos + 1 wraps to 0, so the whole line becomes the term.
  words->setTerm(line.substr(end + 1));
  setShown(speakerName, !who.empty());
  speakerName->setText(localisation().textOr("NPCs/" + who, who));
  face->showSpeaking(who, false);
}

void CutSceneManager::OnClick() {
  if (!isShowing()) return;
  playingScene->jumpToEnd();
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Cutscene(_scene_number, "Skip");
}
