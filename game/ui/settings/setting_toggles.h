#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Label;
class SettingsPopup;
class Slider;

namespace _Game::Scripts::SettingPopup {

// Makes the toggle on its object one option of a setting of the picture. While "Auto" is on, the option that it stands
// for has another colour.
class ToggleParam : public Component {
 public:
  void OnValueChanged(bool isOn);
  void UpdateTextColor(bool isOn);
  std::vector<ToggleParam*> GetNonAutoToggles() const;

  void onCreate() override;

  int Value = 0;  // −1: "Auto"

  FIELDS(Value)

 protected:
  virtual void UpdateValueSettings() = 0;  // stores its value, and applies it
  virtual int recommended() const = 0;

 private:
  static void ResetTextColors(const std::vector<ToggleParam*>& toggles);
  void ChangeRecommendedToggleColor(const std::vector<ToggleParam*>& toggles) const;
  Label& Text() const;
  SettingsPopup& popup() const;
};

}  // namespace _Game::Scripts::SettingPopup

// One choice of how rich the picture is.
class ToggleQualityParams : public _Game::Scripts::SettingPopup::ToggleParam {
  void UpdateValueSettings() override;
  int recommended() const override;
};

// One choice of how many pictures a second are drawn.
class ToggleFPS : public _Game::Scripts::SettingPopup::ToggleParam {
  void UpdateValueSettings() override;
  int recommended() const override;
};

// Makes the toggle on its object choose a language.
class ToggleLanguage : public Component {
 public:
  void onCreate() override;
  void onEnable() override;

  std::string language;

  FIELDS(language)
};

// Adds an option for each language of the game's texts that has none yet.
class FurtherLanguages : public Component {
 public:
  void onCreate() override;
};

// Shows an object while the toggle on its own is on, as a tab does with its page.
class ToggleCheckmarkLabel : public Component {
 public:
  void ToggleValueChanged(bool change) { m_Label->setActive(change); }

  void onCreate() override;

  Ref<Object> m_Label;

  FIELDS(m_Label)
};

// The slider for the volume of effects. Its sign is crossed out at silence.
class SoundVolumeSettings : public Component {
 public:
  void ValueChangeCheck(float value);

  void onCreate() override;

  Ref<Slider> soundSlider;
  Ref<Image> handle;
  std::string offImage, onImage;

  FIELDS(soundSlider, handle, offImage, onImage)
};
