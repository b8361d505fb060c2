/*
 * Checks how looks are put together from described shapes, and how they are posed, tinted and
 * drawn from above. The tests of Shapes measure meshes directly, with volume() also telling one
 * that is turned inside out. Others hand a short JSON text to book() and examine the Look that
 * find() gives back, from its bounds and colours to its joints. The rest load the shared book,
 * tint Model components or render a ViewFromAbove.
 */
#include "engine/content/content_files.h"
#include "engine/looks/model.h"
#include "engine/looks/shapes.h"
#include "engine/looks/view_from_above.h"
#include "engine/widgets/drawing/draw_list.h"
#include "tests/game_test.h"

namespace {

// How much a closed mesh holds; negative when it is turned inside out.
float volume(const Mesh& mesh) {
  float sum = 0;
  for (std::size_t corner = 0; corner < mesh.indices.size(); corner += 3) {
    const auto at = [&](std::size_t place) { return mesh.vertices[mesh.indices[corner + place]].position; };
    // Each triangle adds the signed volume of the tetrahedron it spans with the origin. Over a
    // closed mesh the parts outside cancel out, wherever the mesh stands.
    sum += dot(at(0), cross(at(1), at(2))) / 6;
  }
  return sum;
}

class LooksTest : public GameTest {
 protected:
  // A book of one file.
  LookBook book(const std::string& text) {
    ContentFiles files;
    files.write("looks/looks.json", text);
    return LookBook(files);
  }
};

}  // namespace

TEST(ShapesTest, ClosedShapesHoldTheirVolumeWithTheOutsideOut) {
  const struct {
    const char* name;
    Mesh mesh;
    float volume;
  } kCases[] = {
      {"box", Shapes::box({2, 3, 4}), 24},
      {"bevelled box", Shapes::box({2, 2, 2}, 0.1f), 7.79f},
      {"cone", Shapes::lathe({{1, 0}, {0, 3}}, 64), kPi},
      {"capsule", Shapes::capsule(0.5f, 2, 32), 1.22f},
      {"ball", Shapes::ball(kOne, 2), 4.05f},
      {"angle iron", Shapes::outline({{0, 0}, {2, 0}, {2, 1}, {1, 1}, {1, 2}, {0, 2}}, 2), 6},
      {"the same the other way round", Shapes::outline({{0, 2}, {1, 2}, {1, 1}, {2, 1}, {2, 0}, {0, 0}}, 2), 6},
  };
  // The round shapes hold a little less than their ideal, 4.05 instead of 4.19 for the ball,
  // because their flat faces lie inside it. The angle iron is 3 square units times a depth of 2,
  // whichever way its outline runs.
  for (const auto& [name, mesh, expected] : kCases) EXPECT_NEAR(volume(mesh), expected, expected * 0.02f) << name;
}

TEST(ShapesTest, AMeshIsCutIntoCellsWithoutLosingAnything) {
  Mesh ground = Shapes::field({30, 30}, 1, {Colour()}, 5, 0);
  const auto cells = ground.inCells(10);
  EXPECT_EQ(cells.size(), 16u);  // from −15 to 15 the grid has four cells each way
  std::size_t corners = 0;
  for (const Mesh& cell : cells) {
    corners += cell.indices.size();
    // A triangle stays whole in one cell and may reach over its border by one square of the grid,
    // hence 10 + 1.
    EXPECT_LE(cell.bounds().size().x, 11);
  }
  EXPECT_EQ(corners, ground.indices.size());
}

TEST_F(LooksTest, EveryLookOfTheGameCanBeBuilt) {
  const LookBook& book = LookBook::shared();
  EXPECT_EQ(book.brokenFiles(), std::vector<std::string>());
  ASSERT_FALSE(book.names().empty());
  for (const auto& name : book.names()) {
    ASSERT_NO_THROW(book.find(name)) << name;
    EXPECT_FALSE(book.find(name)->mesh.empty()) << name;
  }
}

TEST_F(LooksTest, CopiesAreMirroredWithoutTurningInsideOut) {
  const LookBook looks = book(R"({ "looks": { "pair": { "shapes": [
    { "box": 1, "at": [2, 0, 0], "mirror": "x", "repeat": { "count": 3, "step": [0, 1, 0] } } ] } } })");
  const Look& pair = *looks.find("pair");
  // Two mirrored boxes three times over make 6. Mirrored triangles that kept their winding would
  // count as negative and bring the sum to 0. In x the pair reaches from -2.5 to 2.5.
  EXPECT_NEAR(volume(pair.mesh), 6, 0.01f);
  EXPECT_EQ(pair.bounds.size(), (Vector3{5, 3, 1}));
}

