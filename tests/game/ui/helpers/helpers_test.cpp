/*
 * Tries out small interface helpers one at a time: a test builds an object or places a template
 * written on the spot, lets a frame or some simulated time pass and reads the widget back. The
 * tests share nothing but the GameTest fixture. Where a helper needs its fields filled in first,
 * its object is mostly switched off, filled in and then switched on, so that the helper starts
 * with the fields in place. Keep that order when adding a case.
 */
#include "engine/animation/animator.h"
#include "engine/localisation/localisation.h"
#include "engine/physics/collider.h"
#include "engine/platform/window.h"
#include "engine/widgets/plain_widgets.h"
#include "engine/widgets/translation.h"
#include "game/core/scene_scripts/resize_scroll_text.h"
#include "game/ui/helpers/fading_and_hiding.h"
#include "game/ui/helpers/screen_fitting.h"
#include "game/ui/helpers/small_texts.h"
#include "game/ui/windows/fix_bug_slider.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, WindowsShrinkFromTwiceAsWideAsHigh) {
  // 2100 / 1080 is about 1.94 and leaves the scale at 1, while 2160 / 1080 is exactly 2 and
  // already shrinks, so the limit itself belongs to the wide windows. A width of 0 is expected to
  // shrink as well.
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
  // The picture stays square and takes the longer side of the 1000 × 500 frame, so it is 500 too
  // high. The lower edges agree, which puts all of the excess at the top.
  EXPECT_EQ(picture.size(), Vector2(1000, 1000));
  EXPECT_EQ(picture.worldArea().low.y, room.worldArea().low.y);
}

TEST_F(GameTest, TwoDeathsInARowBringTwoPiecesOfAdvice) {
  Object& hint = createObject("Hint");
  auto& words = hint.add<Translation>();
  hint.add<ShowRandomUsefulHint>();
  // The advice is drawn at random, so a single round could pass by luck. Thirty rounds make an
  // immediate repetition likely to show.
  for (int death = 0; death < 30; ++death) {
    const std::string before = words.term();
    hint.setActive(false);
    hint.setActive(true);
    EXPECT_NE(words.term(), before);
  }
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
  // 30% is under both 100 and 50, and the lower step wins, hence yellow; 20% is under all three
  // and gets red; 60% is under 100 alone and gets green.
  for (const auto& [part, colour] : {std::pair(0.3f, yellow), {0.2f, red}, {0.6f, green}}) {
    colouring.slider->setPart(part);
    EXPECT_EQ(colouring.fillImage->colour(), colour) << part;
  }
}

TEST_F(GameTest, NamesInATextAreFilledOnce) {
  // The text put in for {lvl} is itself "{max}" and must stay as it is, while the {max} of the
  // pattern becomes 5. A name that the pattern lacks, such as "other", is passed over.
  EXPECT_EQ(StringExtention::Format("Level {lvl} of {max}", {{"lvl", "{max}"}, {"max", "5"}, {"other", "x"}}),
            "Level {max} of 5");
}

TEST_F(GameTest, WhatIsShownForAWhileHidesByItselfEachTime) {
  content("animations/blink.json", R"({ "class": "StateMachine",
    "clips": { "Blink": { "length": 0.5 } }, "layers": [{ "states": { "Blink": {} } }] })");
  content("templates/Clip.json", R"({ "HideAfterAnimation": {}, "Animator": { "machine": "animations/blink" } })");
  content("templates/Time.json", R"({ "HideAfterTime": { "delay": 0.5 } })");
  for (Object* shown : {&place<HideAfterAnimation>("Clip")->object(), &place<HideAfterTime>("Time")->object()}) {
    for (int time = 0; time < 2; ++time) {
      shown->setActive(true);
      // Both the clip and the delay last 0.5 seconds: at 0.4 the object is still there, at 0.6 it
      // is gone. The second round proves that the count begins anew whenever the object is
      // switched on.
      advance(0.4);
      EXPECT_TRUE(shown->active()) << shown->name();
      advance(0.2);
      EXPECT_FALSE(shown->active()) << shown->name();
    }
  }
}

TEST_F(GameTest, AMessageThatWasCutOffIsWiped) {
  Object& line = createObject("Line");
  line.add<Animator>();
  const Label& words = plainLabel(line, "Words", "Halfway");
  Object& window = createObject("Window");
  window.setActive(false);
  window.add<ClearMessages>().ObjectsArray = {&line};
  // Switching the window on is what wipes the lines listed in ObjectsArray, so the list has to be
  // filled before this.
  window.setActive(true);
  EXPECT_EQ(words.colour().a, 0);
  EXPECT_FALSE(line.find<Animator>()->isEnabled());
}

TEST_F(GameTest, AGridOfTwoColumnsIsAsHighAsItsRows) {
  content(
      "templates/Grid.json",
      R"({ "UIElementScale": {}, "Grid": { "cellSize": [100, 100], "spacing": [0, 10], "padding": { "top": 20 } } })");
  Object& grid = place<UIElementScale>("Grid")->object();
  // Five active cells in two columns make three rows, the half-filled one counting in full: 20 + 3
  // × (100 + 10) = 350. The spacing is thus counted after the last row too.
  for (int child = 0; child < 6; ++child) createObject("Cell", &grid).setActive(child < 5);
  advance(1.1);
  EXPECT_EQ(needRectangle(grid).height(), 350);
}

