#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/content_files.h"
#include "engine/content/content_value.h"
#include "engine/core/object.h"

class Asset;

// Everything that this run has loaded from content, and the files it can still come from.
class ContentStore {
 public:
  static ContentStore& current();

  ContentStore();

  // Further files lie over the ones known so far: what a test has written, or a bundle. What was loaded from them stays
  // when they are removed.
  void add(std::shared_ptr<ContentFiles> files) { sets_.insert(sets_.begin(), std::move(files)); }
  void remove(const std::shared_ptr<ContentFiles>& files) { std::erase(sets_, files); }

  // What lies under a path: files of different kinds may share it.
  std::vector<Referable*> at(std::string_view path) { return load(find(path)); }
  std::vector<Referable*> below(std::string_view folder);
  // The same in one set only, whether it was added or not.
  std::vector<Referable*> at(std::string_view path, const std::shared_ptr<ContentFiles>& files);
  std::optional<std::string> text(std::string_view path) const;

  // The tree of a JSON file, none when there is no such file. Its faults are noted.
  std::optional<ContentValue> parse(std::string_view path, std::string& file) const;
  bool has(std::string_view path) const { return !find(path).empty(); }
  std::vector<std::string> files(std::string_view folder = "") const;

 private:
  struct File {
    std::shared_ptr<ContentFiles> files;
    std::string name;

    std::string read() const { return files->read(name).value_or(""); }
    friend auto operator<=>(const File&, const File&) = default;
  };
  // None while it is being read, which ends a template that contains itself.
  using Stored = std::unique_ptr<Referable>;

  // The files that a path names, from the topmost set that has any.
  std::vector<File> find(std::string_view path) const;
  static std::vector<File> findIn(const std::shared_ptr<ContentFiles>& files, std::string_view path);
  static ContentValue parse(const File& file);
  std::vector<Referable*> load(const std::vector<File>& files);
  Referable* load(const File& file);
  static void label(Asset& asset, std::string_view file);
  static void loadAsset(const std::string& file, ContentValue& from, Stored& stored);
  static void loadTemplate(const std::string& file, const ContentValue& from, Stored& stored);

  std::vector<std::shared_ptr<ContentFiles>> sets_;
  std::map<File, Stored> stored_;
};
