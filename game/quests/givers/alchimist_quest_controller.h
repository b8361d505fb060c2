#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/type_character.h"
#include "game/inventory/player_deeds.h"
#include "game/quests/quest_utilities.h"

ENUM(SupplyQuestState, None, Active, InActive, TimeToStart)

// What is saved of the alchemist's and the medic's wishes.
struct Alchimist_SavedData {
  SupplyQuestState medicSupplyQuestState = SupplyQuestState::None;
};

// The supplies that the alchemist and the medic ask for. The window in which they are exchanged lies on its object.
class AlchimistQuestController : public Component {
 public:
  static inline PerRun<Ref<AlchimistQuestController>> Instance;
  static inline PerRun<TypeCharacter> character = PerRun<TypeCharacter>(TypeCharacter::Alchemist);  // whom it serves

  virtual void UpdateData() = 0;
  virtual void SetCanRunAlchemist() {}  // the way to him is open
  virtual void TimeToStartQuests() {}
  virtual ::SupplyQuestState SupplyQuestState() const = 0;
  virtual void Alerts(TypeCharacter ch) = 0;  // what he says to somebody who comes near
  virtual std::vector<QuestUtilities::JournalItem> GetQuestItemsToDisplay() const { return {}; }  // what he asks for

  void onCreate() override { PlayerDeeds::UsedItem.add(this, &AlchimistQuestController::UpdateData); }

  Alchimist_SavedData saved;
};
