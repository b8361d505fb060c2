#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/environment/minigames/i_mini_game.h"

class ClipPlayer;
class Sound;

namespace Minigames {

class MiniGameTimerController;

// What the windows of all mini-games share: a game ends once, won or lost, and a window that is closed takes no more
// taps and can't be won. `templates/Minigames/parts/Window.json` has the canvas, the back key and the clips.
class MiniGameWindow : public Component, public IMiniGame {
 public:
  // The player leaves, or is made to. It goes at once.
  void CloseWindow();
  bool isPlayed() const { return !hasEnded_ && !isClosed_; }

  // The window has gone after a win, and the player wants to see what he has opened.
  Event<> opened;

  Ref<MiniGameTimerController> Timer;  // none where there is no hurry
  Ref<ClipPlayer> CanvasAnimation;
  std::string FadeOutMiniGame = "Fade";
  Ref<Sound> winSound;
  Ref<Sound> loseSound;

  FIELDS(Timer, CanvasAnimation, FadeOutMiniGame, winSound, loseSound)
  OPERATIONS(CloseWindow)

 protected:
  // Tells the listeners; false where the game was over before.
  bool end(bool isWon);
  // Leaves the player a moment to see how it has ended.
  Routine closeAfterALook();
  void closeAndOpen();
  bool isClosed() const { return isClosed_; }
  void play(Sound* sound) const;

  float secondsUntilRemoved = 1;  // from the start of the fade

 private:
  Routine fadeAway();

  bool hasEnded_ = false;
  bool isWon_ = false;
  bool isClosed_ = false;
};

// From the source of the window on which that part lies.
void playOnWindow(const Object& part, Sound* sound, float loudness = 1);

}  // namespace Minigames
