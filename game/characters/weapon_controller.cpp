/*
 * Builds a weapon's object from an inventory item and plays its sounds and effects. `make` picks a
 * template by kind, gives it the item's look, moves the parts to fit that look and switches on the
 * fitted modifications. Afterwards the holder calls OnHit for each blow or shot and OnRelax at the
 * end of a burst. Melee weapons, single shots and continuous fire share one sound source but take
 * different paths through OnHit.
 */
#include "game/characters/weapon_controller.h"

#include <algorithm>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/scenery/particles.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(WeaponController)

namespace {

constexpr float kHeardFully = 10;
constexpr float kHeardAtAll = 15;
constexpr float kSecondsAfterLastRound = 0.5f;  // whoever is torn away from his gun never tells it to rest

const char* templateOf(WeaponSubtype kind) {
  switch (kind) {
    case WeaponSubtype::Knife:
    case WeaponSubtype::Machete:
    case WeaponSubtype::Sword:
    case WeaponSubtype::Axe:
    case WeaponSubtype::Spear:
      return "weapons/Blade";
    case WeaponSubtype::Pistol:
    case WeaponSubtype::Revolver:
      return "weapons/Pistol";
    case WeaponSubtype::Shotgun:
      return "weapons/Shotgun";
    case WeaponSubtype::Rifle:
      return "weapons/Rifle";
    case WeaponSubtype::SubmachineGun:
    case WeaponSubtype::Machinegun:
      return "weapons/Automatic";
    // Kinds not named above, new ones included, get the blunt template.
    default:
      return "weapons/Blunt";
  }
}

}  // namespace

WeaponController& WeaponController::make(const InventoryItemBase& weapon, Object& parent) {
  Object* pattern = loadTemplate(templateOf(weapon.WeaponSubtype));
  // Without a template a bare object still gets its look and a controller; the parts it lacks are
  // skipped below.
  Object& thing = pattern ? instantiate(*pattern, &parent) : createObject("", &parent);
  thing.setName(weapon.name());
  auto& model = thing.add<Model>();
  model.look = weapon.icon();

  // The flash comes out of its far end, however long the barrel is; sights sit on its back, and a stock behind it.
  const Bounds box = model.localBounds();
  // Changes one coordinate of a part and leaves the other two as the template has them.
  const auto shift = [&thing](const char* name, float Vector3::*axis, float to) {
    Object* part = thing.child(name);
    if (!part) return;
    Vector3 place = part->localPosition();
    place.*axis = to;
    part->setLocalPosition(place);
  };
  // A box with its centre at z 0.1 and half a length of 0.4 puts the muzzle at 0.5 and the stock
  // at -0.3.
  shift("Muzzle", &Vector3::z, box.centre.z + box.halfSize.z);
  shift("Stock", &Vector3::z, box.centre.z - box.halfSize.z);
  for (const char* sight : {"Optics", "Collimator"}) shift(sight, &Vector3::y, box.centre.y + box.halfSize.y);
  // Comes after the model and the template's parts are in place, so that all of them share the
  // layer of the parent.
  thing.setLayerOfAll(parent.layer());

  // A template may bring a controller with its clips and effects already set; a second one is
  // added only where there is none.
  auto* controller = thing.find<WeaponController>();
  if (!controller) controller = &thing.add<WeaponController>();
  controller->EnableModificationVisuals(weapon.InstalledWeaponModifications());
  return *controller;
}

void WeaponController::onCreate() {
  if (!audioSource) audioSource = &object().add<SoundSource>();
  // Only OnHit starts a sound, so the source must neither play by itself nor loop yet.
  audioSource->playsAtOnce = audioSource->loops = false;
  audioSource->spatial = 1;
  audioSource->nearest = kHeardFully;
  audioSource->farthest = kHeardAtAll;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(audioSource);
}

void WeaponController::OnHit(bool enemyWasAttacked) {
  if (typeWeaponAudio == TypeWeaponAudio::melee) {
    PlayClipInAudioSource(melee_swing_Clip, false);
    // Played as a one-off beside the swing, which PlayClipInAudioSource has just started on the
    // same source.
    if (enemyWasAttacked && melee_hit_Clip && audioSource) audioSource->playOnce(melee_hit_Clip, volume);
    if (hitEffectParticle) hitEffectParticle->play();
    return;
  }

  if (shootEffectParticle) shootEffectParticle->play();
  if (typeWeaponAudio == TypeWeaponAudio::onceShoot) PlayClipInAudioSource(onceShoot_Clip, false);
  if (typeWeaponAudio != TypeWeaponAudio::streamingShoot) return;
  // Each round puts the end off again: shots less than half a second apart keep the fire going,
  // and after the last one OnRelax comes by itself.
  cancelCalls(&WeaponController::OnRelax);
  callLater(this, &WeaponController::OnRelax, kSecondsAfterLastRound);
  setShown(streamingShoot_bulletTracer, true);
  // The loop is started only when nothing is playing, or every round would begin it anew.
  if (audioSource && !audioSource->isPlaying()) PlayClipInAudioSource(streamingShoot_Clip_Main, true);
}

void WeaponController::OnRelax() {
  if (typeWeaponAudio != TypeWeaponAudio::streamingShoot || !audioSource) return;
  // The exchange yields the old value, so the fading sound is played once even if the holder's
  // OnRelax is followed by the delayed one.
  if (std::exchange(audioSource->loops, false) && streamingShoot_Clip_Fade)
    audioSource->playOnce(streamingShoot_Clip_Fade);
  setShown(streamingShoot_bulletTracer, false);
}

void WeaponController::PlayClipInAudioSource(Sound* clip, bool isLoop) {
  // A missing clip leaves the source as it is, with its volume and loop unchanged.
  if (!clip || !audioSource) return;
  audioSource->volume = volume;
  audioSource->loops = isLoop;
  audioSource->playSound(clip);
}

void WeaponController::EnableModificationVisuals(const std::vector<WeaponModification>& activeModifications) {
  for (WeaponModification modification : activeModifications) EnableModificationVisual(modification);
}

void WeaponController::EnableModificationVisual(WeaponModification activeModification) {
  // The first setting for this modification counts, and one without a setting is passed over.
  // Parts are only switched on here, never off.
  const auto setting =
      std::ranges::find(WeaponModificationSettings, activeModification, &WeaponModificationSetting::WeaponMod);
  if (setting != WeaponModificationSettings.end() && setting->WeaponModObject)
    setting->WeaponModObject->setActive(true);
}

void WeaponController::Test() {
  const Object* container = findObject("WeaponContainerXXX");
  if (!container) return;
  weaponModificationTableCameraPosition = container->localPosition();
  weaponModificationTableCameraRotation = container->localRotation();
}
