/*
 * Runs the start screen, which settles the saved game to go on with and then loads the next scene.
 * prepare waits for the news and the server's offer to be closed, sets up the choice and signs in
 * to the cloud. Sign-in leads through CheckCloudSave and loadCloudSave to UploadData, which either
 * shows the choice or goes on with the device's game. Both choices end in LoadNextScene and
 * LoadMainMenu. Once `startLoadMainMenu` is set, late timers and further choices have no effect.
 */
#include "game/start/init_load.h"

#include <algorithm>
#include <functional>

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/services.h"
#include "engine/scenery/texture.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/services/game_analitics_manager.h"
#include "game/services/gpg_load_save_controller.h"
#include "game/services/server_manager.h"
#include "game/start/license.h"
#include "game/start/version.h"
#include "game/ui/popups/unasked_windows.h"
#include "game/ui/popups/what_is_new_popup.h"

REGISTER(InitLoad)
REGISTER(ProcessAnimaionController)

using Corvane::Server::ServerManager;
using SaveToCloud::AuthenticateStatus;
using SaveToCloud::DataPlayerPerfs;
using SaveToCloud::GPG_LoadSaveController;
using SaveToCloud::LoadingStatus;

namespace {

constexpr double kSecondsForServerOffer = 2;
constexpr double kLongestSignIn = 15;  // then the choice is shown without the cloud
constexpr double kLongestCheck = 10;
constexpr double kSecondsToRetryButton = 1.5;
constexpr const char* kStoragePermissions[] = {"android.permission.WRITE_EXTERNAL_STORAGE",
                                               "android.permission.READ_EXTERNAL_STORAGE"};

void trace(std::string_view text) {
  logInfo("@@@ {}", text);
}

bool mayReadStorage() {
  return std::ranges::any_of(kStoragePermissions,
                             [](const char* name) { return services().permissions->isGranted(name); });
}

GPG_LoadSaveController& cloud() {
  return GPG_LoadSaveController::Instance();
}

// The season belongs to the device: a game from the cloud must not bring back an older one.
void keepSeasonOver(const std::function<void()>& change) {
  const std::string number = Stored::kSeasonNumber.get();
  const std::string start = PlayerPrefsExtend::GetString(Stored::kSeasonStart.key);
  const std::string end = PlayerPrefsExtend::GetString(Stored::kSeasonEnd.key);
  const bool firstInitTask = Stored::kSeasonNeedsTasks.get();
  change();
  // A device without a season keeps whatever the copy brought.
  if (number.empty()) return;
  // The copy's flag about tasks belongs to the copy's season. If that is another one, the device's
  // flag is put back; if the numbers agree, the copy's flag stays.
  if (Stored::kSeasonNumber.get() != number) {
    Stored::kSeasonNeedsTasks.set(firstInitTask);
  }
  Stored::kSeasonNumber.set(number);
  for (const auto& [key, date] : {std::pair(Stored::kSeasonStart.key, start), std::pair(Stored::kSeasonEnd.key, end)}) {
    // A date that was missing is removed again rather than stored as an empty text.
    date.empty() ? PlayerPrefsExtend::DeleteKey(key) : PlayerPrefsExtend::SetString(key, date);
  }
}

}  // namespace

void InitLoad::onCreate() {
  showNewsOnce();
  SetVersion(1);
  if (IsObbAccessible()) return;
  logInfo("### Asking permission");
  RequestPermission();
}

void InitLoad::onStart() {
  start(prepare());
}

bool InitLoad::IsGameNew() {
  // A stored player name is the mark of an existing game.
  return !Stored::kPlayerName.exists();
}

void InitLoad::showNewsOnce() {
  if (!License::NeedUpdate(WhatIsNewPopup::LastShownOnVersion(), kGameVersion)) return;
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  setShown(whatIsNewPopup, true);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->OpenNewsWindow();
}

bool InitLoad::IsObbAccessible() const {
  // An empty path means there is nothing to check and counts as accessible.
  return OBBResourceCheck.empty() || loadAsset<Texture>(OBBResourceCheck);
}

