/*
 * Shows one group of perks at a time and lets the chosen perk be raised or taken back. A tap on a
 * tab reaches OnPerkButton, which rebuilds the row of perks; a tap on a perk changes chosen_. Both
 * end in repaint, which draws the tabs, buttons and details afresh from Perks and the game
 * manager. Taking a rank back first opens a popup, whose ResetSkillPoints then calls the window's
 * ResetRank.
 */
#include "game/crafting/perks/perks_window.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/perks/perks_init.h"
#include "game/inventory/inventory_manager.h"

REGISTER(PerkButton)
REGISTER(SkillButton)
REGISTER(SkillStar)
REGISTER(SkillDetails)
REGISTER(PerksWindow)
REGISTER(ResetSkillPoints)

using Framework::General::UI::windowOf;

namespace {

constexpr float kLockedAlpha = 0.25f;
constexpr const char *kBoughtRank = "rank_bought", *kOpenRank = "rank_open", *kLockedRank = "rank_locked";

bool isOpen(const RankData& rank) {
  return GameManager::Instance->LVL() >= rank.level;
}

const char* starOf(const PerkData& perk, size_t rank) {
  // The cast keeps the comparison signed, so with rank -1 no star counts as bought. With rank 1,
  // stars 0 and 1 are bought, and later ones are open or locked by level. A bought rank stays
  // bought whatever the level.
  if (static_cast<int>(rank) <= perk.rank) return kBoughtRank;
  return isOpen(perk.rankData[rank]) ? kOpenRank : kLockedRank;
}

const char* improveTerm(const PerkData& perk) {
  const auto refusal = Perks::whyNotImprove(perk);
  if (!refusal) return "DefaultPattern/Improve";
  if (*refusal == Perks::Refusal::MaxRank) return "Perks/MaxRank";
  return *refusal == Perks::Refusal::NotEnoughLVL ? "Perks/NotEnoughLVL" : "Perks/NotEnoughPoints";
}

}  // namespace

// Needs skillInfo to be set and the perk to have at least one rank. The level of the first rank
// decides whether the whole perk is open.
bool SkillButton::SetVisibleAcces() {
  const PerkData& perk = *skillInfo;
  const bool open = isOpen(perk.rankData.front());
  object().find<Button>()->setInteractive(open);
  buttonBG->setColour(perk.type == Perks::PerkColor::Yellow  ? yellowPicture
                      : perk.type == Perks::PerkColor::Green ? grennPicture
                                                             : bluePicture);
  skillIcon->setSprite(perk.icon);
  skillName->setText(perk.nameLocalize());
  for (Widget* part : std::initializer_list<Widget*>{buttonBG, skillIcon, skillName})
    part->setAlpha(open ? 1 : kLockedAlpha);
  setShown(levelNumber->object().parent(), !open);
  levelNumber->setText(toText(perk.rankData.front().level));
  for (size_t rank = 0; rank < star.size(); ++rank) {
    // A locked perk shows no stars, and an open one shows as many as it has ranks, up to the
    // number of star images.
    setShown(star[rank], open && rank < perk.rankData.size());
    if (rank < perk.rankData.size()) star[rank]->setSprite(starOf(perk, rank));
  }
  return open;
}

void SkillDetails::ShowDetails(const PerkData& skill) {
  icon->setSprite(skill.icon);
  skillName->setText(skill.nameLocalize());
  for (size_t rank = 0; rank < stars.size(); ++rank) {
    SkillStar& row = *stars[rank];
    // Besides ranks past the end, one with a negative stat_value gets no row.
    const bool exists = rank < skill.rankData.size() && skill.rankData[rank].stat_value >= 0;
    setShown(&row, exists);
    if (!exists) continue;
    const RankData& data = skill.rankData[rank];
    row.description->setText(skill.descriptionLocalize(data));
    row.star->setSprite(starOf(skill, rank));
    setShown(row.LockImage, !isOpen(data));
    showText(row.LockLevelRestriction, toText(data.level));
    // Only the highest bought rank glows, as its value replaces the lower ones; at rank -1 none
    // does.
    setShown(row.glow, static_cast<int>(rank) == skill.rank);
  }
  improveButton->setInteractive(!Perks::whyNotImprove(skill));
  improveButton->object().findBelow<Translation>()->setTerm(improveTerm(skill));
  resetButton->setInteractive(Perks::CanReset(skill));
}

