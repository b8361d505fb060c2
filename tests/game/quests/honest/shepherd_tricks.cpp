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
  const HonestPlayer::Things supplies{
      {Trash_RatPoison, 1}, {Resources_GasCanister, 1}, {Resources_FlaskofDubiousLiquid, 1}};
  if (std::ranges::any_of(supplies, [&](const auto& supply) { return !he.owned(supply.first); })) {
    if (StoryPlayer::here() == "Home") he.travelTo("LevelJungleEasy");
    he.travelTo("Home");
    for (int looks = 0; looks < 10 && !isQuestActive("Optional_ReturnOfValley"); ++looks) he.live(2);
    const double patience = he.mostSeconds;
    // He may have to wait for his strength.
    if (isQuestActive("Optional_ReturnOfValley")) he.playSideQuest("Optional_ReturnOfValley", 240);
    he.mostSeconds = patience;
  }
  he.obtain(supplies);
}

const Lessons::Trick tricks[] = {{"drawBrewAtTheTap", &drawBrewAtTheTap},
                                 {"takeBrewFromTheCrate", &takeBrewFromTheCrate},
                                 {"restockTheStill", &restockTheStill}};

}  // namespace
}  // namespace Alchemy
