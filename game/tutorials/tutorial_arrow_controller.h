#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/tutorials/bag_tutorial.h"
#include "quest_runtime/messages.h"

enum class HudControl;

// Something that a step of the story has him make, and set up at home if it is furniture.
struct CraftLesson {
  std::string step;  // "Main_OperationCleaning/Make"
  Ref<InventoryItemBase> makes;

  FIELDS(step, makes)
};

// A piece of the house that a step has him build.
struct BuildLesson {
  std::string step;
  std::string piece;  // its blueprint's name

  FIELDS(step, piece)
};

// Points at what he needs next for what the story has him make at home: the blueprints, then the tab and the cell
// there, then the bag, and at last the place where the thing is set up. Whoever finds the way himself never sees it.
class TutorialArrowController : public BagTutorial, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<TutorialArrowController>> Instance;
  using Blueprint = CraftingBlueprint;

  void ClickOnItem(uint32_t ID);
  void ClickOnBuildInUI();

  // Among the blueprints.
  void CraftingWindowStandartShown();
  void CraftingWindowStandartHidden() { hidePointer(); }
  void OnCraftingCategoryButtonClicked(int catID);
  void TappedCraft();

  // In building mode, each with the hint that stands there.
  void SelectItem(Object* hint);
  void GetFurnitureBlueprint(const std::vector<Blueprint*>& blueprints, Object* hint);
  void FillBuildingItemInfo(Blueprint* blueprint, Object* hint);
  void ClickOnBuildingItem(Blueprint* blueprint, Object* hint);
  void OnConfirmBtnClick(Object* hint);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onStart() override;
  void onDisable() override;

  std::vector<CraftLesson> makes;   // what he learns to make
  std::vector<CraftLesson> places;  // and to set up
  std::vector<BuildLesson> builds;
  std::string looksUp;  // the step in which the journal tells him what he needs
  std::vector<std::string> craftMessages{"HomeTutorialCraftNewAxeResourcesFound",
                                         "HomeTutorialOperationStakesResourcesFound", "SupewNewTutorialResourcesFound"};
  std::string bagMessage = "HomeTutorialOperationStakesCrafted";
  std::string medicineMessage = "FirstAidTaken";
  std::string placedMessage = "NeedDeactivateBuildArrow";
  std::string lastMessage = "StakesFinished";

  FIELDS(makes, places, builds, looksUp, craftMessages, bagMessage, medicineMessage, placedMessage, lastMessage)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void bagShown() override;
  void bagHidden() override;
  void controlUsed(HudControl control);
  void showHudHint(Object* hint);
  void showWhereItIsMade();
  void showNextStep();
  void showWhereItIsTold();
  void pointAtCell(const InventoryItemBase* item);

  const InventoryItemBase* toBeMade() const;  // of the step that runs
  InventoryItemBase* toBePlaced() const;      // and lies in his bag
  bool isToBePlaced(const Blueprint& blueprint) const;
  void holdOverMark() const;
  void pointAtNextCard();
  void pointAtBlueprint();
  void pointAt(const Component& widget);
  void hidePointer();

  bool hasNewMedicine_ = false;  // and has not seen where it lies
  Ref<Object> hudHint_;
  Ref<Object> pointer_;  // over the blueprints
};
