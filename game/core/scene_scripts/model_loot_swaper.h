#pragma once

#include "engine/core/component.h"

// Marks a model that is to become something with loot in it.
class ModelLootSwaperAncord : public Component {};

// Puts every marked model below an object into a container of its own.
class ModelLootSwaper : public Component {
 public:
  void SwapModel();

  Ref<Object> ModelObject;
  Ref<Object> LootObject;

  FIELDS(ModelObject, LootObject)
  OPERATIONS(SwapModel)
};
