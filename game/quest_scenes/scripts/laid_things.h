#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/maths/rotation.h"
#include "engine/maths/vector3.h"
#include "game/core/names/short_names.h"

class ContainerObject;
class Object;

namespace QuestScripts {

// The boxes of a scene, into which the story lays things for the survivor to find. One that he has emptied stands there
// again, untouched, when something has to lie in it. Nothing comes twice: what he has on him or in his mail, or could
// still find here, is there already.
class BoxesOfScene {
 public:
  // Before anything starts: what he has emptied on an earlier visit goes then.
  void note(const Object& anythingInScene);

  void stash(ItemName thing, int64_t amount, const Object& whoLaysIt) const;      // into any of them
  void stow(ItemName thing, const Object* named, const std::string& name) const;  // into that one

 private:
  struct Spot {
    std::string name, kind;  // what stood there, and its template
    Vector3 position;
    Rotation rotation;
    bool isLocked;
  };

  static ContainerObject* putBack(const Spot& spot);

  std::vector<Spot> spots_;
};

}  // namespace QuestScripts
