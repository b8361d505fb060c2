/*
 * Makes a journal's window and fills it with the list of quests and the details of the selected
 * one. Changes of the selection, the journal or its quests all end in `refresh`, which clears both
 * columns and builds them anew. While enabled, the window listens to its journal, so the journal
 * has to be set before the window is shown.
 */
#include "quest_runtime/windows/journal_window.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/plain_widgets.h"
#include "quest_runtime/windows/contents_list.h"

REGISTER(QuestRuntime::JournalWindow)

namespace QuestRuntime {

namespace {

// Also the order of the list: active quests come first. One that still waits to start isn't
// listed.
constexpr QuestState kListed[] = {QuestState::Active, QuestState::Successful, QuestState::Failed,
                                  QuestState::Abandoned};

// A square of 52: 64 - 12 across and 26 + 26 upwards, 12 in from the edge.
constexpr Area kIconPlace{{12, -26}, {64, 26}};  // from the middle of the button's left edge

constexpr const char* kWindowObject = "Quest Journal UI";
constexpr const char* kAbandonTerm = "Quests/Abandon";

void showIcon(Button& button, const std::string& name) {
  Image& icon = plainImage(button.object(), "Icon", name);
  // Otherwise the icon would catch taps meant for the button below it.
  icon.setStopsPointer(false);
  icon.rectangle().setAnchor({0, 0.5f});
  icon.rectangle().setCorners(kIconPlace.low, kIconPlace.high);
}

}  // namespace

JournalWindow& Journal::window() {
  if (!journalWindow) journalWindow = &hiddenWindow<JournalWindow>(kWindowObject);
  // Set each time, since a window that content provides may not know its journal yet.
  journalWindow->journal = this;
  return *journalWindow;
}

void Journal::showWindow() {
  window().show();
}

void Journal::hideWindow() {
  // Doesn't go through `window`, which would make a window just to hide it.
  if (journalWindow) journalWindow->hide();
}

void Journal::toggleWindow() {
  window().toggle();
}

std::vector<Quest*> JournalWindow::quests() const {
  std::vector<Quest*> listed;
  if (!journal) return listed;
  const auto all = journal->quests();
  for (const QuestState state : kListed) {
    // Within a state the journal's order stays. A quest without a title is never listed.
    std::copy_if(all.begin(), all.end(), std::back_inserter(listed),
                 [&](const Quest* quest) { return quest->state() == state && !quest->title.empty(); });
  }
  return listed;
}

void JournalWindow::select(Quest* quest) {
  selected_ = quest;
  refresh();
}

void JournalWindow::show() {
  // Must happen before the window is shown, because `onEnable` listens to this journal.
  if (!journal) journal = Journal::find(kPlayer);
  const auto listed = quests();
  const auto isListed = [&](const Quest* quest) { return std::count(listed.begin(), listed.end(), quest) > 0; };
  // `firstQuest` wins if it is listed. Otherwise the last selection stays as long as it is still
  // listed, and failing that the top entry is taken.
  if (isListed(firstQuest)) {
    selected_ = firstQuest;
  } else if (!isListed(selected_)) {
    selected_ = listed.empty() ? nullptr : listed.front();
  }
  QuestWindow::show();
  refresh();
}

// Both `showDetails` and `press` use this list, which is what makes their button numbers agree.
Contents JournalWindow::details() const {
  Contents shown;
  if (!selected_) return shown;
  auto heading = std::make_unique<HeadingContent>();
  heading->text = selected_->title;
  shown.emplace_back(std::move(heading));
  const Contents texts = selected_->contents(Category::Journal);
  shown.insert(shown.end(), texts.begin(), texts.end());
  return shown;
}

bool JournalWindow::offersAbandon() const {
  return selected_ && selected_->state() == QuestState::Active && selected_->mayAbandon;
}

void JournalWindow::abandon() {
  if (offersAbandon()) journal->abandon(selected_);
}

void JournalWindow::press(int button) {
  int place = 0;
  for (const auto& content : details()) {
    const auto* found = content.as<ButtonContent>();
    // The return ends the search, and the list from `details` lives until then, so `found` stays
    // valid even if the press changes the quest.
    if (found && place++ == button) return QuestRuntime::press(*found, selected_);
  }
}

void JournalWindow::onEnable() {
  QuestWindow::onEnable();
  if (!journal) return;
  journal->listChanged.add(this, &JournalWindow::refreshSoon);
  listen(this, kStateChanged);
  listen(this, kCounterChanged);
}

void JournalWindow::onDisable() {
  QuestWindow::onDisable();
  if (journal) journal->listChanged.remove(this);
  unlisten(this);
}

// Once, however many changes a frame brings.
void JournalWindow::refreshSoon() {
  // The old value tells whether a refresh is already due: of three changes in a frame, the first
  // plans it and the other two return here.
  if (std::exchange(refreshes_, true)) return;
  callLater(
      [this] {
        // Reset before the refresh, so that a change during it can plan another. The window may
        // also have been hidden since the refresh was planned.
        refreshes_ = false;
        if (isVisible()) refresh();
      },
      0);
}

void JournalWindow::refresh() {
  // A window that lacks either column shows nothing rather than half.
  if (!questList || !detailList) return;
  showList();
  clearChildren(detailList->content->object());
  showDetails();
}

void JournalWindow::showList() {
  Object& list = questList->content->object();
  clearChildren(list);
  for (Quest* quest : quests()) {
    Button& entry = plainButton(list, quest->id, quest->title.filled(*quest));
    // The selected quest's entry can't be tapped, which also marks it.
    entry.setInteractive(quest != selected_);
    if (!quest->icon.empty()) showIcon(entry, quest->icon);
    // Holds a reference instead of the bare pointer, as the journal may let the quest go before
    // the tap; it then selects none.
    entry.tapped.add(this, [this, listed = Ref<Quest>(quest)] { select(listed); });
  }
}

void JournalWindow::showDetails() {
  Object& list = detailList->content->object();
  showContents(list, details(), selected_, *this, [this](int button) { press(button); });
  // Has a handler of its own, so it takes no number among the buttons that `press` counts.
  if (offersAbandon()) plainButton(list, "Abandon", Text(kAbandonTerm).raw()).tapped.add(this, &JournalWindow::abandon);
}

}  // namespace QuestRuntime
