/*
 * Holds up the start until the rules are answered, a connection exists and the start-up file has
 * been dealt with. onFrame is the hub: it looks at the flags that the button handlers and
 * GetParams have set, and takes the next step. Requests run one at a time. An answer either stops
 * the start behind the update popup or sets up the season; after that, or when the addresses are
 * used up, CanvasGP is shown and the object switches itself off.
 */
#include "game/start/license.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/text/strings.h"
#include "engine/web/web.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saver_loader_object_base.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/start/version.h"
#include "game/ui/popups/exit_game_if_need_update.h"

REGISTER(License)

namespace {

constexpr double kSecondsToQuestion = 0.5;
constexpr double kSecondsForAnswer = 10;
constexpr float kUncachedNumbers = 100000000;  // behind an address, so that no server answers from memory
constexpr std::size_t kPartsOfVersion = 3;

// A part that is no number makes the whole version unreadable.
std::array<int, kPartsOfVersion> partsOf(const std::string& version) {
  std::array<int, kPartsOfVersion> parts{};
  const auto texts = split(version, ".");
  for (std::size_t place = 0; place < std::min(texts.size(), parts.size()); ++place) {
    parts[place] = valueOf<int>(texts[place]);
  }
  return parts;
}

}  // namespace

void License::onCreate() {
  setLogEnabled(false);
  device().staysAwake = true;
  prepareTutorial();
  for (const std::string& address : urlParamsArray) web().noteAddress(address);
  setShown(CanvasGP, false);
  licenseAgree = Stored::kLicenseAgree.get();
  if (!licenseAgree) start(askForAgreement());
  if (SettingsBtn) SettingsBtn->tapped.add(this, &License::OpenSettingsWnd);
}

void License::prepareTutorial() {
  // A stored name marks somebody who has played before. He gets false for a missing tutorial flag,
  // while a stored one keeps its value. Without a name the tutorial is set up anew on each start.
  if (Stored::kPlayerName.exists()) {
    if (!Stored::kFlagTutorial.exists()) {
      Stored::kFlagTutorial.set(false);
      logInfo("###Tutorial not started. Old gamer###");
    }
    if (!Stored::kFlagTutorialHome.exists()) Stored::kFlagTutorialHome.set(false);
    return;
  }
  for (const auto& flag :
       {Stored::kFlagTutorialHome, Stored::kNewTutorial, Stored::kFlagTutorial, Stored::kCameraFurther}) {
    flag.set(true);
  }
  Stored::kTutorialVersion.set(0);
  logInfo("###Start Tutorial###");
}

Routine License::askForAgreement() {
  co_await seconds(kSecondsToQuestion);
  // Looked at again, since the answer may have come during the wait.
  if (!licenseAgree && licensePopupPage1) licensePopupPage1->setActive(true);
}

void License::onStart() {
  if (licenseAgree) NotifyLicenseAccepted();
}

void License::NotifyLicenseAccepted() {
  if (s_licenseAcceptedFired) return;
  s_licenseAcceptedFired = true;
  e_onLicenseAccepted();
}

void License::hidePages() {
  for (Object* page : {licensePopupPage1.get(), licensePopupPageIOS.get()}) setShown(page, false);
}

void License::LicenseAgree() {
  // Stored and saved before the event goes out, so that listeners already find the agreement in
  // place.
  Stored::kLicenseAgree.set(true);
  PlayerPrefsExtend::Save();
  hidePages();
  licenseAgree = true;
  NotifyLicenseAccepted();
}

void License::LicenseIDFAAgree() {
  SettingsExtension::SetBool("LicenseIDFAAgree", true);
  hidePages();
}

void License::LicenseReject() {
  hidePages();
  // Only the member is set, not the stored value. That lets onFrame go on, and isRejected_ makes
  // resolveTracking report false.
  licenseAgree = true;
  isRejected_ = true;
}

void License::OpenSettingsWnd() {
  setShown(SettingsPanel, true);
}

