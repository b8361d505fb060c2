#include "game/scripts/camp_switches.h"

#include "game/core/if_present.h"
#include "game/core/names/raid_factions.h"
#include "game/events/raider_event_manager.h"

REGISTER(LarsonCampSwitcher)
REGISTER(RaiderCampSwitcher)

using RaiderEventSystem::RaiderEventManager;

namespace {

// Of the raiders' camp.
constexpr int kCampStands = 2;
constexpr int kCampIsAboutToLeave = 3;

}  // namespace

void LarsonCampSwitcher::onStart() {
  const int camp = RaiderEventManager::Instance ? RaiderEventManager::Instance->RaidCamp_GetStatus() : 0;
  object().setActive(camp != kCampStands && camp != kCampIsAboutToLeave);
}

void RaiderCampSwitcher::onStart() {
  const RaidFactions allies =
      RaiderEventManager::Instance ? RaiderEventManager::Instance->GetAllyFaction() : RaidFactions::None;
  for (const Ref<Object>& camp : camps) setShown(camp, camp && camp->name() == textOf(allies));
}
