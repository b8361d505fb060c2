#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"

class EnemyCharacterController;
enum class HudControl;

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// Teaches whoever comes aboard the aeroplane in the clinic's roof to creep past those who sleep, to strike from behind,
// and to put on what he finds. One hint at a time stands over the button or slot that he needs, and goes as soon as he
// does anything; nothing else is kept from him.
class LevelStartingTutorial : public BagTutorial {
 public:
  static inline PerRun<Ref<LevelStartingTutorial>> Instance;

  // What he has learned, by the step's name; things that he is to use go by their number. What is no step is done.
  static constexpr int kOpen = 0, kBegun = 1, kDone = -1;
  int GetValueStep(const std::string& elm) const;
  void SetValueToStep(const std::string& elm, int value) const;

  // Over the buttons of the HUD.
  void showHint(Object* hint);
  void AllCanvasArrowOff();
  void DistanceToEnemy(float dist);  // to the one whom he would strike
  void ToShowSneakHint() { toShowSneakHint = true; }
  void AttackHintarea() { isAttackArea = false; }

  // In the windows for items.
  void ClickOnItem(uint32_t ID);
  void ClickOnUse();
  void TakeAllBoxUI_ItemOnHero(uint32_t ID) { finish(ID); }
  void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& drag);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDestroy() override;

  std::vector<std::string> stepsNames{"22", "212", "147", "onBag"};
  std::string onBag = "onBag";
  std::string stealsMob = "Enemy_ToKillOnSteals";

  bool toShowSneakHint = false;  // he has come to those who sleep
  bool isAttackArea = true;      // and here he may still be told to strike
  bool isEnemyNear = false;

  FIELDS(stepsNames, onBag, stealsMob, toShowSneakHint, isAttackArea)
  OPERATIONS(ToShowSneakHint, AttackHintarea)

 private:
  void bagShown() override;
  void bagHidden() override;
  void controlUsed(HudControl control);
  void enemyDied(EnemyCharacterController& enemy);
  void beginFirstVisit();
  void takeFirstStep();
  void finish(uint32_t itemId);
  void pointAtLesson();
  InventoryItemBase* nextLesson() const;  // in his bag

  Ref<Object> hint_;
  bool isSneakPressed_ = false;
  bool isAttackPressed_ = false;
};
