#include "game/locations/loading_stage.h"

#include "engine/looks/model.h"
#include "engine/widgets/widget_group.h"
#include "game/global_map/places/map_location_configuration.h"

REGISTER(LoadingStage)

namespace {

constexpr float kPartOfCurtain = 0.06f;  // of the whole time, for each of its two moves

}  // namespace

void LoadingStage::show(const GlobalMap::BaseMapLocationConfiguration* place) {
  const std::string around = place ? place->LocationPreview() : "";
  country->look = around.empty() ? openCountry : around;
  landmark->look = place ? place->LocationImage() : "";
  landmark->object().setActive(!landmark->look.empty());
  setProgress(0);
  object().setActive(true);
}

void LoadingStage::setProgress(float progress) {
  eye->setLocalPosition(lerp(from, to, progress));
  curtain->setOpacity(1 - clamp01(std::min(progress, 1 - progress) / kPartOfCurtain));
}

void LoadingStage::hide() {
  curtain->setOpacity(1);
  object().setActive(false);
}
