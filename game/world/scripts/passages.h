#pragma once

#include "engine/core/per_run.h"
#include "game/core/interaction/hero_area.h"
#include "game/core/saving/stored_value.h"

class LazerHandler;
class SpawnEnemyPortal;

// Ways that open, and ways that carry the survivor off.

// What belongs to one shortcut.
struct ShortCutData {
  Ref<Object> Unbrokencar;
  Ref<Object> Brokencar;
  Ref<Object> DamageArea;
  Ref<Object> ExplosiveParticle;
  Ref<Object> Wall;

  FIELDS(Unbrokencar, Brokencar, DamageArea, ExplosiveParticle, Wall)
};

// All shortcuts of a town, by their numbers.
class ShortCutController_TaunCity : public Component {
 public:
  static inline PerRun<Ref<ShortCutController_TaunCity>> Instance;

  const ShortCutData* GetShortCutData(int index) const;  // none where there is none of that number
  void UpdateInstance() { Instance = this; }

  void onCreate() override;

  std::vector<ShortCutData> ShortCutInfo;

  FIELDS(ShortCutInfo)
  OPERATIONS(UpdateInstance)
};

// A car before a wall. It blows up when the survivor comes, and from then on there is a way through.
class ShortCut_TaunCity : public HeroArea {
 public:
  bool IsOpen() const { return isOpen; }
  void SetIsOpen(bool open);  // without a blast
  void ShortCutInit();
  void OpenShortCut();

  void onCreate() override;
  void onStart() override { ShortCutInit(); }

  int ShortCutID = -1;

  FIELDS(ShortCutID)

 protected:
  void heroEntered() override;

 private:
  Routine blast();

  std::optional<ShortCutData> data;
  bool isOpen = false;
  RoutineHandle countdown;
};

// Stairs or a lift: behind a picture that covers the screen, the survivor is put on another floor.
class ShiftHeroPosition : public HeroArea {
 public:
  static inline PerRun<int> floor;  // of the last shift
  static inline PerRun<Event<>> AnotherFloor;

  void onStart() override;
  void onDisable() override;

  Ref<Object> appearPosition;
  Ref<Object> lookAt;
  Ref<Object> picture;
  Ref<SpawnEnemyPortal> portalEffect;
  Ref<LazerHandler> lazer;  // has its long phases again afterwards
  int floorOnTrigger = 0;
  bool isTrigger = false;  // a shift is under way

  FIELDS(appearPosition, lookAt, picture, portalEffect, lazer, floorOnTrigger)

 protected:
  void heroEntered() override;

 private:
  Routine shift();
  void end();
};

// A portal is only there while he is near, and a little longer.
class SetPortalActiveTrigger : public HeroArea {
 public:
  void onStart() override;

  Ref<Object> portal;
  float activeDuration = 5;

  FIELDS(portal, activeDuration)

 protected:
  void heroEntered() override;
  void heroLeft() override { fading_ = start(fade()); }

 private:
  Routine fade();

  RoutineHandle fading_;
};

// Where he arrives when he has come through a portal.
class SpawnNearPortalFX : public Component {
 public:
  static constexpr StoredValue<bool> kComesThroughPortal{"Turn_Portal_FX_On"};

  void PortalFxOn();  // before he is placed

  void onStart() override;

  Ref<Object> spawnPoint;
  Ref<Object> lookAt;
  Ref<SpawnEnemyPortal> portalFX;

  FIELDS(spawnPoint, lookAt, portalFX)
};
