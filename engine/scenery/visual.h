#pragma once

#include "engine/core/component.h"
#include "engine/maths/bounds.h"
#include "engine/scenery/material.h"
#include "engine/scenery/shown.h"

// Something to see in the world, made of materials: a model, particles, a line, a sprite. The player program draws it;
// without a window it only keeps its values. Switched off, it is invisible.
class Visual : public Component {
 public:
  // As content gives them, shared with everyone who uses them.
  std::vector<Ref<Material>> materials;
  bool castsShadow = true;
  bool receivesShadow = true;
  int drawOrder = 0;  // among transparent things: higher ones later

  // Its own copy of a material, called "(Instance)", made when first asked for: changes stay with this visual.
  // None where there is no material.
  Material* ownMaterial(int place = 0);
  std::vector<Material*> ownMaterials();

  // The box around it as seen from its object, known without a window.
  virtual Bounds localBounds() const { return {}; }
  Bounds bounds() const;

  // Belongs to the player program.
  std::unique_ptr<Drawn> drawn;

  void onEnable() override { Shown<Visual>::add(this); }
  void onDisable() override;
  void onDestroy() override;

  FIELDS(materials, castsShadow, receivesShadow, drawOrder)

 private:
  std::vector<Ref<Material>> copies_;
};
