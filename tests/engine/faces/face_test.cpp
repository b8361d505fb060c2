/*
 * Checks that stencils cover the area their shapes have, and that every face in the content can be
 * drawn and looks like no other.
 */
#include "engine/faces/face.h"

#include "engine/content/content.h"
#include "engine/widgets/drawing/atlas.h"
#include "engine/widgets/drawing/stencil.h"
#include "tests/game_test.h"

namespace {

float areaOf(const Stencil& stencil) {
  float area = 0;
  stencil.forEachPixel({100, 100}, {}, [&](GridPoint, float cover) { area += cover; });
  return area;
}

TEST(StencilTest, CoversAsMuchAsItsShape) {
  const Stencil disc = Stencil::filled(contoursOf("O50 40 20"));
  EXPECT_NEAR(areaOf(disc), kPi * 400, 12);
  EXPECT_NEAR(areaOf(disc.blurred(4)), kPi * 400, 40);
  EXPECT_EQ(disc.at({50, 22}), 1);
  EXPECT_EQ(disc.at({50, 62}), 0);
  EXPECT_NEAR(areaOf(Stencil::filled(contoursOf("R-10 -10 30 20"))), 200, 1) << "what lies outside is left out";
  EXPECT_NEAR(areaOf(Stencil::stroked(contoursOf("M10 50 L60 50"), 4)), 200 + kPi * 4, 3);
  EXPECT_EQ(areaOf(Stencil::filled(contoursOf(""))), 0);
}

// A word that the features don't know is a fault of the content, which fails the test.
TEST_F(GameTest, EveryContentFileOfAFaceCanBeDrawnAndIsNobodyElses) {
  // Keyed by the pixels themselves: a second face with the same picture is not inserted, and
  // emplace() hands back the earlier one to name.
  std::map<std::vector<std::uint8_t>, std::string> drawn;
  for (const Face* face : loadAssets<Face>("templates/DialogueModels")) {
    const Pixels bust = face->drawBust(50);
    EXPECT_EQ(bust.at(20, 20)[3], 255) << face->object().name() << " has no head";
    const auto [twin, isNew] = drawn.emplace(bust.bytes, face->object().name());
    EXPECT_TRUE(isNew) << face->object().name() << " looks like " << twin->second;
  }
  EXPECT_FALSE(drawn.empty());
}

}  // namespace
