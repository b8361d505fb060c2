/*
 * Checks that a bundle in the data folder can supply both a scene and a terrain template. The test
 * writes the bundle as a file, lets GameManager load it, places a LoadTerrain that uses its hill
 * and ends with a LoadScene that opens its scene.
 */
#include "game/start/load_scene.h"

#include <unistd.h>

#include "engine/core/scene.h"
#include "engine/storage/files.h"
#include "game/core/game_manager.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, ADownloadedBundleBringsItsSceneAndItsTerrain) {
  const std::filesystem::path before = dataFolder();
  const auto folder = std::filesystem::path(testing::TempDir()) / ("ashmoor-bundle-" + std::to_string(getpid()));
  // LoadScene is given only the name "island", so the data folder must already point to where the
  // bundle lies.
  setDataFolder(folder);
  std::filesystem::create_directories(folder / "AssetBundles");
  writeTextFile(folder / "AssetBundles" / "island", R"({ "scenes/Islet.json": [{ "name": "Palm" }],
    "templates/Hill.json": { "name": "Hill", "position": [3, 0, 4] } })");
  const std::string bundle = (folder / "AssetBundles" / "island").string();

  auto& game = createObject("GameManager").add<GameManager>();
  game.start(game.LoadTerrainAssetBundle(bundle));
  advance(0.1);
  content("templates/Ground.json", R"({ "position": [10, 0, 0], "LoadTerrain": { "assetName": "Hill" } })");
  auto* ground = place<LoadTerrain>("Ground");
  ground->start(ground->LoadObject(bundle));
  advance(0.1);
  ASSERT_EQ(ground->object().children().size(), 2u);
  // The hill's own place is added to that of the ground: (10, 0, 0) and (3, 0, 4) give (13, 0, 4).
  for (const Object* hill : ground->object().children()) EXPECT_EQ(hill->position(), Vector3(13, 0, 4));

  content("templates/Ferry.json", R"({ "LoadScene": { "assetBundleName": "island" } })");
  place<LoadScene>("Ferry");
  advance(0.2);
  // The template names only the bundle; the scene to open comes from what is inside.
  EXPECT_EQ(scenes().active().name(), "Islet");
  EXPECT_TRUE(findObject("Palm"));
  std::filesystem::remove_all(folder);
  setDataFolder(before);
}

}  // namespace
