#include "game/world/scripts/glass_conainer_saver.h"

#include "game/characters/base_character_controller.h"
#include "game/tutorials/bunker_glass_container_controller.h"

REGISTER(GlassConainerSaver)

void GlassConainerSaver::write(Values& values) const {
  const auto* container = object().find<BunkerGlassContainerController>();
  if (!container) return;
  values["nameChosenPrefab"] = container->herbNameChosenPrefab;
  values["brokenState"] = toText(container->isBroken);
  values["isEmptyContainer"] = toText(container->isEmptyContainer);
  values["herbTag"] = container->herbTag;

  const auto* body = object().find<BaseCharacterController>();
  if (!body) return;
  saveCurrentPosoion ? writePlace(values, "CurrPosstion", object().position())
                     : writePlace(values, "StartPosstion", body->StartPosition);
}

// All four, or nothing.
void GlassConainerSaver::read(const Values& values) {
  auto* container = object().find<BunkerGlassContainerController>();
  const std::string* herb = values.find("nameChosenPrefab");
  const std::string* tag = values.find("herbTag");
  const auto isBroken = valueAt<bool>(values, "brokenState");
  const auto isEmpty = valueAt<bool>(values, "isEmptyContainer");
  if (!container || !herb || !tag || !isBroken || !isEmpty) return;
  container->herbNameChosenPrefab = *herb;
  container->isBroken = *isBroken;
  container->isEmptyContainer = *isEmpty;
  container->herbTag = *tag;

  auto* body = object().find<BaseCharacterController>();
  const auto start = placeAt(values, "StartPosstion"), current = placeAt(values, "CurrPosstion");
  if (body && (start || current)) body->StartPosition = start ? *start : *current;
}
