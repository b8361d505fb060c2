#pragma once

#include <optional>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/quest_scenes/scripts/quest_script.h"

// Leads whoever wakes up in the clinic's morgue out of it again. What is said and shown stands in its table; here it
// only notices when he has bandaged himself.
class NewHospitalTutorialController : public QuestScript {
 public:
  static inline PerRun<Ref<NewHospitalTutorialController>> Instance;

  void ClickedChooseItemButton(InventoryItemBase* item);
  void ClickedUseButton();

  void HitByLuggage();  // hard, but never to death

  void onCreate() override;  // begins to follow the player
  void onStart() override;

  OPERATIONS(HitByLuggage)

 private:
  std::optional<ItemName> chosen_;
};
