#pragma once

#include "engine/widgets/translation.h"
#include "game/ui/popups/popup.h"

// Tells what this version of the game has brought, and up to three before it.
class WhatIsNewPopup : public Popup {
 public:
  static std::string LastShownOnVersion();
  static void SetLastShownOnVersion(const std::string& version);

  std::string CreateNewsText(const std::string& version) const;
  static std::string VersionInString(const std::string& version);
  void onStart() override;

  Ref<Translation> localize;  // "news" stands in its text

  FIELDS(localize)

 private:
  void onClosing() override;
  std::vector<int> earlierVersions();

  std::string newsTerm;  // the category of the news
};
