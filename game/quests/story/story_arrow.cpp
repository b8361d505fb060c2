#include "game/quests/story/story_arrow.h"

#include <algorithm>

#include "engine/widgets/image.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"

REGISTER(StoryArrow)

// Places come and go while the map is open.
void StoryArrow::onFrame() {
  auto* arrow = object().findBelow<TutorialMapArrowController>();
  if (!arrow || !GlobalMap::GlobalMap::Instance) return;
  const auto& shown = GlobalMap::GlobalMap::Instance->AllLocations;
  const auto goal =
      std::ranges::find_if(shown, [&](const auto& spot) { return spot->GetConfiguration()->leadsTo(place); });
  arrow->target = goal == shown.end() ? nullptr : &(*goal)->object();
  arrow->object().find<Image>()->setEnabled(goal != shown.end());
}