TEST_F(GameTest, EachClassOfScreenHasItsSize) {
  // The scales differ so that the result tells which field was used. 2340 / 1080 is about 2.17, so
  // the widest class also takes screens beyond 2:1.
  for (const auto& [size, scale] :
       {std::pair(Vector2{1024, 768}, 4.0f), {Vector2{1920, 1080}, 16.0f}, {Vector2{2340, 1080}, 20.0f}}) {
    setWindowSize(size);
    Object& widget = createObject("Widget");
    widget.setActive(false);
    auto& fitting = widget.add<SetScaleOfRatio>();
    fitting.scale_4x3 = 4;
    fitting.scale_16x9 = 16;
    fitting.scale_2n = 20;
    widget.setActive(true);
    EXPECT_EQ(widget.localScale().x, scale);
  }
}

TEST_F(GameTest, WhatALayoutMovedReturnsToItsPlace) {
  Object& widget = createObject("Widget");
  needRectangle(widget).setOffset({30, 40});
  widget.add<SetLocalPositionToZerosBehaviour>();
  Object& bar = createObject("Bar");
  bar.setActive(false);
  auto& fixing = bar.add<Corvane::Inventory::FixBugSlider>();
  // The y of positionMin is larger than that of positionMax, yet the height must come out as 20
  // and not as -20.
  fixing.positionMin = {0, 20};
  fixing.positionMax = {100, 0};
  bar.setActive(true);
  advance(0.1);
  EXPECT_EQ(needRectangle(widget).offset(), Vector2());
  EXPECT_EQ(needRectangle(bar).size(), Vector2(100, 20));
}

TEST_F(GameTest, ALongTextHasRoomToScrollAndBeginsAtItsTop) {
  Object& window = createObject("Window");
  needRectangle(window).setSize({400, 200});
  auto& view = window.add<ScrollView>();
  Label& news = plainLabel(window, "News", std::string(4000, 'n'));
  view.content = &news.rectangle();
  news.object().add<ResizeScrollText>();
  // Scrolls to the bottom first, so that the 1 expected below, the top of the view, can come only
  // from the script.
  view.setVertical(0);
  advance(0.1);
  EXPECT_EQ(news.rectangle().height(), news.wantedHeight() + 100);
  EXPECT_EQ(view.position().y, 1);
}

TEST_F(GameTest, AScrollBarKeepsItsHandle) {
  Object& bar = createObject("Bar");
  bar.setActive(false);
  bar.add<ScrollBar>();
  auto& keeping = bar.add<scrollbarScript>();
  keeping.Handle = &createObject("Handle", &bar);
  keeping.Handle->setActive(false);
  bar.setActive(true);
  // A size set from outside has to be overruled: the script brings it back to 0.3 and switches the
  // hidden handle on again.
  bar.find<ScrollBar>()->setHandleSize(0.9f);
  advance(0.2);
  EXPECT_EQ(bar.find<ScrollBar>()->handleSize(), 0.3f);
  EXPECT_TRUE(keeping.Handle->active());
}

TEST_F(GameTest, AHeadStandsOnTheSideWhereItsLanguageBegins) {
  content("texts/more.txt", "Test/Now\n  العربية: الآن");
  localisation().addSource("texts/more.txt");
  Object& list = createObject("Languages");
  list.setActive(false);
  auto& choice = plainDropdown(list, "Choice");
  choice.setOptions({"English", "العربية"});
  Rectangle& head = plainArea(list, "Head");
  choice.object().add<RectFlipDropdown>().header = &head.object().add<RectFlip>();
  list.setActive(true);
  EXPECT_EQ(head.lowAnchor().x, 0);
  // Arabic is read from right to left, so the head moves from the left anchor, 0, to the right
  // one, 1. The language is changed before the dropdown's value, and the anchor is read after
  // both.
  localisation().setLanguage("العربية");
  choice.setValue(1);
  EXPECT_EQ(head.lowAnchor().x, 1);
}

TEST_F(GameTest, AClockOnALabelMovesOn) {
  content("texts/more.txt", "Test/Now\n  English: It is {[dateTime]}");
  localisation().addSource("texts/more.txt");
  content("templates/Clock.json", R"({ "label": "Test/Now", "TimeUpdate": {} })");
  const Label& clock = *place<TimeUpdate>("Clock")->object().find<Label>();
  frame();
  const std::string before = clock.text();
  // Finding the year shows that the placeholder was filled in and not printed as it is written.
  EXPECT_NE(before.find("2026"), std::string::npos) << before;
  advance(1.1);
  EXPECT_NE(clock.text(), before);
}

TEST_F(GameTest, AThingFadesAfterItsDelayAndIsGone) {
  // The Ref turns false once the object is destroyed, so it can be asked after the end, which must
  // fall between 1.9 and 2.1 seconds.
  const Ref<Object> thing = &createObject("Thing").add<DestroyAfterAnimation>().object();
  advance(1.9);
  EXPECT_TRUE(thing);
  advance(0.2);
  EXPECT_FALSE(thing);
}

}  // namespace
