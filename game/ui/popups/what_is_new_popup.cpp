/*
 * Builds the text of the news from the terms of the localisation, and keeps the version for which
 * it was last shown. On start the popup searches the terms for the numbers of earlier versions,
 * which also settles the category in newsTerm, and then joins one section for the current version
 * with up to three older ones. CreateNewsText reads newsTerm, so it needs earlierVersions to have
 * run before it.
 */
#include "game/ui/popups/what_is_new_popup.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_record.h"
#include "game/services/game_analitics_manager.h"
#include "game/start/version.h"

REGISTER(WhatIsNewPopup)

namespace {

constexpr const char* kShownKey = "LastShownOnVersion";
constexpr const char* kCategories[] = {"GlobalMap/NewsPopup_Main/", "GlobalMap/NewsPopup/"};
constexpr const char* kEarlierVersion = "0.0.";
constexpr std::size_t kMostEarlierVersions = 3;

}  // namespace

std::string WhatIsNewPopup::LastShownOnVersion() {
  // The numbers are parsed only to test that each part between the dots is one; the text itself is
  // returned unchanged.
  return readRecord(kShownKey, std::string("0.0.0"), [](const std::string& version) {
    for (const std::string& part : split(version, ".")) valueOf<int>(part);
    return version;
  });
}

void WhatIsNewPopup::SetLastShownOnVersion(const std::string& version) {
  PlayerPrefsExtend::SetString(kShownKey, version);
}

void WhatIsNewPopup::onStart() {
  Popup::onStart();

  // This has to come before the first CreateNewsText, because it sets newsTerm.
  const std::vector<int> earlier = earlierVersions();
  std::string news = CreateNewsText(kGameVersion);
  for (std::size_t place = 0; place < std::min(earlier.size(), kMostEarlierVersions); ++place) {
    news += CreateNewsText(kEarlierVersion + toText(earlier[place]));
  }
  if (localize) localize->setParameter("news", trimmedEnd(news));
}

// Their last numbers, the highest first. Decides too which category the news come from.
std::vector<int> WhatIsNewPopup::earlierVersions() {
  std::vector<int> numbers;
  for (const char* category : kCategories) {
    newsTerm = category;
    const std::string beginning = newsTerm + "NewContent_" + kEarlierVersion;
    for (const std::string& term : localisation().terms()) {
      // "GlobalMap/NewsPopup_Main/NewContent_0.0.57" gives 57; an ending that cannot be read as a
      // number gives 0.
      if (term.starts_with(beginning)) numbers.push_back(fromText<int>(term.substr(beginning.size())).value_or(0));
    }
    // The first category with an earlier version wins. If neither has one, newsTerm stays at the
    // last.
    if (!numbers.empty()) break;
  }
  // Sorted as numbers, 10 stands before 9, which it would not as text.
  std::ranges::sort(numbers, std::greater());
  return numbers;
}

std::string WhatIsNewPopup::CreateNewsText(const std::string& version) const {
  if (version.empty()) return "";
  // The current version has the term without a number. A missing text leaves the heading with
  // nothing below it.
  const std::string term = newsTerm + "NewContent" + (version == kGameVersion ? "" : "_" + version);
  return VersionInString(version) + "\n\n" + localisation().textOr(term, "") + "\n\n";
}

std::string WhatIsNewPopup::VersionInString(const std::string& version) {
  // Without a translation the placeholder is the whole text, so the bare version is shown.
  return replaced(localisation().textOr("GlobalMap/NewsPopup/Version", "{[version]}"), "{[version]}", version);
}

void WhatIsNewPopup::onClosing() {
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->CloseNewsWindow();
}