void InitLoad::RequestPermission() {
  if (mayReadStorage()) return;
  permissionRequested = true;
  // The answer is not awaited here; LoadMainMenu checks the permission again when the player wants
  // to go on.
  services().permissions->ask({std::begin(kStoragePermissions), std::end(kStoragePermissions)}, [](bool) {});
}

Routine InitLoad::prepare() {
  setShown(cloudProgress, false);
  const auto isOpen = [](const Ref<Object>& popup) { return popup && popup->activeInScene(); };
  while (isOpen(whatIsNewPopup)) co_await nextFrame();

  ServerManager* server = ServerManager::Instance;
  // The request for a copy went out when the manager was created. If its answer is not here yet,
  // it gets two more seconds; an offer that comes later is not shown in this start.
  if (server && !server->isRestore) co_await seconds(kSecondsForServerOffer);
  if (ServerManager::Instance && ServerManager::Instance->isRestore && restorePopup) offerServerCopy();
  while (isOpen(restorePopup)) co_await nextFrame();

  // Comes after the server's offer, because a copy taken from there can turn a new game into an
  // existing one and so change the texts and panels.
  prepareChoice();
  // Runs beside the sign-in: if that is still silent after 15 seconds, the choice appears anyway.
  start(ActiveRootAfterTime(kLongestSignIn));
  SetVersion(3);
  SingInCloud();
}

void InitLoad::offerServerCopy() {
  // Cleared first, so the same offer is not made twice.
  ServerManager::Instance->isRestore = false;
  // Without a translation the pattern is "{0}" alone, which shows just the date.
  const std::string offer = localisation().textOr("InitLoad/ProgressRestoration_Description", "{0}");
  if (restoreDescription)
    restoreDescription->setParameter("value", replaced(offer, "{0}", ServerManager::Instance->restoreDat));
  setShown(restorePopup, true);
  if (restoreOkButton) restoreOkButton->tapped.add(this, &InitLoad::takeServerCopy);
  if (restoreCancelButton) restoreCancelButton->tapped.add(this, &InitLoad::refuseServerCopy);
}

// An unreadable copy changes nothing, and the player can still refuse it.
void InitLoad::takeServerCopy() {
  const auto copy = DataPlayerPerfs::CreateFromXML(ServerManager::Instance->restoreData);
  // Despite its name, refuseServerCopy also ends the successful case: it reports the answer and
  // closes the popup, and prepare goes on. If the copy cannot be used, the popup stays open.
  if (copy && copy->RewritePlayerPerfs()) refuseServerCopy();
}

void InitLoad::refuseServerCopy() {
  ServerManager::Instance->Restored();
  setShown(restorePopup, false);
}

void InitLoad::prepareChoice() {
  const bool isNew = IsGameNew();
  setShown(cloudProgress, true);
  SetVersion(2);
  setShown(root, false);
  setShown(RestartDevicePanel, false);
  setShown(devicePanel_NewGameContainer, isNew);
  setShown(devicePanel_LoadGameContainer, !isNew);

  if (devicePanel_HeaderTop) {
    devicePanel_HeaderTop->setTerm(isNew ? "InitLoad/CreateNewGame_Label" : "InitLoad/ContinueFromDevice_Label");
  }
  if (devicePanel_LoadButton) {
    devicePanel_LoadButton->tapped.add(this, &InitLoad::OnClickLoadDataSaveFromDevice);
    auto* text = devicePanel_LoadButton->object().findBelow<Translation>(Inactive::Include);
    showTerm(text, isNew ? "InitLoad/CreateNewGame_Button" : "InitLoad/Continue_Button");
  }
  if (cloudPanelDescLabel) {
    cloudPanelDescLabel->setParameter("code", codeForCloude);
    cloudPanelDescLabel->setTerm("InitLoad/LoadFromGPG_Label");
  }
  if (cloudPanel_LoadButton) cloudPanel_LoadButton->tapped.add(this, &InitLoad::OnClickLoadDataSaveFromCloud);
  if (checkPanel_CheckButton) checkPanel_CheckButton->tapped.add(this, &InitLoad::CheckCloudSave);
  if (authPanel_AuthButton) {
    authPanel_AuthButton->tapped.add(this, [this] {
      SingInCloud();
      if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->AuthInCloud();
    });
  }
}

