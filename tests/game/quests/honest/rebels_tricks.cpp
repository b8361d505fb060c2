// What the rebels' war asks of him that no line of a lesson can say.

#include "tests/game/quests/honest/story_player.h"

namespace Rebels {
namespace {

// The first look takes a search. Whoever had nothing on him when he was caught has nothing to take back.
void takeBackHisThings(StoryPlayer& he) {
  he.setOutFor("Hospital");
  for (int tries = 0; tries < 2; ++tries) {
    if (Object* box = findObject("Belongings")) he.loot(*box);
    he.live(1);
  }
}

// Anywhere will do, and few are left where he has been before.
void strikeOffTheRoll(StoryPlayer& he) {
  if (!he.hunt("")) he.setOutFor(he.here() == "GhostTownHospital" ? "LevelJungleMedium" : "GhostTownHospital");
}

const Lessons::Trick tricks[] = {{"takeBackHisThings", &takeBackHisThings}, {"strikeOffTheRoll", &strikeOffTheRoll}};

}  // namespace
}  // namespace Rebels
