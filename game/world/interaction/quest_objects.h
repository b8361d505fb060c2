#pragma once

#include "game/core/names/short_names.h"
#include "game/world/interaction/resource_objects.h"
#include "game/world/interaction/timed_work.h"

class FootStepMark;
class Light;
class SoundSource;

// Something that the survivor works on once, for a quest: the quests hear when he begins and when he is done.
class QuestInteractionObject : public InteractionObject {
 public:
  QuestInteractionObject();

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void BrakeInteraction() override { work_.breakOff(); }
  bool IgnoreAuto() const override { return true; }
  virtual void StartInteraction();
  virtual void FinishInteraction();

  void onDisable() override;

  Ref<InventoryItemBase> requiredInstrument;  // he has to carry one

  FIELDS(requiredInstrument)

 protected:
  void report(std::string_view message);
  void useUpInstrument();

 private:
  TimedWork work_{*this};
};

// A cage that opens to some work, and stays open like any door. Its clip says when the door is open.
class CageIneractionObject : public QuestInteractionObject, public Saved<Resource_LocationDataSO> {
 public:
  void FinishInteraction() override;
  void DoorHasBeenOpened();

  void onStart() override;

  Ref<Object> doorObstacle;

  FIELDS(doorObstacle)
  OPERATIONS(DoorHasBeenOpened)

 protected:
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;
  void swingOpen();
  virtual std::string newsOfOpenDoor() const;
};

// The same with a lock that keeps its key. The quests only hear of the open door.
class CageObject : public CageIneractionObject {
 public:
  void StartInteraction() override {}
  void FinishInteraction() override;

  std::string questID;

  FIELDS(questID)

 protected:
  std::string newsOfOpenDoor() const override;
};

// A heap of rubbish that becomes a grave.
class BurialPlaceInteractionObject : public QuestInteractionObject {
 public:
  void StartInteraction() override;
  void BrakeInteraction() override;
  void FinishInteraction() override;

  Ref<Object> dust;
  Ref<Object> garbage;
  Ref<Object> tombstone;
  Ref<Object> exclamaitonNote;

  FIELDS(dust, garbage, tombstone, exclamaitonNote)
};

// Some work, and then the actions beside it.
class SimpleInteractionObject : public ResourceInteractionObject {
 public:
  SimpleInteractionObject() { interactionType = InteractionType::Chest; }

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void BrakeInteraction() override { work_.breakOff(); }
  void DoInteraction();

  void onDisable() override;

  bool singleUse = true;  // and then it is gone
  float DestroyTime = 1;
  Ref<Sound> UseSound;

  FIELDS(singleUse, DestroyTime, UseSound)

 private:
  TimedWork work_{*this, TimedWork::Pace::RealFrames};
};

// Sinks a pit and raises who lies in it, as far as the digging has come.
class ExcavationPitOnDuringInteraction : public EventOnDuringInteraction {
 public:
  void ChangedState(float progress, float passedTime) override;
  void Break() override { ChangedState(0, 0); }

  void onEnable() override;

  Ref<Object> pit;
  Ref<Object> enemy;
  Vector3 moveToPointPit;
  Vector3 moveToPointEnemy;

  FIELDS(pit, enemy, moveToPointPit, moveToPointEnemy)

 private:
  Vector3 startHeightPit;
  Vector3 startHeightEnemy;
};

// Where a trail of footprints begins.
class QuestFootprintStepsObject : public InteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onCreate() override;

  Ref<FootStepMark> footStepMark;

  FIELDS(footStepMark)
};

// A bonfire that is laid and waits to be lit.
class FireObject : public InteractionObject {
 public:
  FireObject();

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool IgnoreAuto() const override { return true; }

  void onStart() override;

  float startLightDelay = 1;
  Ref<Light> fireLight;
  Ref<SoundSource> fireAudio;
  Ref<Object> exclamationNote;
  std::string questID;

  FIELDS(startLightDelay, fireLight, fireAudio, exclamationNote, questID)

 private:
  Routine light();
  void setBurning(bool burning);
};

// Takes what a quest counts: it opens the window in which the rest of it is handed over.
class QuestContainerObject : public InteractionObject {
 public:
  QuestContainerObject() { interactionType = InteractionType::Chest; }

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  std::vector<Ref<InventoryItemBase>> QuestItems;
  std::string QuestName;
  bool HideFon = false;
  std::string ReplaceFon;  // the window's background
  bool ReplaceTitle = false;

  FIELDS(QuestItems, QuestName, HideFon, ReplaceFon, ReplaceTitle)
};
