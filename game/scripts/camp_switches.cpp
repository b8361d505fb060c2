/*
 * Decides once, on start, which camp stands in a shared place, by asking `RaiderEventManager`.
 * Without a manager the status counts as `dontCreate`, which leaves Larson's camp standing, and
 * the ally as `None`.
 */
#include "game/scripts/camp_switches.h"

#include "game/core/if_present.h"
#include "game/core/names/raid_factions.h"
#include "game/events/raider_event/raider_event_manager.h"

REGISTER(LarsonCampSwitcher)
REGISTER(RaiderCampSwitcher)

using RaiderEventSystem::RaiderEventManager;

void LarsonCampSwitcher::onStart() {
  using enum RaiderEventSystem::LocationStatus;
  const auto camp = RaiderEventManager::Instance ? RaiderEventManager::Instance->RaidCamp_GetStatus() : dontCreate;
  object().setActive(camp != needDestroyAfterAWhile && camp != needDestroy);
}

void RaiderCampSwitcher::onStart() {
  const RaidFactions allies =
      RaiderEventManager::Instance ? RaiderEventManager::Instance->GetAllyFaction() : RaidFactions::None;
  // The object's name must equal the text of the faction. Camps that don't match are hidden, and
  // an empty entry fails the test before its name is read.
  for (const Ref<Object>& camp : camps) setShown(camp, camp && camp->name() == textOf(allies));
}
