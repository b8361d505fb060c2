#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Button;

// The pages outside the game to which its buttons lead: `content/links.json`. A button without one is not shown.
struct OutsideLinks {
  std::string storePage;  // the game's own, where it is rated and updated
  std::string privacyPolicy, termsOfUse;
  std::string manageSubscriptions;
  std::string facebook, discord, vk;
  std::vector<std::string> partners;
  std::vector<std::string> otherGames;  // the first one is the promoted one

  FIELDS(storePage, privacyPolicy, termsOfUse, manageSubscriptions, facebook, discord, vk, partners, otherGames)
};

const OutsideLinks& outsideLinks();

// Leads to the game's pages in social networks. The first visit to each pays gold.
class LinkToSocial : public Component {
 public:
  void OpenFacebook();
  void OpenDiscord();
  void OpenVk();  // shares its reward with the first
  static void GiveGold(int gold);
  static bool hasOpenedMainPage();

  OPERATIONS(OpenFacebook, OpenDiscord, OpenVk)
};

// Lists three channels that tell of the game.
class PartnerPopup : public Component {
 public:
  void OpenFirstPartner() { open(0); }
  void OpenSecondPartner() { open(1); }
  void OpenThirdPartner() { open(2); }

  void onCreate() override;

  Ref<Button> firstPartnerButton, secondPartnerButton, thirdPartnerButton;

  FIELDS(firstPartnerButton, secondPartnerButton, thirdPartnerButton)

 private:
  static void open(std::size_t partner);
};

// Recommends another game.
class PromotionWindow : public Component {
 public:
  void OnClickPlayButton();

  void onCreate() override;

  Ref<Button> PlayButton;

  FIELDS(PlayButton)
};
