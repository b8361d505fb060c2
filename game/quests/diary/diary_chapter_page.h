#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "game/quests/diary/quest_data_helper.h"

class Image;
class Label;
class Rectangle;
class Slider;
class Toggle;
class Translation;
struct DiaryChapter;

// One quest on a chapter's track. While it is chosen its title stands above it.
class QuestPointController : public Component {
 public:
  void FillPoint(const QuestDataHelper::Step& step, float percent);  // its place on the track, up to 1
  void SwitchToggle(bool state);

  Ref<Toggle> toggle;
  Ref<Image> pointImage;
  Ref<Object> arrow;  // over a quest that wants certain things of him
  Ref<Object> bonusImage;
  Ref<Rectangle> rectTransform;  // of the title
  Ref<Label> questTitleText;
  Ref<Image> itemPregab;
  std::vector<std::string> questPointSprites;               // waiting, active, successful
  std::vector<std::string> bonusQuestPointSprites;          // the same of one that pays more than others
  Dictionary<std::string, std::vector<std::string>> icons;  // what a quest is about, shown beside its title

  FIELDS(toggle, pointImage, arrow, bonusImage, rectTransform, questTitleText, itemPregab, questPointSprites,
         bonusQuestPointSprites, icons)

 private:
  void placeTitle(float percent);
};

// A chapter as he has written it down, with its quests as points on a track.
class DiaryChapterPage : public Component {
 public:
  void PageInfo(const DiaryChapter& chapter, int number);
  void SetSliderValue(float value);

  Ref<Translation> chapterNumber, chapterName, description;
  Ref<Label> chapterGoal, percentGoalComplited;
  Ref<Image> icon;
  Ref<Object> Complited;
  Ref<Slider> slider;
  Ref<Object> questPointPanel;
  Ref<QuestPointController> questPointController;
  Ref<Object> startYellowImage, endYellowImage;  // lit once the first quest is done, and all of them
  Ref<Image> bonusImage;                         // behind the end, where a quest pays more than others
  std::vector<std::string> bonusSprites;         // still to be had, and had

  FIELDS(chapterNumber, chapterName, description, chapterGoal, percentGoalComplited, icon, Complited, slider,
         questPointPanel, questPointController, startYellowImage, endYellowImage, bonusImage, bonusSprites)

 private:
  void SetQuestPoints(const std::vector<QuestDataHelper::Step>& questsList);
};
