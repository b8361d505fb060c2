/*
 * Keeps track of which survivor is the current one: a Player makes itself current as it is
 * created, and questions about the inventory are passed on to that Player.
 */
#include "game/inventory/survivor/player_manager.h"

#include "game/inventory/survivor/inventory_player.h"

REGISTER(Framework::General::Player)

namespace Framework::General {

namespace {

PerRun<Event<Player*, Player*>> playerChanged;

}  // namespace

InventoryPlayer* Player::inventoryPlayer() const {
  // Looked up on first use and then kept; a search that found nothing is repeated on the next
  // call.
  if (!inventoryPlayer_) inventoryPlayer_ = object().find<InventoryPlayer>();
  return inventoryPlayer_;
}

void Player::onCreate() {
  PlayerManager::SetCurrentPlayer(this);
}

void PlayerManager::SetCurrentPlayer(Player* player) {
  Player* const before = current;
  if (before == player) return;
  // Stored before the event goes out, so a listener that asks for the current player already gets
  // the new one.
  current = player;
  playerChanged(before, player);
}

Event<Player*, Player*>& PlayerManager::OnPlayerChanged() {
  return playerChanged;
}

InventoryPlayer* PlayerManager::inventoryPlayer() {
  return current ? current->inventoryPlayer() : nullptr;
}

}  // namespace Framework::General
