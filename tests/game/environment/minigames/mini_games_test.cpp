/*
 * Plays the lock, safe and torn note games with simulated mouse moves, taps and frames, and checks
 * when a win or a loss counts. Windows opened through open() report their outcomes to one list, so
 * an empty list means that nothing was won or lost. Other tests start from a lock in the world or
 * a note in the bag, and look at what has changed there. Several of them restart the game to see
 * what was saved.
 */
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget_group.h"
#include "game/core/windows/input_manager.h"
#include "game/environment/minigames/dial_rotation.h"
#include "game/environment/minigames/drag_and_drop_puzzle.h"
#include "game/environment/minigames/locker.h"
#include "game/environment/minigames/mini_game_lock.h"
#include "game/environment/minigames/mini_game_timer_controller.h"
#include "game/environment/minigames/puzzles_gameplay.h"
#include "game/environment/minigames/safe.h"
#include "game/environment/minigames/stage_controller.h"
#include "game/inventory/windows/box_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "tests/game/world/world_test.h"

namespace {

using Minigames::MiniGameWindow;
using Minigames::LockPicking::Locker;
using Minigames::LockPicking::StageController;
using Minigames::SafeLockpicking::Safe;

class MiniGames : public WorldTest {
 protected:
  template <class Window>
  Window& open(std::string_view path) {
    auto& window = *GameTest::place<Window>(path);
    // Listens before the game starts, so that no outcome is missed. The list gathers the results
    // of all windows that a test opens this way, until the test clears it.
    window.OnMiniGameCompleted.add([this](bool isWon) { results.push_back(isWon); });
    window.StartMiniGame({});
    frame();
    return window;
  }

  static Vector2 pointOf(const Component& widget) {
    return {widget.object().position().x, widget.object().position().y};
  }

  // The mouse arrives one frame before it is pressed, so the press falls on what lies under the
  // new point.
  void holdAt(Vector2 point) {
    input().moveMouse(point);
    frame();
    input().pressMouse(MouseButton::Left);
    frame();
  }

  void moveTo(Vector2 point) {
    input().moveMouse(point);
    frame();
  }

  void letGo() {
    input().releaseMouse(MouseButton::Left);
    frame();
  }

  // Takes hold of the dial, and goes round until it has clicked so often.
  void turn(const DialRotation& dial, int steps) {
    // A point on a circle of radius 150 around the middle of the dial.
    const auto onRim = [&](float degrees) {
      return pointOf(dial) + Vector2{std::cos(toRadians(degrees)), std::sin(toRadians(degrees))} * 150;
    };
    holdAt(onRim(0));
    // A click takes six degrees, and 6.01 goes just past each one, so that rounding cannot lose a
    // click. Angles count from where the dial was taken hold of: three steps back end at -18.03
    // degrees.
    for (int step = 1; step <= std::abs(steps); ++step) moveTo(onRim(std::copysign(6.01f * step, steps)));
  }

  // Eight taps drive the pin, and then frames pass until it is on the line. The limit of 640
  // frames lets a pin that never gets there fail at the glow instead of running forever.
  void setPin(Locker& lock, StageController& stage) {
    for (int tap = 0; tap < 8; ++tap) stage.pin->PinButton->tap();
    for (int frames = 0; frames < 640 && !stage.isOnLine(); ++frames) frame();
    EXPECT_TRUE(lock.FixStageButtonGlow->active());
    lock.FixStageButton->tap();
    frame();
  }

  void carryTo(const Component& piece, Vector2 point) {
    holdAt(pointOf(piece));
    moveTo(point);
    letGo();
  }

  PuzzlesGameplay& useNote(ItemName note) {
    Inventory::FindItemInventory(note)->Use();
    frame();
    return *findEvery<PuzzlesGameplay>().back();
  }

