#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/widgets/controls/control.h"
#include "game/core/saving/stored_value.h"

// The first step of every start: the player agrees to the rules, the device has a connection, and the maker's start-up
// file is read, which can ask for a newer version of the game or begin a new season.
class License : public Component {
 public:
  // Each at most once a run; who listens later missed it.
  static inline PerRun<Event<>> e_onLicenseAccepted;
  static inline PerRun<Event<bool>> e_onTrackingResolved;  // whether the player has agreed

  void LicenseAgree();
  void LicenseIDFAAgree();
  void LicenseReject();  // for this run only: the question comes again
  void OpenSettingsWnd();

  // Whether a part of the second version is higher than the same part of the first, each looked at by itself.
  static bool NeedUpdate(const std::string& appVersion, const std::string& minVersion);

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  Ref<Object> licensePopupPage1;
  Ref<Object> licensePopupPageIOS;
  std::vector<std::string> urlParamsArray;  // where the start-up file may lie, tried in order; may be empty
  Ref<Object> errorPopUp;
  Ref<Object> needUpdatePopUp;
  Ref<Object> CanvasGP;  // the next step
  Ref<Button> SettingsBtn;
  Ref<Object> SettingsPanel;

  FIELDS(licensePopupPage1, licensePopupPageIOS, urlParamsArray, errorPopUp, needUpdatePopUp, CanvasGP, SettingsBtn,
         SettingsPanel)
  OPERATIONS(LicenseAgree, LicenseIDFAAgree, LicenseReject, OpenSettingsWnd)

 private:
  using Parameters = Dictionary<std::string, std::string>;

  void prepareTutorial();
  void hidePages();
  Routine askForAgreement();
  void NotifyLicenseAccepted();
  void resolveTracking();
  Routine GetParams(std::string urlFile);
  bool askForUpdate(const Parameters& parameters);
  void beginSeason(const Parameters& parameters);
  static void UpdateDate_BP(const Parameters& dic, const std::string& keyDic, const StoredDate& keySave);

  static inline PerRun<bool> s_licenseAcceptedFired;

  std::size_t urlParamIndex = 0;  // of the address to be tried next
  bool licenseAgree = false;      // stored, or answered in this run
  bool isRejected_ = false;
  bool flagAuthorizationRequestATTDone = false;
  bool flagGetParamsStart = false;  // an answer is awaited, or the start has ended here
};
