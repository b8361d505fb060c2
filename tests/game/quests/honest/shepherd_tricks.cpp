// What the alchemist's brew asks of him that no line of a lesson can say.

#include "game/core/player/player_quests.h"
#include "tests/game/quests/honest/story_player.h"

namespace Alchemy {
namespace {

using enum ItemName;

constexpr int kFewFlasks = 2;

void drawBrewAtTheTap(StoryPlayer& he) {
  if (he.carried(Resources_DevilsBrew) < kFewFlasks) he.use("Tap");
}

void takeBrewFromTheCrate(StoryPlayer& he) {
  if (he.carried(Resources_DevilsBrew) >= kFewFlasks) return;
  he.makeRoom(1);
  he.use("Crate of brew");
}

// Whoever has lost the supplies is sent after more when he comes home.
void restockTheStill(StoryPlayer& he) {
  if (he.owned(Trash_RatPoison) && he.owned(Resources_GasCanister) && he.owned(Resources_FlaskofDubiousLiquid)) return;
  if (StoryPlayer::here() == "Home") he.travelTo("LevelJungleEasy");
  he.travelTo("Home");
  he.live(8);
  if (isQuestActive("Optional_ReturnOfValley")) he.playSideQuest("Optional_ReturnOfValley", 30);
}

const Lessons::Trick tricks[] = {{"drawBrewAtTheTap", &drawBrewAtTheTap},
                                 {"takeBrewFromTheCrate", &takeBrewFromTheCrate},
                                 {"restockTheStill", &restockTheStill}};

}  // namespace
}  // namespace Alchemy
