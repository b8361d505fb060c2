#include "engine/widgets/widget_group.h"
#include "tests/engine/widgets/widget_test.h"

namespace {

// Every window that has a layout, on screens of all shapes.
class WindowFiles : public WidgetTest, public testing::WithParamInterface<Vector2> {
 protected:
  WindowFiles() {
    setWindowSize(GetParam());
    canvas->setReferenceSize({1920, 1080});
  }

  // What lies in a list may be out of sight.
  static bool isInList(const Object& object) {
    for (const Object* above = object.parent(); above; above = above->parent()) {
      if (above->find<Mask>()) return true;
    }
    return false;
  }
};

TEST_P(WindowFiles, OpenWithAllTheirButtonsOnTheScreen) {
  for (Referable* stored : storedBelow("templates/windows")) {
    auto* layout = dynamic_cast<Object*>(stored);
    if (!layout) continue;
    SCOPED_TRACE(layout->name());
    Object& window = instantiate(*layout, &sheet());
    frame();
    window.call("Show");
    advance(0.5);
    for (const Control* control : window.findAllBelow<Control>()) {
      if (!control->isRunning() || isInList(control->object())) continue;
      const Area area = rectangleOf(control->object())->worldArea().grown(-1);
      const bool onScreen =
          area.low.x >= 0 && area.low.y >= 0 && area.high.x <= GetParam().x && area.high.y <= GetParam().y;
      EXPECT_TRUE(onScreen) << control->object().name();
    }
    destroyNow(&window);
  }
}

INSTANTIATE_TEST_SUITE_P(Screens, WindowFiles,
                         testing::Values(Vector2{1920, 1080}, Vector2{1024, 768}, Vector2{2160, 1080}));

}  // namespace
