/*
 * Keeps a sign over the nearest thing of the wanted kinds. The routine that starts on enabling
 * looks twice a second: it holds on to its target while that can be used, else searches again, and
 * then lets his belongings decide whether the sign is seen.
 */
#include "game/quests/story/mark_over_resource.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/widget.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/map_marker.h"
#include "game/locations/maps/map_canvas_controller.h"
#include "game/quests/belongings.h"

REGISTER(MarkOverResource)

namespace {

constexpr float kSecondsBetweenSights = 0.5f;

}  // namespace

Routine MarkOverResource::watch() {
  for (;; co_await seconds(kSecondsBetweenSights)) {
    if (!marked_ || !marked_->canInteract) marked_ = nearestLeft();
    const bool isWanted = marked_ && !hasEnough() && hasWhatItTakes();
    if (isWanted) standOver(*marked_);
    sign->setActive(isWanted);
  }
}

bool MarkOverResource::hasEnough() const {
  // With nothing listed this is false, so the mark stays; in hasWhatItTakes() an empty list is
  // true and asks for nothing.
  return std::ranges::any_of(enough, [](const auto& wish) { return countOwned(wish.first) >= wish.second; });
}

bool MarkOverResource::hasWhatItTakes() const {
  return std::ranges::all_of(takes, [](const auto& part) { return countOwned(part.first) >= part.second; });
}

InteractionObject* MarkOverResource::nearestLeft() const {
  InteractionObject* nearest = nullptr;
  // The end stands for no kind yet. It is greater than any real one, so the first match gets
  // through.
  auto kindOfNearest = kinds.cend();
  // Measured from where the mark began, since the object itself moves to its target.
  const auto away = [this](const InteractionObject& thing) { return distance(thing.object().position(), home_); };
  for (InteractionObject* thing : findEvery<InteractionObject>()) {
    // What he has built himself is known by its own name.
    const auto* saving = thing->object().find<LocationSavingObject>();
    const std::string& name = saving ? saving->namePrefab : thing->object().name();
    const auto kind = std::ranges::find_if(kinds, [&](const auto& beginning) { return name.starts_with(beginning); });
    if (!thing->canInteract || kind == kinds.end() || kind > kindOfNearest) continue;
    // Distance counts only within one kind. A thing of an earlier kind replaces one of a later
    // kind, however far away it is.
    if (nearest && kind == kindOfNearest && away(*thing) >= away(*nearest)) continue;
    nearest = thing;
    kindOfNearest = kind;
  }
  return nearest;
}

void MarkOverResource::standOver(const InteractionObject& thing) {
  const Vector3 place = thing.object().position().atHeight(home_.y);
  if (object().position() == place) return;
  object().setPosition(place);
  auto* marker = sign->find<MapMarker>();
  // The image on the map has a position of its own and must be moved along with the object.
  if (marker && marker->MarkerImage) marker->setLocalPos(MapCanvasController::placeOnMap(marker->getPosition()));
}
