/*
 * Lists the quests by rank and place, and writes the page of the selected one. The order made in
 * quests() also serves the headings in showList() and the search for the main quest. lastShown_
 * holds the selection of the previous refresh, and is replaced only after the base class has
 * refreshed, so that a new choice can be told from a mere redraw. A new choice sets the page back
 * to its start and leaves its entry in firstButton, which onFrame() scrolls to in a later frame.
 */
#include "game/quests/windows/quest_journal_window.h"

#include <algorithm>
#include <set>
#include <tuple>
#include <utility>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/diary/quest_data_helper.h"
#include "game/quests/player_journal.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/tracker/active_quests_counter.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/quests/vendors/smith.h"
#include "game/quests/windows/journal_buttons.h"
#include "game/quests/windows/quest_countdown.h"
#include "game/quests/windows/quest_item_strips.h"
#include "quest_runtime/windows/contents_list.h"

REGISTER(QuestJournalWindow)

using QuestRuntime::Category;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

// A part is hidden with the frame that it stands in.
void showIf(bool isThere, const Component& part) {
  part.object().parent()->setActive(isThere);
}

// A main quest that is over no longer counts, and is listed with the past ones.
bool isOnMainRoad(const Quest* quest) {
  return quest->state() == QuestState::Active && quest->hasLabel("Main");
}

// Under which it is listed: the place of its next step, or that it is over. The main road has none, nor has what goes
// on anywhere.
std::string headingOf(const Quest& quest) {
  // Tested before the place, so that whatever is over shares one heading, wherever it went on.
  if (quest.state() != QuestState::Active) return localisation().textOrTerm("Diary/Over");
  const auto place = isOnMainRoad(&quest) ? std::nullopt : placeOf(quest);
  // Empty means no heading: quests() ranks such a quest as Anywhere, and showList() writes no
  // label for it.
  return place ? localisation().textOrTerm(GameManager::GetSceneNameLocalizationKey(*place)) : "";
}

// The first source that knows the quest decides: the alchemist, then the smith, then the quest
// itself. The two requests are asked before the state is tested, so they can still be shown for a
// quest that is no longer active.
std::vector<QuestUtilities::JournalItem> thingsShownFor(const Quest& quest) {
  const AlchimistQuestController* alchemist = AlchimistQuestController::Instance;
  if (const auto request = alchemist ? alchemist->requestOf(quest) : std::nullopt) return request->forJournal();
  if (const auto order = Smith::Instance ? Smith::Instance->requestOf(quest) : std::nullopt) return order->forJournal();
  if (quest.state() != QuestState::Active) return {};
  return QuestUtilities::thingsNeededFor(quest);
}

}  // namespace

void QuestJournalWindow::onCreate() {
  journalBG->tapped.add(this, &QuestJournalWindow::hide);
  // The strip of needed things empties while another tab is open.
  TaskButton->changed.add(this, [this](bool) { refreshSoon(); });
}

void QuestJournalWindow::show() {
  // Makes the first refresh treat the selection as a new choice, so the page starts at its
  // beginning and the entry is brought into sight.
  lastShown_ = nullptr;
  if (!journal) journal = playerJournal();
  // Unless a certain quest is asked for, it opens at the main road.
  if (!firstQuest) firstQuest = mainQuest();
  DailyTasksButton->object().setActive(DailyTasks::DailyTasksController::Instance);
  JournalWindow::show();
  TaskButton->setOn(true);
  // A wish for a certain quest holds for one opening. Cleared here, the next one falls back to the
  // main road unless somebody asks again.
  firstQuest = nullptr;
}

std::vector<Quest*> QuestJournalWindow::quests() const {
  // The order of these names is the order in the list, as they are sorted by value.
  enum Rank { MainRoad, Anywhere, Here, Elsewhere, Past };
  std::vector<std::tuple<Rank, std::string, Quest*>> ranked;
  for (Quest* quest : JournalWindow::quests()) {
    const std::string heading = headingOf(*quest);
    // The first test that fits wins, so a quest without a heading is Anywhere before its scene is
    // asked about. Where goesOnHere() has no answer, the quest counts as Elsewhere.
    const Rank rank = quest->state() != QuestState::Active    ? Past
                      : isOnMainRoad(quest)                   ? MainRoad
                      : heading.empty()                       ? Anywhere
                      : goesOnHere(quest->id).value_or(false) ? Here
                                                              : Elsewhere;
    ranked.emplace_back(rank, heading, quest);
  }
  // Sorted by rank, then by heading, so that quests of one rank and place stand together and
  // showList() can label them once. Equal ones keep the order of the base class.
  std::ranges::stable_sort(ranked, {}, [](const auto& each) { return std::tie(std::get<0>(each), std::get<1>(each)); });
  std::vector<Quest*> listed;
  for (const auto& each : ranked) listed.push_back(std::get<2>(each));
  return listed;
}

Quest* QuestJournalWindow::mainQuest() const {
  const auto listed = quests();
  const auto found = std::ranges::find_if(listed, isOnMainRoad);
  return found == listed.end() ? nullptr : *found;
}

void QuestJournalWindow::refresh() {
  // Done before the redraw, so that the list is made from the state this leaves behind.
  if (QuestsController::Instance) QuestsController::Instance->CheckScenesActivity();
  JournalWindow::refresh();
  lastShown_ = selected();
}

