#include "game/ui/hud/screen_edge.h"

#include "engine/widgets/drawing/painter.h"

REGISTER(ScreenEdge)

namespace {

constexpr int kStrips = 20;  // along each side

}  // namespace

void ScreenEdge::paint(Painter& painter) const {
  const auto [low, high] = rectangle().area();
  const float width = depth / kStrips;
  for (int strip = 0; strip < kStrips; ++strip) {
    const float outer = static_cast<float>(strip) * width, inner = outer + width;
    const float strength = 1 - inner / depth;
    const Colour colour = shownColour().withAlpha(shownColour().a * strength * strength);
    painter.area({{low.x + outer, low.y}, {low.x + inner, high.y}}, colour);
    painter.area({{high.x - inner, low.y}, {high.x - outer, high.y}}, colour);
    painter.area({{low.x, low.y + outer}, {high.x, low.y + inner}}, colour);
    painter.area({{low.x, high.y - inner}, {high.x, high.y - outer}}, colour);
  }
}