  // Drags each scrap to its own target. The last one to land completes the note.
  void putTogether(PuzzlesGameplay& note) {
    for (const auto& act : note.actions) {
      carryTo(*act, pointOf(*act->object().find<DragAndDropPuzzle>()->targetPosition));
    }
  }

  std::vector<bool> results;
};

TEST_F(MiniGames, TheTimerLosesTheGameOnceInRealTimeUnlessItIsStopped) {
  // Game time stands still, so the timer can run on real time alone.
  time().setScale(0);
  // The stopped round comes first and must add nothing, so the single loss expected at the end
  // belongs to the second round.
  for (const bool isStopped : {true, false}) {
    Locker& lock = open<Locker>("Minigames/Lockpick");
    auto& timer = *lock.Timer;
    EXPECT_EQ(timer.TimerText->text(), "30:00");
    // A part of a second is cut off, not rounded: 3.9 shows as 00:03.
    timer.InitTimer(3.9f, lock);
    EXPECT_EQ(timer.TimerText->text(), "00:03");
    timer.start(timer.TimerRoutine());
    advance(2.1);
    EXPECT_EQ(timer.TimerText->text(), "00:02");
    if (isStopped) timer.StopTimer();
    advance(2);
    EXPECT_EQ(timer.TimerText->text(), isStopped ? "00:02" : "00:00");
  }
  EXPECT_EQ(results, std::vector{false});
}

TEST_F(MiniGames, ASafeOpensToItsNumbersFromAlternateSides) {
  // The last three draws are the numbers of the safe: 12, 55 and 3.
  draws({0, 12, 55, 3});
  Safe& safe = open<Safe>("Minigames/Safe");
  const CellController_Safe& first = *safe.Cells[0];
  turn(*safe.Dial, 7);
  EXPECT_EQ(first.NumberText->text(), "07");
  EXPECT_FLOAT_EQ(first.jiggleAmplitude, 0.5f);
  letGo();

  // Too far, and back: the right number from the wrong side.
  for (const int steps : {8, -3}) {
    turn(*safe.Dial, steps);
    letGo();
  }
  EXPECT_EQ(first.NumberText->text(), "12");
  EXPECT_EQ(first.jiggleAmplitude, 0);
  EXPECT_TRUE(safe.Arrows[0]->active());

  // Back to 10 and up to 12 again settles the first number. Seventeen steps down pass zero and
  // stop at 55, the second.
  for (const int steps : {-2, 2, -17}) {
    turn(*safe.Dial, steps);
    letGo();
  }
  EXPECT_TRUE(safe.Arrows[2]->active());
  EXPECT_FALSE(safe.Open->isInteractive());

  // A finger that rests does as well as one that lifts.
  turn(*safe.Dial, 8);
  advance(1.6);
  EXPECT_EQ(results, std::vector{true});
  // The rest has already won the game, so letting go must not report a second win.
  letGo();
  EXPECT_EQ(results, std::vector{true});
  EXPECT_TRUE(safe.Open->isInteractive());
}

TEST_F(MiniGames, EveryPinReachesTheLineOnEveryScreenAndASlipCostsThePinBefore) {
  for (const Vector2 screen : {Vector2{800, 480}, {3840, 2160}}) {
    setWindowSize(screen);
    results.clear();
    draws({20, 59, 40, 20, 59});
    // The reference becomes empty when the window is destroyed, which is how its closing is seen
    // below.
    const Ref<Locker> lock = &open<Locker>("Minigames/Lockpick");
    const auto& stages = lock->stages;
    // The pin is not on the line yet, so this tap fixes nothing and the first stage stays active.
    lock->FixStageButton->tap();
    EXPECT_TRUE(stages[0]->IsActive);

    setPin(*lock, *stages[0]);
    const float fixedAt = stages[0]->pin->height();
    advance(1);
    EXPECT_EQ(stages[0]->pin->height(), fixedAt);
    // The second pin is off the line, so this tap is a slip. The first pin comes loose and sinks,
    // and the second stage is no longer active.
    lock->FixStageButton->tap();
    advance(0.5);
    EXPECT_LT(stages[0]->pin->height(), fixedAt);
    EXPECT_FALSE(stages[1]->IsActive);

    // Begins with the first pin again, since the slip has undone it.
    for (const auto& stage : stages) setPin(*lock, *stage);
    EXPECT_EQ(results, std::vector{true});
    advance(2.1);
    EXPECT_FALSE(lock);
  }
}

TEST_F(MiniGames, ALockHoldsTheWorldCanBeTriedAgainAndStaysOpenFromTheMomentOfTheWin) {
  for (const std::string thing : {"Box_Locked", "Safe"}) {
    SCOPED_TRACE(thing);
    const std::string scene = R"({ "template": "World/)" + thing + R"(", "name": "Lock", "position": [3, 0, 3] })";
    // Both things are named Lock in their scenes. The store is emptied so that the safe does not
    // begin with what was saved for the box.
    restart([] { storedSettings().clear(); });
    beginWith(scene);
    auto& lock = the<MiniGameLock>("Lock");
    lock.secondsToOpen = 2;
    EXPECT_EQ(apply(lock), 0);
    EXPECT_LT(time().scale(), 0.1f);
    EXPECT_FALSE(InputManager::CanReceivePlayerInput());
    advance(2.5);
    apply(lock);
    // Using the lock a second time must not leave two windows.
    EXPECT_EQ(findEvery<MiniGameWindow>().size(), 1u);
    advance(2);
    EXPECT_EQ(time().scale(), 1);

    // Nothing is won in a window that was closed.
    apply(lock);
    frame();
    MenuExit::closeTopmost();
    // The closed window can still be found for a while, so a late win can reach it. The chest has
    // to stay locked all the same.
    findFirst<MiniGameWindow>()->WinMiniGame();
    advance(1.1);
    EXPECT_FALSE(lock.LockedChest->canInteract);

    apply(lock);
    findFirst<MiniGameWindow>()->WinMiniGame();
    frame();
    // One frame after the win the game is restarted, without waiting for the window to close. The
    // opened lock must have been saved by then.
    restart();
    beginWith(scene);
    // Afterwards the lock itself can no longer be used, and the chest behind it can.
    EXPECT_FALSE(the<MiniGameLock>("Lock").canInteract);
    EXPECT_TRUE(the<MiniGameLock>("Lock").LockedChest->canInteract);
  }
}

TEST_F(MiniGames, ADeathClosesTheWindowAndNothingIsWonAfterwards) {
  beginWith();
  Locker& lock = open<Locker>("Minigames/Lockpick");
  hero().Die();
  frame();
  // The window was closed by the death, so this win is not reported, and time runs at full speed
  // again.
  lock.WinMiniGame();
  EXPECT_TRUE(results.empty());
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(MiniGames, AScrapSnapsOnlyIntoItsOwnPlaceAndNeverLeavesTheTable) {
  PuzzlesGameplay& note = open<PuzzlesGameplay>("Minigames/Note_Marauder");
  auto& piece = *note.actions[0]->object().find<DragAndDropPuzzle>();
  // The size is remembered because an unchanged size shows that the scrap has not snapped into the
  // wrong place.
  const float looseSize = piece.object().localScale().x;
  carryTo(piece, pointOf(*note.actions[1]->object().find<DragAndDropPuzzle>()->targetPosition));
  EXPECT_EQ(piece.GameplayStatus(), Gameplay::Status::InProcess);
  EXPECT_FLOAT_EQ(piece.object().localScale().x, looseSize);
  // Let go near the corner of the screen, the scrap still has to lie within the holder.
  carryTo(piece, {1, 1});
  EXPECT_TRUE(rectangleOf(*note.holder)->worldArea().contains(pointOf(piece)));
  EXPECT_TRUE(results.empty());

  putTogether(note);
  EXPECT_EQ(results, std::vector{true});
  EXPECT_EQ(pointOf(piece), pointOf(*piece.targetPosition));
}

TEST_F(MiniGames, TheWholeNoteTakesThePlaceOfTheTornOneEvenInAFullBag) {
  constexpr ItemName kTorn = ItemName::Resources_TornMapHalf, kWhole = ItemName::Trash_MaraudersNote;
  beginWith();
  carry(kTorn, 1);
  // With every other slot taken, the whole note fits only into the slot that the torn one leaves.
  fillBag();
  Texts& heard = overhear({"TornNoteClosed", "TornNote_Marauder"});
  useNote(kTorn);
  // The button cannot be pressed while the note is still in pieces, and closing the window then
  // leaves the torn note in the bag.
  EXPECT_FALSE(press("LearnButton"));
  MenuExit::closeTopmost();
  advance(2.1);
  EXPECT_EQ(carried(kTorn), 1u);

  putTogether(useNote(kTorn));
  EXPECT_TRUE(press("LearnButton"));
  // A second press finds nothing to press, so the note is exchanged and announced once.
  EXPECT_FALSE(press("LearnButton"));
  EXPECT_EQ(heard, (Texts{"TornNoteClosed:804", "TornNote_Marauder"}));
  restart();
  beginWith();
  EXPECT_EQ(carried(kTorn), 0u);
  // The whole note opens fully visible, and using it does not use it up.
  EXPECT_EQ(useNote(kWhole).WholeNote->opacity(), 1);
  EXPECT_EQ(carried(kWhole), 1u);
}

TEST_F(MiniGames, ATornNoteComesOutOfTheChestBeforeItIsPutTogether) {
  constexpr ItemName kTorn = ItemName::Resources_TornMapHalf;
  beginWith();
  auto& chest = createObject("Chest").add<BoxTrigger>();
  chest.AddItem(static_cast<uint32_t>(kTorn), 1, 0);
  // Filled after the chest got its note, so that the note has no room to move into.
  fillBag();
  chest.OnTriggerUsed(nullptr);
  BoxUI::Instance->UseChosen(*BoxUI::Instance->itemAt(0));
  frame();
  EXPECT_FALSE(findFirst<PuzzlesGameplay>()) << "there is no room for it";
  EXPECT_TRUE(chest.ExistItem(static_cast<uint32_t>(kTorn)));

  // Takes one stack out, which leaves just the slot that the torn note needs.
  Inventory::GetItemInventory().front()->itemCollection->RemoveItem(Inventory::GetItemInventory().front());
  BoxUI::Instance->UseChosen(*BoxUI::Instance->itemAt(0));
  frame();
  putTogether(*findFirst<PuzzlesGameplay>());
  EXPECT_TRUE(press("LearnButton"));
  EXPECT_EQ(carried(ItemName::Trash_MaraudersNote), 1u);
  EXPECT_FALSE(chest.ExistItem(static_cast<uint32_t>(kTorn)));
}

TEST_F(MiniGames, NotesAreExchangedBothOrNeither) {
  constexpr ItemName kTorn = ItemName::Resources_TornMapHalf;
  beginWith();
  carry(kTorn, 1);
  PuzzlesGameplay& unknown = useNote(kTorn);
  // With -1 there is no item to give, so the torn note must not be taken either.
  unknown.AddItemID = -1;
  unknown.WinMiniGame();
  EXPECT_EQ(carried(kTorn), 1u);
  // Lets the first window go before the next note is used.
  advance(2.1);

  PuzzlesGameplay& lost = useNote(kTorn);
  // The torn note disappears while its window is open. With nothing to hand over, the win must not
  // give the whole one.
  Inventory::RemoveItem(kTorn, 1, false);
  lost.WinMiniGame();
  EXPECT_EQ(carried(ItemName::Trash_MaraudersNote), 0u);
}

}  // namespace
