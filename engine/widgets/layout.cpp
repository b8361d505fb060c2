/*
 * Sizes and places rectangles by what their content needs. A change queues the topmost object that
 * depends on it, and layoutQueued later arranges the queued trees, first the widths and then the
 * heights, since the height of a wrapped text follows from its width. On the way down a tree,
 * FitContent sizes an object by needOf, and the object's Layout then places the children within
 * that size. Needs are kept on the rectangles and marked with layoutRound, so that nested layouts
 * don't measure the same content again.
 */
#include "engine/widgets/layout.h"

#include <algorithm>

#include "engine/core/run.h"

REGISTER(LayoutHint)
REGISTER(FitContent)
REGISTER(Padding)
REGISTER(Layout)
REGISTER(LineLayout)
REGISTER(Row)
REGISTER(Column)
REGISTER(Grid)
REGISTER(Flow)

namespace {

// Layouts whose results change what they were worked out from settle after a few rounds or not at all.
constexpr int kMostRounds = 8;

PerRun<std::vector<Ref<Object>>> waiting;
// Needs are worked out once in each round; outside of one they can change with every call.
PerRun<unsigned> layoutRound;
PerRun<bool> arranging;

const FrameSystem laying(Turn::Draw, &layoutQueued);

float along(Vector2 v, Axis axis) {
  return axis == Axis::Width ? v.x : v.y;
}

void setAlong(Rectangle& rectangle, Axis axis, float length) {
  axis == Axis::Width ? rectangle.setWidth(length) : rectangle.setHeight(length);
}

// A hint replaces what the content measured, value by value. Below 0 it has no say; 0 does count
// and can lower a need.
void takeHint(const LayoutHint& hint, Axis axis, Need& need) {
  if (along(hint.least, axis) >= 0) need.least = along(hint.least, axis);
  if (along(hint.wanted, axis) >= 0) need.wanted = along(hint.wanted, axis);
  if (along(hint.stretch, axis) >= 0) need.stretch = along(hint.stretch, axis);
}

// What a row does not resize needs just the room that it has.
Need needOfPart(const Rectangle& part, Axis axis, bool isResized) {
  if (isResized) return needOf(part.object(), axis);
  const float length = along(part.size(), axis);
  return {.least = length, .wanted = length};
}

// Rectangles whose own size follows from their content, or whose place among others does.
bool dependsOnContent(const Object& object) {
  return object.find<FitContent>() || object.find<Layout>();
}

// Works from the parent down, because a layout reads the size of its own rectangle, which the
// layout above may just have set. An inactive object ends the way for its whole subtree.
void arrangeTree(Object& object, Axis axis) {
  if (!object.active()) return;
  if (const auto* fit = object.find<FitContent>(); fit && (axis == Axis::Width ? fit->width : fit->height)) {
    const Need need = needOf(object, axis);
    setAlong(needRectangle(object), axis, std::max(need.least, need.wanted));
  }
  if (auto* layout = object.find<Layout>(); layout && layout->isEnabled())
    guarded("arrange", layout, [&] { layout->arrange(axis); });
  for (Object* child : object.children()) arrangeTree(*child, axis);
}

}  // namespace

// Needs of several components are combined by the largest value, then the first enabled hint
// overrides them. A kept need is read only while arranging and in its own round. Calls from
// elsewhere write it too, but layoutNow raises the round before it arranges, so those values are
// not taken over.
Need needOf(const Object& object, Axis axis) {
  Rectangle* rectangle = rectangleOf(object);
  auto* known = rectangle ? &rectangle->needs_[static_cast<int>(axis)] : nullptr;
  if (known && arranging && known->round == layoutRound) return known->need;

  Need need;
  const LayoutHint* hint = nullptr;
  bool measured = false;
  for (Component* component : object.components()) {
    if (!component->isEnabled()) continue;
    if (const auto* content = componentAs<const Measured>(component)) {
      const Need own = content->need(axis);
      need.least = std::max(need.least, own.least);
      need.wanted = std::max(need.wanted, own.wanted);
      need.stretch = std::max(need.stretch, own.stretch);
      measured = true;
    } else if (!hint) {
      hint = componentAs<const LayoutHint>(component);
    }
  }
  // What has no content to measure wants to stay as it is.
  if (!measured && !hint && rectangle) need.wanted = along(rectangle->size(), axis);
  if (hint) takeHint(*hint, axis, need);
  need.wanted = std::max(need.wanted, need.least);
  if (known) *known = {need, static_cast<unsigned&>(layoutRound)};
  return need;
}

