#pragma once

#include <OgreMaterial.h>

#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/matrix.h"
#include "engine/maths/vector2.h"
#include "player/shaders.h"

struct LampLight;

// What all surfaces of a frame share: sun, sky, air and the map of shadows.
struct FrameLight {
  Vector3 toSun{0.4f, 0.8f, -0.4f};
  Colour sun{1.9f, 1.6f, 1.25f};
  Colour sky{0.42f, 0.5f, 0.62f};      // falls on whatever looks up
  Colour ground{0.26f, 0.21f, 0.16f};  // comes back on whatever looks down
  Colour moonlight{0, 0, 0, 0};        // on the rims of figures
  Colour fog{0.5f, 0.43f, 0.35f};
  float fogStart = 40;
  float fogEnd = 110;
  float shadowStrength = 1;
  Matrix shadowView;  // from the world to the map of shadows, 0 to 1

  // Shadows of clouds and fog on the ground are patterns that drift. The fog is thinner around its clearing.
  float cloudShade = 0;
  float cloudsInMetre = 0;
  Vector2 cloudDrift;
  Colour groundFog{0, 0, 0, 0};
  Vector2 fogDrift;
  Vector2 clearing;
};

// The few materials that everything is drawn with: their shaders, what these are told, and how the picture takes up
// what they answer.
class Materials {
 public:
  explicit Materials(bool embedded);

  // Shadows of what stands and of what moves lie in two maps, so that the first is drawn anew only now and then.
  void setShadowMaps(const Ogre::TexturePtr& standing, const Ogre::TexturePtr& moving);
  void setStandingShadows(const Ogre::TexturePtr& standing);
  // Without shadows a pixel costs much less. With them, the maps have to be set anew.
  void setShadows(bool shadows);
  // The picture that water mirrors, for the next shadow maps on, and whether there is anything in it now.
  void setWaterMirror(const Ogre::TexturePtr& mirror) { waterMirror_ = mirror; }
  void setMirrors(bool mirrors);
  // The numbers of the lamps in sight that reach each square metre, for the next shadow maps on, and those lamps.
  void setLampMap(const Ogre::TexturePtr& map) { lampMap_ = map; }
  void setLampsInSight(const std::vector<LampLight>& lamps);
  void setEffectPicture(const Ogre::TexturePtr& texture);
  void setPictureOfWorld(const Ogre::TexturePtr& texture);
  void setFrameLight(const FrameLight& light);

  // Scheme of the techniques that draw shadow maps.
  static constexpr const char* kShadowScheme = "shadow";
  // Schemes of the picture in the water, without lamps and with them. They have no techniques of their own, and no
  // silhouettes.
  static constexpr const char *kMirrorScheme = "mirror", *kLitMirrorScheme = "lit mirror";
  // How many lamps can light one surface. Few do for most, and cost less. Then, how many joints a figure can have.
  static constexpr int kFewLamps = 4, kLamps = 8;
  static constexpr int kJoints = 24;
  // All lamps that the map can tell apart, and the squares along one side of it.
  static constexpr int kLampsInSight = 64, kSquaresOfLampMap = 128;

  // The numbers under which a surface gives its own values: its colour, its lamps, and what moves on water.
  static constexpr int kTint = 0, kLampPlaces = 1, kLampColours = kLampPlaces + kLamps,
                       kLampRooms = kLampColours + kLamps, kWater = kLampRooms + kLamps;
  // So many values and pictures has each water. The pictures come after those that all surfaces share, and the mirror.
  static constexpr int kValuesOfWater = 6, kPicturesOfWater = 4, kFirstPictureOfWater = 3;

  // Corners in world places, one placement, one for each joint, and one placement with ripples. Calm is a part of the
  // world on which no moving thing throws its shadow now.
  enum class Placement { World, Moving, Jointed, Water, Calm };
  static bool stands(Placement placement) { return placement == Placement::World || placement == Placement::Calm; }
  Ogre::MaterialPtr surface(Placement placement, int lamps, bool clear) const;
  // Standing things cover most of the picture, so their pixels look up their lamps in the map; all else is told by its
  // surface which ones reach it. Phones can't look up a lamp by its number.
  bool mapsLamps(Placement placement) const { return stands(placement) && shadows_ && !embedded_; }
  // For what is hidden of a jointed figure.
  const Ogre::MaterialPtr& silhouette() const { return silhouette_; }
  // For the depth of what is clear and moves or has joints.
  const Ogre::MaterialPtr& nearestFaces(Placement placement) const {
    return nearestFaces_[placement == Placement::Jointed];
  }
  // Soft spots that cover or shine, and pictures from a texture.
  enum class Effect { Covering, Glowing, Picture };
  Ogre::MaterialPtr effects(Effect effect) const { return effects_[static_cast<int>(effect)]; }
  Ogre::MaterialPtr widgets() const { return widgets_; }
  // For the picture of the world on its way into the window; none on phones.
  const Ogre::MaterialPtr& smoothEdges() const { return smoothEdges_; }

 private:
  void makeSurfaces();
  Ogre::MaterialPtr makeSurface(Placement placement, int lamps, bool clear);
  // The plainest picture shows it as one more thing that is seen through.
  bool showsWater(Placement placement, bool clear) const { return placement == Placement::Water && clear && shadows_; }
  void bindOwnValues(const Ogre::Pass& pass, Placement placement, int lamps, bool clear) const;
  static int variantFor(int lamps);
  std::vector<Ogre::MaterialPtr> allSurfaces() const;
  Ogre::MaterialPtr makeSilhouette();
  Ogre::MaterialPtr makeNearestFaces(Placement placement);
  Ogre::MaterialPtr makeEffects(Effect effect);
  Ogre::MaterialPtr makeWidgets();
  Ogre::MaterialPtr makeSmoothEdges();  // phones have no way to read single pixels
  void addShadowTechnique(Ogre::Material& material, Placement placement);
  void drawDepthOnly(Ogre::Pass& pass, Placement placement);

  bool embedded_;
  Shaders shaders_;
  bool shadows_ = true;
  Ogre::MaterialPtr surfaces_[5][3][2];
  Ogre::TexturePtr waterMirror_, lampMap_;
  Ogre::MaterialPtr effects_[3];
  Ogre::MaterialPtr silhouette_;
  Ogre::MaterialPtr nearestFaces_[2];
  Ogre::MaterialPtr widgets_;
  Ogre::MaterialPtr smoothEdges_;
};
