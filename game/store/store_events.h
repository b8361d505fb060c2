#pragma once

// Named events by which the store tells its cards what has happened. The short id of a pack completes each name.
namespace StoreEvents {

constexpr const char* kGoldBought = "BuyGoldEffect_";
constexpr const char* kReanimatorsBought = "BuyReanimatorEffect_";
constexpr const char* kFuelBought = "BuyGasEffect_";
constexpr const char* kItemsBought = "BuySlotEffect_";
constexpr const char* kExperienceDaysChanged = "SwitchButtons";
constexpr const char* kBoxesChanged = "UpdatePackNumber_";
constexpr const char* kAdvertsChanged = "UpdateAdSteps_";
constexpr const char* kGiftTaken = "CloseGiftPreview_";

}  // namespace StoreEvents
