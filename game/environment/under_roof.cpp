#include "game/environment/under_roof.h"

#include "engine/scenery/light.h"
#include "game/environment/environment_controller.h"

REGISTER(UnderRoof)

void UnderRoof::onLateFrame() {
  if (!isHeroInside()) return;
  ::air() = air;
  // The sky sets its sun anew in every frame.
  const EnvironmentController* sky = EnvironmentController::Instance;
  if (sky && sky->light) sky->light->intensity *= daylight;
}
