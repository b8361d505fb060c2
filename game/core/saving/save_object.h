#pragma once

#include <string>

#include "engine/core/reflection.h"

ENUM(TypeObject, Resource, Enemy, Chest, Loot, Door, NotSave, None)

// One thing of a location as the location saves it.
struct SaveObject {
  std::string name;
  std::string tag;
  Vector3 position;
  Rotation rotation;
  Vector3 scale;
  TypeObject typeObject = TypeObject::None;
  std::string uniqueName;
  bool isGenDynamic = false;  // made while the game ran, not placed in the scene
  std::string itemsJson;
  std::string paramsJson;
  bool isOpen = false;
  bool isBroken = false;
  bool FirstCheck = true;

  FIELDS(name, tag, position, rotation, scale, typeObject, uniqueName, isGenDynamic, itemsJson, paramsJson, isOpen,
         isBroken, FirstCheck)
};
