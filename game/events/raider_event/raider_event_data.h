#pragma once

#include "engine/core/reflection.h"
#include "game/core/names/raid_factions.h"

namespace RaiderEventSystem {

ENUM(RaiderOfferStatus, doNotOffer, offered, accepted, denial)
ENUM(RaiderQuestStatus, doNotTake, inProccesing, complete)
ENUM(StealStatus, dontNeedToSteal, needToStealAfterAWhile, needToSteal, wasASteal)
ENUM(LocationStatus, dontCreate, needCreate, needDestroyAfterAWhile, needDestroy, wasDestory)

// How far one deal with the raiders has come. A time of 0 says that the thing has not happened.
struct RaiderEventData {
  RaidFactions allyFaction = RaidFactions::AGR;   // who offer the deal
  RaidFactions enemyFaction = RaidFactions::AGR;  // whose house is robbed
  RaiderOfferStatus offerStatus = RaiderOfferStatus::doNotOffer;

  int timeCreatedRaidCamp = 0;
  int timeFirstEnteredAtRaidCamp = 0;
  bool wasRaidsCampDestroyed = false;

  RaiderQuestStatus questStatus = RaiderQuestStatus::doNotTake;
  bool showingGiveQuestItemPopup = false;
  bool wereCoordinatesTaken = false;
  bool wasDealWithRaidersFinished = false;  // he has shared, or refused to

  bool needStartRaidersRevenge = false;
  int timeStartRaidersRevenge = 0;
  bool addQuestsToBeforeNextRaid = false;  // the only thing that the next deal remembers
  bool wasThereRaidersAttack = false;
  bool wasThereRaidersSteal = false;
  bool wereShownItemsStolenByRaiders = false;

  int timeCreatedRobberyLocation = 0;
  bool wasEnteringOnRobberyLocation = false;
  bool wasRobberyLocationDestroyed = false;

  // The "survivor" of these is the one who was robbed.
  int timeStartSurvivorRevenge = 0;
  bool wasPayedToSurvivor = false;
  bool wasThereSurvivorSteal = false;
  bool wereShownItemsStolenBySurvivor = false;

  FIELDS(allyFaction, enemyFaction, offerStatus, timeCreatedRaidCamp, timeFirstEnteredAtRaidCamp, wasRaidsCampDestroyed,
         questStatus, showingGiveQuestItemPopup, wereCoordinatesTaken, wasDealWithRaidersFinished,
         needStartRaidersRevenge, timeStartRaidersRevenge, addQuestsToBeforeNextRaid, wasThereRaidersAttack,
         wasThereRaidersSteal, wereShownItemsStolenByRaiders, timeCreatedRobberyLocation, wasEnteringOnRobberyLocation,
         wasRobberyLocationDestroyed, timeStartSurvivorRevenge, wasPayedToSurvivor, wasThereSurvivorSteal,
         wereShownItemsStolenBySurvivor)
};

// The running deal, or the last one. It runs while its start lies after the last end.
struct RaiderEvent_SavedData {
  int timeLastStart = 0;
  int timeLastEnd = 0;
  RaiderEventData data;

  FIELDS(timeLastStart, timeLastEnd, data)
};

// Keeps that in the saved game.
class RaiderEventSaver {
 public:
  static constexpr const char* keySavingPP = "RaiderEventSaveKey";

  static RaiderEventSaver& Create();  // the one of this run
  static void Clear();

  bool Load();  // false where there is no record, or it can't be read
  void Save() const;

  RaiderEvent_SavedData savedData;
};

}  // namespace RaiderEventSystem
