/*
 * Walks the files of the current store and sends each JSON file down one route: scenes are built
 * into a scene that is then dropped, tables wait for their own check, and the rest is loaded
 * through the store. Faults gather in one shared list, which is emptied first and handed over
 * last.
 */
#include "engine/content/content_check.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"

namespace {

constexpr std::string_view kFolderOfScenes = "scenes/";

void checkScene(const std::string& file) {
  // "scenes/Caves/Deep.json" becomes the scene "Caves/Deep", from which build makes the same file
  // name again.
  Scene scene(std::string(withoutExtension(file.substr(kFolderOfScenes.size()))));
  ContentSceneSource().build(scene);
}

void checkFile(const std::string& file) {
  if (!file.ends_with(".json")) return;
  if (file.starts_with(kFolderOfScenes)) return checkScene(file);
  const auto& tables = AnyContentTable::all();
  const auto isTable = [&](const AnyContentTable* table) { return table->path() == withoutExtension(file); };
  if (std::any_of(tables.begin(), tables.end(), isTable)) return;  // read below
  // Loading notes its own faults. A file whose folder reader made nothing is not called unread as
  // well.
  if (storedAt(file).empty() && !ContentFolder::readerOf(file))
    ContentReader(file).fault({.line = 1}, "nobody reads this file");
}

}  // namespace

std::vector<std::string> checkAllContent() {
  contentFaults().clear();
  for (const std::string& file : ContentStore::current().files()) checkFile(file);
  for (const AnyContentTable* table : AnyContentTable::all()) table->check();
  return std::exchange(contentFaults(), {});
}
