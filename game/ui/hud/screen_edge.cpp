/*
 * Paints the glow as strips along each side, every one blended from its outer to its inner colour.
 */
#include "game/ui/hud/screen_edge.h"

#include "engine/widgets/drawing/painter.h"

REGISTER(ScreenEdge)

namespace {

constexpr int kStrips = 10;  // along each side

}  // namespace

void ScreenEdge::paint(Painter& painter) const {
  const auto [low, high] = rectangle().area();
  const auto colourAt = [&](int strip) {
    const float strength = 1 - static_cast<float>(strip) / kStrips;
    // Squared, so it fades fast at first: strip 5 has a quarter of the full alpha, and 10, the
    // inner end of the last strip, has none.
    return shownColour().withAlpha(shownColour().a * strength * strength);
  };
  const float width = depth / kStrips;
  for (int strip = 0; strip < kStrips; ++strip) {
    const float from = static_cast<float>(strip) * width, to = from + width;
    // Neighbours share the colour where they meet, so no step shows.
    const Colour outer = colourAt(strip), inner = colourAt(strip + 1);
    painter.area({{low.x + from, low.y}, {low.x + to, high.y}}, {outer, inner, inner, outer});
    painter.area({{high.x - to, low.y}, {high.x - from, high.y}}, {inner, outer, outer, inner});
    painter.area({{low.x, low.y + from}, {high.x, low.y + to}}, inner, outer);
    painter.area({{low.x, high.y - to}, {high.x, high.y - from}}, outer, inner);
  }
}
