/*
 * Runs the settings window: it pauses the quests while it is open, shows what fits this player and
 * device, and brings the toggles into line with the saved settings. onEnable prepares the window
 * at each opening and onDisable undoes the pause, drops the listeners at the server and saves.
 * Toggles that are set here call back into their own components, which store and apply the values
 * and redraw the gauge. Bug reports travel with a copy of the game, and the server's events decide
 * which notice appears.
 */
#include "game/ui/settings/settings_popup.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/platform/device.h"
#include "engine/platform/services.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_scripts/toggle_camera_view_setup.h"
#include "game/quests/controller/quests_controller.h"
#include "game/services/cloud_save_controller.h"
#include "game/services/gpg_load_save_controller.h"
#include "game/services/performance_adaptive_settings.h"
#include "game/services/player_rating_manager.h"
#include "game/services/server_manager.h"
#include "game/start/load_main_menu.h"
#include "game/start/locating.h"
#include "game/start/version.h"
#include "game/ui/helpers/small_texts.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/outside_links.h"
#include "game/ui/settings/set_phone_load.h"
#include "game/ui/settings/setting_toggles.h"
#include "game/ui/settings/toggle_group_extensions.h"
#include "quest_runtime/messages.h"

REGISTER(SettingsPopup)

using _Game::Scripts::PerformanceScripts::CameraDistance;
using _Game::Scripts::PerformanceScripts::PerformanceAdaptiveSettings;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;
using _Game::Scripts::SettingPopup::ToggleParam;
using Corvane::Server::ServerManager;

namespace {

constexpr float kSecondsUntilQuestCheck = 5;
constexpr Vector3 kScaleOnWideScreens{0.85f, 0.85f, 1};

// One that is on already applies its value again, since setting it would tell nobody.
void showChoice(Toggle& toggle, int chosen) {
  // Toggles without a ToggleParam are left as they are.
  auto* option = toggle.object().find<ToggleParam>();
  if (!option) return;
  if (option->Value == chosen && toggle.isOn()) return option->OnValueChanged(true);
  toggle.setOn(option->Value == chosen);
}

// Saving and reporting share this: saving sends no message and the number "1", a report sends its
// text and no number.
void sendGameToServer(ServerManager& server, const std::string& message, const std::string& number) {
  const std::string copy = SaveToCloud::DataPlayerPerfs::CreateCurrentState(true).SerializeToXML();
  server.SetSave(server.GetUserID(), copy, message, kGameVersion, number);
}

const char* termOf(SaveToCloud::SavingStatus status) {
  // The same status is worded differently when the saved games stay on the device, so that the
  // player is not told of a cloud.
  const bool isCloud = services().savedGames->outlivesDevice();
  switch (status) {
    case SaveToCloud::SavingStatus::InProcessing:
      return "Settings_Popup/Cloud_Saving";
    case SaveToCloud::SavingStatus::Ok:
      return isCloud ? "Settings_Popup/Cloud_Saved" : "Settings_Popup/Local_Saved";
    case SaveToCloud::SavingStatus::Error:
      return "Settings_Popup/Cloud_Failed";
    default:
      return isCloud ? "Settings_Popup/Cloud_Text" : "Settings_Popup/Local_Text";
  }
}

}  // namespace

void SettingsPopup::onEnable() {
  // Has its counterpart in onDisable; the two must stay paired, or the quests remain paused.
  QuestRuntime::send(this, QuestMessages::kPause);
  offerLinks();
  offerTabs();
  version->setText(Version::text());
  idPlayer->setText(ServerManager::Instance ? "Id: " + ServerManager::Instance->GetUserID() : "");
  // Silently, so that filling in the stored name does not count as typing.
  userNameInputField->setTextSilently(Stored::kPlayerName.get());
  // Both notices are hidden, since the result of an earlier report may still be showing from the
  // last opening.
  SentServerDataPopup->setActive(false);
  reportDidNotArrive->setActive(false);
  UpdatePhoneLoad();
}

void SettingsPopup::onStart() {
  if (GameManager::GetRatio() == Ratio::_2n) window->setLocalScale(kScaleOnWideScreens);
  PerformanceAdaptiveSettings::SettingsPopup = this;
  UpdateParams();
}

