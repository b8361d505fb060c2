/*
 * Turns the entries of each canvas into triangles and joins all canvases into one list for the
 * window. drawWidgets() has every shown canvas paint itself, which copies unchanged widgets from
 * its former picture and draws the others, and repeats this if the atlas has begun anew meanwhile.
 * Only when something differs does it build the joined list again and count up the version. The
 * picture of a canvas has batches just for widgets with a texture of their own; joining fills the
 * stretches between them with batches of the atlas, which is texture 0.
 */
#include <cmath>

#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/drawing/atlas.h"
#include "engine/widgets/drawing/painter.h"

namespace {

// An atlas that is full begins anew, and what was drawn before has to be drawn again; the second time it is large
// enough.
constexpr int kMostAttempts = 3;
// Shadows and texts may stand over the edge of their widget by so many pixels.
constexpr float kOverhang = 100;

struct Picture {
  DrawList list;
  std::vector<Canvas*> shown;
  unsigned version = 0;
};
PerRun<Picture> picture;

void append(DrawList& list, const DrawList& from, std::size_t firstVertex, std::size_t vertices, std::size_t firstIndex,
            std::size_t indices) {
  // Must be taken before the vertices are added. Copying from vertex 8 into a list of 20 shifts by
  // 12, so index 9 becomes 21. Into a list of 4 the unsigned shift wraps, and adding it wraps
  // back: index 9 becomes 5.
  const auto shift = static_cast<std::uint32_t>(list.vertices.size() - firstVertex);
  const auto vertex = from.vertices.begin() + static_cast<std::ptrdiff_t>(firstVertex);
  list.vertices.insert(list.vertices.end(), vertex, vertex + static_cast<std::ptrdiff_t>(vertices));
  const std::size_t place = list.indices.size();
  list.indices.resize(place + indices);
  for (std::size_t index = 0; index < indices; ++index)
    list.indices[place + index] = from.indices[firstIndex + index] + shift;
}

// From where the last batch ends.
void addBatch(DrawList& list, int texture, std::uint32_t end) {
  const std::uint32_t first =
      list.batches.empty() ? 0 : list.batches.back().firstIndex + list.batches.back().indexCount;
  const Vector2 window = windowSize();
  const DrawClip whole{.right = towardZero(window.x), .bottom = towardZero(window.y)};
  // Nothing lies between two neighbours that both have their own texture, and then no batch is
  // made.
  if (end > first) list.batches.push_back({texture, whole, first, end - first});
}

// Widgets with textures of their own stand between those that share the atlas.
void addCanvas(DrawList& list, const DrawList& canvas) {
  const auto before = static_cast<std::uint32_t>(list.indices.size());
  append(list, canvas, 0, canvas.vertices.size(), 0, canvas.indices.size());
  // With 30 indices before and an own batch of 6 at index 12, the atlas batch ends at 42 and the
  // own one covers 42 to 48. What follows the last own batch stays open, for the next canvas or
  // the closing addBatch() in drawWidgets().
  for (const DrawBatch& own : canvas.batches) {
    addBatch(list, 0, before + own.firstIndex);
    list.textures.push_back(canvas.textures[static_cast<std::size_t>(own.texture)]);
    addBatch(list, static_cast<int>(list.textures.size()) - 1, before + own.firstIndex + own.indexCount);
  }
}

}  // namespace

std::optional<Matrix> Canvas::placeInWindow() const {
  if (space_ == CanvasSpace::Screen) return Matrix();
  const Camera* camera = mainCamera();
  if (!camera || !camera->sees(object().layer())) return std::nullopt;
  const Vector3 place = object().position();
  const Vector3 seen = camera->worldToScreen(place);
  if (seen.z <= 0) return std::nullopt;
  // It always faces the camera, as large as its distance makes it.
  const Vector3 above = camera->worldToScreen(place + camera->object().up());
  // Pixels for one unit at this distance: points at heights 300 and 350 give 50, and a world scale
  // of 0.01 then makes half a pixel per unit of the widgets.
  const float unit = std::hypot(above.x - seen.x, above.y - seen.y);
  const Vector3 size = object().worldScale() * unit;
  // The inverse comes first and takes out the canvas's own place, turn and scale, so widgets keep
  // only their place on the sheet.
  return Matrix::placement({seen.x, seen.y, 0}, Rotation(), {size.x, size.y, 1}) * object().toWorld().inverse();
}