void License::onFrame() {
  if (!web().reachable()) {
    setShown(errorPopUp, true);
    return;
  }
  if (licenseAgree) resolveTracking();
  if (!flagAuthorizationRequestATTDone || flagGetParamsStart) return;

  if (urlParamIndex < urlParamsArray.size()) {
    // Set before the request starts, or the next frame would send another. The index moves on at
    // once, so a failed address is not tried again: with two addresses, two failures bring it to 2
    // and the game goes on without the file.
    flagGetParamsStart = true;
    start(GetParams(urlParamsArray[urlParamIndex++]));
    return;
  }
  setShown(CanvasGP, true);
  object().setActive(false);
}

void License::resolveTracking() {
  if (flagAuthorizationRequestATTDone) return;
  flagAuthorizationRequestATTDone = true;
  e_onTrackingResolved(!isRejected_);
}

Routine License::GetParams(std::string urlFile) {
  const std::string address = urlFile + "?r=" + toText(dice().part() * kUncachedNumbers);
  logInfo("{}", address);
  const WebAnswer answer = co_await web().get(address, {}, {.timeOut = kSecondsForAnswer});
  // Cleared before the answer is judged, so that after an error or unreadable JSON onFrame turns
  // to the next address.
  flagGetParamsStart = false;
  if (answer.error() != WebError::None) {
    logWarning("{}", answer.message());
    co_return;
  }
  try {
    const Parameters parameters = SaverLoaderObjectBase::FromJson(answer.body());
    if (askForUpdate(parameters)) {
      // Nothing clears the flag after this, so onFrame goes no further than its test.
      flagGetParamsStart = true;
      co_return;
    }
    beginSeason(parameters);
    // One good answer is enough: the other addresses are skipped and onFrame can open CanvasGP.
    urlParamIndex = urlParamsArray.size();
  } catch (const std::exception& error) {
    logError("Invalid JSON: {} ({})", answer.body(), error.what());
  }
}

// Then the game starts no further, and the player can only leave for the store.
bool License::askForUpdate(const Parameters& parameters) {
  const std::string* version = parameters.find("min_ver_android_main");
  if (!version || !NeedUpdate(kGameVersion, *version)) return false;
  logInfo("Need update. min version {}", *version);

  auto* screen = needUpdatePopUp ? needUpdatePopUp->findBelow<ExitGameIfNeedUpdate>(Inactive::Include) : nullptr;
  if (const std::string* message = parameters.find("msg_android_main"); message && screen) {
    // The message can be a localisation term or plain text. A known term goes to the label, other
    // text to msg_text as it stands.
    const bool isTerm = !localisation().textOr(*message, "").empty();
    screen->msg_text = isTerm ? "" : *message;
    auto* label = screen->msgLabel ? screen->msgLabel->object().find<Translation>() : nullptr;
    if (isTerm && label) label->setTerm(*message);
  }
  if (const std::string* page = parameters.find("url_android_main"); page && screen) screen->url_app_store = *page;
  setShown(needUpdatePopUp, true);
  return true;
}

void License::beginSeason(const Parameters& parameters) {
  const std::string* season = parameters.find("BP_SeasonNumberS20");
  // Any different text begins a new season, not just a higher number. The dates below are renewed
  // on each read, so they can move within a running season.
  if (season && *season != Stored::kSeasonNumber.get()) {
    BattlePassController::ClearSave();
    Stored::kSeasonNumber.set(*season);
    Stored::kSeasonNeedsTasks.set(true);
  }
  UpdateDate_BP(parameters, "BP_StartDateS20", Stored::kSeasonStart);
  UpdateDate_BP(parameters, "BP_EndDateS20", Stored::kSeasonEnd);
}

void License::UpdateDate_BP(const Parameters& dic, const std::string& keyDic, const StoredDate& keySave) {
  const std::string* text = dic.find(keyDic);
  // A date that is missing or unreadable leaves the stored one as it was.
  if (!text) return;
  const auto date = dateFromText(*text, "yyyy-MM-dd HH:mm:ss");
  if (!date) return logWarning("{} is not in an acceptable format.", *text);
  keySave.set(*date);
}

bool License::NeedUpdate(const std::string& appVersion, const std::string& minVersion) {
  const auto running = partsOf(appVersion);
  const auto lowest = partsOf(minVersion);
  for (std::size_t place = 0; place < running.size(); ++place) {
    if (lowest[place] > running[place]) return true;
  }
  return false;
}
