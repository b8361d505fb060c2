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

const Lessons::Trick takeBack("takeBackHisThings", &takeBackHisThings);

}  // namespace
}  // namespace Rebels
