/*
 * Checks when windows open and close, whom they tell, and what they block meanwhile. Each window
 * made here gets a child sheet, and whether that sheet is active in the scene stands for what a
 * player would see. Windows that are kept across scenes show that loading a scene closes them
 * without breaking or doubling their ties to each other.
 */
#include "game/core/windows/ui_window.h"

#include "engine/core/scene.h"
#include "engine/widgets/rectangle.h"
#include "game/core/windows/input_manager.h"
#include "tests/game_test.h"

namespace {

using Framework::General::UI::UIWindowPage;

class UIWindowTest : public GameTest {
 protected:
  template <class T = UIWindow>
  static T& make(const std::string& name, Object* parent = nullptr) {
    Object& object = createObject(name, parent);
    needRectangle(object);
    createObject("Sheet", &object);
    return object.add<T>();
  }
  static bool isSeen(const UIWindow& window) { return window.object().child("Sheet")->activeInScene(); }
};

TEST_F(UIWindowTest, HidesAtStartAndInEveryNewSceneAndTellsOfEachOpeningOnce) {
  UIWindow& window = make("Bag");
  keepAcrossScenes(window.object());
  int shown = 0, hidden = 0;
  window.OnShow.add([&] { ++shown; });
  window.OnHide.add([&] { ++hidden; });
  frame();
  EXPECT_FALSE(isSeen(window));

  window.Show();
  // Showing a window that is already open changes nothing and does not call OnShow again.
  window.Show();
  frame();
  EXPECT_TRUE(isSeen(window));
  EXPECT_EQ(shown, 1);

  content("scenes/Next.json", "[]");
  scenes().load("Next");
  advance(0.2);
  EXPECT_FALSE(isSeen(window));
  window.Show();
  window.Hide();
  EXPECT_EQ(shown, 2);
  // One call stands for the explicit Hide. Neither the hiding at the start nor the one by the new
  // scene was told to OnHide.
  EXPECT_EQ(hidden, 1);
}

TEST_F(UIWindowTest, AWindowOnAnotherOneClosesWithItAndHearsOfItsOpeningOnceAfterManyScenes) {
  UIWindow& outer = make("Outer");
  keepAcrossScenes(outer.object());
  UIWindow& inner = make("Inner", &outer.object());
  int heard = 0;
  inner.OnShow.add([&] { ++heard; });
  frame();
  content("scenes/Next.json", "[]");
  // If the inner window subscribed to the outer one anew in each scene, the single Show below
  // would be heard several times instead of once.
  for (int scene = 0; scene < 3; ++scene) {
    scenes().load("Next");
    advance(0.2);
  }

  outer.Show();
  EXPECT_EQ(heard, 1);
  inner.Show();
  outer.Hide();
  EXPECT_FALSE(inner.isVisible());
}

TEST_F(UIWindowTest, ShowsOnePageAtATime) {
  UIWindow& book = make("Book");
  auto& first = make<UIWindowPage>("First", &book.object());
  auto& second = make<UIWindowPage>("Second", &book.object());
  first.isDefaultPage = true;
  frame();

  book.Show();
  frame();
  EXPECT_TRUE(isSeen(first));
  EXPECT_FALSE(isSeen(second));
  // Opening a page closes the one that was open, so the default page gives way without a call to
  // Hide.
  second.Show();
  frame();
  EXPECT_FALSE(isSeen(first));
  EXPECT_TRUE(isSeen(second));
  EXPECT_EQ(book.currentPage(), &second);
}

TEST_F(UIWindowTest, KeepsEverythingElseWaitingWhileItAsks) {
  UIWindow& question = make("Question");
  question.blockUIInput = question.blockPlayerInput = true;
  const Object& chest = createObject("Chest");
  frame();
  question.Show();
  EXPECT_FALSE(InputManager::CanReceiveUIInput(chest));
  // The block spares what lies inside the asking window; otherwise the question could not be
  // answered.
  EXPECT_TRUE(InputManager::CanReceiveUIInput(*question.object().child("Sheet")));
  EXPECT_FALSE(InputManager::CanReceivePlayerInput());
  // Destroying the window while it is open must lift both blocks, or the game would stay without
  // input.
  destroyNow(&question.object());
  EXPECT_TRUE(InputManager::CanReceiveUIInput(chest));
  EXPECT_TRUE(InputManager::CanReceivePlayerInput());
}

}  // namespace
