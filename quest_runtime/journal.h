#pragma once

#include "engine/core/component.h"
#include "quest_runtime/quest.h"

namespace QuestRuntime {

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

  void onCreate() override;
  void onDestroy() override;

  std::vector<Quest*> quests() const;
  // The first with that id, in any state.
  Quest* quest(std::string_view id) const;

  // Keeps a new copy of a quest and returns it. Never refuses a second copy: callers test for that.
  virtual Quest* add(const Quest* asset);
  // Takes out that copy, or the first with that id, without a word to anybody.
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

  // While its object is being destroyed it sends no messages.
  bool BeforeOnDestroy() const;

  std::string id = kPlayer;
  bool saved = true;
  std::vector<Ref<Quest>> initialQuests;
  FIELDS(id, saved, initialQuests)

 private:
  void OnMessage(const Message& message) override;
  Quest& keep(std::unique_ptr<Quest> quest);

  std::vector<std::unique_ptr<Quest>> quests_;
  std::vector<std::string> deletedIds_;
  bool isListening_ = false;
};

}  // namespace QuestRuntime
