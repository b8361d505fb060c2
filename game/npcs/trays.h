#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// Stands on a window in which the survivor lays out things of his own for somebody: each collection in it that has an
// `ObjectSaverLoader` is a tray. The things stay his. They are saved with his bag, and come back when the window closes
// or, if the game ended before that, when it starts again. What finds no room in the bag comes by mail.
class Trays : public Component {
 public:
  std::vector<ItemCollectionBase*> all() const;

  void onStart() override;
  int startOrder() const override { return kAfterTheBagHasLoaded; }

 private:
  static constexpr int kAfterTheBagHasLoaded = 4;

  void handBack();
};

}  // namespace Corvane::Inventory
