#pragma once

#include <string>

// Whatever saves itself with its location when its contents change.
class ISaveable {
 public:
  virtual ~ISaveable() = default;
  virtual void Save() = 0;
  virtual void Load(const std::string& dataJson) = 0;
  virtual void Remove() = 0;
};
