/*
 * Runs a terminal's screen from opening to closing. `InitWindow` has to come first: it loads the
 * stored `TerminalState`, draws the word grid if it is still needed and shows the page the state
 * names. A tapped cell goes to `CheckAnswer`, which either grants access and turns to the menu a
 * little later, or takes an attempt and in the end starts `lockOut`. In the menu a tapped button
 * runs its `TerminalAction` through `press`. All of this works on `state_`, which is written back
 * while the terminal is open, both when the game saves and when the object is disabled.
 */
#include "game/environment/terminal/pc_lock_controller.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/text/format.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"
#include "game/environment/terminal/pc_lock_button_view.h"
#include "game/environment/terminal/terminal_actions.h"
#include "game/environment/terminal/terminal_printer.h"
#include "game/ui/helpers/button_keys.h"
#include "game/scripts/widget_tweaks.h"

REGISTER(TerminalCell)
REGISTER(PCLockController)

namespace {

// First the wait before the first letter, then the time for one letter: 100 letters of the intro
// stand whole after about 0.5 + 100 * 0.01 = 1.5 seconds.
constexpr TerminalPrinter::Pace kPaceOfIntro{0.5f, 0.01f};
constexpr TerminalPrinter::Pace kPaceOfHint{0.5f, 0.025f};
constexpr TerminalPrinter::Pace kPaceOfGrid{1, 0.05f};
constexpr float kSecondsOfOutline = 0.5f;
constexpr float kSecondsUntilMenu = 2;
constexpr float kSecondsUntilOff = 1;
// The opacity is 0 in both, so that `fadeTo` in `CheckAnswer` lets the outline grow from nothing.
constexpr Colour kRightOutline{0, 1, 0, 0};
constexpr Colour kWrongOutline{1, 0, 0, 0};

constexpr const char* kIntroTerm = "Terminal_Popup/MainWindow_Message";
constexpr const char* kHintTerm = "Terminal_Popup/PasswordWindow_Hint_Label";
constexpr const char* kAttemptsTerm = "Terminal_Popup/PasswordWindow_Attempts";
constexpr const char* kNextTryTerm = "Terminal_Popup/PasswordWindow_NextTry";
constexpr const char* kGrantedTerm = "Terminal_Popup/PasswordWindow_AccesGranted";

constexpr const char* kSceneOfBunker = "bunker_01";
constexpr StoredValue<bool> kBunkerIsOpen{"Bunker_Open"};

}  // namespace

void PCLockController::onCreate() {
  // A cell's place in `enterText` is also its index in `puzzle_->cells`, so this order must stay
  // as it is found. Inactive cells count too, or the indices would depend on which page is
  // visible.
  for (TerminalCell* cell : WordContainer->findAllBelow<TerminalCell>(Inactive::Include)) {
    cell->button->tapped.add(this, [this, cell] { CheckAnswer(&cell->object()); });
    enterText.emplace_back(cell);
  }
  SavedGame::Writing.add(this, [this] { writeState(); });
}

void PCLockController::InitWindow(const std::string& name, bool skip, const QuestRuntime::Text& hintTerm,
                                  const QuestRuntime::Text& secondHintTerm) {
  terminalName = name;
  isOpen_ = true;
  hint_ = (hintTerm.empty() ? kHintTerm : hintTerm).raw();
  showText(SecondHintMessage, secondHintTerm.raw());
  listen(this, "CloseTerminal");
  start(hum());

  state_ = TerminalState::load(name, {RefreshTime, AttemtCount}, currentDate());
  // Changes the state itself, so the next write stores the access as well.
  if (skip) state_.currentWindow = TerminalState::kAccess;
  if (state_.currentWindow == TerminalState::kAccess) {
    for (const auto& action : listofActions) action->LoadPlayerPrefs();
    return showPage(TerminalState::kAccess);
  }

  // Opening the same screen again keeps the words it already has; a finished lock-out is what
  // replaces them.
  if (!puzzle_) {
    rightWorldIndex = dice().index(PasswordPuzzle::kWords);
    drawWords();
  }
  showAttempts();
  showPage(state_.currentWindow);
  // A time below `RefreshTime` means that a lock-out was running at the last save. It is resumed
  // last, because `showAttempts` hides the cover and `showPage` sets the "Idle" trigger, and the
  // lock-out has to override both.
  if (state_.time != RefreshTime) lockOut_ = start(lockOut());
}

