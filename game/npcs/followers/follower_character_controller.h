#pragma once

#include "game/characters/loot_character_controller.h"
#include "game/core/names/short_names.h"
#include "game/quests/actions/follower_settings.h"
#include "quest_runtime/messages.h"

class EnemyAudioController;
class FollowerMovementController;
class Particles;
class Slider;
class WeaponController;
struct NPC_follower_questSO;

namespace QuestRuntime {
class Quest;
}

// Somebody who belongs to a quest: he goes with the survivor and fights beside him, or walks, sits and falls as the
// story says. He obeys the messages of `NpcEvents` that bear his id, and keeps all that he is in a tag of his quest.
// One class, one source per topic: orders, combat, health, and his record.
class FollowerCharacterController : public Saved<NPC_follower_questSO, LootCharacterController>,
                                    public QuestRuntime::MessageListener {
 public:
  enum class FollowerControlState { General, QuestGraph };  // who leads him: the survivor, or a quest

  // Makes him the quest's: as he was last saved in it, or new.
  void SetQuestReference(QuestRuntime::Quest& owner, const FollowerSettings& settings);
  void Save() override;
  void Remove() override;  // nothing more is saved

  // Orders.
  void OnMessage(const QuestRuntime::Message& message) override;
  void StartFollowMainCharacter();
  void StopFollowMainCharacter();
  void MoveToPointNearHero();  // leads the survivor to the last point that he was sent to
  void StopSittingSunbathing();
  void SetUntied();
  void EnableAsTarget();
  void DisableAsTarget();
  void EquipItem(int itemID);  // something more to carry, which is only seen

  // His weapon. He keeps what he is given.
  void EquipWeaponItem(uint32_t itemID);
  void EquipWeaponItem(InventoryItemBase* weapon);  // one that lies nowhere; none disarms him
  void EquipSelectedWeapon() { EquipWeaponItem(static_cast<uint32_t>(invetoryIDweapon)); }
  void FindNewTarget();

  // Health.
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void ActivateHowLootContainer() override;
  void Reanimate();
  void Heal(int points);
  void HealRegenerator(int points, int duration);  // seconds
  bool isRegenerating() const { return !healthRegenRoutine.done(); }

  // Clips call these.
  void Hit() override { strikeTarget(DamageType::Hit); }
  void Shoot() override { strikeTarget(DamageType::Shoot); }
  void AttackCompleted();
  void Aim() {}
  void Relax();
  void IdleCompleted();
  void ReanimateCompleted() { finishReanimation(true); }
  void EquipItemEvent(int itemID) { EquipItem(itemID); }

  void onCreate() override;
  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onDestroy() override { DisableAsTarget(); }

  Event<> OnReanimate;
  Event<> OnReanimateCompleted;
  Event<> OnRegenerate;

  // What his quest has made of him.
  std::string npcID;
  std::string localizationNameKey;
  Ref<QuestRuntime::Quest> quest;
  FollowerDeathState DeathState = FollowerDeathState::Injured;
  bool UseRagdollOnDeath = true;
  bool SavePosition = false;

  // How he is.
  FollowerControlState FollowerState = FollowerControlState::General;
  bool IsFollowingMainCharacter = false;
  bool EnabledAsTarget = false;  // enemies go for him, too
  bool isDied = false;           // until he stands again
  bool isReanimating = false;
  Ref<InventoryItemBase> inventoryWeapon;
  float weaponRange = 0;
  int weaponDamage = 0;
  float weaponAttackSpeed = 0;
  Ref<BaseCharacterController> enemy;

  // What his template says.
  int Armor = 0;            // percent
  bool CanUseItems = true;  // he has a window
  bool shouldEquipWeapon = false;
  ItemName invetoryIDweapon{};  // the one that he comes with
  bool infiniteWeaponDurability = false;
  std::vector<std::string> hurtLines;  // terms; said at two thirds of his health, at one third, and so on
  Ref<Object> WeaponMountTransform;
  Ref<Object> questTrigger;  // by which the survivor talks to him
  Ref<Object> ExclamationSignObject;
  Ref<Slider> HPSlider;
  Ref<Particles> bloodEffect;

  FIELDS(Armor, CanUseItems, shouldEquipWeapon, invetoryIDweapon, infiniteWeaponDurability, hurtLines,
         WeaponMountTransform, questTrigger, ExclamationSignObject, HPSlider, bloodEffect)
  OPERATIONS(AttackCompleted, Aim, Relax, IdleCompleted, ReanimateCompleted, EquipItemEvent, SetUntied,
             MoveToPointNearHero, StartFollowMainCharacter, StopFollowMainCharacter, Reanimate)

 protected:
  bool isUsedUp() const override { return false; }
  void introduce(PlacedLocationDataSO& record) const override;
  void write(NPC_follower_questSO& record) const override;
  void read(const NPC_follower_questSO& record) override;

 private:
  using Message = QuestRuntime::Message;
  struct Order;
  static const std::vector<Order>& orders();

  void report(const char* news);
  void listenToOrders();
  void replaceEarlierSelf();
  void recover(const NPC_follower_questSO& record);
  void restoreWeapon(const NPC_follower_questSO& record);
  void setInteractable(bool isInteractable);

  Routine getOffWithHero();
  void standStill();
  void handToQuest();
  void tellState();
  void leaveAfter(const Message& order);
  void goToPoint(const Message& order, bool leadsHero);
  Routine walkTo(Ref<Object> point, bool leadsHero);
  void patrol(const Message& order);
  void sitDown(const Message& order, bool sunbathes);
  Routine takeSeat(Ref<Object> seat, bool sunbathes);

  Routine StartFollowCharacter();
  void MoveToCharacter(const Object& hero);
  void fight();
  void approach(Vector3 goal, float stoppingDistance);
  void strikeTarget(DamageType type);
  void SetWeapon(InventoryItemBase* item);
  void beAtEase();

  void UpdateHealthSlider();
  void complainOfWounds(int healthBefore);
  void finishReanimation(bool shouldFollow);
  Routine regenerate(int points, int perSecond);

  Ref<FollowerMovementController> movementController;
  Ref<EnemyAudioController> enemyAudioController;
  Ref<WeaponController> weaponController;
  Ref<Object> extraItem_;
  int itemEquipNum = -1;
  bool isCanInteract = true;
  bool TargetableFromMessage = false;
  bool isLoading_ = false;

  Message latestCommandMessage;  // the order that he is still carrying out, and takes up again after a restart
  Ref<Object> Movement_Run_TargetPoint;
  int patrolStartingPoint = 0;
  RoutineHandle errand_;  // following, walking to a point or sitting down: one at a time
  RoutineHandle healthRegenRoutine;

  bool canSwitchAttack = true;
  bool canMove = true;
  double nextWayAt_ = 0;  // game time before which no new way is searched
  int waysMissed_ = 0;    // to the survivor, in a row
};
