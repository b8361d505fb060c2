#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/environment/terminal/password_puzzle.h"
#include "game/environment/terminal/terminal_state.h"
#include "quest_runtime/messages.h"
#include "quest_runtime/text.h"

class Animator;
class Button;
class Image;
class Label;
class PCLockButtonView;
class Sound;
class SoundSource;
class TerminalAction;
class TerminalPrinter;
class Translation;
class WarningWindowView;

// One cell of a terminal's grid: rubbish, or a word that can be picked.
class TerminalCell : public Component {
 public:
  Ref<Button> button;
  Ref<Label> text;
  Ref<Image> outline;  // green or red once it was picked

  FIELDS(button, text, outline)
};

// The screen of a terminal, in three pages: a greeting, the search for the password, and the menu behind it. Three
// wrong words lock the player out for a while. Hiding its object closes it, and stores how far he has come.
class PCLockController : public Component, public QuestRuntime::MessageListener {
 public:
  static std::string GetFormatTime(int time);

  void AddActions(std::vector<Ref<TerminalAction>> actions) { listofActions = std::move(actions); }
  void InitWindow(const std::string& name, bool skip, const QuestRuntime::Text& hintTerm,
                  const QuestRuntime::Text& secondHintTerm);
  void ShowNextWindow();
  void CheckAnswer(Object* temp);  // the cell that was picked
  void UpdateDescription(const TerminalAction& action, const QuestRuntime::Text& actionDescription);
  void AllAttemtFail();
  void CloseWindow();  // after a moment, in which the player reads what he has done
  void SwitchOff() { object().setActive(false); }
  const TerminalState& state() const { return state_; }

  void OnMessage(const QuestRuntime::Message&) override { SwitchOff(); }
  void onCreate() override;
  void onDisable() override;

  std::vector<Ref<Object>> Windows;  // the three pages
  Ref<Object> WordContainer;         // of the cells
  Ref<Translation> accessMessage;    // attempts, lock-out or access
  Ref<Label> HintMessage;
  Ref<Label> SecondHintMessage;
  Ref<Label> MainMessage;
  Ref<Object> BlockWindow;  // covers the grid during a lock-out
  Ref<Animator> animator;
  int RefreshTime = 30;  // seconds of a lock-out
  int AttemtCount = 3;
  Ref<WarningWindowView> warningWindow;  // has the places of the menu's buttons
  Ref<TerminalPrinter> printer;
  Ref<SoundSource> audioSource;
  Ref<Sound> terminalStart, terminalWork, rightAnswer, wrongAnswer;
  std::string RightWorldDebug;  // the password

  FIELDS(Windows, WordContainer, accessMessage, HintMessage, SecondHintMessage, MainMessage, BlockWindow, animator,
         RefreshTime, AttemtCount, warningWindow, printer, audioSource, terminalStart, terminalWork, rightAnswer,
         wrongAnswer, RightWorldDebug)
  OPERATIONS(ShowNextWindow, CloseWindow, SwitchOff)

 private:
  Routine hum();
  Routine switchOffSoon();
  void writeState() const;
  void showPage(int page);

  void drawWords();
  void typeGrid();
  void showAttempts();
  void grantAccess();
  void refuseAccess();
  Routine lockOut();
  Routine showMenuSoon();

  void buildMenu();
  void press(PCLockButtonView& view);

  std::string terminalName;
  TerminalState state_;
  bool isOpen_ = false;
  std::string hint_;

  std::vector<Ref<TerminalCell>> enterText;
  std::optional<PasswordPuzzle> puzzle_;
  int rightWorldIndex = 0;  // which of the words it is
  RoutineHandle lockOut_;
  RoutineHandle closing_;

  std::vector<Ref<TerminalAction>> listofActions;
  std::vector<Ref<PCLockButtonView>> listOfButtonView;
};
