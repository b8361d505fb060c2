#pragma once

#include "game/locations/i_saveable.h"
#include "game/world/interaction/timed_work.h"
#include "game/world/interaction_object.h"

class LocationSavingObject;
namespace Framework::Inventory {
class BoxTrigger;
}

// A chest, a locker, a bag: the survivor searches it once, and from then on it opens at a touch. What lies in it is
// the business of the box on the same object; this tells the quests of it, and saves it with the location.
class ContainerObject : public InteractionObject, public ISaveable {
 public:
  ContainerObject() { interactionType = InteractionType::Chest; }

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;

  bool IsCheked = false;     // searched before
  bool GenerateLoot = true;  // one that the scene has placed fills itself when the location is new
  bool ItsQuestLoot = false;
  Ref<Object> QuestHighlight;
  Ref<LocationSavingObject> iSO;
  Ref<Framework::Inventory::BoxTrigger> boxTrigger;

  FIELDS(IsCheked, GenerateLoot, ItsQuestLoot, QuestHighlight)
};

// What a creature carries. It lies below the creature, and can be searched once that is dead.
class MonsterLootObject : public ContainerObject {
 public:
  void EnableLoot();
};
