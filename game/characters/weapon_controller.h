#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"

class Particles;
class Sound;
class SoundSource;

// A weapon as whoever holds it talks to it.
class IWeapon {
 public:
  virtual void OnHit(bool enemyWasAttacked) = 0;  // one blow or shot
  virtual void OnAim() = 0;
  virtual void OnRelax() = 0;
  virtual void EnableModificationVisuals(const std::vector<WeaponModification>& activeModifications) = 0;

 protected:
  ~IWeapon() = default;
};

// What is heard and seen of a weapon: its swing or its report, its flash, and the parts that were fitted to it.
class WeaponController : public Component, public IWeapon {
 public:
  MEMBER_ENUM(TypeWeaponAudio, none, streamingShoot, onceShoot, melee)

  struct WeaponModificationSetting {
    WeaponModification WeaponMod = WeaponModification::None;
    Ref<Object> WeaponModObject;

    FIELDS(WeaponMod, WeaponModObject)
  };

  // That item as a thing to hold: its own look on the template of its kind, "weapons/Shotgun", with what is fitted to
  // it. `putInHand` lays it into a hand.
  static WeaponController& make(const InventoryItemBase& weapon, Object& parent);

  void OnHit(bool enemyWasAttacked) override;
  void OnAim() override {}
  void OnRelax() override;
  void EnableModificationVisuals(const std::vector<WeaponModification>& activeModifications) override;
  void EnableModificationVisual(WeaponModification activeModification);
  void PlayClipInAudioSource(Sound* clip, bool isLoop);
  void Test();  // for developers: takes the place in the window from the object "WeaponContainerXXX"

  void onCreate() override;

  Ref<SoundSource> audioSource;
  float volume = 0.5f;
  TypeWeaponAudio typeWeaponAudio = TypeWeaponAudio::none;
  Ref<Particles> shootEffectParticle;
  Ref<Particles> streamingShoot_bulletTracer;
  Ref<Particles> hitEffectParticle;
  Ref<Sound> streamingShoot_Clip_Main, streamingShoot_Clip_Fade, onceShoot_Clip, melee_swing_Clip, melee_hit_Clip;
  std::vector<WeaponModificationSetting> WeaponModificationSettings;
  // How it lies in the window in which it is modified.
  Vector3 weaponModificationTableCameraPosition;
  Rotation weaponModificationTableCameraRotation;

  FIELDS(audioSource, volume, typeWeaponAudio, shootEffectParticle, streamingShoot_bulletTracer, hitEffectParticle,
         streamingShoot_Clip_Main, streamingShoot_Clip_Fade, onceShoot_Clip, melee_swing_Clip, melee_hit_Clip,
         WeaponModificationSettings, weaponModificationTableCameraPosition, weaponModificationTableCameraRotation)
  OPERATIONS(OnHit, OnRelax, Test)
};
