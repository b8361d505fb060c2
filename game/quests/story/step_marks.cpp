/*
 * Collects the quest marks that stand below a StoryGate, each with the first open step of that
 * gate, and leaves out those whose gate has no open step.
 */
#include "game/quests/story/step_marks.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/locations/map_marker.h"
#include "game/quests/story/story_objects.h"

std::vector<StepMark> stepMarksHere() {
  std::vector<StepMark> marks;
  for (const MapMarker* sign : findEvery<MapMarker>()) {
    const auto* gate = sign->markerSprite == "quest_mark" ? sign->object().findAbove<StoryGate>() : nullptr;
    if (!gate) continue;
    const auto step = std::ranges::find_if(gate->during, isStepOpen);
    if (step != gate->during.end()) marks.push_back({*step, sign->getPosition()});
  }
  return marks;
}
