#pragma once

#include "game/core/place_saving/i_saveable.h"
#include "game/core/place_saving/saver_loader_object_base.h"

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

// One that has no owner to keep its values: beside a saving object it keeps them with the location by itself.
class SelfSavingLoader : public SaverLoaderObjectBase, public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;

  void onStart() override;
  int startOrder() const override { return 1; }  // when the thing knows its number
};

// Whether the wall of a shortcut has been blown open.
class SaverLoaderShortCut : public SelfSavingLoader {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};

// Whether a roof has been opened for good.
class SaverLoaderSimpleRoof : public SelfSavingLoader {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};
