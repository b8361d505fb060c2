/*
 * Drives password terminals in a running world, and tests their puzzle and stored state directly
 * as well. The lock-out and door tests walk one path: a world is begun from a piece of JSON, use()
 * opens the window, LogIn leads to the words and pick() presses one, after which screen text,
 * heard messages or state are compared. restart() stands for quitting, and the next visit sees
 * what was stored before it. Seconds add up within a test, so a changed wait shifts the countdowns
 * checked later.
 */
#include <set>

#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/core/saving/settings_extension.h"
#include "game/environment/terminal/door_pc_lock.h"
#include "game/environment/terminal/pc_lock_controller.h"
#include "game/world/interaction/door_object.h"
#include "tests/game/world/world_test.h"

namespace {

class Terminals : public WorldTest {
 protected:
  static std::string terminalWith(const std::string& components) {
    return R"({ "template": "World/Terminal_Password", "name": "Terminal", "position": [3, 0, 3], )" + components + "}";
  }

  PCLockController& use() {
    apply(the<DoorPCLock>("Terminal"));
    frame();
    // Needs a terminal that opens its window within one frame, since the result is dereferenced.
    return *findFirst<PCLockController>();
  }

  // As far as they are typed.
  static Texts grid() {
    Texts cells;
    for (const TerminalCell* cell : findEvery<TerminalCell>()) cells.push_back(cell->text->text());
    return cells;
  }

  void pick(bool theRightOne) {
    // Waiting before the press and not after it leaves the countdown fresh when lockOut() returns,
    // so that 00:30 can still be read.
    advance(1.5);
    EXPECT_TRUE(press(theRightOne ? "RightWord" : "WrongWord"));
  }

  void lockOut() {
    use();
    press("LogIn");
    for (int attempt = 0; attempt < 3; ++attempt) pick(false);
  }

  static bool says(std::string_view words) { return contains(screen(), words); }

