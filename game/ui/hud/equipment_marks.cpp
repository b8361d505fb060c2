/*
 * Turns the state of worn and held equipment, and the rank of a target, into small pictures. The
 * two durability marks share takeState(), which picks the state, and show(), which puts one sprite
 * on all images or hides them. The weapon's mark adds the kind of weapon to the choice of sprite.
 * The marks for parts and danger keep no state and are set afresh on each call.
 */
#include "game/ui/hud/equipment_marks.h"

#include <algorithm>

#include "engine/widgets/image.h"
#include "game/core/names/tier.h"
#include "game/inventory/slots/weapon_marks.h"

REGISTER(UIArmorDurabilityController)
REGISTER(UIWeaponDurabilityController)
REGISTER(UIModificationsVisualsController)
REGISTER(EnemyDangerLevel)

namespace {

constexpr float kNearlyBroken = 0.25f;

}  // namespace

void UIArmorDurabilityController::takeState(float value, bool setNone) {
  // setNone outweighs the value. Exactly a quarter already counts as red.
  state = setNone ? State::None : value > kNearlyBroken ? State::Normal : State::Red;
}

void UIArmorDurabilityController::show(const std::string& sprite) {
  for (Image* image : ArmorImage) {
    image->setEnabled(!sprite.empty());
    if (!sprite.empty()) image->setSprite(sprite);
  }
}

void UIArmorDurabilityController::SetArmorState(float value, bool setNone) {
  takeState(value, setNone);
  show(state == State::None ? "" : state == State::Red ? RedState : NormalState);
}

void UIArmorDurabilityController::ShowArmorState() {
  // A mark that is already visible is left alone, so a red one stays red.
  if (state != State::None) return;
  state = State::Normal;
  show(NormalState);
}

const std::string& UIWeaponDurabilityController::sprite() const {
  const bool isRed = state == State::Red;
  if (type == WeaponType::Melee) return isRed ? MeleeRedState : MeleeNormalState;
  if (type == WeaponType::Range) return isRed ? RangeRedState : RangeNormalState;
  return UnarmedSprite;
}

void UIWeaponDurabilityController::SetWeaponState(float value, WeaponType held, bool setNone) {
  // Stored before show(), as sprite() chooses by the kind of weapon held.
  type = held;
  takeState(value, setNone);
  show(setNone ? "" : sprite());
}

void UIWeaponDurabilityController::ShowArmorState() {
  // With the state at None, sprite() gives the plain look of the kind held last.
  if (state == State::None) show(sprite());
}

void UIModificationsVisualsController::SetModState(const InventoryItemBase* item) {
  const std::vector<bool> marks = item ? Framework::Inventory::weaponMarks(*item) : std::vector<bool>();
  for (std::size_t place = 0; place < modImages.size(); ++place) {
    // A weapon with three places lights or dims the first three images and switches the rest off;
    // without an item all go off.
    modImages[place]->object().setActive(place < marks.size());
    if (place < marks.size()) modImages[place]->setSprite(marks[place] ? activeModSprite : inactiveModSprite);
  }
}

void EnemyDangerLevel::ShowLevelOfDangerEnemy(bool showLevelOfDanger, Tier tier) {
  // As many skulls as the tier lies above T2. At T2 the count is 0 and below it negative, and
  // either way none is shown.
  const int skulls = showLevelOfDanger ? static_cast<int>(tier) - static_cast<int>(Tier::T2) : 0;
  for (int place = 0; Object * skull : levelOfDangerArray) skull->setActive(place++ < skulls);
}
