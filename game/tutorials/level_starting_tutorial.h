#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"
#include "game/tutorials/hud_spotlight.h"
#include "quest_runtime/messages.h"

enum class HudControl;

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// Teaches whoever comes aboard the aeroplane in the clinic's roof to creep past those who sleep, to strike from behind,
// and to put on what he finds, if he wants to be taught. One hint at a time stands over the button or slot that he
// needs, and goes as soon as he does anything; until then the others can't be pressed.
class LevelStartingTutorial : public BagTutorial, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<LevelStartingTutorial>> Instance;

  // What he has learned, by the step's name; things that he is to use go by their number. What is no step is done.
  static constexpr int kOpen = 0, kBegun = 1, kDone = -1;
  int GetValueStep(const std::string& elm) const;
  void SetValueToStep(const std::string& elm, int value) const;

  // Over the buttons of the HUD. With a `button` the others are away meanwhile.
  void showHint(Object* hint, const Component* button = nullptr);
  void AllCanvasArrowOff();
  void DistanceToEnemy(float dist);  // to the one whom he would strike
  void ToShowSneakHint() { toShowSneakHint = true; }
  void AttackHintarea();  // from here on he knows how to strike

  // In the windows for items.
  void ClickOnItem(uint32_t ID);
  void ClickOnUse();
  void TakeAllBoxUI_ItemOnHero(uint32_t ID) { finish(ID); }
  void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& drag);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

  std::vector<std::string> stepsNames{"22", "212", "147", "onBag"};
  std::string onBag = "onBag";
  std::vector<std::string> chests{"Weapon", "Armor", "Club", "Medecine"};  // beside which he is told to use them
  std::string lastLesson = "Club";  // the chest that is left open, for him to close

  bool toShowSneakHint = false;  // he has come to those who sleep
  bool isAttackArea = true;      // and here he may still be told to strike
  bool isEnemyNear = false;

  FIELDS(stepsNames, onBag, chests, lastLesson, toShowSneakHint, isAttackArea)
  OPERATIONS(ToShowSneakHint, AttackHintarea)

 private:
  void OnMessage(const QuestRuntime::Message& answer) override;
  void takeOver();
  void teach();
  void leaveHimAlone();
  void watchChests();
  void isBeside(const BoxTrigger& chest);
  void isEmpty(const Object& chest);
  void bagShown() override;
  void bagHidden() override;
  void controlUsed(HudControl control);
  void enemyDied();
  void beginFirstVisit();
  void setOff();  // on his feet
  void finish(uint32_t itemId);
  void pointAtLesson();
  InventoryItemBase* nextLesson() const;  // in his bag

  Ref<Object> hint_;
  HudSpotlight spotlight_;
  bool isTeaching_ = false;
  bool wasWalking_ = false;
  bool isSneakPressed_ = false;
  bool isAttackPressed_ = false;
};
