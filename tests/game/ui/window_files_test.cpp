/*
 * Instantiates or reads the stored templates of windows and widgets and checks them by
 * measurement. The first test opens each window layout on several shapes of screen and looks for
 * buttons that stick out. The second puts the translated texts of controls into their labels and
 * checks that they are neither cut off nor shrunk too far. The third searches the templates
 * themselves for buttons that show a coin and also have a key. Instances hang below the shared
 * sheet and are destroyed before the next is made, so one layout does not lie over another.
 */
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/ui/helpers/button_keys.h"
#include "tests/engine/widgets/widget_test.h"

namespace {

constexpr float kSmallestText = 24;  // on the sheet, for a text that has had to shrink

// Every window that has a layout, on screens of all shapes.
class WindowFiles : public WidgetTest, public testing::WithParamInterface<Vector2> {
 protected:
  WindowFiles() {
    // The window takes the shape under test while the canvas keeps one reference size, so a single
    // layout is scaled to screens narrower and wider than the reference.
    setWindowSize(GetParam());
    canvas->setReferenceSize({1920, 1080});
  }

  // What lies in a list may be out of sight.
  static bool isInList(const Object& object) {
    // The walk begins at the parent: a mask on the object itself does not count, only one that
    // could clip it.
    for (const Object* above = object.parent(); above; above = above->parent()) {
      if (above->find<Mask>()) return true;
    }
    return false;
  }
};

// Parts without a size of their own are as large as whatever takes them in.
bool saysItsSize(const Object& layout) {
  // A hint decides alone, even where the rectangle has a size, and a negative width in it means
  // that none is wanted. Without a hint, exactly 100 by 100 is taken for a size that nobody has
  // chosen.
  if (const auto* hint = layout.find<LayoutHint>()) return hint->wanted.x >= 0;
  const Rectangle* rectangle = rectangleOf(layout);
  return rectangle && rectangle->size() != Vector2{100, 100};
}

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
      // One unit is taken off on each side, so a button flush with the edge does not fail over
      // rounding: a left edge at -0.5 becomes 0.5 and passes, one at -2 becomes -1 and fails.
      const Area area = rectangleOf(control->object())->worldArea().grown(-1);
      const bool onScreen =
          area.low.x >= 0 && area.low.y >= 0 && area.high.x <= GetParam().x && area.high.y <= GetParam().y;
      EXPECT_TRUE(onScreen) << control->object().name();
    }
    destroyNow(&window);
  }
}

// Whatever can be pressed says all it has to say. It is only laid out: nothing of it comes to life.
TEST_P(WindowFiles, HaveRoomForTheWordsOfTheirButtonsInEveryLanguage) {
  Object& stage = createObject("Stage", &sheet());
  stage.setActive(false);
  needRectangle(stage).fill();
  frame();

  const auto expectFits = [&](Object& part, Label& label, const std::string& text, const std::string& where) {
    // Parts that are switched off between the label and the stage are switched on to be measured.
    // Only those are remembered, so the part is afterwards as it was for the next text. The stage
    // itself is left out and stays inactive.
    std::vector<Object*> hidden;
    for (Object* above = &label.object(); above != &stage; above = above->parent()) {
      if (!above->active()) hidden.push_back(above);
    }
    for (Object* object : hidden) object->setActive(true);
    label.setText(text);
    // Fitting a text can change the sizes around it, so the second turn lays out from what the
    // first has left.
    for (int turn = 0; turn < 2; ++turn) layoutNow(part);
    EXPECT_FALSE(label.isCutOff()) << where << text;
    EXPECT_GE(label.shownSize(), kSmallestText) << where << text;
    for (Object* object : hidden) object->setActive(false);
  };

  int measured = 0;
  for (Referable* stored : storedBelow("templates")) {
    auto* layout = dynamic_cast<Object*>(stored);
    if (!layout || !saysItsSize(*layout)) continue;
    Object& part = instantiate(*layout, &stage);
    for (const Control* control : part.findAllBelow<Control>(Inactive::Include)) {
      const std::string where = layout->name() + "/" + control->object().name() + ": ";
      for (const Translation* words : control->object().findAllBelow<Translation>(Inactive::Include)) {
        auto* label = words->object().find<Label>();
        for (const std::string& language : localisation().languages()) {
          // A term "X" is looked up as "X" and as "X_Keys"; a language that lacks one of them
          // gives no text and is passed over.
          for (const char* ending : {"", "_Keys"}) {
            const auto text = localisation().find(words->term() + ending, language);
            if (!label || !text) continue;
            expectFits(part, *label, *text, where);
            ++measured;
          }
        }
      }
    }
    destroyNow(&part);
  }
  // Without a lower bound the test would also pass if it had found nothing to measure.
  EXPECT_GT(measured, 100);
}

// It may have been meant for the fight.
TEST_F(WidgetTest, NoKeyTapsAButtonWithAPriceInGold) {
  int prices = 0;
  for (Referable* stored : storedBelow("templates")) {
    auto* layout = dynamic_cast<Object*>(stored);
    if (!layout) continue;
    for (const Button* button : layout->findAllBelow<Button>(Inactive::Include)) {
      const auto isCoin = [](const Image* image) {
        return image->sprite() == "Coin" || image->sprite() == "Resources_Gold";
      };
      if (std::ranges::none_of(button->object().findAllBelow<Image>(Inactive::Include), isCoin)) continue;
      ++prices;
      EXPECT_FALSE(button->object().find<ButtonKey>()) << layout->name() << "/" << button->object().name();
    }
  }
  EXPECT_GT(prices, 5);
}

// The shapes are 16:9, 4:3 and 2:1. Only the tests of WindowFiles run once for each; the one about
// prices runs a single time.
INSTANTIATE_TEST_SUITE_P(Screens, WindowFiles,
                         testing::Values(Vector2{1920, 1080}, Vector2{1024, 768}, Vector2{2160, 1080}));

}  // namespace
