/*
 * Runs the furniture and props of a raided house. A prop only saves its place, while a bench takes
 * strokes until it breaks, then makes noise, opens its container for searching and saves itself.
 * Breaking at the start, by strokes and from a saved record all pass through SetIsBroken, so the
 * flag and the two interactions change together.
 */
#include "game/events/raid_objects.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/content/json_records.h"
#include "engine/navigation/navigation.h"
#include "game/building/building_item_controller.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/events/noise_controller.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scene_effects.h"
#include "game/world/scripts/raid_wear.h"

REGISTER(RaidEmptyObject)
REGISTER(RaidBenchObject)

namespace {

constexpr float kReachToGround = 2;

}  // namespace

// It can't be chosen, so it stays off the location's list.
void RaidEmptyObject::onStart() {
  if (iSO) iSO->DoFirstInit(*this);
}

std::optional<std::string> RaidEmptyObject::CreateSaveState() const {
  return toJson(newRecord<RaidBuildingObject_DataSO>());
}

void RaidEmptyObject::restore(const std::string& dataJson) {
  returnTo(fromJson<RaidBuildingObject_DataSO>(dataJson));
}

void RaidBenchObject::onCreate() {
  RaidEmptyObject::onCreate();
  routeSoundsToEffects(object());
  // The loot box is tied to the bench, whose record carries the box's items.
  if (_lootBoxTrigger) _lootBoxTrigger->saveableObject = this;
  // Without settings, InstrumentsFloat keeps what its field was given.
  if (!instrumentsSettings) return;
  InstrumentsFloat = instrumentsSettings->Instruments;
  Instruments.clear();
  for (const auto& [tool, damage, wear] : InstrumentsFloat) {
    // The whole numbers drop the fraction, so 2.7 becomes 2. The exact values stay in
    // InstrumentsFloat, where wearOf reads them.
    Instruments.push_back({tool, towardZero(damage), towardZero(wear)});
  }
}

void RaidBenchObject::onStart() {
  if (brokenAtStart) SetIsBroken(true);
  SavedInteractionObject::onStart();
  if (!_isBroken) snapStandsToGround();
  // Chosen last, so that the model follows whatever state the steps above have left.
  if (auto* model = object().findBelow<BuildingItemController>()) {
    _isBroken ? model->ShowDestroyedModel() : model->ShowBuildingModel();
  }
}

void RaidBenchObject::snapStandsToGround() {
  for (const InteractionPoint& point : InteractionPosition) {
    Object* stand = point.InteractionPosition;
    // A stand with no walkable ground within reach stays where it is.
    const auto ground = stand ? navigation().nearest(stand->position(), kReachToGround) : std::nullopt;
    if (ground) stand->setPosition(*ground);
  }
}

void RaidBenchObject::GenerateLoot(RaidFactions faction) {
  if (!_lootBoxTrigger || !GameManager::Instance) return;
  // The loop doesn't stop at a match: two entries for the same faction both put loot into the box.
  // A faction without a table for the player's tier adds nothing.
  for (const auto& [owners, tables] : LootSettingses) {
    const auto table = std::ranges::find(tables, GameManager::Instance->Tier(), &TierLoot::PlayerTier);
    if (owners != faction || table == tables.end()) continue;
    ExternalLootGenerator::GenerateLoot(table->GeneratorSettings, *_lootBoxTrigger);
  }
}

void RaidBenchObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  // Set before the early return, so a stroke at broken furniture costs the tool nothing.
  instrumentDurabilityLoss = 0;
  if (_isBroken) return;
  instrumentDurabilityLoss = wearOf(instrument);
  scatter(ParticleObject, object(), static_cast<float>(ParticleDuration));
  playEffectAt(SoundHit, GetPosition());
  --HitCount;
  // Raised before smash, so on the last stroke listeners still find IsBroken false.
  OnHit();
  // With the default of 5, the fifth stroke brings HitCount to 0 and breaks it.
  if (HitCount < 1) smash();
}

int RaidBenchObject::wearOf(RequiredInstrument instrument) const {
  const auto tool = std::ranges::find(InstrumentsFloat, instrument, &InstrumentDataFloat::Instrument);
  if (tool == InstrumentsFloat.end()) return 0;
  // The loss goes in with its fraction, and the whole number that comes back is what the tool
  // loses now. A tool that isn't listed loses nothing.
  return AxeDamageDistributorBehaviour::Instance().SaveDamageAndReturnInt(instrument, tool->InstrumentDurabilityLoss);
}

void RaidBenchObject::smash() {
  if (auto* meter = ::Noise::NoiseController::Instance.get()) meter->IncreasedNoiseLevel(Noise);
  playEffectAt(SoundDestruct, GetPosition());
  if (auto* model = object().findBelow<BuildingItemController>()) model->PlayDesoroyingAnim();
  SetIsBroken(true);
  // Must follow SetIsBroken, or the record would still call the bench whole.
  Save();
}

void RaidBenchObject::SetIsBroken(bool broken) {
  // Passing false clears the flag and leaves both canInteract values alone.
  _isBroken = broken;
  if (!broken) return;
  canInteract = false;
  if (_lootInteractionObject) _lootInteractionObject->canInteract = true;
}

std::optional<std::string> RaidBenchObject::CreateSaveState() const {
  auto record = newRecord<RaidBenchObject_DataSO>();
  record.isBroken = _isBroken;
  if (_lootBoxTrigger) record.itemsList = ExtendsBoxTrigger::CreateSaveItemsFrom(*_lootBoxTrigger);
  // Without a container this is false, and without a box the list of items stays as the new record
  // has it.
  record.isChecked = _lootInteractionObject && _lootInteractionObject->IsCheked;
  return toJson(record);
}

void RaidBenchObject::restore(const std::string& dataJson) {
  const auto record = fromJson<RaidBenchObject_DataSO>(dataJson);
  returnTo(record);
  if (record.isChecked && _lootInteractionObject) _lootInteractionObject->markAsSearched();
  // Goes around smash, so coming back to broken furniture makes no noise and plays no effects.
  SetIsBroken(record.isBroken);
  if (_lootBoxTrigger) ExtendsBoxTrigger::FillItems(*_lootBoxTrigger, record.itemsList);
}
