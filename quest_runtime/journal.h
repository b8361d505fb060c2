#pragma once

#include "engine/core/component.h"
#include "quest_runtime/quest.h"

namespace QuestRuntime {

class JournalWindow;

constexpr const char* kPlayer = "Player";

// What the journal tells of its quests, with the quest's id as parameter. Values: the node's id, or none for the quest
// itself, and the name of the new state; the counter's name and its new value.
constexpr const char* kStateChanged = "Quest State Changed";
constexpr const char* kCounterChanged = "Quest Counter Changed";

// The quests of one player, in the order in which they came. Only here do quests run. Its object survives every change
// of scene.
class Journal : public Component, public MessageListener {
 public:
  // The player's is "Player". None before its object exists.
  static Journal* find(std::string_view id);
  static std::vector<Journal*> all();

  // Brings back what the save slot holds of it, then adds the initial quests that are new to the player.
  void onCreate() override;
  void onDestroy() override;

  std::vector<Quest*> quests() const;
  // The first with that id that is active; when none is, the first.
  Quest* quest(std::string_view id) const;

  // Keeps a new copy of a quest and returns it. Never refuses a second copy: callers test for that.
  virtual Quest* add(const Quest* asset);
  // Takes out that copy, or the one that `quest` finds by that id or that asset's, without a word to anybody.
  void remove(const Quest* quest);
  void remove(std::string_view id) { remove(quest(id)); }
  // Ids of removed quests that came from an asset. They don't come back with a saved game.
  std::vector<std::string>& deletedIds() { return deletedIds_; }

  // From its beginning, whatever its state; added first if it is missing.
  Quest* restart(const Quest* quest);
  // Virtual: the game has more to tidy up.
  virtual void abandon(Quest* quest);

  // Raised after quests came or went.
  Event<> listChanged;

  // From now on the quests hear messages and judge their nodes. Called once a run, when the rest of the game is loaded.
  void listen();
  bool isListening() const { return isListening_; }

  // All that a saved game keeps of it, as a text, and back: nothing runs and nothing is sent. A text that can't be read
  // raises RecordError and changes nothing.
  std::string record() const;
  bool restore(const std::string& record);  // false: the progress of some quest could not be read
  // The saved game held a running quest that could not be taken back: damaged, unknown, or too old.
  bool hasLostQuests() const { return hasLostQuests_; }
  void noteLoss() { hasLostQuests_ = true; }  // of all that the saved game held

  // The window that shows it.
  JournalWindow& window();
  void showWindow();
  void hideWindow();
  void toggleWindow();

  // While its object is being destroyed it sends no messages.
  bool BeforeOnDestroy() const;

  std::string id = kPlayer;
  bool saved = true;
  std::vector<Ref<Quest>> initialQuests;
  Ref<JournalWindow> journalWindow;  // one in the default look where content has none
  FIELDS(id, saved, initialQuests, journalWindow)
  OPERATIONS(showWindow, hideWindow, toggleWindow)

 protected:
  // Whether a generated quest of a saved game is taken back.
  virtual bool accepts(const Quest&) const { return true; }
  // The game's own closing steps.
  virtual void onRestored() {}

 private:
  void OnMessage(const Message& message) override;
  void restoreGenerated(const std::vector<std::string>& texts);
  bool restoreFixed(const std::string& entry, const std::string& progress);
  void resumeAll();
  Quest& keep(std::unique_ptr<Quest> quest);

  std::vector<std::unique_ptr<Quest>> quests_;
  std::vector<std::string> deletedIds_;
  // What a saved game held and this version of the game can't use: the next save keeps it.
  std::vector<std::pair<std::string, std::string>> unknownFixed_;
  std::vector<std::string> unknownGenerated_;
  int arrivals_ = 0;
  bool hasLostQuests_ = false;
  bool isListening_ = false;
};

}  // namespace QuestRuntime