  const std::string plain = terminalWith(R"("DoorPCLock": { "TerminalName": "T" })");
};

TEST_F(Terminals, EightDifferentWordsStandBetweenTheFirstCellAndTheLast) {
  // Eight words and the two outer cells need ten cells, so nine give no puzzle.
  EXPECT_FALSE(PasswordPuzzle::draw(9, 0));
  for (int round = 0; round < 200; ++round) {
    const auto puzzle = *PasswordPuzzle::draw(round % 2 ? 10 : 40, round % 8);
    std::set<std::string> words;
    for (const std::string& cell : puzzle.cells) {
      // Filler consists of these five characters alone; one other character makes the cell a word.
      // The set drops repeats, so a word drawn twice would leave fewer than eight.
      if (cell.find_first_not_of("@#$%A") != std::string::npos) words.insert(cell);
    }
    ASSERT_EQ(words.size(), 8u);
    ASSERT_TRUE(words.contains(puzzle.cells[puzzle.rightCell]));
    ASSERT_FALSE(words.contains(puzzle.cells.front()) || words.contains(puzzle.cells.back()));
  }
}

TEST_F(Terminals, WhatIsStoredIsTakenUpWhereItIsSoundAndKeptAsideElsewhere) {
  struct Case {
    const char* record;
    std::array<int, 3> timeAttemptsPage;
    bool isKeptAside = false;
  };
  // A record reads time, moment of saving, attempts, page, and the clock stands at 1000. A full
  // time of 30 is not running, so it stays 30 whenever it was saved, while 20 saved at 995 becomes
  // 20 - 5 = 15. Of 5 saved at 969 nothing is left after 31 seconds, and the state starts afresh.
  for (const Case& stored : {Case{"", {30, 3, 0}},
                             {"30:995:2:1", {30, 2, 1}},
                             {"20:995:1:1", {15, 1, 1}},
                             {"20:5000:1:1", {20, 1, 1}},  // the clock was set back
                             {"5:969:2:1", {30, 3, 0}},
                             {"30:100:2:2", {30, 2, 2}},
                             {"1:2:3", {30, 3, 0}, true},
                             {"a:b:c:d", {30, 3, 0}, true},
                             {"30:995:2:7", {30, 3, 0}, true},
                             {"30:995:0:1", {30, 3, 0}, true},
                             {"9000:995:1:1", {30, 3, 0}, true}}) {
    // Without this a record kept aside by one case would be found again in the next.
    storedSettings().clear();
    PlayerPrefsExtend::SetString("T", stored.record);
    const auto state = TerminalState::load("T", {30, 3}, 1000);
    EXPECT_EQ((std::array{state.time, state.attemptCount, state.currentWindow}), stored.timeAttemptsPage)
        << stored.record;
    EXPECT_EQ(std::ranges::any_of(storedSettings().keysOf<std::string>(), StoredSettings::isKeptAside),
              stored.isKeptAside)
        << stored.record;
  }
}

TEST_F(Terminals, ThreeWrongWordsLockHimOutAndNoPickCountsUntilThereAreNewOnes) {
  beginWith(plain);
  lockOut();
  const Texts before = grid();
  EXPECT_TRUE(says("00:30"));
  pick(true);
  // With the 1.5 seconds in pick() this makes 30.5, so the time is used up, but new words and
  // attempts come only a little later.
  advance(29);
  EXPECT_TRUE(says("00:00"));
  advance(2.5);
  EXPECT_TRUE(says("ATTEMPTS LEFT: 3"));
  EXPECT_NE(grid(), before);
}

TEST_F(Terminals, NeitherClosingNorQuittingEndsALockOut) {
  beginWith(plain);
  lockOut();
  advance(9.5);
  QuestRuntime::send(nullptr, "CloseTerminal");
  EXPECT_EQ(time().scale(), 1);
  advance(5);
  // Of 30 seconds 9.5 went by with the window open and 5 with it closed. Had the countdown stood
  // still meanwhile, over 20 would be left, outside the tolerance.
  EXPECT_NEAR(use().state().time, 14, 1);

  restart();
  beginWith(plain);
  const PCLockController& window = use();
  // Opened without LogIn, the window is still on the password page, and even the right word is
  // refused.
  pick(true);
  EXPECT_TRUE(says("NEXT ATTEMPT"));
  EXPECT_EQ(window.state().currentWindow, TerminalState::kPassword);
}

TEST_F(Terminals, ThePasswordCountsAtOnceAndTheDoorStaysOpenUntilAResetIsAskedFor) {
  const std::string door = R"({ "template": "World/Door_Terminal", "position": [3, 0, 3] })";
  const auto visit = [&] {
    restart();
    beginWith(door);
    advance(0.5);
    return the<DoorObject>("Gate").IsOpen();
  };
  EXPECT_FALSE(visit());
  const std::string name = the<DoorPCLock>("Terminal").TerminalName;
  const Texts& heard = overhear({"Terminal_Correct"});
  use();
  press("LogIn");
  pick(true);
  EXPECT_EQ(heard, (Texts{"Terminal_Correct", "Terminal_Correct:" + name}));

  EXPECT_FALSE(visit());
  use();
  EXPECT_TRUE(says("1. DOOR - open it\n"));
  press("ToggleDoorPrefab(Clone)");
  EXPECT_TRUE(says("1. DOOR - opening"));
  advance(1.5);
  EXPECT_FALSE(MenuExit::isAnyOpen());
  EXPECT_TRUE(the<DoorObject>("Gate").IsOpen());

  EXPECT_TRUE(visit());
  use();
  // The line break matters, as "open" is also how "open it" and "opening" begin.
  EXPECT_TRUE(says("1. DOOR - open\n"));
  SettingsExtension::SetBool(name + "Clear", true);
  EXPECT_FALSE(visit());
  EXPECT_EQ(use().state().currentWindow, TerminalState::kIntro);
}

TEST_F(Terminals, ActionsTellTheQuestsAndSomeDoSoAtEveryVisit) {
  struct Case {
    std::string action;
    Texts messages;
    bool switchesOff;
    bool isRepeated;
  };
  const Texts hacked{"ComputerHacked", "ComputerHacked:Lab"};
  for (const Case& line :
       {Case{R"("HackComputerAction": { "SaveName": "Lab" })", hacked, true, true},
        {R"("HackComputerActionInteractable": { "SaveName": "Lab" })", hacked, false, true},
        {R"("ExctinguishFireReactorAction": {})", {"ReactorExtinguished"}, true, true},
        {R"("SendMessageAction": { "Message": "Siren:Off", "StopInteraction": true })", {"Siren:Off"}, true, false}}) {
    SCOPED_TRACE(line.action);
    restart([] { storedSettings().clear(); });
    content("templates/Hackable.json", terminalWith(R"("DoorPCLock": { "SkipStart": true }, )" + line.action));
    beginWith();
    Texts& heard = overhear({"ComputerHacked", "ReactorExtinguished", "Siren"});
    Object& terminal = instantiate(*loadTemplate("Hackable"));
    terminal.setName("Terminal");
    use();
    // The second tap must not send the messages again.
    for (int tap = 0; tap < 2; ++tap) press("ToggleDoorPrefab(Clone)");
    advance(3.2);
    EXPECT_EQ(std::exchange(heard, {}), line.messages);
    EXPECT_EQ(terminal.find<DoorPCLock>()->canInteract, !line.switchesOff);

    // A second copy that nobody opens: repeated actions send by themselves what was done before,
    // the siren message does not.
    instantiate(*loadTemplate("Hackable"));
    advance(2.2);
    EXPECT_EQ(heard, line.isRepeated ? line.messages : Texts{});
  }
}

TEST_F(Terminals, ARepairedOneComesOnAtOnceAndWorksAtTheNextVisit) {
  const std::string broken = R"({ "template": "World/Terminal_Broken", "name": "Wreck", "position": [3, 0, 3] })";
  beginWith(broken);
  the("Wreck").Repaired();
  // Pressed without use(), so the repair itself must have brought the window up.
  EXPECT_TRUE(press("LogIn"));
  restart();
  beginWith(broken);
  EXPECT_TRUE(the<DoorPCLock>("Terminal").isRunning());
  EXPECT_FALSE(the("Wreck").canInteract);
}

}  // namespace
