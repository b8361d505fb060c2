/*
 * Gives the small map its picture of the ground and switches between floors. A marker's `Init`
 * creates a `GroundPicture`, which takes a texture named after the scene or else draws the scene's
 * models from above when first asked for its texture. For buildings, areas raise an event as the
 * hero enters, and the controller answers by showing the marker of that floor and hiding the
 * others. The controller also starts the floor markers, which do nothing by themselves.
 */
#include "game/locations/maps/ground_markers.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/looks/view_from_above.h"
#include "engine/physics/collider.h"
#include "engine/widgets/camera_picture.h"
#include "engine/widgets/drawing/draw_list.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/the_hero.h"
#include "game/locations/kit/land_shape.h"
#include "game/locations/maps/map_canvas_controller.h"

namespace {

constexpr const char* kFolder = "MiniMap/LocationsGroundsMarkers/";
constexpr float kPixelsPerMetre = 6;
constexpr float kOpacity = 0.85f;
constexpr float kFadeOfLand = 9;  // metres

// What comes and goes has an icon instead, and through a film of water one sees the ground.
bool belongsToGround(const Model& model) {
  const Object& object = model.object();
  const Look* look = model.shownLook();
  // The look is checked first because it may be null. `draw` relies on this when it reads the
  // mesh.
  return look && !look->skeleton && model.shownTint().a == 1 && !object.findAbove<LocationSavingObject>() &&
         !object.findAbove<MapMarker>();
}

// Rooms end at their walls, also those to which a lift leads down from a cave.
bool isOnLand(Vector3 place) {
  const Land* land = findFirst<Land>();
  if (!land) return false;
  // The shape is flat, so its y stands for the world's z. A place exactly on the border does not
  // count as land.
  const Vector2 low = land->shape().low(), high = land->shape().high();
  return place.x > low.x && place.x < high.x && place.z > low.y && place.z < high.y;
}

// Drawn when it is first seen: a game without a window never pays for it.
class GroundPicture : public CameraPicture {
 public:
  std::shared_ptr<const DrawTexture> texture() const override {
    // Draws only if no ready texture was found and no pixels exist yet. The method is const, which
    // is why `view_` is mutable.
    if (seen == &view_ && !view_.pixels) view_.pixels = draw();
    return CameraPicture::texture();
  }

  void show(const MapMarker& marker, const std::string& ending) {
    // Kept for later: the view is taken from where the marker is when the picture is drawn, not
    // from where it is now.
    marker_ = &marker;
    // The path is the folder, the name of the active scene and the ending, such as "_Marker_2" for
    // floor 2.
    seen = loadAsset<Texture>(kFolder + scenes().active().name() + ending);
    if (!seen) seen = &view_;
    setAlpha(kOpacity);
  }

 private:
  std::shared_ptr<DrawTexture> draw() const {
    // Dividing by the map's units per metre turns the size of the widget into metres. That size is
    // read only now, so it must be set before the first drawing.
    ViewFromAbove view(marker_->getPosition(), rectangle().size() / MapCanvasController::speed, kPixelsPerMetre);
    for (const Object* root : marker_->object().scene()->roots()) {
      for (const Model* model : root->findAllBelow<Model>()) {
        if (belongsToGround(*model)) view.add(model->shownLook()->mesh, model->object().toWorld());
      }
    }
    if (isOnLand(marker_->getPosition())) view.fadeEdges(kFadeOfLand);
    return view.picture();
  }

  Ref<const MapMarker> marker_;
  mutable Texture view_;
};

GroundPicture* makePicture(const MapMarker& marker, const std::string& ending) {
  MapCanvasController* map = MapCanvasController::Instance;
  // A marker that already has its image gets no second one, so `Init` may be called again. Callers
  // have to expect null, also when there is no map.
  if (!map || marker.MarkerImage) return nullptr;
  auto& picture = createObject("Marker", map->layerOf(marker.markerCategory)).add<GroundPicture>();
  picture.show(marker, ending);
  return &picture;
}

}  // namespace

REGISTER(GroundPicture)
REGISTER(GroundLocationMarkerBehaviour)
REGISTER(HospitalGroundLocationMarkerBehaviour)
REGISTER(DeterminantFloorBehaviour)
REGISTER(DeterminantFloorManagerBehaviour)
REGISTER(GroundMarkersControllerBehaviour)

void GroundLocationMarkerBehaviour::onStart() {
  // A marker without reception skips the start of the base and waits for a call of `Init`.
  if (!_isNotShow) MapMarker::onStart();
}

void GroundLocationMarkerBehaviour::Init() {
  GroundPicture* picture = makePicture(*this, "_Marker");
  if (!picture) return;
  putOnMap(*picture);
  // Cleared only once the picture is on the map; if none could be made, the marker still counts as
  // not shown.
  _isNotShow = false;
}

void GroundLocationMarkerBehaviour::ShowGlitchEffect() {
  if (MapCanvasController::Instance) MapCanvasController::Instance->ShowGlitchEffect();
}

void GroundLocationMarkerBehaviour::HideGlitchEffect() {
  if (MapCanvasController::Instance) MapCanvasController::Instance->HideGlitchEffect();
}

void HospitalGroundLocationMarkerBehaviour::Init() {
  // `onStart` is empty for this marker, so the picture appears only when the controller calls
  // this.
  if (GroundPicture* picture = makePicture(*this, "_Marker_" + std::to_string(_floorNumber))) putOnMap(*picture);
}

void DeterminantFloorBehaviour::onAreaEnter(Collider& other) {
  if (isHero(other)) PlayerEnterFloor(floorNumber);
}

void GroundMarkersControllerBehaviour::Init() {
  for (HospitalGroundLocationMarkerBehaviour* floor : groundMarkers) {
    if (floor) floor->Init();
  }
  // Comes after the loop, so that the pictures exist before they are shown or hidden.
  OnCurrentFloorChanged(_currentFloorNumber);
}

void GroundMarkersControllerBehaviour::OnCurrentFloorChanged(int floorNumber) {
  _currentFloorNumber = floorNumber;
  // The floor is the place in the list, not the marker's `_floorNumber`. An empty entry still
  // counts as a floor, and a number outside the list hides them all. With three markers and floor
  // 1, those at 0 and 2 are hidden.
  for (int floor = 0; MapMarker * marker : groundMarkers) {
    const bool isCurrent = floor++ == floorNumber;
    if (marker) isCurrent ? marker->show() : marker->hide();
  }
}

void GroundMarkersControllerBehaviour::onEnable() {
  // Searched only while the list is empty, so areas that were set by hand are kept and a second
  // enabling uses the same ones.
  if (_determinantFloorBehaviours.empty()) {
    for (auto* area : object().findAllBelow<DeterminantFloorBehaviour>())
      _determinantFloorBehaviours.emplace_back(area);
  }
  for (DeterminantFloorBehaviour* area : _determinantFloorBehaviours) {
    if (area) area->PlayerEnterFloor.add(this, &GroundMarkersControllerBehaviour::OnCurrentFloorChanged);
  }
}

// Takes back what `onEnable` added, so a disabled controller no longer follows the hero and keeps
// the last floor.
void GroundMarkersControllerBehaviour::onDisable() {
  for (DeterminantFloorBehaviour* area : _determinantFloorBehaviours) {
    if (area) area->PlayerEnterFloor.remove(this);
  }
}
