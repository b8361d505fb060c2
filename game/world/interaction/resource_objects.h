#pragma once

#include "game/core/names/short_names.h"
#include "game/world/interaction/saved_interaction_object.h"

class Sound;
struct Resource_LocationDataSO;

// Something that the survivor gathers or uses up. What is used up stays gone until its location is made anew.
class ResourceInteractionObject : public Saved<Resource_LocationDataSO, SavedInteractionObject> {
 public:
  using Item = InventoryItemBase;

  void SendMessage_GetResources(const Item& item, uint32_t count);

 protected:
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;

  bool hasRoomFor(const Item* item);
  int metresOfHarvest() const;  // by which that stands aside
  // Gives as many as the bag takes, and with the luck of that perk one more. Player and quests hear how many it were.
  void yield(Item* item, uint32_t count, std::string_view perk = {});
  void useUp();
};

// What takes several strokes of a tool, and then gives something. It shudders under each, and its cracks show one after
// the other.
class StruckResource : public ResourceInteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool CheckInventory() override { return hasRoomFor(LootItem); }
  int metresAside() const override { return metresOfHarvest(); }

  int HitCount = 5;  // what is left of it; whole again at the next visit
  int Exp = 10;      // for each stroke
  Ref<Item> LootItem;
  uint32_t LootCount = 1;
  Ref<Object> ParticleObject;
  int ParticleDuration = 1;
  Ref<Sound> SoundHit;
  Ref<Sound> SoundDestruct;
  std::vector<Ref<Object>> Cracks;

  FIELDS(HitCount, Exp, LootItem, LootCount, ParticleObject, ParticleDuration, SoundHit, SoundDestruct, Cracks)

 protected:
  virtual void giveWay() = 0;

 private:
  void showDamage(int damage);

  int damageTaken_ = 0;
};

// A tree. It falls away from the survivor, and its stump stays.
class FellingObject : public StruckResource {
 public:
  FellingObject() { interactionType = InteractionType::Felling; }

  Ref<Object> ObjectDestroy;    // what falls
  float TimeObjectDestroy = 3;  // until that is gone

  FIELDS(ObjectDestroy, TimeObjectDestroy)

 protected:
  void giveWay() override;
};

// A rock or a vein of ore.
class MiningObject : public StruckResource {
 public:
  MiningObject() { interactionType = InteractionType::Mining; }

  Ref<Object> ObjectReplace;  // the rubble that takes its place

  FIELDS(ObjectReplace)

 protected:
  void giveWay() override;
};

// Picked by hand; it stays, without its berries.
class BushObject : public ResourceInteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool CheckInventory() override { return hasRoomFor(pickupItem); }
  int metresAside() const override { return metresOfHarvest(); }
  void PickupItem();

  Event<> PickedUp;

  int Exp = 10;
  Ref<Item> pickupItem;
  uint32_t itemCount = 3;
  Ref<Object> BerryObject;
  Ref<Sound> SoundPick;

  FIELDS(Exp, pickupItem, itemCount, BerryObject, SoundPick)

 protected:
  virtual std::string_view perk() const { return {}; }
};

// The same for fruit, of which a practised hand finds more.
class FruitObject : public BushObject {
 protected:
  std::string_view perk() const override { return "zaderadePerk_AdvancedFruitGather"; }
};

// Used once, and remembered as used: a lever, a valve.
class UseInteractionObject : public ResourceInteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void DoInteraction();

  float timeInteracting = 0;  // until something comes of it

  FIELDS(timeInteracting)
  OPERATIONS(DoInteraction)
};
