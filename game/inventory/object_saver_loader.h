#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Inventory {

// Keeps the contents of a bag, a box or a bench from one run to the next.
class ObjectSaverLoader : public Component {
 public:
  static inline PerRun<std::vector<Ref<ObjectSaverLoader>>> loaders;

  virtual void Save(bool anyway) = 0;
  virtual std::string saveName() const = 0;
};

}  // namespace Corvane::Inventory
