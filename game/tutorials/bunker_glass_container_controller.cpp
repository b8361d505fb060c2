/*
 * Runs a glass container that breaks under blows and then gives up its herb. Damage lowers Health
 * until Die swaps the solid model for the breaking one, and after a delay for the broken one. The
 * herb grows at the start and stays closed off until letHerbBePicked. What was saved must be back
 * in the fields before onStart, since both the model and the herb are chosen from them.
 */
#include "game/tutorials/bunker_glass_container_controller.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "game/characters/base_movement_controller.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/location_manager.h"
#include "game/world/interaction/resource_objects.h"
#include "game/world/resource_controller.h"
#include "game/world/scripts/glass_conainer_saver.h"

REGISTER(BunkerGlassContainerController)

namespace {

constexpr Vector3 kPlaceOfHerb{0, 1.14f, 0};
// Serves twice: as the scale of the herb, and as the radius within which clearLeftHerbs looks for
// old ones.
constexpr float kSizeOfHerb = 0.4f;
constexpr double kSecondsOfBreaking = 1.5;
constexpr const char* kNeverUsedUp = "krovolist";

}  // namespace

std::string BunkerGlassContainerController::Name() const {
  return localisation().textOr(termOfNpc(LocalizationNameKey), LocalizationNameKey);
}

void BunkerGlassContainerController::onStart() {
  BaseCharacterController::onStart();
  start(StationaryCalculateDistanceToPlayer());
  setShown(isBroken ? BrokenState.get() : SolidState.get(), true);
  // Die ran on an earlier visit, so its lasting effects are repeated here without animation or
  // sound.
  if (isBroken) {
    UnRegister();
    if (ResourceController* marker = GetResourceController()) marker->SetOff();
  }
  start(clearLeftHerbs());
  if (!isEmptyContainer) grow();
  if (BreakingState) animator = BreakingState;
  keepState();  // of its herb
}

// Earlier versions had the place remember one more herb here after each visit, which nobody can pick.
Routine BunkerGlassContainerController::clearLeftHerbs() {
  co_await LocationManager::initialisation();
  const Vector3 spot = object().position() + kPlaceOfHerb;
  for (LocationSavingObject* left : findEvery<LocationSavingObject>()) {
    // Both must hold: a bush 0.3 away from the spot goes, one 0.5 away stays, and so does anything
    // near that is no bush.
    if (distance(left->object().position(), spot) > kSizeOfHerb || !left->object().find<BushObject>()) continue;
    left->RemoveSavedState();
    destroy(&left->object());
  }
}

// Neighbours take the herbs in turn; one that was here before has its own.
Object* BunkerGlassContainerController::chooseHerb() {
  if (herbTemplates.empty()) return nullptr;
  if (herbNameChosenPrefab.empty()) {
    const int turn = count;
    count = (turn + 1) % static_cast<int>(std::ssize(herbTemplates));
    Object* next = herbTemplates[static_cast<std::size_t>(turn)].get();
    if (next) herbNameChosenPrefab = next->name();
    return next;
  }
  // A remembered name that no template bears any longer gives null, and grow then leaves the
  // container without a herb.
  const auto known = std::ranges::find_if(
      herbTemplates, [&](const auto& herb) { return herb && herb->name() == herbNameChosenPrefab; });
  return known == herbTemplates.end() ? nullptr : known->get();
}

void BunkerGlassContainerController::grow() {
  Object* chosen = chooseHerb();
  if (!chosen) return;
  herb_ = &instantiate(*chosen, &object());
  // Gone at once, because clearLeftHerbs may resume later and removes bushes at this very spot
  // that have such a record.
  if (auto* ownRecord = herb_->find<LocationSavingObject>()) destroyNow(ownRecord);  // it belongs to the container
  herb_->setLocalPosition(kPlaceOfHerb);
  herb_->setLocalScale(kOne * kSizeOfHerb);
  herb_->setTag(herbTag = Tags::kUntagged);
  herbRC_ = herb_->find<ResourceController>();
  if (auto* plant = herb_->find<InteractionObject>()) plant->canInteract = false;
  // Has to come after the lines above, which have just closed the herb off and found its
  // ResourceController.
  if (isBroken) letHerbBePicked();
  // Such a herb gets no PickedUp handler, so isEmptyContainer stays false and it grows again at
  // the next start.
  if (herb_->name().find(kNeverUsedUp) != std::string::npos) return;
  auto* plant = herb_->find<BushObject>();
  if (!plant) return;
  plant->PickedUp.add(this, [this] {
    isEmptyContainer = true;
    herbTag = Tags::kUntagged;
    keepState();
  });
}

void BunkerGlassContainerController::keepState() {
  if (auto* saver = object().find<GlassConainerSaver>()) saver->Save();
}

void BunkerGlassContainerController::letHerbBePicked() {
  herbTag = Tags::kResource;
  if (!herb_) return;
  herb_->setTag(herbTag);
  if (auto* plant = herb_->find<InteractionObject>()) plant->canInteract = true;
  if (herbRC_) herbRC_->Marked(true);
}

// Blows on a broken container still lower Health, but isBroken keeps Die from running twice. The
// whole damage is returned, even beyond what was left: with 10 left, a blow of 25 leaves −15 and
// returns 25.
int BunkerGlassContainerController::TakeDamage(int damage, DamageType, bool, bool, float) {
  Health -= damage;
  showDamage(damage);
  if (Health < 1 && !isBroken) Die();
  return damage;
}

void BunkerGlassContainerController::Die() {
  isBroken = true;
  UnRegister();
  setShown(SolidState.get(), false);
  setShown(BreakingState.get(), true);
  if (animator) animator->setTrigger("Dead");
  callLater(
      [this] {
        setShown(BreakingState.get(), false);
        setShown(BrokenState.get(), true);
      },
      kSecondsOfBreaking);
  if (ResourceController* marker = GetResourceController()) marker->SetOff();
  callLater(
      [this] {
        if (auto* sound = object().findBelow<SoundSource>()) sound->play();
      },
      soundDelay);
  if (auto* body = MovementController()) body->State = BaseMovementController::CharacterState::Dead;
  letHerbBePicked();
  // Saved before the timers have run out, so whoever leaves while the pieces still fall finds the
  // container broken when he returns.
  keepState();
}