Routine InitLoad::ActiveRootAfterTime(double seconds) {
  co_await ::seconds(seconds);
  ActivateRoot();
}

void InitLoad::ActivateRoot() {
  // The timers of sign-in and check are not cancelled, so one may end after the next scene was
  // requested.
  if (startLoadMainMenu) return;
  setShown(root, true);
  setShown(cloudProgress, false);
  showText(devicePanel_DataText, DateToString(GameManager::TimeLastSaveOnDevice()));
}

void InitLoad::SetActiveCloudPanels(CloudPanels panel) {
  Object* const panels[] = {authPanel, authProccesingPanel, checkCloudPanel, checkCloudProccesingPanel, cloudPanel};
  // The array must keep the order of CloudPanels, since the enum's value is the index: `check` is
  // 2 and shows checkCloudPanel while the other four are hidden. A null panel keeps its place.
  for (int place = 0; place < 5; ++place) setShown(panels[place], place == static_cast<int>(panel));
}

// Leaves the loading panel up for another 1.5 seconds before the panel with the retry button
// replaces it.
Routine InitLoad::showLater(CloudPanels panel) {
  co_await seconds(kSecondsToRetryButton);
  SetActiveCloudPanels(panel);
}

void InitLoad::SingInCloud() {
  start(SingInCloud_Corot());
}

Routine InitLoad::SingInCloud_Corot() {
  SetActiveCloudPanels(CloudPanels::loaderAuthorization);
  SetVersion(8);
  cloud().SingIn2();
  do {
    co_await nextFrame();
  } while (cloud().singStatus == AuthenticateStatus::none);

  if (cloud().singStatus == AuthenticateStatus::singIn) {
    CheckCloudSave();
  } else {
    ActivateRoot();
    co_await showLater(CloudPanels::authorization);
  }
}

// Works in a circle with SingInCloud: without an account it signs in, and a successful sign-in
// comes back here to load.
void InitLoad::CheckCloudSave() {
  trace("CheckCloudSave");
  if (cloud().Authenticated()) {
    start(loadCloudSave());
  } else {
    SingInCloud();
  }
}

Routine InitLoad::loadCloudSave() {
  SetActiveCloudPanels(CloudPanels::loaderCheck);
  // The second time limit: after 10 seconds the choice is shown even if loading has not ended.
  start(ActiveRootAfterTime(kLongestCheck));
  SetVersion(9);
  cloud().Load();
  while (cloud().loadingStatus == LoadingStatus::none) co_await nextFrame();

  if (cloud().loadingStatus == LoadingStatus::Ok) {
    trace("Data Load");
    UploadData();
  } else {
    trace("Error in Loading data");
    // The player can go on with the device's game at once; only the retry button waits.
    ActivateRoot();
    co_await showLater(CloudPanels::check);
  }
}

// Only a newer copy, or one for a new game, is worth a question.
void InitLoad::UploadData() {
  const auto& copy = cloud().LocalData;
  if (!copy) {
    logInfo("### Choose local save");
    SetVersion(11);
    return chooseDevice();
  }
  SetVersion(10);
  SetActiveCloudPanels(CloudPanels::download);
  // A copy without a time, 0, is not newer than anything. A copy of 1000 against a device save of
  // 900 is offered, but with 900 on both sides the device's game goes on unasked.
  const bool isNewer = copy->timeOfSave >= 1 && copy->timeOfSave > GameManager::TimeLastSaveOnDevice();
  if (IsGameNew() || isNewer) {
    ActivateRoot();
    showText(cloudPanel_DataText, DateToString(copy->timeOfSave));
    return;
  }
  logInfo("### Loading from Device");
  SetVersion(12);
  chooseDevice();
}

void InitLoad::chooseDevice() {
  // Lets LoadNextScene pass over takeCloudSave.
  _chosenSaveLocal = true;
  LoadNextScene();
}

