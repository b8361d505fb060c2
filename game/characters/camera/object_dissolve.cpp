#include "game/characters/camera/object_dissolve.h"

#include <algorithm>

#include "engine/animation/timeline.h"
#include "engine/looks/model.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/world/resource_controller.h"

REGISTER(ObjectDissolveController)
REGISTER(ObjectDissolveCameraController)

namespace {

constexpr int kLayer = static_cast<int>(Layer::DissolveObject);
constexpr float kHeightOfSight = 0.6f;   // what hides no more than his boots may stay
constexpr float kClearWayOfShot = 0.6f;  // to each side
constexpr float kSameSpot = 0.6f;
constexpr float kSecondsBetweenNewThings = 1;
constexpr float kSlimmest = 0.6f, kDeepest = 3;  // a pole hides nobody; one walks about in what is deeper
constexpr float kHighestFoot = 1.2f;

bool isFigure(const Model* model) {
  return model->shownLook() && model->shownLook()->skeleton;
}

// A locker turns clear together with its door.
Object& wholeThing(const Model& part) {
  Object* whole = part.object().parent();
  const bool isWhole =
      whole && whole->find<InteractionObject>() && std::ranges::none_of(whole->findAllBelow<Model>(), &isFigure);
  return isWhole ? *whole : part.object();
}

bool hidesPeople(const Model& model) {
  const Object& object = model.object();
  if (object.findAbove<ObjectDissolveController>() || (object.parent() && object.parent()->findAbove<Model>()))
    return false;
  if (!model.shownLook() || isFigure(&model) || object.findAbove<BaseCharacterController>()) return false;
  const Bounds box = model.bounds();
  const Vector3 size = box.size();
  return box.highest().y > ObjectDissolveController::kHidingHeight && box.lowest().y < kHighestFoot &&
         std::max(size.x, size.z) > kSlimmest && std::min(size.x, size.z) < kDeepest;
}

}  // namespace

void ObjectDissolveController::onStart() {
  if (!fitsArea) return object().setLayer(kLayer);
  for (const Model* model : object().findAllBelow<Model>()) {
    const Bounds box = model->localBounds();
    Object& outline = createObject("Outline", &model->object());
    outline.setLayer(kLayer);
    auto& area = outline.add<BoxCollider>();
    area.isArea = true;
    area.centre = box.centre;
    area.size = box.size();
  }
}

void ObjectDissolveController::onDisable() {
  dissolveObjectRoutine.stop();
  isDissoveObjects = false;
  SetDefaultMaterial();
}

void ObjectDissolveController::onDestroy() {
  SetDefaultMaterial();
}

void ObjectDissolveController::DissolveObjects(bool isDissolve) {
  if (!isRunning() || std::exchange(isDissoveObjects, isDissolve) == isDissolve) return;
  dissolveObjectRoutine.stop();
  dissolveObjectRoutine = start(DissolveObjectRoutine(isDissolve));
  // A ring around a tree that one hardly sees would look like something to pick up.
  if (auto* ring = object().find<ResourceController>(); ring && isSlim) ring->hideWith(isDissolve);
}

Routine ObjectDissolveController::DissolveObjectRoutine(bool isDissolve) {
  if (isDissolve && dissolveObjects.empty()) SetDissolveMaterial();
  const float goal = isDissolve ? switchingTime : 0;
  while (true) {
    elapsedTime = moveTowards(elapsedTime, goal, time().delta());
    ChacheDissolveValue(smoothStep(0, clearness, partOfWay(0, switchingTime, elapsedTime)));
    if (elapsedTime == goal) break;
    co_await nextFrame();
  }
  if (!isDissolve) SetDefaultMaterial();
}

// The twins are made only now: most things never hide anybody, and what they wear can change.
void ObjectDissolveController::SetDissolveMaterial() {
  for (Model* model : object().findAllBelow<Model>()) {
    DissolveObject& part = dissolveObjects.emplace_back(DissolveObject{model, model->materials, {}});
    for (const Material* solid : part.defaultMaterials)
      part.dissolveMaterials.push_back(solid ? &copyMaterial(*solid, "Dissolving") : nullptr);
    model->materials = part.dissolveMaterials;
  }
}

