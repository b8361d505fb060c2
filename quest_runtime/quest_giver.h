#pragma once

#include "quest_runtime/windows/dialogue_window.h"

namespace QuestRuntime {

ENUM(CompletedDialogue, Hidden, Shown)

// A character who has quests for the player: offers them, asks after them and remembers what was done.
class QuestGiver : public Component {
 public:
  void onStart() override { sortQuests(); }

  // Talks to the player, or to the given hero.
  virtual void openDialogue() { openDialogue(nullptr); }
  virtual void openDialogue(Object* hero);

  // By the player's progress. A quest that its journal has let go since then reads as none.
  void sortQuests();
  const std::vector<Ref<Quest>>& notOffered() const { return notOffered_; }  // assets whose conditions fail
  const std::vector<Ref<Quest>>& offered() const { return offered_; }        // assets
  const std::vector<Ref<Quest>>& active() const { return active_; }  // of the journal, as are the completed ones
  std::vector<Ref<Quest>>& completed() { return completed_; }

  std::string id;
  std::vector<Ref<Quest>> quests;
  Ref<DialogueWindow> dialogue;
  Contents noQuests;  // before what the quests say whose conditions fail
  Contents offers;    // above a list of quests to choose from, as is the next
  Contents activeQuests;
  CompletedDialogue completedDialogue = CompletedDialogue::Hidden;
  Ref<Object> hero;  // who was spoken to last
  FIELDS(id, quests, dialogue, noQuests, offers, activeQuests, completedDialogue)
  OPERATIONS(sortQuests)

 protected:
  // Chooses what to say, once the quests are sorted.
  virtual void showMostRelevant();
  // The player has chosen a quest of the list.
  virtual void selectQuest(Quest& quest);
  void showList();
  void showUnmet();
  void showCompleted();
  Journal* journal() const { return Journal::find(kPlayer); }

 private:
  std::vector<Ref<Quest>> notOffered_;
  std::vector<Ref<Quest>> offered_;
  std::vector<Ref<Quest>> active_;
  std::vector<Ref<Quest>> completed_;
};

}  // namespace QuestRuntime