void PerksWindow::onCreate() {
  Instance = this;
  // Each showing starts on the first group, which also fills the row for the first time.
  windowOf(*this)->OnShow.add(this, [this] { OnPerkButton(Perks::PerkGroup::Perk_1); });
  // Hiding destroys the window's object, so nothing chosen here outlasts a closing.
  windowOf(*this)->OnHide.add(this, [this] { destroy(&object()); });
  // A new scene closes windows without a word.
  scenes().sceneLoaded.add(this, [this](Scene&) { destroy(&object()); });
  skillDetails->improveButton->tapped.add(this, &PerksWindow::ImproveRank);
  skillDetails->resetButton->tapped.add(this, &PerksWindow::OnResetButton);
  for (PerkButton* tab : perksContainer->findAllBelow<PerkButton>()) {
    // The group is copied into the handler when the window is made, so each tab keeps its own.
    tab->object().find<Button>()->tapped.add(this, [this, group = tab->perkID] { OnPerkButton(group); });
  }
}

void PerksWindow::OnPerkButton(Perks::PerkGroup group) {
  perkID = group;
  // The old choice belongs to the group being left, and so does an open reset popup; both must go
  // before the new row is built.
  chosen_ = nullptr;
  setShown(resetPopup, false);
  clearChildren(*skillsContainer);
  for (PerkData* perk : Perks::Instance->perksOf(group)) {
    SkillButton& button = instantiate(*skillButton_Prafab, skillsContainer);
    button.object().setName(perk->nameKey);
    button.skillInfo = perk;
    // The handler keeps a pointer into the vector of Perks, not a copy, so it sees rank changes
    // but relies on that vector staying in place.
    button.object().find<Button>()->tapped.add(this, [this, perk] {
      chosen_ = perk;
      repaint();
    });
    // Perks come sorted by the level at which they open, so this picks the earliest one. If that
    // one is locked, all of them are, chosen_ stays null and repaint hides the details.
    if (!chosen_ && isOpen(perk->rankData.front())) chosen_ = perk;
  }
  repaint();
}

void PerksWindow::repaint() {
  showText(gold, toText(static_cast<int>(GameManager::Instance->gold())));
  showText(skillPoints, toText(GameManager::Instance->skill_points()));
  for (PerkButton* tab : perksContainer->findAllBelow<PerkButton>()) {
    setShown(tab->selectedImage, tab->perkID == perkID);
    // Asks about every perk of the tab's group, so tabs that are not selected show their badge
    // too.
    setShown(tab->badge, std::ranges::any_of(Perks::Instance->perksOf(tab->perkID),
                                             [](const PerkData* perk) { return !Perks::whyNotImprove(*perk); }));
  }
  for (SkillButton* button : skillsContainer->findAllBelow<SkillButton>()) {
    button->SetVisibleAcces();
    setShown(button->selectedImage, button->skillInfo == chosen_);
  }
  setShown(skillDetails, chosen_);
  if (chosen_) skillDetails->ShowDetails(*chosen_);
}

void PerksWindow::ImproveRank() {
  // The sound plays only when a rank was really bought; the repaint follows either way.
  if (chosen_ && Perks::Instance->ImproveRank(*chosen_)) Corvane::Inventory::playSound("sounds/learn");
  repaint();
}

void PerksWindow::OnResetButton() {
  setShown(resetPopup, true);
}

void PerksWindow::ResetRank() {
  if (chosen_) Perks::Instance->ResetRank(*chosen_);
  repaint();
}

void ResetSkillPoints::OnReset() {
  // The rank is taken back without a further question, and the popup closes even if the reset was
  // refused.
  PerksWindow::Instance->ResetRank();
  OnClose();
}
