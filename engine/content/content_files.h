#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The game's own content: beside the program or above its folder, or where the environment's ASHMOOR_CONTENT says.
const std::filesystem::path& contentFolder();

// A set of content files that belong together: the game's own folder, a bundle, or what a test has written down.
// A file is known by its path inside the set: "items/Heal_Bandages.json".
class ContentFiles {
 public:
  // Those of the content folder, which is looked through once.
  static std::shared_ptr<ContentFiles> ofTheGame();
  // A folder, or one file whose members are the files. None when there is no such thing.
  static std::shared_ptr<ContentFiles> open(const std::filesystem::path& place);

  void write(const std::string& file, std::string text);

  std::vector<std::string> all() const;
  // Every file of that path, whatever its extension.
  std::vector<std::string> named(std::string_view path) const;
  std::vector<std::string> below(std::string_view folder) const;
  bool has(std::string_view file) const { return files_.contains(file); }
  std::optional<std::string> read(std::string_view file) const;

 private:
  struct Source {
    std::filesystem::path place;
    std::string text;  // when there is no place
  };

  std::map<std::string, Source, std::less<>> files_;
};

// "items\Heal_Bandages" is "items/Heal_Bandages".
std::string contentPath(std::string_view path);
std::string_view withoutExtension(std::string_view path);
