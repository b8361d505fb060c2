/*
 * Late in each frame a card returns to its home offset, then steps down below the shown cards of
 * lower order that it would overlap.
 */
#include "game/ui/hud/upper_card.h"

#include <algorithm>

#include "engine/widgets/rectangle.h"

REGISTER(UpperCard)

namespace {

constexpr float kGap = 10;

}  // namespace

void UpperCard::onCreate() {
  home_ = needRectangle(object()).offset();
}

void UpperCard::onLateFrame() {
  Rectangle& own = needRectangle(object());
  if (own.height() <= 0) return;
  own.setOffset(home_);
  std::vector<const UpperCard*> before;
  std::ranges::copy_if(Shown<UpperCard>::all(), std::back_inserter(before),
                       [&](const UpperCard* other) { return other->order < order; });
  std::ranges::sort(before, {}, &UpperCard::order);
  for (const UpperCard* other : before) {
    const Area taken = needRectangle(other->object()).worldArea(), wanted = own.worldArea();
    const float pixels = wanted.size().y / own.height();
    const bool isCovered = wanted.low.y < taken.high.y && taken.low.y - kGap * pixels < wanted.high.y;
    // With its top at 100, the taken low edge at 80 and 2 pixels per unit, it moves down 20 / 2 +
    // 10 = 20 units.
    if (isCovered) own.setOffset(own.offset() - Vector2{0, (wanted.high.y - taken.low.y) / pixels + kGap});
  }
}
