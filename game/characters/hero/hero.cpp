/*
 * Keeps a single survivor alive across scenes and drives him frame by frame. Creation finds his
 * parts and gives him a body; each frame then brings equipment and pose up to date before it looks
 * for targets and chooses who leads him. IsArriving is shared by arrival and sleep, and while it
 * is set he doesn't fight. Changes of body or place only raise equipmentChanged_, which the next
 * frame acts on.
 */
#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/scenery/light.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/survivor/player_manager.h"

// The survivor himself: how he comes to be, what he does in every frame, his body, his lights and his sleep.

REGISTER(PlayerMainCharacterController)

using State = BaseMovementController::CharacterState;

namespace {

constexpr int kIdleVariants = 5;

}  // namespace

void PlayerMainCharacterController::onCreate() {
  // A second survivor gives way to the first. He leaves before his parts are found, so the later
  // callbacks check Instance before they touch any of them.
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object());
  BaseCharacterController::onCreate();

  movementController = object().find<PlayerMovementController>();
  playerAudioController = object().find<PlayerAudioController>();
  ragdollDie = object().find<RagdollDie>();
  PlayerAudioSource = object().find<SoundSource>();
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(PlayerAudioSource);
  LoadCharacterBody(MainCharacterBodyType::Male);
}

void PlayerMainCharacterController::onStart() {
  if (Instance != this) return;
  // He starts where the place has put him.
  StartPosition = {};
  BaseCharacterController::onStart();
  followStats();
  AutoHintDone = Stored::kAutoHintSeen.get();
  scenes().sceneLoaded.add(this, &PlayerMainCharacterController::OnNewSceneLoaded);
}

void PlayerMainCharacterController::SetStartHealth() {
  // Health comes from the saved game, so his wounds go with him; without a game he starts with his
  // own full figure.
  Health = GameManager::Instance ? towardZero(GameManager::Instance->HP()) : StartHealth;
}

void PlayerMainCharacterController::onFrame() {
  if (Instance != this) return;
  if (equipmentChanged_) refreshEquipment();
  // A prepared attack that is no longer being carried out is dropped here, whatever interrupted
  // it.
  if (attackPrepare && !is(State::Attacking)) Relax();
  const AnimationState* pose = animator->state();
  animator->setFlag("Carrying", weaponIsShown_ && (is(State::Moving) || (pose && pose->tag == "Idle")));
  // Equipment and pose are dealt with above this line, so they stay right even when he is dead,
  // asleep or on his way in.
  if (isDead() || IsArriving) return;

  // Targets are looked for first, so that whichever branch follows works with those of this frame.
  FindClosestTargets();
  if (AutoFlag) {
    playByHimself();
  } else if (IsMovingToAttack) {
    keepAfterEnemy();
  } else {
    goOnToNextEnemy();
  }
}

void PlayerMainCharacterController::onLateFrame() {
  if (Instance != this) return;
  // While he has a seat, he is put back on it in every late frame and so rides along with the
  // vehicle. This must come before the copy below, or the inventory's player would be left at his
  // place from before.
  if (seat_) {
    object().setPosition(seat_->position());
    object().setRotation(seat_->rotation());
  }
  // What he drops, and how near he is to a box, goes by the place of the inventory's player.
  if (auto* player = PlayerManager::currentPlayer()) {
    player->object().setPosition(object().position());
    player->object().setRotation(object().rotation());
  }
}

bool PlayerMainCharacterController::is(State state) const {
  return movementController->State == state;
}

void PlayerMainCharacterController::stopSneaking() {
  if (movementController->isSneaking) movementController->Sneak();
}

// A body that can't be loaded leaves the old one in place. Otherwise the old one is destroyed at
// once, before the new one is hung under the same object, so the two never stand there together.
void PlayerMainCharacterController::LoadCharacterBody(MainCharacterBodyType bodyType) {
  Object* pattern = loadTemplate(bodyType == MainCharacterBodyType::Female ? PlayerBodyFemalePath : PlayerBodyMalePath);
  if (!pattern) return;
  // Weapon and tools go with the old hands, and are made anew for the new ones.
  if (currentBodyController) destroyNow(&currentBodyController->object());
  Object& body = instantiate(*pattern, &object());
  body.setName("Body");
  currentBodyController = body.find<PlayerCharacterBodyController>();
  // The ragdoll must point to the new body, as the one it knew is gone.
  if (ragdollDie) ragdollDie->loader = currentBodyController->RagdollObject;
  animator->setNumber("Gender", static_cast<int>(bodyType));
  equipmentChanged_ = true;
}

void PlayerMainCharacterController::ChangeHairstyle() {
  if (!currentBodyController) return;
  for (BodyParts part : {BodyParts::Hair, BodyParts::Beard}) currentBodyController->SelectNextBodyPartVariant(part);
  currentBodyController->SaveBodyState();
}

// The first flag rules the light around him and his shadow, the second only the flashlight, so
// either can be on without the other.
void PlayerMainCharacterController::FlashlightState(bool state, bool flashlightstate, float) {
  if (HeroSpotlight) HeroSpotlight->setEnabled(state);
  if (auto* spot = BlobShadowProjector ? BlobShadowProjector->find<ShadowProjector>() : nullptr)
    spot->setEnabled(state);
  if (flashlight) flashlight->setEnabled(flashlightstate);
}

// The factor applies to the stored intensities, not to the present ones, so calls don't add up:
// 0.5 given twice is still half.
void PlayerMainCharacterController::ChangeFlashlightIntensity(float intensityMult) {
  if (HeroSpotlight) HeroSpotlight->intensity = heroSpolightIntensity * intensityMult;
  if (flashlight) flashlight->intensity = heroFlashlightIntensity * intensityMult;
}

void PlayerMainCharacterController::LightingState(bool state) {
  if (Lighting) Lighting->setEnabled(state);
}

void PlayerMainCharacterController::StartSleep() {
  animator->setTrigger("StartSleep");
  // With this set, onFrame stops before targets and attacks, and IdleCompleted changes no pose. It
  // holds until StopSleep clears it.
  IsArriving = true;
  movementController->Stop();
}

void PlayerMainCharacterController::SetSleeping() {
  animator->setTrigger("SetSleeping");
  IsArriving = true;
  movementController->Stop();
}

void PlayerMainCharacterController::StopSleep() {
  animator->setTrigger("StopSleep");
  IsArriving = false;
}

void PlayerMainCharacterController::PlayIdleAnimation() {
  if (!isDead()) animator->play("Unarmed-Idle-0");
}

void PlayerMainCharacterController::IdleCompleted() {
  if (IsArriving || !is(State::Idle) || animator->isChanging()) return;
  const int drawn = dice().below(0, kIdleVariants);
  // The same pose drawn again becomes 0, so 3 after 3 gives 0. Only pose 0 can come twice in a
  // row.
  prevIdle = drawn == prevIdle ? 0 : drawn;
  animator->setNumber("Idle", prevIdle);
  animator->setTrigger("IdleChangeTrigger");
}
