/*
 * Serves scenes out of the current store, where a scene's name and its file's path follow from
 * each other. Building parses the list, adds its objects one by one and binds their references at
 * the end.
 */
#include "engine/content/content_scenes.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/content/object_reader.h"

namespace {

constexpr const char* kSceneFolder = "scenes/";

std::string sceneFile(std::string_view name) {
  return kSceneFolder + std::string(name) + ".json";
}

}  // namespace

bool ContentSceneSource::has(std::string_view name) const {
  return ContentStore::current().has(sceneFile(name));
}

int ContentSceneSource::buildIndex(std::string_view name) const {
  const auto files = ContentStore::current().files(kSceneFolder);
  const auto found = std::find(files.begin(), files.end(), sceneFile(name));
  // With "scenes/Cave.json" and "scenes/Home.json", Home has index 1. A new file shifts those
  // sorted after it.
  return found == files.end() ? -1 : static_cast<int>(found - files.begin());
}

void ContentSceneSource::build(Scene& scene) {
  std::string file;
  const auto tree = ContentStore::current().parse(sceneFile(scene.name()), file);
  // A scene without a file stays empty, and no fault is noted.
  if (!tree) return;
  ObjectReader reader(file);
  if (!tree->is(ContentValue::Kind::List)) return reader.fault(*tree, "a scene is a list of objects");
  for (const ContentValue& entry : tree->entries) scene.add(reader.readObject(entry));
  // Comes after the last object is added, since an early one may name a later one.
  reader.bind(scene.roots());
}
