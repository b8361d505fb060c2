#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class Image;
enum class Tier : int;

// One piece of the small figure that shows how worn the survivor's clothes are. It turns red before they break.
class UIArmorDurabilityController : public Component {
 public:
  enum class State { None, Normal, Red };

  virtual void SetArmorState(float value, bool setNone);
  // A mark that is off comes back in its plain look.
  virtual void ShowArmorState();

  std::vector<Ref<Image>> ArmorImage;
  std::string NormalState, RedState;
  State state = State::None;

  FIELDS(ArmorImage, NormalState, RedState)

 protected:
  void takeState(float value, bool setNone);
  void show(const std::string& sprite);  // empty: nothing
};

// The same for what he holds: a fist, a blade or a gun.
class UIWeaponDurabilityController : public UIArmorDurabilityController {
 public:
  enum class WeaponType { Unarmed, Melee, Range };

  void SetWeaponState(float value, WeaponType type, bool setNone);
  void ShowArmorState() override;

  std::string UnarmedSprite, MeleeNormalState, MeleeRedState, RangeNormalState, RangeRedState;
  WeaponType type = WeaponType::Unarmed;

  FIELDS(UnarmedSprite, MeleeNormalState, MeleeRedState, RangeNormalState, RangeRedState)

 private:
  const std::string& sprite() const;
};

// A dot for each place of the weapon that takes a part, lit where there is one.
class UIModificationsVisualsController : public Component {
 public:
  void SetModState(const InventoryItemBase* item);

  std::string inactiveModSprite, activeModSprite;
  std::vector<Ref<Image>> modImages{6};

  FIELDS(inactiveModSprite, activeModSprite, modImages)
};

// Up to three skulls beside the name of a target that is out of the ordinary.
class EnemyDangerLevel : public Component {
 public:
  void ShowLevelOfDangerEnemy(bool showLevelOfDanger, Tier tier);

  std::vector<Ref<Object>> levelOfDangerArray{3};

  FIELDS(levelOfDangerArray)
};
