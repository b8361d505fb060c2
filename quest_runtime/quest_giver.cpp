/*
 * Talks with the player about the quests that one giver has. Each opening sorts them anew by their
 * state in the journal and then shows what matters most: a list, a single quest, what is still
 * unmet, or a finished one. Begun and finished quests are listed as the journal's copies, the
 * others as assets, and selectQuest() tells the two apart by whether a journal holds them.
 */
#include "quest_runtime/quest_giver.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"

REGISTER(QuestRuntime::QuestGiver)

namespace QuestRuntime {

namespace {

constexpr const char* kPlayerTag = "Player";
constexpr const char* kDialogueObject = "Quest Dialogue UI";

void append(Contents& contents, const Contents& more) {
  contents.insert(contents.end(), more.begin(), more.end());
}

}  // namespace

void QuestGiver::openDialogue(Object* spokenTo) {
  hero = spokenTo ? spokenTo : findByTag(kPlayerTag);
  if (!journal()) return logWarning("{} has nobody to talk to about quests", id);
  // A window set on the giver comes first, then the one in the scene, even if inactive. If neither
  // is found, the hidden one serves, so dialogue is set from here on.
  if (const Object* ofTheGame = dialogue ? nullptr : findObject(kDialogueObject, Inactive::Include))
    dialogue = ofTheGame->find<DialogueWindow>();
  if (!dialogue) dialogue = &hiddenWindow<DialogueWindow>(kDialogueObject);
  sortQuests();
  send(this, "StartDialogueWithPlayer", id);
  showMostRelevant();
  send(this, "Greeted", id);
}

void QuestGiver::sortQuests() {
  for (auto* list : {&notOffered_, &offered_, &active_, &completed_}) list->clear();
  const Journal* journal = this->journal();
  for (const auto& asset : quests) {
    if (!asset) continue;
    Quest* quest = journal ? journal->quest(asset->id) : nullptr;
    const QuestState state = quest ? quest->state() : QuestState::WaitingToStart;
    if (state == QuestState::Active) {
      active_.push_back(quest);
    } else if (state == QuestState::Successful || state == QuestState::Failed) {
      // Disabled quests land in no list. Abandoned ones go on to the offers like those that never
      // began, as assets, so they can be offered again.
      completed_.push_back(quest);
    } else if (state != QuestState::Disabled) {
      (asset->offer.isOpen(*asset) ? offered_ : notOffered_).push_back(asset);
    }
  }
}

void QuestGiver::showMostRelevant() {
  // One active and one offered quest already make a list; a single one is opened directly.
  if (active_.size() + offered_.size() >= 2) return showList();
  if (!active_.empty()) return selectQuest(*active_.front());
  if (!offered_.empty()) return selectQuest(*offered_.front());
  if (!notOffered_.empty()) return showUnmet();
  if (completedDialogue == CompletedDialogue::Shown) showCompleted();
}

void QuestGiver::selectQuest(Quest& quest) {
  Journal* journal = this->journal();
  // Nobody runs an asset, so it is shown as an offer, which needs a journal to go to.
  if (!quest.journal()) {
    if (journal) dialogue->showOffer(quest, *journal);
    return;
  }
  Contents contents = quest.contents(Category::Dialogue);
  if (!contents.empty()) dialogue->showContents(std::move(contents), &quest);
}

void QuestGiver::showList() {
  Contents introduction;
  if (!active_.empty()) append(introduction, activeQuests);
  if (!offered_.empty()) append(introduction, offers);
  std::vector<Quest*> open(active_.begin(), active_.end());
  open.insert(open.end(), offered_.begin(), offered_.end());
  // The window may call this after the giver is gone, hence the reference that is tested first.
  dialogue->showList(std::move(introduction), open, [giver = Ref<QuestGiver>(this)](Quest& quest) {
    if (giver) giver->selectQuest(quest);
  });
}

void QuestGiver::showUnmet() {
  Contents contents = noQuests;
  for (const auto& quest : notOffered_) append(contents, quest->offer.unmet);
  // front() needs at least one entry, which showMostRelevant() makes sure of before it calls this.
  if (!contents.empty()) dialogue->showContents(std::move(contents), notOffered_.front());
}

void QuestGiver::showCompleted() {
  for (const auto& quest : completed_) {
    Contents contents = quest->contents(Category::Dialogue);
    // The first finished quest that has something to say is shown, and the rest are left out.
    if (!contents.empty()) return dialogue->showContents(std::move(contents), quest);
  }
}

}  // namespace QuestRuntime
