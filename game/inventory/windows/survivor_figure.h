#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"

class Model;

namespace Corvane::Inventory {

// Gives a model the survivor's body, his clothes and his weapon.
void dressLikeSurvivor(Model& figure);

// The survivor himself in a window, in what he wears. He stands on a stage far below the world, where a camera sees
// him; a finger turns him around.
class SurvivorFigure : public Component, public PointerListener {
 public:
  Ref<Object> stage;  // a template with a camera and him

  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;
  void onFrame() override;
  void onDragStart(PointerEvent&) override {}
  void onDrag(PointerEvent& event) override;

  FIELDS(stage)

 protected:
  virtual void dress(Model& figure) const { dressLikeSurvivor(figure); }

 private:
  Ref<Object> built_;
  Ref<Model> figure_;
};

}  // namespace Corvane::Inventory
