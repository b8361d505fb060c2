/*
 * Shows and hides the ring under a target and offers the repair of a marked piece of the home.
 * Marked, SetOff and hideWith each change a flag, and Marked works out from all three whether the
 * ring is seen. The ring is found or made when first needed, then kept for later marks.
 */
#include "game/world/resource_controller.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/scenery/world_sprite.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/base_character_controller.h"
#include "game/core/names/tags.h"

REGISTER(ResourceController)

void ResourceController::Marked(bool state) {
  isActiveMark = state;
  const bool isSeen = state && !off && !isClear_;
  findMarker(isSeen);
  if (spriteMarker) spriteMarker->setEnabled(isSeen);
  // Unmarking leaves the repair button as it is; it is judged anew when something is next marked.
  if (state) offerRepair();
}

void ResourceController::SetOff() {
  // Nothing here takes this back: a later Marked(true) still records the mark, but the ring stays
  // dark.
  off = true;
  Marked(false);
}

void ResourceController::hideWith(bool isClear) {
  isClear_ = isClear;
  // An unmarked thing only remembers the flag, and its next mark takes it into account.
  if (isActiveMark) Marked(true);
}

// Most things are never picked, and never get a ring.
void ResourceController::findMarker(bool isNeeded) {
  if (spriteMarker) return;
  // Looked for even when no ring is needed, so that Marked(false) can also switch off a marker
  // that was placed by hand.
  if (const Object* own = object().child("Marker")) spriteMarker = own->find<WorldSprite>();
  if (spriteMarker || !isNeeded) return;
  const auto* character = object().find<BaseCharacterController>();
  Object* ring = loadTemplate(object().tag() != Tags::kEnemy         ? "kit/TargetRing"
                              : character && character->isHarmless() ? "kit/HarmlessRing"
                                                                     : "kit/EnemyRing");
  if (!ring) return;
  Object& marker = instantiate(*ring, &object());
  marker.setRotation(ring->rotation());  // straight, however the thing is turned: a wall cuts it off more easily
  spriteMarker = marker.find<WorldSprite>();
  spriteMarker->size = {ringSize, ringSize};
}

void ResourceController::offerRepair() const {
  const BuildingAssistant* base = BuildingAssistant::Instance;
  if (!base) return;
  auto* built = object().findBelow<BuildingItemController>();
  if (built && built->asksForRepair() && !base->isBuildingMode && !base->isRepairMode) {
    BuildingUIController::ShowRepairBuldingItemBtn(built);
  } else {
    BuildingUIController::HideRepairBuldingItemBtn();
  }
}
