#pragma once

#include <OgreTexture.h>

#include "engine/maths/matrix.h"

namespace Ogre {
class Camera;
class RenderTarget;
}  // namespace Ogre

class Graphics;

// What has changed since the last picture among the things that throw shadows.
struct Casters {
  bool anyCame = false, anyWent = false;  // of those that stand
  bool anyMoves = false;
};

// The shadows of the sun over the part of the world in sight. What has been set up is added to the map of standing
// things at once. When something has gone, or the view or the sun has moved on, a second map is drawn, a part with
// every other picture, and takes the place of the first. What moves has a map of its own, drawn for the pictures
// between.
class Shadows {
 public:
  Shadows(Graphics& graphics, int pixels);
  ~Shadows();

  // Answers the way from the world into the maps.
  const Matrix& draw(Vector3 centre, float radius, Vector3 toSun, const Casters& casters);

 private:
  struct Map {
    void draw(std::uint32_t shown, bool afresh) const;

    Ogre::TexturePtr texture;
    Ogre::RenderTarget* target = nullptr;
    Ogre::Camera* camera = nullptr;
  };
  // The part of the world that lies in a map, as the sun sees it.
  struct View {
    Vector3 centre, toSun;
    float radius = 0;
    Matrix toMap;
  };

  Map makeMap(Graphics& graphics, const char* name, int pixels, std::uint16_t depths);
  void begin(Vector3 centre, float radius, Vector3 toSun);
  void drawParts(int count);
  void showNext();

  Graphics& graphics_;
  int pixels_;
  Map standing_, next_, moving_;
  View view_, nextView_;
  bool isNextBegun_ = false;
  int partsDrawn_ = 0;  // of the next map
  bool isStale_ = false;
  double lastPicture_ = 0;
  bool movingIsEmpty_ = false;
  bool movingIsFresh_ = false;
};
