/*
 * Sets up its prefab once, as it starts, and only in a game on Hard; without a prefab or a game
 * manager it does nothing.
 */
#include "game/inventory/survivor/radiation_controller.h"

#include "engine/core/scene.h"
#include "game/core/game_manager.h"

REGISTER(Corvane::Inventory::RadiationController)

namespace Corvane::Inventory {

void RadiationController::onStart() {
  const GameManager* game = GameManager::Instance;
  if (radiationPrefab && game && game->difficulty == DifficultyType::Hard) instantiate(*radiationPrefab);
}

}  // namespace Corvane::Inventory
