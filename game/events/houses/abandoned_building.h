#pragma once

#include "game/events/houses/raid_building_object.h"
#include "game/events/houses/raid_house.h"

// The house that smugglers stock and others plunder, by turns and whether the survivor is there or not. It outlives
// the renewal of its place, so it keeps the states of its pieces in a document of its own.
class AbandonedBuildingManagerBehaviour : public RaidHouse {
 public:
  static constexpr const char* SAVE_KEY = "AbandonedBuilding_Save";

  void SetSave(int number, const std::string& data) const;
  static void ClearSave();

  void onStart() override;

  int _buildingNumber = 0;

  FIELDS(_buildingNumber)

 protected:
  const char* complaintOfASecond() const override { return "AbandonedBuildingManagerBehaviour must be singletion"; }

 private:
  template <class Piece>
  std::vector<Piece*> pieces() const;
  void numberPieces();
  void restorePieces();
  void stock();
  void plunder();
};

class AbandonedBuildingBenchBehaviour : public RaidBenchObject {
 public:
  void Save() override;
  void ClearLoot();

  int ID = 0;

 protected:
  const TierLoot* tableOf(const std::vector<TierLoot>& tables, Tier tier) const override;  // else the first
};

// One of its walls.
class AbandonedBuildingObjectBehaviour : public RaidBuildingObject {
 public:
  void Save() override;

  int ID = 0;

 protected:
  void giveWay() override;
};
