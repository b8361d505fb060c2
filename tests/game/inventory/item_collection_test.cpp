/*
 * Checks the number of slots in the survivor's bag and on his character.
 */
#include <gmock/gmock.h>

#include "tests/game/inventory/survivor.h"

namespace {

using ItemCollectionTest = SurvivorTest;

TEST_F(ItemCollectionTest, Smoke) {
  EXPECT_EQ(bag->collectionSize(), 10u);
  EXPECT_EQ(character->collectionSize(), 6u);
}

}  // namespace
