#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/type_character.h"
#include "game/quests/vendors/alchimist_saved_data.h"
#include "game/quests/vendors/wish_list.h"
#include "quest_runtime/messages.h"

class LocationSettings;
class LootGeneratorSettings;
class Scene;

// The alchemist or the medic, as content describes him.
struct Supplier {
  Ref<QuestRuntime::Quest> quest;
  Ref<LootGeneratorSettings> requests;
  std::vector<Ref<LootGeneratorSettings>> rewards;  // one table for every two tiers of the survivor
  std::string words;                                // how his terms begin
  std::vector<std::string> firstMeeting;
  std::vector<std::string> greetings, waiting;  // one of them: with a new request, and while one runs

  bool hasGreeted = false;
  std::optional<ItemAmountRow> currentReward;

  FIELDS(quest, requests, rewards, words, firstMeeting, greetings, waiting)
};

// The alchemist, who has to be found first, and the medic of the town. One of them at a time asks for supplies, for two
// hours, and pays for each delivery with something good.
class AlchimistQuestController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<AlchimistQuestController>> Instance;

  // The spell that the two share.
  ::SupplyQuestState SupplyQuestState() const;
  int TimeLeft() const;

  // What begins a quest.
  void TimeToStartQuests();       // a scene has been entered
  void Alerts(TypeCharacter ch);  // the survivor comes near
  void SetCanRunAlchemist();      // the way to him is open

  // The exchange.
  WishList QuestItems(TypeCharacter ch) const;  // empty where he asks for nothing
  const ItemAmountRow& GetRewardItem(TypeCharacter ch);
  // Gold for what is missing: 0 for a whole delivery, none where the survivor has nothing to deliver.
  std::optional<int> surchargeValue(TypeCharacter ch);
  bool exchange(TypeCharacter ch);
  void UpdateQuestItemsToContinueQuest(TypeCharacter ch);  // after an exchange he thinks of something else
  std::optional<WishList> requestOf(const QuestRuntime::Quest& quest) const;

  // The laboratory's door. True when it opens.
  bool AtAlchemistDoor();
  void LocationSettings(::LocationSettings& ls) const;

  void onCreate() override;
  void onStart() override;

  bool toEnableAlchemist = true;  // he speaks up by himself
  Ref<QuestRuntime::Quest> alchemistFindQuest;
  Supplier alchemist, medic;

  FIELDS(toEnableAlchemist, alchemistFindQuest, alchemist, medic)

 private:
  // A supplier's share of the record.
  struct Account {
    std::vector<uint32_t>&ids, &amounts, &gotRewardID, &promise;
    int& exchanges;
  };

  Supplier& supplier(TypeCharacter ch) { return ch == TypeCharacter::Medic ? medic : alchemist; }
  Account accountOf(TypeCharacter ch);
  int QuestStartTime() const;
  void load();
  void SaveToPP() const;

  void OnMessage(const QuestRuntime::Message& message) override;
  void sceneLoaded(Scene& scene);
  void callIfDue();
  void startFindQuest();
  bool isReminderDue() const;
  void StartSupplyQuest(TypeCharacter ch);
  void drawRequest(TypeCharacter ch);
  void tellRequests();  // in the language of now
  Routine watchSpell();
  void endSpell();
  void tellStory();
  void say(TypeCharacter ch, std::vector<std::string> terms);
  void sayWhenQuiet(TypeCharacter ch, const std::vector<std::string>& terms);

  Alchimist_SavedData saved;
  bool alchemistStoryShown = false;
};
