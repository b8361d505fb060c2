/*
 * Scales the object and its offset by the height of the parent's rectangle, checked in each late
 * frame. Both are worked out from the values stored at creation, so the shrinking does not add up
 * over the frames.
 */
#include "game/ui/windows/page_height_fitter.h"

REGISTER(Corvane::Inventory::PageHeightFitter)

namespace Corvane::Inventory {

namespace {

constexpr float kSameSquared = 1e-10f;

}  // namespace

void PageHeightFitter::onCreate() {
  _rt = &needRectangle(object());
  _basePosition = _rt->offset();
  _baseScale = object().localScale();
}

void PageHeightFitter::onLateFrame() {
  const Rectangle* sheet = object().parent() ? rectangleOf(*object().parent()) : nullptr;
  if (!sheet || referenceHeight <= 0 || sheet->height() <= 0) return;
  // A sheet of 810 against a reference of 1080 gives 0.75; one of 1200 is held at 1, so the page
  // does not grow.
  const float factor = std::min(sheet->height() / referenceHeight, 1.0f);
  const Vector2 position = _basePosition * factor;
  const Vector3 scale = _baseScale * factor;
  if ((_rt->offset() - position).squaredLength() >= kSameSquared) _rt->setOffset(position);
  if ((object().localScale() - scale).squaredLength() >= kSameSquared) object().setLocalScale(scale);
}

}  // namespace Corvane::Inventory
