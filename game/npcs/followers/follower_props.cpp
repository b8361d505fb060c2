/*
 * Switches objects on and off to dress characters, by a set number or by the date, and turns an
 * area's borders into sneak orders. ChangeSet is reached through the follower's orders, while the
 * decorations are settled once at start.
 */
#include "game/npcs/followers/follower_props.h"

#include "engine/core/calendar.h"
#include "engine/physics/collider.h"
#include "game/core/if_present.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quest_scenes/npc_events.h"

REGISTER(FollowerCharacterChangeOfClothes)
REGISTER(NpcVisualDecorations)
REGISTER(FollowerSneakTrigger)

void FollowerCharacterChangeOfClothes::ChangeSet(int setNumber) {
  const auto set = std::ranges::find(followerClothes, setNumber, &FollowerClothes::setNumber);
  // An unknown number leaves the clothes as they are. Pieces that a set does not list also keep
  // their state.
  if (set == followerClothes.end()) return;
  for (const PieceOfClothes& piece : set->pieceOfClothes) setShown(piece.pieceOfClothing, piece.visible);
}

void NpcVisualDecorations::onStart() {
  const DateTime now = localNow();
  for (const VisualsSettings& decoration : VisualsSetup) {
    setShown(decoration.VisualGO, decoration.isInSeason(now));
    // One decoration in season is enough to hide the usual things; with none in season they are
    // not touched.
    if (decoration.isInSeason(now)) setShown(VisualsDefault, false);
  }
}

void FollowerSneakTrigger::onAreaEnter(Collider& other) {
  tell(other, NpcEvents::SET_NPC_SNEAK);
}

void FollowerSneakTrigger::onAreaExit(Collider& other) {
  tell(other, NpcEvents::SET_NPC_STOP_SNEAK);
}

void FollowerSneakTrigger::tell(const Collider& other, const char* order) {
  const auto* follower =
      other.object().tag() == "NPC_Assistant" ? other.object().find<FollowerCharacterController>() : nullptr;
  // The order goes out as a quest message addressed by npcID, so a follower without one cannot be
  // reached.
  if (follower && !follower->npcID.empty()) QuestRuntime::send(this, order, follower->npcID);
}
