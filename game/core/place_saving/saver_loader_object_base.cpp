/*
 * Turns a dictionary of texts into a JSON list of pairs and back. A subclass fills the dictionary
 * in `write` and takes it in `read`; `SavedDataJson` and `LoadData` put the JSON step around these
 * two.
 */
#include "game/core/place_saving/saver_loader_object_base.h"

#include "engine/content/json_records.h"

REGISTER(SaverLoaderObjectBase)

namespace {

struct StringStringDictionary {
  std::string key;
  std::string value;

  FIELDS(key, value)
};

struct StringStringDictionaryArray {
  // Optional, so that a document without a list, which is refused, differs from one with an empty
  // list.
  std::optional<std::vector<StringStringDictionary>> items;

  FIELDS(items)
};

}  // namespace

std::string SaverLoaderObjectBase::ToJson(const Values& dictionary) {
  StringStringDictionaryArray document;
  // The list has to exist before pairs are pushed, and an empty dictionary still gets one.
  document.items.emplace();
  for (const auto& [key, value] : dictionary) document.items->push_back({key, value});
  return toJson(document);
}

SaverLoaderObjectBase::Values SaverLoaderObjectBase::FromJson(std::string_view json) {
  const auto document = fromJson<StringStringDictionaryArray>(json);
  if (!document.items) throw RecordError("there is no list of items");
  Values values;
  for (const auto& [key, value] : *document.items) {
    if (!values.add(key, value)) throw RecordError("the key " + key + " stands twice");
  }
  return values;
}

std::string SaverLoaderObjectBase::SavedDataJson() const {
  Values values;
  write(values);
  return ToJson(values);
}

void SaverLoaderObjectBase::LoadData(const std::string& _data) {
  if (_data.empty() || _data == "{}") return;
  // An empty list doesn't reach `read`, so the object keeps its state.
  if (const Values values = FromJson(_data); !values.empty()) read(values);
}

void SaverLoaderObjectBase::writePlace(Values& values, const std::string& name, Vector3 place) {
  values[name + "_x"] = toText(place.x);
  values[name + "_y"] = toText(place.y);
  values[name + "_z"] = toText(place.z);
}

std::optional<Vector3> SaverLoaderObjectBase::placeAt(const Values& values, const std::string& name) {
  const auto x = valueAt<float>(values, name + "_x"), y = valueAt<float>(values, name + "_y"),
             z = valueAt<float>(values, name + "_z");
  if (!x || !y || !z) return std::nullopt;
  // One sum tests all three: infinity or NaN in one of them leaves the sum infinite or NaN.
  if (!std::isfinite(*x + *y + *z)) throw RecordError(name + " is no place");
  return Vector3{*x, *y, *z};
}
