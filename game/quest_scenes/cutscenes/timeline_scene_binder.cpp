/*
 * Ties the tracks of a cutscene to objects found in the scene by path or as its main camera.
 * Bindings and tracks are matched by index, so reordering either list sends movements to the wrong
 * actor. A binding that finds nothing is logged and the rest go on.
 */
#include "game/quest_scenes/cutscenes/timeline_scene_binder.h"

#include <algorithm>

#include "engine/animation/timeline.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"

REGISTER(TimelineSceneBinder)

void TimelineSceneBinder::onCreate() {
  if (!director) director = object().findBelow<TimelinePlayer>(Inactive::Include);
  if (rebindOnAwake) Rebind();
}

void TimelineSceneBinder::Rebind() {
  if (!director) return;
  // The shorter list decides; tracks beyond the bindings keep what they have.
  const auto count = std::min(std::ssize(sceneBindings), std::ssize(director->tracks()));
  for (int track = 0; track < count; ++track) {
    const Binding& binding = sceneBindings[track];
    if (binding.kind == ResolveKind::Skip) continue;
    Object* found = objectOf(binding);
    if (!found) {
      logWarning("[TimelineSceneBinder] '{}': не найден объект для дорожки '{}' (kind={}, name='{}').", object().name(),
                 binding.trackName, textOf(binding.kind), binding.objectName);
      continue;
    }
    // Where the named component is not found, the object itself is bound.
    Referable* part = binding.componentType.empty() ? nullptr : found->findByName(binding.componentType);
    director->bind(track, part ? part : found);
  }
}

Object* TimelineSceneBinder::objectOf(const Binding& binding) const {
  if (binding.kind == ResolveKind::ByName) return FindByPath(binding.objectName);
  return mainCamera() ? &mainCamera()->object() : nullptr;
}

Object* TimelineSceneBinder::FindByPath(std::string_view path) const {
  const auto slash = path.find('/');
  const auto& roots = object().scene()->roots();
  // "Actors/Jill/Head" looks for the root "Actors" and then its child "Jill/Head". Without a slash
  // the whole path is the root's name.
  const auto root = std::ranges::find(roots, path.substr(0, slash), &Object::name);
  if (root == roots.end()) return nullptr;
  return slash == path.npos ? *root : (*root)->child(path.substr(slash + 1));
}

std::string TimelineSceneBinder::GetHierarchyPath(const Object& transform) {
  // Builds from the root down, in the form that FindByPath() reads.
  return transform.parent() ? GetHierarchyPath(*transform.parent()) + "/" + transform.name() : transform.name();
}
