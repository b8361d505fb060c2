/*
 * Answers what language a locale stands for, and passes links and short messages on to the hooks
 * of the current run's `Device`. Both requests are logged whether or not a hook is set, so they
 * can be followed where the platform offers none.
 */
#include "engine/platform/device.h"

#include <algorithm>
#include <array>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/text/strings.h"

namespace {

// Compared with the link in lower case, so entries have to be in lower case, too.
constexpr std::array kSafeBeginnings = {"https://", "market://", "itms-apps://"};

// The first match wins, so the longer Chinese entries must stand before plain `zh`.
constexpr std::array<std::pair<std::string_view, SystemLanguage>, 17> kLocales = {{
    {"en", SystemLanguage::English},
    {"ar", SystemLanguage::Arabic},
    {"zh_hans", SystemLanguage::ChineseSimplified},
    {"zh_cn", SystemLanguage::ChineseSimplified},
    {"zh_hant", SystemLanguage::ChineseTraditional},
    {"zh_tw", SystemLanguage::ChineseTraditional},
    {"zh", SystemLanguage::Chinese},
    {"fr", SystemLanguage::French},
    {"de", SystemLanguage::German},
    {"it", SystemLanguage::Italian},
    {"ja", SystemLanguage::Japanese},
    {"ko", SystemLanguage::Korean},
    {"pt", SystemLanguage::Portuguese},
    {"ru", SystemLanguage::Russian},
    {"es", SystemLanguage::Spanish},
    {"th", SystemLanguage::Thai},
    {"tr", SystemLanguage::Turkish},
}};

PerRun<Device> theDevice;

}  // namespace

Device& device() {
  return theDevice;
}

SystemLanguage languageOfLocale(std::string_view locale) {
  // Brings both spellings to the table's form: `zh-Hant-TW` becomes `zh_hant_tw` and matches
  // `zh_hant`.
  const std::string name = replaced(lowerCase(locale), "-", "_");
  for (const auto& [beginning, language] : kLocales) {
    if (!name.starts_with(beginning)) continue;
    // A letter after the beginning means another word: `en_gb` counts as `en`, but `deu` isn't
    // taken for `de`.
    const bool isWhole =
        name.size() == beginning.size() || !std::isalpha(static_cast<unsigned char>(name[beginning.size()]));
    if (isWhole) return language;
  }
  return SystemLanguage::Other;
}

// True means that the link was accepted, even when no hook is there to open it.
bool openLink(const std::string& link) {
  const std::string lower = lowerCase(link);
  const bool safe = std::any_of(kSafeBeginnings.begin(), kSafeBeginnings.end(),
                                [&](const char* beginning) { return lower.starts_with(beginning); });
  // A control sign could end the link early for whoever takes it over.
  const bool clean =
      std::none_of(link.begin(), link.end(), [](unsigned char sign) { return sign <= ' ' || sign == 127; });
  if (!safe || !clean) {
    logWarning("a link that is neither a web page nor the store's is not opened");
    return false;
  }
  logInfo("opens {}", link);
  if (theDevice.openLink) theDevice.openLink(link);
  return true;
}

void showToast(const std::string& text) {
  logInfo("tells the player: {}", text);
  if (theDevice.showToast) theDevice.showToast(text);
}
