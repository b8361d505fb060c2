#include "engine/widgets/label.h"

REGISTER(Label)

void Label::setText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  textChanged();
}

void Label::setSize(float size) {
  if (size_ == size) return;
  size_ = size;
  textChanged();
}

void Label::setBold(bool bold) {
  if (bold_ == bold) return;
  bold_ = bold;
  textChanged();
}

void Label::setAlign(TextAlign align, TextPlace place) {
  align_ = align;
  place_ = place;
  changed();
}

void Label::setWraps(bool wraps) {
  if (wraps_ == wraps) return;
  wraps_ = wraps;
  textChanged();
}

void Label::setFits(bool fits, float smallest) {
  fits_ = fits;
  smallest_ = smallest;
  textChanged();
}

void Label::setSpills(bool spills) {
  spills_ = spills;
  changed();
}

void Label::onFieldsWritten() {
  textChanged();
}

void Label::textChanged() {
  shown_.known = false;
  contentChanged();
}

TextStyle Label::style(float size) const {
  return {.size = size, .bold = bold_, .tags = tags_, .wraps = wraps_, .lineSpacing = lineSpacing_};
}

TextBlock Label::measured(float width) const {
  return TextBlock(text_, style(size_), width);
}

float Label::wantedWidth() const {
  return measured(0).size().x;
}

float Label::wantedHeight() const {
  return measured(rectangle().width()).size().y;
}

const TextBlock& Label::block() const {
  const Vector2 room = rectangle().size();
  const bool sameRoom = shown_.room.x == room.x && (!fits_ || shown_.room.y == room.y);
  if (shown_.known && sameRoom) return shown_.block;

  auto fits = [&](const TextBlock& block) { return block.size().y <= room.y && (wraps_ || block.size().x <= room.x); };
  shown_ = {.block = measured(room.x), .room = room, .size = size_, .known = true};
  if (!fits_ || fits(shown_.block)) return shown_.block;

  // The largest whole size at which everything fits.
  int low = static_cast<int>(std::min(smallest_, size_)), high = static_cast<int>(size_);
  while (low < high) {
    const int middle = (low + high + 1) / 2;
    fits(TextBlock(text_, style(static_cast<float>(middle)), room.x)) ? low = middle : high = middle - 1;
  }
  shown_.size = static_cast<float>(low);
  shown_.block = TextBlock(text_, style(shown_.size), room.x);
  return shown_.block;
}

float Label::shownSize() const {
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
