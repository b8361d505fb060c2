/*
 * Reads a JSON list of key and value pairs into a dictionary. A missing list raises RecordError
 * while an empty one gives an empty dictionary; a repeated key is refused, so neither value
 * silently wins.
 */
#include "game/locations/save/saver_loader_object_base.h"

#include "engine/content/json_records.h"

namespace {

struct Entry {
  std::string key;
  std::string value;

  FIELDS(key, value)
};

struct Entries {
  std::optional<std::vector<Entry>> items;

  FIELDS(items)
};

}  // namespace

Dictionary<std::string, std::string> SaverLoaderObjectBase::FromJson(std::string_view json) {
  const Entries entries = fromJson<Entries>(json);
  if (!entries.items) throw RecordError("there is no list of items");
  Dictionary<std::string, std::string> values;
  for (const Entry& entry : *entries.items) {
    if (!values.add(entry.key, entry.value)) throw RecordError("the key " + entry.key + " stands twice");
  }
  return values;
}
