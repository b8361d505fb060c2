#pragma once

#include "game/core/place_saving/saved.h"
#include "game/core/place_saving/saver_loader_object_base.h"

struct Values_LocationDataSO;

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
class SelfSavingLoader : public SaverLoaderObjectBase, public Saved<Values_LocationDataSO> {
 public:
  void onStart() override { joinLocation(); }
  int startOrder() const override { return 1; }  // when the thing knows its number

 protected:
  using SaverLoaderObjectBase::read, SaverLoaderObjectBase::write;
  void write(Values_LocationDataSO& record) const override;
  void read(const Values_LocationDataSO& record) override;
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
