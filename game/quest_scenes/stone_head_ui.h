#pragma once

#include <string>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/hand_in_window.h"

class Image;
class Translation;

namespace Framework::Inventory {

// The window in which the survivor lays out what a place wants of him for a quest: the stone head, a shrine, a crate.
// The quest counts what he hands over; what it doesn't want stays his.
class StoneHeadUI : public Corvane::Inventory::HandInWindow {
 public:
  static inline PerRun<Ref<StoneHeadUI>> Instance;

  StoneHeadUI() : HandInWindow({.drag = 12, .tap = 50, .useButton = 10}) {}

  // What is still needed, before it opens. A picture and a title that are given take the place of its own.
  void SetCorrectID(const ItemCollectionBase::Rows& reqItems, const std::string& questName, bool hideFon,
                    const std::string& replaceFon, const std::string& replaceTitle);
  // Hands over as much of each thing as the quest still needs.
  void CheckItems();
  void OnCraftButtonClicked() override { CheckItems(); }

  void UseChosen(Item& item) override;
  bool LetsUse(const Item&) const override { return false; }

  void onCreate() override;
  void onStart() override;

  std::string QuestName;

  Ref<Image> FonImage;
  Ref<Translation> Title;

  FIELDS(FonImage, Title)

 protected:
  void OnWindowShown() override { repaint(); }

 private:
  void repaint();

  std::string ownPicture_;
  std::string ownTitle_;
};

}  // namespace Framework::Inventory