Routine PCLockController::hum() {
  // The source may still be looping from an earlier opening, and then the wait below would not
  // end.
  audioSource->loops = false;
  audioSource->playSound(terminalStart);
  co_await until([this] { return !audioSource->isPlaying(); });
  audioSource->loops = true;
  audioSource->playSound(terminalWork);
}

void PCLockController::showPage(int page) {
  // Texts of the page that is left would otherwise go on typing, and chattering, out of sight.
  printer->finish();
  // `Windows` must be in the order of `kIntro`, `kPassword` and `kAccess`, as the page number is
  // the index.
  for (int other = 0; other < std::ssize(Windows); ++other) setShown(Windows[other], other == page);
  if (page == TerminalState::kIntro) {
    printer->print(*MainMessage, QuestRuntime::Text(kIntroTerm).raw(), kPaceOfIntro);
  } else if (page == TerminalState::kPassword) {
    animator->setTrigger("Idle");
    printer->print(*HintMessage, hint_, kPaceOfHint);
    typeGrid();
  } else {
    buildMenu();
  }
}

void PCLockController::ShowNextWindow() {
  // There is no page after the menu. This also ignores calls in the moment between the right
  // answer and the turn of the page, since `grantAccess` has already moved the state on.
  if (state_.currentWindow == TerminalState::kAccess) return;
  showPage(++state_.currentWindow);
}

void PCLockController::drawWords() {
  puzzle_ = PasswordPuzzle::draw(static_cast<int>(enterText.size()), rightWorldIndex);
  // Without a puzzle the grid stays untyped, and `CheckAnswer` ignores picks.
  if (!puzzle_) return logError("{} has too few cells for its words", object().name());
  RightWorldDebug = puzzle_->cells[puzzle_->rightCell];
  for (int cell = 0; cell < std::ssize(enterText); ++cell) {
    const bool isWord = std::ranges::count(puzzle_->wordsForSelection, cell) > 0;
    enterText[cell]->object().setName(cell == puzzle_->rightCell ? "RightWord" : isWord ? "WrongWord" : "Filler");
    enterText[cell]->button->setInteractive(isWord);
    // Clears the red or green that picks have left on the previous grid.
    enterText[cell]->outline->setAlpha(0);
  }
}

void PCLockController::typeGrid() {
  if (!puzzle_) return;
  for (size_t cell = 0; cell < enterText.size(); ++cell) {
    printer->print(*enterText[cell]->text, puzzle_->cells[cell], kPaceOfGrid);
  }
}

void PCLockController::showAttempts() {
  setShown(BlockWindow, false);
  accessMessage->setTerm(kAttemptsTerm);
  accessMessage->setParameter("attemptCount", std::to_string(state_.attemptCount));
}

void PCLockController::CheckAnswer(Object* temp) {
  auto* cell = temp ? temp->find<TerminalCell>() : nullptr;
  // `lockOut_` refuses picks while the countdown runs, and the page check refuses them once the
  // right word was found.
  if (!cell || !puzzle_ || !isOpen_ || lockOut_ || state_.currentWindow != TerminalState::kPassword) return;
  const bool isRight = enterText[puzzle_->rightCell] == cell;
  cell->outline->setColour(isRight ? kRightOutline : kWrongOutline);
  cell->outline->fadeTo(1, kSecondsOfOutline);
  audioSource->playOnce(isRight ? rightAnswer : wrongAnswer);
  animator->setTrigger(isRight ? "Correct" : "Wrong");
  isRight ? grantAccess() : refuseAccess();
  // Asked for after the state has changed, so that the save holds the result of this pick.
  SavedGame::askForSave();
}

// It counts at once, though the page turns a little later.
void PCLockController::grantAccess() {
  // Set before the delay: whoever closes the terminal during it finds the menu the next time.
  state_.currentWindow = TerminalState::kAccess;
  accessMessage->setTerm(kGrantedTerm);
  start(showMenuSoon());
  if (scenes().active().name() == kSceneOfBunker) kBunkerIsOpen.set(true);
  QuestRuntime::send(this, "Terminal_Correct");
  QuestRuntime::send(this, "Terminal_Correct", terminalName);
}

Routine PCLockController::showMenuSoon() {
  co_await realSeconds(kSecondsUntilMenu);
  animator->setTrigger("Correct");
  showPage(TerminalState::kAccess);
}

