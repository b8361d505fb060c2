#pragma once

#include "game/locations/i_saveable.h"
#include "game/locations/save/saver_loader_object_base.h"

// The health of an enemy or an animal, and where it belongs.
class SaverLoaderZombie : public SaverLoaderObjectBase {
 public:
  bool saveCurrentPosoion = false;  // it comes back where it stood, not where it began

  FIELDS(saveCurrentPosoion)

 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};

// How loud it has been in a place that is raided.
class SaverLoaderNoise : public SaverLoaderObjectBase {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;

 private:
  Routine showNoise(int level);
};

// Whether the wall of a shortcut has been blown open.
class SaverLoaderShortCut : public SaverLoaderObjectBase {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};

// Whether a roof has been opened for good. Beside a saving object it keeps that with the location.
class SaverLoaderSimpleRoof : public SaverLoaderObjectBase, public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;

  void onStart() override;
  int startOrder() const override { return 1; }  // when the roof knows its number

 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};
