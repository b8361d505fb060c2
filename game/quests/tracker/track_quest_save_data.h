#pragma once

#include <string>
#include <vector>

#include "engine/core/enumeration.h"
#include "engine/core/reflection.h"

// The kinds of work that the tracker has a tab for. Their texts and numbers are stored.
ENUM(TrackQuestTypeQuest, None, MainQuest, EventQuest, SideQuests, CallboardQuests, DailyTasksQuests)

// What a tab showed last, and whether some of it is new to the player.
struct TrackQuestSaveDataDetail {
  TrackQuestTypeQuest typeQuests{};
  std::vector<std::string> questsIDListSav;
  bool questUpdated = false;

  FIELDS(typeQuests, questsIDListSav, questUpdated)
};

// What the tracker remembers of its tabs.
struct TrackQuestSaveData {
  // A kind that was never asked for begins empty.
  TrackQuestSaveDataDetail& GetSavDetail(TrackQuestTypeQuest typeQuests);
  // An id that the tab did not have is news; one that has gone is not.
  void SetQuestsIDListSav(TrackQuestTypeQuest typeQuests, std::vector<std::string> questsIDListSav);

  std::vector<TrackQuestSaveDataDetail> savDetailList;

  FIELDS(savDetailList)
};
