#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/maths/colour.h"

class Button;
class Label;
class SetPhoneLoad;
class TextInput;
class Toggle;
class ToggleGroup;

// The window with the player's settings: sound, language and picture, his name and his copy in the cloud, and the ways
// to reach the makers. The game rests while it is open. What leads outside is only there while its address is set.
class SettingsPopup : public Component {
 public:
  // Shows what is stored now.
  void UpdateParams();
  void UpdatePhoneLoad();
  void UpdateToggles();
  void UpdateRateUsButton();
  static bool IsFPSAvailable(int fpsValue);

  void OnClose() { object().setActive(false); }
  void OnSaveUserName();
  void OnClickButtonSave();
  void OnClickSendReportBug();
  void OnRateUsButtonClick();
  void OnTermsAndPrivacyButtonClick();
  void OnRegionalComplianceSettingsButtonClick();
  void OnClickButtonInstal(int game);

  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onFrame() override;

  Ref<Object> window;
  Ref<SetPhoneLoad> setPhoneLoad;
  Ref<ToggleGroup> toggleGroupQualitySetting, toggleGroupFPS, toggleGroupCameraLongViewSetting;
  Colour TextColor;  // of the option that "Auto" stands for

  Ref<Toggle> Toggle_General;
  Ref<Object> Toggle_Profile, Toggle_Help, Toggle_Partners, MoreGamesButton;
  Ref<Label> idPlayer, version, TextSave;
  Ref<TextInput> userNameInputField, inputFieldBugReport;
  Ref<Button> SaveToCloud;
  Ref<Object> bodyBugReport, SentServerDataPopup, reportDidNotArrive;
  Ref<Object> _rateUsButton, _termsAndPrivacyButton, _regionalComplianceSettingsButton;
  std::vector<Ref<Object>> InstallButton{4};

  FIELDS(window, setPhoneLoad, toggleGroupQualitySetting, toggleGroupFPS, toggleGroupCameraLongViewSetting, TextColor,
         Toggle_General, Toggle_Profile, Toggle_Help, Toggle_Partners, MoreGamesButton, idPlayer, version, TextSave,
         userNameInputField, inputFieldBugReport, SaveToCloud, bodyBugReport, SentServerDataPopup, reportDidNotArrive,
         _rateUsButton, _termsAndPrivacyButton, _regionalComplianceSettingsButton, InstallButton)
  OPERATIONS(OnClose, OnSaveUserName, OnClickButtonSave, OnClickSendReportBug, OnRateUsButtonClick,
             OnTermsAndPrivacyButtonClick, OnRegionalComplianceSettingsButtonClick, OnClickButtonInstal)

 private:
  void offerTabs();
  void offerLinks();
  void RefreshQualitySettingsToggleGroup();
  void RefreshCameraFurtherToggleGroup();
  void RefreshFPSToggleGroup();
  std::vector<Toggle*> GetFPSToggle() const;
  static void UpdateToggleFPSState(Toggle& toggle);
  void tellOfReport(bool hasArrived);
  void stopWaitingForServer();
};
