#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/layers.h"

class Material;
class Model;

// A tree, a wall or a roof that turns clear while it stands between the camera and the survivor.
class ObjectDissolveController : public Component {
 public:
  static constexpr float kHidingHeight = 1.7f;  // what is higher hides somebody behind it

  // A fade that is under way turns round where it is.
  void DissolveObjects(bool isDissolve);

  void onStart() override;
  void onDisable() override;
  void onDestroy() override;

  float switchingTime = 0.15f;
  float clearness = 0.75f;  // 1 leaves nothing of it
  bool fitsArea = true;     // the camera finds it by a box around its looks; else by its own colliders
  bool isDissoveObjects = false;
  bool isSlim = false;  // as a tree: it hides nobody who stands before its foot

  FIELDS(switchingTime, clearness, fitsArea, isSlim)

 private:
  // One of its models, and what that wears while it is solid and while it is not.
  struct DissolveObject {
    Ref<Model> mr;
    std::vector<Ref<Material>> defaultMaterials;
    std::vector<Ref<Material>> dissolveMaterials;
  };

  Routine DissolveObjectRoutine(bool isDissolve);
  void SetDissolveMaterial();
  void SetDefaultMaterial();
  void ChacheDissolveValue(float dissolvePercentage);

  std::vector<DissolveObject> dissolveObjects;  // empty while it is solid
  RoutineHandle dissolveObjectRoutine;
  float elapsedTime = 0;
};

// Stands beside the camera, and finds what hides the survivor. Whatever stands about and is high enough can turn clear,
// also where nobody has thought of it: a notice board, a locker, a door, a stone.
class ObjectDissolveCameraController : public Component {
 public:
  void onStart() override;
  void onPhysicsStep() override;

  int layerMask = 1 << static_cast<int>(Layer::DissolveObject);
  // Once something hides him, all that this box touches on its way from the camera turns clear too. It stops short of
  // him by the offset, so that what stands behind him stays.
  Vector3 boxSize{4, 5, 4};
  float offset = 1.75f;

  FIELDS(layerMask, boxSize, offset)

 private:
  Routine lookForHighThings();
  std::vector<Ref<ObjectDissolveController>> findObstructions(Vector3 hero) const;
  std::vector<Ref<ObjectDissolveController>> findObstructionsOfShot(Vector3 watched) const;

  std::vector<Ref<ObjectDissolveController>> prevObjectDissolveControllers;
};
