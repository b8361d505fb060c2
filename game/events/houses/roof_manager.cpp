/*
 * Lays the tiles of each roof under one parent object, found by the roof's number, so that a whole
 * roof can be hidden at once.
 */
#include "game/events/houses/roof_manager.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/core/if_present.h"

REGISTER(RoofManagerBehaviour)

void RoofManagerBehaviour::CreateRoof(int number, const std::vector<Vector3>& positions) {
  Object* tile = loadTemplate(roofPrefabPath);
  if (!tile) return;
  Ref<Object>& roof = _roofs[number];
  if (!roof) roof = &createObject("Roof_" + std::to_string(number), &object());
  for (const Vector3 position : positions) instantiate(*tile, position, Rotation(), roof.get());
}

void RoofManagerBehaviour::DestroyRoof(int roof) {
  // Taking the entry out of the map makes stands answer false, and a second call for the same
  // number does nothing.
  if (const auto fallen = _roofs.extract(roof)) setShown(fallen.mapped().get(), false);
}
