/*
 * Holds a set of files by their paths inside it, gathered from a folder or unpacked from one JSON
 * bundle. For a folder just the places are kept and the texts are read when asked for; a bundle's
 * texts stay in memory. Lookups lean on the sorted order of the map, in which paths with a common
 * start lie side by side.
 */
#include "engine/content/content_files.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/content/content_value.h"
#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kFolderSetting = "ASHMOOR_CONTENT";

fs::path findContentFolder() {
  if (const char* chosen = std::getenv(kFolderSetting)) return chosen;
  std::error_code failure;
  // From "/opt/game/bin/run" this tries "/opt/game/bin/content", "/opt/game/content",
  // "/opt/content" and "/content". If the link can't be read the path is empty, and the loop
  // doesn't run at all.
  for (fs::path place = fs::read_symlink("/proc/self/exe", failure); place.has_relative_path();) {
    place = place.parent_path();
    if (fs::is_directory(place / "content", failure)) return place / "content";
  }
  return "content";
}

}  // namespace

const fs::path& contentFolder() {
  static const fs::path folder = findContentFolder();
  return folder;
}

std::shared_ptr<ContentFiles> ContentFiles::ofTheGame() {
  // A missing folder gives an empty set, so that callers need not test for null.
  static const std::shared_ptr<ContentFiles> files = [] {
    if (const auto found = open(contentFolder())) return found;
    logError("there is no content at {}", contentFolder().string());
    return std::make_shared<ContentFiles>();
  }();
  return files;
}

std::shared_ptr<ContentFiles> ContentFiles::open(const fs::path& place) {
  std::error_code failure;
  auto files = std::make_shared<ContentFiles>();
  if (fs::is_directory(place, failure)) {
    // With an error code a folder that can't be read ends the walk instead of throwing, and what
    // was found up to there is kept.
    for (fs::recursive_directory_iterator entry(place, failure), end; entry != end; entry.increment(failure)) {
      if (failure) break;
      if (entry->is_regular_file(failure))
        files->files_[entry->path().lexically_relative(place).generic_string()].place = entry->path();
    }
    return files;
  }

  const auto text = readTextFile(place);
  if (!text) return nullptr;
  const ParsedContent parsed = parseContent(*text);
  if (!parsed.fault.empty() || !parsed.value.is(ContentValue::Kind::Record)) {
    logError("{} is no bundle. {}", place.string(), parsed.fault);
    return nullptr;
  }
  // Only a text that has passed the check above is known not to overflow this parser's stack.
  const auto packed = nlohmann::json::parse(*text, nullptr, false, true);
  for (const auto& [name, content] : packed.items())
    files->write(name, content.is_string() ? content.get<std::string>() : content.dump());
  return files;
}

void ContentFiles::write(const std::string& file, std::string text) {
  files_[file] = {{}, std::move(text)};
}

std::vector<std::string> ContentFiles::all() const {
  return below("");
}

std::vector<std::string> ContentFiles::named(std::string_view path) const {
  std::vector<std::string> found;
  // For "items/Axe" this passes "items/Axe.json", "items/Axe.png" and "items/Axes.json", and the
  // test inside leaves out the last.
  for (auto file = files_.lower_bound(path); file != files_.end() && file->first.starts_with(path); ++file) {
    if (file->first == path || withoutExtension(file->first) == path) found.push_back(file->first);
  }
  return found;
}

std::vector<std::string> ContentFiles::below(std::string_view folder) const {
  std::string start(folder);
  // Without the slash "items" would take in "items_old/Axe.json" too. An empty folder stays empty
  // and means the whole set.
  if (!start.empty() && !start.ends_with('/')) start += '/';
  std::vector<std::string> found;
  for (auto file = files_.lower_bound(start); file != files_.end() && file->first.starts_with(start); ++file)
    found.push_back(file->first);
  return found;
}

std::optional<std::string> ContentFiles::read(std::string_view file) const {
  const auto found = files_.find(file);
  if (found == files_.end()) return std::nullopt;
  return found->second.place.empty() ? found->second.text : readTextFile(found->second.place);
}

std::string contentPath(std::string_view path) {
  std::string clean(path);
  std::replace(clean.begin(), clean.end(), '\\', '/');
  return clean;
}

std::string_view withoutExtension(std::string_view path) {
  const auto dot = path.rfind('.');
  const auto slash = path.rfind('/');
  // In "maps.old/Cave" the dot belongs to the folder, so nothing is cut. "Cave 2.0" does become
  // "Cave 2", which callers have to allow for.
  return dot == path.npos || (slash != path.npos && dot < slash) ? path : path.substr(0, dot);
}
