/*
 * Keeps a chest shut until strokes have worn its seal down. Each stroke lowers HitCount, and the
 * one that brings it below 1 unseals the chest, fills an empty box with loot and saves both chest
 * and seal. The chest's canInteract stays opposite to isSealed. Where the chest has no saving
 * object of its own, the seal's record is what its box is saved through.
 */
#include "game/world/interaction/sealed_container_object.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/log.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/hard_won_boxes.h"
#include "game/world/interaction/container_object.h"
#include "game/world/resource_controller.h"
#include "game/world/scene_effects.h"

REGISTER(SealedContainerObject)

namespace {

BoxTrigger* boxOf(const ContainerObject* chest) {
  return chest ? chest->object().find<BoxTrigger>() : nullptr;
}

}  // namespace

void SealedContainerObject::onCreate() {
  if (!SealedChest) return;
  SealedChest->canInteract = !isSealed;
  if (!savesTheChest()) return;
  // It fills the chest when it breaks, and never again.
  SealedChest->GenerateLoot = false;
  // Changes to the box are now saved through the seal, since the chest has nothing of its own to
  // save with.
  if (BoxTrigger* box = boxOf(SealedChest)) box->saveableObject = this;
}

// A chest without a record of its own lives in that of its seal.
bool SealedContainerObject::savesTheChest() const {
  return SealedChest && !SealedChest->object().find<LocationSavingObject>();
}

void SealedContainerObject::onStart() {
  SavedInteractionObject::onStart();
  // Unseal() does not run again for a seal that was broken earlier, so its open look is restored
  // here.
  if (!isSealed) lookUnsealed();
}

void SealedContainerObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  const InstrumentData stroke = strokeOf(instrument);
  instrumentDurabilityLoss = stroke.InstrumentDurabilityLoss;
  DoActionsOnApplyInteraction();
  if (isSealed) ApplyHit(stroke.InstrumentDamage);
}

void SealedContainerObject::ApplyHit(int damage) {
  addExperience(Exp);
  scatter(ParticleHit, object(), static_cast<float>(ParticleDuration));
  // With 5 left and a damage of 2, the strokes leave 3, 1 and -1, so the third one breaks the
  // seal.
  HitCount -= damage;
  playEffectAt(HitCount < 1 ? SoundDestruct : SoundHit, GetPosition());
  if (HitCount < 1) Unseal();
}

void SealedContainerObject::Unseal() {
  isSealed = false;
  lookUnsealed();
  if (SealedChest) {
    BoxTrigger* box = boxOf(SealedChest);
    // Loot is made only where the first slot holds nothing, so items that are already in the box
    // are kept.
    if (box && (box->items().empty() || !box->items().front())) {
      SealedChest->generateLoot();
      makeWorthIt(*box);
    }
    SealedChest->Save();
    tellQuests(this, "Unseal:" + SealedChest->object().name());
  }
  // Comes after isSealed was cleared and the box was filled, so the record holds both.
  Save();
}

void SealedContainerObject::lookUnsealed() {
  canInteract = false;
  setShown(DestroySealObject, false);
  if (auto* ring = GetResourceController()) ring->SetOff();
  if (UnsealAnimator) UnsealAnimator->setTrigger("Unsealed");
  if (!SealedChest) return;
  SealedChest->canInteract = true;
  SealedChest->markAsSearched();
}

bool SealedContainerObject::isUsedUp() const {
  const BoxTrigger* box = boxOf(SealedChest);
  // A seal with no box to guard counts as used up. Otherwise the box must be loot, unsealed and
  // empty; an empty box behind an unbroken seal still waits for its loot.
  return !box || (box->isLoot && !isSealed && box->isEmpty());
}

void SealedContainerObject::write(SealedContainer_DataSO& record) const {
  record.isSealed = isSealed;
  record.itemsList = ExtendsBoxTrigger::CreateSaveItemsFrom(*boxOf(SealedChest));
}

void SealedContainerObject::read(const SealedContainer_DataSO& record) {
  isSealed = record.isSealed;
  BoxTrigger* box = boxOf(SealedChest);
  if (!box) return logError("Wrong sealed container settings, check ISO");
  // Once the seal is broken, a chest with a record of its own knows better what is left in it.
  if (isSealed || savesTheChest()) ExtendsBoxTrigger::FillItems(*box, record.itemsList);
}
