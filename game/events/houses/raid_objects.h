#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/per_run.h"
#include "game/core/names/raid_factions.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tier.h"
#include "game/locations/raid_destroy_instruments.h"
#include "game/world/interaction/saved_interaction_object.h"

class ContainerObject;
class LootGeneratorSettings;
class Sound;
struct RaidBenchObject_DataSO;
struct RaidBuildingObject_DataSO;
struct RaidBuildingRoofObject_DataSO;

// A prop in the house of others. Nothing harms it, and the location remembers where it stands.
class RaidEmptyObject : public Saved<RaidBuildingObject_DataSO, SavedInteractionObject> {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) override { instrumentDurabilityLoss = 0; }

  void onStart() override;

  Ref<RaidDestroyInstruments> instrumentsSettings;

  FIELDS(instrumentsSettings)

 protected:
  void write(RaidBuildingObject_DataSO&) const override {}
  void read(const RaidBuildingObject_DataSO&) override {}
};

// A piece of a roof that is saved in the same way.
class RaidRoofObject : public Saved<RaidBuildingRoofObject_DataSO, RaidEmptyObject> {
 protected:
  void write(RaidBuildingRoofObject_DataSO&) const override {}
  void read(const RaidBuildingRoofObject_DataSO&) override {}
};

// What can be smashed in the house of others. That takes the same number of strokes with any tool, and is heard.
// While it is whole, it is in everybody's way.
class BreakableRaidObject : public RaidEmptyObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool IsBroken() const { return _isBroken; }
  virtual void SetIsBroken(bool broken);  // silently, and it is not saved by that

  void onCreate() override;
  void onStart() override;
  int startOrder() const override { return 1; }  // after a box that fills itself

  std::string UniqueName;  // in its house
  std::vector<InstrumentDataFloat> InstrumentsFloat;
  int HitCount = 5;  // what is left of it; whole again at the next visit
  int Noise = 0;
  int ParticleDuration = 1;
  Ref<Object> ParticleObject;
  Ref<Sound> SoundDestruct;
  Ref<Sound> SoundHit;

  FIELDS(InstrumentsFloat, HitCount, Noise, ParticleDuration, ParticleObject, SoundDestruct, SoundHit)

 protected:
  virtual void tellOfHit() = 0;
  virtual void giveWay() = 0;  // to the last stroke
  // Where he stands to strike it, given the ground that is nearest to that point.
  virtual Vector3 standOn(Vector3 ground) const { return ground; }
  void showAsItIs();

 private:
  int wearOf(RequiredInstrument instrument) const;
  void smash();
  void snapStandsToGround();

  bool _isBroken = false;
  int strokes_ = 0;  // on this visit; a bar shows how far they have come
};

struct TierLoot {
  Tier PlayerTier = Tier::None;
  Ref<LootGeneratorSettings> GeneratorSettings;

  FIELDS(PlayerTier, GeneratorSettings)
};

// What the raiders of one faction keep in their furniture.
struct LootSettings {
  RaidFactions Faction = RaidFactions::None;
  std::vector<TierLoot> LootSettingses;

  FIELDS(Faction, LootSettingses)
};

// Furniture that is locked. What was in it can be searched once it is smashed, and is saved with it.
class RaidBenchObject : public Saved<RaidBenchObject_DataSO, BreakableRaidObject> {
 public:
  static inline PerRun<Event<>> OnHit;

  RaidBenchObject() { interactionType = InteractionType::WreckingInterior; }

  virtual void GenerateLoot(RaidFactions faction);  // whoever sets it up calls it, before its first frame
  void SetIsBroken(bool broken) override;

  void onCreate() override;
  void onStart() override;

  std::vector<LootSettings> LootSettingses;
  Ref<ContainerObject> _lootInteractionObject;
  Ref<BoxTrigger> _lootBoxTrigger;
  bool brokenAtStart = false;

  FIELDS(LootSettingses, _lootInteractionObject, _lootBoxTrigger, brokenAtStart)

 protected:
  void write(RaidBenchObject_DataSO& record) const override;
  void read(const RaidBenchObject_DataSO& record) override;
  void tellOfHit() override { OnHit(); }
  void giveWay() override;
  virtual const TierLoot* tableOf(const std::vector<TierLoot>& tables, Tier tier) const;
};
