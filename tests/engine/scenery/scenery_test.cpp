/*
 * Checks cameras, materials and particles by what they report, without looking at a picture. Each
 * test builds its own objects, and frames or time are advanced where drawing or ageing matters.
 * Cameras are tested by projecting a point and finding it again, materials by changing one copy
 * and reading the other, particles by counting those alive.
 */
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/particles.h"
#include "tests/game_test.h"

namespace {

class SceneryTest : public GameTest {};

TEST_F(SceneryTest, ACameraFindsItsWayFromTheWorldToTheScreenAndBack) {
  setWindowSize({1600, 800});
  Camera& camera = createObject("camera").add<Camera>();
  camera.object().setPosition({3, 10, -4});
  camera.object().lookAt({3, 0, 6});
  for (const bool orthographic : {false, true}) {
    camera.orthographic = orthographic;
    // The camera looks straight at this point, so it falls on the middle of a window of 1600 by
    // 800, whatever the projection.
    const Vector3 middle = camera.worldToScreen({3, 0, 6});
    EXPECT_NEAR(middle.x, 800, 0.01f);
    EXPECT_NEAR(middle.y, 400, 0.01f);

    // To the right and further away is further right and higher up on the screen.
    const Vector3 place{5, 0, 8};
    const Vector3 seen = camera.worldToScreen(place);
    EXPECT_GT(seen.x, middle.x);
    EXPECT_GT(seen.y, middle.y);
    // The way back needs the depth that worldToScreen put in z.
    EXPECT_LT(distance(camera.screenToWorld(seen), place), 1e-3f);

    const Ray ray = camera.rayThroughScreen({seen.x, seen.y});
    // A ray through the pixel has no depth, but the place lies on the ground plane, so their
    // crossing must be the same point.
    const auto ground = ray.distanceToPlane({}, kUp);
    ASSERT_TRUE(ground);
    EXPECT_LT(distance(ray.at(*ground), place), 1e-3f);
  }
  EXPECT_EQ(mainCamera(), &camera);
  camera.object().setActive(false);
  EXPECT_EQ(mainCamera(), nullptr);
}

TEST_F(SceneryTest, CamerasTellBeforeAndAfterTheyDraw) {
  createObject("map").add<Camera>();
  Camera& film = createObject("film").add<Camera>();
  std::string heard;
  Camera::beforeDrawing.add([&](Camera& camera) {
    heard += camera.object().name() + " ";
    // Destroys the second camera while the first is about to be drawn. The round must then skip
    // it: neither its name nor a second "done" is heard.
    if (&camera != &film) destroyNow(&film);
  });
  Camera::afterDrawing.add([&](Camera&) { heard += "done "; });
  frame();
  EXPECT_EQ(heard, "map done ");
}

TEST_F(SceneryTest, AnOwnMaterialLeavesTheSharedOneAlone) {
  Material shared;
  shared.setName("Wood");
  shared.set("_Alpha", 1.0f);
  Visual& first = createObject("first").add<Visual>();
  Visual& second = createObject("second").add<Visual>();
  first.materials = second.materials = {&shared};

  // The first call makes a copy and puts it in slot 0; later calls return that same copy. The
  // other visual keeps the shared one with its 1.
  first.ownMaterial()->set("_Alpha", 0.25f);
  EXPECT_EQ(first.ownMaterial()->name(), "Wood (Instance)");
  EXPECT_EQ(first.materials[0], first.ownMaterial());
  EXPECT_EQ(second.materials[0]->number("_Alpha"), 1);
  EXPECT_FALSE(shared.has("_BumpMap"));

  const Ref<Material> own = first.ownMaterial();
  destroyNow(&first.object());
  // The copy belongs to the visual and goes with it.
  EXPECT_FALSE(own);
}

TEST_F(SceneryTest, MaterialsComeFromContent) {
  content("materials/Water.json", R"({
    "class": "Material", "shader": "Water",
    "numbers": { "_Alpha": 0.5 }, "vectors": { "_WaterTint": "#ff0000", "_WaveDirection": [0, 1, 0, 0] } })");
  Material* water = loadAsset<Material>("materials/Water");
  ASSERT_TRUE(water);
  EXPECT_EQ(water->number("_Alpha"), 0.5f);
  // A colour text without alpha is read as opaque.
  EXPECT_EQ(water->colour("_WaterTint"), (Colour{1, 0, 0, 1}));
  EXPECT_EQ(water->vector("_WaveDirection").y, 1);
}

TEST_F(SceneryTest, ParticlesRunOutWhenTheyStop) {
  Particles& smoke = createObject("smoke").add<Particles>();
  smoke.perSecond = 20;
  smoke.life = {0.5f, 0.5f};
  advance(1);
  // 20 a second, each living half a second, leaves about 10 at a time.
  EXPECT_NEAR(smoke.living().size(), 10, 1);
  smoke.stop();
  advance(0.25);
  // Stopping ends the supply only; it counts as playing until the last particle dies, at most 0.5
  // seconds later.
  EXPECT_TRUE(smoke.isPlaying());
  EXPECT_FALSE(smoke.living().empty());
  advance(0.3);
  EXPECT_FALSE(smoke.isPlaying());

  // A single one, as a footprint, needs no round.
  smoke.emit({.position = Vector3{1, 0, 2}, .angles = Vector3{90, 45, 0}});
  ASSERT_EQ(smoke.living().size(), 1u);
  EXPECT_EQ(smoke.living()[0].position, (Vector3{1, 0, 2}));
  advance(0.6);
  EXPECT_TRUE(smoke.living().empty());
}

}  // namespace