TEST_F(LooksTest, ALookMadeAfterAnotherTakesItsShapesInOtherColours) {
  const LookBook looks = book(R"({ "palette": { "wood": "#ff0000", "stone": "#0000ff" }, "looks": {
    "post": { "shade": 0, "shapes": [{ "box": 1, "colour": "wood" }] },
    "stone_post": { "like": "post", "paint": { "wood": "stone" }, "shapes": [{ "box": 1, "at": [0, 1, 0], "colour": "wood" }] },
    "mossy_post": { "like": "stone_post", "paint": { "wood": "#00ff00" } } } })");
  const Mesh& mesh = looks.find("stone_post")->mesh;
  EXPECT_EQ(looks.find("stone_post")->bounds.size(), (Vector3{1, 2, 1}));
  // The shapes taken over come first and are painted blue; the wood that stone_post adds itself
  // stays red.
  EXPECT_EQ(mesh.vertices.front().colour[2], 255);
  EXPECT_EQ(mesh.vertices.back().colour[0], 255);
  // Paint goes by the colour name the shape was first given, so "wood" still reaches the post that
  // stone_post had turned to stone.
  EXPECT_EQ(looks.find("mossy_post")->mesh.vertices.front().colour[1], 255);
}

TEST_F(LooksTest, FacesInOnePlaneAreSetApartInTheOrderOfTheirShapes) {
  const LookBook looks = book(R"({ "looks": { "sign": { "shapes": [
    { "box": 1, "colour": "#ff0000" }, { "box": [0.5, 1, 0.5], "colour": "#00ff00" }] } } })");
  // Highest corner of the red box at 0 and of the green at 1. Both boxes are 1 high, so without
  // the small shift their tops would lie in one plane.
  float heights[2] = {};
  for (const MeshVertex& vertex : looks.find("sign")->mesh.vertices)
    heights[vertex.colour[1] > vertex.colour[0]] =
        std::max(heights[vertex.colour[1] > vertex.colour[0]], vertex.position.y);
  EXPECT_GT(heights[1], heights[0] + 0.0005f);
  EXPECT_LT(heights[1], 1.01f);
}

TEST_F(LooksTest, ThingsFindTheirLooksByPartsOfTheirNames) {
  const LookBook looks = book(R"({
    "looks": { "boots": { "shapes": [{ "box": 1 }] }, "hat": { "shapes": [{ "box": 1 }] } },
    "named": { "Clothes_*Boots": "boots", "Clothes_": "hat" } })");
  const struct {
    const char* name;
    const char* look;
  } kCases[] = {{"Clothes_OldBoots2", "boots"}, {"Clothes_Cap", "hat"}, {"Boots", nullptr}, {"BootsClothes_", "hat"}};
  // The star lets other text stand between two parts that must come in this order: BootsClothes_
  // therefore fits only Clothes_, while Clothes_OldBoots2 fits both patterns and takes the closer
  // one.
  for (const auto& [name, look] : kCases) EXPECT_EQ(looks.find(name), look ? looks.find(look) : nullptr) << name;
}

TEST_F(LooksTest, MistakesNameTheirPlace) {
  const struct {
    const char* shapes;
    const char* mistake;
  } kCases[] = {
      {R"({ "box": 1, "colur": "red" })", "thing, shape 1: nobody knows \"colur\""},
      {R"({ "box": 1, "colour": "nowhere" })", "thing, shape 1: there is no colour nowhere"},
      {R"({ "box": 1, "joint": "tail" })", "thing, shape 1: there is no joint tail"},
      {R"({ "look": "thing" })", "thing: is a part of itself"},
  };
  for (const auto& [shapes, mistake] : kCases) {
    const LookBook looks = book(std::string(R"({ "looks": { "thing": { "shapes": [)") + shapes + "] } } }");
    try {
      looks.find("thing");
      ADD_FAILURE() << mistake;
    } catch (const std::exception& failure) {
      EXPECT_NE(std::string(failure.what()).find(mistake), std::string::npos) << failure.what();
    }
  }
}

