/*
 * Calls Remove on the SaverLoaderInterestPlace beside it when "RemoveSave" arrives, which it hears
 * only while enabled. Being applied ends further interaction and hides the marker.
 */
#include "game/core/scene_scripts/npc_fount.h"

#include "engine/scenery/world_sprite.h"
#include "game/core/if_present.h"
#include "game/locations/save/saver_loader_interest_place.h"
#include "game/world/interaction/npc_interaction_object.h"

REGISTER(NPCFount)

void NPCFount::onEnable() {
  listen(this, "RemoveSave");
}

void NPCFount::onDisable() {
  unlisten(this);
}

// The message itself needs no look, as "RemoveSave" is the only one listened for.
void NPCFount::OnMessage(const QuestRuntime::Message&) {
  if (auto* place = object().find<SaverLoaderInterestPlace>()) place->Remove();
}

void NPCFount::OnApply() {
  auto* person = object().find<NPC_InteractionObject>();
  if (!person) return;
  person->canInteract = false;
  setShown(person->SpriteMarker, false);
}
