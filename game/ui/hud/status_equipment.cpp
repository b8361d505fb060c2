/*
 * Shows the survivor's equipment on the HUD: the weapon on the attack button, the wear of weapon
 * and armour, the thing he can interact with and the three pockets. Callers push values in, and
 * nothing here is polled. The weapon and armour updates both end in UpdateAllArmor, so the marks
 * are refreshed together whichever of them changed. Parts a HUD lacks are null and are skipped.
 */
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/core/if_present.h"
#include "game/inventory/inventory_manager.h"
#include "game/ui/hud/pocket_button_ui.h"
#include "game/ui/hud/status.h"

// What the survivor holds, wears and has in reach.

namespace {

constexpr const char* kFist = "icon_fight";
constexpr Vector2 kSizeOfFist{198, 203};
constexpr Vector2 kSizeOfWeapon{150, 150};
// Wear is a fraction, so anything under a thousandth counts as used up instead of asking for
// exactly zero.
constexpr float kBroken = 0.001f;

}  // namespace

void Status::SetWeaponIcon(const std::string& iconSprite, bool durability) {
  if (!AttackIcon) return;
  setShown(DurabilityGO, durability);
  AttackIcon->setSprite(iconSprite);
  // The fist picture has a size of its own; other sprites share the square one.
  AttackIcon->rectangle().setSize(iconSprite == kFist ? kSizeOfFist : kSizeOfWeapon);
  // Without a sprite the icon is made transparent, as an image without a picture would otherwise
  // remain in view.
  AttackIcon->setAlpha(iconSprite.empty() ? 0 : 1);
}

void Status::UpdateWeaponDurability(float value, UIWeaponDurabilityController::WeaponType wType, bool setNone) {
  if (DurabilityIcon) DurabilityIcon->setFill(value);
  if (!WeaponDurability) return;
  WeaponDurability->SetWeaponState(value, wType, setNone);
  // A value of 0 also comes with empty hands, so the broken sign needs a weapon in the slot too.
  BrokenAttackIcon->setEnabled(value < kBroken && InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon, 0));
  UpdateAllArmor();
}

void Status::updateArmor(UIArmorDurabilityController* mark, float value, bool setNone) {
  if (!mark) return;
  mark->SetArmorState(value, setNone);
  UpdateAllArmor();
}

void Status::UpdateAllArmor() {
  if (WeaponDurability) WeaponDurability->ShowArmorState();
  for (UIArmorDurabilityController* mark : {HeadArmor, BodyArmor, LegsArmor, BootsArmor}) {
    if (mark) mark->ShowArmorState();
  }
}

void Status::SetInteractionIcon(const std::string& iconSprite, float durability) {
  if (!InteractIcon) return;
  // An empty name means nothing special is in reach: the default icon comes back and the glow goes
  // out.
  InteractIcon->setSprite(iconSprite.empty() ? iconInteractDefault : iconSprite);
  if (InteractGlow) InteractGlow->setEnabled(!iconSprite.empty());
  InteractionDurabilityContainer->setActive(durability > 0);
  InteractionDurabilitySprite->setFill(durability);
}

void Status::SetPocket(int index, InventoryItemBase* item, uint32_t count) {
  PocketButtonUI* const pockets[] = {pocketButtonUIFirst, pocketButtonUISecond, pocketButtonUIMedicine};
  // Index 0 and 1 are the two pockets, 2 is the medicine; other indexes are ignored.
  if (index >= 0 && index < std::ssize(pockets) && pockets[index]) pockets[index]->SetPocket(index, item, count);
}

Button* Status::PocketButton() const {
  return pocketButtonUIFirst ? pocketButtonUIFirst->object().find<Button>() : nullptr;
}
