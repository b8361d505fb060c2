/*
 * Plants an object for each grown cell of those detail layers that have a template. ResetGrass
 * checks that both ends are set, moves the target onto the terrain and calls plant layer by layer;
 * plant relies on those checks and gives each layer a group of its own below the target.
 */
#include "game/core/scene_scripts/terrain_details_reset.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/terrain.h"

REGISTER(TerrainDetailsReset)

void TerrainDetailsReset::ResetGrass() {
  const TerrainData* ground = FromTerrain ? FromTerrain->data.get() : nullptr;
  if (!ground || !ToObject || ground->detailResolution <= 0) return;
  logInfo("{} layers of {} × {} cells on {} × {} metres", ground->details.size(), ground->detailResolution,
          ground->detailResolution, ground->size.x, ground->size.y);
  ToObject->setPosition(FromTerrain->object().position());
  // Stops at the shorter of the two lists: 3 layers with 2 templates plant layers 0 and 1 only.
  for (std::size_t layer = 0; layer < std::min(ground->details.size(), GrassArray.size()); ++layer) plant(layer);
}

// One for each cell in which anything grows, however thick.
void TerrainDetailsReset::plant(std::size_t layer) {
  const TerrainData& ground = *FromTerrain->data;
  if (!GrassArray[layer]) return;
  Object& group = createObject("Layer " + std::to_string(layer), ToObject);
  const Vector2 cell = ground.size / static_cast<float>(ground.detailResolution);
  const Vector2 smallest = layer < ground.smallest.size() ? ground.smallest[layer] : Vector2{1, 1};
  for (std::size_t at = 0; at < ground.details[layer].size(); ++at) {
    if (ground.details[layer][at] <= 0) continue;
    // Cells lie row after row: at a resolution of 4, cell 6 is row 1, column 2. The division has
    // to be one of whole numbers, before the cast.
    const auto row = static_cast<float>(at / ground.detailResolution);
    const auto column = static_cast<float>(at % ground.detailResolution);
    Object& grass = instantiate(*GrassArray[layer], &group);
    grass.setLocalPosition({column * cell.y, 0, row * cell.x});
    grass.setLocalRotation(Rotation::fromEuler(GrassRotation));
    grass.setLocalScale({smallest.x, smallest.y, 1});
  }
}
