/*
 * Follows the diary through the states of its chapters, its pages and the notes that he finds.
 * Most chapter tests hang three silent quests on chapter "02", give or finish them through the
 * journal, and then read the state from the controller or the words from the window. The quest
 * list has to be filled again after every restart, while the diary's own state comes from the
 * stored settings. The last test walks through all pages and sheets in two languages and looks for
 * missing or cut off words.
 */
#include <gtest/gtest.h>

#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/quests/diary/diary_chapter_page.h"
#include "game/quests/diary/diary_controller.h"
#include "game/quests/diary/diary_window.h"
#include "game/quests/diary/note_window.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/windows/journal_window.h"
#include "tests/location_test.h"

namespace {

using QuestRuntime::QuestState;

// A story of one chapter, "02", with three quests that say nothing.
class DiaryTest : public LocationTest {
 protected:
  // Writes the quests first, since they are loaded as assets when they are put on the list. The
  // list belongs to the controller of the running game, so it can be filled only after beginWith
  // and must be filled again after each restart.
  void arriveWithStory() {
    for (const std::string id : {"One", "Two", "Three"})
      content(
          "quests/" + id + ".json",
          R"({ "title": ")" + id + R"(", "nodes": [{ "id": "Wait", "conditions": [{ "Manual": {} }], "next": [] }] })");
    beginWith();
    for (const char* id : {"One", "Two", "Three"})
      QuestsController::Instance->mainQuestsList.push_back({.quest = asset(id), .chapterDiaryID = "02"});
  }

  static QuestRuntime::Quest* asset(const std::string& id) { return loadAsset<QuestRuntime::Quest>("quests/" + id); }

  // Gives the quest before it sets the state, because there is no player quest to change until
  // then. It may also be called for a quest that he has already been given, as with One in the
  // first test.
  static void finish(const std::string& id) {
    giveQuest(asset(id));
    playerQuest(id)->setState(QuestState::Successful);
  }

  static DiaryState state() { return DiaryController::Instance->GetState("02"); }
  static Object& journal() { return playerJournal()->window().object(); }

  // Shows the journal first and then switches it to the diary.
  static void openDiary() {
    playerJournal()->showWindow();
    journal().findBelow<DiaryInit>()->DiaryActive();
  }

