/*
 * Weighs the things laid into the share window and turns their worth into reputation. Each repaint
 * derives the buttons, the raiders' remark and the promised gain from that worth. Either button
 * hands the result to RadioRaiders::share, which decides the standing.
 */
#include "game/events/radio/raider_ui.h"

#include <fmt/format.h>

#include "engine/core/run.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/events/radio/raider_status.h"

REGISTER(Corvane::Inventory::RaiderUI)

namespace Corvane::Inventory {

void RaiderUI::onCreate() {
  Instance = this;
  ShareWindow::onCreate();
}

float RaiderUI::worth() const {
  float sum = 0;
  for (const InventoryItemBase* item : AllItems()) sum += worthOf(*item);
  return sum;
}

// The first is for a share that is worth nothing, the second for one too small to earn any reputation.
std::string RaiderUI::verdict() const {
  if (worth() <= 0) return "Raiders/Raider_Msg1";
  // The remark is drawn anew at each call, so it can change from one repaint to the next.
  if (currentReputation() == 0) return dice().whole(1, 2) == 1 ? "Raiders/Raider_Msg2a" : "Raiders/Raider_Msg2b";
  // A gain of 1 gives Raider_Msg3 and a gain of 2 gives Raider_Msg4, so each level that levelOf
  // can return needs its term.
  return fmt::format("Raiders/Raider_Msg{}", currentReputation() + 2);
}

void RaiderUI::RepaintLayout() {
  if (!GameManager::Instance) return;
  // The two buttons exclude each other. A trifle worth more than 0 that earns no reputation still
  // shows the share button.
  shareButton->object().setActive(worth() > 0);
  noShareButton->object().setActive(worth() <= 0);
  description->setTerm(verdict());
  reputation->setText(fmt::format("{} R", GameManager::Instance->Reputation()));
  reputationAdd->setText(currentReputation() > 0 ? fmt::format("(+{} R)", currentReputation()) : "");
}

void RaiderUI::OnCraftButtonClicked() {
  // Checked here as well as in share, so that nothing is taken from him when the deal isn't at
  // this step.
  if (RadioRaiders::kStatus.get() == RadioRaiders::Standing::RaidAgreed) {
    // Must come before the items are removed, since currentReputation adds up what lies in the
    // window. A gain of 0 counts as cheating, and the items go all the same.
    RadioRaiders::share(currentReputation());
    RemoveItemsFromCollection();
  }
  close();
}

void RaiderUI::OnNoShareButtonClicked() {
  RadioRaiders::share(0);
  close();
}

}  // namespace Corvane::Inventory
