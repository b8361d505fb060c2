/*
 * Builds a window from a small template, then opens, uses and closes it twice, to show that a
 * component with no opening or closing code of its own works beside UIWindow.
 */
#include "game/core/windows/ui_window.h"
#include "tests/engine/widgets/widget_test.h"

// A window of the game on the day its code is written: it leaves opening and closing to the window beside it.
class FreshWindow : public Component {
 public:
  void Repair() { ++repairs; }
  void onStart() override { condition->setText("worn"); }

  int repairs = 0;
  Ref<Label> condition;

  FIELDS(condition)
  OPERATIONS(Repair)
};
REGISTER(FreshWindow)

namespace {

class PlainGameWindowTest : public WidgetTest {};

TEST_F(PlainGameWindowTest, OpensShowsItsValuesIsUsedAndCloses) {
  content("templates/Fresh.json", R"({ "place": "fill", "UIWindow": {}, "PlainWindow": {}, "FreshWindow": {} })");
  canvas->setReferenceSize({1920, 1080});
  Object& object = instantiate(*loadTemplate("Fresh"), &sheet());
  auto& window = *object.find<UIWindow>();
  auto& fresh = *object.find<FreshWindow>();
  frame();
  // Before the first Show nothing may be drawn.
  EXPECT_TRUE(drawWidgets().indices.empty());

  // The second round proves that a closed window can be opened again. One tap a round has to take
  // repairs to 1, then to 2.
  for (int opening = 1; opening <= 2; ++opening) {
    window.Show();
    advance(0.5);
    EXPECT_TRUE(fresh.condition->isRunning());
    EXPECT_EQ(fresh.condition->text(), "worn");
    tap(*object.descendant("Repair")->find<Button>());
    EXPECT_EQ(fresh.repairs, opening);
    tap(*object.descendant("Cross")->find<Button>());
    EXPECT_FALSE(window.isVisible());
    EXPECT_FALSE(fresh.condition->isRunning());
  }
}

}  // namespace
