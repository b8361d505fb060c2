#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Button;
class Label;

namespace GlobalMap {
class BaseLocation;
}
namespace UI {
class UILocationPreview;
}

// What lies over the map: the buttons that lead to the rest of the game, and the preview of a place. It has no rules
// of its own.
class MapStatus : public Component {
 public:
  static inline PerRun<Ref<MapStatus>> Instance;

  // The player has tapped a place. During a journey the answer is no.
  void choose(GlobalMap::BaseLocation* location);
  void sayOnTheWay();
  // Nothing happens while a preview is open.
  void ShowMapLocationInfo(GlobalMap::BaseLocation* location);
  bool MapUiActive() const;
  void ShowFreeEnergyPopup();

  void OnNewsPopup();
  void OnGoldStore();
  void OnStore();
  void OnMail();  // the shop, while none waits
  void OnChanceBox();
  void OpenPromotionWindow();
  void OnDailyReward();
  void OnQuest();
  void OnCraftWnd();
  void OnBagWnd();
  void OnSettingsWnd() { settingsWindow->setActive(true); }
  void OnRulesWnd();
  void OnBattlePassWnd();
  void ShowTrackQuestHUDPanel() { expandTrackedQuests(true); }
  void HideTrackQuestHUDPanel() { expandTrackedQuests(false); }

  void onCreate() override;
  void onStart() override;

  Ref<UI::UILocationPreview> LocationWindow;
  Ref<Object> settingsWindow;
  Ref<Object> onTheWay;  // says for a moment why a tap has done nothing
  Ref<Label> gold;
  Ref<Label> shopCounter;
  Ref<Object> offersButton;  // while there are any
  Ref<Label> offersCounter;
  Ref<Object> chanceBoxButton;  // while the free box is ready
  Ref<Object> promotionButton;
  Ref<Button> rulesButton;
  Ref<Button> dailyRewardrButton;
  Ref<Button> battlePassButton;
  Ref<Object> trackQuestHUD_button;
  Ref<Object> trackQuestHUD_panel;

  FIELDS(LocationWindow, settingsWindow, onTheWay, gold, shopCounter, offersButton, offersCounter, chanceBoxButton,
         promotionButton, rulesButton, dailyRewardrButton, battlePassButton, trackQuestHUD_button, trackQuestHUD_panel)
  OPERATIONS(OnNewsPopup, OnGoldStore, OnStore, OnMail, OnChanceBox, OpenPromotionWindow, OnDailyReward, OnQuest,
             OnCraftWnd, OnBagWnd, OnSettingsWnd, OnRulesWnd, OnBattlePassWnd, ShowTrackQuestHUDPanel,
             HideTrackQuestHUDPanel)

 private:
  void showGold();
  void expandTrackedQuests(bool expanded);
  Routine showOnTheWay();
  Routine watchStore();

  RoutineHandle saying_;
};
