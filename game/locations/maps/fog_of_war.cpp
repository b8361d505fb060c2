/*
 * Gathers the clear circles from the objects with the tag, drops those that a larger one covers,
 * and writes the rest into a material as two parallel lists and a count. Requests come as events
 * through `EventManager`, which a fog hears only while it is enabled. `FogOfWarEffect` stores its
 * circles relative to the dragged object, so a drag only needs a new choice of those near the
 * screen. The settings travel apart from the circles and reach only materials that have the names.
 */
#include "game/locations/maps/fog_of_war.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/scenery/visual.h"
#include "engine/widgets/image.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"

REGISTER(Spot)
REGISTER(FogOfWar)
REGISTER(FogOfWarPE)
REGISTER(FogOfWarEffect)
REGISTER(MapEdgesPE)
REGISTER(CloudPE)
REGISTER(PinLine)

namespace {

constexpr Vector2 kScreenOfScaleOne{960, 540};
constexpr float kPixelsToReach = 8;  // at that scale, a screen reaches an eighth of its pixels to each side

// A material takes only the values that it has a use for.
template <class Value>
void offer(Material* material, std::initializer_list<std::pair<const char*, Value>> values) {
  // A null material is passed over as well, so callers need not check for one.
  for (const auto& [name, value] : values) {
    if (material && material->has(name)) material->set(name, value);
  }
}

}  // namespace

void Spot::onStart() {
  setShown(objectsToshow, true);
}

// Both values are written before the event goes out, because the fogs read them back from the spot
// when they recalculate.
void Spot::ChangeState(float radius, Vector3 position) {
  circleRadius = radius;
  object().setPosition(position);
  FogOfWar::UpdateFogMapAction();
}

void FogOfWar::UpdateFogMapAction() {
  logInfo("UpdateFogMapAction");
  EventManager::TriggerEvent(FogEvents::UPDATE_FOG_MAP);
}

// Takes the model's own first material, not a copy. Without one `currentMaterial` stays as it was,
// and while it is null `handOver` does nothing.
void FogOfWar::onCreate() {
  const auto* model = object().find<Visual>();
  if (model && !model->materials.empty()) currentMaterial = model->materials.front();
}

void FogOfWar::onEnable() {
  // `UpdateFogMap` is virtual, so this registration also runs the override of a derived fog.
  EventManager::StartListening(FogEvents::UPDATE_FOG_MAP, this, &FogOfWar::UpdateFogMap);
}

void FogOfWar::onDisable() {
  EventManager::StopListening(FogEvents::UPDATE_FOG_MAP, this, &FogOfWar::UpdateFogMap);
}

void FogOfWar::UpdateFogMap() {
  RecalculateSpots();
  handOver(points, static_cast<int>(points.size()));
}

// Positions are stored relative to `origin`; the default leaves them as they are in the world.
void FogOfWar::RecalculateSpots(Vector3 origin) {
  std::vector<Point> all;
  for (const Object* object : findAllByTag("FogSpot")) {
    if (const auto* spot = object->find<Spot>()) all.push_back({object->position() - origin, spot->circleRadius});
  }
  // The test looks at the untouched `all`, because `points` is being rearranged while circles are
  // erased from it.
  points = all;
  std::erase_if(points, [&](const Point& inner) {
    return std::ranges::any_of(all, [&](const Point& outer) {
      // The outer radius must be strictly larger, or a circle would remove itself and two equal
      // ones each other. For example, radius 50 at a distance of 30 from radius 80 goes, as 80 >=
      // 30 + 50; at a distance of 31 it stays.
      return outer.radius > inner.radius && outer.radius >= distance(outer.pos, inner.pos) + inner.radius;
    });
  });
}

// The same index in both lists means the same circle. `count` may be smaller than the lists, and
// then only the leading entries are meant.
void FogOfWar::handOver(const std::vector<Point>& circles, int count) {
  if (!currentMaterial) return;
  std::vector<Vector4> pointPositions;
  std::vector<float> pointCircleRadiuses;
  for (const auto& [middle, radius] : circles) {
    pointPositions.push_back({middle.x, middle.y, middle.z, 0});
    pointCircleRadiuses.push_back(radius);
  }
  currentMaterial->set("pCount", static_cast<float>(count));
  currentMaterial->setList("pPos", std::move(pointPositions));
  currentMaterial->setList("pRadius", pointCircleRadiuses);
}

// The copy keeps the settings of this fog out of `Shader` itself, and `onDestroy` discards it. The
// base version is not called, so no material is taken from a model.
void FogOfWarPE::onCreate() {
  if (Shader) currentMaterial = &copyMaterial(*Shader, "Fog");
}

void FogOfWarPE::UpdateFogMap() {
  FogOfWar::UpdateFogMap();
  UpdateFogMapSettings();
}

void FogOfWarPE::UpdateFogMapSettings() {
  offer<Vector4>(currentMaterial, {{"_FogTint", fogTint}, {"_EdgeColor", edgeColor}});
  offer<float>(currentMaterial, {{"_FoggyRingSize", foggyRingSize},
                                 {"_FogWaveSpeed", fogWaveSpeed},
                                 {"_FogWaveIntensity", fogWaveIntensity},
                                 {"_FogWavePower", fogWavePower},
                                 {"_FogScaleCoef", fogScaleCoef},
                                 {"_Threshold", threshold}});
}

void FogOfWarEffect::UpdateSpotsAction() {
  logInfo("UpdateSpotsAction");
  EventManager::TriggerEvent(FogEvents::UPDATE_FOG_SPOTS);
}

void FogOfWarEffect::UpdateFogMapSettingsAction() {
  logInfo("UpdateFogMapScttingsAction");
  EventManager::TriggerEvent(FogEvents::UPDATE_FOG_MAP_SETTINGS);
}

