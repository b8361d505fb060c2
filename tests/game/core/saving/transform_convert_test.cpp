/*
 * Checks that an object's placement survives the way into text and back, and how damaged text is
 * answered.
 */
#include "game/core/saving/transform_convert.h"

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "tests/game_test.h"

using TransformConvertTest = GameTest;

TEST_F(TransformConvertTest, PlacementsComeBack) {
  Object& box = createObject("Box");
  box.setPosition({1.5f, 0, -2});
  // After the T come three numbers for position, four for rotation with the real part first, and
  // three for scale.
  EXPECT_EQ(TransformConvert::TransformToString(box), "T_1.5_0_-2_1_0_0_0_1_1_1");

  box.setRotation(Rotation::about(kUp, 90));
  box.setLocalScale({2, 1, 0.5f});
  const Object* copy = TransformConvert::StringToTransform(TransformConvert::TransformToString(box));
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->position(), box.position());
  EXPECT_EQ(copy->rotation(), box.rotation());
  EXPECT_EQ(copy->worldScale(), box.worldScale());

  // A foreign first letter gives null, while missing or unreadable numbers after a T throw.
  EXPECT_FALSE(TransformConvert::StringToTransform("X_1"));
  EXPECT_THROW(TransformConvert::StringToTransform("T"), TextError);
  EXPECT_THROW(TransformConvert::StringToTransform("T_1_2_3_1_0_0_0_1_1_wide"), TextError);
}
