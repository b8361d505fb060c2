#include "game/locations/loading_stage.h"

#include "engine/looks/model.h"
#include "engine/widgets/camera_picture.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/global_map/places/map_location_configuration.h"

REGISTER(LoadingStage)

namespace {

constexpr float kPartOfCurtain = 0.06f;  // of the whole time, for opening; as long the still takes to come

}  // namespace

void LoadingStage::show(const GlobalMap::BaseMapLocationConfiguration* place) {
  const std::string around = place ? place->LocationPreview() : "";
  country->look = around.empty() ? openCountry : around;
  landmark->look = place ? place->LocationImage() : "";
  landmark->object().setActive(!landmark->look.empty());
  const GameManager* game = GameManager::Instance;
  const auto transport = static_cast<std::size_t>(place && game ? game->travelTransport : Transport::None);
  vehicle->look = transport < vehicles.size() ? vehicles[transport] : "";
  vehicle->object().setActive(!vehicle->look.empty());
  // The still is wider than any screen and as high as this one. Nothing is drawn into it before it has been asked for.
  CameraPicture& view = *still->object().findBelow<CameraPicture>(Inactive::Include);
  const float height = needRectangle(still->object()).size().y;
  needRectangle(view.object()).setSize({height * view.seen->width / view.seen->height, height});
  view.texture();

  setProgress(0);
  object().setActive(true);
}

void LoadingStage::setProgress(float progress) {
  eye->setLocalPosition(lerp(from, to, progress));
  curtain->setOpacity(1 - clamp01(progress / kPartOfCurtain));
  still->setOpacity(1 - clamp01((1 - progress) / kPartOfCurtain));
}

void LoadingStage::hide() {
  curtain->setOpacity(1);
  object().setActive(false);
}

void LoadingStage::forgetStill() {
  still->setOpacity(0);
}
