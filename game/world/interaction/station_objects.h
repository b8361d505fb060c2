#pragma once

#include "engine/core/per_run.h"
#include "game/core/interaction/interaction_object.h"

// A thing whose use opens a window of its own: a bench, a counter, somebody who trades. What the window is, a trigger
// on the same object knows.
class StationObject : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  // What the survivor has built stops working when it is nearly worn out.
  bool CheckDurability() const;

  void onCreate() override;

 protected:
  enum class Kind {
    Bench,    // with a wrench; it wears out
    Machine,  // the same, but it lasts
    Person,
  };
  explicit StationObject(Kind kind);
  virtual void use() = 0;

 private:
  Kind kind_;
};

// A bench with things in it, a box of the survivor's own, a mechanism, a vehicle.
class CraftObject : public StationObject {
 public:
  CraftObject() : StationObject(Kind::Bench) {}

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onCreate() override;

  bool CanUseAfterRepair = true;

  FIELDS(CanUseAfterRepair)

 protected:
  void use() override;
};

// A desk at which things are made from blueprints.
class CraftTableObject : public StationObject {
 public:
  CraftTableObject() : StationObject(Kind::Bench) {}

 protected:
  void use() override;
};

// The table at which parts are put on weapons.
class ModificationTableInteractionObject : public StationObject {
 public:
  ModificationTableInteractionObject() : StationObject(Kind::Bench) {}

 protected:
  void use() override;
};

// Whoever looks over armour and weapons for close combat.
class UpgradeObject : public StationObject {
 public:
  UpgradeObject() : StationObject(Kind::Person) {}

  void onCreate() override;

 protected:
  void use() override;
};

// A trader, who shows his wares when he is spoken to.
class TraderObject : public StationObject {
 public:
  TraderObject() : StationObject(Kind::Person) {}

 protected:
  void use() override;
};

// A slot machine.
class SlotMachineInteractionObject : public StationObject {
 public:
  SlotMachineInteractionObject() : StationObject(Kind::Machine) {}

 protected:
  void use() override;
};

// The laboratory bench of the assistant. It asks for the parts of its repair, and only the quest hears of it.
class QuestObjectAssistantRecklessExperiments3 : public StationObject {
 public:
  static inline PerRun<Ref<QuestObjectAssistantRecklessExperiments3>> Instance;

  QuestObjectAssistantRecklessExperiments3() : StationObject(Kind::Person) {}
  void ChekQuestTask() { use(); }

  void onCreate() override;

  OPERATIONS(ChekQuestTask)

 protected:
  void use() override;
};

// A seat in which radiation wears off. It is applied when the survivor sits down, and again when he gets up.
class SitObject : public InteractionObject {
 public:
  SitObject() { interactionType = InteractionType::Sit; }

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onDisable() override;

  float RadiationRecoveryPerSecond = -1;

  FIELDS(RadiationRecoveryPerSecond)

 private:
  void setRecovering(bool recovering);

  bool radiationRecoveryStarted = false;
};
