#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

class TimelinePlayer;

// Lets a cutscene that was made apart from its scene move that scene's own people and camera: one binding for each
// track, in their order.
class TimelineSceneBinder : public Component {
 public:
  MEMBER_ENUM(ResolveKind, ByName, MainCamera, Skip)

  struct Binding {
    std::string trackName;  // for the log
    ResolveKind kind = ResolveKind::ByName;
    std::string objectName;     // a path from a root of the scene
    std::string componentType;  // bound in place of the object, where that has one

    FIELDS(trackName, kind, objectName, componentType)
  };

  void Rebind();
  Object* FindByPath(std::string_view path) const;
  static std::string GetHierarchyPath(const Object& transform);

  void onCreate() override;

  Ref<TimelinePlayer> director;  // left out: the first here or below
  bool rebindOnAwake = true;
  std::vector<Binding> sceneBindings;

  FIELDS(director, rebindOnAwake, sceneBindings)
  OPERATIONS(Rebind)

 private:
  Object* objectOf(const Binding& binding) const;
};
