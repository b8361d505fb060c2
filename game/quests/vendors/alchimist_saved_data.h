#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/reflection.h"

ENUM(FindAlchemistQuestState, None, Active, Done)
ENUM(SupplyQuestState, None, Active, InActive, TimeToStart)

// One spell of hours in which the alchemist or the medic has taken supplies.
struct SwapTradeJournal {
  int start = 0;
  int complite = 0;  // 0 while its quest runs
  std::vector<int> vizitTime;
  std::vector<std::string> rewardWeapons;

  FIELDS(start, complite, vizitTime, rewardWeapons)
  REQUIRED(start)
};

// What is saved of the two. All times are stamps of `currentDate()`.
struct Alchimist_SavedData {
  bool canRunAlchemist = false;
  bool toSpawnNearAlchemistDoor = false;  // the survivor is in the laboratory, or just coming out
  int alchemistQuestTimeStarted = 0;      // all that older games knew of the spells
  int alchemistExchangesNumber = 0;
  std::vector<uint32_t> alchemistQuestItemsID, alchemistQuestItemsSize;
  int passedWeekReminder = 0;
  int timeLastVizitAlchemist = 0;
  std::vector<uint32_t> alchemistGotRewardID;
  FindAlchemistQuestState alchemistFindQuestState = FindAlchemistQuestState::None;
  std::vector<SwapTradeJournal> swapTradeJournal;
  bool isFixedFormerSaves = false;
  int medicExchangesNumber = 0;
  std::vector<uint32_t> medicQuestItemsID, medicQuestItemsSize;
  std::vector<uint32_t> medicGotRewardID;
  // What each has promised for the next delivery: a kind and an amount, or nothing yet.
  std::vector<uint32_t> alchemistPromise, medicPromise;

  FIELDS(canRunAlchemist, toSpawnNearAlchemistDoor, alchemistQuestTimeStarted, alchemistExchangesNumber,
         alchemistQuestItemsID, alchemistQuestItemsSize, passedWeekReminder, timeLastVizitAlchemist,
         alchemistGotRewardID, alchemistFindQuestState, swapTradeJournal, isFixedFormerSaves, medicExchangesNumber,
         medicQuestItemsID, medicQuestItemsSize, medicGotRewardID, alchemistPromise, medicPromise)
  REQUIRED(alchemistFindQuestState)
};
