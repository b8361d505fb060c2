#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/defence.h"
#include "game/characters/hero/weapon_figures.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tags.h"
#include "game/core/names/transport.h"
#include "game/inventory/items/item_enums.h"
#include "quest_runtime/messages.h"

class GameManager;
class InteractionObject;
class IWeapon;
class Light;
class LocationSettings;
class PlayerAudioController;
class PlayerCharacterBodyController;
class PlayerMovementController;
class RagdollDie;
class Scene;
class SoundSource;
class VehicleController;
struct TransportSettigns;
enum class LocationName : int;
enum class RequiredInstrument : int;
enum class SceneName : int;

ENUM(MainCharacterBodyType, Male, Female)

// The survivor whom the player leads. There is one, and he goes along from place to place. Each heading below has a
// source of its own: `hero_targets.cpp`, `hero_attack.cpp` and so on.
class PlayerMainCharacterController : public BaseCharacterController, public QuestRuntime::MessageListener {
 public:
  using Item = InventoryItemBase;
  using Armour = std::map<EquipmentName, Ref<Item>>;
  MEMBER_ENUM(WeaponType, Unarmed, Melee, Range)

  // A tool that he can work with while he has that item.
  struct Instrument {
    RequiredInstrument RInstrument{};
    ItemName InstrumentBase{};
    Ref<Object> pattern;           // a template with its sounds and chips
    Ref<Object> InstrumentObject;  // made when he first takes it in hand

    FIELDS(RInstrument, InstrumentBase, pattern)
  };

  struct Vehicle {
    std::string resourceTransportPrefab;
    Transport TransportType = Transport::None;

    Object* TransportPrefab() const;

    FIELDS(resourceTransportPrefab, TransportType)
  };

  static constexpr int BaseUnarmedDamage = 6;
  static constexpr int BaseUnarmedStealthDamage = 12;
  static constexpr float BaseUnarmedRange = 1.5f;
  static constexpr float BaseUnarmedAttackSpeed = 1.2f;
  static constexpr float ShootingRange = 8;
  static constexpr float ShootingFalloffMultiplayer = 0.15f;

  static inline PerRun<Ref<PlayerMainCharacterController>> Instance;
  static inline PerRun<bool> IsArriving;  // on a vehicle, or asleep: he takes no orders and nobody sees him
  static inline PerRun<bool> IsInvisibleGenomActive;
  static inline PerRun<Event<>> OnDamageTaken;
  static inline PerRun<Event<>> OnActiveWeaponBreak;

  Event<> OnReanimate;
  Event<> OnReanimateCompleted;
  // Whom he hit, how hard, with what, and whether from behind: as it was dealt, and as it got through.
  Event<BaseCharacterController*, int, Item*, bool> OnDamageDealtTotal;
  Event<BaseCharacterController*, int, Item*, bool> OnDamageDealtActual;
  Event<const Armour&> OnArmorEquipped;

  // Himself.
  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;
  void onLateFrame() override;
  void SetStartHealth() override;
  void LoadCharacterBody(MainCharacterBodyType bodyType);
  void ChangeHairstyle();  // before a mirror
  void FlashlightState(bool state, bool flashlightstate, float intensityMult = 1);
  void ChangeFlashlightIntensity(float intensityMult);
  void LightingState(bool state);
  void StartSleep();
  void SetSleeping();
  void StopSleep();
  void PlayIdleAnimation();
  void IdleCompleted();

  Ref<PlayerMovementController> movementController;
  Ref<PlayerAudioController> playerAudioController;
  Ref<SoundSource> PlayerAudioSource;
  Ref<RagdollDie> ragdollDie;
  Ref<PlayerCharacterBodyController> currentBodyController;
  std::string PlayerBodyMalePath = "Bodies/Male";
  std::string PlayerBodyFemalePath = "Bodies/Female";
  Ref<Light> InventorySpotlight, HeroSpotlight, flashlight, Lighting;
  Ref<Object> BlobShadowProjector;
  float heroSpolightIntensity = 2.5f;
  float heroFlashlightIntensity = 1.4f;

  // Arrival.
  void OnNewSceneLoaded(Scene& scene);
  void CheckArrival();  // seats him on the vehicle of his journey, where the place has room for it
  // Ends the arrival by vehicle: he climbs down first, or stands there at once.
  void ArrivalCompleted(bool unmountingAnimation);
  void ArrivalUnmountCompleted();
  void StopArrivePush();

  std::vector<Vehicle> Vehicles;
  bool InTransit = false;  // between two places nothing hurts him
  bool isExitingBunker = false;

  // Targets: in every frame he picks one enemy and one thing, and in auto mode he also goes for them.
  void FindClosestTargets();
  void DeselectAllObjects();
  void Auto();
  void DisableAuto();

