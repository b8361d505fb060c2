/*
 * Ends a game once and takes its window away. The result is stored and announced by end;
 * closeAfterALook then waits a second before it closes the window and, after a win, sends opened.
 * CloseWindow can also come first, and then the game can no longer be won.
 */
#include "game/environment/minigames/mini_game_window.h"

#include <utility>

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/core/scene.h"
#include "engine/widgets/widget_group.h"
#include "game/environment/minigames/holds_the_world.h"
#include "game/environment/minigames/mini_game_timer_controller.h"
#include "game/ui/popups/exit_game.h"

REGISTER(Minigames::MiniGameWindow)

namespace Minigames {

namespace {

constexpr float kSecondsToSeeTheEnd = 1;

}  // namespace

bool MiniGameWindow::end(bool isWon) {
  if (!isPlayed()) return false;
  hasEnded_ = true;
  isWon_ = isWon;
  if (Timer) Timer->StopTimer();
  play(isWon ? winSound : loseSound);
  // The flags are set by now, so a listener that ends the game again gets false.
  OnMiniGameCompleted(isWon);
  return true;
}

Routine MiniGameWindow::closeAfterALook() {
  co_await realSeconds(kSecondsToSeeTheEnd);
  closeAndOpen();
}

void MiniGameWindow::closeAndOpen() {
  // The player may have closed the window during the wait; then opened isn't sent, even after a
  // win.
  if (isClosed_) return;
  CloseWindow();
  if (isWon_) opened();
}

void MiniGameWindow::CloseWindow() {
  // The first call marks the window as closed, so a second one starts no second fade.
  if (std::exchange(isClosed_, true)) return;
  if (Timer) Timer->StopTimer();

  // While it fades, taps, keys and time belong to the world again.
  if (auto* group = object().find<WidgetGroup>()) {
    group->setInteractive(false);
    group->setTakesPointer(false);
  }
  if (auto* menu = object().find<MenuExit>()) menu->setEnabled(false);
  // Switching it off runs its onDisable, which lets the world and the keys go.
  if (auto* hold = object().find<HoldsTheWorld>()) hold->setEnabled(false);
  start(fadeAway());
}

Routine MiniGameWindow::fadeAway() {
  if (CanvasAnimation) CanvasAnimation->play(FadeOutMiniGame);
  co_await realSeconds(secondsUntilRemoved);
  destroy(&object());
}

void MiniGameWindow::play(Sound* sound) const {
  playOnWindow(object(), sound);
}

void playOnWindow(const Object& part, Sound* sound, float loudness) {
  if (auto* source = part.findAbove<SoundSource>()) source->playOnce(sound, loudness);
}

}  // namespace Minigames
