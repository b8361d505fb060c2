#pragma once

#include <optional>

#include "engine/content/binding.h"
#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Marks a window or a popup that the back key closes. Those with the highest index lie on top, and close together, as
// the bag does with whatever stands beside it. A death or a change of scene closes them all, so that nothing is taken,
// paid or made for a moment that is over.
class MenuExit : public Component {
 public:
  // The usual indices. What a screen keeps to itself, as the building mode, lies below them all.
  static constexpr int kWindows = 1, kPanels = 2, kQuestions = 3, kMenus = 4, kPopups = 5;

  static bool isAnyOpen();
  static void closeAllWindows();  // the survivor has died, or leaves the place
  static bool closeTopmost();     // false when none is open
  // An emptied box shuts itself. Whoever was about to do it does not want to leave the game.
  static void noteClosedByItself();
  static bool hasJustClosedByItself();

  bool isVisible() const;
  bool isOnTop() const;

  int index = kWindows;
  bool outlasts = false;  // a death and a change of scene: for talks and notices, which take and pay nothing

  FIELDS(index, outlasts)

 private:
  static inline PerRun<std::optional<double>> closedByItselfAt_;  // real seconds

  void close();
};

// Beside a `MenuExit` that does not close by being hidden. One without calls stays, and so does all below it.
class PopupExit : public Component {
 public:
  void Close() { onExit(*this); }

  Binding onExit;

  FIELDS(onExit)
  OPERATIONS(Close)
};

// Ends the game after the place where the survivor is has been left, so that it can tidy up.
class DelayedQuit : public Component {
 protected:
  void quitSoon(const char* logLine);

 private:
  bool shuttingDown = false;
};

// The back key, Escape on a keyboard: each press closes what lies on top. With nothing open it asks whether to quit.
class ExitGame : public DelayedQuit {
 public:
  // Asked before any menu, the lowest order first. Whoever takes the key sets the flag, and looks at it before.
  static inline PerRun<Event<bool&>> BackPressed;
  static constexpr int kBuildingMode = 1, kArena = 2;
  static inline PerRun<Event<>> Quitting;  // by the player's own wish

  void Exit();
  void ApplicationQuit() { quitSoon("DELAYED QUIT"); }
  void CancelExitWnd();
  void AskToExit();

  void onFrame() override;

  Ref<Object> Exit_popup;

  FIELDS(Exit_popup)
  OPERATIONS(Exit, CancelExitWnd, AskToExit)
};

// The line below that question. Whoever leaves learns whether the disk really has his game.
class Farewell : public Component {
 public:
  void onEnable() override;
  void onFrame() override;
};

// The back key of the first screens: it closes menus, and never asks to quit.
class ESCBtnInit : public Component {
 public:
  void onFrame() override;
};

// The way out of a screen that needs a connection.
class ExitGameNoInternet : public DelayedQuit {
 public:
  void Exit();
  void ApplicationQuit() { quitSoon("DELAYED QUIT NO INTERNET"); }

  OPERATIONS(Exit)
};
