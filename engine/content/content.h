#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/content/asset.h"
#include "engine/content/content_reader.h"
#include "engine/core/object.h"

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

// A table: any list, dictionary or record with fields. Each call reads the file again.
template <class T>
T readTable(std::string_view path) {
  T table{};
  readTable(typeOf<T>(), &table, path);
  return table;
}
void readTable(const Type& type, void* table, std::string_view path);

// A file as it stands.
std::optional<std::string> loadText(std::string_view path);

// Whatever lies under a path: files of different kinds may share it.
std::vector<Referable*> storedAt(std::string_view path);
std::vector<Referable*> storedBelow(std::string_view folder);

template <class T>
T* storedAs(Referable* stored) {
  if (T* found = dynamic_cast<T*>(stored)) return found;
  auto* object = dynamic_cast<Object*>(stored);
  return object ? object->find<T>() : nullptr;
}

template <class T>
T* loadAsset(std::string_view path) {
  for (Referable* stored : storedAt(path)) {
    if (T* found = storedAs<T>(stored)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> loadAssets(std::string_view folder) {
  std::vector<T*> all;
  for (Referable* stored : storedBelow(folder)) {
    if (T* found = storedAs<T>(stored)) all.push_back(found);
  }
  return all;
}
