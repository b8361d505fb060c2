#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "engine/text/date_time.h"
#include "game/core/scene_name.h"
#include "game/global_map/places/location_keys.h"
#include "quest_runtime/quest.h"

// A quest that a new home brings along.
struct QuestOption {
  Ref<QuestRuntime::Quest> quest;
  bool trainingOnly = false;
  int version = 0;  // of the tutorial that it belongs to
  std::string diaryChapterID;

  FIELDS(quest, trainingOnly, version, diaryChapterID)
};

ENUM(PositionOfElements, None, First, Middle, Last)

// A main or side quest, with its place in the story.
struct QuestStartOption {
  Ref<QuestRuntime::Quest> quest;
  int heroLVL = 0;
  Ref<QuestRuntime::Quest> startAfterQuest;  // has to be successful
  Ref<QuestRuntime::Quest> stopAfterQuest;   // must not be in the journal

  // While it is active.
  int addTimeForSpawnBoss = 0;
  bool flagNotSpawnBoss = false;
  bool flagNotStartEvents = false;
  std::vector<SceneName> scenesStoppingEventsList;  // and it waits while an event runs in one of them

  std::string chapterDiaryID;
  PositionOfElements positionInSubList = PositionOfElements::None;
  bool superBonus = false;

  FIELDS(quest, heroLVL, startAfterQuest, stopAfterQuest, addTimeForSpawnBoss, flagNotSpawnBoss, flagNotStartEvents,
         scenesStoppingEventsList, chapterDiaryID, positionInSubList, superBonus)
};

// Something that happens on the map now and then: a quest, and a place that is there for a while.
struct ScenesNameEvent {
  std::string questID;
  SceneName nameScene = SceneName::_Unknow;
  GlobalMap::LocationNameKey mapKey = GlobalMap::LocationNameKey::None;  // where its place lies
  int secondsSceneActivity = 1800;

  // When it may happen.
  int heroLVL = 0;
  int heroLVLMax = 0;  // 0: no limit
  std::string startAfterQuestID;
  std::string stopAfterQuestID;
  bool notStartedAfterReparedATV = false;
  int weight = 0;  // 0 once it has been drawn, until all have had their turn

  // While it is active.
  bool dontTalkAdventurer = false;
  bool clearWhenMoveOnMap = false;  // it fails when he has been there and moves on
  int addTimeForSpawnBoss = 0;
  bool flagNotSpawnBoss = false;

  DateTime lastSpawn;

  FIELDS(questID, nameScene, mapKey, secondsSceneActivity, heroLVL, heroLVLMax, startAfterQuestID, stopAfterQuestID,
         notStartedAfterReparedATV, weight, dontTalkAdventurer, clearWhenMoveOnMap, addTimeForSpawnBoss,
         flagNotSpawnBoss)
};
