/*
 * Opens shortcuts with a blast, moves the hero between floors behind a picture, and shows portals
 * while he is near. Entering an area starts a routine or stops one, and a flag or handle keeps two
 * runs from overlapping. The fading portal also asks a ShiftHeroPosition whether a shift is under
 * way. Arrival through a portal rests on a stored flag: PortalFxOn reads it before the hero is
 * placed, and onStart clears it.
 */
#include "game/world/scripts/passages.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/core/windows/input_manager.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/saver_loaders.h"
#include "game/locations/spawners/spawn_enemy_portal.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/scene_effects.h"
#include "game/world/traps/lazers.h"

REGISTER(ShortCutController_TaunCity)
REGISTER(ShortCut_TaunCity)
REGISTER(ShiftHeroPosition)
REGISTER(SetPortalActiveTrigger)
REGISTER(SpawnNearPortalFX)

using Framework::General::InputManager;

namespace {

constexpr float kSecondsUntilBlast = 0.5f;
constexpr float kHalfAShift = 1;
constexpr float kSecondsForARunningShift = 3;

void turnHeroTo(const Object* sight) {
  Object* hero = heroObject();
  if (hero && sight) hero->lookAt(sight->position().atHeight(hero->position().y));
}

void setInTransit(bool isOnHisWay) {
  if (auto* hero = PlayerMainCharacterController::Instance.get()) hero->InTransit = isOnHisWay;
}

}  // namespace

void ShortCutController_TaunCity::onCreate() {
  // The first one created stays the instance until UpdateInstance is called on another.
  if (!Instance) UpdateInstance();
}

// A shortcut whose number was left at -1 gets nothing here, and so never blows up.
const ShortCutData* ShortCutController_TaunCity::GetShortCutData(int index) const {
  return index >= 0 && index < static_cast<int>(ShortCutInfo.size()) ? &ShortCutInfo[index] : nullptr;
}

void ShortCut_TaunCity::onCreate() {
  routeSoundsToEffects(object());
}

void ShortCut_TaunCity::ShortCutInit() {
  // A reference, so what the search finds is kept for the next shortcut that asks.
  auto& town = ShortCutController_TaunCity::Instance;
  if (!town) town = findFirst<ShortCutController_TaunCity>();
  if (const ShortCutData* own = town ? town->GetShortCutData(ShortCutID) : nullptr) data = *own;
}

void ShortCut_TaunCity::SetIsOpen(bool open) {
  isOpen = open;
  if (open) OpenShortCut();
}

void ShortCut_TaunCity::heroEntered() {
  // During the half second before the blast isOpen is still false, and only the countdown keeps a
  // second entry from starting another.
  if (data && !isOpen && !countdown) countdown = start(blast());
}

Routine ShortCut_TaunCity::blast() {
  setShown(data->DamageArea, true);
  co_await seconds(kSecondsUntilBlast);
  if (auto* sound = object().find<SoundSource>()) sound->play();
  SetIsOpen(true);
  // Saved after SetIsOpen, so that the record can hold the open state.
  if (auto* saver = object().find<SaverLoaderShortCut>()) saver->Save();
  setShown(data->ExplosiveParticle, true);
  setShown(data->DamageArea, false);
}

void ShortCut_TaunCity::OpenShortCut() {
  // SetIsOpen may be called before onStart has fetched the data.
  if (!data) ShortCutInit();
  if (!data) return;
  setShown(data->Unbrokencar, false);
  setShown(data->Brokencar, true);
  if (!data->Wall) return;
  if (auto* animator = data->Wall->find<Animator>()) animator->setTrigger("Wall");
  if (auto* obstacle = data->Wall->find<NavigationObstacle>()) obstacle->setEnabled(false);
}

void ShiftHeroPosition::onStart() {
  if (!picture) return logError("Transition Picture is null!");
  picture->setActive(false);
}

void ShiftHeroPosition::heroEntered() {
  if (isTrigger || PlayerMainCharacterController::IsArriving) return;
  start(shift());
  floor = floorOnTrigger;
  AnotherFloor();
}

Routine ShiftHeroPosition::shift() {
  isTrigger = true;
  MenuExit::closeAllWindows();  // the box that he has just opened stays behind
  if (portalEffect) portalEffect->TeleporEffect();
  setShown(picture, true);
  if (auto* lift = object().find<SoundSource>()) lift->play();
  // Whoever holds a key down would go on in the dark, and be struck by what he doesn't see.
  InputManager::LimitPlayerInputTo(object());
  setInTransit(true);
  JoystickSnapOff();
  // He is moved halfway through two seconds of cover, so the jump isn't seen.
  co_await seconds(kHalfAShift);
  if (appearPosition) putHeroOn(*appearPosition, lookAt);
  co_await seconds(kHalfAShift);
  end();
}

void ShiftHeroPosition::end() {
  // Both shift and onDisable come here, and the exchange lets only the first one clean up. An area
  // that is disabled without a shift must not lift a limit it never set.
  if (!std::exchange(isTrigger, false)) return;
  setShown(picture, false);
  InputManager::RemovePlayerInputLimit(object());
  // He stays in transit if a change of scene has begun meanwhile.
  setInTransit(LocationLoader::isChangingScene());
  if (lazer) lazer->maxRangeValue = lazer->showTimeLazer;
}

void ShiftHeroPosition::onDisable() {
  HeroArea::onDisable();
  end();
}

void SetPortalActiveTrigger::onStart() {
  setShown(portal, isHeroInside());
}

void SetPortalActiveTrigger::heroEntered() {
  // A fade still waiting would put the portal out while he stands in it.
  fading_.stop();
  setShown(portal, true);
}

Routine SetPortalActiveTrigger::fade() {
  co_await seconds(activeDuration);
  const auto* stairs = findFirst<ShiftHeroPosition>();
  // With 5 seconds of activeDuration, a shift that is still running keeps the portal for 8 in all.
  if (stairs && stairs->isTrigger) co_await seconds(kSecondsForARunningShift);
  setShown(portal, false);
}

void SpawnNearPortalFX::PortalFxOn() {
  LocationSettings* location = LocationSettings::Instance;
  if (location && kComesThroughPortal.get()) location->PlayerSpawnPosition = location->ReanimatePosition = spawnPoint;
}

void SpawnNearPortalFX::onStart() {
  if (!kComesThroughPortal.get()) return;
  if (portalFX) portalFX->TeleporEffect();
  turnHeroTo(lookAt);
  // Cleared last, so that the next ordinary start plays no arrival.
  kComesThroughPortal.set(false);
}
