#pragma once

#include "engine/core/per_run.h"
#include "game/quests/stolen_goods/stolen_goods_chain.h"

ENUM(ReturnStolenByRaidersState, None, ReturnStolenEvents, ReturnStolenEventsFirst, ReturnStolenEventsOffer,
     ReturnStolenEventsSecond)

// Leads the survivor to what raiders have taken from his home. It begins when he has seen the list of it.
class ReturnStolenByRaidersController : public StolenGoodsChain {
 public:
  using State = ReturnStolenByRaidersState;

  static inline PerRun<Ref<ReturnStolenByRaidersController>> Instance;

  static State state() { return kState.get(); }
  static bool CheckStealItems();
  void StartEvents();
  bool CheckQuestState(SceneName sceneName) override;

  void onCreate() override { Instance = this; }
  void onEnable() override;
  void onStart() override;

 private:
  static constexpr StoredValue<State> kState{"ReturnStolenByRaidersState"};

  static void SaveState(State next);
  bool isAt(Hunt step) const override { return state() == stateOf<State>(step); }
  void moveTo(Hunt step) override { SaveState(stateOf<State>(step)); }
  void OnMessage(const QuestRuntime::Message& message) override;
};
