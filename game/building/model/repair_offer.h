#pragma once

#include "engine/core/dictionary.h"
#include "game/building/model/building_item.h"
#include "game/core/names/short_names.h"

// What it takes to make some things whole again, and how far the survivor gets with what he has. They are mended
// together, and judged by the sum of their durabilities.
class RepairOffer {
 public:
  MEMBER_ENUM(PriceType, Resources, Gold)

  RepairOffer() = default;
  explicit RepairOffer(BuildingItems group);

  static int GetDurabilityPercent(const BuildingItems& builtItems);  // from 0 to 100, rounded down
  static float GetRealDurabilityPercent(const BuildingItems& builtItems);
  // Each gets so much; what the better ones have no room for goes to the worse.
  static void IncreaseDurablity(BuildingItems repairBuildingItems, float averageDurability);
  static void DecreaseDurablity(const BuildingItems& repairBuildingItems, float averageDurability);
  static void AlignDurabilityValue(const BuildingItems& repairBuildingItems, int alignDurability);

  // The percentage points that his bag or his gold can pay for.
  int points(PriceType priceType) const;
  bool hasSomeOfEach() const;
  void raiseBy(int points) const;

  BuildingItems items;
  Dictionary<InventoryItemBase*, float> requiredResources;  // for all of the way
  int requiredGold = 0;                                     // in their place
};
