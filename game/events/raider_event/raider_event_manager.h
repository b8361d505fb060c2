#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/events/raider_event/raider_event_data.h"

class RaiderFactionHelper;

namespace RaiderEventSystem {

struct AlertButtonData;

// The deal that raiders offer on the island, again and again: the survivor does three tasks for them, is told of a
// house to rob, and brings them their share. Whom he has robbed, and whom he has cheated, comes to his home for it.
// There is one for the whole run; each topic has a source of its own.
class RaiderEventManager : public Component {
 public:
  static inline PerRun<Ref<RaiderEventManager>> Instance;

  static constexpr int TIME_COOLDOWN_AFTER_RAID = 43200;
  static constexpr int TIME_LIVE_RAID_CAMP_1 = 10800;  // from its coming
  static constexpr int TIME_LIVE_RAID_CAMP_2 = 10820;  // from that of the house to rob
  static constexpr int TIME_LIVE_ROBBERY_LOCATION = 10800;
  static constexpr int TIME_TO_RAID_REVENGE = 3600;
  static constexpr int TIME_TO_SURVIVOR_REVENGE = 3600;
  static constexpr int PRICE_FOR_SURVIVOUR = 200;

  // What entering a scene sets off. True: the player is shown something.
  bool DoActionsOnEnterAtHome();
  bool DoActionsOnEnterOnGlobalMap();
  void DoActionsOnEnterRaiderCamp();
  void DoActionsOnEnterRobberyLocation();

  // One deal after the other, and their offer.
  bool IsActive() const { return timeLastEnd < timeLastStart; }
  const RaiderEventData& data() const { return savedData; }
  bool CanBeStartRaiderEvent();
  void StartRaiderEvent();
  bool NeedFinishCurrentRaiderEvent() const;
  void FinishCurrentRaiderEvent();
  void CreateOfferAlert() const;
  void Raiders_CreateWarning_1();  // he has said yes, and is asked once more
  void Raiders_AcceptOffer();
  void Raiders_DenialOffer();
  static bool CheckNumberDenialOffer();  // counts one; true from the fifth of a month on

  static RaidFactions GetRandomAllyFaction() { return RaidFactions::Smuggler; }
  static RaidFactions GetRandomEnemyFactionTo(RaidFactions allyFaction);
  RaidFactions GetAllyFaction() const { return savedData.allyFaction; }
  RaidFactions GetEnemyFaction() const { return savedData.enemyFaction; }
  const std::string& GetAllyFactionIcon() const;
  const std::string& GetAllyFactionIconForQuestJournal() const;

  // The camp and the house on the map (…_places.cpp).
  int RaidCamp_TimeToDestroy() const;
  int RobberyLocation_TimeToDestroy() const;
  LocationStatus RaidCamp_GetStatus() const;
  LocationStatus RobberyLocation_GetStatus() const;

  // The talk with their chief (…_deal.cpp).
  void Raiders_SpeakWith();
  void Raiders_GiveQuests();
  bool Raiders_NeedGiveCoordinates() const;
  void Raiders_GiveCoordinats();
  void Raiders_BuyCoordinates();
  bool isShareDue() const;
  void Raiders_ShareWith(int karma);
  void Raiders_DoNotShareWith();

  // What comes of it at home (…_revenge.cpp).
  int Raiders_GetTimeToRevenge() const;
  bool Raiders_NeedAttackAtHomeAfterAWhile() const;
  StealStatus Raiders_GetStealStatus() const;
  StealStatus Survivor_GetStealStatus() const;
  bool Survivor_NeedStartRevenge() const;
  static bool Survivor_EnoughGoldForPayTo();
  bool Survivor_PayTo();  // false, with the store open, when he has not got the gold

  void onCreate() override;

  int minLvlForStart = 20;
  Ref<RaiderFactionHelper> factionHelper;
  Ref<Object> raiderWarningPopup, survivourWarningPopup;
  std::string greenButtonIcon, redButtonIcon;
  int addedDays = 0, addedHours = 0;  // a developer moves the clock of the deals with these

  FIELDS(minLvlForStart, factionHelper, raiderWarningPopup, survivourWarningPopup, greenButtonIcon, redButtonIcon,
         addedDays, addedHours)
  OPERATIONS(StartRaiderEvent, Raiders_SpeakWith, Raiders_AcceptOffer, Raiders_DenialOffer, Raiders_GiveQuests,
             Raiders_BuyCoordinates)

 private:
  static void DebugLog(std::string_view message);
  int timeNow() const;
  void Load();
  void Save();
  void beginNow();
  void renewRecord();
  void TryToFinishCurrentRaidEvent();  // and saves in any case
  static void clearAway();
  // Lines of the chief, by what follows "Raiders/Smuggler/" in their terms.
  void ShowAllert(const std::vector<std::string>& lines, const std::vector<AlertButtonData>& buttons) const;
  void say(const std::vector<std::string>& lines) const;

  void callAtHome(void (RaiderEventManager::*speak)() const);
  void announceOffer() const;

  bool settleOnMap();
  Routine watchMap();
  bool settleCamp();
  void settleRobberyLocation();
  void RaidCamp_CreateOnGlobalMap();
  bool RaidCamp_DestroyOnGlobalMap();
  void RobberyLocation_CreateOnGlobalMap();
  void RobberyLocation_DestroyOnGlobalMap();

  void Raiders_CreateGiveQuestItemPopup();
  void CompleteDealsWithRaiders(bool isGood);

  Routine Raiders_RevengeAtHome_Cor();
  void Raiders_AttackAtHome();
  void Raiders_StealBy();
  void Survivor_StartRevenge();
  void Survivor_StealItems();
  bool isTheftToBeShown() const;
  Routine findHomeRobbed();
  void StealAndShowItems();

  int timeLastStart = 0;
  int timeLastEnd = 0;
  RaiderEventData savedData;
  bool hasDemanded_ = false;  // the robbed survivor, in this run
  RoutineHandle watch_;       // over the scene in which he is
};

}  // namespace RaiderEventSystem
