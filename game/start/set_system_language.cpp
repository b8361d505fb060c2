/*
 * Chooses the language for a new game: the device's language becomes a name, and localisation is
 * asked whether it knows that name. Further texts are added first, so that a language which only
 * they bring can be matched as well.
 */
#include "game/start/set_system_language.h"

#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "game/core/saving/shared_values.h"

REGISTER(SetSystemLanguage)

namespace {

std::string nameOf(SystemLanguage language) {
  switch (language) {
    case SystemLanguage::Arabic:
      return "Persian";
    case SystemLanguage::Chinese:
    case SystemLanguage::ChineseSimplified:
    case SystemLanguage::ChineseTraditional:
      return "中文";
    case SystemLanguage::French:
      return "Français";
    case SystemLanguage::German:
      return "Deutsch";
    case SystemLanguage::Italian:
      return "Italiano";
    case SystemLanguage::Japanese:
      return "日本語";
    case SystemLanguage::Korean:
      return "한국어";
    case SystemLanguage::Portuguese:
      return "Português (Brasil)";
    case SystemLanguage::Russian:
      return "Русский";
    case SystemLanguage::Spanish:
      return "Español";
    case SystemLanguage::Thai:
      return "ไทย";
    case SystemLanguage::Turkish:
      return "Türk";
    default:
      return "English";
  }
}

}  // namespace

void SetSystemLanguage::onCreate() {
  if (!source.empty()) localisation().addSource(source);
  // WindowsManager::onStart stores a player name, so from then on this test fails and the device
  // no longer decides.
  if (!Stored::kPlayerName.exists()) ApplyLanguage(nameOf(device().language));
}

void SetSystemLanguage::ApplyLanguage(const std::string& language) {
  // A name that matches no known language changes nothing.
  if (const auto known = localisation().matchingLanguage(language)) localisation().setLanguage(*known);
}
