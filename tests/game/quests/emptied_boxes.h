#pragma once

#include "engine/core/scene.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"

// As he leaves a box when he has taken all that was in it.
inline void emptyBox(ContainerObject& box) {
  box.boxTrigger->DestroyItems();
  box.markAsSearched();
  box.Save();
}

inline void emptyAllBoxes() {
  for (auto* box : findEvery<ContainerObject>()) {
    if (box->boxTrigger) emptyBox(*box);
  }
}
