/*
 * Small components that fit a place to the state of the story, or to chance, when they are
 * created, started or enabled. They read stored values, the status of the raiders' camp or the
 * allied faction, and then show, hide or load objects. The pier and camp switches look once and
 * don't follow later changes.
 */
#include "game/world/scripts/scene_switches.h"

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/names/raid_factions.h"
#include "game/core/saving/shared_values.h"
#include "game/events/raider_event_manager.h"
#include "game/world/interaction/resource_objects.h"
#include "game/world/mechanisms/repair_steps.h"

REGISTER(HelloweenController)
REGISTER(HelloweenPopup)
REGISTER(HomePierController)
REGISTER(LarsonCampSwitcher)
REGISTER(RaiderCampSwitcher)
REGISTER(ModelRandomizer)
REGISTER(HideBakeCubeInStart)

using RaiderEventSystem::RaiderEventManager;

namespace {

// Of the raiders' camp.
constexpr int kCampStands = 2;
constexpr int kCampIsAboutToLeave = 3;

void setFlashlight(bool on) {
  if (auto* hero = PlayerMainCharacterController::Instance.get()) hero->FlashlightState(on, on);
}

}  // namespace

void HelloweenController::onCreate() {
  setFlashlight(true);
  // The first one keeps the place. A second one still switches the light but does not take over.
  if (!Instance) Instance = this;
}

void HelloweenController::onDestroy() {
  setFlashlight(false);
}

void HelloweenPopup::onCreate() {
  if (!Instance) Instance = this;
  for (Button* button : {closeButton.get(), takeButton.get()}) {
    if (button) button->tapped.add(this, &HelloweenPopup::onClose);
  }
}

void HelloweenPopup::onClose() {
  setShown(container, false);
}

void HomePierController::onStart() {
  // Either sign is enough: the pier is already repaired, or its repair has been allowed. The
  // trigger is only hidden here, so when allowed it stays as the scene has it.
  const bool isAllowed = Stored::kPierRepaired.get() != 0 || PlayerPrefsExtend::GetInt("isAllowPierRepair") != 0;
  if (!isAllowed) setShown(peirLevel0Triger, false);
}

void LarsonCampSwitcher::onStart() {
  // Without a manager the status counts as 0, which is neither of the two camp states, so this
  // object stays active.
  const int camp = RaiderEventManager::Instance ? RaiderEventManager::Instance->RaidCamp_GetStatus() : 0;
  object().setActive(camp != kCampStands && camp != kCampIsAboutToLeave);
}

void RaiderCampSwitcher::onStart() {
  const RaidFactions allies =
      RaiderEventManager::Instance ? RaiderEventManager::Instance->GetAllyFaction() : RaidFactions::None;
  // Camps are matched by object name, so renaming one in the scene breaks the link to its faction.
  // Empty entries count as not shown.
  for (const Ref<Object>& camp : camps) setShown(camp, camp && camp->name() == textOf(allies));
}

void ModelRandomizer::onEnable() {
  if (ModelNames.empty()) return;
  const std::string path = "RandomHomeDebris/" + dice().pick(ModelNames);
  if (Object* model = loadTemplate(path)) instantiate(*model, &object());
  // The rubble must come from the same pick as the heap: a name "A" loads "RandomHomeDebris/A"
  // and, for the mining object, "RandomHomeDebris/A_anim".
  if (auto* debris = object().find<MiningObject>()) debris->ObjectReplace = loadTemplate(path + "_anim");
}

void HideBakeCubeInStart::onStart() {
  if (BakeCube) return;
  BakeCube = findByTag("BakeCubeHide");
  setShown(BakeCube, false);
}
