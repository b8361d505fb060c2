#include "game/quests/windows/quest_journal_window.h"

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/alchimist_quest_controller.h"
#include "game/quests/player_journal.h"
#include "game/quests/player_quests.h"
#include "game/quests/windows/journal_widgets.h"
#include "game/quests/windows/quest_countdown.h"
#include "quest_runtime/windows/contents_list.h"

REGISTER(QuestJournalWindow)

using QuestRuntime::Category;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr double kSecondsOfDoubleTap = 0.4;

// A part is hidden with the frame that it stands in.
void showIf(bool isThere, const Component& part) {
  part.object().parent()->setActive(isThere);
}

}  // namespace

std::string QuestDataHelper::GetGoalTextForQuest(const Quest& quest) {
  const QuestsController* quests = QuestsController::Instance;
  if (!quests) return "";
  std::string chapter;
  for (const QuestOption& option : quests->startingQuestsNewHomeList) {
    if (option.quest && option.quest->id == quest.id) chapter = option.diaryChapterID;
  }
  for (const QuestStartOption& option : quests->mainQuestsList) {
    if (option.quest && option.quest->id == quest.id) chapter = option.chapterDiaryID;
  }
  return chapter.empty() ? "" : localisation().textOr("Diary/ChapterGoal" + chapter, "");
}

void QuestJournalWindow::show() {
  openedAt_ = time().realNow();
  if (!journal) journal = playerJournal();
  // Unless a certain quest is asked for, it opens at the main road.
  for (Quest* quest : quests()) {
    if (!firstQuest && quest->state() == QuestState::Active && std::ranges::count(quest->labels, "Main"))
      firstQuest = quest;
  }
  JournalWindow::show();
  firstQuest = nullptr;
}

void QuestJournalWindow::tapBeside() {
  if (time().realNow() - openedAt_ > kSecondsOfDoubleTap) hide();
}

void QuestJournalWindow::refresh() {
  if (QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
  JournalWindow::refresh();
}

bool QuestJournalWindow::offersAbandon() const {
  return JournalWindow::offersAbandon() && PlayerJournal::mayAbandonYet(*selected());
}

void QuestJournalWindow::showList() {
  Object& list = questList->content->object();
  clearChildren(list);
  for (Quest* quest : quests()) {
    const std::string* mark = quest->labels.empty() ? nullptr : questLabelsList.find(quest->labels.front());
    Object& entry = instantiate(*entryTemplate, &list);
    entry.find<QuestNameButton>()->show(*quest, mark ? *mark : "nothing", quest == selected());
    entry.find<Button>()->tapped.add(this, [this, listed = Ref<Quest>(quest)] { select(listed); });
  }
}

void QuestJournalWindow::showDetails() {
  Quest* quest = selected();
  page->setActive(quest);
  if (!quest) return;
  headingText->setText(quest->title.filled(*quest));
  const std::string goal = QuestDataHelper::GetGoalTextForQuest(*quest);
  goalText->object().setActive(!goal.empty());
  goalText->setText(localisation().textOrTerm("Diary/Goal") + " " + goal);

  showStory(*quest);
  showIf(QuestRuntime::first<QuestRuntime::BodyContent>(quest->contents(Category::Hud)), *stepText);
  stepText->setText(QuestUtilities::nextStep(*quest));
  showThings(*quest);

  abandonButton->setActive(offersAbandon());
  SkipQuestBtn->offer(*quest);
  toRobberyLeftPanel->showFor(quest->id);
}

void QuestJournalWindow::showStory(Quest& quest) {
  const QuestRuntime::Contents story = quest.contents(Category::Journal);
  QuestUtilities::UpdateTagItemInventoryFromContents(quest, story);
  Object& column = detailList->content->object();
  QuestRuntime::Contents others;
  for (const auto& content : story) {
    if (const auto* body = content.as<QuestRuntime::BodyContent>()) {
      instantiate(*bodyTemplate, &column).find<Label>()->setText(body->text.filled(quest));
    } else {
      others.push_back(content);
    }
  }
  QuestRuntime::showContents(column, others, &quest, *this, [this](int button) { press(button); });
}

void QuestJournalWindow::showThings(const Quest& quest) {
  std::string texts;
  for (const Category category : {Category::Journal, Category::Hud}) {
    for (const auto& content : quest.contents(category)) {
      if (const auto* body = content.as<QuestRuntime::BodyContent>()) texts += body->text.raw() + "\n";
    }
  }
  const AlchimistQuestController* alchemist = AlchimistQuestController::Instance;
  parentQuestItems->ToDisplayQuestItems(alchemist && quest.id == "AlchemistSupply"
                                            ? alchemist->GetQuestItemsToDisplay()
                                            : QuestUtilities::GetQuestItemsListToDisplayInJournal(texts));
  showIf(!parentQuestItems->isEmpty(), *parentQuestItems);
  rewardItems->showRewardOf(quest);
  showIf(!rewardItems->isEmpty(), *rewardItems);
}
