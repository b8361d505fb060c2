#pragma once

#include "engine/core/component.h"
#include "game/core/place_saving/i_saveable.h"

namespace Corvane::Inventory {

// Keeps what lies in a chest that has always stood in its place, where no location saves it.
class BoxSaver : public Component, public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;

  void onStart() override;

 private:
  std::string key() const;
};

}  // namespace Corvane::Inventory
