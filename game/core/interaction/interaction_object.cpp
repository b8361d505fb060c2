/*
 * Keeps usable things in the location's list and answers what tool, icon and room in the bag they
 * need. A thing enters the list in onStart, leaves it in onDisable and returns in onEnable. All
 * things share one kept answer about the bag, which holds until another thing asks or
 * ResetInventoryCheck is called.
 */
#include "game/core/interaction/interaction_object.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scenery/world_sprite.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/interaction/trigger_base.h"
#include "game/locations/location_settings.h"
#include "game/world/resource_controller.h"

REGISTER(InteractionObject)
REGISTER(DefaultInteractionObject)

namespace {

constexpr const char* kDefaultIcon = "icon_hand";

// The thing that the survivor is looking at, and whether his bag has room for what it gives.
PerRun<Ref<InteractionObject>> checkedThing;
// Means something only while checkedThing is set.
PerRun<bool> checkedAnswer;

}  // namespace

void InteractionObject::ApplyInteraction() {
  int wear = 0;
  ApplyInteraction(RequiredInstrument::None, wear);
}

void InteractionObject::ResetInventoryCheck() {
  checkedThing = nullptr;
}

bool InteractionObject::keptInventoryCheck(const std::function<bool()>& check) {
  if (checkedThing.get() != this) {
    // The thing is noted after the check, so a check that throws leaves no answer behind under its
    // name.
    checkedAnswer = check();
    checkedThing = this;
  }
  return checkedAnswer;
}

void InteractionObject::Register() {
  if (!LocationSettings::Instance) return;
  auto& things = LocationSettings::Instance->Interactables;
  // Both onStart and onEnable may come here, so a thing already listed is not added twice.
  if (std::find(things.begin(), things.end(), this) == things.end()) things.emplace_back(this);
  wasRegistered = true;
}

void InteractionObject::UnRegister() {
  if (LocationSettings::Instance) std::erase(LocationSettings::Instance->Interactables, this);
}

void InteractionObject::onEnable() {
  // Does nothing before the first registration, which is left to onStart. UnRegister keeps the
  // mark, so a thing switched on again returns to the list.
  if (wasRegistered) Register();
}

void InteractionObject::DoActionsOnApplyInteraction() {
  for (EventOnApplyInteraction* action : object().findAll<EventOnApplyInteraction>()) action->OnApply();
}

std::vector<RequiredInstrument> InteractionObject::GetRequiredInstruments() const {
  // The result is never empty: a thing without a list of tools asks for None.
  if (Instruments.empty()) return {RequiredInstrument::None};
  std::vector<RequiredInstrument> required;
  for (const InstrumentData& entry : Instruments) required.push_back(entry.Instrument);
  return required;
}

bool InteractionObject::needsInstrument() const {
  // Only the first tool decides: None before StoneAxe needs no instrument, StoneAxe before None
  // does.
  return !Instruments.empty() && Instruments.front().Instrument != RequiredInstrument::None;
}

InteractionObject::InstrumentData InteractionObject::strokeOf(RequiredInstrument instrument) const {
  for (const InstrumentData& entry : Instruments) {
    if (entry.Instrument == instrument) return entry;
  }
  return {instrument, 1, 0};
}

std::string InteractionObject::iconOf(InteractionTypeIcons kind) {
  return GameManager::Instance ? GameManager::Instance->InteractionIcons[kind] : kDefaultIcon;
}

std::string InteractionObject::GetInteractionIcon() const {
  return iconOf(InteractionTypeIcon);
}

void InteractionObject::useTrigger() {
  auto* trigger = object().find<TriggerBase>();
  // Checked before any window closes, so a thing without a trigger leaves the bag open.
  if (!trigger) return logError("{} has no trigger to use", object().name());
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  trigger->UseFromHere();
}

void InteractionObject::setUseRange(float metres) {
  // The range may sit on a child that is switched off, so inactive ones are searched too.
  auto* range = object().findBelow<Framework::General::TriggerRangeHandler>(Inactive::Include);
  if (range) range->SetUseRange(metres);
}

void InteractionObject::SetSelected(bool selected) {
  setShown(SpriteMarker, selected);
}

ResourceController* InteractionObject::GetResourceController() const {
  return object().find<ResourceController>();
}
