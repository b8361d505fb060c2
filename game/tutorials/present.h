#pragma once

// Tells a tutorial what the player has done, if that tutorial is there: tell(&TutorialManager::ClickedUseButton).
template <class Tutorial, class... Wanted, class... Given>
void tell(void (Tutorial::*notice)(Wanted...), Given&&... values) {
  if (Tutorial::Instance) ((*Tutorial::Instance).*notice)(values...);
}
