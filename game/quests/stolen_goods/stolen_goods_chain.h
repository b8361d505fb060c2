#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/saving/stored_value.h"
#include "game/quests/controller/quest_option.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {
class Database;
}

// The way back to what was stolen from the home. The thieves rest in a place of the map for a while; whoever lets them
// get away can buy the coordinates of their next one.
class StolenGoodsChain : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr StoredValue<int> MaraudersCoordinatesBought{"ReturnStolen_BuyCoordinates"};

  // One step, for the scene that is entered. True when it has opened a place or begun a quest.
  virtual bool CheckQuestState(SceneName sceneName) = 0;

  // None when none is eligible.
  static const ScenesNameEvent* GetNewEvent(const std::vector<ScenesNameEvent>& listEvents,
                                            SceneName excludedSceneName);
  void StartQuest(const std::string& questId);  // from its beginning

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  Ref<QuestRuntime::Database> questDatabase;
  std::vector<ScenesNameEvent> EventsList, EventsSecondChanceList;

  FIELDS(questDatabase, EventsList, EventsSecondChanceList)

 protected:
  static constexpr StoredValue<std::string> kEventId{"ReturnStolenEventId"};
  static constexpr StoredValue<std::string> kSecondEventId{"ReturnStolenSecondEventId"};
  static constexpr StoredDate kEventTimeStart{"ReturnStolenEventTimeStart"};

  // What both generations go through after a theft: the last three of their states.
  enum class Hunt { FirstPlace, Offer, Over };
  virtual bool isAt(Hunt step) const = 0;
  virtual void moveTo(Hunt step) = 0;

  template <class State>
  static State stateOf(Hunt step) {
    return static_cast<State>(static_cast<int>(State::ReturnStolenEventsFirst) + static_cast<int>(step));
  }

  void OnMessage(const QuestRuntime::Message&) override { noticeWin(); }
  bool chooseEvents(const DateTime& firstStart);
  void openFirstPlace();
  void offerIfTheyGotAway();
  bool openSecondPlaceIfBought(SceneName sceneName);

 private:
  void noticeWin();
  void chooseSecondEvent();
};
