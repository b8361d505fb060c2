#pragma once

#include "engine/core/per_run.h"
#include "game/quests/stolen_goods/stolen_goods_chain.h"

// The three operations are never stored: the journal knows of them.
ENUM(ReturnStolenState, None, OperationSignalJammer, OperationDistiller, OperationElectricGenerator, ReturnStolenEvents,
     ReturnStolenEventsFirst, ReturnStolenEventsOffer, ReturnStolenEventsSecond)

// The first generation of thefts, which only the older quest controller drives. After three quests at home it stages
// them itself, whenever the player has stayed away for two hours and no jammer runs.
class EventsReturnStolenController : public StolenGoodsChain {
 public:
  using State = ReturnStolenState;

  static inline PerRun<Ref<EventsReturnStolenController>> Instance;
  // The three quests at home, in their order.
  static constexpr const char* kHomeOperations[] = {"OperationSignalJammer", "OperationDistiller",
                                                    "OperationElectricGenerator"};
  static constexpr StoredDate kFirstOperationBegan{"ReturnStolenTimeStartModule"};

  static State state() { return kState.get(); }
  static bool isJammerActive();
  bool CheckQuestState(SceneName sceneName) override;
  void CheckGeneratorOn();
  bool StealItems();
  void RefreshEventsAndNotification();
  void NotificationEvent();
  void QuitGame() { NotificationEvent(); }

  // For developers.
  void ResetFirstPhase();
  void ResetSecondPhase();

  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;

  int notificationId = 12000;
  float timerDef = 60;  // while he plays, the theft is put off this often

  FIELDS(notificationId, timerDef)
  OPERATIONS(ResetFirstPhase, ResetSecondPhase)

 private:
  static constexpr StoredValue<State> kState{"ReturnStolenState"};

  static void SaveState(State next);
  bool isAt(Hunt step) const override { return state() == stateOf<State>(step); }
  void moveTo(Hunt step) override { SaveState(stateOf<State>(step)); }
  bool checkMap();
  bool robIfDue();
  bool checkHome();
  void awaitTheft();
  void callOffTheft();

  bool timerOn = false;
  float timer = 0;
};
