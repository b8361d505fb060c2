#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/content/asset.h"
#include "engine/content/content_reader.h"
#include "engine/core/object.h"
#include "engine/core/per_run.h"

class ContentFiles;

// What the game loads from its content folder. A path leaves out the extension, "items/Heal_Bandages"; templates are
// also found below "templates/". Everything is loaded once per run and shared.

// A stored object tree to make copies of; none when there is none of that path.
Object* loadTemplate(std::string_view path);

// A data asset, or a component on the root of a template. Missing or of another kind gives none.
template <class T>
T* loadAsset(std::string_view path);

// All of a kind below a folder, in order of their paths.
template <class T>
std::vector<T*> loadAssets(std::string_view folder);

// What a bundle has under a path of its own: `loadFrom<Object>(bundle, "Hill")`. A bundle is opened with
// ContentFiles::open; while ContentStore has it added, everybody finds its scenes and assets.
template <class T>
T* loadFrom(const std::shared_ptr<ContentFiles>& bundle, std::string_view path);

// A table: any list, dictionary or record with fields. Each call reads the file again.
template <class T>
T readTable(std::string_view path) {
  T table{};
  readTable(typeOf<T>(), &table, path);
  return table;
}
void readTable(const Type& type, void* table, std::string_view path);

// A table that the code knows by its path: it is read once per run, and the check of all content knows its form.
//   const ContentTable<std::vector<Wave>> waves("events/waves");
//   for (const Wave& wave : waves()) …
class AnyContentTable {
 public:
  const std::string& path() const { return path_; }
  virtual void check() const = 0;
  static const std::vector<const AnyContentTable*>& all();

 protected:
  explicit AnyContentTable(std::string path);
  virtual ~AnyContentTable() = default;

 private:
  std::string path_;
};

template <class T>
class ContentTable : public AnyContentTable {
 public:
  explicit ContentTable(std::string path) : AnyContentTable(std::move(path)) {}

  const T& operator()() const {
    if (!table_) table_ = std::make_shared<const T>(readTable<T>(path()));
    return *table_;
  }

 private:
  void check() const override { readTable<T>(path()); }

  mutable PerRun<std::shared_ptr<const T>> table_;
};

// A file as it stands.
std::optional<std::string> loadText(std::string_view path);

// Whatever lies under a path: files of different kinds may share it.
std::vector<Referable*> storedAt(std::string_view path);
std::vector<Referable*> storedBelow(std::string_view folder);
std::vector<Referable*> storedIn(const std::shared_ptr<ContentFiles>& bundle, std::string_view path);

template <class T>
T* storedAs(Referable* stored) {
  if (T* found = dynamic_cast<T*>(stored)) return found;
  auto* object = dynamic_cast<Object*>(stored);
  return object ? object->find<T>() : nullptr;
}

template <class T>
T* firstStoredAs(const std::vector<Referable*>& things) {
  for (Referable* stored : things) {
    if (T* found = storedAs<T>(stored)) return found;
  }
  return nullptr;
}

template <class T>
T* loadAsset(std::string_view path) {
  return firstStoredAs<T>(storedAt(path));
}

template <class T>
T* loadFrom(const std::shared_ptr<ContentFiles>& bundle, std::string_view path) {
  return firstStoredAs<T>(storedIn(bundle, path));
}

template <class T>
std::vector<T*> loadAssets(std::string_view folder) {
  std::vector<T*> all;
  for (Referable* stored : storedBelow(folder)) {
    if (T* found = storedAs<T>(stored)) all.push_back(found);
  }
  return all;
}
