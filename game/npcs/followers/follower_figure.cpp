/*
 * Dresses the figure in the follower's window as the follower himself, copying look and clothes
 * from the model on his "Figure" child and putting his weapon's icon in the right hand.
 */
#include "game/npcs/followers/follower_figure.h"

#include "engine/looks/model.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/npc_ui.h"

REGISTER(Corvane::Inventory::FollowerFigure)

namespace Corvane::Inventory {

void FollowerFigure::dress(Model& figure) const {
  const FollowerCharacterController* follower = NpcUI::Instance ? NpcUI::Instance->npcController.get() : nullptr;
  const Object* body = follower ? follower->object().child("Figure") : nullptr;
  const Model* himself = body ? body->find<Model>() : nullptr;
  // Without an open window, a follower or a model, the figure stays as it was.
  if (!himself) return;
  figure.look = himself->look;
  figure.worn = himself->worn;
  if (follower->inventoryWeapon) figure.worn["hand_r"] = follower->inventoryWeapon->icon();
}

}  // namespace Corvane::Inventory
