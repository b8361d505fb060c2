#pragma once

#include <optional>
#include <string>

#include "game/core/place_saving/i_saveable.h"

class LocationSavingObject;
class Object;
struct PlacedLocationDataSO;

// A component that its location remembers from one visit to the next. Everything but its own state is done for it: its
// record is found, read and removed, it is put back where it belongs, and what is on its way out writes nothing more.
// Without a `LocationSavingObject` beside it, it is new at every visit.
class SavedThing : public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;
  // None where nothing is left that is worth remembering.
  virtual std::optional<std::string> CreateSaveState() const = 0;

  LocationSavingObject* savingObject() const;

 protected:
  void joinLocation();  // its owner starts
  virtual void restore(const std::string& dataJson) = 0;

  virtual bool isUsedUp() const { return false; }
  virtual void beGone();  // its record says that it was taken out of the location
  // Who walks comes back where he stood. Whatever never moves stands where the scene says, also after an update.
  virtual bool walks() const { return false; }

  // Who and where it is: how every record begins.
  virtual void introduce(PlacedLocationDataSO& record) const;
  void returnTo(const PlacedLocationDataSO& record);

 private:
  Object& thing() const;
};

// Its state is a record of that kind. The source file of the class includes `saved_record.h`.
template <class Record, class Base = SavedThing>
class Saved : public Base {
 public:
  std::optional<std::string> CreateSaveState() const override;

 protected:
  void restore(const std::string& dataJson) override;

  virtual void write(Record& record) const = 0;
  virtual void read(const Record& record) = 0;
};
