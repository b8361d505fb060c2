#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/global_map/places/map_location_configuration.h"

namespace GlobalMap {

// A place as it stands on the map: on one cell of the ways over land and, at the shore, on one of the ways over sea.
class BaseLocation : public Component {
 public:
  static inline PerRun<Event<BaseLocation*>> LocationInit;

  virtual BaseMapLocationConfiguration* GetConfiguration() const { return nullptr; }
  // What the saved game calls it.
  std::string storedName() const;
  bool isBySea() const { return GridCellSeaId >= 1; }

  void CallInitEvent() { LocationInit(this); }
  // The survivor has come, or has left.
  void SetCurrentLocationMarker(bool state);
  Event<> OnCurrentLocation;
  Event<> OffCurrentLocation;

  int GridCellId = 0;
  int GridCellSeaId = -1;

  FIELDS(GridCellId, GridCellSeaId)
};

// The one kind of place that has a configuration; those that come and go are of this kind too.
class StaticLocation : public BaseLocation {
 public:
  BaseMapLocationConfiguration* GetConfiguration() const override { return configuration; }

  void onCreate() override;  // its model takes its landmark

  Ref<BaseMapLocationConfiguration> configuration;

  FIELDS(configuration)
};

// Shows the bridge between the islands whole or broken.
class BridgeManager : public Component {
 public:
  void onCreate() override;

  Ref<Object> RepairedModel;
  Ref<Object> NotRepairedModel;

  FIELDS(RepairedModel, NotRepairedModel)
};

}  // namespace GlobalMap
