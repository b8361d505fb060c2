#pragma once

#include <string_view>

#include "game/core/scene_files.h"

namespace SceneFiles {

constexpr const char* kClassicMap = "ClassicMap";

// The island's map or the older one: he is on his way, and there is no world around him.
constexpr bool isMap(std::string_view scene) {
  return scene == kMap || scene == kClassicMap;
}

}  // namespace SceneFiles
