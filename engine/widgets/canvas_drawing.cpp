#include <cmath>

#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/painter.h"

namespace {

// An atlas that is full begins anew, and what was drawn before has to be drawn again; the second time it is large
// enough.
constexpr int kMostAttempts = 3;

struct Picture {
  DrawList list;
  std::vector<Canvas*> shown;
  unsigned version = 0;
};
PerRun<Picture> picture;

void append(DrawList& list, const DrawList& part) {
  const auto first = static_cast<std::uint32_t>(list.vertices.size());
  list.vertices.insert(list.vertices.end(), part.vertices.begin(), part.vertices.end());
  for (const std::uint32_t index : part.indices) list.indices.push_back(first + index);
}

}  // namespace

std::optional<Matrix> Canvas::placeInWindow() const {
  if (space_ == CanvasSpace::Screen) return Matrix();
  const Camera* camera = mainCamera();
  if (!camera) return std::nullopt;
  const Vector3 place = object().position();
  const Vector3 seen = camera->worldToScreen(place);
  if (seen.z <= 0) return std::nullopt;
  // It always faces the camera, as large as its distance makes it.
  const Vector3 above = camera->worldToScreen(place + camera->object().up());
  const float unit = std::hypot(above.x - seen.x, above.y - seen.y);
  const Vector3 size = object().worldScale() * unit;
  return Matrix::placement({seen.x, seen.y, 0}, Rotation(), {size.x, size.y, 1}) * object().toWorld().inverse();
}

bool Canvas::paint() {
  const bool shown = refresh();
  if (!shown && picture_.indices.empty()) return false;
  if (shown && painted_ && paintedWith_ == atlas().generation()) return false;
  painted_ = shown;
  paintedWith_ = atlas().generation();
  picture_.clear();
  if (!shown) return true;

  Painter painter(picture_);
  int mask = -2;
  Area seen;
  for (const Entry& entry : entries_) {
    if (entry.opacity <= 0) continue;
    if (std::exchange(mask, entry.mask) != entry.mask) seen = maskArea(entry.mask);
    painter.begin(toWindow_ * entry.widget->object().toWorld(), seen, entry.opacity);
    entry.widget->paint(painter);
  }
  return true;
}

const DrawList& drawWidgets(unsigned* version) {
  const auto shown = shownCanvases();
  bool changed = picture.shown != shown;
  for (int attempt = 0; attempt < kMostAttempts; ++attempt) {
    const unsigned generation = atlas().generation();
    for (Canvas* canvas : shown) changed = canvas->paint() || changed;
    if (atlas().generation() == generation) break;
  }
  if (changed) {
    DrawList& list = picture.list;
    list.clear();
    for (const Canvas* canvas : shown) append(list, canvas->picture());
    const Vector2 window = windowSize();
    list.textures = {atlas().texture()};
    const DrawClip whole{.right = towardZero(window.x), .bottom = towardZero(window.y)};
    list.batches = {DrawBatch{0, whole, 0, static_cast<std::uint32_t>(list.indices.size())}};
    picture.shown = shown;
    ++picture.version;
  }
  if (version) *version = picture.version;
  return picture.list;
}
