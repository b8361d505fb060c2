#pragma once

#include <string>
#include <vector>

#include "game/environment/minigames/mini_game_window.h"

class Camera;
class Gameplay;
class PuzzleLearnButton;
class WidgetGroup;

// A torn note on a table. Once the player has put it together he can keep it, whole, in place of the scraps.
class PuzzlesGameplay : public Minigames::MiniGameWindow {
 public:
  PuzzlesGameplay();

  // With "True" the note is together already, and only read.
  void StartMiniGame(const std::string& paramaeter) override;
  void WinMiniGame() override;
  void LoseMiniGame() override;

  void Play();
  void StartCompletedMiniGame();
  void Complete();  // a piece has found its place
  void HideWindow() { CloseWindow(); }
  void LearnButtonTap();
  // Both or neither; answers which.
  bool exchangeNotes() const;

  Ref<Object> holder;  // of the pieces
  std::vector<Ref<Gameplay>> actions;
  Ref<WidgetGroup> WholeNote;  // is there from the start, unseen: the pieces show its writing
  Ref<PuzzleLearnButton> LearnButton;
  bool isFastForward = false;
  bool IsCompleted = false;
  int AddItemID = -1;     // the whole note
  int RemoveItemID = -1;  // the torn one

  FIELDS(holder, actions, WholeNote, LearnButton, isFastForward, IsCompleted)
  OPERATIONS(LearnButtonTap)
};

// Puts the note away as it is, and tells the quests.
class PuzzleCloseButton : public Component {
 public:
  void CloseButtonLogic();

  void onCreate() override;

  OPERATIONS(CloseButtonLogic)
};

// Keeps the note that has been put together. It is grey until then.
class PuzzleLearnButton : public Component {
 public:
  void LearnButtonLogic();
  void EnableButton() { setUsable(true); }

  void onCreate() override;

  std::string ActiveButton = "button_accent";
  std::string DisabledButton = "button";

  FIELDS(ActiveButton, DisabledButton)

 private:
  void setUsable(bool usable);
};

// For a puzzle that is seen through a camera of its own: the narrower the screen, the more that takes in.
class PuzzleScaler : public Component {
 public:
  void onFrame() override;

  Ref<Camera> PuzzleCamera;
  float camSize916 = 6.7f;
  float camSize12 = 7.6f;
  float camSize1022 = 8.4f;

  FIELDS(PuzzleCamera, camSize916, camSize12, camSize1022)

 private:
  float prevCamAspect = 0;
};
