/*
 * Sets scale, size, anchor or rotation of the widget that each script stands on. Some scripts
 * judge the window's shape through isVeryWide(), one asks the GameManager for its class of ratio,
 * and the mirroring ones ask the localisation for the direction of writing. Some act once, when
 * created or enabled, while the grid and the background keep following changes for as long as they
 * run.
 */
#include "game/ui/helpers/screen_fitting.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/platform/window.h"
#include "engine/widgets/controls/dropdown.h"
#include "engine/widgets/layout.h"
#include "game/core/game_manager.h"
#include "game/ui/helpers/aspect_ratio.h"

REGISTER(UIElementScale)
REGISTER(WindowScale)
REGISTER(SetScaleOfRatio)
REGISTER(UIBackgroundAspectFiller)
REGISTER(RectFlip)
REGISTER(RectFlipDropdown)
REGISTER(SetLocalPositionToZerosBehaviour)
REGISTER(scrollbarScript)

namespace {

constexpr float kNarrowedScale = 0.8f;
constexpr float kNarrowedBy = 60;
constexpr float kHandleSize = 0.3f;

bool isVeryWide() {
  // The height is passed first, so y over x is width over height: 2400 by 1080 gives about 2.2 and
  // counts, 1920 by 1080 gives about 1.8 and doesn't.
  const Vector2 shape = AspectRatio::GetAspectRatio({windowSize().y, windowSize().x});
  return shape.y / shape.x >= 2;
}

}  // namespace

void UIElementScale::onCreate() {
  if (!isVeryWide()) return;
  Rectangle& place = needRectangle(object());
  object().setLocalScale({kNarrowedScale, kNarrowedScale, 1});
  place.setOffset(place.offset() + Vector2{kNarrowedBy, 0});
  place.setExtraSize(place.extraSize() - Vector2{kNarrowedBy, 0});
}

void UIElementScale::onEnable() {
  if (object().find<Grid>()) start(UpdateReScale());
}

Routine UIElementScale::UpdateReScale() {
  // The wait stands in the loop's step, so the height is right at once and is then measured anew
  // each second, as children come and go.
  for (const Grid& grid = *object().find<Grid>();; co_await seconds(1)) {
    // Whole-number division rounds a half-filled row up: five active children make three rows,
    // four make two.
    const auto rows = static_cast<float>((std::ranges::count_if(object().children(), &Object::active) + 1) / 2);
    needRectangle(object()).setHeight((grid.cellSize().y + grid.spacing().y) * rows + grid.padding().top);
  }
}

Vector3 WindowScale::GetScale() const {
  return isVeryWide() ? Vector3{newScale, newScale, 1} : kOne;
}

void SetScaleOfRatio::onEnable() {
  const Ratio ratio = GameManager::GetRatio();
  // Whatever is neither 4x3 nor 2n takes the 16x9 scale.
  object().setLocalScale(kOne * (ratio == Ratio::_4x3 ? scale_4x3 : ratio == Ratio::_2n ? scale_2n : scale_16x9));
}

void UIBackgroundAspectFiller::Fill() {
  const Object* target = targetRect ? targetRect.get() : object().parent();
  const Rectangle* room = target ? rectangleOf(*target) : nullptr;
  // This runs every frame, so an unchanged room ends it early. A new pictureSize alone therefore
  // has no effect until the room changes size.
  if (!room || room->size() == lastTargetSize) return;
  // Keeps the divisions below from meeting a zero. The size isn't remembered here, so the next
  // frame tries again.
  if (std::min({room->width(), room->height(), pictureSize.x, pictureSize.y}) <= 0) return;

  Rectangle& place = needRectangle(object());
  place.setAnchor({0.5f, 0});
  place.setPivot({0.5f, 0});
  place.setOffset({});
  // The larger ratio covers both sides: a 100 by 50 picture in a 200 by 200 room grows by 4, not
  // 2, to 400 by 200 and juts out at the sides.
  place.setSize(pictureSize * std::max(room->width() / pictureSize.x, room->height() / pictureSize.y));
  lastTargetSize = room->size();
}

void RectFlip::OnFlip() {
  const bool isMirrored = localisation().rightToLeft();
  object().setLocalRotation(Rotation::fromEuler({0, isMirrored ? -180.0f : 0, 0}));
  needRectangle(object()).setAnchor({isMirrored ? 1.0f : 0, 0.5f});
}

void RectFlipDropdown::onCreate() {
  object().find<Dropdown>()->changed.add(this, &RectFlipDropdown::OnValue);
}

void RectFlipDropdown::OnValue(int) {
  // The chosen index isn't needed, because OnFlip() reads the direction from the localisation.
  header->OnFlip();
}

Routine SetLocalPositionToZerosBehaviour::FixPosition() {
  co_await endOfFrame();
  co_await endOfFrame();
  needRectangle(object()).setOffset({});
}

Routine scrollbarScript::DoSomething() {
  ScrollBar& bar = *object().find<ScrollBar>();
  bar.setHandleSize(kHandleSize);
  co_await seconds(0.1);
  Handle->setActive(true);
  // Set a second time, since the handle has only now been switched on and the size may have
  // changed during the wait.
  bar.setHandleSize(kHandleSize);
}
