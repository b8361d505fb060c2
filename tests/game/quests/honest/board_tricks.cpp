// How he comes by a notice that hangs there only on some days.

#include "game/quests/callboard/callboard_controller.h"
#include "tests/game/quests/honest/story_player.h"

namespace Board {
namespace {

// He looks every day, until it is there.
void takeNotice(StoryPlayer& he) {
  he.travelTo("Home");
  CallboardController& board = *CallboardController::Instance;
  for (int days = 0; days < 60 && !board.take(he.wantedErrand); ++days) {
    time().setWall(time().wall() + std::chrono::hours(25));
    board.UpdateAvaibleAnnouncements();
  }
  he.live(1);
}

const Lessons::Trick trick("takeNotice", &takeNotice);

}  // namespace
}  // namespace Board
