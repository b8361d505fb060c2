#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/content/record_values.h"
#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/text/numbers.h"

// Gives the state of its object as texts under texts, to an owner who keeps it, and takes it back. The start-up file is
// written the same way: {"items":[{"key":…,"value":…}]}.
class SaverLoaderObjectBase : public Component {
 public:
  using Values = Dictionary<std::string, std::string>;

  static std::string ToJson(const Values& dictionary);
  static Values FromJson(std::string_view json);  // raises RecordError

  virtual std::string SavedDataJson() const;
  virtual void LoadData(const std::string& _data);  // raises RecordError; "" and "{}" change nothing

  bool notSave = false;

  FIELDS(notSave)

 protected:
  virtual void write(Values& values) const = 0;
  virtual void read(const Values& values) = 0;

  // None where the key is missing.
  template <class T>
  static std::optional<T> valueAt(const Values& values, const std::string& key) {
    const std::string* text = values.find(key);
    if (!text) return std::nullopt;
    if (const std::optional<T> value = fromText<T>(*text)) return value;
    throw RecordError(key + " can't be \"" + *text + "\"");
  }

  // A place is three keys: "StartPosstion_x" and its sisters.
  static void writePlace(Values& values, const std::string& name, Vector3 place);
  static std::optional<Vector3> placeAt(const Values& values, const std::string& name);
};
