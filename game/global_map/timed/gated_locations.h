#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"

namespace GlobalMap {
class BaseLocation;
}

// Keeps a place that the map shows only under a condition, or while it holds the survivor.
class GatedLocation : public Component {
 public:
  void Init();
  void EnableLoc();

  Ref<GlobalMap::BaseLocation> loc;

  FIELDS(loc)

 private:
  virtual bool isOpen() const = 0;
  virtual std::optional<int> end() const { return std::nullopt; }
  virtual void closed() const {}  // the map shows without it
};

// A place that a quest tells of, and that an old hand finds by himself.
class UnusualDynamicLocations : public GatedLocation {
 public:
  std::string questID = "New_Main_CacheOfTheDeadSergeant";
  std::string questID_alternative = "Main_adv_CacheOfTheDeadSergeant";  // counts where the journal lacks the first
  int minHeroLVL = 15;

  FIELDS(questID, questID_alternative, minHeroLVL)

 private:
  bool isOpen() const override;
};

// The prison is on the map for as long as its event runs.
class PrisonLocationManager : public GatedLocation {
  bool isOpen() const override;
};

// The village of a season, until that ends. What he has left in its boxes and on its benches comes by mail then.
class BattlePassDynamicLocations : public GatedLocation {
  bool isOpen() const override;
  std::optional<int> end() const override;
  void closed() const override;
};
