/*
 * Shows the notice board as a list of pages and passes the player's choice back to the controller.
 * Show() builds the pages anew each time, either one for each pinned notice or a single one with
 * the reason why the board is closed, and a routine keeps the time to the next draw up to date.
 * StartQuest() reads the quest from the selected page, closes the window and only then takes the
 * quest. Using the board in the world leads to the controller's Show(), which draws if it is due
 * and then opens this window. The listener for double taps stands apart and works with the button
 * on its own object.
 */
#include "game/quests/callboard/callboard_ui.h"

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/saving/utility_date_time.h"
#include "game/quests/callboard/callboard_controller.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/windows/callboard_dynamic_content.h"

REGISTER(CallboardUI)
REGISTER(Callboard_IteractionObject)
REGISTER(ButtonDoubleClickListener)

namespace {

// What he has just agreed to is what the corner of the screen tells him next.
void trackNotices() {
  TrackQuestHUDController* tracker = TrackQuestHUDController::Instance;
  if (!tracker) return;
  TrackQuestHUDController::setCurrentToggleIndex(TrackQuestTypeQuest::CallboardQuests);
  tracker->Refresh();
  tracker->SetOnCurrentToggle();
}

}  // namespace

// The pages bear texts, not terms.
void CallboardUI::onCreate() {
  localisation().changed.add(this, [this] {
    // Only an open board is built again when the language changes; a closed one gets its new texts
    // the next time it is shown.
    if (callboardCanvas && callboardCanvas->active()) Show();
  });
}

void CallboardUI::Show() {
  const auto* board = CallboardController::Instance.get();
  if (!board || !content) return;
  // Show() is also called while the board is open, and pages may be left from the last time;
  // without this they would stand beside the new ones.
  removePages();
  setShown(callboardCanvas, true);
  const char* closed = board->whyClosed();
  setButtons(!closed);
  // The single page bears an empty quest id, so StartQuest() finds nothing to take on it.
  if (closed) return content->Add(AnnouncementType::None, "", closed, "", "");
  // The old routine ends before a new one starts, so that two never write to the same text.
  countdown_.stop();
  countdown_ = start(TimerRefresh());
  for (const Announcement* notice : board->pinned()) content->Add(*notice);
}

// The back key and a change of place hide only the canvas, so its pages go when it is opened again.
void CallboardUI::Hide() {
  countdown_.stop();
  removePages();
  setShown(callboardCanvas, false);
}

void CallboardUI::StartQuest() {
  const Object* page = scrollSnap ? scrollSnap->page(scrollSnap->selected()) : nullptr;
  const auto* notice = page ? page->find<AnnouncementPanel>() : nullptr;
  if (!notice || notice->questID.empty()) return;
  // A copy, because Hide() removes the page from which the id is read.
  const std::string id = notice->questID;
  Hide();
  // take() has the last word; the tracker turns to the notices only when the quest has really
  // started.
  if (CallboardController::Instance->take(id)) trackNotices();
}

// It is always the first page that goes, as the next one moves up into its place. The loop counts
// by scrollSnap and removes through content, so both must stand for the same pages.
void CallboardUI::removePages() {
  while (content && scrollSnap && scrollSnap->count() > 0) content->Remove(0);
}

void CallboardUI::setButtons(bool usable) {
  if (ButtonAgree) ButtonAgree->setInteractive(usable);
  setShown(textRefresh, usable);
  if (scrollSnap) setShown(scrollSnap->indicator.get(), usable);
}

Routine CallboardUI::TimerRefresh() {
  // left starts at 0 so that the first pass is made at once, then one follows each second. An
  // overdue draw or a missing controller makes it negative, which ends the loop and hides the
  // text.
  for (double left = 0; left >= 0; co_await seconds(1)) {
    left = CallboardController::Instance ? CallboardController::Instance->secondsToNextDraw() : -1;
    if (textRefreshParams) textRefreshParams->setParameter("timeRefresh", UtilityDateTime::FormatDateTime(left));
  }
  setShown(textRefresh, false);
}

void Callboard_IteractionObject::onCreate() {
  InteractionTypeIcon = InteractionTypeIcons::Dialoge_Talk;
  if (qRangeHandler) qRangeHandler->SetUseRange(MaximumInteractionDistance * kTalkingRange);
}

void Callboard_IteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  // Reading the board wears out no instrument.
  instrumentDurabilityLoss = 0;
  if (CallboardController::Instance) CallboardController::Instance->Show();
}

void ButtonDoubleClickListener::onCreate() {
  button = object().find<Button>();
  if (button) button->tapped.add(this, [this] { click(); });
}

// The first tap only starts the clock, the second is judged by it. With 0.4 seconds allowed, a
// second tap after 0.3 calls the binding; after 0.5 the first has been forgotten in onFrame(), and
// the tap counts as a first one again.
void ButtonDoubleClickListener::click() {
  if (++clicks == 1) {
    elapsedTime = 0;
    return;
  }
  const bool isDouble = elapsedTime <= doubleClickDuration;
  clicks = 0;
  elapsedTime = 0;
  // The taps are used up even when the button is disabled, but nothing is called then.
  if (isDouble && button && button->isInteractive()) onDoubleClick(*this);
}

void ButtonDoubleClickListener::onFrame() {
  if (clicks != 1) return;
  elapsedTime += time().delta();
  if (elapsedTime > doubleClickDuration) clicks = 0;
}
