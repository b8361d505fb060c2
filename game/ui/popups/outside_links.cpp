/*
 * Opens the pages listed in the links table and pays gold for first visits to the social ones. The
 * three LinkToSocial methods go through visit(), which opens the page, pays if its mark is not yet
 * set, and reports the tap; the partner and promotion buttons only open their page.
 */
#include "game/ui/popups/outside_links.h"

#include "engine/content/content.h"
#include "engine/platform/device.h"
#include "engine/widgets/controls/control.h"
#include "game/core/game_manager.h"
#include "game/services/game_analitics_manager.h"

REGISTER(LinkToSocial)
REGISTER(PartnerPopup)
REGISTER(PromotionWindow)

namespace {

const ContentTable<OutsideLinks> theLinks("links");

// Facebook and VK share this mark, so going to both pays 20 gold once, not 40.
constexpr StoredValue<int> kOpenedMainPage{"OpenedFB"};
constexpr StoredValue<int> kOpenedChat{"OpenedDiscord"};
constexpr int kGoldForMainPage = 20;
constexpr int kGoldForChat = 30;

void visit(const std::string& link, const StoredValue<int>& visited, int gold, const char* report) {
  // A link that did not open leaves the mark unset, so the reward can still be earned.
  if (!openLink(link)) return;
  if (!visited.exists()) {
    visited.set(1);
    LinkToSocial::GiveGold(gold);
  }
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->BlogTap(report);
}

}  // namespace

const OutsideLinks& outsideLinks() {
  return theLinks();
}

void LinkToSocial::OpenFacebook() {
  visit(outsideLinks().facebook, kOpenedMainPage, kGoldForMainPage, "FB blog tap");
}

void LinkToSocial::OpenDiscord() {
  visit(outsideLinks().discord, kOpenedChat, kGoldForChat, "Discord tap");
}

void LinkToSocial::OpenVk() {
  visit(outsideLinks().vk, kOpenedMainPage, kGoldForMainPage, "Vk blog tap");
}

bool LinkToSocial::hasOpenedMainPage() {
  return kOpenedMainPage.exists();
}

void LinkToSocial::GiveGold(int gold) {
  GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(gold));
  GameAnaliticsManager::count(GameAnaliticsManager::gold_earned, gold);
  PlayerPrefsExtend::Save();
}

void PartnerPopup::onCreate() {
  std::size_t partner = 0;
  for (Button* button : {firstPartnerButton, secondPartnerButton, thirdPartnerButton}) {
    if (button) {
      button->object().setActive(partner < outsideLinks().partners.size());
      button->tapped.add(this, [partner] { open(partner); });
    }
    // Counted for a missing button too, so that each one keeps its partner: with two partners in
    // the table, the third button has index 2 and is hidden.
    ++partner;
  }
}

void PartnerPopup::open(std::size_t partner) {
  if (partner < outsideLinks().partners.size()) openLink(outsideLinks().partners[partner]);
}

void PromotionWindow::onCreate() {
  if (PlayButton) PlayButton->tapped.add(this, &PromotionWindow::OnClickPlayButton);
}

void PromotionWindow::OnClickPlayButton() {
  if (!outsideLinks().otherGames.empty()) openLink(outsideLinks().otherGames.front());
}
