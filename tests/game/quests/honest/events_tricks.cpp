// What the events of the map ask of him that no line of a lesson can say.

#include "game/locations/save/hero_loot_manager.h"
#include "game/world/interaction/container_object.h"
#include "tests/game/quests/honest/story_player.h"

namespace MapEvents {
namespace {

void pullOutCrates(StoryPlayer& he) {
  for (int number = 1; number <= 4; ++number) {
    const std::string crate = "Jill's crate " + std::to_string(number);
    if (findObject(crate)) he.use(crate);
  }
}

void searchBoxes(StoryPlayer& he) {
  for (const Ref<ContainerObject> box : findEvery<ContainerObject>()) {
    if (!box || !box->canInteract || box->object().find<DroppedBag>()) continue;
    he.lootAllOf(box->object());
  }
}

const Lessons::Trick tricks[] = {{"pullOutCrates", &pullOutCrates}, {"searchBoxes", &searchBoxes}};

}  // namespace
}  // namespace MapEvents
