#include "engine/core/scene.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/locations/location_settings.h"

// Brings the survivor into the first playable place of a run. From there on he comes along by himself.
class HeroEntrance : public Component {
 public:
  void onCreate() override {
    if (PlayerMainCharacterController::Instance || !hero) return;
    scenes().persistent().add(copyOf(*hero));
    // Where the place woke before he was there, it has not put him down.
    if (LocationSettings::Instance) LocationSettings::Instance->PlayerChangePosition(false);
  }

  Ref<Object> hero;  // his template

  FIELDS(hero)
};

REGISTER(HeroEntrance)
