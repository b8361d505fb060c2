/*
 * Brings content from bundles into the game. LoadScene opens a bundle in the data folder, hands it
 * to the content store and goes to its first scene. LoadTerrain, when created, takes the bundle
 * that the game manager holds; without one it only writes to the log. Its loaders all end in
 * place, which makes the copy.
 */
#include "game/start/load_scene.h"

#include "engine/content/content_store.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/storage/files.h"
#include "game/core/game_manager.h"

REGISTER(LoadScene)
REGISTER(LoadTerrain)

namespace {

constexpr const char* kSceneFolder = "scenes/";

std::string placeOf(const std::string& assetBundleName) {
  return (dataFolder() / "AssetBundles" / assetBundleName).string();
}

}  // namespace

void LoadScene::onCreate() {
  start(load());
}

Routine LoadScene::load() {
  const std::string path = placeOf(assetBundleName);
  logInfo("#path {}", path);
  co_await nextFrame();
  const auto bundle = ContentFiles::open(path);
  const auto files = bundle ? bundle->below(kSceneFolder) : std::vector<std::string>();
  if (files.empty()) co_return logError("Failed to load AssetBundle!");

  ContentStore::current().add(bundle);
  // "scenes/Town.map" becomes "Town": the extension goes first, then the folder. sceneName serves
  // the log only.
  const std::string name(withoutExtension(files.front()).substr(std::string_view(kSceneFolder).size()));
  logInfo("#assetName {}: {}", sceneName, name);
  scenes().load(name);
}

void LoadTerrain::onCreate() {
  if (GameManager::Instance && GameManager::Instance->AssetBundleTerrain) {
    LoadObjectTerrain2(assetName);
    return;
  }
  logInfo("{}",
          GameManager::Instance ? "GameManager.Instance.AssetBundleTerrain is null" : "GameManager.Instance is null");
  logInfo("#tempPath {}", placeOf(assetBundleName));
}

Object* LoadTerrain::LoadObjectTerrain2(const std::string& assetName) {
  return place(assetName, GameManager::Instance ? GameManager::Instance->AssetBundleTerrain : nullptr);
}

// The name is taken by value, as the caller's string may be gone after the wait.
Routine LoadTerrain::LoadObjectTerrain(std::string assetName) {
  co_await nextFrame();
  LoadObjectTerrain2(assetName);
}

Routine LoadTerrain::LoadObject(std::string path) {
  co_await nextFrame();
  const auto bundle = ContentFiles::open(path);
  if (!bundle) co_return logError("Failed to load AssetBundle!");
  // The path only names the bundle; the piece is the one set in the member assetName.
  place(assetName, bundle);
}

// With the place that it has in the bundle, now relative to this object.
Object* LoadTerrain::place(const std::string& assetName, const std::shared_ptr<ContentFiles>& bundle) {
  // The first entry that is an Object is copied and the rest are passed over. Null comes back if
  // there is none.
  for (Referable* stored : ContentStore::current().at(assetName, bundle)) {
    if (auto* piece = dynamic_cast<Object*>(stored)) return &instantiate(*piece, &object());
  }
  return nullptr;
}
