#pragma once

#include "engine/core/component.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"

// The second step of every start: which saved game goes on? The one on the device, unless the cloud or the game server
// has a newer one; then the player chooses.
class InitLoad : public Component {
 public:
  // What the cloud's side of the screen shows.
  MEMBER_ENUM(CloudPanels, authorization, loaderAuthorization, check, loaderCheck, download)
  void SetActiveCloudPanels(CloudPanels panel);

  void OnClickLoadDataSaveFromDevice();
  void OnClickLoadDataSaveFromCloud();
  void CheckCloudSave();
  void SingInCloud();
  void OpenSettingsWnd();

  static bool IsGameNew();
  // "2026.12.26  16:05:09" in local time; nothing for 0.
  static std::string DateToString(int dateTime);

  void onCreate() override;
  void onStart() override;

  Ref<Object> whatIsNewPopup;
  Ref<Object> restorePopup;
  Ref<Translation> restoreDescription;
  Ref<Button> restoreOkButton;
  Ref<Button> restoreCancelButton;

  Ref<Object> root;  // the choice
  Ref<Object> cloudProgress;
  Ref<Object> devicePanel_NewGameContainer;
  Ref<Object> devicePanel_LoadGameContainer;
  Ref<Translation> devicePanel_HeaderTop;
  Ref<Label> devicePanel_DataText;
  Ref<Button> devicePanel_LoadButton;

  Ref<Object> authPanel;
  Ref<Button> authPanel_AuthButton;
  Ref<Object> authProccesingPanel;
  Ref<Object> checkCloudPanel;
  Ref<Button> checkPanel_CheckButton;
  Ref<Object> checkCloudProccesingPanel;
  Ref<Object> cloudPanel;
  Ref<Translation> cloudPanelDescLabel;
  Ref<Label> cloudPanel_DataText;
  Ref<Button> cloudPanel_LoadButton;
  Ref<TextInput> cloudPanel_InputField;

  Ref<Object> RestartDevicePanel;
  Ref<Object> SettingsPanel;
  Ref<Label> version;  // dots that tell how far the start has come
  std::string
      OBBResourceCheck;  // a picture that can only be read with the expansion file; empty: there is no such file
  std::string codeForCloude = "6083";  // typed by who really wants the game from the cloud

  FIELDS(whatIsNewPopup, restorePopup, restoreDescription, restoreOkButton, restoreCancelButton, root, cloudProgress,
         devicePanel_NewGameContainer, devicePanel_LoadGameContainer, devicePanel_HeaderTop, devicePanel_DataText,
         devicePanel_LoadButton, authPanel, authPanel_AuthButton, authProccesingPanel, checkCloudPanel,
         checkPanel_CheckButton, checkCloudProccesingPanel, cloudPanel, cloudPanelDescLabel, cloudPanel_DataText,
         cloudPanel_LoadButton, cloudPanel_InputField, RestartDevicePanel, SettingsPanel, version, OBBResourceCheck,
         codeForCloude)
  OPERATIONS(OnClickLoadDataSaveFromDevice, OnClickLoadDataSaveFromCloud, CheckCloudSave, SingInCloud, OpenSettingsWnd)

 private:
  void showNewsOnce();
  bool IsObbAccessible() const;
  void RequestPermission();

  Routine prepare();
  void offerServerCopy();
  void takeServerCopy();
  void refuseServerCopy();
  void prepareChoice();

  Routine ActiveRootAfterTime(double seconds);
  void ActivateRoot();
  Routine SingInCloud_Corot();
  Routine loadCloudSave();
  Routine showLater(CloudPanels panel);
  void UploadData();

  void chooseDevice();
  void LoadNextScene();
  bool takeCloudSave();
  void LoadMainMenu();
  void SetVersion(int step);

  bool _chosenSaveLocal = false;
  bool _useSaveCloud = false;
  bool startLoadMainMenu = false;
  bool permissionRequested = false;
};

// Shows another panel of the cloud's side when the animation of an error has ended.
class ProcessAnimaionController : public Component {
 public:
  void OnEndAnimationError();

  Ref<InitLoad> loadScript;
  InitLoad::CloudPanels parent = InitLoad::CloudPanels::authorization;

  FIELDS(loadScript, parent)
  OPERATIONS(OnEndAnimationError)
};
