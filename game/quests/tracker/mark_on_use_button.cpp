#include "game/quests/tracker/mark_on_use_button.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/locations/map_marker.h"

REGISTER(MarkOnUseButton)

namespace {

constexpr float kSecondsBetweenLooks = 0.2f;
constexpr float kBelowSign = 0.8f;

bool isMarked(const InteractionObject& thing) {
  return std::ranges::any_of(findEvery<MapMarker>(), [&](const MapMarker* sign) {
    return sign->markerSprite == "quest_mark" &&
           (sign->getPosition() - thing.GetPosition()).atHeight(0).length() < kBelowSign;
  });
}

}  // namespace

Routine MarkOnUseButton::watch() {
  for (;; co_await seconds(kSecondsBetweenLooks)) {
    const auto* hero = PlayerMainCharacterController::Instance.get();
    const auto* thing = hero && hero->interactionTarget ? hero->interactionTarget->find<InteractionObject>() : nullptr;
    sign->setActive(thing && thing->DistanceToPlayer <= 2 * thing->MaximumInteractionDistance && isMarked(*thing));
  }
}
