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

// A prop in the house of others. Nothing harms it, and the location remembers where it stands.
class RaidEmptyObject : public SavedInteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) override { instrumentDurabilityLoss = 0; }
  std::optional<std::string> CreateSaveState() const override;

  void onStart() override;

  Ref<RaidDestroyInstruments> instrumentsSettings;

  FIELDS(instrumentsSettings)

 protected:
  void restore(const std::string& dataJson) override;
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

// Furniture that is locked, and has to be smashed. That takes the same number of strokes with any tool, and is heard.
// What was in it can be searched afterwards, and is saved with it.
class RaidBenchObject : public RaidEmptyObject {
 public:
  static inline PerRun<Event<>> OnHit;

  RaidBenchObject() { interactionType = InteractionType::WreckingInterior; }

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  std::optional<std::string> CreateSaveState() const override;
  virtual void GenerateLoot(RaidFactions faction);  // whoever sets it up calls it, before its first frame
  bool IsBroken() const { return _isBroken; }
  void SetIsBroken(bool broken);

  void onCreate() override;
  void onStart() override;
  int startOrder() const override { return 1; }  // after a box that fills itself

  std::string UniqueName;
  std::vector<InstrumentDataFloat> InstrumentsFloat;
  std::vector<LootSettings> LootSettingses;
  Ref<ContainerObject> _lootInteractionObject;
  Ref<BoxTrigger> _lootBoxTrigger;
  int HitCount = 5;  // what is left of it; whole again at the next visit
  int Noise = 0;
  int ParticleDuration = 1;
  Ref<Object> ParticleObject;
  Ref<Sound> SoundDestruct;
  Ref<Sound> SoundHit;
  bool brokenAtStart = false;

  FIELDS(InstrumentsFloat, LootSettingses, _lootInteractionObject, _lootBoxTrigger, HitCount, Noise, ParticleDuration,
         ParticleObject, SoundDestruct, SoundHit, brokenAtStart)

 protected:
  void restore(const std::string& dataJson) override;

 private:
  int wearOf(RequiredInstrument instrument) const;
  void smash();
  void snapStandsToGround();

  bool _isBroken = false;
};