bool Canvas::paint() {
  const bool shown = refresh();
  // A canvas that goes out of sight passes here once more to empty its picture; after that it
  // reports no change.
  if (!shown && picture_.indices.empty()) return false;
  // Read before painting: should the atlas begin anew while the widgets draw, paintedWith_ holds
  // the older number and the next call draws all of them again.
  const unsigned generation = atlas().generation();
  if (shown && painted_ && paintedWith_ == generation) return false;

  const DrawList before = std::exchange(picture_, {});
  if (shown) paintEntries(before, paintedWith_ != generation);
  painted_ = shown;
  paintedWith_ = generation;
  return true;
}

// Most widgets look as they did the last time: their triangles are copied.
void Canvas::paintEntries(const DrawList& before, bool anew) {
  picture_.vertices.reserve(before.vertices.size());
  picture_.indices.reserve(before.indices.size());
  Painter painter(picture_);
  const Area window{{}, windowSize()};
  // Starts without a value, so that the first entry works out its area even with mask −1.
  // Neighbours with the same mask then share it.
  std::optional<int> mask;  // whose area `seen` is
  Area seen;
  for (Entry& entry : entries_) {
    const auto firstVertex = static_cast<std::uint32_t>(picture_.vertices.size());
    const auto firstIndex = static_cast<std::uint32_t>(picture_.indices.size());
    Widget& widget = *entry.widget;
    if (!anew && !entry.moved && widget.painted_) {
      append(picture_, before, entry.part.firstVertex, entry.part.vertices, entry.part.firstIndex, entry.part.indices);
    } else {
      if (std::exchange(mask, entry.mask) != entry.mask) seen = maskArea(entry.mask);
      // Of a long list only what is in sight.
      const Vector2 inSight = entry.place.window.grown(kOverhang).cut(seen.cut(window)).size();
      if (entry.opacity > 0 && inSight.x > 0 && inSight.y > 0) {
        painter.begin(toWindow_ * widget.object().toWorld(), seen, entry.opacity);
        guarded("paint", &widget, [&] { widget.paint(painter); });
      }
    }
    // Written only after the copy above, which still needs the old part to find the triangles in
    // `before`.
    entry.part = {firstVertex, static_cast<std::uint32_t>(picture_.vertices.size()) - firstVertex, firstIndex,
                  static_cast<std::uint32_t>(picture_.indices.size()) - firstIndex};
    auto texture = entry.part.indices ? widget.texture() : nullptr;
    if (texture) {
      // The clip stays empty because addBatch() sets one for the whole window when the canvases
      // are joined.
      picture_.batches.push_back({static_cast<int>(picture_.textures.size()), {}, firstIndex, entry.part.indices});
      picture_.textures.push_back(std::move(texture));
    }
    entry.moved = false;
    widget.painted_ = true;
  }
}

const DrawList& drawWidgets(unsigned* version) {
  const auto shown = shownCanvases();
  // Catches a canvas that came, went or changed its order while no other had to paint.
  bool changed = picture.shown != shown;
  for (int attempt = 0; attempt < kMostAttempts; ++attempt) {
    const unsigned generation = atlas().generation();
    // paint() stands left of the ||, so every canvas paints even after one has changed.
    for (Canvas* canvas : shown) changed = canvas->paint() || changed;
    if (atlas().generation() == generation) break;
  }
  if (changed) {
    DrawList& list = picture.list;
    list.clear();
    list.textures = {atlas().texture()};
    for (const Canvas* canvas : shown) addCanvas(list, canvas->picture());
    addBatch(list, 0, static_cast<std::uint32_t>(list.indices.size()));
    picture.shown = shown;
    ++picture.version;
  }
  if (version) *version = picture.version;
  return picture.list;
}
