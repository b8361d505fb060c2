/*
 * Tunes a radio at home and checks what is heard at which angle, how the raiders' call changes
 * with their standing, and how a share laid before them is judged. The fixture builds the radio
 * and opens its window before a test begins. The stored status links the parts: answering a call,
 * the closing of the camp and the size of a share all move it.
 */
#include "engine/widgets/label.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/events/radio/radio_bands.h"
#include "game/events/radio/radio_ui.h"
#include "game/events/radio/raider_dialog.h"
#include "game/events/radio/raider_status.h"
#include "game/events/radio/raider_ui.h"
#include "game/global_map/classic/passing_place.h"
#include "quest_runtime/library.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

using Corvane::Inventory::RadioUI;
using Corvane::Inventory::RadioWave;
using RadioRaiders::Standing;

class RadioSetTest : public ThreatenedHomeTest {
 protected:
  RadioSetTest() {
    plan("Radio", {5, 5});
    raise();
    findFirst<Corvane::Inventory::RadioTrigger>()->ShowWindow();
    frame();
  }

  static RadioUI& radio() { return *RadioUI::Instance; }
  // Turning the dial is more than a look: a station tuned to counts as heard, which later checks
  // rely on.
  static std::string heardAt(float degrees) {
    radio().turnTo(degrees);
    return radio().container->findBelow<Corvane::Inventory::RadioMessageUI>()->title->text();
  }
};

TEST_F(RadioSetTest, OnlyWhatIsOnTheAirIsHeardAndThenNoLongerNews) {
  Classic::kPlaceAskedFor.set(3);
  // Both ends of a band belong to it: 40 and 55 give the trader, 39.9 and 55.1 nothing but noise.
  const std::pair<float, const char*> heard[] = {{39.9f, "Static"}, {40, "Wandering trader"},  {55, "Wandering trader"},
                                                 {55.1f, "Static"}, {125, "Static"},           {90, "Adventurer"},
                                                 {170, "Static"},   {250, "Bunker, automatic"}};
  for (const auto& [degrees, title] : heard) EXPECT_EQ(heardAt(degrees), title) << degrees;

  const Object& marker = *findFirst<Corvane::Inventory::RadioTrigger>()->marker;
  advance(0.6);
  EXPECT_TRUE(marker.active());
  // One station was still unheard, which kept the marker lit. The marker follows a little later,
  // hence the wait after tuning.
  heardAt(290);
  advance(0.6);
  EXPECT_FALSE(marker.active());
}

TEST_F(RadioSetTest, RaidersWhoWereAnsweredCallAgainADayAfterTheirCampHasGone) {
  // A name that looks like markup with a placeholder must be shown letter for letter.
  Stored::kPlayerName.set("<b>{0}");
  heardAt(290);
  radio().Accept();
  Corvane::Inventory::RaiderDialog::Instance->Ok();
  EXPECT_EQ(Classic::kPlaceAskedFor.get(), 4);
  EXPECT_EQ(radio().container->children().at(1)->find<Corvane::Inventory::RadioMessageUI>()->title->text(), "<b>{0}");
  // Turning away and back makes the radio judge the raiders' band afresh.
  heardAt(0);
  EXPECT_EQ(heardAt(290), "Static");

  RadioRaiders::kCampClosedAt.set(currentDate());
  // Exactly a day is not enough; the call returns after one more second and a little play.
  later(kSecondsInDay);
  RadioBands::update();
  EXPECT_EQ(RadioRaiders::kStatus.get(), Standing::CallAnswered);
  later(1);
  advance(5.1);
  EXPECT_TRUE(RadioBands::isUnheard(RadioWave::Raider));
  EXPECT_EQ(heardAt(285), "Raiders");
}

TEST_F(RadioSetTest, AShareEarnsReputationAndATrifleTheirVisit) {
  auto& window = *Corvane::Inventory::RaiderUI::Instance;
  // A broken radio is worth 0.8.
  const std::tuple<uint32_t, int, Standing> shares[] = {
      {4, 0, Standing::Cheated}, {6, 1, Standing::Shared}, {26, 5, Standing::Shared}};
  // The worths are 3.2, 4.8 and 20.8, so the line between a trifle and a share lies between the
  // first two. Status and reputation are reset so that no round leans on the one before.
  for (const auto& [radios, reputation, standing] : shares) {
    RadioRaiders::kStatus.set(Standing::RaidAgreed);
    GameManager::Instance->SetReputation(0);
    window.SetItem(0, &stackOf(Trash_BrokenRadio, radios));
    window.OnCraftButtonClicked();
    frame();
    EXPECT_EQ(GameManager::Instance->Reputation(), reputation);
    EXPECT_EQ(RadioRaiders::kStatus.get(), standing);
    EXPECT_EQ(inBag(Trash_BrokenRadio), 0u);
  }
  RadioRaiders::kStatus.set(Standing::RaidAgreed);
  // Refusing outright counts the same as offering too little.
  window.OnNoShareButtonClicked();
  EXPECT_EQ(RadioRaiders::kStatus.get(), Standing::Cheated);
}

TEST_F(RadioSetTest, WhatWasLaidOutAsAShareComesBackWhenTheWindowCloses) {
  auto& share = *Corvane::Inventory::RaiderUI::Instance;
  auto& window = *Framework::General::UI::windowOf(share);
  window.Show();
  advance(1);
  // This stack was never in the bag, so the three found there later can have come from the window
  // alone.
  share.SetItem(0, &stackOf(Trash_BrokenRadio, 3));
  window.Hide();
  frame();
  EXPECT_TRUE(share.isEmpty());
  EXPECT_EQ(inBag(Trash_BrokenRadio), 3u);
}

TEST_F(RadioSetTest, TheImprovedRadioEndsItsQuestAndShowsTheNeighbours) {
  giveQuest(QuestRuntime::findQuest("Side_BetterRadio"));
  EXPECT_TRUE(isQuestActive("Side_BetterRadio"));
  EXPECT_FALSE(Stored::kRadioIsImproved.get());
  plan("Radio Station", {7, 5});
  raise();
  // The fixture puts the station up without the player's own building, so the quest is told by
  // hand.
  tellQuests(nullptr, "PlaceBuildingItem");
  EXPECT_TRUE(isQuestSuccessful("Side_BetterRadio"));
  EXPECT_TRUE(Stored::kRadioIsImproved.get());
}

}  // namespace
