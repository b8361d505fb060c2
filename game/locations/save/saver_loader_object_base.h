#pragma once

#include <string>
#include <string_view>

#include "engine/core/dictionary.h"

// Texts under texts, as the state of single objects and the start-up file are written: {"items":[{"key":…,"value":…}]}.
class SaverLoaderObjectBase {
 public:
  static Dictionary<std::string, std::string> FromJson(std::string_view json);  // raises RecordError
};
