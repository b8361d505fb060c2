/*
 * Makes the materials that everything is drawn with and feeds them their values. A material joins
 * a program, built with switches for its case, to the drawing state of its pass. Surfaces stand in
 * a table by placement, number of lamps and clearness, which is filled at the start and again when
 * shadows go on or off. Some values Ogre fetches by itself for each thing it draws; others are
 * written here for all things at once, most of them once a frame. Refilling the table strips the
 * surfaces of their textures, so the shadow maps have to be set again after it.
 */
#include "player/materials.h"

#include <OgreMaterialManager.h>
#include <OgreTechnique.h>

#include <algorithm>
#include <iterator>
#include <utility>

#include "player/surface.h"

using Ogre::GpuProgramParameters;

namespace {

const std::string kGroup = "General";

Ogre::Vector3 plain(Vector3 vector) {
  return {vector.x, vector.y, vector.z};
}

Ogre::Vector3 plain(Colour colour) {
  return {colour.r, colour.g, colour.b};
}

// Shadow techniques are added behind the first, so number 0 remains the one that draws colours.
Ogre::Pass& colourPass(Ogre::Material& material) {
  return *material.getTechnique(0)->getPasses().back();
}

// Where its corners are, and from where they are seen.
void bindPlacement(const Ogre::Pass& pass, Materials::Placement placement) {
  // What stands in the world gets no matrix of its own: its corners are taken as places in the
  // world already. Moving things bring one matrix, jointed ones a row of them.
  const auto corners = pass.getVertexProgramParameters();
  corners->setNamedAutoConstant("viewProjection", GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
  if (placement == Materials::Placement::Moving)
    corners->setNamedAutoConstant("placement", GpuProgramParameters::ACT_WORLD_MATRIX);
  if (placement == Materials::Placement::Jointed)
    corners->setNamedAutoConstant("joints", GpuProgramParameters::ACT_WORLD_MATRIX_ARRAY_3x4);
}

// One more texture for the pixels, under the name that their program has for it.
Ogre::TextureUnitState& addTexture(Ogre::Pass& pass, const char* name) {
  // The count before the new unit is added is the number that the unit will get: 0 for the first
  // texture, 1 for the next. So the order of calls settles the numbers, and setStandingShadows()
  // relies on that.
  pass.getFragmentProgramParameters()->setNamedConstant(name, static_cast<int>(pass.getNumTextureUnitStates()));
  Ogre::TextureUnitState& unit = *pass.createTextureUnitState();
  // Only a start: callers whose pictures repeat change it to wrapping.
  unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
  return unit;
}

}  // namespace

Materials::Materials(bool embedded) : embedded_(embedded), shaders_(embedded) {
  makeSurfaces();
  for (const Effect effect : {Effect::Covering, Effect::Glowing, Effect::Picture})
    effects_[static_cast<int>(effect)] = makeEffects(effect);
  silhouette_ = makeSilhouette();
  for (const Placement placement : {Placement::Moving, Placement::Jointed})
    nearestFaces_[placement == Placement::Jointed] = makeNearestFaces(placement);
  widgets_ = makeWidgets();
  // Stays null on the embedded renderer, where Graphics never turns this smoothing on.
  if (!embedded_) smoothEdges_ = makeSmoothEdges();
}

void Materials::setShadows(bool shadows) {
  // Programs are built again only if the setting really changes.
  if (std::exchange(shadows_, shadows) != shadows) makeSurfaces();
}

// Surfaces keep their materials; these get other programs.
void Materials::makeSurfaces() {
  for (const Placement placement :
       {Placement::World, Placement::Moving, Placement::Jointed, Placement::Water, Placement::Calm}) {
    for (const int lamps : {0, kFewLamps, kLamps}) {
      for (const bool clear : {false, true}) {
        // What stands is never clear. Where the lamp map is in use, the variant for few lamps is
        // left out too, because the mapped program is the same for any number of lamps. The places
        // left out hold null, which surface() hands on and allSurfaces() skips.
        const bool isNeeded = !stands(placement) || (!clear && !(mapsLamps(placement) && lamps == kFewLamps));
        surfaces_[static_cast<int>(placement)][variantFor(lamps)][clear] =
            isNeeded ? makeSurface(placement, lamps, clear) : nullptr;
      }
    }
  }
}

// Takes any count, not only the three that the table is built with: none gives 0, up to kFewLamps
// gives 1, more gives 2.
int Materials::variantFor(int lamps) {
  return lamps > kFewLamps ? 2 : lamps > 0 ? 1 : 0;
}

Ogre::MaterialPtr Materials::surface(Placement placement, int lamps, bool clear) const {
  return surfaces_[static_cast<int>(placement)][variantFor(lamps)][clear];
}

Ogre::MaterialPtr Materials::makeSurface(Placement placement, int lamps, bool clear) {
  // The name is also the key by which a later call finds the material again, so it has to tell all
  // three choices apart.
  const std::string name = "surface " + std::to_string(static_cast<int>(placement)) +
                           (lamps ? " lamps " + std::to_string(lamps) : "") + (clear ? " clear" : "");
  // Water is placed like any other thing that moves.
  const bool water = placement == Placement::Water;
  // Only says how corners are placed. The calm kind shares the way of the world, and differs by a
  // switch of its own below.
  const Placement way = water ? Placement::Moving : stands(placement) ? Placement::World : placement;
  auto material = Ogre::MaterialManager::getSingleton().getByName(name, kGroup);
  const bool isNew = !material;
  if (isNew) material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  Ogre::Pass& pass = colourPass(*material);
  // Numbering of textures starts again at 0, ready for setShadowMaps().
  pass.removeAllTextureUnitStates();
  pass.setCullingMode(Ogre::CULL_ANTICLOCKWISE);
  // A mapped surface has room for all lamps in sight and looks up which of them reach a pixel's
  // square; the others carry just their own few.
  const bool mapped = lamps && mapsLamps(placement);
  shaders_.putOn(pass, Shaders::Kind::Surface,
                 {{"PLACEMENT", static_cast<int>(way)},
                  {"WATER", showsWater(placement, clear)},
                  {"CALM", placement == Placement::Calm},
                  {"LAMPS", mapped ? kLampsInSight : lamps},
                  {"LAMP_MAP", mapped ? kSquaresOfLampMap : 0},
                  {"CLEAR", clear},
                  {"SHADOWS", shadows_}});
  if (clear) {
    pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    // What is clear must not hide what is drawn behind it later.
    pass.setDepthWriteEnabled(false);
    // A positive bias draws it a little nearer, so that a clear piece lying flat on a wall wins
    // over the wall instead of flickering.
    if (!water) pass.setDepthBias(1, 0);
  }
  bindPlacement(pass, way);
  bindOwnValues(pass, placement, lamps, clear);
  // Only once: a material that is fitted again still has its technique, and the program for depth
  // doesn't depend on the shadow setting.
  if (isNew) addShadowTechnique(*material, way);
  return material;
}

// What each surface says of itself.
void Materials::bindOwnValues(const Ogre::Pass& pass, Placement placement, int lamps, bool clear) const {
  const auto corners = pass.getVertexProgramParameters(), pixels = pass.getFragmentProgramParameters();
  const auto bind = [](const auto& stage, const std::string& name, int number) {
    // A custom value is looked up by its number on the very thing being drawn, so things that
    // share a material can still differ.
    stage->setNamedAutoConstant(name, GpuProgramParameters::ACT_CUSTOM, number);
  };
  corners->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  // What stands has no tint of its own. Clear things need theirs in the pixels as well, apart from
  // water.
  if (!stands(placement)) bind(corners, "tint", kTint);
  const bool isWater = showsWater(placement, clear);
  if (clear && !isWater) bind(pixels, "tint", kTint);
  for (int value = 0; isWater && value < kValuesOfWater; ++value)
    bind(corners, "water[" + std::to_string(value) + "]", kWater + value);
  // Mapped surfaces are left out, as their lamps come for all at once from setLampsInSight().
  for (int lamp = 0; lamp < lamps && !mapsLamps(placement); ++lamp) {
    const std::string place = "[" + std::to_string(lamp) + "]";
    // With shadows the lamps are counted for each pixel, without them only at the corners, which
    // costs less.
    const auto& lighting = shadows_ ? pixels : corners;
    bind(lighting, "lampPlaces" + place, kLampPlaces + lamp);
    bind(lighting, "lampColours" + place, kLampColours + lamp);
    bind(lighting, "lampRooms" + place, kLampRooms + lamp);
  }
}

void Materials::addShadowTechnique(Ogre::Material& material, Placement placement) {
  Ogre::Technique* technique = material.createTechnique();
  // Used only by a view that asks for this scheme; all others keep to the first technique.
  technique->setSchemeName(kShadowScheme);
  Ogre::Pass& pass = *technique->createPass();
  drawDepthOnly(pass, placement);
  // Desktops need nothing but the depth buffer. The embedded renderer writes colour too, and
  // setShadowMaps() switches the comparison by hardware off for it.
  pass.setColourWriteEnabled(embedded_);
}

void Materials::drawDepthOnly(Ogre::Pass& pass, Placement placement) {
  shaders_.putOn(pass, Shaders::Kind::Depth, {{"PLACEMENT", static_cast<int>(placement)}});
  // Both sides count, so that thin or open shapes throw a shadow whichever way they face.
  pass.setCullingMode(Ogre::CULL_NONE);
  // A negative bias moves the depth away from the viewer, the more the steeper a face is. Without
  // it surfaces would put shadows on themselves.
  pass.setDepthBias(-1, -2);
  bindPlacement(pass, placement);
}

Ogre::MaterialPtr Materials::makeSilhouette() {
  auto material = Ogre::MaterialManager::getSingleton().create("silhouette", kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_ANTICLOCKWISE);
  // Turns the usual test round: it draws only where something nearer has already been drawn. So
  // the things that may hide the figure have to be drawn before it.
  pass.setDepthFunction(Ogre::CMPF_GREATER);
  pass.setDepthWriteEnabled(false);
  shaders_.putOn(pass, Shaders::Kind::Silhouette, {{"PLACEMENT", static_cast<int>(Placement::Jointed)}});
  bindPlacement(pass, Placement::Jointed);
  pass.getVertexProgramParameters()->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  pass.getFragmentProgramParameters()->setNamedAutoConstant("tint", GpuProgramParameters::ACT_CUSTOM, kTint);
  // Loaded now, and not in the middle of the game when it is first seen.
  material->load();
  return material;
}

Ogre::MaterialPtr Materials::makeNearestFaces(Placement placement) {
  const std::string name = "nearest faces " + std::to_string(static_cast<int>(placement));
  auto material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  Ogre::Pass& pass = colourPass(*material);
  drawDepthOnly(pass, placement);
  // Undoes what drawDepthOnly() has just set for shadows, so it must come after it. The depth has
  // to be exactly that of the faces, or the same faces drawn afterwards would not match it.
  pass.setDepthBias(0, 0);
  pass.setCullingMode(Ogre::CULL_ANTICLOCKWISE);
  // Leaves only depth behind, so that whatever is drawn next shows at the nearest faces and not at
  // those behind them.
  pass.setColourWriteEnabled(false);
  material->load();
  return material;
}

Ogre::MaterialPtr Materials::makeEffects(Effect effect) {
  const bool glowing = effect == Effect::Glowing, pictures = effect == Effect::Picture;
  const std::string name = "effects " + std::to_string(static_cast<int>(effect));
  auto material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthWriteEnabled(false);
  // A spot of 0.8 with an alpha of 0.5 over a background of 0.4 gives 0.8 when it glows, 0.4 added
  // to 0.4, and 0.6 when it covers, as half of the background is lost.
  pass.setSceneBlending(Ogre::SBF_SOURCE_ALPHA, glowing ? Ogre::SBF_ONE : Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
  shaders_.putOn(pass, Shaders::Kind::Effect, {{"GLOWING", glowing}, {"PICTURE", pictures}});
  const auto corners = pass.getVertexProgramParameters();
  corners->setNamedAutoConstant("viewProjection", GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
  corners->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  // Stays empty until setEffectPicture() fills it; the round spots have no texture.
  if (pictures) addTexture(pass, "picture");
  return material;
}

Ogre::MaterialPtr Materials::makeWidgets() {
  auto material = Ogre::MaterialManager::getSingleton().create("widgets", kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_NONE);
  // Widgets neither ask for depth nor leave any, so whatever is drawn later lies on top.
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
  shaders_.putOn(pass, Shaders::Kind::Widget, {});
  pass.getVertexProgramParameters()->setNamedAutoConstant("windowSize", GpuProgramParameters::ACT_VIEWPORT_SIZE);
  addTexture(pass, "picture");
  return material;
}

Ogre::MaterialPtr Materials::makeSmoothEdges() {
  auto material = Ogre::MaterialManager::getSingleton().create("smooth edges", kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  shaders_.putOn(pass, Shaders::Kind::SmoothEdges, {});
  // Linear, so that a look between two pixels gives a blend of both.
  addTexture(pass, "picture").setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
  return material;
}

std::vector<Ogre::MaterialPtr> Materials::allSurfaces() const {
  std::vector<Ogre::MaterialPtr> all;
  for (const auto& placement : surfaces_) {
    // The bare pointer serves as the test, which leaves out the variants that are null.
    for (const auto& lamps : placement) std::ranges::copy_if(lamps, std::back_inserter(all), &Ogre::MaterialPtr::get);
  }
  return all;
}

// Gives all surfaces their textures from scratch, so it can be called again at any time. The order
// is fixed: the standing map is 0 and the moving one 1. Water goes on with its mirror at 2 and its
// four pictures from 3 to 6, and mapped surfaces have the lamp map at 2.
void Materials::setShadowMaps(const Ogre::TexturePtr& standing, const Ogre::TexturePtr& moving) {
  const auto filter = embedded_ ? Ogre::FO_POINT : Ogre::FO_LINEAR;
  for (const Ogre::MaterialPtr& material : allSurfaces()) {
    Ogre::Pass& pass = colourPass(*material);
    pass.removeAllTextureUnitStates();
    for (const auto& [name, map] : {std::pair("standing", standing), std::pair("moving", moving)}) {
      Ogre::TextureUnitState& unit = addTexture(pass, name);
      unit.setTexture(map);
      unit.setTextureFiltering(filter, filter, Ogre::FO_NONE);
      // On desktops the hardware compares depths and gives light where a pixel is no further than
      // the map says; the linear filter then softens the edge by blending the results of
      // neighbours. The embedded renderer reads the plain depth, which must not be blended.
      unit.setTextureCompareEnabled(!embedded_);
      unit.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
  }
  for (const int lamps : {0, kFewLamps, kLamps}) {
    // Water is fetched by its clear variants, which exist for each number of lamps.
    Ogre::Pass& water = colourPass(*surface(Placement::Water, lamps, true));
    addTexture(water, "mirror").setTexture(waterMirror_);
    // Each surface brings its own ones.
    for (const char* picture : {"waves", "glints", "foams", "wiggles"})
      addTexture(water, picture).setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP);
  }
  for (const Placement placement : {Placement::World, Placement::Calm}) {
    if (!mapsLamps(placement)) continue;
    Ogre::TextureUnitState& unit = addTexture(colourPass(*surface(placement, kLamps, false)), "lampMap");
    unit.setTexture(lampMap_);
    // The map covers a limited patch of ground and repeats; LampMap wraps the squares in the same
    // way when it writes them.
    unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP);
    // Its texels are numbers of lamps. A blend of lamps 2 and 4 would name lamp 3, which may be
    // anywhere.
    unit.setTextureFiltering(Ogre::FO_POINT, Ogre::FO_POINT, Ogre::FO_NONE);
  }
}

// Replaces only texture 0, without building the units again. setShadowMaps() has to have made them
// before.
void Materials::setStandingShadows(const Ogre::TexturePtr& standing) {
  for (const Ogre::MaterialPtr& material : allSurfaces())
    colourPass(*material).getTextureUnitState(0)->setTexture(standing);
}

void Materials::setMirrors(bool mirrors) {
  if (!shadows_) return;
  for (const int lamps : {0, kFewLamps, kLamps}) {
    const auto pixels = colourPass(*surface(Placement::Water, lamps, true)).getFragmentProgramParameters();
    pixels->setNamedConstant("mirrors", mirrors ? 1.0f : 0.0f);
  }
}

// The place of a lamp in this list is the number that the lamp map holds for it, so both have to
// come from the same update. The list must not be empty, as the first entry is read below; LampMap
// puts a dark lamp there. Nor may it be longer than kLampsInSight, the room that the program has.
void Materials::setLampsInSight(const std::vector<LampLight>& lamps) {
  std::vector<Ogre::Vector4> places, colours, rooms;
  for (const LampLight& lamp : lamps) {
    const auto& [place, colour, room] = lamp.values();
    places.push_back(place);
    colours.push_back(colour);
    rooms.push_back(room);
  }
  for (const Placement placement : {Placement::World, Placement::Calm}) {
    if (!mapsLamps(placement)) continue;
    const auto pixels = colourPass(*surface(placement, kLamps, false)).getFragmentProgramParameters();
    pixels->setNamedConstant("lampPlaces", places[0].ptr(), places.size());
    pixels->setNamedConstant("lampColours", colours[0].ptr(), colours.size());
    pixels->setNamedConstant("lampRooms", rooms[0].ptr(), rooms.size());
  }
}

// One material serves all pictures, so the texture changes for every piece that it draws from then
// on.
void Materials::setEffectPicture(const Ogre::TexturePtr& texture) {
  colourPass(*effects(Effect::Picture)).getTextureUnitState(0)->setTexture(texture);
}

// Only for desktops, since the embedded renderer has no such material.
void Materials::setPictureOfWorld(const Ogre::TexturePtr& texture) {
  colourPass(*smoothEdges_).getTextureUnitState(0)->setTexture(texture);
}

void Materials::setFrameLight(const FrameLight& light) {
  // The start of the fog and one over its length, which spares the program a division. Fog from 20
  // to 60 gives 20 and 0.025. An end at or before the start counts as a length of 0.01, so nothing
  // is divided by zero.
  const Ogre::Vector2 fogReach(light.fogStart, 1 / std::max(light.fogEnd - light.fogStart, 0.01f));
  // Surfaces and effects share the fog, and the parameters are returned so that the caller can add
  // what only its own kind has.
  const auto setAir = [&](const Ogre::MaterialPtr& material) {
    const auto corners = colourPass(*material).getVertexProgramParameters();
    corners->setNamedConstant("fog", plain(light.fog));
    corners->setNamedConstant("fogReach", fogReach);
    return corners;
  };
  for (const Ogre::MaterialPtr& material : allSurfaces()) {
    const auto corners = setAir(material);
    corners->setNamedConstant(
        "drift", Ogre::Vector4(light.cloudDrift.x, light.cloudDrift.y, light.fogDrift.x, light.fogDrift.y));
    corners->setNamedConstant("cloudsAndClearing",
                              Ogre::Vector4(light.cloudsInMetre, light.cloudShade, light.clearing.x, light.clearing.y));
    corners->setNamedConstant(
        "groundFog", Ogre::Vector4(light.groundFog.r, light.groundFog.g, light.groundFog.b, light.groundFog.a));
    corners->setNamedConstant("toSun", plain(light.toSun));
    corners->setNamedConstant("sun", plain(light.sun));
    corners->setNamedConstant("sky", plain(light.sky));
    corners->setNamedConstant("ground", plain(light.ground));
    // The two values below belong to programs with shadows, and are left alone in the others.
    if (!shadows_) continue;
    corners->setNamedConstant("shade", light.shadowStrength);
    corners->setNamedConstant("shadowView", Ogre::Matrix4(Ogre::Affine3(&light.shadowView.cells[0][0])));
  }
  // Only jointed things know this light. All their variants exist, so none has to be tested for
  // null.
  for (const auto& lamps : surfaces_[static_cast<int>(Placement::Jointed)]) {
    for (const Ogre::MaterialPtr& material : lamps)
      colourPass(*material).getVertexProgramParameters()->setNamedConstant("moonlight", plain(light.moonlight));
  }
  // Smoke and dust are not worth a count of their own: they are as bright as the sky over them.
  const Colour over = light.sky + light.sun * 0.6f;
  // The root turns an amount of light roughly into how bright it looks: 0.25 becomes 0.5. Anything
  // above 1 ends at 1.
  const auto seen = [](float channel) { return std::min(1.0f, std::sqrt(channel)); };
  for (const auto& material : effects_)
    setAir(material)->setNamedConstant("daylight", Ogre::Vector3(seen(over.r), seen(over.g), seen(over.b)));
}
