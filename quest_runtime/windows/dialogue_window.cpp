/*
 * Runs three kinds of talk in one window: an offer, plain contents and a list to choose from.
 * `offeredTo_` and `choices_` tell them apart, so each kind sets or clears both before it calls
 * `talk`, and `onTalkEnded` decides by them. Hiding the window clears both.
 */
#include "quest_runtime/windows/dialogue_window.h"

#include "engine/widgets/plain_widgets.h"

REGISTER(QuestRuntime::DialogueWindow)

namespace QuestRuntime {

void DialogueWindow::showOffer(Quest& asset, Journal& journal) {
  // With nothing to say, the quest is accepted at once and no window opens.
  if (asset.offer.contents.empty()) return accept(asset, journal);
  offeredTo_ = &journal;
  choices_.clear();
  talk(asset.offer.contents, &asset);
}

void DialogueWindow::showContents(Contents contents, Quest* quest) {
  offeredTo_ = nullptr;
  choices_.clear();
  talk(std::move(contents), quest);
}

void DialogueWindow::showList(Contents introduction, const std::vector<Quest*>& quests,
                              std::function<void(Quest&)> chosen) {
  offeredTo_ = nullptr;
  choices_.assign(quests.begin(), quests.end());
  chosen_ = std::move(chosen);
  talk(std::move(introduction), nullptr);
}

std::vector<Quest*> DialogueWindow::choices() const {
  std::vector<Quest*> all;
  for (const auto& quest : choices_) {
    // A quest that has gone since the list was shown is left out.
    if (quest) all.push_back(quest);
  }
  return all;
}

std::string DialogueWindow::speaker() const {
  const std::string marked = TalkWindow::speaker();
  // A list speaks with the voice of its first quest's giver.
  const Quest* about = choices_.empty() ? quest() : choices_.front().get();
  return marked.empty() && about ? about->giver : marked;
}

void DialogueWindow::choose(int entry) {
  const auto quests = choices();
  if (entry < 0 || entry >= std::ssize(quests)) return;
  // Callback and quests are taken out before `hide`, which clears the choices. The callback may
  // also open this window again with a new list, and that one must not be overwritten afterwards.
  const auto chosen = std::exchange(chosen_, nullptr);
  hide();
  if (chosen) chosen(*quests[entry]);
}

void DialogueWindow::onTalkEnded() {
  if (!choices().empty()) return;  // a list waits for a choice
  // Copied because `hide` clears `offeredTo_`. Accepting comes after it, so that anything it shows
  // in this window isn't hidden at once.
  const Ref<Quest> asset = quest();
  const Ref<Journal> journal = offeredTo_;
  hide();
  if (asset && journal) accept(*asset, *journal);
}

// A quest the journal lacks is added first. One that waits is started, one already active stays
// untouched, and one in any other state is restarted.
void DialogueWindow::accept(Quest& asset, Journal& journal) {
  Quest* quest = journal.quest(asset.id);
  if (!quest) quest = journal.add(&asset);
  if (quest->state() == QuestState::WaitingToStart) return quest->setState(QuestState::Active);
  // One that has ended stands at its last step, so it begins anew.
  if (quest->state() != QuestState::Active) journal.restart(quest);
}

void DialogueWindow::onDisable() {
  TalkWindow::onDisable();
  choices_.clear();
  offeredTo_ = nullptr;
}

void DialogueWindow::showFurtherButtons() {
  int place = 0;
  for (const Quest* quest : choices()) {
    Button& button = plainButton(*buttonRow, quest->id, quest->title.filled(*quest));
    button.tapped.add(this, [this, place] { choose(place); });
    ++place;
  }
}

}  // namespace QuestRuntime
