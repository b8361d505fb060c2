#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/crafting/perks/perks.h"

class Translation;

// The tab of one group of perks.
class PerkButton : public Component {
 public:
  Perks::PerkGroup perkID = Perks::PerkGroup::Perk_1;
  Ref<Object> selectedImage;
  Ref<Object> badge;  // a point can be spent there

  FIELDS(perkID, selectedImage, badge)
};

// One perk in the row of its group, with a star for each rank.
class SkillButton : public Component {
 public:
  PerkData* skillInfo = nullptr;
  Ref<Image> buttonBG;
  Ref<Object> selectedImage;
  Ref<Label> skillName;
  Ref<Image> skillIcon;
  Ref<Label> levelNumber;  // at which it opens
  std::vector<Ref<Image>> star{5};
  Colour bluePicture, grennPicture, yellowPicture;

  bool SetVisibleAcces();  // answers whether it is open

  FIELDS(buttonBG, selectedImage, skillName, skillIcon, levelNumber, star, bluePicture, grennPicture, yellowPicture)
};

// One rank of the chosen perk.
class SkillStar : public Component {
 public:
  Ref<Label> description;
  Ref<Object> LockImage;
  Ref<Label> LockLevelRestriction;
  Ref<Image> star;
  Ref<Object> glow;  // it is the one that holds

  FIELDS(description, LockImage, LockLevelRestriction, star, glow)
};

// All about the chosen perk.
class SkillDetails : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> skillName;
  std::vector<Ref<SkillStar>> stars{5};
  Ref<Button> improveButton;
  Ref<Button> resetButton;

  void ShowDetails(const PerkData& skill);

  FIELDS(icon, skillName, stars, improveButton, resetButton)
};

// The window in which skill points are spent. It is made when it is opened, and goes when it is closed.
class PerksWindow : public Component {
 public:
  static inline PerRun<Ref<PerksWindow>> Instance;

  Ref<Label> gold;
  Ref<Label> skillPoints;
  Ref<Object> perksContainer;   // the tabs
  Ref<Object> skillsContainer;  // the perks of the open one
  Ref<SkillDetails> skillDetails;
  Ref<SkillButton> skillButton_Prafab;
  Ref<Object> resetPopup;
  Perks::PerkGroup perkID = Perks::PerkGroup::Perk_1;

  void OnPerkButton(Perks::PerkGroup group);
  void ImproveRank();
  void OnResetButton();
  void ResetRank();

  void onCreate() override;

  FIELDS(gold, skillPoints, perksContainer, skillsContainer, skillDetails, skillButton_Prafab, resetPopup)

 private:
  void repaint();

  PerkData* chosen_ = nullptr;
};

// Asks whether a rank shall really be taken back.
class ResetSkillPoints : public Component {
 public:
  void OnReset();
  void OnClose() { object().setActive(false); }

  OPERATIONS(OnReset, OnClose)
};
