#include "game/inventory/survivor/radiation_controller.h"

#include "engine/core/scene.h"
#include "game/core/game_manager.h"

REGISTER(Corvane::Inventory::RadiationController)

namespace Corvane::Inventory {

namespace {

constexpr int kHard = 2;

}  // namespace

void RadiationController::onStart() {
  const GameManager* game = GameManager::Instance;
  if (radiationPrefab && game && static_cast<int>(game->difficulty) == kHard) instantiate(*radiationPrefab);
}

}  // namespace Corvane::Inventory
