/*
 * Expects the check of all content to return no faults.
 */
#include "engine/content/content_check.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, EveryContentFileIsFreeOfFaults) {
  EXPECT_EQ(checkAllContent(), std::vector<std::string>());
}

}  // namespace
