#pragma once

#include <optional>

#include "game/core/names/short_names.h"
#include "game/core/saving/stored_value.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/crafting/production/production_rules.h"

namespace Corvane::Inventory {

// A bench that makes things by itself from what lies in its grid, one cycle after the other, as long as the things and
// the room last. Only the moment at which the running cycle began is saved: after the survivor was away, it makes up
// for all that time when he next uses it.
class CraftingLayout : public CraftingLayoutTrigger {
 public:
  using Blueprint = CraftingBlueprint;
  using CraftHandler = Event<const std::string&>;  // with the bench's unique name

  static inline PerRun<CraftHandler> OnCraftStarted;
  static inline PerRun<CraftHandler> OnCraftFinished;
  static inline PerRun<Event<>> OnGeneratorChanged;

  bool generator = false;  // burns fuel, and makes nothing that can be carried
  Ref<Blueprint> currentBlueprint;
  float timeDuration = 0;  // of the running cycle
  float counter = 0;       // seconds left of it

  bool isCrafting() const { return _isCrafting; }
  // Of the cycle; a generator counts all its fuel.
  float secondsLeft() const;
  float secondsInAll() const;

  // Takes up whatever recipe lies in its grid now.
  void SetBlueprint();
  bool CheckIsSimpleCrafting();

  int CountCostSpeedUp() const;
  void SpeedUpButton();
  void ReclamaButton();
  void SpeedUp();  // an advert was watched for it

  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;
  bool hasFixedName() const override;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;
  void onPause(bool paused) override;
  int startOrder() const override;

  FIELDS(generator)

 private:
  using Collection = ItemCollectionBase;

  CraftingWindowLayout* boundWindow() const;  // none unless it shows this bench
  // While the window shows it, the things belong to the window.
  Collection& grid() const;
  Collection* rewards() const;

  void onWindowChanged();
  bool CanCraft() const;
  uint32_t Craft(uint32_t cycles);
  void beginCycle(float secondsDone);
  void stop();
  void catchUp();
  void publish();
  void followItsCondition();
  void StartCraftingEffect();
  void SaveStateForCraftingEffect();
  uint32_t fuel() const;
  ObjectSaverLoader* oSL() const;

  std::optional<LaidRecipe> recipe_;
  int began_ = 0;  // the running cycle
  bool _isCrafting = false;
  bool isLoad = true;  // the time away has not been made up for yet
  bool awaitsAdvert_ = false;
};

// After five adverts at the benches there is a pause, for all of them together.
class AdvertPause {
 public:
  static int secondsLeft();  // 0: there is none
  static bool isOn();
  static void count();

 private:
  static void follow();
};

}  // namespace Corvane::Inventory
