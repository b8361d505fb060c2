/*
 * Looks several times a second at what the hero would interact with, and shows the sign if the map
 * has a quest mark at that spot. Nothing is stored between looks, so the sign follows a change of
 * target, distance or mark at the next one.
 */
#include "game/quests/tracker/mark_on_use_button.h"

#include "engine/widgets/controls/control.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/locations/maps/map_canvas_controller.h"
#include "game/ui/hud/status.h"

REGISTER(MarkOnUseButton)

namespace {

constexpr float kSecondsBetweenLooks = 0.2f;
constexpr float kBelowSign = 0.8f;

}  // namespace

bool MarkOnUseButton::isMarked(const InteractionObject& thing) {
  const auto* map = MapCanvasController::Instance.get();
  return map && map->hasMarkerAt(thing.GetPosition(), "quest_mark", kBelowSign);
}

Routine MarkOnUseButton::watch() {
  // The wait stands in the step of the loop, so the first look comes at once on enabling.
  for (;; co_await seconds(kSecondsBetweenLooks)) {
    const auto* hero = PlayerMainCharacterController::Instance.get();
    const auto* thing = hero && hero->interactionTarget ? hero->interactionTarget->find<InteractionObject>() : nullptr;
    const Status* hud = Status::Instance;
    // A missing HUD or button doesn't hide the sign; only a button that is switched off does.
    const bool hasButton = !hud || !hud->InteractionButton || hud->InteractionButton->object().active();
    // The order matters: the target is tested for null before its distance is read, and the map is
    // asked last. With a maximum of 1.5 the sign shows up to a distance of 3.
    sign->setActive(hasButton && thing && thing->DistanceToPlayer <= 2 * thing->MaximumInteractionDistance &&
                    isMarked(*thing));
  }
}
