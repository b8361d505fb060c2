#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "game/core/scene_name.h"

class Label;
class PagedList;
class QuestRewardStrip;
class Toggle;
class ToggleGroup;
namespace QuestRuntime {
class Quest;
}

// The paper that a notice is written on.
ENUM(AnnouncementType, None, Beige, Beige2, Red, Dark_grey, Light_gray, White)

// A notice on the board, by its terms.
struct Announcement {
  AnnouncementType type{};
  std::string headerLocKey;
  std::string descriptionLocKey;
  std::string giverNameLocKey;
  std::string questId;

  // When it may be drawn.
  int id = 0;
  bool runOnce = false;
  int heroLVL = 0;
  Ref<QuestRuntime::Quest> startAfterQuestSuccessful;
  Ref<QuestRuntime::Quest> stopAfterQuestStart;
  std::vector<SceneName> scenesStoppingEventsList;  // kept free of events while its quest runs

  FIELDS(type, headerLocKey, descriptionLocKey, giverNameLocKey, questId, id, runOnce, heroLVL,
         startAfterQuestSuccessful, stopAfterQuestStart, scenesStoppingEventsList)
};

// One notice on the callboard.
class AnnouncementPanel : public Component {
 public:
  Ref<Label> HeaderText, DescriptionText, GiverNameText;
  Ref<QuestRewardStrip> reward;
  std::string questID;

  FIELDS(HeaderText, DescriptionText, GiverNameText, reward)
};

// The notices of the board, one on each page, with numbered toggles to turn to them.
class CallboardDynamicContent : public Component {
 public:
  void Add(AnnouncementType type, const std::string& headerLocKey, const std::string& descriptionLocKey,
           const std::string& giverNameLocKey, const std::string& questID);
  void Add(const Announcement& announcement);
  void Remove(int index);

  Ref<Toggle> togglePrefab;
  Ref<ToggleGroup> toggleGroup;
  Ref<PagedList> scrollSnap;

  FIELDS(togglePrefab, toggleGroup, scrollSnap)

 private:
  void addToggle();
};
