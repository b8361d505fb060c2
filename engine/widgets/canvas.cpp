/*
 * Keeps the list of enabled canvases, fits those on the screen to the window and flattens the
 * objects below a root canvas into entries and masks. Changes to the tree only mark that list as
 * stale; refresh() collects it again when needed and then brings the places in the window up to
 * date. Both painting and the search under the pointer begin with refresh(). Entries stand in the
 * order of painting, parents before children, so the pointer search reads them backwards. Masks
 * form chains: each names the index of the one around it, and −1 ends the chain.
 */
#include "engine/widgets/canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/widgets/widget_group.h"

REGISTER(Canvas)

namespace {

PerRun<std::vector<Ref<Canvas>>> canvases;

// Compares class records instead of casting, so a component of a class derived from T, with a
// record of its own, does not match.
template <class T>
T* exactly(Component* component) {
  static const ClassInfo& wanted = ClassInfo::of(typeid(T));
  return &component->classInfo() == &wanted ? static_cast<T*>(component) : nullptr;
}

template <class T>
T* exactlyOn(const Object& object) {
  for (Component* component : object.components()) {
    if (T* found = exactly<T>(component); found && found->isEnabled()) return found;
  }
  return nullptr;
}

}  // namespace

// Passes over a canvas that lies on another enabled one without an order of its own: the root
// above it is the one that collects the object's widgets.
Canvas* Canvas::around(const Object& object) {
  for (const Object* above = &object; above; above = above->parent()) {
    if (Canvas* found = exactlyOn<Canvas>(*above); found && found->isRoot()) return found;
  }
  return nullptr;
}

bool Canvas::isRoot() const {
  if (ownOrder_) return true;
  for (const Object* above = object().parent(); above; above = above->parent()) {
    if (exactlyOn<Canvas>(*above)) return false;
  }
  return true;
}

void Canvas::setOrder(int order) {
  order_ = order;
}

void Canvas::setHasOwnOrder(bool own) {
  if (ownOrder_ == own) return;
  // The sheet is looked up before and after the switch, because the answer changes with ownOrder_:
  // one canvas loses the widgets and another gains them, and both lists must be collected again.
  if (Canvas* sheet = around(object())) sheet->treeChanged();
  ownOrder_ = own;
  if (Canvas* sheet = around(object())) sheet->treeChanged();
}

void Canvas::setSpace(CanvasSpace space) {
  space_ = space;
  onFieldsWritten();
}

void Canvas::setReferenceSize(Vector2 size, float matchHeight) {
  scaling_ = CanvasScaling::ToScreen;
  referenceSize_ = size;
  matchHeight_ = matchHeight;
  onFieldsWritten();
}

void Canvas::setFixedPixels(float scale) {
  scaling_ = CanvasScaling::FixedPixels;
  pixelScale_ = scale;
  onFieldsWritten();
}

void Canvas::setTakesPointer(bool takes) {
  takesPointer_ = takes;
  treeChanged();
}

void Canvas::onEnable() {
  canvases.push_back(this);
  onFieldsWritten();
  if (Canvas* sheet = around(object())) sheet->treeChanged();
}

void Canvas::onDisable() {
  std::erase_if(canvases, [&](const Ref<Canvas>& canvas) { return !canvas || canvas == this; });
  // Entries hold plain pointers to widgets, so none are kept while the canvas is off.
  entries_.clear();
  treeChanged();
  if (Canvas* sheet = around(object())) sheet->treeChanged();
}

void Canvas::onLateFrame() {
  if (!(fittedTo_ == windowSize())) fitScreen();
}

void Canvas::onFieldsWritten() {
  fitScreen();
  treeChanged();
}

// A canvas on the screen covers the window, and one unit of the world is a pixel there.
void Canvas::fitScreen() {
  if (space_ == CanvasSpace::World || (object().parent() && around(*object().parent()))) return;
  fittedTo_ = windowSize();
  const Vector2 times = {fittedTo_.x / referenceSize_.x, fittedTo_.y / referenceSize_.y};
  // With a reference of 1920 x 1080 and a window of 960 x 1080, `times` is 0.5 and 1. kFits takes
  // the smaller, 0.5; matchHeight 1 gives 1, and 0.5 gives their geometric mean, about 0.71.
  scale_ = scaling_ == CanvasScaling::FixedPixels ? pixelScale_
           : matchHeight_ < 0                     ? std::min(times.x, times.y)
                              : std::pow(times.x, 1 - matchHeight_) * std::pow(times.y, matchHeight_);

  Rectangle& sheet = needRectangle(object());
  sheet.setAnchor({0.5f, 0.5f});
  sheet.setPivot({0.5f, 0.5f});
  object().setLocalScale({scale_, scale_, scale_});
  object().setPosition({fittedTo_.x / 2, fittedTo_.y / 2, 0});
  object().setRotation({});  // also below something that stands askew in the world
  // Size times scale must give the window again: 960 x 1080 at a scale of 0.5 makes a sheet of
  // 1920 x 2160 units.
  sheet.setSize(fittedTo_ / scale_);
  pictureChanged();
}

