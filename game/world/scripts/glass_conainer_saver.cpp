/*
 * Turns the state of the glass container on the same object into four named texts and back, so
 * write and read must use the same keys.
 */
#include "game/world/scripts/glass_conainer_saver.h"

#include "game/tutorials/bunker_glass_container_controller.h"

REGISTER(GlassConainerSaver)

void GlassConainerSaver::write(Values& values) const {
  const auto* container = object().find<BunkerGlassContainerController>();
  if (!container) return;
  values["nameChosenPrefab"] = container->herbNameChosenPrefab;
  values["brokenState"] = toText(container->isBroken);
  values["isEmptyContainer"] = toText(container->isEmptyContainer);
  values["herbTag"] = container->herbTag;
}

// All four, or nothing.
void GlassConainerSaver::read(const Values& values) {
  auto* container = object().find<BunkerGlassContainerController>();
  const std::string* herb = values.find("nameChosenPrefab");
  const std::string* tag = values.find("herbTag");
  const auto isBroken = valueAt<bool>(values, "brokenState");
  const auto isEmpty = valueAt<bool>(values, "isEmptyContainer");
  // The checks come before the first assignment, so a record that lacks a key can't leave the
  // container half changed.
  if (!container || !herb || !tag || !isBroken || !isEmpty) return;
  container->herbNameChosenPrefab = *herb;
  container->isBroken = *isBroken;
  container->isEmptyContainer = *isEmpty;
  container->herbTag = *tag;
}
