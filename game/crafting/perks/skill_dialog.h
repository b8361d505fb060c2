#pragma once

#include "engine/widgets/controls/control.h"

namespace Corvane::Inventory {

// Says something about a skill; one button closes it.
class SkillDialog : public Component {
 public:
  Ref<Button> agreeButton;

  void onCreate() override;

  FIELDS(agreeButton)
};

}  // namespace Corvane::Inventory
