/*
 * Shows a round on the HUD in two phases. Show puts up the round's number and the announcer's
 * board, and after a delay the countdown; StartTimerRound then swaps these texts for the running
 * clock. The clock reads its start from the ArenaController, while the panel asks that controller
 * in every frame for the record and the enemies left. The countdown and the board hide themselves
 * when they are done.
 */
#include "game/events/arena/round_panel.h"

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "engine/text/numbers.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_statistics.h"

REGISTER(Arena::TimerBeforeRound)
REGISTER(Arena::TimerRoundUI)
REGISTER(Arena::RingGirl)
REGISTER(Arena::RoundAndTimerUI)

namespace Arena {

namespace {

constexpr float kSecondsBetweenTicks = 0.3f;
constexpr int kSecondsOfAnHour = 3600;

}  // namespace

std::string numbered(const char* term, int number) {
  return fmt::format("{} {}", localisation().textOr(term, ""), number);
}

std::string stopwatchText(int seconds) {
  return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}

int recordSecondsOf(const RoundStatistic& round) {
  // The record is derived from the enemies' total health and not from a measured time; the
  // fraction of a second is cut off.
  return towardZero(static_cast<float>(round.totalEnemyHP) / ArenaController::timeRoundCoeff);
}

void TimerBeforeRound::onFrame() {
  if (time <= 0) return object().setActive(false);
  time -= ::time().delta();
  // Whole seconds are cut and not rounded: 2.9 shows 2, and from just under 1 the word for the
  // start stands there until the time is used up.
  timerBeforeRoundText->setText(time < 1 ? localisation().textOr("Arena/Go", "GO!") : toText(towardZero(time)));
}

void TimerRoundUI::StartTimer(const DateTime& since) {
  startTime = since;
  // A clock that still runs from the round before is stopped first, or two routines would write to
  // the same label.
  ticking_.stop();
  ticking_ = start(tick());
}

Routine TimerRoundUI::tick() {
  for (; !stop; co_await seconds(kSecondsBetweenTicks)) {
    // The time is taken anew from the start at each tick, so waits that last longer than 0.3
    // seconds add up to no error.
    const int passed = static_cast<int>((trustedUtcNow() - startTime).totalSeconds());
    // The clock begins again after an hour: 3725 seconds leave 125, shown as 2:05.
    object().find<Label>()->setText(stopwatchText(passed % kSecondsOfAnHour));
  }
}

Routine RingGirl::holdUp() {
  // Without an arena there is no round to announce, and the board goes away at once.
  if (const ArenaController* arena = ArenaController::Instance) {
    text->setText(fmt::format("{} \n{}", localisation().textOr("Arena/RoundTitle", "Round"), arena->roundIndexCurrent));
    co_await seconds(delay);
  }
  object().setActive(false);
}

void RoundAndTimerUI::Show() {
  const ArenaController* arena = ArenaController::Instance;
  object().setActive(arena != nullptr);
  if (!arena) return;
  numberRoundText->setText(numbered("Arena/RoundTitle", arena->roundIndexCurrent));
  setShown(textBackground, true);
  setShown(timerRoundPanel, false);
  setShown(timerBeforeRound, false);
  // Switching the board on is what starts its routine, by way of onEnable.
  setShown(ringGirl, true);
  start(countDownSoon());
}

// It ends together with the pause before the round.
Routine RoundAndTimerUI::countDownSoon() {
  co_await seconds(delayBeforeShowTimer);
  // The wait that has just passed is taken off the pause, so that with the default delay of 3 the
  // countdown begins 3 seconds below the full pause.
  timerBeforeRound->time = ArenaController::TIME_BETWEEN_ROUNDS_SEC - delayBeforeShowTimer;
  setShown(timerBeforeRound, true);
}

void RoundAndTimerUI::StartTimerRound() {
  setShown(textBackground, false);
  setShown(timerRoundPanel, true);
  timerRoundText->StartTimer(ArenaController::Instance->timeStartCurrentRound);
}

// The record grows with every enemy who comes in.
void RoundAndTimerUI::onFrame() {
  const ArenaController& arena = *ArenaController::Instance;
  const auto* round =
      arena.arenaStatistics->GetRoundStatistic(arena.StageIndexCurrent(), arena.roundIndexCurrent, false);
  setShown(recordRoundPanel, round != nullptr);
  if (round) showText(recordRoundText, stopwatchText(recordSecondsOf(*round)));
  showText(enemiesLeftText, toText(arena.enemiesLeft()));
}

}  // namespace Arena
