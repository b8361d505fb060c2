#pragma once

#include <optional>
#include <string>

// Whatever outlives a visit to its location. It stands beside a `LocationSavingObject`, hands itself to that one's
// `DoFirstInit` when it starts, and saves itself again whenever it has changed.
class ISaveable {
 public:
  virtual ~ISaveable() = default;
  virtual void Save() = 0;
  // An empty text says that the thing is gone. One that can't be read raises RecordError.
  virtual void Load(const std::string& dataJson) = 0;
  virtual void Remove() = 0;
};

// Where the state of one thing is kept.
class ISavingObject {
 public:
  virtual ~ISavingObject() = default;
  virtual int ID() const = 0;
  virtual void SetSavedState(const std::optional<std::string>& dataJson) = 0;  // none removes it
  virtual std::optional<std::string> GetSavedState() const = 0;
  virtual void RemoveSavedState() = 0;
};
