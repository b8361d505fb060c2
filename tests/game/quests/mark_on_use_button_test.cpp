/*
 * Moves the hero past two people and checks that the sign is active only beside the wanted one.
 */
#include "game/quests/tracker/mark_on_use_button.h"

#include "engine/content/content.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

using MarkOnUseButtonTest = HeroTest;

TEST_F(MarkOnUseButtonTest, TellsTheOneWhoIsWantedFromWhoeverStandsBesideHim) {
  beginWith(R"(
    { "template": "story/Person", "name": "Bystander", "position": [3, 0, 0], "StoryPerson": { "npcName": "Jill" } },
    { "template": "story/Person", "name": "Wanted", "position": [5, 0, 0], "StoryPerson": { "npcName": "Owen" } },
    { "template": "story/Sign", "position": [5, 0, 0] })");
  const Object& sign = *findFirst<MarkOnUseButton>()->sign;
  // At 2 the bystander is 1 away and the wanted one 3; at 6 it is the other way round; at 12 they
  // are 9 and 7 away, too far for a sign.
  legs().TeleportTo({2, 0, 0});
  advance(0.5);
  EXPECT_FALSE(sign.active());
  legs().TeleportTo({6, 0, 0});
  advance(0.5);
  EXPECT_TRUE(sign.active());
  legs().TeleportTo({12, 0, 0});
  advance(0.5);
  EXPECT_FALSE(sign.active());
}

}  // namespace