void Canvas::collect() {
  if (collected_ && seenTree_ == object().treeVersion()) return;
  collected_ = true;
  painted_ = false;
  seenTree_ = object().treeVersion();
  entries_.clear();
  masks_.clear();
  collect(object(), -1, 1, takesPointer_);
}

// Walks depth first. Mask, opacity and takesPointer are passed by value, so what an object changes
// reaches its own widgets and its children but not its siblings. A group of 0.5 inside another of
// 0.5 gives 0.25, or 0.5 if the inner one stands alone.
void Canvas::collect(Object& from, int mask, float opacity, bool takesPointer) {
  if (!from.active()) return;
  for (Component* component : from.components()) {
    if (!component->isEnabled()) continue;
    if (const auto* canvas = exactly<Canvas>(component)) {
      // The whole branch is left out, since a canvas with its own order is a root and collects
      // these widgets itself.
      if (canvas != this && canvas->ownOrder_) return;
      takesPointer = takesPointer && canvas->takesPointer_;
    } else if (const auto* group = exactly<WidgetGroup>(component)) {
      opacity = group->standsAlone() ? group->opacity() : opacity * group->opacity();
      takesPointer = group->takesPointer() && (takesPointer || group->standsAlone());
    }
  }
  for (Component* component : from.components()) {
    auto* widget = componentAs<Widget>(component);
    if (!widget || !widget->isRunning()) continue;
    widget->canvas_ = this;
    entries_.push_back({widget, mask, opacity, takesPointer, {&widget->rectangle()}});
  }
  // Comes after the entries of this object, so its own widgets keep the outer mask and only the
  // children are cut by the new one.
  if (exactlyOn<Mask>(from)) {
    masks_.push_back({mask, {&needRectangle(from)}});
    mask = static_cast<int>(masks_.size()) - 1;
  }
  for (Object* child : from.children()) collect(*child, mask, opacity, takesPointer);
}

// Answers whether the area was worked out anew. The comparison does not notice a different
// toWindow, so a canvas in the world, where the camera changes that matrix, has to pass `always`.
bool Canvas::Placed::update(const Matrix& toWindow, bool always) {
  const unsigned now = rectangle->object().placementVersion();
  const Vector2 extent = rectangle->size();
  if (!always && now == placement && extent.x == size.x && extent.y == size.y) return false;
  placement = now;
  size = extent;
  window = rectangle->areaIn(toWindow * rectangle->object().toWorld());
  return true;
}

bool Canvas::refresh() {
  collect();
  const auto place = placeInWindow();
  if (!place) return false;
  // The camera may have moved.
  const bool always = space_ == CanvasSpace::World;
  toWindow_ = *place;
  bool cutAnew = false;
  // The update stands left of the ||, so every mask is brought up to date even after one has
  // moved.
  for (Cutting& mask : masks_) cutAnew = mask.place.update(toWindow_, always) || cutAnew;
  for (Entry& entry : entries_) {
    // A masked widget that stands still may show another part of itself once a mask has moved, so
    // it counts as moved too.
    const bool moved = entry.place.update(toWindow_, always) || (cutAnew && entry.mask >= 0);
    entry.moved = entry.moved || moved;
    if (moved) painted_ = false;
  }
  return true;
}

Area Canvas::maskArea(int mask) const {
  Area left = kEverywhere;
  for (; mask >= 0; mask = masks_[mask].outer) left = left.cut(masks_[mask].place.window);
  return left;
}

std::vector<Widget*> Canvas::widgetsAt(Vector2 point) {
  std::vector<Widget*> found;
  if (!refresh()) return found;
  for (auto entry = entries_.rbegin(); entry != entries_.rend(); ++entry) {
    if (!entry->takesPointer || !entry->place.window.contains(point) || !entry->widget->stopsPointer()) continue;
    // What is turned does not fill its upright area.
    const Matrix toWindow = toWindow_ * entry->widget->object().toWorld();
    const Vector3 inside = toWindow.inverse().point({point.x, point.y, 0});
    if (!entry->place.rectangle->area().contains({inside.x, inside.y})) continue;
    if (entry->mask >= 0 && !maskArea(entry->mask).contains(point)) continue;
    found.push_back(entry->widget);
  }
  return found;
}

std::vector<Canvas*> shownCanvases() {
  std::vector<Canvas*> shown;
  for (const auto& canvas : canvases) {
    if (canvas && canvas->isRunning() && canvas->isRoot()) shown.push_back(canvas);
  }
  // False sorts before true, so at equal order the world comes before the screen: world 0, screen
  // 0, world 1. The stable sort keeps full ties in the order of `canvases`.
  auto place = [](const Canvas* canvas) { return std::pair(canvas->order(), canvas->space() == CanvasSpace::Screen); };
  std::stable_sort(shown.begin(), shown.end(), [&](auto* a, auto* b) { return place(a) < place(b); });
  return shown;
}

std::vector<Widget*> widgetsAt(Vector2 point) {
  std::vector<Widget*> found;
  const auto shown = shownCanvases();
  for (auto canvas = shown.rbegin(); canvas != shown.rend(); ++canvas) {
    const auto here = (*canvas)->widgetsAt(point);
    found.insert(found.end(), here.begin(), here.end());
  }
  return found;
}