  std::vector<std::string> EnemyTag{Tags::kEnemy};
  Ref<Object> enemyTarget;
  Ref<BaseCharacterController> enemyTargetCharacterController;
  Ref<Object> interactionTarget;
  int HuntingEnemiesCount = 0;  // enemies count themselves, and take themselves off when their place goes
  float targetSearchRange = 7.5f;
  float resourcesSearchRange = 10;
  bool AutoFlag = false;
  bool AutoHintShown = false;

  // Attack. The button only begins it; the clips call `Hit` and `Shoot` when it lands.
  void Attack(bool AttackFlag = true, bool disableAuto = true);
  void StopAttack();
  void StopMovingToEnemy();
  void Sneak();
  void Hit() override;
  void Shoot() override;
  void HitAtEnemy();
  void Aim();
  void Relax();
  void ResetAttackTriggers();
  void ChangeDurabilityWeapon();
  float gapTo(const BaseCharacterController& other) const;  // from his middle to the other's body

  bool AttackFlag = false;  // the button is held
  bool IsMovingToAttack = false;

  // Interaction.
  void Interact();
  void StopInteract();
  void SetInteractionFlag(bool value) { InteractionFlag = value; }
  void StopMovingToInteractable();
  void PickUpOrInteractionCompleted();
  void AttackCompleted();  // of a stroke with a tool, or of getting up from a seat
  void StopSitting();
  void StopSunbathing();
  void StartBuilding();
  void EndBuilding();

  Ref<InteractionObject> interactionObject;  // what he has last set out to use
  bool InteractionFlag = false;              // the button is held, or the work goes on
  bool IsMovingToInteract = false;
  bool LockInteractionTarget = false;
  bool isSitting = false;
  bool isSunbathing = false;

  // Tools: whether he has what a thing needs, which one it is, and how much is left of it.
  bool CanInteract(InteractionObject* interactable);
  bool CanInteract(InteractionObject* interactable, RequiredInstrument& usingInstrument);
  bool CanInteract(InteractionObject* interactable, RequiredInstrument& usingInstrument, float& durability);
  bool CheckInteractionWithInstruments(const std::vector<RequiredInstrument>& intruments,
                                       RequiredInstrument& usingInstrument, float& durability);
  bool LooseInteractionDurability(InteractionObject* interactable, int durabilityLoss);  // true: the tool is used up
  void ActivateInstument(Instrument& instrument);
  void HideInteractionItems();
  void PlayInstrumentEffect();

  std::vector<Instrument> Instruments;

  // Figures: they follow his stats, which equipment, perks and boosts change.
  void WeaponSwitch();
  void CalculateWeaponStats();
  void CalculateMovementSpeed();
  void UpdateWeaponUI();
  void UpdateArmorUI();
  void PocketChange();
  void ActivateGenom();
  void DeactivateGenom();

  Ref<Item> currentInventoryWeapon;
  Ref<Object> currentWeaponGO;
  Ref<IWeapon> currentIWeapon;
  WeaponType currentWeaponType = WeaponType::Unarmed;
  int currentDamage = BaseUnarmedDamage;
  int currentStealthDamage = BaseUnarmedStealthDamage;
  float currentWeaponRange = BaseUnarmedRange;
  float currentAttackSpeed = BaseUnarmedAttackSpeed;
  float currentHeadshotChance = 0;
  int currentArmorValue = 0;
  Armour equippedArmorFactionParts;  // none for what is missing or broken
  std::string NoWeaponSprite;

  // Wounds and death.
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void ReduceArmorDurabilityOnHit(DamageType damageType);
  void ApplyForce(Vector3 forceVector, float force);  // knocks him down for a moment
  void Applyf();
  void StandUp();
  void StandUpCompleted();
  void Die() override;
  void Reanimate();  // where he fell, with all he had
  void ReanimateCompleted();
  void DisableReanimationEffect();
  void Ressurect();  // wherever he wakes

  bool IsDying = false;
  bool IsTutorial = false;  // nothing takes his last health
  bool forcedOut = false;

  // Capture: after some messages of the story the next hit knocks him out, and he is carried off.
  void OnMessage(const QuestRuntime::Message& message) override;

  bool heroCaptureEnabled = false;

  FIELDS(PlayerBodyMalePath, PlayerBodyFemalePath, InventorySpotlight, HeroSpotlight, flashlight, Lighting,
         BlobShadowProjector, heroSpolightIntensity, heroFlashlightIntensity, Vehicles, EnemyTag, enemyTarget,
         interactionTarget, HuntingEnemiesCount, AutoFlag, AutoHintShown, Instruments, currentDamage, currentArmorValue,
         NoWeaponSprite, IsDying, IsTutorial, InTransit)
  OPERATIONS(StartSleep, SetSleeping, StopSleep, PlayIdleAnimation, IdleCompleted, ArrivalUnmountCompleted,
             StopArrivePush, Auto, StopAttack, Sneak, HitAtEnemy, Aim, Relax, Interact, StopInteract,
             PickUpOrInteractionCompleted, AttackCompleted, PlayInstrumentEffect, LoadCharacterBody, ChangeHairstyle,
             Applyf, StandUpCompleted, Reanimate, ReanimateCompleted, Ressurect)

