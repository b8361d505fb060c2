/*
 * Fills a chapter's page in the diary and draws its quests as points along a track. PageInfo
 * writes the texts, then takes the chapter's steps and completed share from QuestDataHelper, which
 * feed the points and the slider. SetQuestPoints makes a fresh copy of the point for each step,
 * and FillPoint sets it up and places it. The toggles of the points share the group above them,
 * and each shows or hides the title of its own point.
 */
#include "game/quests/diary/diary_chapter_page.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/quests/diary/diary_controller.h"

REGISTER(QuestPointController)
REGISTER(DiaryChapterPage)

using QuestRuntime::QuestState;

namespace {

constexpr float kTitleOverhang = 50;  // at either end of the track

}  // namespace

void QuestPointController::FillPoint(const QuestDataHelper::Step& step, float percent) {
  const QuestRuntime::Quest& quest = *step.quest;
  const std::string title = quest.title.filled(quest);
  questTitleText->setText(title.empty() ? "..." : upperCase(title));
  const auto* things = icons.find(quest.id);
  for (const std::string& thing : things ? *things : std::vector<std::string>())
    instantiate(*itemPregab, &rectTransform->object()).setSprite(thing);
  const bool hasBonus = QuestDataHelper::IsQuestWithBonus(quest.id);
  // Without bonus sprites a bonus quest falls back on the ordinary ones. The state itself is the
  // index, and one past the end of the list leaves the sprite that the point already has.
  const auto& looks = hasBonus && !bonusQuestPointSprites.empty() ? bonusQuestPointSprites : questPointSprites;
  if (const auto look = static_cast<std::size_t>(step.state); look < looks.size()) pointImage->setSprite(looks[look]);
  setShown(arrow, things != nullptr);
  setShown(bonusImage, hasBonus);
  needRectangle(object()).setAnchor({percent, 0.5f});
  placeTitle(percent);

  toggle->setGroup(object().findAbove<ToggleGroup>());
  toggle->changed.add(this, &QuestPointController::SwitchToggle);
  // Hides the title at first. SetQuestPoints switches a toggle on only after FillPoint, when the
  // listener is in place to show it.
  SwitchToggle(false);
}

// The further along the track, the more of the title lies to the left of its point: so it never leaves the page.
void QuestPointController::placeTitle(float percent) {
  // For the first of four quests percent is 0.25: a quarter of the title lies left of the pivot,
  // and the offset is -25.
  rectTransform->setPivot({percent, 0});
  rectTransform->setOffset({mix(-kTitleOverhang, kTitleOverhang, percent), rectTransform->offset().y});
}

void QuestPointController::SwitchToggle(bool state) {
  setShown(rectTransform, state);
}

void DiaryChapterPage::PageInfo(const DiaryChapter& chapter, int number) {
  const bool isOver = chapter.state == DiaryState::Successful;
  chapterNumber->setParameter("number", std::to_string(number));
  chapterName->setTerm("Diary/ChapterName" + chapter.id);
  // Joined as plain text in the current language, so PageInfo has to run again when the language
  // changes.
  chapterGoal->setText(localisation().textOrTerm("Diary/Goal") + " " +
                       localisation().textOrTerm("Diary/ChapterGoal" + chapter.id));
  description->setTerm("Diary/Chapter" + chapter.id);
  icon->setSprite(chapter.icon);
  setShown(Complited, isOver);
  SetQuestPoints(QuestDataHelper::GetUpdatedQuestListForGoalID(chapter.id));
  SetSliderValue(QuestDataHelper::GetCompletedPercentForGoal(chapter.id));
}

void DiaryChapterPage::SetSliderValue(float value) {
  slider->setValue(value);
  percentGoalComplited->setText(QuestDataHelper::GetPercentStringFormatforValue(value));
  setShown(startYellowImage, value > 0);
  setShown(endYellowImage, value >= 1);
}

void DiaryChapterPage::SetQuestPoints(const std::vector<QuestDataHelper::Step>& questsList) {
  clearChildren(*questPointPanel);
  const auto hasBonus = [](const auto& step) { return QuestDataHelper::IsQuestWithBonus(step.quest->id); };
  const bool isAllDone = !questsList.empty() && questsList.back().state == QuestState::Successful;
  setShown(bonusImage, std::ranges::any_of(questsList, hasBonus));
  if (bonusImage && bonusSprites.size() > 1) bonusImage->setSprite(bonusSprites[isAllDone ? 1 : 0]);
  // The title that shows is that of the first quest still to be done, or of the last one.
  const auto isToDo = [](const auto& step) { return step.state < QuestState::Successful; };
  const auto next = static_cast<std::size_t>(std::ranges::find_if(questsList, isToDo) - questsList.begin());
  for (std::size_t place = 0; place < questsList.size(); ++place) {
    QuestPointController& point = instantiate(*questPointController, questPointPanel);
    point.FillPoint(questsList[place], static_cast<float>(place + 1) / static_cast<float>(questsList.size()));
    // With nothing left to do `next` equals the size, and the minimum picks the last point: three
    // quests done out of three give place 2. The subtraction can't wrap, as the loop doesn't run
    // for an empty list.
    if (place == std::min(next, questsList.size() - 1)) point.toggle->setOn(true);
  }
}
