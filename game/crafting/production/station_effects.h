#pragma once

#include "engine/maths/colour.h"
#include "game/core/names/short_names.h"
#include "game/crafting/production/crafting_effect.h"

class Animator;
class Light;
class Particles;

// What moves, burns, hangs and grows on each kind of bench.

// A part that spins while it is enabled, and then returns to its rest.
class TurningObject : public Component {
 public:
  Vector3 rotation;  // degrees a second about its own axes

  void onEnable() override { _rot = object().localRotation(); }
  void onDisable() override { object().setLocalRotation(_rot); }
  void onFrame() override;

  FIELDS(rotation)

 private:
  Rotation _rot;
};

// Flames, steam or dust, and the light that they give.
class CraftingEffectFire : public CraftingEffect {
 public:
  Ref<Particles> _fire;
  std::vector<Ref<Particles>> _addedFire;
  Ref<Light> _light;

  void SetStateFire(bool burning);

  FIELDS(_fire, _addedFire, _light)

 protected:
  void ShowEffect() override { SetStateFire(IsCrafting()); }

 private:
  std::optional<bool> burns_;
};

// Its saw turns; what flies off it is its fire.
class CraftingEffectCarpentryTable : public CraftingEffectFire {
 public:
  Ref<TurningObject> saw;

  FIELDS(saw)

 protected:
  void ShowEffect() override;
};

// Its rotor turns.
class CraftingEffectMill : public CraftingEffectFire {
 public:
  Ref<TurningObject> rotorBlades;

  FIELDS(rotorBlades)

 protected:
  void ShowEffect() override;
};

// Something hangs there as long as there is any, raw or done.
class CraftingEffectMeatDryer : public CraftingEffect {
 public:
  Ref<Object> meatModelPart;

  FIELDS(meatModelPart)

 protected:
  void ShowEffect() override;
};

// Shows the kind of skin that is being made.
class CraftingEffectSkinDryer : public CraftingEffect {
 public:
  struct ItemOnSkinDryer {
    std::string inventoryItem;  // an ItemName
    Ref<Object> model;

    FIELDS(inventoryItem, model)
  };

  std::vector<ItemOnSkinDryer> itemsOnSkinDryer;

  FIELDS(itemsOnSkinDryer)

 protected:
  void ShowEffect() override;
};

// One plant for each piece that is ripe or still to come, as far as the bed has places.
class CraftingEffectGarden : public CraftingEffect {
 public:
  struct ItemOnGarden {
    std::string inventoryItem;  // an ItemName
    std::string Growthing;      // looks
    std::string Ripe;

    FIELDS(inventoryItem, Growthing, Ripe)
  };

  std::vector<ItemOnGarden> itemsOnGarden;
  std::vector<Ref<Object>> itemPositions;  // each has a model

  FIELDS(itemsOnGarden, itemPositions)

 protected:
  void ShowEffect() override;
};

// Moves and sounds a bench that had to be repaired first.
class CraftingBenchController : public Component {
 public:
  Ref<Animator> anim;
  bool isAutoCrafting = false;  // once repaired, it never falls silent
  Ref<CraftingLayoutTrigger> mechanismTrigger;
  Ref<CraftingLayoutTrigger> craftingLayout;
  std::string objectRepairedKey;
  Ref<Sound> repairAudioClip;
  Ref<Sound> craftingAudioClip;
  Ref<SoundSource> audioSource;

  void StartCraft(const std::string& uniqueName);
  void StopCraft(const std::string& uniqueName);
  void Repaired(const std::string& uniqueName);

  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  FIELDS(anim, isAutoCrafting, mechanismTrigger, craftingLayout, objectRepairedKey, repairAudioClip, craftingAudioClip,
         audioSource)

 private:
  Routine RepairRoutine();
  void hum();
};

// The lamps of a bench in a location: they blink while it is broken, and burn steadily once it is repaired.
class CraftingTableLight : public Component {
 public:
  float blinkingTime = 0.5f;  // to brighten, and again to fade
  float minIntensity = 0;
  float maxIntensity = 1;
  float constIntensity = 1;
  std::vector<Ref<Light>> lightArray;
  float delayTime = 0.5f;
  Colour blinkingColor{1, 0, 0, 1};
  Colour repareColor;

  void onStart() override;

  FIELDS(blinkingTime, minIntensity, maxIntensity, constIntensity, lightArray, delayTime, blinkingColor, repareColor)

 private:
  Routine LerpLightRepeat();
  void shine(float intensity, Colour colour);
};
