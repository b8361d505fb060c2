/*
 * Takes the props and furniture of a raided house from whole to broken. A stroke comes in through
 * ApplyInteraction, which lowers HitCount; the last one runs smash, and that ends in giveWay,
 * where a subclass settles what breaking means. For a bench it means SetIsBroken and then Save.
 * SetIsBroken is also the silent way to the same state, used when a record is read or a bench
 * starts out broken. A bench keeps its loot in a box beside it, and writes the box's items into
 * its own record.
 */
#include "game/events/houses/raid_objects.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/building/building_item_controller.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/saved_record.h"
#include "game/events/houses/noise_controller.h"
#include "game/locations/loot_generator_settings.h"
#include "game/ui/hud/interaction_progress_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scene_effects.h"
#include "game/world/scripts/raid_wear.h"

REGISTER(RaidEmptyObject)
REGISTER(RaidRoofObject)
REGISTER(BreakableRaidObject)
REGISTER(RaidBenchObject)

namespace {

constexpr float kReachToGround = 2;
constexpr float kBarHeight = 1.6f;

}  // namespace

// It can't be chosen, so it stays off the location's list.
void RaidEmptyObject::onStart() {
  joinLocation();
}

void BreakableRaidObject::onCreate() {
  routeSoundsToEffects(object());
  if (!instrumentsSettings) return;
  // The shared settings replace the object's own list. Instruments gets the same tools in whole
  // numbers, cut toward zero, so a wear of 0.5 becomes 0 there; wearOf therefore reads the
  // fractions from InstrumentsFloat.
  InstrumentsFloat = instrumentsSettings->Instruments;
  Instruments.clear();
  for (const auto& [tool, damage, wear] : InstrumentsFloat) {
    Instruments.push_back({tool, towardZero(damage), towardZero(wear)});
  }
}

void BreakableRaidObject::onStart() {
  SavedInteractionObject::onStart();
  if (!_isBroken) snapStandsToGround();
  showAsItIs();
}

void BreakableRaidObject::showAsItIs() {
  auto* model = object().findBelow<BuildingItemController>();
  if (model) _isBroken ? model->ShowDestroyedModel() : model->ShowBuildingModel();
}

void BreakableRaidObject::snapStandsToGround() {
  for (const InteractionPoint& point : InteractionPosition) {
    Object* stand = point.InteractionPosition;
    // A point without an object, or with no walkable ground within reach, stays where it was
    // placed.
    const auto ground = stand ? navigation().nearest(stand->position(), kReachToGround) : std::nullopt;
    if (ground) stand->setPosition(standOn(*ground));
  }
}

void BreakableRaidObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  // Cleared before the check, so a stroke at something already broken costs the tool nothing.
  instrumentDurabilityLoss = 0;
  if (_isBroken) return;
  instrumentDurabilityLoss = wearOf(instrument);
  scatter(ParticleObject, object(), static_cast<float>(ParticleDuration));
  playEffectAt(SoundHit, GetPosition());
  --HitCount;
  ++strokes_;
  tellOfHit();
  if (HitCount < 1) {
    InteractionProgressUI::hide();
    return smash();
  }
  // The sum of both counts stays what HitCount was at the start. With 5, the first stroke gives 1
  // / 5 = 0.2 and the fourth 4 / 5 = 0.8; the fifth brings HitCount to 0 and never gets here, as
  // the bar is hidden instead.
  const float done = static_cast<float>(strokes_) / static_cast<float>(strokes_ + HitCount);
  InteractionProgressUI::showStroke(GetPosition() + kUp * kBarHeight, done);
}

int BreakableRaidObject::wearOf(RequiredInstrument instrument) const {
  const auto tool = std::ranges::find(InstrumentsFloat, instrument, &InstrumentDataFloat::Instrument);
  // A tool that is not on the list still counts as a stroke, but wears by nothing.
  if (tool == InstrumentsFloat.end()) return 0;
  return AxeDamageDistributorBehaviour::Instance().SaveDamageAndReturnInt(instrument, tool->InstrumentDurabilityLoss);
}

void BreakableRaidObject::smash() {
  if (auto* meter = ::Noise::NoiseController::Instance.get()) meter->IncreasedNoiseLevel(Noise);
  playEffectAt(SoundDestruct, GetPosition());
  if (auto* model = object().findBelow<BuildingItemController>()) model->PlayDesoroyingAnim();
  giveWay();
}

void BreakableRaidObject::SetIsBroken(bool broken) {
  _isBroken = broken;
  // Passing false changes the flag alone: canInteract and the obstacle keep their state.
  if (!broken) return;
  canInteract = false;
  if (auto* obstacle = object().find<NavigationObstacle>()) obstacle->setEnabled(false);
}

void RaidBenchObject::onCreate() {
  BreakableRaidObject::onCreate();
  // Ties the box to the bench, whose record holds the items.
  if (_lootBoxTrigger) _lootBoxTrigger->saveableObject = this;
}

void RaidBenchObject::onStart() {
  // Has to come before the base's onStart, which looks at the flag to choose the model and to
  // decide whether the stands are moved.
  if (brokenAtStart) SetIsBroken(true);
  BreakableRaidObject::onStart();
}

void RaidBenchObject::GenerateLoot(RaidFactions faction) {
  if (!_lootBoxTrigger || !GameManager::Instance) return;
  // The loop doesn't stop at a match: two entries for the same faction both add their loot. Within
  // one entry the first table for the player's tier counts, and a tier without a table adds
  // nothing.
  for (const auto& [owners, tables] : LootSettingses) {
    const TierLoot* table = owners == faction ? tableOf(tables, GameManager::Instance->Tier()) : nullptr;
    if (table) ExternalLootGenerator::GenerateLoot(table->GeneratorSettings, *_lootBoxTrigger);
  }
}

const TierLoot* RaidBenchObject::tableOf(const std::vector<TierLoot>& tables, Tier tier) const {
  const auto table = std::ranges::find(tables, tier, &TierLoot::PlayerTier);
  return table == tables.end() ? nullptr : &*table;
}

void RaidBenchObject::giveWay() {
  // The flag goes first, because write takes isBroken from it.
  SetIsBroken(true);
  Save();
}

void RaidBenchObject::SetIsBroken(bool broken) {
  BreakableRaidObject::SetIsBroken(broken);
  if (broken && _lootInteractionObject) _lootInteractionObject->canInteract = true;
}

void RaidBenchObject::write(RaidBenchObject_DataSO& record) const {
  record.isBroken = IsBroken();
  if (_lootBoxTrigger) record.itemsList = ExtendsBoxTrigger::CreateSaveItemsFrom(*_lootBoxTrigger);
  record.isChecked = _lootInteractionObject && _lootInteractionObject->IsCheked;
}

void RaidBenchObject::read(const RaidBenchObject_DataSO& record) {
  if (record.isChecked && _lootInteractionObject) _lootInteractionObject->markAsSearched();
  // Goes through the virtual call and not just the flag, so that a bench smashed earlier has its
  // container open and its obstacle off again.
  SetIsBroken(record.isBroken);
  if (_lootBoxTrigger) ExtendsBoxTrigger::FillItems(*_lootBoxTrigger, record.itemsList);
}
