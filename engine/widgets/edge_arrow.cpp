/*
 * Works out late in the frame where the target lies in the window, switches the arrow's image by
 * that, and moves and turns the arrow only while it is shown.
 */
#include "engine/widgets/edge_arrow.h"

#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/image.h"

REGISTER(EdgeArrow)

bool EdgeArrow::aim(Vector2& point, bool& inSight, const Area& room) const {
  const Camera* camera = mainCamera();
  if (!target || !target->activeInScene() || !camera) return false;
  const Vector3 seen = camera->worldToScreen(target->position());
  point = {seen.x, seen.y};
  inSight = seen.z > 0 && room.contains(point);
  return true;
}

void EdgeArrow::onLateFrame() {
  const Area room = Area{{}, windowSize()}.grown(-margin * object().worldScale().x);
  Vector2 point;
  bool inSight = true;
  const bool aimed = aim(point, inSight, room);
  show(aimed && !inSight);
  if (!shown_) return;

  // From the middle of the window towards the target, as far as the edge.
  const Vector2 way = point - room.centre(), half = room.size() / 2;
  // The larger ratio tells which edge is met first: with half the room at 900 by 500, a way of
  // (1800, 500) gives 2, so the arrow stands (900, 250) from the centre.
  const float steps = std::max(std::abs(way.x) / half.x, std::abs(way.y) / half.y);
  const Vector2 place = room.centre() + way / std::max(steps, 0.001f);
  object().setPosition({place.x, place.y, object().position().z});
  object().setLocalRotation(Rotation::about(kForward, toDegrees(std::atan2(-way.x, way.y))));
}

void EdgeArrow::show(bool shown) {
  shown_ = shown;
  Image* image = object().find<Image>();
  if (!image) return;
  image->setSprite(shown ? sprite : "");
  image->setEnabled(shown);
}
