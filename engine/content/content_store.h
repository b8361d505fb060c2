#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/content/content_files.h"
#include "engine/content/content_value.h"
#include "engine/core/object.h"

class Asset;
class ObjectReader;

// Everything that this run has loaded from content, and the files it can still come from.
class ContentStore {
 public:
  static ContentStore& current();

  ContentStore();

  // Files that lie over the ones known so far.
  void add(std::shared_ptr<ContentFiles> files) { sets_.insert(sets_.begin(), std::move(files)); }
  void remove(const std::shared_ptr<ContentFiles>& files) { std::erase(sets_, files); }

  std::vector<Referable*> at(std::string_view path);
  std::vector<Referable*> below(std::string_view folder);
  std::optional<std::string> text(std::string_view path) const;

  // The tree of a JSON file, none when there is no such file. Its faults are noted.
  std::optional<ContentValue> parse(std::string_view path, std::string& file) const;
  bool has(std::string_view path) const { return !find(path).empty(); }
  std::vector<std::string> files() const;

 private:
  // None while it is being read, which ends a template that contains itself.
  using Stored = std::unique_ptr<Referable>;

  // The files that a path names, from the topmost set that has any.
  std::vector<std::string> find(std::string_view path) const;
  std::optional<std::string> read(std::string_view file) const;
  Referable* load(const std::string& file);
  static void label(Asset& asset, std::string_view file);
  void loadAsset(const std::string& file, ContentValue& from, Stored& stored);
  void loadTemplate(const std::string& file, const ContentValue& from, Stored& stored);

  std::vector<std::shared_ptr<ContentFiles>> sets_;
  std::unordered_map<std::string, Stored> stored_;
};
