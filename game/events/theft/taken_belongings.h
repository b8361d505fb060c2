#pragma once

#include <string>

#include "engine/core/component.h"

// The box in which his captors keep what they have taken from the survivor. It holds what the capture has stored under
// the key of its generator, and stores what he leaves in it. So nothing is lost by a death or a renewed place, nothing
// comes twice, and once he has it all there is no box.
class TakenBelongings : public Component {
 public:
  void onStart() override;
  void onDisable() override { write(); }

  // Once this step, "Quest/Node", is over, the place alone remembers what he has left in it.
  std::string fetchedWith;

  FIELDS(fetchedWith)

 private:
  const std::string& key() const;
  bool wasFetched() const;
  void write();

  bool isFilled_ = false;
};
