#pragma once

#include <functional>
#include <string>

#include "engine/core/enumeration.h"
#include "engine/core/event.h"

ENUM(SystemLanguage, English, Arabic, Chinese, ChineseSimplified, ChineseTraditional, French, German, Italian, Japanese,
     Korean, Portuguese, Russian, Spanish, Thai, Turkish, Other)

// What the game wants to know of the device it runs on, and the small favours it asks. The player program fills it in;
// without one everything has an answer that a test can rely on.
struct Device {
  SystemLanguage language = SystemLanguage::English;
  int systemVersion = 0;    // the programming interface's level on Android, 0 elsewhere
  bool staysAwake = false;  // the screen must not go to sleep now

  int power = 2;         // the quality of the picture that suits it, 0 to 2
  int displayRate = 60;  // pictures a second
  bool isHot = false;
  Event<> heatChanged;

  // Hands a link to the browser or the store's own program.
  std::function<void(const std::string& link)> openLink;
  // A short line of text over everything, gone by itself.
  std::function<void(const std::string& text)> showToast;
};

// The device of this run.
Device& device();

// "pt_BR.UTF-8" is Portuguese.
SystemLanguage languageOfLocale(std::string_view locale);

// Opens web pages and pages of the device's store, nothing else: links also come from outside. False for any other.
bool openLink(const std::string& link);
void showToast(const std::string& text);
