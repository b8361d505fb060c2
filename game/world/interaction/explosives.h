#pragma once

#include "game/world/interaction/quest_objects.h"
#include "quest_runtime/messages.h"

class Particles;

// Something that the survivor sets alight or blows up. A mark on the ground shows where it will hit while the fuse
// burns, which nothing stops; then it goes off, and a little later the quests hear of it.
class FusedObject : public InteractionObject {
 public:
  FusedObject();

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool IgnoreAuto() const override { return true; }
  bool isLit() const { return isLit_; }

  void onStart() override;

  Ref<Particles> exlodeParticle;
  Ref<Object> marker;           // invites to use it
  Ref<Object> markerAOE;        // while the fuse burns
  Ref<Object> explodeCollider;  // the area that hurts
  std::vector<Ref<Object>> ObjectsNormal;
  std::vector<Ref<Object>> ObjectsExploded;

  FIELDS(exlodeParticle, marker, markerAOE, explodeCollider, ObjectsNormal, ObjectsExploded)

 protected:
  virtual void fuseLit() {}
  virtual void wentOff() = 0;
  void reportLater(std::string message, float delay);

 private:
  Routine burn();

  bool isLit_ = false;
};

// A pickup truck. It is whole as long as a quest keeps its key among the stored values, and a wreck ever after.
class CarExplodeObject : public FusedObject {
 public:
  void onStart() override;

  std::string ppKey = "E_UM_LRM_PickupNotExploded";

  FIELDS(ppKey)

 protected:
  void wentOff() override;
  virtual std::string report() const;
};

// A roadblock that is blown up like a car.
class RoadblockExplodeObject : public CarExplodeObject {
 public:
  RoadblockExplodeObject() { ppKey = "RoadBlockNotExploded"; }

  void onStart() override;

  Ref<Object> exclamation;

  FIELDS(exclamation)

 protected:
  void fuseLit() override;
  std::string report() const override { return "RoadBlockExploded"; }
};

// The rock that shuts the karst cave.
class KarstCaveExplodeObject : public FusedObject {
 protected:
  void wentOff() override;
};

// A body that is set on fire; the quests hear of it when the smoke has cleared.
class BurnBodyObject : public FusedObject {
 protected:
  void wentOff() override;
};

// The body of a friend who has turned. While he walks, it waits for the news of his end.
class BurnEnemyObject : public FusedObject, public QuestRuntime::MessageListener {
 public:
  MEMBER_ENUM(FriendState, alive, dead)
  static constexpr const char* MESSAGE_FRIENDS_KILLED = "FriendGrave_FriendsKilled";

  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  FriendState friendState = FriendState::alive;
  Ref<Object> mark;
  Ref<Object> gasTrigger;
  std::string message;  // the quests hear it with "_Burnt" behind

  FIELDS(friendState, mark, gasTrigger, message)

 protected:
  void fuseLit() override;
  void wentOff() override;
};

// A car that takes some work to rig. Its quest remembers whether it has gone up.
class CarExplodeInteractionObject : public QuestInteractionObject {
 public:
  void FinishInteraction() override;
  void SetCarExplodedView() { showWreck(true); }
  void SetCarNormalView() { showWreck(false); }

  void onStart() override;

  float explodeDelay = 1.5f;
  std::string carExplodeNode = "CarExploded";
  Ref<Particles> exlodeParticle;
  Ref<Object> markerAOE;
  Ref<Object> explodeCollider;
  std::vector<Ref<Object>> ObjectsNormal;
  std::vector<Ref<Object>> ObjectsExploded;

  FIELDS(explodeDelay, carExplodeNode, exlodeParticle, markerAOE, explodeCollider, ObjectsNormal, ObjectsExploded)
  OPERATIONS(SetCarExplodedView, SetCarNormalView)

 private:
  Routine ExplodeCar();
  void showWreck(bool isWreck);
};

// A car with a charge in it. The location remembers that it is gone.
class CarBlastObject : public ResourceInteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void SetCanInteract(bool state);

  Event<> PickedUp;  // the fuse is lit

  std::vector<Ref<Object>> ObjectsDestroy;
  std::vector<Ref<Object>> ObjectsBroken;
  Ref<Object> markerAOE;
  Ref<Object> effectAOE;
  int damageAOE = 30;
  float damageAOEDistance = 5;

  FIELDS(ObjectsDestroy, ObjectsBroken, markerAOE, effectAOE, damageAOE, damageAOEDistance)
  OPERATIONS(SetCanInteract)

 private:
  Routine blast();
};

// Somebody at whom a flask can be thrown. It leaves a poisonous cloud.
class ThrowInteractionObject : public InteractionObject {
 public:
  ThrowInteractionObject() { interactionType = InteractionType::Throw; }

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  Ref<Object> ToxicCloudGO;

  FIELDS(ToxicCloudGO)
};
