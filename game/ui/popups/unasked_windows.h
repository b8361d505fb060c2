#pragma once

#include "engine/core/component.h"

// The game opens windows of its own accord: news, presents, offers, the journal at a new chapter. In the first hour of
// play only the present that welcomes him home comes, and later one in twenty minutes at most: never while somebody
// speaks, while the survivor fights or walks, or before he has got back the bag that he has dropped. All others wait
// behind their badges for a later occasion. This counts the time that has been played.
class UnaskedWindows : public Component {
 public:
  static bool mayOpen();
  static void noteOpened();
  static void beginCounting();  // for a new game

  void onFrame() override;

 private:
  double seconds_ = 0;  // that are not counted yet
};
