/*
 * Swaps a visual's shared materials for copies of its own on request, keeps those in copies_ until
 * onDestroy() discards them, and turns the local box into one in the world.
 */
#include "engine/scenery/visual.h"

REGISTER(Visual)

Material* Visual::ownMaterial(int place) {
  if (place < 0 || place >= std::ssize(materials) || !materials[place]) return nullptr;
  // Compared by address with copies_, so a second call returns the same copy, and a shared
  // material put here later gets a new one.
  const auto isOwn = [&](const auto& copy) { return copy && copy.get() == materials[place].get(); };
  if (std::none_of(copies_.begin(), copies_.end(), isOwn)) {
    materials[place] = &copyMaterial(*materials[place], materials[place]->name() + " (Instance)");
    copies_.push_back(materials[place]);
  }
  return materials[place];
}

std::vector<Material*> Visual::ownMaterials() {
  std::vector<Material*> own;
  for (int place = 0; place < std::ssize(materials); ++place) {
    if (Material* material = ownMaterial(place)) own.push_back(material);
  }
  return own;
}

Bounds Visual::bounds() const {
  const Bounds local = localBounds();
  const Matrix& toWorld = object().toWorld();
  Bounds world{toWorld.point(local.centre), {}};
  for (int corner = 0; corner < 8; ++corner) {
    // The three low bits of corner choose the signs: 5 gives (1, -1, 1). A turned box can reach
    // farthest with any corner, so all eight count.
    const Vector3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    world.include(toWorld.point(local.centre + local.halfSize * side));
  }
  return world;
}

void Visual::onDisable() {
  Shown<Visual>::remove(this);
  drawn.reset();
}

void Visual::onDestroy() {
  for (const auto& copy : copies_) discardMaterial(copy);
  copies_.clear();
}
