/*
 * Lays things that a quest needs into the boxes of a scene, as far as they are not within reach
 * already. note() writes down where the boxes stand while they are all still there. Later stash()
 * takes any box that is left and stow() a certain one, and both fall back on a noted spot, where
 * putBack() sets up a new copy. In the end lay() puts the thing in and saves the box.
 */
#include "game/quest_scenes/scripts/laid_things.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/belongings.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/open_boxes.h"
#include "game/world/interaction/container_object.h"

namespace QuestScripts {

namespace {

constexpr const char* kPlainBox = "World/Box_Bag";
constexpr float kSameSpot = 0.1f, kReachOfGround = 10;

// Nobody looks twice into what he has emptied himself.
bool isEmptied(const ContainerObject& box) {
  // A box with FirstCheck still set does not count as emptied, even if nothing is in it. The
  // caller must have made sure that boxTrigger is there.
  return !box.boxTrigger->FirstCheck && box.boxTrigger->isEmpty();
}

// Of those that the place keeps and that he has not emptied.
std::vector<ContainerObject*> boxesLeft() {
  std::vector<ContainerObject*> left;
  if (!LocationSettings::Instance) return left;
  for (const auto& handle : LocationSettings::Instance->Interactables) {
    auto* box = dynamic_cast<ContainerObject*>(handle.get());
    const bool isThePlaces =
        box && box->boxTrigger && box->object().find<LocationSavingObject>() && !goesWithAStep(box);
    if (isThePlaces && !isEmptied(*box) && !box->object().find<DroppedBag>()) left.push_back(box);
  }
  return left;
}

void lay(ItemName thing, int64_t amount, ContainerObject& box) {
  // An open window would write its own contents over it.
  if (box.boxTrigger->isOpen() && GameManager::Instance) GameManager::Instance->HideInventoryWindows(false);
  box.boxTrigger->AddItem(static_cast<uint32_t>(thing), static_cast<uint32_t>(amount), 0);
  box.Save();
}

}  // namespace

void BoxesOfScene::note(const Object& anythingInScene) {
  for (const Object* root : anythingInScene.scene()->roots()) {
    for (const auto* box : root->findAllBelow<ContainerObject>(Inactive::Include)) {
      const auto* saving = box->object().find<LocationSavingObject>();
      // Without the name of its template a box could not be built again, and without a BoxTrigger
      // it could hold nothing.
      if (!saving || saving->namePrefab.empty() || !box->object().find<BoxTrigger>()) continue;
      spots_.push_back({box->object().name(), saving->namePrefab, box->object().position(), box->object().rotation(),
                        isLocked(box)});
    }
  }
}

// Behind a lock only where no other is left.
void BoxesOfScene::stash(ItemName thing, int64_t amount, const Object& whoLaysIt) const {
  // Only what is missing gets laid: of 5 wanted with 3 within reach it is 2, and with 5 or more it
  // is nothing.
  const int64_t lacking = amount - countWithinReach(thing);
  if (lacking <= 0) return;
  std::vector<ContainerObject*> boxes = boxesLeft();
  preferOpenOnes(boxes);
  if (!boxes.empty()) return lay(thing, lacking, *dice().pick(boxes));

  // No box is left, so one comes back at a noted spot that was not locked. If there is none of
  // these either, a plain box is set beside whoever lays the thing.
  std::vector<const Spot*> free;
  for (const Spot& spot : spots_) {
    if (!spot.isLocked) free.push_back(&spot);
  }
  // The nearest walkable ground within 10 is taken, or his own position if there is none.
  const Vector3 beside = navigation().nearest(whoLaysIt.position(), kReachOfGround).value_or(whoLaysIt.position());
  const Spot ownSpot{"", kPlainBox, beside, {}, false};
  if (auto* box = putBack(free.empty() ? ownSpot : *dice().pick(free))) lay(thing, lacking, *box);
}

void BoxesOfScene::stow(ItemName thing, const Object* named, const std::string& name) const {
  auto* box = named && !named->isBeingDestroyed() ? named->find<ContainerObject>() : nullptr;
  if (box && box->boxTrigger) box->takeUpContents();
  if (countWithinReach(thing) > 0) return;
  const auto* saving = box ? box->object().find<LocationSavingObject>() : nullptr;
  // A box that is gone, forgotten by the place or emptied gives way to a new one at its noted
  // spot. If no spot has that name, an old box that still exists is used after all.
  if (!box || !box->boxTrigger || (saving && saving->isForgotten()) || isEmptied(*box)) {
    const auto spot = std::ranges::find(spots_, name, &Spot::name);
    if (spot != spots_.end()) box = putBack(*spot);
  }
  if (box && box->boxTrigger) lay(thing, 1, *box);
}

// As if it had never been touched. What is left of it makes room.
ContainerObject* BoxesOfScene::putBack(const Spot& spot) {
  // Only emptied boxes within 0.1 of the spot are cleared away; one that still holds something
  // stays.
  for (const auto* old : findEvery<ContainerObject>()) {
    if (old->boxTrigger && isEmptied(*old) && distance(old->object().position(), spot.position) < kSameSpot)
      destroy(&old->object());
  }
  Object* stored = loadTemplate(spot.kind);
  return stored ? instantiate(*stored, spot.position, spot.rotation).find<ContainerObject>() : nullptr;
}

}  // namespace QuestScripts