void PCLockController::refuseAccess() {
  // The last attempt is not counted down to 0. With three attempts the count goes 3, 2, 1, and the
  // third wrong word starts the lock-out with 1 still in the state, the least that a stored record
  // may hold.
  if (state_.attemptCount == 1) {
    lockOut_ = start(lockOut());
  } else {
    --state_.attemptCount;
    showAttempts();
  }
}

Routine PCLockController::lockOut() {
  animator->setTrigger("Timer");
  setShown(BlockWindow, true);
  accessMessage->setTerm(kNextTryTerm);
  // Runs once more at 0, so that 00:00 is seen for a second too; from 30 that makes 31 rounds.
  while (state_.time >= 0) {
    accessMessage->setParameter("minute", formatNumber(state_.time / kSecondsInMinute, "00"));
    accessMessage->setParameter("second", formatNumber(state_.time % kSecondsInMinute, "00"));
    // Lowered before the wait, so a save in the first second stores 29. A stored 30 would mean
    // that no lock-out runs.
    --state_.time;
    co_await realSeconds(1);
  }

  // Back to the full time, which marks the lock-out as over for `InitWindow` and for the next
  // record.
  state_.time = RefreshTime;
  state_.attemptCount = AttemtCount;
  animator->setTrigger("ExitTimer");
  showAttempts();
  drawWords();
  if (state_.currentWindow == TerminalState::kPassword) typeGrid();
}

void PCLockController::AllAttemtFail() {
  // A line still being typed would overwrite the longer text on the next frame.
  printer->finish();
  for (const auto& cell : enterText) cell->text->setText(cell->text->text() + PasswordPuzzle::drawFiller());
}

// Its buttons are made once, and worded anew each time.
void PCLockController::buildMenu() {
  Object* stored = loadTemplate("TerminalPrefabs/ToggleDoorPrefab");
  const auto& places = warningWindow->ButtonPlaces;
  // Surplus actions are logged and get no button.
  if (listofActions.size() > places.size()) logError("{} has more actions than places for them", terminalName);
  for (size_t line = 0; stored && line < std::min(listofActions.size(), places.size()); ++line) {
    // No button for this line yet. A later call finds it in the list and skips this part, so the
    // tap handler is not added twice.
    if (line == listOfButtonView.size()) {
      auto* view = instantiate(*stored, places[line]).find<PCLockButtonView>();
      view->button->tapped.add(this, [this, view] { press(*view); });
      // The number before its words is its key.
      auto& key = view->button->object().add<ButtonKey>();
      // The first line gets the key 1, the third 1 + 2 = 3. It relies on the digit keys following
      // one another in `Key`.
      key.key = static_cast<Key>(static_cast<int>(Key::Digit1) + static_cast<int>(line));
      key.showsKey = false;
      listOfButtonView.emplace_back(view);
    }
    listOfButtonView[line]->show(*listofActions[line], static_cast<int>(line) + 1);
  }
}

void PCLockController::press(PCLockButtonView& view) {
  // Once the terminal is closing, another press must not run an action again.
  if (closing_ || !view.action) return;
  view.action->DoAction();
  view.ToggleDescription();
  if (view.action->CloseAfterAction) CloseWindow();
  SavedGame::askForSave();
}

void PCLockController::UpdateDescription(const TerminalAction& action, const QuestRuntime::Text& actionDescription) {
  for (const auto& view : listOfButtonView) {
    if (view->action == &action) view->describe(actionDescription.raw());
  }
}

void PCLockController::CloseWindow() {
  if (!closing_) closing_ = start(switchOffSoon());
}

Routine PCLockController::switchOffSoon() {
  co_await realSeconds(kSecondsUntilOff);
  SwitchOff();
}

void PCLockController::onDisable() {
  // Must come before `isOpen_` is cleared, since `writeState` does nothing on a closed terminal.
  writeState();
  isOpen_ = false;
  unlisten(this);
}

void PCLockController::writeState() const {
  // Before `InitWindow` there is neither a name nor a loaded state to store.
  if (isOpen_) state_.save(terminalName, currentDate());
}

std::string PCLockController::GetFormatTime(int time) {
  const int minutes = time / kSecondsInMinute, seconds = time % kSecondsInMinute;
  return formatText(seconds == 0 ? "{0} minute  0 seconds" : "{0} minute {1} second", minutes, seconds);
}
