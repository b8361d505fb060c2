#pragma once

#include <memory>

#include "engine/core/per_run.h"

class LocationSaver;
class LocationSaverNonRemoveObjects;
class StoreSaver;
namespace DailyRewardSystem {
class DailyRewardSaver;
}
namespace RaiderEventSystem {
class RaiderEventSaver;
}
namespace SubscriptionSystem {
class SubscriptionSaver;
}

// The saved records that several parts of the game reach. Each is empty until its owner has created it.
struct GameSaver {
  static inline PerRun<std::shared_ptr<LocationSaver>> locationSaver;
  static inline PerRun<std::shared_ptr<LocationSaverNonRemoveObjects>> locationSaverNonRemovableObjects;
  static inline PerRun<std::shared_ptr<DailyRewardSystem::DailyRewardSaver>> dailyRewardSaver;
  static inline PerRun<std::shared_ptr<RaiderEventSystem::RaiderEventSaver>> raiderEventSaver;
  static inline PerRun<std::shared_ptr<SubscriptionSystem::SubscriptionSaver>> subscriptionSaver;
  static inline PerRun<std::shared_ptr<StoreSaver>> storeSaver;
};