void SettingsPopup::onDisable() {
  QuestRuntime::send(this, QuestMessages::kUnpause);
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuestInvoke(kSecondsUntilQuestCheck);
  // The listeners call into this popup, so an answer that comes after closing is no longer told.
  stopWaitingForServer();
  PlayerPrefsExtend::Save();
}

void SettingsPopup::onFrame() {
  if (!SaveToCloud->isRunning()) return;
  // The leading :: is needed, because the member SaveToCloud hides the namespace of that name
  // here. The status is polled each frame, so the button follows a saving that ends while the
  // window is open.
  const auto status = ::SaveToCloud::GPG_LoadSaveController::Instance().GetSavingStatus();
  SaveToCloud->object().find<Image>()->setSprite(status == ::SaveToCloud::SavingStatus::InProcessing ? "button_accent"
                                                                                                     : "button");
  TextSave->object().find<Translation>()->setTerm(termOf(status));
}

void SettingsPopup::offerLinks() {
  const OutsideLinks& links = outsideLinks();
  for (std::size_t game = 0; game < InstallButton.size(); ++game) {
    // Button and game share their index: with three buttons and two games the third is hidden, so
    // OnClickButtonInstal is not called with a place beyond the list.
    InstallButton[game]->setActive(game < links.otherGames.size());
  }
  bodyBugReport->setActive(ServerManager::Instance);
  _termsAndPrivacyButton->setActive(!links.privacyPolicy.empty());
  _regionalComplianceSettingsButton->setActive(Locating::IsEuropeanCountry());
  UpdateRateUsButton();
}

// A newcomer is only asked about sound and picture.
void SettingsPopup::offerTabs() {
  const bool isNewcomer = GameManager::GetActiveSceneName() == SceneName::Init || Stored::kFlagTutorial.get();
  // The other tabs are about to be hidden, and one of them may have been left open.
  if (isNewcomer) Toggle_General->setOn(true);
  Toggle_Profile->setActive(!isNewcomer);
  Toggle_Help->setActive(!isNewcomer);
  Toggle_Partners->setActive(!isNewcomer && !outsideLinks().partners.empty());
  MoreGamesButton->setActive(!isNewcomer && !outsideLinks().otherGames.empty());
}

void SettingsPopup::UpdateRateUsButton() {
  const bool hasStorePage = !outsideLinks().storePage.empty();
  // Needs both a page to open and a player who has not rated yet.
  _rateUsButton->setActive(hasStorePage && !_Game::Scripts::RatingSystem::PlayerRatingManager::WasPlayerRated.get());
}

void SettingsPopup::UpdateParams() {
  setPhoneLoad->UpdateParams();
  UpdateToggles();
}

void SettingsPopup::UpdatePhoneLoad() {
  // The group for the camera is made visible before its toggles are set.
  toggleGroupCameraLongViewSetting->object().setActive(true);
  UpdateParams();
}

void SettingsPopup::UpdateToggles() {
  RefreshQualitySettingsToggleGroup();
  RefreshCameraFurtherToggleGroup();
  RefreshFPSToggleGroup();
}

void SettingsPopup::RefreshQualitySettingsToggleGroup() {
  const int chosen = PerformanceSettingData::SavedData().QualityIndex;
  // Each toggle is compared with the saved value, so "Auto" is chosen when kAuto is stored.
  for (Toggle* toggle : ToggleGroupExtensions::GetToggles(*toggleGroupQualitySetting)) showChoice(*toggle, chosen);
}

void SettingsPopup::RefreshCameraFurtherToggleGroup() {
  const bool isFurther = PerformanceSettingData::SavedData().CameraDistance == CameraDistance::Further;
  for (Toggle* toggle : ToggleGroupExtensions::GetToggles(*toggleGroupCameraLongViewSetting)) {
    // These toggles carry a ToggleCameraViewSetup instead of a ToggleParam, so showChoice would
    // pass them over.
    if (const auto* view = toggle->object().find<ToggleCameraViewSetup>())
      toggle->setOn(view->isCameraFurther == isFurther);
  }
}

