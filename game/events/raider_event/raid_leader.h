#pragma once

#include "engine/core/component.h"

// Stands on the raider who leads an attack on the home, and whom nothing kills. When the last of his men has fallen, he
// is gone in a cloud of smoke.
class RaidLeader : public Component {
 public:
  void onStart() override { start(leaveWhenAlone()); }

  Ref<Object> smoke;
  std::string farewell;  // a term

  FIELDS(smoke, farewell)

 private:
  Routine leaveWhenAlone();
};