  static const Label& labelOf(const Translation* words) { return *words->object().find<Label>(); }
};

TEST_F(DiaryTest, AChapterOpensWithItsFirstQuestOnceAndClosesWithAllOfThem) {
  arriveWithStory();
  giveQuest(asset("One"));
  EXPECT_EQ(state(), DiaryState::Active);
  // Nobody opens the diary here; it must come up by itself within four seconds.
  advance(4);
  const auto* page = journal().findBelow<DiaryChapterPage>();
  ASSERT_TRUE(page && page->isRunning());
  EXPECT_EQ(page->chapterName->term(), "Diary/ChapterName02");
  // The language changes while the page is open, so the goal must be written again without a new
  // visit to the page.
  localisation().setLanguage("Русский");
  frame();
  EXPECT_NE(page->chapterGoal->text().find(localisation().textOrTerm("Diary/ChapterGoal02")), std::string::npos);
  localisation().setLanguage("English");
  playerJournal()->hideWindow();

  finish("One");
  // Three is done before Two, so the chapter may not close with its last quest while another is
  // still open.
  finish("Three");
  EXPECT_EQ(state(), DiaryState::Active);
  // The page has had its turn, so further progress must not bring it up again, even after 12
  // seconds.
  advance(12);
  EXPECT_FALSE(page->isRunning());
  openDiary();
  // Two of three quests are done: 66.7 percent, rounded to 67.
  EXPECT_EQ(page->percentGoalComplited->text(), "67%");
  // The one point left is the title of quest Two, in capitals.
  EXPECT_EQ(page->questPointPanel->findBelow<Label>()->text(), "TWO");
  playerJournal()->hideWindow();

  finish("Two");
  openDiary();
  EXPECT_EQ(state(), DiaryState::Successful);
  restart();
  // The quests are listed anew, but nothing is finished again, so the state must have been stored.
  arriveWithStory();
  EXPECT_EQ(state(), DiaryState::Successful);
}

TEST_F(DiaryTest, WhatWasPutOffInHisFirstHourOpensLaterUnlessHeHasLookedForHimself) {
  for (const bool hasLooked : {false, true}) {
    // Clears the stored settings, so that the second round does not find the diary of the first.
    restart([] { storedSettings().clear(); });
    arriveWithStory();
    // With no time played, the page is put off: the four seconds that open it in the test above
    // pass here without it. The change of scene in between must not lose what was put off.
    PlayerPrefsExtend::SetInt("SecondsPlayed", 0);
    giveQuest(asset("One"));
    advance(1);
    go("Home");
    advance(4);
    EXPECT_FALSE(journal().activeInScene());
    if (hasLooked) openDiary();
    frame();
    // Closes the journal in both rounds, so that it can be open at the end only if it has opened
    // by itself.
    playerJournal()->hideWindow();
    // One hour played ends the delay. The page comes up now, unless he has opened the diary
    // himself in the meantime.
    PlayerPrefsExtend::SetInt("SecondsPlayed", 3600);
    advance(4);
    EXPECT_EQ(journal().activeInScene(), !hasLooked);
  }
}

TEST_F(DiaryTest, AChapterWithoutAFirstQuestKeepsItsNumberAndIsNotListed) {
  arriveWithStory();
  // Makes Three, the last on the list, the quest that brings the bonus.
  QuestsController::Instance->mainQuestsList.back().superBonus = true;
  DiaryController::Instance->diaryChapterList[0].firstQuest = "None";
  // Even as an active chapter, the one without a first quest must not be listed.
  DiaryController::Instance->SetState("01", DiaryState::Active);
  finish("One");
  openDiary();
  const auto* page = journal().findBelow<DiaryChapterPage>();
  // The numbers come from the chapters themselves and not from the places in the list, so the
  // second stays "Chapter 2" with no first above it.
  EXPECT_EQ(labelOf(page->chapterNumber).text(), "Chapter 2");
  EXPECT_FALSE(findObject("Chapter 01", Inactive::Include));
  EXPECT_EQ(page->bonusImage->sprite(), page->bonusSprites[0]);
  finish("Two");
  finish("Three");
  // Closes and opens the diary again before the picture is compared, since the page is filled on
  // opening.
  playerJournal()->hideWindow();
  openDiary();
  EXPECT_EQ(page->bonusImage->sprite(), page->bonusSprites[1]);
}

TEST_F(DiaryTest, TheListOpensAtTheChosenChapterHoweverManyAreDone) {
  beginWith();
  // Gives every chapter one finished quest under the chapter's own id, which makes the list as
  // long as it can get.
  for (const DiaryChapter& chapter : DiaryController::Instance->diaryChapterList) {
    content("quests/" + chapter.id + ".json",
            R"({ "title": "One", "nodes": [{ "id": "Wait", "conditions": [{ "Manual": {} }], "next": [] }] })");
    QuestsController::Instance->mainQuestsList.push_back({.quest = asset(chapter.id), .chapterDiaryID = chapter.id});
    finish(chapter.id);
  }
  openDiary();
  advance(0.5);
  const auto entries = journal().findAllBelow<DiaryToggle>();
  const auto chosen = std::ranges::find_if(entries, [](const auto* entry) { return entry->toggle->isOn(); });
  ASSERT_NE(chosen, entries.end());
  // With ten entries or fewer the list might fit without scrolling, and the check below would
  // prove little.
  EXPECT_GT(entries.size(), 10u);
  const Area place = needRectangle((*chosen)->object()).worldArea();
  const Area list = needRectangle(DiaryWindow::Instance->toggleScroll->object()).worldArea();
  // Compares the centre of the chosen entry, so one that is cut at the edge of the list still
  // passes if its middle can be seen.
  EXPECT_TRUE(list.contains(place.centre())) << (*chosen)->id;
}

TEST_F(DiaryTest, ADiaryThatCannotBeReadIsWrittenAnewFromTheJournal) {
  arriveWithStory();
  finish("One");
  // Replaces the saved diary with an object that holds nothing, before the game starts again.
  restart([] { storedSettings().setText("DiarySave", "{}"); });
  arriveWithStory();
  // One was finished, but the empty save knows nothing of it. The chapter waits until another
  // quest is given and the diary is opened.
  EXPECT_EQ(state(), DiaryState::WaitingToStart);
  giveQuest(asset("Three"));
  openDiary();
  EXPECT_EQ(state(), DiaryState::Active);
}

TEST_F(DiaryTest, AFoundNoteOpensAtItsSheetsAndTheOthersStayLocked) {
  beginWith();
  Status::Instance->OnNote(3);
  advance(1);
  const auto* window = journal().findBelow<NoteWindow>();
  ASSERT_TRUE(window);
  // The note has six sheets and begins at Sheet 5, so its sheets are not counted from 1.
  ASSERT_EQ(window->noteScroll->count(), 6);
  EXPECT_EQ(labelOf(window->noteScroll->page(0)->find<NotePage>()->chapterNumber).text(), "Sheet 5");
  const auto entries = window->object().findAllBelow<NoteToggle>();
  ASSERT_EQ(entries.size(), 33u);
  // Note 3 counts from 0 and its title from 1, hence Title_4. The found note stands before the
  // locked ones.
  EXPECT_EQ(entries.front()->chapterName->term(), "Journal/Title_4");
  // Of the 33 entries, the found note alone can be chosen.
  EXPECT_EQ(std::ranges::count_if(entries, [](const auto* entry) { return entry->toggle->interactive(); }), 1);
}

TEST_F(DiaryTest, ANoteFromWhichHeHasRunOnWaitsInTheJournal) {
  beginWith();
  Status::Instance->OnNote(3);
  // Moves him away before any time passes, so the note is picked up but its window has no chance
  // to open near it.
  heroObject()->setPosition({9, 0, 0});
  advance(1);
  EXPECT_FALSE(MenuExit::isAnyOpen());
  playerJournal()->showWindow();
  journal().findBelow<NoteInit>()->NoteActive();
  const auto entries = journal().findBelow<NoteWindow>()->object().findAllBelow<NoteToggle>();
  // The note must count as found although its window never opened.
  EXPECT_EQ(std::ranges::count_if(entries, [](const auto* entry) { return entry->toggle->interactive(); }), 1);
}

TEST_F(DiaryTest, EverySheetAndEveryChapterHasWordsThatFitInBothLanguages) {
  beginWith();
  // The empty fallback tells a missing translation from a real one. Whether a label is cut off
  // depends on its layout, so a frame must pass after the words change and before this is called.
  const auto expectLegible = [](const Translation* words) {
    EXPECT_NE(localisation().textOr(words->term(), ""), "") << words->term();
    EXPECT_FALSE(labelOf(words).isCutOff()) << words->term();
  };
  for (const char* language : {"English", "Русский"}) {
    localisation().setLanguage(language);
    openDiary();
    for (DiaryToggle* entry : journal().findAllBelow<DiaryToggle>(Inactive::Include)) {
      // Hidden entries are shown for the measurement, so chapters that he has not reached are
      // checked as well.
      entry->object().setActive(true);
      frame();
      EXPECT_FALSE(entry->chapterGoal->isCutOff()) << entry->chapterGoal->text();
    }
    auto* page = journal().findBelow<DiaryChapterPage>(Inactive::Include);
    page->object().setActive(true);
    for (const DiaryChapter& chapter : DiaryController::Instance->diaryChapterList) {
      page->PageInfo(chapter, 1);
      frame();
      for (const Translation* words : {page->chapterName, page->description}) expectLegible(words);
    }

    journal().findBelow<NoteInit>()->NoteActive();
    auto* window = journal().findBelow<NoteWindow>();
    for (int note = 0; note < std::ssize(window->notes); ++note) {
      // Builds the sheets of each note in turn, without his having found it.
      window->CreateNotes(note);
      frame();
      for (const NotePage* sheet : window->object().findAllBelow<NotePage>(Inactive::Include)) {
        for (const Translation* words : {sheet->chapterName, sheet->description, sheet->locationName})
          expectLegible(words);
      }
    }
  }
}

}  // namespace
