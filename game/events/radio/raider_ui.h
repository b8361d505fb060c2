#pragma once

#include "game/events/theft/share_window.h"

class Label;

namespace Corvane::Inventory {

// Where the radio's raiders get their share. They pay in reputation, and take a trifle for an insult.
class RaiderUI : public ShareWindow {
 public:
  static inline PerRun<Ref<RaiderUI>> Instance;

  int currentReputation() const { return levelOf(worth()); }
  void OnCraftButtonClicked();  // he shares
  void OnNoShareButtonClicked();
  void RepaintLayout() override;

  void onCreate() override;

  Ref<Button> noShareButton;
  Ref<Label> reputation, reputationAdd;

  FIELDS(noShareButton, reputation, reputationAdd)
  OPERATIONS(OnCraftButtonClicked, OnNoShareButtonClicked)

 private:
  float worth() const;
  std::string verdict() const;
};

}  // namespace Corvane::Inventory