// Climbs as long as the parent depends on its content, since a change below may alter the sizes
// above. The topmost such object is queued only once and covers the whole chain.
void queueLayout(Object& object) {
  if (!Run::exists()) return;
  Object* top = &object;
  while (top->parent() && dependsOnContent(*top->parent())) top = top->parent();
  if (!dependsOnContent(*top)) return;
  if (std::find(waiting.begin(), waiting.end(), top) == waiting.end()) waiting.push_back(top);
}

void queueLayoutAround(Object& object) {
  queueLayout(object.parent() && dependsOnContent(*object.parent()) ? *object.parent() : object);
}

void layoutNow(Object& object) {
  for (const Axis axis : {Axis::Width, Axis::Height}) {
    // A new round drops the kept needs, so that heights aren't taken from before the widths were
    // set.
    ++layoutRound;
    arranging = true;
    arrangeTree(object, axis);
  }
  arranging = false;
}

void layoutQueued() {
  for (int turn = 0; turn < kMostRounds && !waiting.empty(); ++turn) {
    // The list is emptied before the work, so that what is queued meanwhile waits for the next
    // turn and doesn't disturb this loop.
    for (const auto& object : std::exchange(static_cast<std::vector<Ref<Object>>&>(waiting), {})) {
      if (object && object->activeInScene()) layoutNow(*object);
    }
  }
  // What is still queued after the last turn is dropped until something queues it again.
  waiting.clear();
}

void LayoutHint::set(Vector2 wantedSize, Vector2 share) {
  wanted = wantedSize;
  stretch = share;
  queueLayoutAround(object());
}

void LayoutHint::onEnable() {
  queueLayoutAround(object());
}

void FitContent::onEnable() {
  queueLayoutAround(object());
}

void Layout::setPadding(Padding padding) {
  padding_ = padding;
  changed();
}

void Layout::setAlign(Vector2 align) {
  align_ = align;
  changed();
}

void Layout::changed() {
  queueLayoutAround(object());
}

void Layout::onLateFrame() {
  if (seenTree_ == object().treeVersion()) return;
  seenTree_ = object().treeVersion();
  changed();
}

// Inactive and ignored children take no place, so gaps and cells close up over them. The order of
// the children is the order of the places.
std::vector<Rectangle*> Layout::entries() const {
  std::vector<Rectangle*> found;
  for (Object* child : object().children()) {
    if (!child->active()) continue;
    const auto* hint = child->find<LayoutHint>();
    if (hint && hint->ignored) continue;
    if (Rectangle* rectangle = rectangleOf(*child)) found.push_back(rectangle);
  }
  return found;
}

float Layout::startWith(float leftOver, Axis axis) const {
  // Starts on the height axis count downwards, while align_.y is 1 at the top. With 100 left over,
  // 1 starts right after the padding and 0 starts 100 further down.
  return padding_.before(axis) + leftOver * (axis == Axis::Width ? align_.x : 1 - align_.y);
}

void Layout::place(Rectangle& child, Axis axis, float start, float length) {
  Vector2 low = child.lowAnchor(), high = child.highAnchor(), offset = child.offset(), size = child.extraSize();
  if (axis == Axis::Width) {
    low.x = high.x = 0;
    offset.x = start + length * child.pivot().x;
    size.x = length;
  } else {
    low.y = high.y = 1;
    offset.y = -start - length * (1 - child.pivot().y);
    size.y = length;
  }
  child.setAnchors(low, high);
  child.setExtraSize(size);
  child.setOffset(offset);
}

void LineLayout::setSpacing(float spacing) {
  if (std::exchange(spacing_, spacing) != spacing) changed();
}

void LineLayout::setResizes(bool length, bool breadth) {
  resizesLength_ = length;
  resizesBreadth_ = breadth;
  changed();
}

// Lengths add up along the line, while across it the largest counts. Three children of 50 with a
// spacing of 10 need 170 along the line, plus padding.
Need LineLayout::need(Axis axis) const {
  Need sum;
  const auto children = entries();
  for (const Rectangle* child : children) {
    const Need need = needOfPart(*child, axis, axis == direction() ? resizesLength_ : resizesBreadth_);
    if (axis == direction()) {
      sum.least += need.least;
      sum.wanted += need.wanted;
    } else {
      sum.least = std::max(sum.least, need.least);
      sum.wanted = std::max(sum.wanted, need.wanted);
    }
    sum.stretch = std::max(sum.stretch, need.stretch);
  }
  const float gaps =
      axis == direction() && !children.empty() ? spacing_ * (static_cast<float>(children.size()) - 1) : 0;
  sum.least += padding_.along(axis) + gaps;
  sum.wanted += padding_.along(axis) + gaps;
  return sum;
}

