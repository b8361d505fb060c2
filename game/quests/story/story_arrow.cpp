/*
 * Looks in each frame for the first active step of the gate on its own object, and hands the map's
 * spot for that quest to the arrow below.
 */
#include "game/quests/story/story_arrow.h"

#include <algorithm>

#include "engine/widgets/image.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/task_on_map.h"

REGISTER(StoryArrow)

// Places come and go while the map is open.
void StoryArrow::onFrame() {
  auto* arrow = object().findBelow<TutorialMapArrowController>();
  if (!arrow) return;
  const std::vector<std::string>& steps = object().find<StoryGate>()->during;
  const auto step = std::ranges::find_if(steps, isStepActive);
  // "Main_MeetJill/Talk" asks for "Main_MeetJill"; a step without a slash is taken whole.
  arrow->target = step == steps.end() ? nullptr : TaskOnMap::spotOf(step->substr(0, step->find('/')));
  arrow->object().find<Image>()->setEnabled(arrow->target);
}
