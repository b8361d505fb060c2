#include "engine/physics/collider.h"
#include "engine/platform/window.h"
#include "engine/widgets/plain_widgets.h"
#include "game/ui/helpers/fading_and_hiding.h"
#include "game/ui/helpers/screen_fitting.h"
#include "game/ui/helpers/small_texts.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, WindowsShrinkFromTwiceAsWideAsHigh) {
  for (const auto& [width, scale] : {std::pair(2100.0f, 1.0f), {2160.0f, 0.93f}, {0.0f, 0.93f}}) {
    setWindowSize({width, 1080});
    EXPECT_EQ(createObject("Window").add<WindowScale>().object().localScale().x, scale) << width;
  }
}

TEST_F(GameTest, ABackgroundCoversItsFrameAsThatGrows) {
  Rectangle& room = needRectangle(createObject("Frame"));
  Rectangle& picture = plainArea(room.object(), "Picture");
  picture.object().add<UIBackgroundAspectFiller>();
  room.setSize({1000, 500});
  frame();
  EXPECT_EQ(picture.size(), Vector2(1000, 1000));
  EXPECT_EQ(picture.worldArea().low.y, room.worldArea().low.y);
}

TEST_F(GameTest, ABarTakesTheColourOfTheLowestStepThatItIsUnder) {
  constexpr Colour green{0, 1, 0, 1}, yellow{1, 1, 0, 1}, red{1, 0, 0, 1};
  Object& bar = createObject("Bar");
  bar.setActive(false);
  auto& colouring = bar.add<SliderChangeColor>();
  colouring.slider = &bar.add<Slider>();
  colouring.fillImage = &plainImage(bar, "Fill", "");
  colouring.valueColorList = {{green, 100}, {yellow, 50}, {red, 25}};
  bar.setActive(true);
  for (const auto& [part, colour] : {std::pair(0.3f, yellow), {0.2f, red}, {0.6f, green}}) {
    colouring.slider->setPart(part);
    EXPECT_EQ(colouring.fillImage->colour(), colour) << part;
  }
}

TEST_F(GameTest, NamesInATextAreFilledOnce) {
  EXPECT_EQ(StringExtention::Format("Level {lvl} of {max}", {{"lvl", "{max}"}, {"max", "5"}, {"other", "x"}}),
            "Level {max} of 5");
}

TEST_F(GameTest, AThingFadesAfterItsDelayAndIsGone) {
  const Ref<Object> thing = &createObject("Thing").add<DestroyAfterAnimation>().object();
  advance(1.9);
  EXPECT_TRUE(thing);
  advance(0.2);
  EXPECT_FALSE(thing);
}

}  // namespace
