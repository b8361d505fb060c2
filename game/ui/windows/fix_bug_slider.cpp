/*
 * Gives the object's rectangle its two stored corners again whenever the component is enabled.
 */
#include "game/ui/windows/fix_bug_slider.h"

REGISTER(Corvane::Inventory::FixBugSlider)

namespace Corvane::Inventory {

void FixBugSlider::onEnable() {
  needRectangle(object()).setCorners({positionMin.x, positionMax.y}, {positionMax.x, positionMin.y});
}

}  // namespace Corvane::Inventory