void SettingsPopup::RefreshFPSToggleGroup() {
  for (Toggle* toggle : GetFPSToggle()) UpdateToggleFPSState(*toggle);
}

std::vector<Toggle*> SettingsPopup::GetFPSToggle() const {
  std::vector<Toggle*> toggles = ToggleGroupExtensions::GetToggles(*toggleGroupFPS);
  // UpdateToggleFPSState uses the ToggleFPS without a test, so toggles that lack one are taken out
  // here.
  std::erase_if(toggles, [](const Toggle* toggle) { return !toggle->object().find<ToggleFPS>(); });
  return toggles;
}

void SettingsPopup::UpdateToggleFPSState(Toggle& toggle) {
  // An "Auto" option goes through the same test, and is offered only if AvailableFPS holds its
  // value.
  const bool isOffered = IsFPSAvailable(toggle.object().find<ToggleFPS>()->Value);
  toggle.object().setActive(isOffered);
  // A rate that is not offered is hidden and otherwise left alone, so it is neither stored nor
  // applied from here.
  if (isOffered) showChoice(toggle, PerformanceSettingData::SavedData().FPSValue);
}

bool SettingsPopup::IsFPSAvailable(int fpsValue) {
  return std::ranges::count(PerformanceAdaptiveSettings::DevicePerformanceData().AvailableFPS, fpsValue) > 0;
}

void SettingsPopup::OnSaveUserName() {
  const std::string_view name = trimmed(userNameInputField->text());
  // A name of nothing but blanks keeps the old one.
  if (!name.empty()) Stored::kPlayerName.set(name);
  if (Status::Instance) Status::Instance->RefreshPlayerName();
}

void SettingsPopup::OnClickButtonSave() {
  CloudSaveController::SaveGame(true);
  // The server gets its copy in addition to the saved game, and only where there is a server and
  // isChinese is false.
  if (ServerManager::Instance && !LoadMainMenu::isChinese()) sendGameToServer(*ServerManager::Instance, "", "1");
}

void SettingsPopup::OnClickSendReportBug() {
  if (inputFieldBugReport->text().empty()) return;
  ServerManager* server = ServerManager::Instance;
  // With no server the report counts as not arrived at once, and its text stays.
  if (!server) return tellOfReport(false);
  // A second click before the answer would otherwise add the listeners twice.
  stopWaitingForServer();
  SentServerDataPopup->setActive(false);
  reportDidNotArrive->setActive(false);
  // Both are added before sending, so that even an immediate answer is heard.
  server->SentDataToServer.add(this, [this] { tellOfReport(true); });
  server->DataDidNotArrive.add(this, [this] { tellOfReport(false); });
  sendGameToServer(*server, inputFieldBugReport->text(), "");
}

// One that has not arrived keeps its text for another try.
void SettingsPopup::tellOfReport(bool hasArrived) {
  SentServerDataPopup->setActive(hasArrived);
  reportDidNotArrive->setActive(!hasArrived);
  if (hasArrived) inputFieldBugReport->setText("");
  // Either answer removes both listeners, so one report is told of once.
  stopWaitingForServer();
}

void SettingsPopup::stopWaitingForServer() {
  if (!ServerManager::Instance) return;
  ServerManager::Instance->SentDataToServer.remove(this);
  ServerManager::Instance->DataDidNotArrive.remove(this);
}

void SettingsPopup::OnRateUsButtonClick() {
  _Game::Scripts::RatingSystem::RateUsOnFivePopup::RateUsFromSettings(*this);
}

void SettingsPopup::OnTermsAndPrivacyButtonClick() {
  openLink(outsideLinks().privacyPolicy);
}

void SettingsPopup::OnRegionalComplianceSettingsButtonClick() {
  logInfo("Regional Compliance Settings clicked");
}

void SettingsPopup::OnClickButtonInstal(int game) {
  // at throws for a place outside the list; a negative one becomes a huge number by the cast and
  // is refused likewise.
  openLink(outsideLinks().otherGames.at(static_cast<std::size_t>(game)));
}
