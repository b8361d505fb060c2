/*
 * Opens, closes and mends doors, as well as things that are only mended like doors. A use asks for
 * the repair of a broken door or opens a whole one after a short delay; a finished repair opens it
 * directly through Repaired(). Opening and closing end in setOpen, which keeps flag, usability,
 * tag, obstacle and material in step and then has a DoorSaver on the same object save. When the
 * location is read back, the saver takes the silent way, so neither the sound nor a boss fight
 * starts again.
 */
#include "game/world/interaction/door_object.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/scenery/visual.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/events/bosses/boss_fight.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/locations/location_manager.h"
#include "game/world/interaction/repair_object.h"
#include "game/world/mechanisms/card_access_ui.h"
#include "game/world/scene_effects.h"

REGISTER(DoorObject)
REGISTER(DoorSaver)
REGISTER(CardAccessObject)
REGISTER(InteractionPrefab)

namespace {

constexpr float kSecondsAtTheHandle = 1;

}  // namespace

void DoorObject::onCreate() {
  if (LocationManager::Instance && uniqueName.empty()) {
    logError("{}  UniqueName is empty. Please fill the field.", object().name());
  }
  if (!MeshObstracle) MeshObstracle = object().findBelow<NavigationObstacle>();
  if (IsBroken()) InteractionTypeIcon = InteractionTypeIcons::Wrench_Craft;
  object().setTag(Tags::kResource);
  if (DoorRenderer && CloseDoorMaterial) DoorRenderer->materials = {CloseDoorMaterial};
  routeSoundsToEffects(object());
}

// Nothing stores the broken state: it lasts exactly as long as a repair trigger can be found on
// the object.
bool DoorObject::IsBroken() const {
  return object().find<Corvane::Inventory::RepairTrigger>();
}

void DoorObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (isOpen || !canInteract) return;
  if (IsBroken()) return askForRepairOf(*this);
  // canInteract stays true during this second, so another use can queue a second call; the isOpen
  // check in OpenDoor makes that one do nothing.
  callLater(this, &DoorObject::OpenDoor, kSecondsAtTheHandle);
}

void DoorObject::OpenDoor() {
  if (isOpen) return;
  if (auto* sound = object().find<SoundSource>()) sound->play();
  DoorObject::OpenDoorNoSound();
  if (auto* fight = object().find<BossFight>()) fight->StartFight();
}

void DoorObject::OpenDoorNoSound() {
  if (isOpen) return;
  if (auto* animator = object().find<Animator>()) {
    animator->setTrigger("Open");
  } else {
    playClipOf(&object());
  }
  setShown(hiddenRoomObjects, false);
  setOpen(true);
}

void DoorObject::CloseDoor() {
  if (!isOpen) return;
  if (auto* clips = object().find<ClipPlayer>()) clips->play("Close12");
  setOpen(false);
}

void DoorObject::SetIsOpen(bool open) {
  if (open) OpenDoorNoSound();
  isOpen = open;
}

void DoorObject::setOpen(bool open) {
  isOpen = open;
  canInteract = !open;
  object().setTag(open ? Tags::kDoorOpen : Tags::kResource);
  if (MeshObstracle) MeshObstracle->setEnabled(!open);
  const Ref<Material>& material = open ? OpenDoorMaterial : CloseDoorMaterial;
  if (DoorRenderer && material) DoorRenderer->materials = {material};
  // Comes after isOpen is set, because DoorSaver::write reads the new state back through IsOpen().
  if (auto* saver = object().find<DoorSaver>()) saver->Save();
}

void DoorSaver::write(Resource_LocationDataSO& record) const {
  // An open door is stored as one that can no longer be used, so read takes false to mean open and
  // leaves a closed door as it is.
  record.canInteract = !object().find<DoorObject>()->IsOpen();
}

void DoorSaver::read(const Resource_LocationDataSO& record) {
  if (!record.canInteract) object().find<DoorObject>()->OpenDoorNoSound();
}

void CardAccessObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  auto* reader = Framework::Inventory::CardAccessUI::Instance.get();
  if (isOpen || !reader) return;
  // Using it opens nothing yet: the reader gets the wanted card and this door to act on.
  reader->SetAccessCardID(accessKey, *this);
  Framework::General::UI::windowOf(*reader)->Show();
}

void InteractionPrefab::onCreate() {
  // The name must be given before DoorObject::onCreate, which logs an error for an empty one.
  if (LocationManager::Instance && uniqueName.empty()) {
    uniqueName = "InteractionObject_" + std::to_string(LocationManager::Instance->GetNewId());
  }
  DoorObject::onCreate();
}

void InteractionPrefab::OpenDoor() {
  if (isOpen) return;
  setOpen(true);
  logInfo("Все починил молодец!!!");
}
