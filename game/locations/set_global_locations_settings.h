#pragma once

#include "engine/core/component.h"
#include "game/locations/global_settings_locations.h"

// Makes a registry of locations the one that the game asks.
class SetGlobalLocationsSettings : public Component {
 public:
  void onCreate() override { GlobalSettingsLocations::Instance = settings; }

  Ref<GlobalSettingsLocations> settings;

  FIELDS(settings)
};
