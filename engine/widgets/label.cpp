/*
 * Breaks a text into lines for its rectangle, tells layouts how much room it needs and draws it
 * with its shadow. Changes to the text or its style go through textChanged, which drops two
 * stores: shown_ for painting and wanted_ for layouts. Const methods fill them again on demand.
 * The block that block() returns lies in shown_, so its content is replaced when the text or the
 * room changes.
 */
#include "engine/widgets/label.h"

#include "engine/widgets/drawing/painter.h"

REGISTER(Label)

namespace {

// A shadow lies all round the letters, most of it below, so that they stand out from pale ground too. In text sizes.
constexpr Vector2 kShadowShifts[] = {{-0.04f, 0.03f}, {0.04f, 0.03f}, {-0.04f, -0.06f}, {0.04f, -0.06f}};
constexpr float kShadowStrength = 0.6f;
constexpr float kWidestShadow = 36;  // of that size; round larger letters its four copies would be seen as steps

}  // namespace

void Label::setText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  textChanged();
}

void Label::setSize(float size) {
  if (std::exchange(size_, size) != size) textChanged();
}

void Label::setBold(bool bold) {
  if (std::exchange(bold_, bold) != bold) textChanged();
}

void Label::setAlign(TextAlign align, TextPlace place) {
  align_ = align;
  place_ = place;
  // Alignment is applied while painting, so the broken text and its measures stay valid.
  changed();
}

void Label::setFits(bool fits, float smallest) {
  fits_ = fits;
  smallest_ = smallest;
  textChanged();
}

void Label::setTags(bool tags) {
  if (std::exchange(tags_, tags) != tags) textChanged();
}

void Label::onFieldsWritten() {
  textChanged();
}

void Label::textChanged() {
  shown_.known = false;
  wanted_ = {};
  contentChanged();
}

TextStyle Label::style(float size) const {
  return {.size = size, .bold = bold_, .tags = tags_, .wraps = wraps_, .lineSpacing = lineSpacing_};
}

TextBlock Label::measured(float width) const {
  return TextBlock(text_, style(size_), width);
}

float Label::wantedWidth() const {
  if (wanted_.width < 0) wanted_.width = measured(0).size().x;
  return wanted_.width;
}

float Label::wantedHeight() const {
  const float room = rectangle().width();
  // A height belongs to one width, so a new width measures again, while the wanted width is kept.
  if (wanted_.height < 0 || wanted_.room != room) wanted_ = {wanted_.width, measured(room).size().y, room};
  return wanted_.height;
}

const TextBlock& Label::block() const {
  const Vector2 room = rectangle().size();
  // The height of the room matters only when the text is shrunk to fit; otherwise the broken lines
  // are kept.
  const bool sameRoom = shown_.room.x == room.x && (!fits_ || shown_.room.y == room.y);
  if (shown_.known && sameRoom) return shown_.block;

  auto fits = [&](const TextBlock& block) {
    return block.size().y <= room.y && block.size().x <= room.x + 0.01f && !block.breaksWords();
  };
  shown_ = {.block = measured(room.x), .room = room, .size = size_, .known = true};
  if (!fits_ || fits(shown_.block)) return shown_.block;

  // The largest whole size at which everything fits.
  int low = static_cast<int>(std::min(smallest_, size_)), high = static_cast<int>(size_);
  // Between 14 and 28 the first try is 21. Rounding the middle up makes low grow with each
  // success; rounded down, 14 and 15 could give 14 for ever. If nothing fits, the smallest size is
  // used all the same.
  while (low < high) {
    const int middle = (low + high + 1) / 2;
    fits(TextBlock(text_, style(static_cast<float>(middle)), room.x)) ? low = middle : high = middle - 1;
  }
  shown_.size = static_cast<float>(low);
  shown_.block = TextBlock(text_, style(shown_.size), room.x);
  return shown_.block;
}

float Label::shownSize() const {
  // Called for its side effect: it brings shown_ up to date before the size is read.
  block();
  return shown_.size;
}

bool Label::isCutOff() const {
  const Vector2 needed = block().size(), room = rectangle().size();
  return needed.y > room.y + 0.5f || (!wraps_ && needed.x > room.x + 0.5f);
}

Need Label::need(Axis axis) const {
  // Along its width a text can do with less, as long as it may wrap; its height then follows.
  if (axis == Axis::Height) {
    const float height = wantedHeight();
    return {.least = height, .wanted = height};
  }
  const float width = wantedWidth();
  return {.least = wraps_ || fits_ ? 0 : width, .wanted = width};
}

void Label::paint(Painter& painter) const {
  const TextBlock& shown = block();
  const Area room = rectangle().area();
  const Vector2 left = room.size() - shown.size();
  const float down = place_ == TextPlace::Top ? 0 : place_ == TextPlace::Middle ? left.y / 2 : left.y;
  // A text taller than its room is held at the upper edge, so that its end is lost and not its
  // beginning. With 40 of room and 60 of text, Middle gives -10, which becomes 0 unless the text
  // may spill.
  const float top = room.high.y - (spills_ ? down : std::max(0.0f, down));

  const bool cut = !spills_ && shown.size().x > room.size().x + 1;
  if (cut) {
    painter.cut(room.high, {0, -1});
    painter.cut(room.low, {0, 1});
  }
  for (const auto& line : shown.lines()) {
    // What finds no room below is left out, but never the first line.
    const bool fits = top + line.top - line.height * 0.8f >= room.low.y;
    if (!fits && !spills_ && line.first > 0) break;
    const float free = room.size().x - line.width;
    const float start = align_ == TextAlign::Left ? 0 : align_ == TextAlign::Centre ? free / 2 : free;
    const Vector2 corner{room.low.x + (spills_ ? start : std::max(0.0f, start)), top};
    for (const Vector2 shift : kShadowShifts) {
      const Vector2 place = corner + shift * std::min(size_, kWidestShadow);
      if (shadow_) painter.text(shown, line, place, {0, 0, 0, shownColour().a * kShadowStrength});
    }
    painter.text(shown, line, corner, shownColour());
  }
  // Takes back just the two cuts made above and leaves those made before.
  if (cut) painter.endCuts(painter.cuts() - 2);
}
