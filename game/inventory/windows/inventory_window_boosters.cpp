/*
 * Runs the timed boosts from one table, whose rows point at the members that belong to each boost.
 * `StartBoosts` notes the seconds an item gives; when the item then changes the strength stat,
 * `BoosterChanged` saves the strength and the end date and starts the countdown. `TinctureTimers`
 * counts down and hands a finished boost to `EndBooster`. After a load `RestartTinctureTimers`
 * works out the remaining seconds from the saved ends. `FollowBoosters` has to run while there is
 * a player, or no stat change is ever noticed.
 */
#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/ui/hud/booster_menu.h"

// Boosts by tinctures, stimulants and genomes. Their ends are saved, so that they run on while the game is closed.

namespace Corvane::Inventory {

// One boost as pointers to members, applied to the window, the game manager or the booster menu,
// so that one loop serves them all. A row must fill every field, as the pointers themselves are
// never checked.
struct InventoryWindow::Booster {
  Stat InventoryWindow::*strength;
  Stat InventoryWindow::*duration;
  // The strength in force. Above zero means the boost is running, which is how a new boost is told
  // from a stronger one.
  float GameManager::*value;
  // In whole seconds on the clock of `CurrentDate`; zero when there is no boost.
  int GameManager::*end;
  void (GameManager::*saveValue)(float);
  void (GameManager::*saveEnd)(int);
  void (GameManager::*saveIcon)(int);
  bool InventoryWindow::*runs;
  // Seconds left. Filled before the stat changes, because the end date is worked out from it.
  float InventoryWindow::*left;
  Ref<TinctureItem> BoosterMenu::*entry;
  void (BoosterMenu::*showEntry)();
};

const std::vector<InventoryWindow::Booster>& InventoryWindow::boosters() {
  using Window = InventoryWindow;
  using Game = GameManager;
  using Menu = BoosterMenu;
  // The values go by position, and neighbours such as strength and duration have the same type, so
  // swapping them would still compile. The table is static because the handlers of
  // `FollowBoosters` keep references to its rows.
  static const std::vector<Booster> all = {
      {&Window::statDamageResistanceAmplification, &Window::statDamageResistanceAmplificationDuration,
       &Game::resistanceDamage, &Game::resistanceDamageDate, &Game::SaveResistanceDamage,
       &Game::SaveResistanceDamageDate, &Game::SaveResistanceDamageIcon, &Window::startTinctureTimer_0,
       &Window::tinctureTotalTime_0, &Menu::tinctureItem_0, &Menu::UpResistanceDamage},
      {&Window::statMeleeWeaponDamageAmplification, &Window::statMeleeWeaponDamageAmplificationDuration,
       &Game::damageColdWeapons, &Game::damageColdWeaponsDate, &Game::SaveDamageColdWeapons,
       &Game::SaveDamageColdWeaponsDate, &Game::SaveDamageColdWeaponsIcon, &Window::startTinctureTimer_1,
       &Window::tinctureTotalTime_1, &Menu::tinctureItem_1, &Menu::UpDamageColdWeapons},
      {&Window::statInvisibleGenom, &Window::statInvisibleGenomDuration, &Game::invisibleGenom,
       &Game::invisibleGenomDate, &Game::SaveInvisibleGenom, &Game::SaveInvisibleGenomDate,
       &Game::SaveInvisibleGenomIcon, &Window::invisibleGenomTimer, &Window::invisibleGenomTotalTime,
       &Menu::invisibleGenomBooster, &Menu::UpInvisibleGenom},
      {&Window::statHealthRegenerator, &Window::statHealthRegeneratorDuration, &Game::healthRegenerator,
       &Game::healthRegeneratorDate, &Game::SaveHealthRegenerator, &Game::SaveHealthRegeneratorDate,
       &Game::SaveHealthRegeneratorIcon, &Window::healthRegeneratorTimer, &Window::healthRegeneratorTotalTime,
       &Menu::healthRegeneratorBooster, &Menu::UpHealthRegenerator},
      {&Window::statSpeedAccelerator, &Window::statSpeedAcceleratorDuration, &Game::speedAccelerator,
       &Game::speedAcceleratorDate, &Game::SaveSpeedAccelerator, &Game::SaveSpeedAcceleratorDate,
       &Game::SaveSpeedAcceleratorIcon, &Window::speedAcceleratorTimer, &Window::speedAcceleratorTotalTime,
       &Menu::speedAcceleratorBooster, &Menu::UpSpeedAccelerator},
      {&Window::statUnarmedDamageAmplification, &Window::statUnarmedDamageAmplificationDuration, &Game::unarmedDamage,
       &Game::unarmedDamageDate, &Game::SaveUnarmedDamage, &Game::SaveUnarmedDamageDate, &Game::SaveUnarmedDamageIcon,
       &Window::unarmedDamageTimer, &Window::unarmedDamageTotalTime, &Menu::unarmedDamageBooster,
       &Menu::UpUnarmedDamage},
      {&Window::statEnergyRecovery, &Window::statEnergyRecoveryDuration, &Game::energyRecovery,
       &Game::energyRecoveryDate, &Game::SaveEnergyRecovery, &Game::SaveEnergyRecoveryDate,
       &Game::SaveEnergyRecoveryIcon, &Window::energyRecoveryTimer, &Window::energyRecoveryTotalTime,
       &Menu::energyRecoveryBooster, &Menu::UpEnergyRecovery},
  };
  return all;
}

// Health regeneration is the regenerator's own: its end is only cleared here.
bool InventoryWindow::Counts(const Booster& booster) {
  // The row is known by its strength pointer and not by its place, so the table may be reordered.
  return booster.strength != &InventoryWindow::statHealthRegenerator;
}

void InventoryWindow::FollowBoosters() {
  for (const Booster& booster : boosters()) {
    IStat* stat = Counts(booster) ? statOfPlayer(this->*booster.strength) : nullptr;
    if (stat) stat->OnValueChanged.add(this, [this, &booster](IStat* changed) { BoosterChanged(booster, *changed); });
  }
}

void InventoryWindow::BoosterChanged(const Booster& booster, const IStat& stat) {
  GameManager* game = GameManager::Instance;
  // A boost in force isn't dated anew, so putting saved strengths back into the stats after a load
  // leaves the ends alone. A stat falling to zero, as in `EndBooster`, starts nothing.
  if (!game || game->*booster.value > 0 || stat.currentValue() <= 0) return;
  (game->*booster.saveValue)(stat.currentValue());
  // The length has already gone into the seconds left, so the stat is emptied without events. With
  // the clock at 1000 and 300 seconds left, the saved end is 1300.
  SetStat(this->*booster.duration, 0, false);
  (game->*booster.saveEnd)(GameManager::CurrentDate() + static_cast<int>(this->*booster.left));
  this->*booster.runs = true;
  if (BoosterMenu::Instance) ((*BoosterMenu::Instance).*booster.showEntry)();
}

void InventoryWindow::TinctureTimers() {
  for (const Booster& booster : boosters()) {
    if (!Counts(booster) || !(this->*booster.runs)) continue;
    // Takes off the time of one frame, so this must be called once a frame. With 0.01 left and a
    // frame of 0.016 the boost ends in this same call.
    this->*booster.left -= time().delta();
    if (this->*booster.left <= 0) {
      EndBooster(booster);
    } else if (BoosterMenu::Instance && (*BoosterMenu::Instance).*booster.entry) {
      ((*BoosterMenu::Instance).*booster.entry)->TinctureTimer(this->*booster.left);
    }
  }
}

// Clears the countdown and the saved values only. The stat, the menu and the running flag are left
// to the caller.
void InventoryWindow::ForgetBooster(const Booster& booster) {
  this->*booster.left = 0;
  GameManager* game = GameManager::Instance;
  if (!game) return;
  (game->*booster.saveValue)(0);
  (game->*booster.saveEnd)(0);
  (game->*booster.saveIcon)(-1);
}

void InventoryWindow::EndBooster(const Booster& booster) {
  SetStat(this->*booster.strength, 0, true);
  ForgetBooster(booster);
  if (BoosterMenu* menu = BoosterMenu::Instance) {
    // The entry is switched off before the menu is shown again.
    if (menu->*booster.entry) (menu->*booster.entry)->object().setActive(false);
    menu->ShowMenu();
  }
  this->*booster.runs = false;
}

void InventoryWindow::StopInvisibleGenomTimer() {
  for (const Booster& booster : boosters()) {
    // There is no check whether it runs; ending a boost that doesn't just clears what is clear
    // already.
    if (booster.strength == &InventoryWindow::statInvisibleGenom) EndBooster(booster);
  }
}

void InventoryWindow::RestartTinctureTimers() {
  const GameManager* game = GameManager::Instance;
  if (!game) return;
  for (const Booster& booster : boosters()) {
    // With an end of 1300 and the clock at 1200 the boost goes on for 100 seconds. A cleared end
    // of zero gives a negative number and is forgotten like one that ran out.
    const int left = game->*booster.end - GameManager::CurrentDate();
    if (left < 1) {
      ForgetBooster(booster);
    } else {
      this->*booster.left = static_cast<float>(left);
      this->*booster.runs = true;
    }
  }
  // Comes last, so that boosts that ran out meanwhile are already cleared and only the others get
  // their strength back.
  SetBoosterStats();
}

void InventoryWindow::SetBoosterStats() {
  const GameManager* game = GameManager::Instance;
  if (!game) return;
  for (const Booster& booster : boosters()) {
    if (Counts(booster)) SetStat(this->*booster.strength, game->*booster.value, true);
  }
}

// False only if the item has counted boosts and each is already matched or outdone. With 30 in
// force an item of 20 is refused, with 10 in force it is let through. An item without such boosts
// gives true, since nothing speaks against using it.
bool InventoryWindow::CanBoost(const Item& item) const {
  const GameManager* game = GameManager::Instance;
  bool boosts = false;
  for (const Booster& booster : boosters()) {
    const float strength = Framework::Inventory::statValue(item.stats, this->*booster.strength);
    if (!game || !Counts(booster) || strength <= 0) continue;
    if (game->*booster.value < strength) return true;
    boosts = true;
  }
  return !boosts;
}

void InventoryWindow::StartBoosts(const Item& item) {
  GameManager* game = GameManager::Instance;
  for (const Booster& booster : boosters()) {
    const float strength = Framework::Inventory::statValue(item.stats, this->*booster.strength);
    // A strength of zero, for a boost the item doesn't have, is passed over here too.
    if (!game || !Counts(booster) || game->*booster.value >= strength) continue;
    (game->*booster.saveIcon)(static_cast<int>(item.ID()));
    // A stronger item raises a running boost but doesn't prolong it: 10 with 120 seconds left
    // becomes 20 with the same 120 seconds. It is saved here because `BoosterChanged` ignores
    // boosts in force.
    if (game->*booster.value > 0) {
      (game->*booster.saveValue)(strength);
      if (BoosterMenu::Instance) ((*BoosterMenu::Instance).*booster.showEntry)();
    } else if (this->*booster.left <= 0) {
      // Only the seconds are noted. The rest happens in `BoosterChanged`, so this must run before
      // the item's strength reaches the stat.
      this->*booster.left = Framework::Inventory::statValue(item.stats, this->*booster.duration);
    }
  }
}

}  // namespace Corvane::Inventory
