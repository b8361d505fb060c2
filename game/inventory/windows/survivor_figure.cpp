/*
 * Builds a model of the survivor on a stage and keeps its clothes equal to what is equipped. The
 * stage is built the first time the window is enabled, then only hidden and shown again. While
 * enabled, the figure is dressed anew in each frame, so a change of equipment shows without any
 * event. Dragging turns the model itself.
 */
#include "game/inventory/windows/survivor_figure.h"

#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/core/if_present.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"

REGISTER(Corvane::Inventory::SurvivorFigure)

namespace Corvane::Inventory {

namespace {

constexpr float kDegreesPerPixel = 0.6f;
constexpr const char* kHand = "hand_r";

}  // namespace

// A weapon goes into his hand. Clothes have joints of their own, so their place only has to be one for each kind.
void dressLikeSurvivor(Model& figure) {
  // Starting from nothing takes off what has been unequipped since the last call.
  figure.worn.clear();
  // His hair and beard are those that he has in the world.
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Without a hero in the scene the figure keeps the look it had.
  if (const auto* body = hero ? hero->currentBodyController.get() : nullptr) {
    figure.look = body->BodyBaseVisuals->look;
    for (const auto& [place, look] : body->BodyBaseVisuals->worn) {
      // Only places named like a body part are copied; the rest of the outfit comes from the
      // equipment slots below.
      if (parseEnum<BodyParts>(place)) figure.worn[place] = look;
    }
  }
  for (const auto* character : InventoryManager::GetEquipToCollections()) {
    for (const auto& slot : character->equippableSlots()) {
      const auto* item = slot ? dynamic_cast<const EquippableInventoryItem*>(slot->item()) : nullptr;
      if (!item || !item->equipVisually || item->IsBroken() || !item->equipmentType) continue;
      // Weapons share the one hand, so the last one found is the one seen.
      figure.worn[slot->IsFor(EquipmentName::Weapon) ? kHand : item->equipmentType->name] = item->icon();
    }
  }
}

void SurvivorFigure::onEnable() {
  if (!built_ && stage && InventoryManager::instance) {
    // The stage hangs under the inventory manager and not under this window, so onDisable has to
    // hide it and onDestroy has to destroy it.
    built_ = &instantiate(*stage, &InventoryManager::instance->object());
    figure_ = built_->findBelow<Model>(Inactive::Include);
  }
  setShown(built_, true);
  if (figure_) dress(*figure_);
}

void SurvivorFigure::onDisable() {
  setShown(built_, false);
}

void SurvivorFigure::onDestroy() {
  if (built_) destroy(built_);
}

void SurvivorFigure::onFrame() {
  if (figure_) dress(*figure_);
}

void SurvivorFigure::onDrag(PointerEvent& event) {
  if (!figure_) return;
  Object& object = figure_->object();
  // A drag of 100 pixels to the right turns him by -60 degrees, on top of the rotation he already
  // has.
  object.setLocalRotation(Rotation::about(kUp, -event.moved.x * kDegreesPerPixel) * object.localRotation());
}

}  // namespace Corvane::Inventory
