/*
 * Has several quest givers write their texts into the journal in Russian, then checks that these
 * texts follow the language when it changes. The texts are read from the quests' tags by
 * writtenIntoJournal, and isCyrillic tells the language by the letters. The same check is made
 * after a restart, when the quests come from what was saved.
 */
#include <gmock/gmock.h>

#include "engine/localisation/localisation.h"
#include "game/core/game_clock.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/npcs/shops/share_quest_manager.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/quests/vendors/smith.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/location_test.h"

namespace {

using LanguagesTest = LocationTest;

constexpr const char* kRussian = "Русский";

// Each letter begins with one of these bytes.
bool isCyrillic(std::string_view text) {
  // One such byte is enough, so a text that mixes Russian with Latin names or numbers still counts
  // as Russian.
  return text.find_first_of("\xD0\xD1") != text.npos;
}

// The texts that code has written into the journal, by quest.
std::map<std::string, std::string> writtenIntoJournal() {
  std::map<std::string, std::string> texts;
  for (const auto* quest : playerJournal()->quests()) {
    for (const auto& [key, value] : quest->tags) {
      // Only tags whose key opens with a brace are gathered. Those of one quest are joined, and a
      // quest without any gets no entry, so the size of the map is the number of quests with such
      // texts.
      if (key.starts_with('{')) texts[quest->id] += value + "\n";
    }
  }
  return texts;
}

TEST_F(LanguagesTest, WhatAQuestTellsOfItsThingsAndPlacesIsInTheLanguageOfNow) {
  localisation().setLanguage(kRussian);
  beginWith();
  GameManager::Instance->SetLVL(60);
  for (auto* trader : findEvery<TraderQuestsGiverBaseController>()) {
    trader->GenerateQuest();
    // Nobody has an errand for him while another speaks.
    auto& talk = QuestRuntime::QuestSettings::current().alerts();
    // Time passes before the first look, so that an alert has a chance to open. Both conditions
    // are needed: the talk must have nothing left to say and its window must be gone.
    for (advance(1); !talk.isIdle() || talk.isVisible(); advance(1)) talk.next();
  }
  Smith::Instance->order(*Smith::Instance->catalogue()[0]);
  Smith::Instance->Start_OrderQuest();
  AlchimistQuestController::Instance->Alerts(TypeCharacter::Alchemist);
  findFirst<ShareQuestManager>()->AddQuest(TypeQuest::adventure, 1, 3660, 50, 5);
  HeroLootManager::noteBag(SceneName::LevelJungleEasy, DateTime::ofUnixSeconds(currentDate() + 600), "Bag");
  HeroLootManager::Instance->GenerateQuest();
  // As the arena gives it, where he is not now.
  playerJournal()
      ->add(QuestRuntime::findQuest("ArenaClearing"))
      ->setTag("location_LocalizeKey", "Destinations_Name/Home");
  localisation().changed();

  const auto inRussian = writtenIntoJournal();
  // The loop below would pass on an empty map, so the number is checked as well.
  EXPECT_EQ(inRussian.size(), 7u);
  for (const auto& [quest, texts] : inRussian) EXPECT_TRUE(isCyrillic(texts)) << quest;
  // The first round switches the running game to English and expects no Cyrillic. The second
  // restarts, loads the journal again and goes back to Russian, where each quest must have
  // Cyrillic once more.
  for (const bool isAfterRestart : {false, true}) {
    if (isAfterRestart) {
      restart();
      beginWith();
    }
    localisation().setLanguage(isAfterRestart ? kRussian : "English");
    const auto texts = writtenIntoJournal();
    EXPECT_EQ(texts.size(), inRussian.size());
    for (const auto& [quest, words] : texts) EXPECT_EQ(isCyrillic(words), isAfterRestart) << quest << ": " << words;
  }
}

}  // namespace
