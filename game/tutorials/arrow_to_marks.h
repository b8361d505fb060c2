#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"

class PointerHandler;

// Lets the arrow at the survivor's feet lead him to the mark of his step, around whatever is in the way, and out again
// once he is done in a place. It hangs beside the arrow, and comes before the paths that a place has laid.
class ArrowToMarks : public Component {
 public:
  void onStart() override;

  std::vector<std::string> quests;  // in which he is led; in the others he has learnt to read the small map

  FIELDS(quests)

 private:
  struct Mark {
    std::string step;
    Vector3 place;
  };

  Routine lead();
  std::optional<Mark> nearestMark() const;
  std::optional<Mark> wayOut() const;

  std::vector<std::string> unfinished_;  // when he came
};
