#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/bounds.h"

struct BuildingItem;

// Stands on everything that was built: it knows the thing's record, answers a tap in building mode, and shows the
// thing whole, falling or as rubble. Raided places have it too, without a record.
class BuildingItemController : public Component {
 public:
  // A tap in building mode chooses it, if it belongs to the open tab and is no rubble.
  void Select();  // unless something is being placed
  void SelectObject();
  void SetSelectedObject();
  bool isSelectable() const;
  Bounds selectionBounds() const;

  Event<> ConditionChanged;  // it has come down, or stands again

  bool asksForRepair() const;  // furniture that is more than half worn
  void PlayDesoroyingAnim();
  void ShowDestroyedModel();
  void ShowBuildingModel();

  void onCreate() override;

  Ref<Object> selectItemObj;  // frames the selection; without it the model does
  Ref<Object> buildingModel;

  // Three holders, each filled with a copy of its template when it is first shown.
  Ref<Object> destroyingModel, destroyedModel, destroyingParticles;
  Ref<Object> destroyingModelPrefab, destroyedModelPrefab, destroyingParticlesPrefab;
  float destroyingTime = 1.5f;

  // Put away while the survivor builds.
  Ref<Object> _RangeHandler;
  std::vector<Ref<Object>> _extraSelectGOs;

  std::shared_ptr<BuildingItem> buildingItem;

  FIELDS(selectItemObj, buildingModel, destroyingModel, destroyedModel, destroyingParticles, destroyingModelPrefab,
         destroyedModelPrefab, destroyingParticlesPrefab, destroyingTime, _RangeHandler, _extraSelectGOs)
  OPERATIONS(Select, PlayDesoroyingAnim, ShowDestroyedModel, ShowBuildingModel)

 private:
  void setWhole(bool whole);
};