void ObjectDissolveController::SetDefaultMaterial() {
  for (const DissolveObject& part : dissolveObjects) {
    // What was painted anew meanwhile stays so.
    if (part.mr && part.mr->materials == part.dissolveMaterials) part.mr->materials = part.defaultMaterials;
    for (Material* twin : part.dissolveMaterials) discardMaterial(twin);
  }
  dissolveObjects.clear();
  elapsedTime = 0;
}

void ObjectDissolveController::ChacheDissolveValue(float dissolvePercentage) {
  for (const DissolveObject& part : dissolveObjects) {
    for (Material* twin : part.dissolveMaterials) {
      if (twin) twin->set("_DissolvePercentage", dissolvePercentage);
    }
  }
}

void ObjectDissolveCameraController::onStart() {
  start(lookForHighThings());
}

Routine ObjectDissolveCameraController::lookForHighThings() {
  for (;; co_await seconds(kSecondsBetweenNewThings)) {
    std::vector<Model*> high;
    for (Visual* visual : Shown<Visual>::all()) {
      if (auto* model = dynamic_cast<Model*>(visual); model && hidesPeople(*model)) high.push_back(model);
    }
    for (const Model* model : high) {
      Object& thing = wholeThing(*model);
      if (!thing.find<ObjectDissolveController>()) thing.add<ObjectDissolveController>();
    }
  }
}

void ObjectDissolveCameraController::onPhysicsStep() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero) return;
  const CameraController* camera = CameraController::Instance;
  std::vector<Ref<ObjectDissolveController>> now = camera && camera->watched
                                                       ? findObstructionsOfShot(*camera->watched)
                                                       : findObstructions(hero->object().position());
  for (ObjectDissolveController* before : prevObjectDissolveControllers) {
    if (before && std::ranges::count(now, before, &Ref<ObjectDissolveController>::get) == 0)
      before->DissolveObjects(false);
  }
  for (ObjectDissolveController* obstruction : now) obstruction->DissolveObjects(true);
  prevObjectDissolveControllers = std::move(now);
}

std::vector<Ref<ObjectDissolveController>> ObjectDissolveCameraController::findObstructions(Vector3 hero) const {
  const Vector3 eye = object().position();
  const Vector3 sight = hero + kUp * kHeightOfSight - eye;
  // A clear view costs one ray.
  std::vector<RayHit> hits = physics().castRayThrough({eye, sight.normalised()}, {sight.length(), layerMask});
  if (hits.empty()) return {};

  const Vector3 sweep = hero + Vector3{offset, boxSize.y / 2, -offset} - eye;
  const Rotation upright = Rotation::about(kUp, object().rotation().euler().y);
  for (const RayHit& hit :
       physics().castBoxThrough({eye, sweep.normalised()}, boxSize / 2, upright, {sweep.length(), layerMask}))
    hits.push_back(hit);

  std::vector<Ref<ObjectDissolveController>> found;
  for (const RayHit& hit : hits) {
    auto* thing = hit.object().findAbove<ObjectDissolveController>();
    if (!thing || (thing->isSlim && dot((thing->object().position() - hero).atHeight(0), sight) > 0)) continue;
    found.push_back(thing);
  }
  return found;
}

// A cutscene looks from low down and from wherever it likes, so the camera may stand in the middle of a bush. The sweep
// comes from the other end, since it passes over what it starts in. What was put there to be seen stays solid: a boat
// with its ferryman, which plays in the scene, and a radio that stands on the very spot that the camera looks at.
std::vector<Ref<ObjectDissolveController>> ObjectDissolveCameraController::findObstructionsOfShot(
    Vector3 watched) const {
  const Vector3 sight = object().position() - watched;
  std::vector<Ref<ObjectDissolveController>> found;
  for (const RayHit& hit : physics().castBoxThrough({watched, sight.normalised()}, kOne * kClearWayOfShot,
                                                    object().rotation(), {sight.length(), layerMask})) {
    auto* thing = hit.object().findAbove<ObjectDissolveController>();
    if (!thing || thing->object().findAbove<TimelinePlayer>()) continue;
    if (distance(thing->object().position().atHeight(0), watched.atHeight(0)) > kSameSpot) found.push_back(thing);
  }
  return found;
}
