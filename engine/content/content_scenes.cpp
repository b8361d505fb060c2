#include "engine/content/content_scenes.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/content/object_reader.h"

namespace {

constexpr const char* kSceneList = "scenes.json";

std::string sceneFile(std::string_view name) {
  return "scenes/" + std::string(name) + ".json";
}

}  // namespace

bool ContentSceneSource::has(std::string_view name) const {
  return ContentStore::current().has(sceneFile(name));
}

int ContentSceneSource::buildIndex(std::string_view name) const {
  if (!ContentStore::current().has(kSceneList)) return -1;
  const auto names = readTable<std::vector<std::string>>(kSceneList);
  const auto found = std::find(names.begin(), names.end(), name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

void ContentSceneSource::build(Scene& scene) {
  std::string file;
  const auto tree = ContentStore::current().parse(sceneFile(scene.name()), file);
  if (!tree) return;
  ObjectReader reader(file);
  if (!tree->is(ContentValue::Kind::List)) return reader.fault(*tree, "a scene is a list of objects");
  for (const ContentValue& entry : tree->entries) scene.add(reader.readObject(entry));
  reader.bind(scene.roots());
}
