#include "game/core/scene_scripts/model_loot_swaper.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"

REGISTER(ModelLootSwaperAncord)
REGISTER(ModelLootSwaper)

void ModelLootSwaper::SwapModel() {
  if (!ModelObject || !LootObject) return;
  const auto marks = ModelObject->findAllBelow<ModelLootSwaperAncord>();
  logInfo("Enter {}", marks.size());
  for (const auto* mark : marks) {
    Object& container = instantiate(*LootObject, ModelObject);
    container.setLocalPosition(mark->object().localPosition());
    mark->object().setParent(&container);
  }
}
