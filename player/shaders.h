#pragma once

#include <string>
#include <utility>
#include <vector>

namespace Ogre {
class Pass;
}

// The programs that count where corners are seen and which colour pixels have, each written once for desktops and
// phones. All light is counted in linear colours; the last step brings it to the screen with a soft shoulder, so that
// nothing burns out.
class Shaders {
 public:
  // `embedded` is the language of phones, without comparing shadow samplers.
  explicit Shaders(bool embedded) : embedded_(embedded) {}

  enum class Kind { Surface, Depth, Silhouette, Effect, Widget, SmoothEdges };
  // What their sources ask for with "#if": {"LAMPS", 4}.
  using Settings = std::vector<std::pair<const char*, int>>;
  void putOn(Ogre::Pass& pass, Kind kind, const Settings& settings) const;

 private:
  std::string program(std::string name, const std::string& source, bool isForCorners) const;

  bool embedded_;
};
