#pragma once

#include <optional>

#include "game/core/interaction/interaction_object.h"
#include "game/core/place_saving/i_saveable.h"

class LocationSavingObject;

// A thing that the location remembers from one visit to the next. It writes one record, and is gone for good once that
// is removed. Without a saving object beside it, it is new at every visit.
class SavedInteractionObject : public InteractionObject, public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;
  // None where nothing is left that is worth remembering.
  virtual std::optional<std::string> CreateSaveState() const = 0;

  void onCreate() override;
  void onStart() override;

  Ref<LocationSavingObject> iSO;

 protected:
  virtual void restore(const std::string& dataJson) = 0;

  // Who and where it is: how every record begins.
  template <class Record>
  Record newRecord() const {
    Record record;
    record.ID = savedID();
    record.namePrefab = namePrefab();
    record.questName = questName;
    record.position = object().position();
    record.rotation = object().rotation();
    return record;
  }
  template <class Record>
  void returnTo(const Record& record) {
    returnTo(record.position, record.rotation);
  }
  std::string namePrefab() const;
  bool isPlacedInScene() const;

 private:
  int savedID() const;
  void returnTo(Vector3 position, Rotation rotation);
};
