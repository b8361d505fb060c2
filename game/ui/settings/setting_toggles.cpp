/*
 * Connects the toggles and the slider of the settings with what they change. An option for the
 * picture that is switched on saves its value, applies it and then has the gauge of the popup
 * redrawn; its subclasses say which setting it is and what the device is recommended. The language
 * options switch the localisation, and further ones are made for languages that the window lacks.
 * Most of these components subscribe in onCreate to the control on their own object.
 */
#include "game/ui/settings/setting_toggles.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/player/audio_settings.h"
#include "game/services/performance_adaptive_settings.h"
#include "game/ui/settings/set_phone_load.h"
#include "game/ui/settings/settings_popup.h"

REGISTER(_Game::Scripts::SettingPopup::ToggleParam)
REGISTER(ToggleQualityParams)
REGISTER(ToggleFPS)
REGISTER(ToggleLanguage)
REGISTER(FurtherLanguages)
REGISTER(ToggleCheckmarkLabel)
REGISTER(SoundVolumeSettings)

using _Game::Scripts::PerformanceScripts::kAuto;
using _Game::Scripts::PerformanceScripts::PerformanceAdaptiveSettings;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;

namespace {

constexpr Colour kPlainText{0, 0, 0, 1};

// Changes one field of the saved settings and leaves the others. An equal value is not written
// again, so a repeated choice costs no saving.
void store(int PerformanceSettingData::*setting, int value) {
  PerformanceSettingData settings = PerformanceSettingData::SavedData();
  if (std::exchange(settings.*setting, value) != value) PerformanceSettingData::SetSavedData(settings);
}

}  // namespace

namespace _Game::Scripts::SettingPopup {

void ToggleParam::onCreate() {
  object().find<Toggle>()->changed.add(this, &ToggleParam::OnValueChanged);
}

void ToggleParam::OnValueChanged(bool isOn) {
  UpdateTextColor(isOn);
  // The option that loses its place is told too. It may have to take back its colour, but must not
  // store its value over the new one.
  if (!isOn) return;
  UpdateValueSettings();
  // Comes last, because the gauge reads the saved settings.
  popup().setPhoneLoad->UpdateParams();
}

void ToggleParam::UpdateTextColor(bool isOn) {
  // Only the "Auto" option colours the others: switched on it marks the recommended one, switched
  // off it makes them all plain.
  if (Value != kAuto) return;
  const std::vector<ToggleParam*> toggles = GetNonAutoToggles();
  ResetTextColors(toggles);
  if (isOn) ChangeRecommendedToggleColor(toggles);
}

void ToggleParam::ResetTextColors(const std::vector<ToggleParam*>& toggles) {
  for (const ToggleParam* option : toggles) option->Text().setColour(kPlainText);
}

void ToggleParam::ChangeRecommendedToggleColor(const std::vector<ToggleParam*>& toggles) const {
  // If no option has the recommended value, none is marked.
  const auto option = std::ranges::find(toggles, recommended(), &ToggleParam::Value);
  if (option != toggles.end()) (*option)->Text().setColour(popup().TextColor);
}

// The option has to stand somewhere below a SettingsPopup, since the result is used without a
// test.
SettingsPopup& ToggleParam::popup() const {
  return *object().findAbove<SettingsPopup>(Inactive::Include);
}

std::vector<ToggleParam*> ToggleParam::GetNonAutoToggles() const {
  // Goes by the parent, so options of one setting must share it, and those of another must not
  // stand below it. Hidden options are included.
  std::vector<ToggleParam*> options = object().parent()->findAllBelow<ToggleParam>(Inactive::Include);
  std::erase_if(options, [](const ToggleParam* option) { return option->Value == kAuto; });
  return options;
}

Label& ToggleParam::Text() const {
  return *object().findBelow<Label>(Inactive::Include);
}

}  // namespace _Game::Scripts::SettingPopup

void ToggleQualityParams::UpdateValueSettings() {
  // Value is handed on as it is, so "Auto" is stored and applied as kAuto, not as the quality that
  // it stands for today.
  store(&PerformanceSettingData::QualityIndex, Value);
  VisualPerformanceSetter::SetQuality(Value);
}

int ToggleQualityParams::recommended() const {
  return PerformanceAdaptiveSettings::DevicePerformanceData().QualityByDevicePower.QualityIndex;
}

void ToggleFPS::UpdateValueSettings() {
  store(&PerformanceSettingData::FPSValue, Value);
  VisualPerformanceSetter::SetFPS(Value);
}

int ToggleFPS::recommended() const {
  return PerformanceAdaptiveSettings::RecommendFPS();
}

void ToggleLanguage::onCreate() {
  object().find<Toggle>()->changed.add(this, [this](bool isOn) {
    if (isOn) localisation().setLanguage(language);
  });
}

void ToggleLanguage::onEnable() {
  // Silently, so that showing the current language does not set it once more.
  if (localisation().language() == language) object().find<Toggle>()->setOnSilently(true);
}

void FurtherLanguages::onCreate() {
  std::vector<std::string> missing = localisation().languages();
  // Hidden options count as present too, so their languages get no second one.
  for (const ToggleLanguage* option : object().findAllBelow<ToggleLanguage>(Inactive::Include))
    std::erase(missing, option->language);
  for (const std::string& language : missing) {
    Object& option = instantiate(*loadTemplate("popups/settings/Option"), &object());
    option.setName(language);
    option.findBelow<Label>()->setText(language);
    option.find<Toggle>()->setGroup(object().findAbove<ToggleGroup>());
    auto& choice = option.add<ToggleLanguage>();
    // The language is known only after add, so onEnable is called by hand to compare it with the
    // current one. The listener reads the field when the toggle changes, and so finds it filled.
    choice.language = language;
    choice.onEnable();
  }
}

void ToggleCheckmarkLabel::onCreate() {
  object().find<Toggle>()->changed.add(this, &ToggleCheckmarkLabel::ToggleValueChanged);
}

void SoundVolumeSettings::onCreate() {
  const AudioSettings* audio = AudioSettings::Instance;
  // Without audio the slider gets no listener, so it cannot lead to ValueChangeCheck, which needs
  // the instance.
  if (!audio) return;
  soundSlider->setPart(audio->SoundVolume01());
  // The listener is added only below, so this call sets the sign for the first time.
  ValueChangeCheck(soundSlider->value());
  soundSlider->changed.add(this, &SoundVolumeSettings::ValueChangeCheck);
}

void SoundVolumeSettings::ValueChangeCheck(float value) {
  // The slider has its own scale: 5 of at most 10 is a volume of 0.5.
  const float volume = value / soundSlider->most();
  handle->setSprite(volume > 0 ? onImage : offImage);
  AudioSettings::Instance->SetSoundVolume01(volume);
}
