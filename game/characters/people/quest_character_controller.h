#pragma once

#include "game/characters/loot_character_controller.h"

class WeaponController;
struct NPC_questSO;

// Somebody whom the survivor meets in a location. Once touched he keeps near, and if he can fight, he goes for those
// who hunt the survivor. Only the story can kill him.
class QuestCharacterController : public Saved<NPC_questSO, LootCharacterController> {
 public:
  void StartFollowMainCharacter();
  void StopFollowMainCharacter();
  void EquipItem(int itemBaseNum);
  void EquipItemEvent(int itemBaseNum) { EquipItem(itemBaseNum); }
  void Die() override;
  void ActivateHowLootContainer() override;

  // Clips call these.
  void Hit() override;
  void AttackCompleted() { canSwitchAttack = true; }

  void onStart() override;
  void onAreaEnter(Collider& other) override;

  bool CanFollowMainCharacter = false;
  Ref<Object> questTrigger;
  Ref<Object> hand;
  int itemEqupNum = -1;
  bool isDied = false;
  bool CanFight = false;
  int HitDamage = 5;
  int AttackCount = 1;

  FIELDS(CanFollowMainCharacter, questTrigger, hand, itemEqupNum, isDied, CanFight, HitDamage, AttackCount)
  OPERATIONS(StartFollowMainCharacter, StopFollowMainCharacter, EquipItemEvent, AttackCompleted)

 protected:
  bool isUsedUp() const override { return false; }
  void write(NPC_questSO& record) const override;
  void read(const NPC_questSO& record) override;

 private:
  Routine follow();
  BaseCharacterController* nearestHunter() const;
  void fight(BaseCharacterController& enemy);
  void keepNear(Vector3 hero);
  void showItem();

  RoutineHandle followMainCharacterRoutine;
  Ref<WeaponController> weaponController;
  Ref<BaseCharacterController> _enemy;
  bool canSwitchAttack = true;
};

// A heavy animal that runs from point to point, tramples the survivor if he is in its way, and is gone at an exit.
class QuestHippoController : public Component {
 public:
  void RunToPoint(Object* target);

  void onEnable() override;
  void onAreaEnter(Collider& other) override;

  std::vector<Ref<Object>> destinations;
  int hippoDamage = 0;

  FIELDS(destinations, hippoDamage)
  OPERATIONS(RunToPoint)
};