TEST_F(LooksTest, ABrokenFileCostsOnlyItsOwnModels) {
  ContentFiles files;
  files.write("looks/a.json", R"({ "looks": { "crate": )");
  files.write("looks/b.json", R"({ "looks": { "stone": { "shapes": [{ "box": 1, "colour": "#808080" }] } } })");
  const LookBook looks(files);
  EXPECT_TRUE(looks.find("stone"));
  ASSERT_EQ(looks.brokenFiles().size(), 1u);
  EXPECT_TRUE(looks.brokenFiles()[0].starts_with("looks/a.json"));
}

TEST_F(LooksTest, ClothesFitWhoeverIsMadeWithThem) {
  const LookBook looks = book(R"({
    "skeletons": { "arm": { "joints": { "shoulder": { "at": [0, 1, 0] }, "hand": { "on": "shoulder", "at": [1, 0, 0] } } } },
    "looks": {
      "glove": { "skeleton": "arm", "shapes": [{ "box": 0.2, "joint": "hand" }] },
      "gloved": { "skeleton": "arm", "shapes": [{ "look": "glove" }] } } })");
  const Look& gloved = *looks.find("gloved");
  // The hand rests at (0, 1, 0) + (1, 0, 0), and that offset must be applied once, not again when
  // the glove becomes a part of gloved.
  EXPECT_EQ(gloved.bounds.centre, looks.find("glove")->bounds.centre);
  EXPECT_EQ(gloved.mesh.vertices.front().joint, gloved.skeleton->joint("hand"));
}

TEST_F(LooksTest, AnArmTakesItsHandAlong) {
  const LookBook looks = book(R"({
    "skeletons": { "arm": {
      "joints": { "shoulder": { "at": [0, 1, 0] }, "hand": { "on": "shoulder", "at": [1, 0, 0] } },
      "clips": { "raise": { "turns": { "shoulder": [[0, 0, 0, 0], [1, 0, 0, 90]] } } } } },
    "looks": { "arm": { "skeleton": "arm", "shapes": [{ "box": 0.1, "joint": "hand" }] } } })");
  const Skeleton& arm = *looks.find("arm")->skeleton;
  const Vector3 hand{1, 1, 0};
  EXPECT_EQ(arm.pose({})[1].point(hand), hand);
  // At second 1 the shoulder has turned 90 degrees about z, so the arm's (1, 0, 0) becomes (0, 1,
  // 0), counted from the shoulder at height 1.
  EXPECT_EQ(arm.pose({{"raise", 1, 1}})[1].point(hand), (Vector3{0, 2, 0}));
  // Half way back to standing still, and a clip that the figure doesn't know.
  const Vector3 between = arm.pose({{"raise", 1, 0.5f}, {"nothing", 0, 1}})[1].point(hand);
  EXPECT_NEAR(between.x, between.y - 1, 0.001f);
}

TEST_F(LooksTest, OneThingDissolvesWhileOthersOfItsMaterialStay) {
  auto& wall = createObject("Wall").add<Model>();
  auto& neighbour = createObject("Neighbour").add<Model>();
  ASSERT_NE(wall.ownMaterial(), nullptr);
  wall.ownMaterial()->set("_DissolvePercentage", 0.75f);
  wall.ownMaterial()->set("_Color", Vector4{1, 0, 0, 1});
  EXPECT_EQ(wall.shownTint(), (Colour{1, 0, 0, 0.25f}));
  EXPECT_EQ(neighbour.shownTint(), Colour());
}

TEST(ViewFromAboveTest, FadesWhereTheWorldEnds) {
  // Ten metres of ground in the left half of the picture, which ends with it at the top and the bottom.
  ViewFromAbove view({}, {20, 10}, 2);
  view.add(Shapes::box({10, 1, 12}), Matrix::placement({-5, 0, 0}, {}, kOne));
  view.fadeEdges(4);
  // Alpha in the middle row of a picture 40 pixels wide, 20 metres at 2 pixels each. With a fade
  // of 4 metres, metre 5 is clear of all edges, metre 8 is 2 from the end of the ground at 10 and
  // so about half, and metre 12 has no ground.
  const auto opacityAt = [&](int metres) { return view.picture()->pixels[((10 * 40) + metres * 2) * 4 + 3]; };
  EXPECT_EQ(opacityAt(5), 255);
  EXPECT_NEAR(opacityAt(8), 128, 40);
  EXPECT_LT(opacityAt(0), 70);
  EXPECT_EQ(opacityAt(12), 0);
}