void InitLoad::OnClickLoadDataSaveFromDevice() {
  // Read before chooseDevice, which may already start the next scene.
  const bool isNew = IsGameNew();
  chooseDevice();
  if (isNew && GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->CreateGame();
}

void InitLoad::OnClickLoadDataSaveFromCloud() {
  // Spaces around the typed code do not matter. Without the input field the cloud's game cannot be
  // chosen.
  if (!cloudPanel_InputField || trimmed(cloudPanel_InputField->text()) != codeForCloude) return;
  _useSaveCloud = true;
  _chosenSaveLocal = false;  // chosen before, when the game could not go on
  LoadNextScene();
}

void InitLoad::LoadNextScene() {
  if (startLoadMainMenu) return;
  // On failure nothing has been hidden yet, so the choice stays on the screen for another try.
  if (!_chosenSaveLocal && !takeCloudSave()) return;
  setShown(cloudProgress, false);
  setShown(root, false);
  LoadMainMenu();
}

// Whether there is a game to go on with.
bool InitLoad::takeCloudSave() {
  if (!_useSaveCloud) return false;
  SetVersion(7);
  // `none` means that loading has not ended, so there is nothing to take yet.
  if (!cloud().Authenticated() || cloud().loadingStatus == LoadingStatus::none) return false;
  if (cloud().loadingStatus == LoadingStatus::Error) {
    logError("The data of the game service was not loaded");
    return false;
  }
  // Loading went well but the cloud holds no copy, so the start goes on with what the device has.
  if (!cloud().LocalData) return true;
  bool taken = false;
  // The result tells whether the copy was really written; false keeps the player at the choice.
  keepSeasonOver([&] { taken = cloud().LocalData->RewritePlayerPerfs(); });
  return taken;
}

void InitLoad::LoadMainMenu() {
  if (permissionRequested && !mayReadStorage()) {
    // LoadNextScene has just hidden the choice. It is shown again because the player must choose
    // once more after answering the permission question.
    setShown(root, true);
    logInfo("### Repetitive permission requesting");
    return RequestPermission();
  }
  // The permission is there, but the check picture still cannot be read, so the player is shown
  // the restart panel instead of the next scene.
  if (permissionRequested && !IsObbAccessible()) {
    logInfo("### Asking to restart app");
    return setShown(RestartDevicePanel, true);
  }
  // Set only after both checks. Set earlier, it would make LoadNextScene ignore the player's next
  // try.
  startLoadMainMenu = true;
  SetVersion(14);
  // Judged only now, when a copy from the cloud or the server has already been written, so a
  // restored game does not count as new.
  Stored::kIsNewGame.set(IsGameNew());
  if (IsGameNew()) UnaskedWindows::beginCounting();
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  SetVersion(15);
  scenes().load("Plugins");
}

void InitLoad::OpenSettingsWnd() {
  setShown(SettingsPanel, true);
}

void InitLoad::SetVersion(int step) {
  std::string dots;
  // Step 3 is shown as ". . . ".
  for (int dot = 0; dot < step; ++dot) dots += ". ";
  showText(version, dots);
}

std::string InitLoad::DateToString(int dateTime) {
  if (dateTime == 0) return "";
  // The distance of local time from the other clock, in seconds. With 7200, a time of 1000 is
  // formatted as 8200. The widening to 64 bits before the addition keeps late dates from
  // overflowing.
  const int toLocal = GameManager::CurrentDateLocal() - GameManager::CurrentDate();
  return toText(DateTime::ofUnixSeconds(static_cast<int64_t>(dateTime) + toLocal), "yyyy.MM.dd  HH:mm:ss");
}

void ProcessAnimaionController::OnEndAnimationError() {
  auto* animator = object().find<Animator>();
  if (!animator || !animator->flag("IsError") || !loadScript) return logWarning("Error!");
  // Lowered before the panel changes, so a second call for the same error ends in the warning
  // above.
  animator->setFlag("IsError", false);
  loadScript->SetActiveCloudPanels(parent);
}