// A new entry has its place only after the layout of its first frame.
void QuestJournalWindow::onFrame() {
  // Within the frame that made the list nothing happens: made in frame 100, it is scrolled in 101
  // at the earliest. The exchange below empties firstButton, so this is done once for each choice.
  if (!firstButton || time().frame() == listedIn_) return;
  questList->show(needRectangle(std::exchange(firstButton, nullptr)->object()));
}

bool QuestJournalWindow::offersAbandon() const {
  // The base class is asked first, because selected() is dereferenced only if it agrees.
  return JournalWindow::offersAbandon() && PlayerJournal::mayAbandonYet(*selected());
}

void QuestJournalWindow::showList() {
  Object& list = questList->content->object();
  // Read before the old entries are cleared. If firstButton is still set, an earlier choice has
  // not been scrolled to yet, and the wish passes on to the new entry of the selected quest.
  const bool bringsIntoSight = firstButton || selected() != lastShown_;
  clearChildren(list);
  std::string last;
  for (Quest* quest : quests()) {
    const std::string heading = headingOf(*quest);
    // A label is written only where the heading changes. The headings "", "Mill", "Mill", "Bridge"
    // give labels above the second and the fourth entry.
    if (std::exchange(last, heading) != heading && !heading.empty())
      instantiate(*placeTemplate, &list).setText(heading);
    QuestNameButton& entry = instantiate(*entryTemplate, &list);
    entry.show(*quest, markOf(*quest), quest == selected());
    entry.object().find<Button>()->tapped.add(this, [this, listed = Ref<Quest>(quest)] { select(listed); });
    if (bringsIntoSight && quest == selected()) firstButton = &entry;
  }
  listedIn_ = time().frame();
  // A heading is made only together with an entry, so a list without children has no quests.
  noQuests->setActive(list.children().empty());
}

std::string QuestJournalWindow::markOf(const Quest& quest) const {
  // The quest's own order of labels decides: the first one with an icon wins, and later ones are
  // not looked at.
  for (const std::string& label : quest.labels) {
    if (const std::string* mark = questLabelsList.find(label)) return *mark;
  }
  return "nothing";
}

void QuestJournalWindow::showDetails() {
  Quest* quest = selected();
  page->setActive(quest);
  if (!quest) return;
  // A refresh of the same quest leaves the reader where he has scrolled to.
  if (quest != lastShown_) detailList->setVertical(1);

  showStory(*quest);
  showNextStep(*quest);
  showNeededThings(*quest);
  reward->showRewardOf(quest);
  abandonButton->setActive(offersAbandon());
  SkipQuestBtn->offer(*quest);
  toRobberyLeftPanel->showFor(quest->id);
}

void QuestJournalWindow::write(Label& manner, const std::string& text) {
  instantiate(manner, &detailList->content->object()).setText(text);
}

void QuestJournalWindow::showStory(Quest& quest) {
  const QuestRuntime::Contents story = quest.contents(Category::Journal);
  // Comes before the title and the texts are filled in, so that they are written with the updated
  // tags.
  QuestUtilities::UpdateTagItemInventoryFromContents(quest, story);
  write(*headingTemplate, quest.title.filled(quest));
  if (const std::string goal = QuestDataHelper::GetGoalTextForQuest(quest); !goal.empty())
    write(*goalText, localisation().textOrTerm("Diary/Goal") + " " + goal);

  // Pictures and buttons come below the words.
  QuestRuntime::Contents others;
  for (const auto& content : story) {
    if (const auto* heading = content.as<QuestRuntime::HeadingContent>()) {
      write(*headingTemplate, heading->text.filled(quest));
    } else if (const auto* body = content.as<QuestRuntime::BodyContent>()) {
      // A body that merely lists things is left out of the words, as needed things have their own
      // strip.
      if (!QuestUtilities::isListOfThings(*body)) write(*bodyTemplate, body->text.filled(quest));
    } else {
      others.push_back(content);
    }
  }
  showPlainly(others, quest);
}

void QuestJournalWindow::showPlainly(const QuestRuntime::Contents& contents, const Quest& quest) {
  Object& paper = detailList->content->object();
  QuestRuntime::showContents(paper, contents, &quest, *this, [this](int button) { press(button); });
  // The plain look is made for dark plates.
  for (Object* part : paper.children()) {
    if (part->name() == "Caption") part->find<Label>()->setColour(bodyTemplate->colour());
  }
}

void QuestJournalWindow::showNextStep(Quest& quest) {
  // The contents for the HUD decide whether the frame is seen, while the words come from the
  // tracker, so both tell the same step.
  showIf(QuestRuntime::first<QuestRuntime::BodyContent>(quest.contents(Category::Hud)), *stepText);
  stepText->setText(TrackQuestHUDController::GetDescription(quest));
}

void QuestJournalWindow::showNeededThings(const Quest& quest) {
  const std::vector<QuestUtilities::JournalItem> things = thingsShownFor(quest);
  // The frame is switched on before the strip is filled, because the strip empties itself when it
  // is disabled.
  showIf(!things.empty(), *parentQuestItems);
  parentQuestItems->ToDisplayQuestItems(things);
}
