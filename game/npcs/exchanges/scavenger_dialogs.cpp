/*
 * Fills and answers the two talks a scavenger has with the survivor: one sells a line for gold,
 * the other tells what he can still pay. ShowDialog() keeps the scavenger and line, or the
 * callback, until a button is pressed, so it has to come before OpenButton() or DealButton().
 * After a line is opened, ScavengerUI is told to repaint.
 */
#include "game/npcs/exchanges/scavenger_dialogs.h"

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/crafting/benches/item_views.h"
#include "game/npcs/exchanges/scavenger_ui.h"

REGISTER(Corvane::Inventory::ScavengerDialog)
REGISTER(Corvane::Inventory::ScavengerCapDialog)

namespace Corvane::Inventory {

namespace {

const char* nameOf(const Scavenger& scavenger) {
  return scavenger.isCapCoins ? "Trader/Scavenger_Name" : "Trader/Credit_Scavenger_Name_Deal";
}

}  // namespace

const char* faceOf(const Scavenger& scavenger) {
  return scavenger.isCapCoins ? "Face_Bosun" : "Face_Clerk";
}

void ScavengerDialog::ShowDialog(Scavenger who, int numLine) {
  scavenger_ = who;
  line = numLine;
  costOpen->setText(toText(GameManager::Instance->costOpenScavenger));
  const char* terms = who.isCapCoins ? "Trader/Scavenger/Msg_" : "Trader/Credit_Scavenger/Msg_";
  say(faceOf(who), nameOf(who), localisation().textOrTerm(terms + toText(dice().whole(1, 2))));
}

// Too little gold leads to the store instead, and the line stays closed.
void ScavengerDialog::OpenButton() {
  close();
  if (!scavenger_.openLine(line)) return GameManager::Instance->OpenStore("", "coins");
  playSound("sounds/traders/coins");
  ScavengerUI::Instance->RepaintLayout();
}

void ScavengerCapDialog::ShowDialog(Scavenger who, Mode mode, ScavengerCapDialogCallback onDeal) {
  yesCallback = std::move(onDeal);
  setShown(okButton, mode != Mode::OffersTheRest);
  setShown(cancelButton, mode == Mode::OffersTheRest);
  setShown(dealButton, mode == Mode::OffersTheRest);

  // The mode's number picks the term: UsedUp is 2, so caps give "Trader/Scavenger/MsgCap_2" with
  // the wait filled in, where the other modes fill in coins.
  const char* pathKey = who.isCapCoins ? "Trader/Scavenger/MsgCap_" : "Trader/Scavenger/MsgCredit_";
  const std::string value = mode == Mode::UsedUp ? timeInWords(who.secondsUntilRefill()) : toText(who.allowance());
  say(faceOf(who), nameOf(who), formatText(localisation().textOrTerm(pathKey + toText(static_cast<int>(mode))), value));
}

void ScavengerCapDialog::DealButton() {
  // yesCallback is emptied before the call, so a second press finds nothing to run.
  if (const auto deal = std::exchange(yesCallback, {})) deal();
  close();
}

}  // namespace Corvane::Inventory
