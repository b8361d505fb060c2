#pragma once

#include "engine/core/component.h"
#include "game/core/interaction/hero_area.h"

class Translation;

namespace Arena {

// Opens the two popups between which a battle lies.
class ArenaUI : public Component {
 public:
  void ShowPopupStartBattle();
  void ShowPopupEndStage() { popupEndStage->setActive(true); }

  Ref<Object> popupStartBattle, popupEndStage;

  FIELDS(popupStartBattle, popupEndStage)
};

// The ring: it offers a battle to whoever walks in, once.
class StartBattleTrigger : public HeroArea {
 protected:
  void heroEntered() override;
};

// The way to the ring: who passes here is offered one again.
class EnteringArenaTrigger : public HeroArea {
 protected:
  void heroEntered() override;
};

// A question for which the game stands still, however it comes to be hidden again.
class ArenaQuestion : public Component {
 public:
  void Close() { object().setActive(false); }

  void onEnable() override;
  void onDisable() override;

  OPERATIONS(Close)
};

// Whether he wants to fight.
class StartBattlePopup : public ArenaQuestion {
 public:
  void AgreeBattle();
  void RejectBattle();

  void onEnable() override;

  Ref<Translation> messageTextLoc;

  FIELDS(messageTextLoc)
  OPERATIONS(AgreeBattle, RejectBattle)
};

// Whether he really gives up.
class CancelChallengePopupUI : public ArenaQuestion {
 public:
  void CancelChallenge();

  OPERATIONS(CancelChallenge)
};

}  // namespace Arena