void LineLayout::arrange(Axis axis) {
  auto children = entries();
  if (reversed_) std::reverse(children.begin(), children.end());
  axis == direction() ? arrangeAlong(axis, children) : arrangeAcross(axis, children);
}

void LineLayout::arrangeAlong(Axis axis, const std::vector<Rectangle*>& children) {
  std::vector<Need> needs;
  float least = 0, wanted = 0, stretch = 0;
  for (const Rectangle* child : children) {
    const Need& need = needs.emplace_back(needOfPart(*child, axis, resizesLength_));
    least += need.least;
    wanted += need.wanted;
    stretch += need.stretch;
  }

  const float gaps = children.empty() ? 0 : spacing_ * (static_cast<float>(children.size()) - 1);
  const float room = along(needRectangle(object()).size(), axis) - padding_.along(axis) - gaps;
  // Too little room is shared between the least and the wanted lengths; too much goes to those that stretch.
  const float ease = partOfWay(least, wanted, room);
  const float left = std::max(0.0f, room - wanted);
  const float share = stretch > 0 ? left / stretch : 0;

  float start = startWith(stretch > 0 ? 0 : left, axis);
  for (std::size_t place = 0; place < children.size(); ++place) {
    const Need& need = needs[place];
    // Two children with least 40 and wanted 100 get 70 in a room of 140, which is halfway between
    // 80 and 200. In a room of 300 with stretches of 1 and 3, a share is 25 and they get 125 and
    // 175.
    const float length = wanted > room ? mix(need.least, need.wanted, ease) : need.wanted + need.stretch * share;
    // The loop variable hides the method of the same name, so the class has to be named.
    Layout::place(*children[place], axis, start, length);
    start += length + spacing_;
  }
}

void LineLayout::arrangeAcross(Axis axis, const std::vector<Rectangle*>& children) {
  const float room = along(needRectangle(object()).size(), axis) - padding_.along(axis);
  for (Rectangle* child : children) {
    const float length = resizesBreadth_ ? room : along(child->size(), axis);
    place(*child, axis, startWith(room - length, axis), length);
  }
}

void Grid::setCellSize(Vector2 cellSize) {
  cellSize_ = cellSize;
  changed();
}

void Grid::setSpacing(Vector2 spacing) {
  spacing_ = spacing;
  changed();
}

void Grid::setColumns(int columns) {
  if (std::exchange(columns_, columns) != columns) changed();
}

// Rounds up, so 7 cells in 3 columns take 3 rows. A fixed number of columns goes before a fixed
// number of rows.
GridPoint Grid::shape(int cells) const {
  auto partsFor = [&](int whole) { return whole > 0 ? (cells + whole - 1) / whole : 0; };
  if (columns_ > 0) return {columns_, partsFor(columns_)};
  if (rows_ > 0) return {partsFor(rows_), rows_};
  // The last column needs no gap after it, so one gap is added to the room: 320 without padding,
  // cells of 100 and gaps of 10 give 330 / 110, or 3 columns. The small addend below keeps a
  // rounding error from losing a column.
  const float room = needRectangle(object()).width() - padding_.along(Axis::Width) + spacing_.x;
  const int columns = std::max(1, towardZero(room / (cellSize_.x + spacing_.x) + 0.001f));
  return {columns, partsFor(columns)};
}

Need Grid::need(Axis axis) const {
  const GridPoint cells = shape(static_cast<int>(entries().size()));
  const int count = axis == Axis::Width ? cells.x : cells.y;
  const float gap = along(spacing_, axis);
  const float length = padding_.along(axis) + (along(cellSize_, axis) + gap) * static_cast<float>(count) - gap;
  // As many columns as fit can do with one.
  const bool free = axis == Axis::Width && columns_ <= 0 && rows_ <= 0;
  return {.least = free ? along(cellSize_, axis) + padding_.along(axis) : length, .wanted = length};
}

