#pragma once

#include "engine/audio/sound.h"
#include "engine/core/component.h"
#include "engine/maths/vector2.h"

// A floor on which steps sound like boards, stone or metal, as wide as it is seen from above.
class Footing : public Component {
 public:
  // What is heard of a step at a place in the world; none where it is earth.
  static Sound* at(Vector3 place);

  void onEnable() override;
  void onDisable() override;

  Vector2 size{2, 2};
  Ref<Sound> steps;

  FIELDS(size, steps)

 private:
  bool isBelow(Vector3 place) const;
};
