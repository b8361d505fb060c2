/*
 * Declares two dialogs that speak for either scavenger, each reached through its Instance, which
 * onCreate() sets. Their ShowDialog() takes the Scavenger by value, which is enough because its
 * state is stored elsewhere.
 */
#pragma once

#include <functional>

#include "engine/core/per_run.h"
#include "game/npcs/exchanges/scavenger.h"
#include "game/npcs/trader_dialog.h"

class Button;

namespace Corvane::Inventory {

const char* faceOf(const Scavenger& scavenger);

// A scavenger offers to open another line, for gold.
class ScavengerDialog : public TraderDialog {
 public:
  static inline PerRun<Ref<ScavengerDialog>> Instance;

  void ShowDialog(Scavenger who, int numLine);
  void OpenButton();

  void onCreate() override { Instance = this; }

  Ref<Label> costOpen;

  FIELDS(costOpen)
  OPERATIONS(OpenButton)

 private:
  Scavenger scavenger_;
  int line = 2;
};

using ScavengerCapDialogCallback = std::function<void()>;

// A scavenger tells how much he can still pay today.
class ScavengerCapDialog : public TraderDialog {
 public:
  // The numbers end the terms of the messages, so they must stay 1, 2 and 3.
  enum class Mode { TellsTheRest = 1, UsedUp, OffersTheRest };

  static inline PerRun<Ref<ScavengerCapDialog>> Instance;

  void ShowDialog(Scavenger who, Mode mode, ScavengerCapDialogCallback onDeal = {});
  void DealButton();

  void onCreate() override { Instance = this; }

  Ref<Button> cancelButton, okButton, dealButton;

  FIELDS(cancelButton, okButton, dealButton)
  OPERATIONS(DealButton)

 private:
  ScavengerCapDialogCallback yesCallback;
};

}  // namespace Corvane::Inventory
