/*
 * Creates a copy of LootObject below ModelObject for each marked model, moves it to the model's
 * local position and hangs the model below it.
 */
#include "game/core/scene_scripts/model_loot_swaper.h"

#include "engine/core/scene.h"

REGISTER(ModelLootSwaperAncord)
REGISTER(ModelLootSwaper)

void ModelLootSwaper::SwapModel() {
  if (!ModelObject || !LootObject) return;
  for (const auto* mark : ModelObject->findAllBelow<ModelLootSwaperAncord>()) {
    Object& container = instantiate(*LootObject, ModelObject);
    container.setLocalPosition(mark->object().localPosition());
    mark->object().setParent(&container);
  }
}
