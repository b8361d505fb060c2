/*
 * Collects the boxes of a place and narrows such a list to those that the survivor can get at.
 * Each step works on what the one before has left, and one that would leave nothing is skipped, so
 * a filled list never comes back empty. The order ranks the demands: story boxes go first, then
 * locked ones, then those he can't walk to.
 */
#include "game/world/boxes/open_boxes.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/player/the_hero.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/story/story_objects.h"
#include "game/world/interaction/container_object.h"

namespace {

template <class Test>
void dropUnlessAll(std::vector<ContainerObject*>& boxes, Test isOutOfReach) {
  std::vector<ContainerObject*> left = boxes;
  // Tried on a copy, so that the list is still whole if nothing passes.
  std::erase_if(left, isOutOfReach);
  if (!left.empty()) boxes = std::move(left);
}

}  // namespace

std::vector<ContainerObject*> boxesOfThePlace() {
  std::vector<ContainerObject*> boxes = findEvery<ContainerObject>();
  std::erase_if(boxes, [](const ContainerObject* box) {
    const Object& object = box->object();
    return !box->boxTrigger || object.findAbove<BaseCharacterController>() || object.find<DroppedBag>();
  });
  return boxes;
}

bool isLocked(const ContainerObject* box) {
  // A box with a password counts as locked even while canInteract is true.
  return !box->canInteract || dynamic_cast<const PasswordContainerObject*>(box);
}

bool goesWithAStep(const ContainerObject* box) {
  return box->object().findAbove<StoryGate>();
}

void preferOpenOnes(std::vector<ContainerObject*>& boxes) {
  dropUnlessAll(boxes, &goesWithAStep);
  dropUnlessAll(boxes, &isLocked);
  const Object* hero = heroObject();
  const Agent* legs = hero ? hero->find<Agent>() : nullptr;
  if (!legs) return;
  dropUnlessAll(boxes, [&](const ContainerObject* box) { return !placeToUse(*box, hero->position(), legs->areas); });
}
