#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/interaction/interaction_type_icons.h"

class ResourceController;
class WorldSprite;

// What the survivor works a thing with.
ENUM(RequiredInstrument, None, StoneAxe, IronAxe, StoneVizudoz, IronVizudoz, CircularSaw, FlameCutter, FireAxe,
     FireVizudoz, PlumberTongs, DevilsBrew, CopperAxe, CopperVizudoz, LegendarySteelAxe, LegendarySteelVizudoz,
     LegendaryTitanAxe, LegendaryTitanVizudoz, SteelAxe, SteelVizudoz, TitanAxe, TitanVizudoz, EMPGrenade)

// How he goes about it.
ENUM(InteractionType, PickUp, Mining, Felling, Interacting, Chest, None, WreckingWalls, InteractingELock,
     WreckingInterior, Throw, Sit, Sunbathing)

// Where he stands to use a thing, and what he faces there.
struct InteractionPoint {
  Ref<Object> InteractionPosition;
  Ref<Object> LookAtPoint;

  FIELDS(InteractionPosition, LookAtPoint)
};

// Everything in a location that the survivor can use: a chest, a tree, a door, somebody to talk to. It stands in the
// location's list while it is switched on; he picks the nearest one from there, walks up to it and applies it.
class InteractionObject : public Component {
 public:
  // One tool that works here: what a stroke takes from the thing, and from the tool.
  struct InstrumentData {
    RequiredInstrument Instrument = RequiredInstrument::None;
    int InstrumentDamage = 1;
    int InstrumentDurabilityLoss = 1;

    FIELDS(Instrument, InstrumentDamage, InstrumentDurabilityLoss)
  };

  // He uses it, and hears how much that has worn his instrument.
  virtual void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) = 0;
  void ApplyInteraction();  // with bare hands
  virtual void BrakeInteraction() {}
  virtual void Repaired() {}  // he has paid for it in the repair window
  // Whether his bag can take what it gives. The answer is kept until he looks at the next thing.
  virtual bool CheckInventory() { return true; }
  static void ResetInventoryCheck();

  void Register();
  void UnRegister();
  void DoActionsOnApplyInteraction();

  // In the order of preference; only `None` where hands will do.
  std::vector<RequiredInstrument> GetRequiredInstruments() const;
  bool needsInstrument() const;
  virtual std::string GetInteractionIcon() const;
  virtual bool IgnoreAuto() const { return ignoreAuto; }
  // The use button means the nearest thing, and takes this one to be so much farther off than it is; below 0, nearer.
  virtual int metresAside() const { return 0; }
  virtual void SetSelected(bool selected);
  Object& GetObjectPoint() const { return ObjectPoint ? *ObjectPoint : object(); }
  Vector3 GetPosition() const { return object().position(); }
  ResourceController* GetResourceController() const;

  void onStart() override { Register(); }
  void onEnable() override;
  void onDisable() override { UnRegister(); }

  InteractionType interactionType = InteractionType::PickUp;
  InteractionTypeIcons InteractionTypeIcon = InteractionTypeIcons::Hand_PickUp;
  std::vector<InstrumentData> Instruments;
  float InteractionTime = 0;  // of a search or a piece of work; 0 is at once

  // He stands between these two distances from the object point, or on one of the stand points where there are some.
  Ref<Object> ObjectPoint;
  float MinimumInteractionDistance = 0;
  float MaximumInteractionDistance = 1.5f;
  std::vector<InteractionPoint> InteractionPosition;
  float DistanceToPlayer = 0;  // as he last measured it

  bool canInteract = true;
  bool ignoreAuto = false;
  std::string ObjectName;  // in its messages to the quests
  std::string questName;
  Ref<WorldSprite> SpriteMarker;

  FIELDS(interactionType, InteractionTypeIcon, Instruments, InteractionTime, ObjectPoint, MinimumInteractionDistance,
         MaximumInteractionDistance, InteractionPosition, canInteract, ignoreAuto, ObjectName, questName, SpriteMarker)

 protected:
  static constexpr int kNeverMeant = 1000;         // metres
  static constexpr float kUseRangeMargin = 0.25f;  // a window stays open a little beyond the farthest stand
  static constexpr float kTalkingRange = 1.25f;    // the same for talks, as a factor

  static std::string iconOf(InteractionTypeIcons kind);
  // Opens the window of the trigger on this object, in place of the bag.
  void useTrigger();
  void setUseRange(float metres);
  // What a stroke with that tool does here. One that isn't listed takes one hit point, and does not wear.
  InstrumentData strokeOf(RequiredInstrument instrument) const;
  // For a `CheckInventory` that has to search the bag: asks only when no answer of this thing is kept.
  bool keptInventoryCheck(const std::function<bool()>& check);

 private:
  bool wasRegistered = false;
};

// Can be chosen and used, and nothing comes of it.
class DefaultInteractionObject : public InteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) override { instrumentDurabilityLoss = 0; }
};

// Stands beside an interaction object, and does something more once that was used.
class EventOnApplyInteraction : public Component {
 public:
  virtual void OnApply() = 0;
};

// Stands beside an interaction object, and follows the work on it.
class EventOnDuringInteraction : public Component {
 public:
  virtual void ChangedState(float progress, float passedTime) = 0;  // from 0 to 1
  virtual void Break() {}
};
