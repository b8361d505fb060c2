#pragma once

#include <string>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"
#include "game/tutorials/hud_spotlight.h"
#include "quest_runtime/messages.h"

class PointerHandler;
class TargetHint;
enum class HudControl;

namespace Framework::General {
class TriggerRangeHandler;
}
namespace Framework::Inventory::UI {
struct UIDragModel;
}

ENUM(TutorialStep, Joystick, Interaction, TakeAll, Close, BagOpen, ChooseItem, Use, Attack)

// The first hour at home. It lights the one button of the HUD that Rick wants pressed, the chest with the old tenant's
// things and the arrow back to Rick, and counts what the player has done already.
class TutorialManager : public BagTutorial, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<TutorialManager>> Instance;

  void SetHint(TutorialStep step);
  void HighlightPanelButton(const Object* button);
  void CleanAllPanelHints();

  // What the player does.
  void ClickedChooseItemButton(InventoryItemBase* item);
  void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& dragModel);
  void ClickedTakeAllButton();
  void CleanAllInventoryHints(Object* obj, const std::string& methodName);
  void HandlingEnemyDied();
  void PlayerIsInRange(TargetHint* target);
  void LootHasEmpted(TargetHint* target);

  // For buttons and clips.
  void DrawPath();
  void ClearBag();
  void SetWayPointToLootBox();

  void LoadSaving();
  void Save() const;
  void ResetProgress();

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

  Dictionary<TutorialStep, int> tutorialProgress;  // how often each was done
  std::string QuestId;                             // in whose time it shows hints
  Ref<PointerHandler> pointer;                     // left out: the one of the scene
  Ref<Object> marinerRickWounded;
  Ref<Object> target;  // where the drawn path leads
  Ref<Object> lootBox;
  std::string lootBoxName = "Box_4,19_Left";
  Ref<Object> glow;  // hangs on that box, with its `TargetHint`
  std::string saveKey = "TutorialProgressSaveKey";
  float deltaYpos = 0.2f;
  int countEnemy = 0;  // that have died in this visit

  FIELDS(QuestId, pointer, marinerRickWounded, target, lootBoxName, glow, saveKey, deltaYpos)
  OPERATIONS(DrawPath, ClearBag, SetWayPointToLootBox, ClickedTakeAllButton)

 private:
  bool isDue() const;
  void follow();
  Framework::General::TriggerRangeHandler* reachOfRick() const;
  void OnMessage(const QuestRuntime::Message& message) override;
  void bagShown() override;
  void bagHidden() override { Save(); }
  void clickedHud(HudControl control);
  void walked();
  void nearRick();
  void note(TutorialStep step);
  Routine lightLootBox();
  Routine findLootBox();
  Object* boxToSearch() const;
  Routine UpdatePath();

  bool isRunning_ = false;  // in this visit
  bool wasWalking_ = false;
  HudSpotlight spotlight_;
};