 private:
  // One of his `Instruments`, and the item of it that he has.
  struct Tool {
    RequiredInstrument kind() const { return entry ? entry->RInstrument : RequiredInstrument{}; }

    Instrument* entry = nullptr;
    Item* item = nullptr;
  };

  // Himself.
  bool is(BaseMovementController::CharacterState state) const;
  void stopSneaking();

  int prevIdle = 0;

  // Arrival.
  void bringVehicle(const LocationSettings& location, Transport transport);
  Routine arrive(TransportSettigns landing, bool drive, int transportLevel);

  Ref<VehicleController> tmpvc;
  Ref<Object> seat_;  // he follows it and is not its child, so he never goes down with its scene
  RoutineHandle arrival_;

  // Targets.
  void chooseEnemy(const LocationSettings& location);
  void chooseThing(const LocationSettings& location);
  float metresTo(const InteractionObject& thing) const;
  bool canUse(InteractionObject& thing);
  void leaveAlone(Component& target, double seconds);
  bool leavesAlone(const Component& target) const;
  void showUseIcon(InteractionObject* thing);
  void playByHimself();
  void goAfter(BaseCharacterController& enemy);

  Ref<InteractionObject> chosenThing_;
  using Candidate = std::pair<float, InteractionObject*>;
  std::vector<Candidate> candidates_;                          // kept for its memory
  std::vector<std::pair<Ref<Component>, double>> outOfReach_;  // and until when
  bool isAttackPressed_ = false;                               // by the player, whatever has become of the blow
  float secondsOfChase_ = 0;                                   // on the heels of one who gets away
  bool AutoHintDone = false;

  // Attack.
  BaseCharacterController* livingTarget() const;
  bool walkUpTo(const BaseCharacterController& enemy);
  bool waitsBesideMark(Vector3 goal);
  void keepAfterEnemy();
  void goOnToNextEnemy();
  Routine strikeOnceRested();
  void settleReleasedButton();
  void giveHimselfAway();
  void deal(BaseCharacterController& enemy, int damage, DamageType type, bool fromBehind);
  void drawFromPockets();

  bool DelayedDisableAttackFlag = false;  // the button was let go on the way
  bool attackPrepare = false;             // he aims
  RoutineHandle awaitedBlow_;             // the button was pressed too soon after the last one

  // Interaction.
  bool canWalkTo(const InteractionObject& thing) const;
  Routine useAfterBlow();
  void walkUpTo(InteractionObject& thing);
  void arriveAtThing();
  void beginWork(InteractionObject& thing);
  void playWork(InteractionObject& thing, NameHash trigger, bool holdsHim = true, bool turnsHim = true);
  void pickUp(InteractionObject& thing);
  void search(InteractionObject& thing);
  void workWithTool(InteractionObject& thing);
  void takeSeat(InteractionObject& seat);
  bool leaveSeat();  // false when he has none
  void getUp(NameHash pose);
  void endWork();
  Routine unrollPlan();

  bool DelayedDisableInteractFlag = false;
  RoutineHandle awaitedUse_;         // the button was pressed during a blow
  Ref<InteractionObject> heardOut_;  // or read, and where he stood
  Vector3 heardFrom_;
  RoutineHandle buildingRoutine;

  // Tools.
  Tool findTool(const std::vector<RequiredInstrument>& wanted);
  void strokeWithTool();

  // Figures.
  void followStats();
  void noteEquipmentChange() { equipmentChanged_ = true; }
  void refreshEquipment();
  void readWeapon(const Item* weapon);
  void calculateDefence();
  void StatArmorChanged();
  void StatInvisibleGenomChanged();
  void StatHPChanged();
  void takeWeaponPose(bool atOnce);
  void showWeapon(bool shown);
  void showWeaponOnHud();

  bool equipmentChanged_ = false;
  WeaponFigures weaponFigures_;
  int currentWeaponFirstType = -1, currentWeaponSecondType = 0;
  WeaponSubtype currentWeaponSubtype = WeaponSubtype::None;
  Vector3 weaponTurn_;
  bool weaponIsShown_ = true;
  float unarmedDamageMultiplayer = 1, meleeDamageMultiplayer = 1;
  Defence defence_;
  int currHP = 0;  // as it was last shown

  // Wounds, death and capture.
  void showWound(DamageType type, bool flinches);
  void dropEverything();  // ends whatever he does or has set out for
  void collapse();
  Routine tellOfDeath();
  void takeDeathBack(GameManager& game);
  void comeBackToLife();
  void knockOut();
  Routine carryOff(SceneName destination);

  bool takesDamage_ = false;
  RoutineHandle dying_;
  std::string locationToDeath;
  LocationName locationForDie{};
  Transport currentTransport = Transport::None;
  std::string currentTransportName;
  SceneName captureTransferToScene{};
};