void Grid::arrange(Axis axis) {
  const auto children = entries();
  const int count = static_cast<int>(children.size());
  const GridPoint cells = shape(count);
  // Only as many columns and rows as there are children count for the alignment: 2 children in 5
  // columns, with cells of 100 and gaps of 10, use 210 and not 540.
  const Vector2 used = (cellSize_ + spacing_) * Vector2{static_cast<float>(std::min(cells.x, std::max(count, 1))),
                                                        static_cast<float>(std::min(cells.y, std::max(count, 1)))} -
                       spacing_;
  const float free = along(needRectangle(object()).size(), axis) - padding_.along(axis) - along(used, axis);
  const float first = startWith(free, axis);
  const float step = along(cellSize_ + spacing_, axis);

  for (int place = 0; place < count; ++place) {
    GridPoint cell = downFirst_ ? GridPoint{place / std::max(1, cells.y), place % std::max(1, cells.y)}
                                : GridPoint{place % cells.x, place / cells.x};
    if (fromRight_) cell.x = cells.x - 1 - cell.x;
    if (fromBottom_) cell.y = cells.y - 1 - cell.y;
    const int index = axis == Axis::Width ? cell.x : cell.y;
    Layout::place(*children[place], axis, first + step * static_cast<float>(index), along(cellSize_, axis));
  }
}

void Flow::setSpacing(Vector2 spacing) {
  spacing_ = spacing;
  changed();
}

std::vector<int> Flow::lines(const std::vector<Rectangle*>& parts) const {
  const float room = needRectangle(object()).width() - padding_.along(Axis::Width);
  std::vector<int> lines;
  int line = 0;
  float used = 0;
  for (const Rectangle* part : parts) {
    const float width = needOf(part->object(), Axis::Width).wanted;
    const auto* hint = part->object().find<LayoutHint>();
    if (used > 0 && (used + width > room + 0.01f || (hint && hint->beginsLine))) {
      ++line;
      used = 0;
    }
    used += width + spacing_.x;
    lines.push_back(line);
  }
  return lines;
}

// The least width is that of the widest part, with the parts below each other; the wanted width
// holds them in one line. The height has no leeway, because the breaks follow from the present
// width.
Need Flow::need(Axis axis) const {
  const auto parts = entries();
  Need whole;
  if (axis == Axis::Width) {
    for (const Rectangle* part : parts) {
      const Need need = needOf(part->object(), axis);
      whole.least = std::max(whole.least, need.wanted);
      whole.wanted += need.wanted + (whole.wanted > 0 ? spacing_.x : 0);
    }
  } else {
    const auto lines = this->lines(parts);
    std::vector<float> heights(lines.empty() ? 0 : lines.back() + 1);
    for (std::size_t place = 0; place < parts.size(); ++place)
      heights[lines[place]] = std::max(heights[lines[place]], needOf(parts[place]->object(), axis).wanted);
    for (const float height : heights) whole.wanted += height + (whole.wanted > 0 ? spacing_.y : 0);
    whole.least = whole.wanted;
  }
  whole.least += padding_.along(axis);
  whole.wanted += padding_.along(axis);
  return whole;
}

void Flow::arrange(Axis axis) {
  const auto parts = entries();
  const auto lines = this->lines(parts);
  const float room = needRectangle(object()).width() - padding_.along(Axis::Width);
  float top = padding_.top;
  for (std::size_t first = 0, end = 0; first < parts.size(); first = end) {
    float wanted = 0, stretch = 0, height = 0;
    for (end = first; end < parts.size() && lines[end] == lines[first]; ++end) {
      // These needs are along the axis of the present pass. The sums of wanted and stretch serve
      // only the widths, and height serves only the tops of the lines; what is worked out for the
      // other axis doesn't reach place().
      const Need need = needOf(parts[end]->object(), axis);
      wanted += need.wanted + (end > first ? spacing_.x : 0);
      stretch += need.stretch;
      height = std::max(height, need.wanted);
    }
    const float share = stretch > 0 ? std::max(0.0f, room - wanted) / stretch : 0;
    float left = startWith(stretch > 0 ? 0 : std::max(0.0f, room - wanted), Axis::Width);
    for (std::size_t part = first; part < end; ++part) {
      const Need need = needOf(parts[part]->object(), axis);
      // A part wider than the room is narrowed to it. Heights are not stretched, so the parts of a
      // line share their upper edge and may end at different depths.
      const float length = axis == Axis::Width ? std::min(room, need.wanted + need.stretch * share) : need.wanted;
      place(*parts[part], axis, axis == Axis::Width ? left : top, length);
      left += length + spacing_.x;
    }
    top += height + spacing_.y;
  }
}
