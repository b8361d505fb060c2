#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

namespace Framework::General {

// Marks the object of the survivor whom the player leads.
class Player : public Component {
 public:
  InventoryPlayer* inventoryPlayer() const;

  void onCreate() override;

 private:
  mutable Ref<InventoryPlayer> inventoryPlayer_;
};

// Knows whose bag and stats the windows show.
class PlayerManager {
 public:
  static Player* currentPlayer() { return current; }
  static void SetCurrentPlayer(Player* player);
  static Event<Player*, Player*>& OnPlayerChanged();  // the old one and the new

  // The current player's part in the inventory; none without a player.
  static InventoryPlayer* inventoryPlayer();

 private:
  static inline PerRun<Ref<Player>> current;
};

}  // namespace Framework::General