// The mean of both ratios: a window of 1920 by 1080 gives 2, one of 1920 by 540 gives 1.5.
float FogOfWarEffect::GetFogScaleCoef() {
  return (windowSize().x / kScreenOfScaleOne.x + windowSize().y / kScreenOfScaleOne.y) / 2;
}

void FogOfWarEffect::onStart() {
  // Must come before the update, which divides by this scale when it looks for visible circles and
  // also hands it to the material.
  fogScaleCoef = GetFogScaleCoef();
  UpdateFogMap();
}

void FogOfWarEffect::onEnable() {
  // The base registers the event for the whole map; the two below are extra. `onDisable` has to
  // mirror all three.
  FogOfWarPE::onEnable();
  EventManager::StartListening(FogEvents::UPDATE_FOG_SPOTS, this, &FogOfWarEffect::UpdateSpots);
  EventManager::StartListening(FogEvents::UPDATE_FOG_MAP_SETTINGS, this, &FogOfWarEffect::UpdateFogMapSettings);
}

void FogOfWarEffect::onDisable() {
  FogOfWarPE::onDisable();
  EventManager::StopListening(FogEvents::UPDATE_FOG_SPOTS, this, &FogOfWarEffect::UpdateSpots);
  EventManager::StopListening(FogEvents::UPDATE_FOG_MAP_SETTINGS, this, &FogOfWarEffect::UpdateFogMapSettings);
}

void FogOfWarEffect::onFrame() {
  // `exchange` stores the new place and returns the old one, so both are compared in one step. The
  // circles themselves need no new search here.
  if (std::exchange(lastScreenPos, origin()) != origin()) RecalculateVisibleSpots();
}

// The circles must be fresh before the visible ones are picked from them. The base version is not
// called, since it would measure them from the world's origin instead of the dragged object.
void FogOfWarEffect::UpdateFogMap() {
  UpdateSpots();
  RecalculateVisibleSpots();
  UpdateFogMapSettings();
}

void FogOfWarEffect::UpdateSpots() {
  RecalculateSpots(origin());
  // After the event for spots alone, all circles count until a drag or a full update narrows them
  // down again.
  handOver(points, static_cast<int>(points.size()));
}

// The lists keep their length, whatever is seen.
void FogOfWarEffect::RecalculateVisibleSpots() {
  const Vector3 at = origin();
  // A copy is thinned out, because the next drag has to choose from all circles again.
  std::vector<Point> seen = points;
  std::erase_if(seen, [&](const Point& point) { return !IsPointOnScreen(point.pos, point.radius, at); });
  // Counted before the list is filled up with empty points. With 10 circles of which 3 are seen,
  // the lists hold 10 entries and the count is 3.
  const int count = static_cast<int>(seen.size());
  seen.resize(points.size());
  handOver(seen, count);
  offer<Vector4>(currentMaterial, {{"_CurPos", {at.x, at.y, at.z, 0}}});
}

bool FogOfWarEffect::IsPointOnScreen(Vector3 pointPos, float radius, Vector3 scrPos) const {
  // At 960 by 540 and scale 1 this is 120 by 67.5, and at 1920 by 1080 and scale 2 it is the same.
  const Vector2 reach = windowSize() / (kPixelsToReach * fogScaleCoef);
  // Adding the origin undoes the subtraction in `RecalculateSpots`. The middle of the screen is
  // taken to be at zero.
  const Vector3 place = pointPos + scrPos;
  return std::abs(place.x) <= reach.x + foggyRingSize + radius && std::abs(place.y) <= reach.y + foggyRingSize + radius;
}

// Does not call the base version: most of the shared settings go by shorter names here, such as
// `_FTint` for `_FogTint`.
void FogOfWarEffect::UpdateFogMapSettings() {
  offer<Vector4>(currentMaterial, {{"_FTint", fogTint}, {"_EdgeColor", edgeColor}});
  offer<Texture*>(currentMaterial, {{"_CTex", cloudTex}});
  offer<float>(currentMaterial, {{"_FRSize", foggyRingSize},
                                 {"_FWSpeed", fogWaveSpeed},
                                 {"_FWIntens", fogWaveIntensity},
                                 {"_FWPower", fogWavePower},
                                 {"_FScaleCoef", fogScaleCoef},
                                 {"_Threshold", threshold},
                                 {"_EdgeOpacity", edgeOpacity},
                                 {"_CAlpha", cloudAlpha},
                                 {"_CTilingX", cloudTilingX},
                                 {"_CTilingY", cloudTilingY},
                                 {"_CXSpeed", cloudScrollXSpeed},
                                 {"_CYSpeed", cloudScrollYSpeed},
                                 {"_CRollSpeed", rollSpeed}});
}

void MapEdgesPE::onFrame() {
  // Written anew in each frame, so a changed field shows at once. The values go into `Shader`
  // itself, not into a copy.
  offer<Vector4>(Shader, {{"_Luminance", _Luminance}, {"_EdgeColor", edgeColor}});
  offer<float>(Shader, {{"_Threshold", threshold}});
}

void CloudPE::onFrame() {
  offer<Texture*>(Shader, {{"_CloudTex", cloudTex}});
  offer<float>(Shader, {{"_CloudTilingX", cloudTilingX},
                        {"_CloudTilingY", cloudTilingY},
                        {"_CloudScrollXSpeed", cloudScrollXSpeed},
                        {"_CloudScrollYSpeed", cloudScrollYSpeed},
                        {"_RollSpeed", rollSpeed}});
}

void PinLine::SetColor(Colour colour) {
  for (Image* image : Images) {
    if (image) image->setColour(colour);
  }
}
